/*
 * Reads, replaces and deletes whole files, and keeps the paths of the user and content folders. A
 * replacement goes through ReplaceAs: WriteAll fills a new file beside the old one, TakePlace
 * renames it, FlushFolder makes the rename last. Put goes the same way without flushing, which
 * Settle does later for many files at once. ReadGood looks for content that still waits to be
 * written, then at the file, then at its backup.
 */
#include "engine/files/files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/files/many_files.h"
#include "engine/files/write_steps.h"

namespace engine::files {
namespace {

namespace fs = std::filesystem;

// Takes the cause from errno, so call it directly after the call that failed.
[[noreturn]] void RaiseFor(const std::string& action, const std::string& path) {
  throw std::system_error(errno, std::generic_category(), action + " " + path);
}

class Descriptor {
 public:
  Descriptor(const std::string& path, int flags, mode_t mode = 0)
      : fd_(::open(path.c_str(), flags | O_CLOEXEC, mode)) {}
  ~Descriptor() {
    if (fd_ >= 0) ::close(fd_);
  }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  int operator*() const { return fd_; }
  bool IsOpen() const { return fd_ >= 0; }
  // Tells of a failed close, which the destructor ignores. The number is given up first, so that
  // the destructor can't close it again after another thread has received it for a new file.
  bool Close() { return ::close(std::exchange(fd_, -1)) == 0; }

 private:
  int fd_;
};

constexpr std::string_view kHalfWritten = ".tmp";

void ReplaceAs(const std::string& path, std::string_view content, Backup backup, mode_t mode) {
  static std::atomic<unsigned> count = 0;  // two threads may write the same file
  MakeFolder(FolderOf(path));
  // In the same folder as the target, because a rename can't cross file systems.
  const std::string fresh =
      path + "." + std::to_string(::getpid()) + "-" + std::to_string(++count) + std::string(kHalfWritten);
  try {
    WriteAll(fresh, content, mode);
    TakePlace(fresh, path, backup);
  } catch (...) {
    ::unlink(fresh.c_str());
    throw;
  }
  // The new name belongs to the folder's own data, so flushing the file alone would not keep the
  // rename through a power cut.
  FlushFolder(FolderOf(path));
}

// "NAME.123-4.tmp" was written by the process 123.
bool IsLeftOver(const std::string& path) {
  if (!path.ends_with(kHalfWritten)) return false;
  const std::string_view rest(path.data(), path.size() - kHalfWritten.size());
  const size_t dot = rest.rfind('.'), dash = rest.rfind('-');
  if (dot == std::string_view::npos || dash == std::string_view::npos || dash < dot) return false;
  // In "a.txt.123-4" this is the "123" between the last dot and the last dash.
  const auto writer = ToNumber<pid_t>(rest.substr(dot + 1, dash - dot - 1));
  // Signal 0 sends nothing and only asks whether the process exists; a process of another user
  // fails with EPERM and counts as alive. Our own number counts as left over, since a killed
  // program may have had it. So clean a folder before this process begins to write there.
  return writer && (*writer == ::getpid() || (::kill(*writer, 0) != 0 && errno == ESRCH));
}

std::string WithoutFinalSlash(std::string folder) {
  while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
  return folder;
}

std::string DefaultUserFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  // A relative path is passed over, as if the variable were not set.
  if (data && *data == '/') return std::string(data) + "/keylight";
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : "/tmp") + "/.local/share/keylight";
}

std::string DefaultContentFolder() {
  std::error_code none;
  return fs::read_symlink("/proc/self/exe", none).parent_path().string() + "/content";
}

std::string& StoredUserFolder() {
  // The environment is read once, on first use.
  static std::string folder = DefaultUserFolder();
  return folder;
}
std::string& StoredContentFolder() {
  static std::string folder = DefaultContentFolder();
  return folder;
}

}  // namespace

void WriteAll(const std::string& path, std::string_view content, mode_t mode, bool isFlushed) {
  Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC, mode);
  if (!file.IsOpen()) RaiseFor("open", path);
  // The system may take less than it is offered; the loop goes on with the rest.
  while (!content.empty()) {
    const ssize_t written = ::write(*file, content.data(), content.size());
    // A signal came before anything was written: the same bytes are tried again.
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) RaiseFor("write", path);
    content.remove_prefix(static_cast<size_t>(written));
  }
  // Some file systems report a failed write only at closing, so that result counts too.
  if ((isFlushed && ::fsync(*file) != 0) || !file.Close()) RaiseFor("write", path);
}

void Put(const std::string& path, std::string_view content) {
  MakeFolder(FolderOf(path));
  const std::string fresh = path + ".download";
  WriteAll(fresh, content, 0644, false);
  TakePlace(fresh, path, Backup::None);
}

void Settle(const std::string& folder) {
  const Descriptor opened(folder, O_RDONLY | O_DIRECTORY);
  // One call flushes the whole file system that holds the folder, instead of one flush for each
  // file.
  if (!opened.IsOpen() || ::syncfs(*opened) != 0) RaiseFor("settle", folder);
}

