/*
 * Plays an animated picture by unpacking one frame ahead on a worker. Init loads the file and asks
 * for the first frame; after that each ShowNext puts the waiting frame on the texture and asks for
 * the following one, so a film never has two unpackings at once. If a frame can't be read, the
 * chain ends and the last picture stays.
 */
#include "game/ui/mainmenu/scenes/animated_gif_player.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/base/workers.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/text/clog.h"
#include "game/play/level/control/level_control.h"

namespace Proj_Pvlo::UI {

void AnimatedGifPlayer::Init(int skinSceneId) {
  skinSceneId_ = skinSceneId;
  film_ = nullptr;
  next_.reset();
  isReady_ = isPlaying_ = false;
  Object()->Get<engine::RawImage>()->texture = nullptr;  // another one may be of another size
  Level::LevelControl::I().LoadSkinSceneGIF(
      skinSceneId, [self = engine::Handle<AnimatedGifPlayer>(this)](int loaded) {
        if (!self || self->skinSceneId_ != loaded) return;
        const std::string* const file = Level::LevelControl::I().allSkinSceneGIF().Find(loaded);
        if (!file) return;
        self->film_ = std::make_shared<engine::AnimatedPicture>(*file);
        self->UnpackNext();
      });
}

void AnimatedGifPlayer::UnpackNext() {
  struct Work {
    Frame frame;
    bool isRead = false;
  };
  // The old frame goes along so that its pixel memory can be used again; shown_ must not be read
  // until ShowNext refills it.
  const auto work = std::make_shared<Work>(Work{std::move(shown_)});
  engine::Workers::Run([film = film_, work] { work->isRead = film->Next(work->frame); },
                       [film = film_, work, self = engine::Handle<AnimatedGifPlayer>(this)] {
                         // Init may have been called meanwhile; a frame of the former film is then
                         // dropped. The captured film keeps it alive for the worker.
                         if (!self || self->film_ != film) return;
                         if (work->isRead) return self->Unpacked(std::move(work->frame));
                         GameFrame::CLog::Error("The preview of scene " + std::to_string(self->skinSceneId_) +
                                                " can't be read.");
                       });
}

void AnimatedGifPlayer::Unpacked(Frame frame) {
  next_ = std::move(frame);
  // Only the first frame is shown at once; later ones wait in next_ for OnFrame.
  if (std::exchange(isReady_, true)) return;
  left_ = 0;
  ShowNext();
  OnReady.Raise();
}

void AnimatedGifPlayer::OnFrame(float seconds) {
  if (!isPlaying_ || Object()->IsCollapsed()) return;
  left_ -= seconds;
  if (left_ <= 0 && next_) ShowNext();
}

void AnimatedGifPlayer::ShowNext() {
  shown_ = *std::exchange(next_, std::nullopt);
  auto& texture = Object()->Get<engine::RawImage>()->texture;
  if (texture)
    texture->Write(0, 0, shown_.pixels);
  else
    texture = engine::Texture::Make(shown_.pixels, false);
  // Lateness is carried over, but by one frame's length at most: with frames of 0.1 s, being 0.03
  // late leaves 0.07, and being 0.5 late leaves 0 rather than a long debt.
  left_ = std::max(left_, -shown_.seconds) + shown_.seconds;  // what came late is caught up with
  UnpackNext();
}

}  // namespace Proj_Pvlo::UI
