/*
 * Checks what the game shows and fails the script's line when it is something else. "expect" and
 * "await" share ExpectWithin and differ only in patience: none for the first, 30 seconds unless
 * told for the second. Parts are looked up by path through FindPart, and waiting is left to
 * Script::WaitFor, which lets frames pass between checks. "show" prints the tree of a screen, to
 * find the paths and texts to expect.
 */
#include <cstdlib>
#include <iostream>

#include "app/script/commands.h"
#include "app/script/parts.h"
#include "app/script/script.h"
#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/files/files.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"

namespace app {

using engine::SceneObject;

namespace {

constexpr double kPatience = 30;

// What lies there instead of the screen that was wanted.
std::string OpenScreens() {
  std::string names;
  // The first name brings the heading, the later ones a comma: "; open: A, B". It is meant to be
  // appended to a message.
  for (const std::string& name : GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->OpenNames())
    names += (names.empty() ? "; open: " : ", ") + name;
  return names.empty() ? "; no screen is open" : names;
}

std::string TextOf(const SceneObject* object) {
  // An object without a text below it reads as empty, not as an error.
  const auto* text = object->GetBelow<engine::Text>(true);
  return text ? text->GetText() : "";
}

bool Matches(const std::string& text, const std::string& wanted) {
  // "Lev*" fits "Level 3", and a lone '*' fits every text. Without the star the whole text must be
  // equal.
  if (!wanted.empty() && wanted.back() == '*') return text.starts_with(wanted.substr(0, wanted.size() - 1));
  return text == wanted;
}

// The mean difference of all colours, in percent.
double Difference(const engine::Pixels& a, const engine::Pixels& b) {
  double sum = 0;
  // Every fourth byte is alpha and left out, hence the 0.75 below. If each colour is off by 51,
  // the mean is 51, and 51 / 2.55 gives 20 percent. Both pictures must have the same size, since b
  // is read at a's indices.
  for (size_t i = 0; i < a.rgba.size(); ++i) sum += i % 4 == 3 ? 0 : std::abs(a.rgba[i] - b.rgba[i]);
  return sum / (a.rgba.size() * 0.75) / 2.55;
}

void ExpectPicture(const Words& words) {
  const auto bytes = engine::files::Read(words.Text(2));
  if (!bytes) Fail("there is no picture " + words.Text(2));
  const auto* data = reinterpret_cast<const uint8_t*>(bytes->data());
  const engine::Pixels wanted = engine::Pixels::Decode({data, bytes->size()});
  const engine::Pixels seen = engine::Window::Screenshot();
  // Must come before Difference, which relies on equal sizes.
  if (wanted.width != seen.width || wanted.height != seen.height) Fail("it has another size");
  const double difference = Difference(wanted, seen);
  if (difference > words.Number(3, 1)) Fail("it differs by " + std::to_string(difference) + " %");
}

void ExpectDraws(int most) {
  // Draws a picture of its own, so that the counts belong to the scene as it is now.
  engine::Frame::Draw();
  const int draws = engine::Frame::LastCounts().drawCalls;
  if (draws > most) Fail("there were " + std::to_string(draws));
}

void ExpectText(Script& script, const std::string& path, const std::string& wanted, double patience) {
  // Looks the part up anew at each check, because the screen may open, close or be rebuilt while
  // the script waits; a kept pointer could dangle.
  const auto holds = [&] {
    const SceneObject* object = FindPart(path);
    return object && Matches(TextOf(object), wanted);
  };
  if (script.WaitFor(holds, patience)) return;
  // Found once more for the message, which tells a wrong text from a missing part.
  const SceneObject* object = FindPart(path);
  Fail(object ? "it reads \"" + TextOf(object) + '"' : path + " is not there" + OpenScreens());
}

void ExpectWithin(double patience, Script& script, const Words& words) {
  const std::string& kind = words.Text(1);
  // Pictures and draw calls are judged once, even under "await"; patience plays no part in them.
  if (kind == "picture") return ExpectPicture(words);
  if (kind == "draws") return ExpectDraws(static_cast<int>(words.Number(2)));
  const std::string& path = words.Text(2);
  // Only "await" reads the seconds. They stand after the wanted text in "await text PATH TEXT 5",
  // as word 4, and after the path in "await open PATH 5", as word 3.
  if (patience > 0) patience = words.Number(kind == "text" ? 4 : 3, patience);
  if (kind == "text") return ExpectText(script, path, words.Text(3), patience);
  if (kind == "open" || kind == "visible") {
    if (!script.WaitFor([&] { return IsVisible(FindPart(path)); }, patience))
      Fail(path + " is not there" + OpenScreens());
  } else if (kind == "closed" || kind == "hidden") {
    // A part that can't be found counts as closed, since IsVisible is false for null.
    if (!script.WaitFor([&] { return !IsVisible(FindPart(path)); }, patience)) Fail(path + " is there");
  } else {
    Fail("nothing is known of '" + kind + "'");
  }
}

void Expect(Script& script, const Words& words) {
  ExpectWithin(0, script, words);
}

void Await(Script& script, const Words& words) {
  ExpectWithin(kPatience, script, words);
}

void Print(const SceneObject* object, int depth) {
  // A hidden object takes its whole branch with it, so what is printed is what could be seen.
  if (!object->ActiveSelf() || object->IsCollapsed()) return;
  std::cout << std::string(2 * depth, ' ') << object->Name();
  if (!object->Tag().empty()) std::cout << " = " << object->Tag();
  if (const auto* text = object->Get<engine::Text>()) std::cout << " \"" << text->GetText() << '"';
  if (const auto* rect = object->Rect()) {
    const engine::Box box = rect->CanvasBox();
    std::cout << "  [" << box.x << ' ' << box.y << ' ' << box.width << ' ' << box.height << ']';
  }
  std::cout << '\n';
  for (const auto& child : object->Children()) Print(child.get(), depth + 1);
}

void ShowParts(Script&, const Words& words) {
  const SceneObject* object = FindPart(words.Text(1));
  if (!object) Fail(words.Text(1) + " is not there");
  Print(object, 0);
}

}  // namespace

void AddExpectCommands() {
  Script::AddCommand(
      "expect",
      "expect open|closed SCREEN\n"
      "expect visible|hidden SCREEN.PART\n"
      "expect text SCREEN.PART \"…\"  '*' at its end: only the beginning counts\n"
      "expect picture FILE.png [PERCENT]  how far it may differ on the whole, 1 % unless told\n"
      "expect draws MOST  how many draw calls a picture may take",
      Expect);
  Script::AddCommand(
      "await",
      "await open|closed SCREEN [SECONDS]  like expect, but waits for it (at most 30 s unless told)\n"
      "await text|visible|hidden SCREEN.PART …",
      Await);
  Script::AddCommand("show", "show SCREEN  print its parts and texts", ShowParts);
}

}  // namespace app
