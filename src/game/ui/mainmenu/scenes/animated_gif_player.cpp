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
  Level::LevelControl::I().LoadSkinSceneGIF(
      skinSceneId, [self = engine::Handle<AnimatedGifPlayer>(this)](int loaded) {
        if (!self || self->skinSceneId_ != loaded) return;
        const std::string* const file = Level::LevelControl::I().allSkinSceneGIF().Find(loaded);
        if (!file) return;
        self->film_ = std::make_shared<engine::AnimatedPicture>(*file);
        self->UnpackNext({});
      });
}

void AnimatedGifPlayer::UnpackNext(engine::Pixels used) {
  const auto frame = std::make_shared<Frame>(Frame{std::move(used)});
  engine::Workers::Run([film = film_, frame] { *frame = film->Next(std::move(frame->pixels)); },
                       [film = film_, frame, self = engine::Handle<AnimatedGifPlayer>(this)] {
                         if (self && self->film_ == film) self->Unpacked(std::move(*frame));
                       });
}

void AnimatedGifPlayer::Unpacked(Frame frame) {
  if (frame.pixels.rgba.empty())
    return GameFrame::CLog::Error("The preview of scene " + std::to_string(skinSceneId_) + " can't be read.");
  next_ = std::move(frame);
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
  Frame frame = *std::exchange(next_, std::nullopt);
  auto& texture = Object()->Get<engine::RawImage>()->texture;
  if (texture && texture->Width() == frame.pixels.width && texture->Height() == frame.pixels.height)
    texture->Write(0, 0, frame.pixels);
  else
    texture = engine::Texture::Make(frame.pixels, false);
  left_ = std::max(left_, -frame.seconds) + frame.seconds;  // what came late is caught up with
  UnpackNext(std::move(frame.pixels));
}

}  // namespace Proj_Pvlo::UI
