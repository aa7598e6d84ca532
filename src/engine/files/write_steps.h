#pragma once

#include <sys/types.h>

#include <string>
#include <string_view>

// What writing a file is made of. Raises std::system_error.
namespace engine::files {

// The content is on the disk then, if it is flushed; a crash before may leave a part of it.
void WriteAll(const std::string& path, std::string_view content, mode_t mode = 0644, bool isFlushed = true);
// A new name is on the disk only once its folder is.
void FlushFolder(const std::string& folder);
// Everything on the same disk as the folder.
void Settle(const std::string& folder);

}  // namespace engine::files
