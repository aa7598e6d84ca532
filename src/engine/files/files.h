#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// Whole files. Paths and texts are UTF-8. Writing raises std::system_error; reading answers none.
namespace engine::files {

bool Exists(const std::string& path);
int64_t Size(const std::string& path);  // -1 when there is no such file
std::optional<std::string> Read(const std::string& path);

enum class Backup : uint8_t { None, KeepLast };

// Replaces the file as a whole: written beside it, flushed to the disk, then renamed, so that a crash leaves
// the old or the new content and never half of one. Missing folders are made. KeepLast keeps the old file as
// ".bak".
void Replace(const std::string& path, std::string_view content, Backup backup = Backup::None);

// The last step of Replace alone: the finished file `fresh` takes the place of the other.
void TakePlace(const std::string& fresh, const std::string& path, Backup backup);

// The same as Replace beside the main thread, file after file in the order of the calls; of several contents
// that wait for one file the last is written. Flush waits until each of them was tried: before reading such a
// file again, and before the program ends. Main thread.
void ReplaceLater(const std::string& path, std::string content, Backup backup = Backup::None);
void Flush();

// What could not be written later, on a full disk, is logged once and kept: it is tried again with the next
// file, and by TryAgain.
bool HasUnwritten();
void TryAgain();
std::optional<std::string> Unwritten(const std::string& path);

// Several files of one folder that belong together, by name: after a crash all of them have the old content
// or all the new. FinishTogether, before they are read, ends what a crash has left over; it needs no room on
// the disk. The old files are kept as ".bak".
using Contents = std::map<std::string, std::string>;
void ReplaceTogether(const std::string& folder, const Contents& contents);
void ReplaceTogetherLater(const std::string& folder, Contents contents);
void FinishTogether(const std::string& folder);

// Deletes what programs that were killed have left half-written in a folder and those below it.
void DeleteHalfWritten(const std::string& folder);

// The same as Replace for secrets: only the file's owner can read it, from the first byte on.
void ReplacePrivate(const std::string& path, std::string_view content, Backup backup = Backup::None);

// The file's content when `isGood` accepts it. A damaged file is renamed to ".bad" and the ".bak" beside it
// is read instead; none when neither is good. What could not be written yet counts as the file's content.
std::optional<std::string> ReadGood(const std::string& path,
                                    const std::function<bool(const std::string&)>& isGood);

void Delete(const std::string& path);  // file or whole folder; nothing when missing
void MakeFolder(const std::string& path);
std::string FolderOf(const std::string& path);  // up to the last "/", without it; "" when there is none

// For names that come from tables, archives, servers or the player: the path below `folder`, or none when the
// name is empty, absolute or would leave the folder.
std::optional<std::string> Inside(const std::string& folder, std::string_view outsideName);

// The folder for everything that the game keeps on this device, without a final "/". The option --user sets
// it.
const std::string& UserFolder();
void SetUserFolder(const std::string& folder);

// The folder of the files that are shipped with the game, without a final "/".
const std::string& ContentFolder();
void SetContentFolder(const std::string& folder);

}  // namespace engine::files
