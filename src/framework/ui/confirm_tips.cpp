/*
 * Keeps one dialog and one loading tip for the whole program, each with a template that is loaded
 * on first use and kept. Every ShowConfirm packs its text and choices into a Question for the
 * dialog, which shows a button for each choice that is there. A tap hides the dialog and then runs
 * the action of that choice. Since loading may take a while, the views remember whether they are
 * wanted and settle it when the template arrives.
 */
#include "framework/ui/confirm_tips.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/ui/controls.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"
#include "framework/ui/ui_utils.h"

namespace GameFrame {

namespace {

constexpr float kFadeSeconds = 0.2f;

struct Choice {
  std::string text;
  ConfirmTips::Action action;
};
struct Question {
  std::string content;
  // A choice that is absent hides its button; the overloads below fill either yes and no, or again
  // alone.
  std::optional<Choice> yes, no, again;
};

// A template below a node of the windows that is made on first use and then only shown and hidden.
class LastingView : public UIObject {
 public:
  LastingView(const char* path, const char* node) : path_(path), node_(node) {}

  void Show() {
    // Set before loading, so that a Hide in the meantime can take it back and the template stays
    // hidden on arrival.
    shown_ = true;
    if (gameObject()) return Appear();
    // The callback holds a bare this. That works because both views are function statics; a view
    // with a shorter life could be gone when the template arrives.
    GameFrameEntry::GetModule<UIModule>()->LoadUI(path_, node_, [this](engine::SceneObject* instance) {
      if (gameObject()) return engine::SceneObject::DestroyNow(instance);  // asked for twice
      // Nothing is bound after a failed load, so the next Show tries again.
      if (!instance) return;
      initGameObject(instance);
      // Appear fades only what is inactive; left active, the first showing would come without its
      // fade.
      instance->SetActive(false);
      if (shown_) Appear();
    });
  }
  void Hide() {
    shown_ = false;
    if (gameObject()) gameObject()->SetActive(false);
  }
  bool IsShown() const { return shown_; }

 protected:
  virtual void Appear() {
    // The game's time may stand still.
    if (!gameObject()->ActiveSelf()) UIUtils::Fade(gameObject(), true, kFadeSeconds).SetRealTime();
    gameObject()->SetActive(true);
  }

 private:
  const char* path_;
  const char* node_;
  bool shown_ = false;
};

class Dialog : public LastingView {
 public:
  Dialog() : LastingView("ConfirmUI", "UIAlert") {}

  void Ask(Question question) {
    // Stored before Show, because Appear reads it, perhaps only once the template has loaded.
    // Until then a later question simply replaces it.
    question_ = std::move(question);
    Show();
  }

 private:
  void Initialize() override {
    btnTrue->clicked.Add(this, [this] { Answer(question_.yes); });
    btnFalse->clicked.Add(this, [this] { Answer(question_.no); });
    btnReconnect->clicked.Add(this, [this] { Answer(question_.again); });
  }
  // With two leading blanks the text starts at index 2. A text that is empty or all blanks finds
  // npos, which min turns into the size, so substr gives an empty text instead of throwing.
  void Appear() override {
    // Some texts bring blanks that once pushed them towards the middle.
    const size_t blanks = std::min(question_.content.find_first_not_of(' '), question_.content.size());
    content->SetText(question_.content.substr(blanks));
    ShowChoice(btnTrue.Get(), question_.yes);
    ShowChoice(btnFalse.Get(), question_.no);
    ShowChoice(btnReconnect.Get(), question_.again);
    // Last, so that the dialog never comes into sight with the texts of the question before.
    LastingView::Appear();
  }
  static void ShowChoice(engine::Button* button, const std::optional<Choice>& choice) {
    button->Object()->SetActive(choice.has_value());
    auto* text = button->Object()->GetBelow<engine::Text>(true);
    if (choice && text) text->SetText(choice->text);
  }
  // Hidden first: the action may ask the next question.
  void Answer(const std::optional<Choice>& choice) {
    // A tap after the dialog was hidden, or on a button without a choice, does nothing.
    if (!IsShown() || !choice) return;
    // A copy, because choice refers into question_: an action that asks again replaces question_
    // and would destroy itself while running.
    const ConfirmTips::Action action = choice->action;
    Hide();
    if (action) action();
  }

  Part<engine::Text> content{this, "content"};
  Part<engine::Button> btnTrue{this, "btnTrue"};
  Part<engine::Button> btnFalse{this, "btnFalse"};
  Part<engine::Button> btnReconnect{this, "btnReconnect"};
  Question question_;
};

Dialog& TheDialog() {
  // Made on the first call, then the same one for every question.
  static Dialog dialog;
  return dialog;
}

LastingView& TheLoadingTip() {
  static LastingView tip("LoadingUI", "UITip");
  return tip;
}

std::string GameText(const std::string& key) {
  return GameFrameEntry::GetModule<LangModule>()->Get(key);
}

}  // namespace

void ConfirmTips::ShowConfirm(const std::string& content, Action onTrue, Action onFalse) {
  ShowConfirm(content, std::move(onTrue), Key::True, Key::Fasle, std::move(onFalse));
}

void ConfirmTips::ShowConfirm(const std::string& content, Action onTrue, Key trueKey, Key falseKey,
                              Action onFalse) {
  TheDialog().Ask({content, Choice{GameFrameLang::Get(trueKey), std::move(onTrue)},
                   Choice{GameFrameLang::Get(falseKey), std::move(onFalse)}, std::nullopt});
}

void ConfirmTips::ShowConfirm(const std::string& content, Action onTrue, const std::string& trueKey,
                              const std::string& falseKey, Action onFalse) {
  TheDialog().Ask({content, Choice{GameText(trueKey), std::move(onTrue)},
                   Choice{GameText(falseKey), std::move(onFalse)}, std::nullopt});
}

void ConfirmTips::ShowConfirm(const std::string& content, Key key, Action onClick) {
  // With yes and no empty, btnReconnect is the only button of the three to be shown.
  TheDialog().Ask({content, std::nullopt, std::nullopt, Choice{GameFrameLang::Get(key), std::move(onClick)}});
}

void ConfirmTips::ShowConfirm(const std::string& content, const std::string& key, Action onClick) {
  TheDialog().Ask({content, std::nullopt, std::nullopt, Choice{GameText(key), std::move(onClick)}});
}

// Runs none of the actions: whoever closes the question this way gets no answer from it.
void ConfirmTips::CloseConfirm() {
  TheDialog().Hide();
}
void ConfirmTips::ShowLoadingUI() {
  TheLoadingTip().Show();
}
void ConfirmTips::CloseLoadingUI() {
  TheLoadingTip().Hide();
}

}  // namespace GameFrame
