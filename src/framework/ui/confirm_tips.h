#pragma once

#include <functional>
#include <string>

#include "framework/lang/game_frame_lang.h"

namespace GameFrame {

// A question over everything else and a tip that blocks the screen while something is awaited. Both work
// without a window of the game; a new question takes the place of the one that is shown.
class ConfirmTips {
 public:
  using Key = GameFrameLang::GameFrameLangKey;
  using Action = std::function<void()>;

  static void ShowConfirm(const std::string& content, Action onTrue, Action onFalse);
  static void ShowConfirm(const std::string& content, Action onTrue, Key trueKey, Key falseKey,
                          Action onFalse);
  // Keys of the game's texts.
  static void ShowConfirm(const std::string& content, Action onTrue, const std::string& trueKey,
                          const std::string& falseKey, Action onFalse);
  // One button, such as "try again".
  static void ShowConfirm(const std::string& content, Key key, Action onClick);
  static void ShowConfirm(const std::string& content, const std::string& key, Action onClick);
  static void CloseConfirm();

  static void ShowLoadingUI();
  static void CloseLoadingUI();
};

}  // namespace GameFrame
