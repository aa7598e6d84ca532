/*
 * Packs a content folder into bundles, doing as little as it can. Pack first compares a
 * fingerprint of all inputs with the saved one and, if they agree, only repeats the notes on what
 * is missing. Otherwise it compiles templates, packs songs and checks tables while gathering
 * problems, and throws them together before atlases, textures, tables, sounds and films are
 * packed. Each piece goes to Output with a key, which decides whether it is made again. The
 * fingerprint is saved near the end, so a run that throws is never taken for done.
 */
#include "pack/packer.h"

#include <chrono>

#include "pack/art/atlas.h"
#include "pack/art/kit.h"
#include "pack/art/raster.h"
#include "pack/output.h"
#include "pack/parallel.h"
#include "pack/parts_check.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "pack/songs/pack_songs.h"
#include "pack/sounds/sound.h"
#include "pack/table_check.h"
#include "pack/tables.h"
#include "pack/templates/compiler.h"
#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_names.h"

namespace pack {
namespace {

using bundles::AssetType;
using bundles::BundleNames;
using bundles::BundleWriter;

constexpr const char* kInputs = ".pack-inputs";
constexpr const char* kMissing = ".pack-missing";

// Names, sizes and times of everything that the output depends on: when it is the same, there is nothing to
// do.
std::string Inputs(const PackOptions& options) {
  std::string text;
  auto add = [&](const std::filesystem::path& file) {
    std::error_code gone;
    const auto time = std::filesystem::last_write_time(file, gone);
    // A file whose time can't be read, such as a link that leads nowhere, is left out of the
    // fingerprint.
    if (gone) return;
    text += file.string() + " " + std::to_string(std::filesystem::file_size(file)) + " " +
            std::to_string(time.time_since_epoch().count()) + "\n";
  };
  // The packer is an input too: after it is built anew, the next run goes through everything,
  // though Output's keys still decide what is made again.
  add(std::filesystem::read_symlink("/proc/self/exe"));
  if (!options.code.empty())
    for (const std::filesystem::path& file : FilesBelow(options.code, ".h")) add(file);
  for (const std::filesystem::path& file : FilesBelow(options.content, "")) add(file);
  return text;
}

BundleWriter Single(std::string_view path, AssetType type, std::string content) {
  BundleWriter writer;
  writer.Add(std::string(BundleNames::StemToLastDot(path)), type, std::move(content));
  return writer;
}

// Each atlas bundle holds the picture for normal screens and, where it differs, a large one under
// a suffixed name. Both keys are joined, so a change in either makes the bundle again.
void PackAtlases(const Kit& kit, const std::filesystem::path& cache, Output& out) {
  std::filesystem::create_directories(cache);
  for (const AtlasPlan& large : kit.Atlases()) {
    const AtlasPlan normal = large.ForNormalScreens();
    const std::string key = AtlasKey(kit, normal), largeKey = AtlasKey(kit, large);
    out.AddBundle(BundleNames::Atlas(large.name), key + largeKey, [&] {
      BundleWriter writer = Single(large.name, AssetType::Atlas, BuildAtlas(kit, normal, cache));
      // Equal keys mean that both plans come out alike, so the large one is left out.
      if (key != largeKey)
        writer.Add(large.name + std::string(BundleNames::kLargeSuffix), AssetType::Atlas,
                   BuildAtlas(kit, large, cache));
      return writer;
    });
  }
}

// Where the templates of a folder of content belong.
struct TemplateFolder {
  const char* folder;
  const char* path;
  AssetType type;
};
constexpr TemplateFolder kTemplateFolders[] = {
    {"screens", "UI/", AssetType::Template},
    {"effects", "Effect/", AssetType::Template},
    {"prefabs", "Prefabs/", AssetType::Template},
    {"models", "Model/", AssetType::Template},
    {"scenes", "", AssetType::Scene},
};

// Compiles every template on each full run and takes the hash of the compiled XML as the key. A
// change to a style or fragment thus remakes just those bundles whose XML it alters.
void PackTemplates(const PackOptions& options, const Kit& kit, const Tables& tables, Output& out,
                   Problems& problems, Problems& missing) {
  const Style style(options.content / "style", problems);
  TemplateCompiler compiler(kit, style, options.content / "fragments", tables.KeysByText(), problems,
                            missing);
  const DeclaredParts declared(options.code);
  for (const TemplateFolder& kind : kTemplateFolders) {
    const std::filesystem::path folder = options.content / kind.folder;
    for (const std::filesystem::path& file : FilesBelow(folder, ".xml")) {
      const CompiledTemplate made = compiler.Compile(file);
      // For example, screens/MainMenu/HomeUI.xml becomes UI/MainMenu/HomeUI; scenes get no prefix.
      const std::string path =
          kind.path + std::filesystem::relative(file, folder).replace_extension().generic_string();
      // What goes into problems stops the run later, what goes into missing is only told.
      tables.CheckKeys(made.keys, file, problems);
      CheckParts(declared, path, made.xml, file, missing);
      std::vector<std::string> needs;
      // The manifest records these atlas bundles as needs of the template. PackAtlases adds the
      // bundles themselves later.
      for (const std::string& atlas : made.atlases) needs.push_back(BundleNames::Atlas(atlas));
      out.AddBundle(
          kind.type == AssetType::Scene ? BundleNames::Scene(path) : BundleNames::Prefab(path),
          ContentHash(made.xml), [&] { return Single(path, kind.type, made.xml); }, needs);
    }
  }
}

// Recordings as they are, and sounds that are written as tunes.
void PackSounds(const std::filesystem::path& folder, Output& out) {
  const std::vector<std::filesystem::path> files = FilesBelow(folder, "");
  InParallel(files.size(), [&](size_t i) {
    std::filesystem::path path = "Audio" / std::filesystem::relative(files[i], folder);
    std::string bytes = ReadFile(files[i]);
    const bool isTune = path.extension() == ".abc";
    // A tune is packed under the name of the recording it becomes, so x.abc and x.ogg can't stand
    // side by side: both would claim one name.
    if (isTune) path.replace_extension(".ogg");
    const std::string name = path.generic_string();
    // The version counts for tunes only: changing it makes them all again, while recordings keep
    // their keys.
    out.AddBundle(BundleNames::Asset(name), ContentHash(bytes + (isTune ? kSoundVersion : "")), [&] {
      // The key was worked out before AddBundle runs this, so the bytes may be moved away here.
      return Single(name, AssetType::Sound, isTune ? MakeSound(files[i]) : std::move(bytes));
    });
  });
}

}  // namespace

void Pack(const PackOptions& options) {
  const auto start = std::chrono::steady_clock::now();
  // Taken before any content is read. A file edited during the run then differs from the saved
  // fingerprint, and the next run notices.
  const std::string inputs = Inputs(options);
  const std::filesystem::path inputsFile = options.out / kInputs;
  // Deleting the saved fingerprint forces a full run.
  if (std::filesystem::exists(inputsFile) && ReadFile(inputsFile) == inputs) {
    const std::string missing = ReadFile(options.out / kMissing);
    if (!missing.empty()) options.say(missing);
    return;
  }

  Output out(options.out);
  Problems problems, missing;
  const Kit kit(options.content / "art");
  Tables tables(options.content, problems);
  PackTemplates(options, kit, tables, out, problems, missing);
  const std::string songs =
      PackSongs(options.content / "songs", options.out / ".cache/songs", kit, tables, out);
  if (!songs.empty()) options.say(songs);
  CheckTables(tables, kit, options.content, problems);
  // Comes before Finish, so on a throw the lists and the state of the last good run remain.
  problems.ThrowIfAny();
  PackAtlases(kit, options.out / ".cache", out);
  for (const auto& [path, drawing] : kit.Textures()) {
    const AtlasEntry entry{drawing, drawing, 1, 1, 0.14f};
    out.AddBundle(BundleNames::Asset(path), RasterKey(kit, entry), [&] {
      return Single(path, AssetType::Texture,
                    bundles::PackPicture(Rasterise(kit, entry, options.out / ".cache")));
    });
  }
  tables.Pack(out);
  // Lies beside System, so Finish neither lists nor removes it.
  WriteIfChanged(options.out / kStoreProducts, ReadFile(options.content / "tables" / kStoreProducts));
  PackSounds(options.content / "sounds", out);
  // Only the file name is kept, so films need distinct names even across subfolders; Output throws
  // on a second one.
  for (const std::filesystem::path& film : FilesBelow(options.content / "films", ".webp"))
    out.AddMedia("skinshowgif/" + film.filename().string(), film);
  out.Finish(kGameName);
  // Written before the fingerprint, since a matching fingerprint makes the next run read this
  // file.
  WriteIfChanged(options.out / kMissing, missing.ToText());
  WriteIfChanged(inputsFile, inputs);
  if (!missing.Empty()) options.say(missing.ToText());

  const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  char text[120];
  std::snprintf(text, sizeof text, "Packed %zu files, %d of them new, in %.1f s", out.Count(), out.Written(),
                seconds);
  options.say(text);
}

}  // namespace pack
