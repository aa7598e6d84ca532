/*
 * Asks the player, or the script when there are no screens, and turns the answer into state and
 * callbacks. With screens an answer comes later, and WhileAlive drops it if the device is gone by
 * then. Without them most answers come before the method returns, while a video still takes its
 * scripted time through After. Both ways run the same closure, so the game gets the same kind of
 * callbacks from either.
 */
#include <algorithm>
#include <fstream>
#include <utility>

#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "sdk/standin/stand_in_device.h"

// What the stand-in device shows, and what follows from the player's answer.
namespace sdk {
namespace {

constexpr float kToastSeconds = 2;

// Pages and how many sections each has.
const GameFrame::OrderedMap<std::string, int>& Pages() {
  static const GameFrame::OrderedMap<std::string, int> pages = {
      {"Privacy", 5}, {"Terms", 4}, {"Age", 1}, {"Publication", 1}, {"Games", 1}};
  return pages;
}

// Names become part of a list of key=value pairs.
std::string Plain(std::string name) {
  // Such a sign in a name would break up the list that LogIn builds; "A=b,c" becomes "Abc".
  std::erase_if(name, [](char c) { return c == ',' || c == '=' || c == '{' || c == '}'; });
  return name;
}

// The same name leads to the same player: nine digits out of its letters.
std::string NumberOf(const std::string& name) {
  uint64_t hash = 14695981039346656037ull;
  // The bytes are read as unsigned, so that names beyond ASCII give the same number whether or not
  // the platform's char has a sign. Overflow simply wraps around.
  for (const unsigned char c : name) hash = (hash ^ c) * 1099511628211ull;
  // The remainder is at most 899,999,999, so the sum lies between 100,000,000 and 999,999,999 and
  // has nine digits.
  return std::to_string(100000000 + hash % 900000000);
}

}  // namespace

void StandInDevice::Toast(const std::string& text) {
  if (screens_) screens_->ShowToast(text, kToastSeconds);
}

DeviceQuestion StandInDevice::Question(const std::string& id) const {
  // Only the exit question has a second text, used while files still wait to be written.
  const bool isUnsaved = id == "Exit" && engine::files::HasUnwritten();
  return {Text(id + ".Title"), Text(id + (isUnsaved ? ".Unsaved" : ".Info")), Text(id + ".Yes"),
          Text(id + ".No")};
}

// Without screens, then runs before Ask returns, so callers must set up their state first. A
// question that the script doesn't mention counts as no.
void StandInDevice::Ask(const std::string& id, std::function<void(bool)> then) {
  if (screens_) return screens_->Ask(Question(id), WhileAlive(std::move(then)));
  const bool* answer = script.questions.Find(id);
  then(answer && *answer);
}

void StandInDevice::ShowExitDialog() {
  // A second request while the dialog is open does nothing. The flag is set before Ask, since the
  // answer may come inside that call and clear it.
  if (std::exchange(exitOpen_, true)) return;
  Ask("Exit", [this](bool leave) {
    exitOpen_ = false;
    if (leave && host_.quit) host_.quit();
  });
}

void StandInDevice::AskNotifications() {
  Ask("Notifications", [this](bool allowed) {
    state_.notifications = allowed;
    SaveState();
  });
}

void StandInDevice::AskConsent() {
  Ask("Consent", [this](bool given) {
    state_.consent = given;
    state_.isConsentAsked = true;
    SaveState();
  });
}

void StandInDevice::ShowPage(const std::string& id) {
  if (!screens_) return;
  DevicePage page{Text(id + ".Title"), {}, {}};
  // The text keys count from 1: "Terms" has 4 sections and reads Terms.1.Title up to Terms.4.Text.
  // A new page needs its entry in Pages.
  for (int i = 1; i <= Pages().At(id); ++i) {
    const std::string section = id + "." + std::to_string(i);
    page.sections.push_back({Text(section + ".Title"), Text(section + ".Text")});
  }
  screens_->ShowPage(page, [](bool) {});
}

void StandInDevice::ShowGames(std::string gameName) {
  const auto start = [this, gameName](bool pressed) {
    if (pressed) SendJson("showVantuGame", {{"gameName", gameName}});
  };
  if (!screens_) {
    const bool* answer = script.questions.Find("Games");
    return start(answer && *answer);
  }
  screens_->ShowPage(
      {Text("Games.Title"), {{Text("Games.1.Title"), Text("Games.1.Text")}}, Text("Games.Start")},
      WhileAlive(start));
}

void StandInDevice::Feedback() {
  if (!screens_) return;
  screens_->AskText(Question("Feedback"), WhileAlive([this](const std::optional<std::string>& text) {
                      // A closed dialog gives no text; that and an empty text leave the file alone
                      // and bring no thanks.
                      if (!text || text->empty()) return;
                      std::ofstream(folder_ + "/feedback.txt", std::ios::app) << *text << "\n\n";
                      Toast(Text("Feedback.Thanks"));
                    }));
}

void StandInDevice::Share(const std::string& text) {
  clipboard_ = text;
  if (host_.setClipboard) host_.setClipboard(text);
  Toast(Text("Shared"));
}

void StandInDevice::LogIn() {
  const auto answer = [this](const std::optional<std::string>& typed) {
    const std::string name = Plain(typed.value_or(""));
    // An empty name fails before NextOf is reached, so a cancelled login uses up none of the
    // script's outcomes.
    const bool succeeded = !name.empty() && NextOf(script.login.next, usedLogins_) == "ok";
    SendJson("loginCallback",
             {{"code", succeeded ? "1" : "0"},
              {"userInfo", succeeded ? "{userId=" + NumberOf(name) + ",nickName=" + name + "}" : ""}});
  };
  if (!screens_) return answer("Ann");
  screens_->AskText(Question("Login"), WhileAlive(answer));
}

void StandInDevice::ShowVideo(int32_t flag) {
  // While adverts aren't ready the video is refused, and the script's next outcome stays for a
  // later one.
  const std::string outcome = script.ads.ready ? NextOf(script.ads.next, usedVideos_) : "refused";
  const auto closed = [this, flag, outcome](bool watched) {
    const std::string result = watched ? "0" : "1";
    // "silent" sends no callback and "twice" sends two, which lets a script test how the game
    // copes with lost and doubled answers.
    const int times = outcome == "silent" ? 0 : outcome == "twice" ? 2 : 1;
    for (int i = 0; i < times; ++i)
      SendJson("afterVideo", {{"videoFlag", std::to_string(flag)}, {"result", result}});
  };
  if (outcome == "refused") return closed(false);
  if (screens_) return screens_->ShowVideo(script.ads.seconds, WhileAlive(closed));
  // Without screens the video counts as watched unless the outcome is "skipped". With screens the
  // player decides that.
  After(script.ads.seconds, [closed, outcome] { closed(outcome != "skipped"); });
}

void StandInDevice::ShowInterstitial() {
  const bool shown = !state_.adsRemoved;
  // The result goes out before the advert opens, so the game hears of it before the close
  // callback. With adverts removed it gets "0" and no close callback.
  SendJson("nativeInterstitialResultCallback", {{"result", shown ? "1" : "0"}});
  if (!shown) return;
  const auto closed = [this] {
    if (Send) Send("nativeInterstitialCloseCallback", std::nullopt);
  };
  if (screens_) return screens_->ShowInterstitial(WhileAlive(closed));
  closed();
}

}  // namespace sdk
