#pragma once

#include <map>
#include <string>
#include <string_view>

namespace pack {

// The arguments of a fragment by name.
using Variables = std::map<std::string, std::string, std::less<>>;

// Replaces every {…} of a text by its value. Inside: numbers, 'texts', variables, + - * / ( ) < <= > >= == !=
// && || ! and a ? b : c, also min(a, b), max(a, b) and round(a). Throws std::runtime_error that says what is
// wrong.
std::string FillIn(std::string_view text, const Variables& variables);

// False for "", "0" and "false".
bool IsTrue(std::string_view value);

}  // namespace pack
