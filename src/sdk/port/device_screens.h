#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace sdk {

// A page of the device: policy, terms, age rating, publication number, or the list of the maker's games.
struct DevicePage {
  struct Section {
    std::string title, text;
  };
  std::string title;
  std::vector<Section> sections;
  std::string button;  // at the bottom; none when empty
};

struct DeviceQuestion {
  std::string title, info, yes, no;
};

struct DeviceProduct {
  std::string id, name, price;
};

// What the stand-in device shows over the game. The game's windows fill it in; without it the device answers
// by its script. Every answer comes exactly once, at once or later, on the main thread.
class DeviceScreens {
 public:
  virtual ~DeviceScreens() = default;
  virtual void ShowToast(const std::string& text, float seconds) = 0;
  virtual void Ask(const DeviceQuestion& question, std::function<void(bool yes)> answer) = 0;
  // True when the button was pressed, false when the page was closed.
  virtual void ShowPage(const DevicePage& page, std::function<void(bool pressed)> closed) = 0;
  // One text of the player; none when closed without.
  virtual void AskText(const DeviceQuestion& question,
                       std::function<void(std::optional<std::string>)> answer) = 0;
  virtual void ShowPurchase(const DeviceProduct& product, std::function<void(bool paid)> answer) = 0;
  // True when watched to the end.
  virtual void ShowVideo(float seconds, std::function<void(bool watched)> closed) = 0;
  // A picture over the whole screen that can be closed at any time.
  virtual void ShowInterstitial(std::function<void()> closed) = 0;
  virtual void ShowBanner(bool visible) = 0;
};

}  // namespace sdk
