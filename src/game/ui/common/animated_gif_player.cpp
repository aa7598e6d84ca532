/*
 * Turns the file of a scene's preview into frames on the RawImage of the object. Init asks
 * LevelControl for the file, Unpack decodes it on a worker, and the second function given to the
 * worker shows the picture and raises OnReady. Both callbacks compare skinSceneId_ with the id
 * they were started for, so a late answer to an earlier Init changes nothing.
 */
#include "game/ui/common/animated_gif_player.h"

#include <memory>
#include <string>

#include "engine/base/workers.h"
#include "engine/render/animated_picture.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/text/clog.h"
#include "game/play/level/control/level_control.h"

namespace Proj_Pvlo::UI {

void AnimatedGifPlayer::Init(int skinSceneId) {
  skinSceneId_ = skinSceneId;
  Object()->Get<engine::RawImage>()->Stop();
  Level::LevelControl::I().LoadSkinSceneGIF(skinSceneId,
                                            [self = engine::Handle<AnimatedGifPlayer>(this)](int loaded) {
                                              if (self && self->skinSceneId_ == loaded) self->Unpack();
                                            });
}

void AnimatedGifPlayer::Unpack() {
  const std::string* const file = Level::LevelControl::I().allSkinSceneGIF().Find(skinSceneId_);
  if (!file) return;
  const auto picture = std::make_shared<engine::AnimatedPicture>();
  // The job takes its own copy of the bytes, so it does not need the map while it decodes.
  engine::Workers::Run(
      [picture, bytes = *file] {
        *picture =
            engine::AnimatedPicture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
      },
      [picture, self = engine::Handle<AnimatedGifPlayer>(this), id = skinSceneId_] {
        if (!self || self->skinSceneId_ != id) return;
        // No frames means that decoding failed; OnReady is not raised then.
        if (picture->frames.empty())
          return GameFrame::CLog::Error("The preview of scene " + std::to_string(id) + " can't be read.");
        self->Object()->Get<engine::RawImage>()->Show(picture);
        self->OnReady.Raise();
      });
}

void AnimatedGifPlayer::Play() {
  Object()->Get<engine::RawImage>()->Play();
}

}  // namespace Proj_Pvlo::UI