void FlushFolder(const std::string& folder) {
  // FolderOf gives "" for a bare name, which means the current folder.
  const Descriptor opened(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
  if (opened.IsOpen()) ::fsync(*opened);
}

bool Exists(const std::string& path) {
  std::error_code none;
  return fs::is_regular_file(path, none);
}

int64_t Size(const std::string& path) {
  std::error_code error;
  const auto size = fs::file_size(path, error);
  return error ? -1 : static_cast<int64_t>(size);
}

std::optional<std::string> Read(const std::string& path) {
  const Descriptor file(path, O_RDONLY);
  struct stat facts {};
  // Opening a folder for reading succeeds, so it has to be sorted out here.
  if (!file.IsOpen() || ::fstat(*file, &facts) != 0 || S_ISDIR(facts.st_mode)) return std::nullopt;
  // One more than it has, so that the end is seen without growing.
  std::string content(static_cast<size_t>(facts.st_size) + 1, '\0');
  size_t length = 0;
  for (;;) {
    // Asking for zero bytes would look like the end of the file, so there must be room before each
    // read. A file of 10 bytes gets a buffer of 11: the first read brings 10, the second finds the
    // end. More room is needed only if the file grows meanwhile or reports too small a size.
    if (length == content.size()) content.resize(content.size() + 4096);
    const ssize_t got = ::read(*file, content.data() + length, content.size() - length);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) return std::nullopt;
    if (got == 0) break;
    length += static_cast<size_t>(got);
  }
  content.resize(length);
  return content;
}

void Replace(const std::string& path, std::string_view content, Backup backup) {
  ReplaceAs(path, content, backup, 0644);
}
// The mode is given when the new file is created, so there is no moment at which others could open
// it.
void ReplacePrivate(const std::string& path, std::string_view content, Backup backup) {
  ReplaceAs(path, content, backup, 0600);
}

void TakePlace(const std::string& fresh, const std::string& path, Backup backup) {
  if (backup == Backup::KeepLast && Exists(path)) {
    // A second name for the old file: the path itself is never missing.
    const std::string last = path + ".bak";
    // A link can't replace an existing name, so the older backup goes first; having none is no
    // error.
    if (::unlink(last.c_str()) != 0 && errno != ENOENT) RaiseFor("remove", last);
    // Some file systems know no hard links; there the old content is copied.
    if (::link(path.c_str(), last.c_str()) != 0) fs::copy_file(path, last);
  }
  if (::rename(fresh.c_str(), path.c_str()) != 0) RaiseFor("replace", path);
}

void DeleteHalfWritten(const std::string& folder) {
  std::error_code error;
  // Collected first, so that nothing is deleted under the running iterator.
  std::vector<fs::path> found;
  for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error))
    if (IsLeftOver(entry->path().string())) found.push_back(entry->path());
  for (const fs::path& path : found) fs::remove(path, error);
}

std::optional<std::string> ReadGood(const std::string& path,
                                    const std::function<bool(const std::string&)>& isGood) {
  // Not checked with `isGood`: this content comes from the program itself, not from the disk.
  if (auto newest = Unwritten(path)) return newest;
  auto content = Read(path);
  if (content && isGood(*content)) return content;
  // A file that exists but can't be read is set aside as well; a missing one passes without a
  // warning.
  if (content || Exists(path)) {
    Log::Write(LogKind::Warning, "Damaged file, set aside as .bad: " + path);
    ::rename(path.c_str(), (path + ".bad").c_str());
  }
  // The backup stays where it is. As the damaged file has left its name, the next TakePlace with
  // KeepLast finds nothing to back up and keeps this good one.
  auto last = Read(path + ".bak");
  if (last && isGood(*last)) return last;
  return std::nullopt;
}

void Delete(const std::string& path) {
  fs::remove_all(path);
}

void MakeFolder(const std::string& path) {
  if (!path.empty()) fs::create_directories(path);
}

std::string FolderOf(const std::string& path) {
  const size_t slash = path.rfind('/');
  if (slash == std::string::npos) return {};
  // "a/b/c" gives "a/b", and "/a" gives "/" rather than an empty path.
  return path.substr(0, slash == 0 ? 1 : slash);
}

std::optional<std::string> Inside(const std::string& folder, std::string_view name) {
  // The length 3 is given because the set contains a zero byte, at which a plain literal would
  // end.
  if (name.empty() || name.front() == '/' || name.find_first_of(std::string_view("\\:\0", 3)) != name.npos) {
    return std::nullopt;
  }
  // Looks at whole parts between slashes: "a/../b" is refused, "a..b" is accepted. After the last
  // part `start` is size + 1, which ends the loop.
  for (size_t start = 0; start <= name.size();) {
    const size_t end = std::min(name.find('/', start), name.size());
    if (name.substr(start, end - start) == "..") return std::nullopt;
    start = end + 1;
  }
  return WithoutFinalSlash(folder) + "/" + std::string(name);
}

const std::string& UserFolder() {
  return StoredUserFolder();
}
void SetUserFolder(const std::string& folder) {
  // Made absolute now, so a later change of the working directory doesn't move it.
  StoredUserFolder() = WithoutFinalSlash(fs::absolute(folder).lexically_normal().string());
}
const std::string& ContentFolder() {
  return StoredContentFolder();
}
void SetContentFolder(const std::string& folder) {
  StoredContentFolder() = WithoutFinalSlash(fs::absolute(folder).lexically_normal().string());
}

}  // namespace engine::files
