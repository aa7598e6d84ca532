#pragma once
#include <cstdint>
#include <string>

#include "framework/core/data/record.h"
#include "resources/bundles/patch_manifest.h"

namespace GameFrame {

// The list of bundles that the game runs on: that of the last update that was whole, or an empty one for what
// was shipped. Remembers the one before, for an update that the game can't run with.
class ResourcesInUse {
 public:
  // What is stored, unless other bundles have been shipped since. An update with which the game did not reach
  // its title twice is given up.
  void Load(const std::string& shippedDigest);
  // False: what else is kept of updates was made for other bundles.
  bool IsForShipped() const { return isForShipped_; }
  // Written before the lists that servers give out, which are worth nothing without it.
  void Keep();

  const PatchManifest& Manifest() const { return manifest_; }
  const PatchManifest& Before() const { return before_; }
  // The next start has it; this one, too, when it is `now`. False when it is in use or was given up.
  bool Take(const PatchManifest& manifest, bool now);
  // To the one before, and from there to what was shipped. False when there is nothing to leave.
  bool GoBack();
  // Files of it are missing: this run does with what was shipped.
  void LeaveOut();
  // The game runs with it.
  void Confirm();

  // Below which media are fetched, as the server told last.
  const std::string& LibraryUrl() const { return record_.LibraryUrl; }
  void SetLibraryUrl(const std::string& url);

 private:
  struct Record {
    std::string Shipped;  // digest of the shipped list
    std::string Manifest, Before;
    bool HasWorked = false;  // the game has reached its title with it
    int32_t Starts = 0;      // with it, that did not reach the title; -1: one did
    int32_t Refused = 0;     // the version that was given up
    std::string LibraryUrl;
    GF_RECORD(Shipped, Manifest, Before, HasWorked, Starts, Refused, LibraryUrl)
  };
  void Save() const;

  Record record_;
  PatchManifest manifest_, before_;
  bool isForShipped_ = false, runsNewest_ = false, hasBegunWithIt_ = false;
};

}  // namespace GameFrame
