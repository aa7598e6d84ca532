#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "pack/program.h"
#include "resources/bundles/bundle_file.h"

namespace pack {

// The folder that the game reads: "System/" with the bundles, and the lists that name them. Remembers what
// each file was made from, so that only what changed is made again.
class Output {
 public:
  explicit Output(std::filesystem::path folder);

  // Makes the bundle unless one of the same key is there. The key tells everything that the content depends
  // on. Several threads may add bundles.
  void AddBundle(const std::string& name, const std::string& key,
                 const std::function<bundles::BundleWriter()>& make, std::vector<std::string> needs = {});
  // A file that the game fetches by its own name, such as a recording: no bundle, no leading bytes.
  void AddMedia(const std::string& name, const std::filesystem::path& file) { AddFile(name, ReadFile(file)); }
  void AddFile(const std::string& name, const std::string& bytes);

  // Writes the lists and removes files that nobody added.
  void Finish(const std::string& gameName);

  int Written() const { return written_; }
  size_t Count() const { return files_.size(); }

 private:
  struct File {
    std::string key, md5;
    uint64_t size = 0;
  };
  std::filesystem::path Stored(const std::string& name) const;
  bool UpToDate(const std::string& name, const std::string& key);
  void Store(const std::string& name, const std::string& key, const std::string& bytes);
  void ReadState();
  void WriteState() const;

  std::filesystem::path folder_;
  std::map<std::string, File> before_, files_;
  bundles::BundleManifest manifest_;
  std::mutex lock_;
  int written_ = 0;
};

}  // namespace pack
