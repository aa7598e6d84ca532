#pragma once

#include <functional>
#include <string>

#include "framework/core/modules/control.h"

namespace Proj_Pvlo {

// How the player enters the game and changes the account. Everything is kept on the device: nobody signs in
// anywhere, and any name is free.
class UserNetControl : public GameFrame::ControlBase<UserNetControl> {
 public:
  void OnInit() override;

  // From the title to the songs, unless a greeting leads the player elsewhere first: it answers true then.
  void Login();
  static inline std::function<bool()> greet;
  // Back to the title, whatever is open. What was reached is saved first.
  void CutoverLogin();
  // Answers with "UserNet_CheckUniqueName_CallBack" (bool).
  void CheckUniqueName(const std::string& name);
  std::string UID() const { return ""; }
};

}  // namespace Proj_Pvlo
