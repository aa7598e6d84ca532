#include "engine/base/log_secrets.h"

#include <mutex>
#include <set>

#include "engine/base/reset.h"

namespace engine {
namespace {

constexpr const char* kInstead = "…";

// Longer ones first: what is left of a token whose middle was hidden would still tell the rest.
struct Longer {
  bool operator()(const std::string& a, const std::string& b) const {
    return a.size() != b.size() ? a.size() > b.size() : a < b;
  }
};
struct Secrets {
  std::mutex mutex;
  std::set<std::string, Longer> words;
};
Secrets& All() {
  static auto* const secrets = new Secrets;  // threads may write until the very end of the program
  return *secrets;
}

const OnReset reset(ResetStep::Memory, [] {
  const std::lock_guard lock(All().mutex);
  All().words.clear();
});

}  // namespace

void HideInLog(const std::string& word) {
  const std::lock_guard lock(All().mutex);
  if (!word.empty()) All().words.insert(word);
}

std::string WithoutSecrets(std::string text) {
  const std::lock_guard lock(All().mutex);
  for (const std::string& word : All().words)
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at))
      text.replace(at, word.size(), kInstead);
  return text;
}

}  // namespace engine
