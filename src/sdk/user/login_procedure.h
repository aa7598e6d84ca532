#pragma once

#include <cstdint>
#include <string>

namespace GameFrame::Login {

// Compared by number: above 9 progress is kept on the device, from 11 on the game server takes part.
enum class AccountType : int32_t { TryGame = 1, OnlyLogin = 2, None = 10, Tourist = 11, Account = 12 };

// The login under way; gets the device's answers.
class ILoginProcedure {
 public:
  virtual ~ILoginProcedure() = default;
  // Code 1 is success.
  virtual void loginCallback(int32_t code, const std::string& userText) = 0;
  // The game server no longer accepts the login.
  virtual void LoginInvalid() {}

  static inline AccountType accountType = AccountType::None;
  static inline bool IsLoginInvalid = false;
};

}  // namespace GameFrame::Login
