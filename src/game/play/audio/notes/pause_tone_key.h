#pragma once

#include "framework/core/data/ordered_map.h"
#include "game/play/audio/notes/level_tone_key.h"

namespace Proj_Pvlo::Audio {

// A key whose notes wait at the line. It shines while one does.
class PauseToneKey : public LevelToneKey {
 public:
  using LevelToneKey::LevelToneKey;
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<PauseToneKey>(Field(), Judge());
  }

  static constexpr int kWaitingLight = 215;  // row of EffectConfig

  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override;
  void OnFrame(float seconds) override;
  bool IsAwaited() const;

  // Of all keys together: whether a note waits, and when the next one is due that is on its way or waits.
  using Keys = GameFrame::OrderedMap<int, engine::Handle<ToneKeyBase>>;
  static bool IsAnyAwaited(const Keys& keys);
  static double NextNoteMs(const Keys& keys);

 private:
  engine::Handle<engine::SceneObject> waitingLight_;
};

}  // namespace Proj_Pvlo::Audio
