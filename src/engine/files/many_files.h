#pragma once

#include <string>
#include <string_view>

// For many files at once: to flush each of them takes longer than to fetch them.
namespace engine::files {

// Like Replace, but only SettleLater makes the file safe: a power cut may leave half of it. Any thread.
void Put(const std::string& path, std::string_view content);
// All that was put below the folder is safe on the disk before anything that ReplaceLater gets from now on.
void SettleLater(const std::string& folder);

}  // namespace engine::files
