#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace pack {

struct PublishOptions {
  std::filesystem::path content;  // packed, as the game reads it
  std::filesystem::path out;      // what the web server gives out at `url`
  std::string url;
  int version = 0;         // higher than the one before; shipped content is version 1
  std::string appVersion;  // of the game that shall have it; empty: the present one
  bool isTest = false;     // only for games on devices that report a debug version
  std::function<void(const std::string&)> say = [](const std::string&) {};
};

// Lays down a version for players to fetch. Files are called by their content, so that those of earlier
// versions stay as they are, and a player fetches only what is new. What players ask for first is written
// last: the folder may be in use meanwhile. Throws ContentError.
void Publish(const PublishOptions& options);

}  // namespace pack
