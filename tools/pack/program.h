#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// Runs a program found on the PATH, without a shell, and answers what it printed. Throws when it fails.
std::string RunProgram(const std::vector<std::string>& arguments);

// A short text that changes with the bytes: what tells the packer that something is up to date.
std::string ContentHash(std::string_view bytes);

std::string ReadFile(const std::filesystem::path& file);  // throws when it can't be read

// Leaves a file alone that holds these bytes already. Answers whether it wrote.
bool WriteIfChanged(const std::filesystem::path& file, std::string_view bytes);

}  // namespace pack
