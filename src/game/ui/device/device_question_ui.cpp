/*
 * Fills two small sheets, one for yes or no and one for a written line. Each sets its texts and
 * buttons first and then lets the base class start the way in. All ways out lead through Answer,
 * where Leave stops a second one.
 */
#include "game/ui/device/device_question_ui.h"

#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/ui/layout.h"

namespace Proj_Pvlo {

DeviceQuestionUI::DeviceQuestionUI(sdk::DeviceQuestion question, std::function<void(bool)> answer)
    : DeviceSheet(Way::Grow), question_(std::move(question)), answer_(std::move(answer)) {}

void DeviceQuestionUI::Awake() {
  textTitle->SetText(question_.title);
  textInfo->SetText(question_.info);
  SetLabel(btnYes.Get(), question_.yes);
  SetLabel(btnNo.Get(), question_.no);
  // The column's height follows from the texts, so they must be set and laid out before the sheet
  // is fitted to it.
  engine::Layout::Rebuild(column.Get());
  Fit(column->Rect()->Size().y);
  btnYes->clicked.Add(this, [this] { Answer(true); });
  btnNo->clicked.Add(this, [this] { Answer(false); });
  DeviceSheet::Awake();
}

void DeviceQuestionUI::Answer(bool yes) {
  if (Leave()) answer_(yes);
}

DeviceTextUI::DeviceTextUI(sdk::DeviceQuestion question, std::function<void(Written)> answer)
    : DeviceSheet(Way::Grow), question_(std::move(question)), answer_(std::move(answer)) {}

void DeviceTextUI::Awake() {
  textTitle->SetText(question_.title);
  textInfo->SetText(question_.info);
  SetLabel(btnYes.Get(), question_.yes);
  SetLabel(btnNo.Get(), question_.no);
  const auto wake = [this](const std::string& text) {
    Wake(btnYes.Get(), !text.empty(), textTitle->GetColor());
  };
  // The field hasn't reported a change yet, so the button is put to sleep by hand.
  wake("");
  btnYes->clicked.Add(this, [this] { Send(); });
  btnNo->clicked.Add(this, [this] { Answer(std::nullopt); });
  inputText->changed.Add(this, wake);
  inputText->submitted.Add(this, [this](const std::string&) { Send(); });
  // Acts as a tap on the field, so that the player can write at once.
  engine::PointerInput::Select(inputText.Object());
  inputText->OnClick({});
  DeviceSheet::Awake();
}

void DeviceTextUI::Send() {
  // Submitting from the field doesn't pass through the sleeping button, so an empty text must be
  // stopped here too.
  if (const std::string text = inputText->Value(); !text.empty()) Answer(text);
}

void DeviceTextUI::Answer(Written text) {
  if (Leave()) answer_(std::move(text));
}

}  // namespace Proj_Pvlo
