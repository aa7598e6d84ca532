#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/data/json.h"

namespace Proj_Pvlo {
struct MusicPlayConfig;
}

// The files that hold the notes of levels.
namespace Proj_Pvlo::NoteFile {

constexpr double kLongestMs = 24 * 60 * 60 * 1000.0;

// The rows of a JSON array that begins at the file's first bracket. Throws when there is none.
GameFrame::Tools::JsonValue::List ReadRows(const std::string& path);
std::optional<int> Whole(const GameFrame::Tools::JsonValue& value);

// The notes of a file, by rising id. What `check` finds wrong with a row, or what makes it no row at all, is
// told in a line of `problems` that names it, and the row is left out; `check` may mend it instead.
std::vector<MusicPlayConfig> Read(const std::string& path, std::vector<std::string>& problems,
                                  const std::function<std::string(MusicPlayConfig&)>& check);
// The same from the file's content; `name` is for the problems.
std::vector<MusicPlayConfig> Parse(const std::string& content, const std::string& name,
                                   std::vector<std::string>& problems,
                                   const std::function<std::string(MusicPlayConfig&)>& check);

}  // namespace Proj_Pvlo::NoteFile
