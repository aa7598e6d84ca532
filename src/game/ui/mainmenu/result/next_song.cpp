/*
 * Fills the card of a recommended song and keeps it transparent until FadeIn, so that Show can
 * prepare it early.
 */
#include "game/ui/mainmenu/result/next_song.h"

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo::UI {

// The author's text is the one part passed with true, and Show tests it before use, so a screen
// may do without it.
NextSong::NextSong(GameFrame::UIObject* owner)
    : objRecommend(owner, "objRecommend"),
      imgRecomMusicPost(owner, "imgRecomMusicPost"),
      textRecomMusicTitle(owner, "textRecomMusicTitle"),
      textRecomMusicAuthor(owner, "textRecomMusicAuthor", true) {}

void NextSong::Show(const MusicConfig& music) {
  objRecommend->SetActive(true);
  objRecommend->GetOrAdd<engine::CanvasGroup>()->alpha = 0;
  // In an offline mode every song counts as open, without asking CheckMusicCanPlay.
  const bool isOpen = GameDefine::Mode().isOffline || Player::PlayerConst::CheckMusicCanPlay(music);
  const engine::SceneObject* const card = imgRecomMusicPost.Object()->Parent();
  // The marks are found by name and may be absent; where both exist, exactly one shows.
  if (engine::SceneObject* mark = card->Child("open")) mark->SetActive(isOpen);
  if (engine::SceneObject* mark = card->Child("locked")) mark->SetActive(!isOpen);
  cover_.Show(music.id, imgRecomMusicPost.Get());
  textRecomMusicTitle->SetText(GameFrame::Lang{music.title}.Value());
  if (textRecomMusicAuthor) textRecomMusicAuthor->SetText(GameFrame::Lang{music.author}.Value());
}

void NextSong::FadeIn() {
  constexpr float kSeconds = 0.3f;
  // Yields the group that Show has already set to 0.
  auto* const group = objRecommend->GetOrAdd<engine::CanvasGroup>();
  engine::AnimateValue<float>(group, 0, 1, kSeconds, [group](float alpha) { group->alpha = alpha; });
}

}  // namespace Proj_Pvlo::UI
