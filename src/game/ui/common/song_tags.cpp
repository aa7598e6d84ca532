/*
 * Writes a song's labels into a pool of copies that grows when it is too short and never shrinks.
 * After five labels, a song with three rewrites the first three and hides the other two.
 */
#include "game/ui/common/song_tags.h"

#include "engine/ui/graphic.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::UI {

void SongTags::Show(const std::vector<int>& tagIds, const engine::SceneObject* pattern,
                    engine::SceneObject* list) {
  if (!pattern || !list) return;
  const auto& tags = MusicTables::Instance().dicMusicTag;
  size_t shown = 0;
  for (const int tagId : tagIds) {
    const MusicTagConfig* tag = tags.Find(tagId);
    // An unknown tag takes no place in the pool, so it leaves no gap in the row.
    if (!tag) continue;
    if (shown == labels_.size()) labels_.emplace_back(engine::SceneObject::Clone(pattern, list));
    engine::SceneObject* label = labels_[shown++].Get();
    if (!label) continue;
    if (auto* text = label->GetBelow<engine::Text>(true)) text->SetKey(tag->name);
    label->SetActive(true);
  }
  for (size_t i = shown; i < labels_.size(); ++i)
    if (labels_[i]) labels_[i]->SetActive(false);
}

}  // namespace Proj_Pvlo::UI
