#pragma once

#include <string>

namespace engine {

// No line of the log shows this word from now on: a login, or the number of the player. Any thread.
void HideInLog(const std::string& word);
std::string WithoutSecrets(std::string text);

}  // namespace engine
