/*
 * Turns packed content into a numbered version in the folders of a web server. Publish reads the
 * shipped manifest, splits its entries into media and other bundles, checks the version number
 * against what the output folder holds, and has a Publisher put each file in place. The manifests
 * follow the files, and the record with the version and its addresses comes last, so that whoever
 * reads a new record finds everything it leads to.
 */
#include "pack/publish.h"

#include <map>

#include "framework/core/data/json.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/text/game_frame_exception.h"
#include "pack/packer.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/bundle_names.h"
#include "resources/bundles/patch_manifest.h"
#include "resources/patch/patch_helper.h"
#include "sdk/standin/stand_in_device.h"

namespace pack {
namespace {

namespace fs = std::filesystem;
using GameFrame::PatchDefine;
using GameFrame::PatchElement;
using GameFrame::PatchHelper;
using GameFrame::PatchManifest;

// Both a folder below the output and the end of an address in the record. The closing slash is
// needed, as the version is appended as plain text.
constexpr const char* kBundles = "res/";
constexpr const char* kMedia = "media/";

// Equal bytes get an equal name, so entries with the same content share one file in a folder, and
// changed content gets a file of its own.
std::string PublishedName(const PatchElement& element) {
  return element.MD5 + ".dat";
}

// Puts files into the folders of the server.
class Publisher {
 public:
  // Indexes the bundles of all versions present. Media needs no index, as its one folder serves
  // every version and Add sees what is there. The options are kept by reference and must outlive
  // the publisher.
  explicit Publisher(const PublishOptions& options) : options_(options) {
    if (fs::exists(options.out / kBundles))
      for (const auto& file : fs::recursive_directory_iterator(options.out / kBundles))
        if (file.is_regular_file()) published_[file.path().filename()] = file.path();
  }

  // Tries the cheapest way first: a file already in place is kept, then an earlier copy is linked,
  // and only then are bytes written. A run that broke off can thus be repeated.
  void Add(const PatchElement& element, const std::string& folder) {
    const fs::path place = options_.out / folder / PublishedName(element);
    if (!fs::exists(place) && !Link(place)) Write(element, place);
  }

  // Counts written files only, not linked or kept ones: 2,500,000 bytes read as 2.5 MB.
  std::string Told() const {
    char text[100];
    std::snprintf(text, sizeof text, "%d new files, %.1f MB", files_, static_cast<double>(bytes_) / 1e6);
    return text;
  }

 private:
  // An earlier version has it.
  bool Link(const fs::path& place) const {
    const auto earlier = published_.find(place.filename());
    if (earlier == published_.end()) return false;
    fs::create_directories(place.parent_path());
    // With an error code a failed link doesn't throw, as on a file system without hard links: Add
    // then writes a full copy.
    std::error_code error;
    fs::create_hard_link(earlier->second, place, error);
    return !error;
  }
  void Write(const PatchElement& element, const fs::path& place) {
    const fs::path packed = options_.content / "System" / element.ObfuscatorName;
    const std::string bytes = ReadFile(packed);
    // Checked before anything is written, because the name and the manifest both promise this MD5,
    // and Add would keep a wrong file on later runs.
    if (GameFrame::MD5Utils::MD5(bytes) != element.MD5)
      throw ContentError(packed.string() + " is damaged; pack the content again");
    fs::create_directories(place.parent_path());
    WriteIfChanged(place, bytes);
    ++files_;
    bytes_ += bytes.size();
  }

  const PublishOptions& options_;
  std::map<fs::path, fs::path> published_;  // by file name
  int files_ = 0;
  size_t bytes_ = 0;
};

std::string WithSlash(std::string url) {
  if (!PatchHelper::IsWebAddress(url))
    throw ContentError("--url wants http://… or https://…, not '" + url + "'");
  // The folder names are appended to this address directly, so it has to end in a slash.
  if (!url.ends_with('/')) url += '/';
  return url;
}

// Games that have a version don't look at it again.
void CheckVersion(const PublishOptions& options, const fs::path& record, const std::string& list) {
  if (options.version < 2) throw ContentError("--version wants 2 or more: 1 is what was shipped");
  // The same version may be published again as long as its bundle list is equal to the byte.
  const fs::path own = options.out / kBundles / std::to_string(options.version) / PatchDefine::ServerManifest;
  if (fs::exists(own) && ReadFile(own) != list)
    throw ContentError("Version " + std::to_string(options.version) +
                       " has been published with other content");
  if (!fs::exists(record)) return;
  const auto last = GameFrame::Tools::Json::ToObject<GameFrame::AppVersionInfo>(ReadFile(record));
  // An equal number passes, so that a version can be repeated: after version 5, 4 is refused while
  // 5 and 6 go through.
  if (last && last->ResVersion > options.version)
    throw ContentError("Players have version " + std::to_string(last->ResVersion) + " already");
}

}  // namespace

void Publish(const PublishOptions& options) {
  const std::string url = WithSlash(options.url), version = std::to_string(options.version);
  const sdk::DeviceHost game;
  const std::string appVersion = options.appVersion.empty() ? game.version : options.appVersion;
  const fs::path record =
      options.out / PatchHelper::VersionFolder(!options.isTest, kGameName, game.packageName, appVersion) /
      PatchDefine::AppVersionInfo;

  const PatchManifest packed(ReadFile(options.content / PatchDefine::ShippedManifest));
  PatchManifest bundles(options.version, version, true), media(options.version, version, false);
  // Size and MD5 are taken over from the shipped manifest; the file name and the version are new.
  for (const auto& [name, element] : packed.DicPatchInfo())
    (bundles::BundleNames::IsMedia(name) ? media : bundles)
        .Add({name, PublishedName(element), element.MD5, element.Size, options.version});
  // Comes before the first write, so a refused version leaves the output as it was.
  CheckVersion(options, record, bundles.GetText());

  const std::string folder = kBundles + version + "/";
  Publisher files(options);
  // Must sort by the same test as the manifests above, or a manifest would list files that lie in
  // the other folder.
  for (const auto& [name, element] : packed.DicPatchInfo())
    files.Add(element, bundles::BundleNames::IsMedia(name) ? kMedia : folder);
  WriteIfChanged(options.out / folder / PatchDefine::ServerManifest, bundles.GetText());
  WriteIfChanged(options.out / kMedia / PatchDefine::ServerLibrary, media.GetText());
  fs::create_directories(record.parent_path());
  WriteIfChanged(record, GameFrame::Tools::Json::ToJson(GameFrame::AppVersionInfo{
                             GameFrame::AppSetting::PlatformName, appVersion, options.version, url + kBundles,
                             false, options.version, url + kMedia, ""}));
  options.say("Published version " + version + " for " + appVersion + ": " + files.Told());
}

}  // namespace pack
