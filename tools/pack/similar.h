#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace pack {

// Of the names the one that was probably meant by a misspelt one, or "" when it is like none of them.
std::string MostLike(std::string_view name, const std::vector<std::string>& names);
// The same as the end of a sentence: ", did you mean \"…\"?"
std::string DidYouMean(std::string_view name, const std::vector<std::string>& names);

}  // namespace pack
