/*
 * Reads a list of bundle files from text, keeps it in a map by bundle name and writes it back in
 * the same form. The first line is read as the header and the later ones as elements, in that
 * order, since an element without a version of its own takes the header's. Elements, read or added
 * by code, pass through one method that checks the file name and refuses duplicates.
 */
#include "resources/bundles/patch_manifest.h"

#include <algorithm>
#include <vector>

#include "engine/base/numbers.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

std::vector<std::string_view> Split(std::string_view line) {
  std::vector<std::string_view> fields;
  // Runs on while from equals the length, so that an empty last field counts: "a|" gives "a" and
  // "", and an empty line gives one empty field.
  for (size_t from = 0; from <= line.size();) {
    const size_t end = std::min(line.find('|', from), line.size());
    fields.push_back(line.substr(from, end - from));
    from = end + 1;
  }
  return fields;
}

template <class T>
T Number(std::string_view text, std::string_view line) {
  if (const auto number = engine::ToNumber<T>(text)) return *number;
  throw GameFrameException("Patch manifest: no number in the line: " + std::string(line));
}

// File names come from servers and are joined to folders.
bool IsAllowedFileName(std::string_view name) {
  const auto allowed = [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '.' ||
           c == '_' || c == '-' || c == '/';
  };
  if (name.empty() || name.front() == '/' || name.back() == '/') return false;
  // Two dots in a row are refused anywhere, in a..b as well as in ../b.
  return std::all_of(name.begin(), name.end(), allowed) && name.find("..") == std::string_view::npos;
}

}  // namespace

std::string PatchElement::GetFileString() const {
  return EName + "|" + ObfuscatorName + "|" + MD5 + "|" + std::to_string(Size) + "|" +
         std::to_string(Version);
}

PatchManifest::PatchManifest(int32_t resourceVersion, std::string resourceVersionData, bool leadingBytes)
    : IsEncrypAB(leadingBytes),
      ResourceVersion(resourceVersion),
      ResourceVersionData(std::move(resourceVersionData)) {}

PatchManifest::PatchManifest(std::string_view text, const std::function<void(const std::string&)>& tell) {
  // Empty text does not throw, even without tell: the manifest stays empty, with version 0.
  if (text.empty()) {
    CLog::Log("清单文件为空");
    return;
  }
  for (size_t from = 0; from < text.size();) {
    const size_t end = std::min(text.find('\n', from), text.size());
    const auto line = text.substr(from, end - from);
    try {
      from == 0 ? ReadHeader(line) : ReadElement(line);
    } catch (const GameFrameException& error) {
      // Without tell the first bad line ends the reading; with it the loop goes on with the next
      // line.
      if (!tell) throw;
      tell(error.what());
    }
    from = end + 1;
  }
}

void PatchManifest::ReadHeader(std::string_view line) {
  const auto fields = Split(line);
  if (fields.size() < 2) throw GameFrameException("Patch manifest: the header has one field only.");
  ResourceVersionData = fields[1];
  IsEncrypAB = fields.size() >= 4;
  // Comes last because it can throw: with tell, the two fields set above are then kept and the
  // version stays 0.
  ResourceVersion = Number<int32_t>(fields[0], line);
}

void PatchManifest::ReadElement(std::string_view line) {
  const auto fields = Split(line);
  // Blank and short lines are passed over without a message.
  if (fields.size() < 4) return;
  // Only a line of exactly five fields brings its own version.
  const int32_t version = fields.size() == 5 ? Number<int32_t>(fields[4], line) : ResourceVersion;
  Add({std::string(fields[0]), std::string(fields[1]), std::string(fields[2]),
       Number<uint64_t>(fields[3], line), version});
}

void PatchManifest::Add(PatchElement element) {
  if (!IsAllowedFileName(element.ObfuscatorName))
    throw GameFrameException("Patch manifest: file name not allowed: " + element.ObfuscatorName);
  // Copied first, because the element is moved away in the same call that needs its name as the
  // key.
  const std::string name = element.EName;
  if (!elements_.Add(name, std::move(element)))
    throw GameFrameException("Patch manifest: listed twice: " + name);
}

std::string PatchManifest::GetText() const {
  // The two added fields make the header four long, which is how ReadHeader recognizes leading
  // bytes.
  std::string text =
      std::to_string(ResourceVersion) + "|" + ResourceVersionData + (IsEncrypAB ? "|1|1\n" : "\n");
  for (const auto& [name, element] : elements_) text += element.GetFileString() + "\n";
  return text;
}

bool PatchManifest::ContainsByMD5(const PatchElement& element) const {
  const PatchElement* own = TryGetValue(element.EName);
  return own && own->MD5 == element.MD5;
}

int PatchManifest::CheckVer(const PatchElement& element) const {
  // With version 3 standing here, an element of version 5 gives 1, of version 3 gives 0 and of
  // version 2 gives 2.
  const PatchElement* own = TryGetValue(element.EName);
  if (!own || own->Version < element.Version) return 1;
  return own->Version == element.Version ? 0 : 2;
}

}  // namespace GameFrame
