/*
 * Gathers the songs of a tag in display order and searches a list of songs in three passes that
 * append to one result. The search compares translated texts, so what it finds depends on the
 * current language. It takes the text as it stands, blanks at the ends included, and leaves
 * trimming to the caller.
 */
#include "game/ui/mainmenu/songs/song_search.h"

#include <algorithm>
#include <string_view>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::UI {

SongList SongsOfTag(int tag) {
  SongList songs = Data<Player::PlayerManager>().GetMusicConfigsByMusicTag(tag);
  // A stable sort keeps songs with the same layoutOrder in the order in which the manager gave
  // them.
  std::stable_sort(songs.begin(), songs.end(), [](const MusicConfig* a, const MusicConfig* b) {
    return a->layoutOrder < b->layoutOrder;
  });
  return songs;
}

SongList SearchSongs(const SongList& songs, const std::string& text,
                     const std::function<std::vector<int>(int musicId)>& tagsOf) {
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  const auto& tags = MusicTables::Instance().dicMusicTag;
  SongList found;
  // Runs one pass over all songs and skips those already found, so a song that matches in several
  // ways keeps the place of its first match.
  const auto add = [&](const auto& matches) {
    for (const MusicConfig* song : songs)
      if (matches(*song) && std::find(found.begin(), found.end(), song) == found.end()) found.push_back(song);
  };
  add([&](const MusicConfig& song) { return lang->Get(song.author) == text; });
  add([&](const MusicConfig& song) {
    const std::vector<int> labels = tagsOf(song.id);
    return std::any_of(labels.begin(), labels.end(), [&](int id) {
      // A label that is missing from the tag table simply doesn't match.
      const MusicTagConfig* tag = tags.Find(id);
      return tag && lang->Get(tag->name) == text;
    });
  });
  add([&](const MusicConfig& song) {
    // Upper and lower case differ here. An empty text is contained in every title, so it finds all
    // songs.
    return lang->Get(song.title).find(text) != std::string::npos ||
           lang->Get(song.author).find(text) != std::string::npos;
  });
  return found;
}

std::string Trimmed(const std::string& text) {
  // The last two take more than one byte in UTF-8, so blanks are compared as strings and not as
  // single characters.
  static constexpr std::string_view kBlanks[] = {" ", "\t", "\n", "\r", "\u00A0", "\u3000"};
  std::string_view rest = text;
  // Rounds go on until one cuts nothing, as blanks may be mixed. With a tab and then a space in
  // front, the first round tries the space in vain and cuts the tab, and the second cuts the
  // space.
  for (bool cut = true; cut;) {
    cut = false;
    for (const std::string_view blank : kBlanks) {
      if (rest.starts_with(blank)) rest.remove_prefix(blank.size()), cut = true;
      if (rest.ends_with(blank)) rest.remove_suffix(blank.size()), cut = true;
    }
  }
  return std::string(rest);
}

}  // namespace Proj_Pvlo::UI
