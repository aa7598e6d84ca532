/*
 * Helpers for running other programs, hashing content and handling whole files. Failures to start
 * a program, to read or to write are thrown as runtime_error, so callers need no checks of their
 * own.
 */
#include "pack/program.h"

#include <fcntl.h>
#include <openssl/sha.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>

extern char** environ;

namespace pack {

std::string RunProgram(const std::vector<std::string>& arguments) {
  std::vector<char*> argv;
  for (const std::string& argument : arguments) argv.push_back(const_cast<char*>(argument.c_str()));
  argv.push_back(nullptr);

  int ends[2];
  // O_CLOEXEC keeps the pipe's own ends out of the child; the copies that dup2 makes stay open
  // there.
  if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe for " + arguments[0]);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
  posix_spawn_file_actions_adddup2(&actions, ends[1], STDERR_FILENO);
  pid_t process = 0;
  const int failure = posix_spawnp(&process, argv[0], &actions, nullptr, argv.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  // Must be closed before reading, or read would never see the end.
  close(ends[1]);

  std::string printed;
  char part[4096];
  // Reads to the end before waiting, since a child that fills the pipe would otherwise block
  // forever.
  for (ssize_t count; (count = read(ends[0], part, sizeof part)) > 0;) printed.append(part, count);
  close(ends[0]);
  if (failure != 0) throw std::runtime_error(arguments[0] + " can't be started: " + std::strerror(failure));
  int status = 0;
  waitpid(process, &status, 0);
  if (status != 0) throw std::runtime_error(arguments[0] + " failed: " + printed);
  return printed;
}

std::string ContentHash(std::string_view bytes) {
  unsigned char digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
  std::string text;
  // Keeps 12 of the 32 bytes, as 24 hex digits; a byte 0xa7 becomes "a7".
  for (int i = 0; i < 12; ++i) {
    text += "0123456789abcdef"[digest[i] >> 4];
    text += "0123456789abcdef"[digest[i] & 15];
  }
  return text;
}

std::string ReadFile(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error(file.string() + ": can't be read");
  return {std::istreambuf_iterator<char>(in), {}};
}

bool WriteIfChanged(const std::filesystem::path& file, std::string_view bytes) {
  if (std::filesystem::exists(file) && ReadFile(file) == bytes) return false;
  // Written beside and then renamed, so a failed write leaves the old file whole.
  std::filesystem::path beside = file;
  beside += ".new";
  std::ofstream out(beside, std::ios::binary);
  out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  out.close();
  // Checked after close, because buffered bytes may fail only then.
  if (!out) throw std::runtime_error(file.string() + ": can't be written");
  std::filesystem::rename(beside, file);
  return true;
}

}  // namespace pack
