#pragma once
// The two things that keys and notes know of the level around them.
#include <functional>

#include "engine/base/math.h"
#include "game/config/tables/game_define.h"
#include "game/play/audio/fall/note_types.h"

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo {
struct MusicPlayConfig;
struct SkinSceneConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::Audio {

class ToneKeyBase;

// Which picture a note wants.
struct ToneBlockParams {
  Touch::TouchToneType type = Touch::TouchToneType::Click;
  bool isWhiteKey = true;
  float width = 1;  // as a part of that of the pattern
  int artId = 0;    // notes of chords look like it; a row of NoLineNoKeyArtConfig
};

// The play field: a mode offers it. What it can't show stays away, and the notes run all the same; only
// FindKey is needed. It outlives the notes of its keys.
class ToneField {
 public:
  virtual ~ToneField() = default;

  virtual ToneKeyBase* FindKey(int toneKeyIndex) const = 0;
  // From one key to the next.
  virtual float KeySpacing() const { return 1; }
  // How many notes are to be struck together with this one, itself included.
  virtual int ChordSize(const MusicPlayConfig& row) const { return 1; }

  // A picture for a note, none when nothing is shown. For slides it is the template, which stays the field's.
  virtual engine::SceneObject* GetToneBlock(const ToneBlockParams& params) { return nullptr; }
  virtual void ReleaseToneBlock(engine::SceneObject* blockObject, const ToneBlockParams& params) {}

  virtual const SkinSceneConfig* Skin() const { return nullptr; }
  // An effect of the tables; answers its running number, 0 for none.
  virtual int ShowEffect(int effectId, engine::Vec3 place) { return 0; }
  virtual void CloseEffect(int number) {}
  // The same as an object below `parent` that its maker moves, shows and destroys; it may come later or
  // never.
  virtual void MakeEffect(int effectId, engine::SceneObject* parent,
                          std::function<void(engine::SceneObject*)> made) {}

  // A finger came down on the key, whether or not there is a note for it.
  virtual void KeyPressed(const ToneKeyBase& key) {}
  // A guide wants to hear when a note comes near.
  virtual bool IsGuiding() const { return false; }
  // Holds or resumes all keys at once; modes that wait for the player use it.
  virtual void Freeze(bool frozen) {}
};

// Which note is judged, and when: ms on the level clock.
struct NoteMoment {
  int noteId = 0;
  double clockMs = 0;
};

// Judges touches and sounds notes: the touch control.
class ToneJudge {
 public:
  virtual ~ToneJudge() = default;
  virtual Touch::TouchDetectType DetectTouchByPos(double posZ) const = 0;
  // Judges a touch, a miss or a check of a held note at this place. It may end the whole level.
  virtual void TouchBlock(double posZ, bool isUseItem, const NoteMoment& moment) = 0;
  // Whether an item of the level steps in, which spends one use.
  virtual bool CheckLevelItemTrigger(LevelItemType levelItemType) = 0;
  virtual void PlayToneAudio(const MusicPlayConfig& musicConfig, float forcePercent) = 0;
  // Lets a tone that nobody strikes sound so long after the frame's time, however late the next frame comes.
  // It is told in every frame from then on, and PlayToneAudio follows at its time.
  virtual void PlanToneAudio(const MusicPlayConfig& musicConfig, double inMs) {}
  // The note has been struck, missed or has come, and a recording sounds in its place.
  virtual void PlayTone(const MusicPlayConfig& musicConfig) = 0;
  virtual int LevelHP() const = 0;
  virtual Touch::TouchDetectType PlayTouchDetectType() const = 0;  // of the last judgement
};

}  // namespace Proj_Pvlo::Audio
