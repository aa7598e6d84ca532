/*
 * Plays the game by a text of commands, on a clock that moves on in equal steps. Run reads a line,
 * Divide cuts it into words and Execute carries them out, asking first the commands added from
 * outside. Time passes through Frame, on which Wait and WaitFor are built; touches and keys are
 * pushed as input and take effect in the frames after. Objects are named by paths that Find looks
 * up anew each time, since screens come and go. Whatever goes wrong is thrown, mostly by Fail, and
 * ends the run at that line.
 */
#include "app/script.h"

#include <charconv>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/assets/parts.h"
#include "engine/audio/offline_device.h"
#include "engine/base/clock.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"
#include "framework/ui/ui_module.h"

namespace app {

using engine::SceneObject;
using engine::Vec2;

namespace {

// One map for all scripts, made at the first call, so that it exists whenever a command is added.
std::map<std::string, Script::Command>& OwnCommands() {
  static std::map<std::string, Script::Command> commands;
  return commands;
}

// Words divided by blanks; "quoted words" hold blanks, \n is a line break in them.
Script::Words Divide(const std::string& line) {
  // The flag any tells an empty word from none: "" gives a word without letters, blanks in a row
  // give nothing. Quotes may stand inside a word, so a"b c" is the one word ab c. Within quotes a
  // backslash keeps the next character as it is, except n; outside them # ends the line.
  Script::Words words;
  std::string word;
  bool quoted = false, any = false;
  for (size_t i = 0; i < line.size(); ++i) {
    const char c = line[i];
    if (quoted && c == '\\' && i + 1 < line.size()) {
      const char next = line[++i];
      word += next == 'n' ? '\n' : next;
    } else if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (!quoted && c == '#') {
      break;
    } else if (!quoted && isspace(static_cast<unsigned char>(c))) {
      if (any) words.push_back(std::exchange(word, ""));
      any = false;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) words.push_back(word);
  return words;
}

// The whole text must be a number. Go by the result and not by the value, which "12x" sets to 12
// although it fails.
bool ReadNumber(const std::string& text, double& value) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}

double Number(const Script::Words& words, size_t at) {
  double value = 0;
  if (at >= words.size()) Script::Fail("a number is missing");
  if (!ReadNumber(words[at], value)) Script::Fail("'" + words[at] + "' is no number");
  return value;
}

const std::string& Word(const Script::Words& words, size_t at) {
  if (at >= words.size()) Script::Fail("'" + words[0] + "' wants more words");
  return words[at];
}

// "+3d", "-5h", "+20m"
std::chrono::milliseconds TimeSpan(const std::string& text) {
  double count = 0;
  // Cuts off the unit and a leading plus, which from_chars does not take, while it reads a minus
  // itself: "+3d" leaves "3", "-5h" leaves "-5".
  const std::string number =
      text.substr(text.starts_with('+') ? 1 : 0, text.size() - 1 - text.starts_with('+'));
  if (text.size() < 2 || !ReadNumber(number, count)) Script::Fail("'" + text + "' is no time such as +3d");
  // Hours in one unit: "+3d" is 3 * 24 hours, or 259200000 ms. An unknown unit gives 0 and fails
  // below.
  const double hours = text.back() == 'd' ? 24 : text.back() == 'h' ? 1 : text.back() == 'm' ? 1 / 60.0 : 0;
  if (hours == 0) Script::Fail("'" + text + "' ends neither in d, h nor m");
  return std::chrono::milliseconds(static_cast<int64_t>(count * hours * 3600000));
}

// The n-th object of the name below the parent, nearest level first; hidden branches are passed over.
SceneObject* FindVisible(SceneObject* parent, const std::string& name, int index) {
  // Goes through the tree level by level, so a near object wins over a deep one of the same name.
  // The index counts from 1 and falls only when the name fits; objects passed over in this way are
  // still searched below.
  std::vector<SceneObject*> level{parent};
  while (!level.empty()) {
    std::vector<SceneObject*> next;
    for (SceneObject* object : level)
      for (const auto& child : object->Children()) {
        if (!child->ActiveSelf()) continue;
        if (child->Name() == name && --index == 0) return child.get();
        next.push_back(child.get());
      }
    level = std::move(next);
  }
  return nullptr;
}

bool IsVisible(const SceneObject* object) {
  return object && object->IsActive() && !object->IsCollapsed();
}

// What lies there instead of the screen that was wanted.
std::string OpenScreens() {
  std::string names;
  for (const std::string& name : GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->OpenNames())
    names += (names.empty() ? "; open: " : ", ") + name;
  return names.empty() ? "; no screen is open" : names;
}

std::string TextOf(const SceneObject* object) {
  const auto* text = object->GetBelow<engine::Text>(true);
  return text ? text->GetText() : "";
}

// A star at the end asks only for the beginning: "Score*" fits "Score 12", and "*" alone fits any
// text.
bool Matches(const std::string& text, const std::string& wanted) {
  if (!wanted.empty() && wanted.back() == '*') return text.starts_with(wanted.substr(0, wanted.size() - 1));
  return text == wanted;
}

// The mean difference of all colours, in percent.
double Difference(const engine::Pixels& a, const engine::Pixels& b) {
  double sum = 0;
  // Every fourth byte is alpha and left out, hence the 0.75 for the number of colour bytes; 2.55
  // turns 0 to 255 into percent. Colours that are all off by 51 differ by 20 %.
  for (size_t i = 0; i < a.rgba.size(); ++i) sum += i % 4 == 3 ? 0 : std::abs(a.rgba[i] - b.rgba[i]);
  return sum / (a.rgba.size() * 0.75) / 2.55;
}

void ExpectPicture(const Script::Words& words) {
  const auto bytes = engine::files::Read(Word(words, 2));
  if (!bytes) Script::Fail("there is no picture " + words[2]);
  const auto* data = reinterpret_cast<const uint8_t*>(bytes->data());
  const engine::Pixels wanted = engine::Pixels::Decode({data, bytes->size()});
  const engine::Pixels seen = engine::Window::Screenshot();
  // Difference walks through both pictures with one index, so they must be equally large.
  if (wanted.width != seen.width || wanted.height != seen.height) Script::Fail("it has another size");
  const double difference = Difference(wanted, seen), most = words.size() > 3 ? Number(words, 3) : 1;
  if (difference > most) Script::Fail("it differs by " + std::to_string(difference) + " %");
}

void Show(const SceneObject* object, int depth) {
  if (!object->ActiveSelf() || object->IsCollapsed()) return;
  std::cout << std::string(2 * depth, ' ') << object->Name();
  if (const auto* text = object->Get<engine::Text>()) std::cout << " \"" << text->GetText() << '"';
  if (const auto* rect = object->Rect()) {
    const engine::Box box = rect->CanvasBox();
    std::cout << "  [" << box.x << ' ' << box.y << ' ' << box.width << ' ' << box.height << ']';
  }
  std::cout << '\n';
  for (const auto& child : object->Children()) Show(child.get(), depth + 1);
}

}  // namespace

void Script::AddCommand(const std::string& name, Command command) {
  OwnCommands()[name] = std::move(command);
}

// Does not return, which the checks before each use of a pointer or word rely on. Run adds file,
// line number and the line itself.
void Script::Fail(const std::string& what) {
  throw std::runtime_error(what);
}

Script::Script(engine::OfflineAudioDevice& sound, double framesPerSecond)
    : sound_(sound), frameSeconds_(1 / framesPerSecond), now_(sound.PlayedSeconds()) {}

int Script::Run(const std::string& file) {
  std::ifstream input(file);
  if (!input) {
    std::cerr << file << ": can't be read\n";
    return 1;
  }
  std::string line;
  // Numbers start at 1, and empty lines count too, so that messages point to the right line.
  for (int number = 1; !quit_ && std::getline(input, line); ++number) {
    try {
      const Words words = Divide(line);
      if (!words.empty()) Execute(words);
    } catch (const std::exception& error) {
      std::cerr << file << ':' << number << ": " << line << "\n  " << error.what() << '\n';
      return 1;
    }
  }
  return 0;
}

void Script::Frame() {
  // Clock, sound and loading reach the new time before the game's own frame, which so finds them
  // in step.
  now_ += frameSeconds_;
  engine::Clock::Advance(frameSeconds_);
  sound_.PlayUntil(now_);
  engine::Workers::Finish();  // loading takes the same time in every run
  engine::Loop::Frame();
}

void Script::Wait(double seconds) {
  // Half a frame is taken off so that rounding can't add a frame: at 60 frames a second 0.05 s
  // ends after three, not four. At least one frame runs, even for 0 s.
  const double end = now_ + seconds - frameSeconds_ / 2;
  do Frame();
  while (now_ < end);
}

// Asks before the first frame and again after the last. With 0 seconds it asks once and lets no
// time pass, which makes 'expect' immediate.
bool Script::WaitFor(const std::function<bool()>& condition, double seconds) {
  const double end = now_ + seconds;
  while (!condition()) {
    if (now_ >= end) return false;
    Frame();
  }
  return true;
}

// In "Menu.Button[2].Label" the first name is looked up in the whole scene, each further one below
// the object found before it; [2] takes the second visible match, and without a number it is the
// first. An empty path gives null.
SceneObject* Script::Find(const std::string& path) {
  std::stringstream rest(path);
  std::string segment;
  SceneObject* object = nullptr;
  while (std::getline(rest, segment, '.')) {
    int index = 1;
    if (const size_t bracket = segment.find('['); bracket != std::string::npos) {
      std::from_chars(segment.data() + bracket + 1, segment.data() + segment.size(), index);
      segment.resize(bracket);
    }
    object = object ? FindVisible(object, segment, index) : SceneObject::Find(segment);
    if (!object) return nullptr;
  }
  return object;
}

Vec2 Script::Point(const Words& words, size_t at) const {
  double x = 0, y = 0;
  // Scripts count y from the top, touches from the bottom: in a window 720 high, 20 becomes 700.
  // Unless two numbers stand there, the word is the path of an object, and its centre is meant.
  if (at + 1 < words.size() && ReadNumber(words[at], x) && ReadNumber(words[at + 1], y))
    return {x, engine::Window::Size().y - y};
  const SceneObject* object = Find(Word(words, at));
  if (!IsVisible(object)) Fail("there is no visible '" + words[at] + "'");
  if (!object->Rect()) Fail("'" + words[at] + "' has no place on the screen");
  return engine::Canvas::CanvasToScreen(object->Rect()->CanvasBox().Center());
}

void Script::Tap(Vec2 point) {
  engine::Input::PushTouch(0, engine::TouchPhase::Began, point);
  // The finger stays down for some frames, so that press and release are not met in the same one.
  Wait(0.05);
  engine::Input::PushTouch(0, engine::TouchPhase::Ended, point);
  Frame();
  Frame();
}

void Script::Drag(const Words& words) {
  const Vec2 from = Point(words, 1), to = Point(words, 3);
  const double seconds = words.size() > 5 ? Number(words, 5) : 0.3;
  // One move for each frame, about 30 for half a second at 60 frames a second, but at least two
  // however short the time.
  const int steps = std::max(2, static_cast<int>(seconds / frameSeconds_));
  engine::Input::PushTouch(0, engine::TouchPhase::Began, from);
  for (int i = 1; i <= steps; ++i) {
    Frame();
    engine::Input::PushTouch(0, engine::TouchPhase::Moved, from + (to - from) * (float(i) / steps));
  }
  Frame();
  engine::Input::PushTouch(0, engine::TouchPhase::Ended, to);
  Frame();
}

void Script::Expect(const Words& words, double patience) {
  const std::string& kind = Word(words, 1);
  if (kind == "picture") return ExpectPicture(words);
  const std::string& path = Word(words, 2);
  // The place of the optional patience, which lies one further for 'text' because of the wanted
  // words. Only 'await' reads it: "await text Menu.Title Play* 10" waits up to 10 s.
  const size_t last = kind == "text" ? 4 : 3;
  if (patience > 0 && words.size() > last) patience = Number(words, last);
  if (kind == "open" || kind == "visible") {
    if (!WaitFor([&] { return IsVisible(Find(path)); }, patience))
      Fail(path + " is not there" + OpenScreens());
  } else if (kind == "closed" || kind == "hidden") {
    if (!WaitFor([&] { return !IsVisible(Find(path)); }, patience)) Fail(path + " is there");
  } else if (kind == "text") {
    const std::string& wanted = Word(words, 3);
    auto holds = [&] {
      const SceneObject* object = Find(path);
      return object && Matches(TextOf(object), wanted);
    };
    if (WaitFor(holds, patience)) return;
    // Looked up once more, as the object may have come or gone while waiting.
    const SceneObject* object = Find(path);
    Fail(object ? "it reads \"" + TextOf(object) + '"' : path + " is not there" + OpenScreens());
  } else {
    Fail("nothing is known of '" + kind + "'");
  }
}

void Script::View(const std::string& path) {
  auto* windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  if (!WaitFor([&] { return windows->isInitialized; }, 30)) Fail("the windows are not ready");
  // Only one template is viewed at a time; the former one goes first.
  engine::SceneObject::Destroy(viewed_.Get());
  bool answered = false;
  windows->LoadUI(path, "UIMessage", [&](SceneObject* object) {
    viewed_ = object;
    answered = true;
  });
  // The callback may come in a later frame, so frames have to run until it has.
  WaitFor([&] { return answered; }, 30);
  if (!viewed_) Fail("there is no such template");
  Wait(0.5);
}

void Script::ShowEffect(const Words& words) {
  auto* effects = GameFrame::GameFrameEntry::GetModule<GameFrame::EffectModule>();
  const auto id = static_cast<int32_t>(Number(words, 1));
  double x = 0;
  if (ReadNumber(Word(words, 2), x)) {
    // An effect can be shown before the game has made a scene, and then needs a camera to be seen.
    // One that is already live is left alone.
    if (engine::Camera::Live().empty()) {
      SceneObject* camera = SceneObject::Create("Camera");
      camera->SetPosition({0, 6.5f, -10.5f});
      camera->SetLocalEuler({25, 0, 0});
      camera->Add<engine::Camera>()->fieldOfView = 35;
    }
    if (!effects->Show(id, {x, 0, Number(words, 3)}, nullptr, -1, -1)) Fail("there is no such effect");
  } else {
    SceneObject* parent = Find(words[2]);
    if (!parent) Fail(words[2] + " is not there");
    if (!effects->Show(id, parent)) Fail("there is no such effect");
  }
}

void Script::Open(const Words& words) {
  GameFrame::UIArgs args;
  for (size_t i = 2; i < words.size(); ++i) args.emplace_back(static_cast<int>(Number(words, i)));
  auto* windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  GameFrame::BaseUI* window = windows->Open("", Word(words, 1), std::move(args));
  if (!window) Fail("there is no such screen");
  // A window that closes itself while loading ends the waiting, too.
  WaitFor([&] { return window->IsLoadedOrDisposed(); }, 30);
}

void Script::Execute(const Words& words) {
  const std::string& command = words[0];
  // Added commands come first, so one with the name of a built-in command takes its place. Run
  // never passes an empty line on, so there is a first word.
  if (auto own = OwnCommands().find(command); own != OwnCommands().end()) return own->second(*this, words);
  if (command == "wait") return Wait(Number(words, 1));
  if (command == "tap") return Tap(Point(words, 1));
  if (command == "press") {
    // Kept for 'release', which names no place; other commands may run between the two.
    pressed_ = Point(words, 1);
    engine::Input::PushTouch(0, engine::TouchPhase::Began, pressed_);
    return Frame();
  }
  if (command == "release") {
    engine::Input::PushTouch(0, engine::TouchPhase::Ended, pressed_);
    return Wait(2 * frameSeconds_);
  }
  if (command == "drag") return Drag(words);
  if (command == "type") {
    engine::Input::PushTyped(Word(words, 1));
    return Frame();
  }
  if (command == "key") {
    // Without a state the key goes down for one frame and up again; "down" leaves it held until a
    // later "up".
    const std::string state = words.size() > 2 ? words[2] : "";
    if (state != "up") engine::Input::PushKey(Word(words, 1), true);
    Frame();
    if (state != "down") engine::Input::PushKey(Word(words, 1), false);
    return Frame();
  }
  if (command == "size") {
    engine::Window::Resize(static_cast<int>(Number(words, 1)), static_cast<int>(Number(words, 2)));
    return Wait(2 * frameSeconds_);
  }
  if (command == "notch") {
    const engine::Vec2 size = engine::Window::Size();
    const auto width = static_cast<float>(Number(words, 1));
    // The strip is taken from the left: in a window 1280 wide, a notch of 80 leaves 1200 from x =
    // 80.
    engine::Window::SetSafeArea({width, 0, size.x - width, size.y});
    return Wait(2 * frameSeconds_);
  }
  if (command == "date") return engine::Clock::ShiftDate(TimeSpan(Word(words, 1)));
  if (command == "focus") {
    if (engine::Window::onFocus) engine::Window::onFocus(Word(words, 1) == "back");
    return Frame();
  }
  if (command == "shot") {
    if (!engine::Window::Screenshot().SavePng(Word(words, 1))) Fail("the picture can't be written");
    return;
  }
  if (command == "sound") {
    if (!sound_.RecordTo(Word(words, 1))) Fail("the recording can't be written");
    return;
  }
  if (command == "expect") return Expect(words, 0);
  if (command == "await") return Expect(words, 30);
  if (command == "show") {
    const SceneObject* object = Find(Word(words, 1));
    if (!object) Fail(words[1] + " is not there");
    return Show(object, 0);
  }
  if (command == "view") return View(Word(words, 1));
  if (command == "open") return Open(words);
  if (command == "effect") return ShowEffect(words);
  if (command == "log") {
    std::cout << Word(words, 1) << std::endl;
    return;
  }
  if (command == "quit") {
    // Run looks at this before it reads the next line, and the result is still 0.
    quit_ = true;
    return;
  }
  Fail("'" + command + "' is no command; see --help");
}

}  // namespace app
