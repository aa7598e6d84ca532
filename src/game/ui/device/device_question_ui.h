/*
 * Declares two sheets that put a question and answer through a callback: one with a bool, the
 * other with an optional text. Both keep copies of the question and the callback, since the
 * controls can be filled only when the template is there.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/ui/device/device_sheet.h"
#include "sdk/port/device_screens.h"

namespace Proj_Pvlo {

// Yes or no: whether to leave the game, whether it may send notices.
class DeviceQuestionUI : public DeviceSheet {
  GF_SCREEN(DeviceQuestionUI, "Device")
  DeviceQuestionUI(sdk::DeviceQuestion question, std::function<void(bool yes)> answer);
  void Awake() override;
  // Sent away, it answers no, so the asker isn't left waiting.
  void Dismiss() override { Answer(false); }

 private:
  void Answer(bool yes);

  // Holds the contents; its height after layout becomes that of the sheet.
  ObjectPart column{this, "column"};
  Part<engine::Text> textTitle{this, "textTitle"}, textInfo{this, "textInfo"};
  Part<engine::Button> btnYes{this, "btnYes"}, btnNo{this, "btnNo"};
  const sdk::DeviceQuestion question_;
  const std::function<void(bool)> answer_;
};

// A line that the player writes: an opinion, a name.
class DeviceTextUI : public DeviceSheet {
  GF_SCREEN(DeviceTextUI, "Device")
  using Written = std::optional<std::string>;
  DeviceTextUI(sdk::DeviceQuestion question, std::function<void(Written)> answer);
  void Awake() override;
  void Dismiss() override { Answer(std::nullopt); }

 private:
  // Without a value the player has declined. A text that comes from Send is never empty.
  void Answer(Written text);
  // Does nothing while the field is empty, and the sheet stays.
  void Send();

  Part<engine::Text> textTitle{this, "textTitle"}, textInfo{this, "textInfo"};
  Part<engine::InputField> inputText{this, "inputText"};
  Part<engine::Button> btnYes{this, "btnYes"}, btnNo{this, "btnNo"};
  const sdk::DeviceQuestion question_;
  const std::function<void(Written)> answer_;
};

}  // namespace Proj_Pvlo
