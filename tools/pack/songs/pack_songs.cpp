/*
 * Compiles the songs into the cache, then hands their recordings, one archive of level files and
 * the covers to the output, and fills the song tables. CompileSongs has to run before the loop
 * that reads recordings and levels from the cache. Covers are drawn in parallel and kept there
 * between runs.
 */
#include "pack/songs/pack_songs.h"

#include <zip.h>

#include <set>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "pack/art/kit.h"
#include "pack/art/raster.h"
#include "pack/output.h"
#include "pack/parallel.h"
#include "pack/program.h"
#include "pack/songs/song.h"
#include "pack/songs/song_tables.h"

namespace pack {
namespace {

constexpr time_t kZipTime = 1767225600;  // a fixed one, so that the same notes make the same archive

using NamedBytes = std::vector<std::pair<std::string, std::string>>;

std::string Zip(const NamedBytes& files) {
  zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  // zip_close gives up the archive's reference to this source; the extra one keeps the finished
  // bytes readable until the zip_source_free below.
  zip_source_keep(memory);
  zip_t* archive = zip_open_from_source(memory, ZIP_TRUNCATE, nullptr);
  if (!archive) throw std::runtime_error("no archive for the levels");
  for (const auto& [name, bytes] : files) {
    // The final 0 leaves ownership with the caller: libzip doesn't copy the bytes and reads them
    // only in zip_close, so the files must outlive it.
    zip_source_t* content = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    const zip_int64_t index = zip_file_add(archive, name.c_str(), content, ZIP_FL_ENC_UTF_8);
    zip_file_set_mtime(archive, index, kZipTime, 0);
  }
  if (zip_close(archive) != 0) throw std::runtime_error("the levels' archive can't be written");
  zip_source_open(memory);
  // The position at the end is the archive's size, so the string is allocated once before reading
  // from the start.
  zip_source_seek(memory, 0, SEEK_END);
  std::string bytes(zip_source_tell(memory), '\0');
  zip_source_seek(memory, 0, SEEK_SET);
  zip_source_read(memory, bytes.data(), bytes.size());
  zip_source_close(memory);
  zip_source_free(memory);
  return bytes;
}

void AddCover(const std::string& cover, const std::filesystem::path& cache, const Kit& kit, Output& out) {
  const std::filesystem::path file = cache / (cover + ".png");
  const AtlasEntry entry{cover, cover, 1, 1, 0.14f};
  const std::filesystem::path drawing = kit.Folder() / (cover + ".svg");
  // Draws again only if the picture is absent or older than its SVG. Existence is tested first
  // because last_write_time throws for a file that isn't there.
  if (!std::filesystem::exists(file) ||
      std::filesystem::last_write_time(file) < std::filesystem::last_write_time(drawing)) {
    if (!Rasterise(kit, entry, cache).SavePng(file))
      throw std::runtime_error(file.string() + " can't be written");
  }
  out.AddMedia("musicpost/" + cover + ".png", file);
}

}  // namespace

std::string PackSongs(const std::filesystem::path& songs, const std::filesystem::path& cache, const Kit& kit,
                      Tables& tables, Output& out) {
  const std::vector<SongMeta> metas = ReadSongs(songs / "songs.json");
  const std::vector<CompiledSong> compiled = CompileSongs(songs / "songs.json", cache);
  NamedBytes notes;
  for (const CompiledSong& song : compiled) {
    out.AddMedia("musicplaybgms/" + song.recording, cache / song.recording);
    for (const CompiledLevel& level : song.levels) {
      const std::string name = level.levelPlayName + "Config.bytes";
      notes.emplace_back(name, ReadFile(cache / name));
    }
  }
  out.AddFile("LevelConfig.zip", Zip(notes));
  // Songs may share a cover; without the set, two parallel jobs could write the same picture.
  std::set<std::string> different;
  for (const SongMeta& song : metas) different.insert(song.cover);
  const std::vector<std::string> covers(different.begin(), different.end());
  InParallel(covers.size(), [&](size_t i) { AddCover(covers[i], cache, kit, out); });
  AddSongTables(songs / "songs.json", metas, compiled, tables);
  const std::string table = SongsText(metas, compiled);
  // An empty result tells the caller that the table is the same as in the last run.
  return WriteIfChanged(cache / "songs.txt", table) ? table : "";
}

}  // namespace pack
