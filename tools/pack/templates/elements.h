#pragma once

#include <string>
#include <string_view>

namespace pack {

// Guards templates against slips of the pen: answers the known name that was probably meant, or "" when the
// name is known or like no other. Components and attributes that this list does not hold yet are let through.
std::string ProbablyMeantElement(std::string_view element);
std::string ProbablyMeantAttribute(std::string_view element, std::string_view attribute);

}  // namespace pack
