/*
 * Carries the notes of one track from the song's rows to their sound. Rows queue in
 * toneMusicInfo_; as the key's clock advances, they become blocks that wait in lineToneBlocks_ for
 * a finger or in musicToneBlocks_ for their time. A block reports back through ToneBlockTouch,
 * which takes it off its list; holds and slides then move to runningBlocks_ until they are over. A
 * press reaches only the front of lineToneBlocks_, so that list must stay in the order in which
 * notes arrive.
 */
#include "game/play/audio/notes/tone_track_key.h"

#include <algorithm>
#include <string>
#include <utility>

#include "framework/core/text/clog.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_block_base.h"

namespace Proj_Pvlo::Audio {

using Touch::TouchToneType;

namespace {

// Takes the block out of the list; none when it is not there.
std::shared_ptr<ToneBlockBase> Take(ToneTrackKey::Blocks& blocks, const ToneBlockBase& block) {
  const auto found =
      std::find_if(blocks.begin(), blocks.end(), [&](const auto& other) { return other.get() == &block; });
  if (found == blocks.end()) return nullptr;
  // Moved out before the erase, which would otherwise drop what may be the last reference to the
  // block.
  auto taken = std::move(*found);
  blocks.erase(found);
  return taken;
}

}  // namespace

void ToneTrackKey::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  ToneKeyBase::Init(keyIndex, isWhitekey, keyArrangeConfig);
  IsStartTone = false;
  // Beside the key, so that its notes don't sink with it.
  LineTonePat = engine::SceneObject::CreateInWorld("LineTonePat", Object()->Parent());
  InitKeyStartTimer();
}

void ToneTrackKey::UpdateToneConfig(const MusicPlayConfig& musicInfo) {
  if (GameDefine::Mode().Plays(musicInfo.playType))
    toneMusicInfo_.push_back(musicInfo);
  else
    GameFrame::CLog::Error("Note " + std::to_string(musicInfo.id) + " is left out: key " +
                           std::to_string(ToneKeyIndex) + " plays no notes of type " +
                           std::to_string(musicInfo.playType));
}

ToneBlockParams ToneTrackKey::ParamsOf(const MusicPlayConfig& row) const {
  return {static_cast<TouchToneType>(row.playType), IsWhiteKey, Object()->LocalScale().x};
}

void ToneTrackKey::Sound(const MusicPlayConfig& row, float force) {
  Judge().PlayToneAudio(row, force);
}

void ToneTrackKey::OnFrame(float seconds) {
  ToneKeyBase::OnFrame(seconds);
  // Until the tone has started the clock stands still, so no row falls due by frame time.
  if (!IsStartTone) return;
  StartTimer += seconds;
  ReleaseDue(ClockMs());
  std::erase_if(runningBlocks_, [](const auto& block) { return block->IsOver(); });
}

// Only the front row is looked at, so rows must be queued by time: a late one in front would hold
// back those behind it. With a drop time of 2000, a row at 5000 is released once the clock reaches
// 3000.
void ToneTrackKey::ReleaseDue(double clockMs) {
  while (!toneMusicInfo_.empty() && clockMs + AudioConst::ToneBlockDropTime >= toneMusicInfo_.front().time) {
    const MusicPlayConfig row = std::move(toneMusicInfo_.front());
    toneMusicInfo_.pop_front();
    Release(row);
  }
}

void ToneTrackKey::Release(const MusicPlayConfig& row) {
  const auto type = static_cast<TouchToneType>(row.playType);
  const auto block = AudioConst::GetPlayToneBlock(type);
  if (!block) return;
  (type == TouchToneType::Background ? musicToneBlocks_ : lineToneBlocks_).push_back(block);
  // Init comes after the block has joined its list, so that a report it makes to the key from
  // there already finds it.
  block->Init(*this, row, ParamsOf(row));
}

void ToneTrackKey::ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) {
  ToneKeyBase::ToneKeyTouch(touchFingerIndex, touchPos, touchPressure);
  // Touches are told every frame; while the key counts as pressed they end here and strike no
  // further note.
  if (IsTouched) return;
  TouchDown();
  ShowPress(touchPos);
  Strike();
}

bool ToneTrackKey::Strike() {
  ReleaseDue(TouchMs());  // after a long frame the note may not have appeared yet
  if (lineToneBlocks_.empty()) return false;
  // A copy of the pointer, as Touch can take the block off the list while ShowHit still needs it.
  const auto front = lineToneBlocks_.front();
  if (!front->Touch()) return false;
  if (!Object()->IsDestroyed()) ShowHit(*front);
  return true;
}

bool ToneTrackKey::IsSustaining() const {
  // Finished blocks stay in the list until the next sweep in OnFrame, hence the question to each.
  return std::any_of(runningBlocks_.begin(), runningBlocks_.end(),
                     [](const auto& block) { return !block->IsOver(); });
}

void ToneTrackKey::ToneBlockTouch(ToneBlockBase& block, float audioForce) {
  switch (block.toneType) {
    case TouchToneType::Background:
      if (Take(musicToneBlocks_, block)) Sound(block.toneBlockInfo, 1);
      break;
    case TouchToneType::SlideLine_Click:
      Take(lineToneBlocks_, block);  // its slide has sounded already
      break;
    default:
      // A block that has already left the list yields nothing here, so a second report neither
      // sounds nor runs it again.
      if (auto taken = Take(lineToneBlocks_, block)) {
        if (block.toneType == TouchToneType::HoldLine || block.toneType == TouchToneType::SlideLine)
          runningBlocks_.push_back(std::move(taken));
        Sound(block.toneBlockInfo, TouchPressure * audioForce);
      }
  }
}

void ToneTrackKey::ToneBlockComes(const ToneBlockBase& block, double inMs) {
  PlanSound(block.toneBlockInfo, inMs);
}

void ToneTrackKey::AddSlideClickBlock(std::shared_ptr<ToneBlockBase> block) {
  const double place = block->PosZ();
  // Distances are compared at one moment, that of the new block. Among others at 2, 5 and 9, a tap
  // at 5 goes in front of the equal one.
  const auto behind = std::find_if(lineToneBlocks_.begin(), lineToneBlocks_.end(),
                                   [&](const auto& other) { return other->PosZAt(block->NowMs()) >= place; });
  lineToneBlocks_.insert(behind, std::move(block));
}

void ToneTrackKey::RemoveSlideClickBlock(const ToneBlockBase& block) {
  Take(lineToneBlocks_, block);
}

template <class Do>
void ToneTrackKey::ForEachBlock(Do&& what) {
  // Copies, as a block may end others.
  for (const Blocks& blocks : {lineToneBlocks_, musicToneBlocks_, runningBlocks_})
    for (const auto& block : blocks) what(*block);
}

void ToneTrackKey::StartPauseKey(bool isStart) {
  ToneKeyBase::StartPauseKey(isStart);
  ForEachBlock([isStart](ToneBlockBase& block) {
    // The walk goes over copies, which can still hold a block that another has just ended.
    if (!block.IsOver()) block.StartPauseBlock(isStart);
  });
}

void ToneTrackKey::StopTone() {
  ToneKeyBase::StopTone();
  // Waiting rows go too, else a clock that runs on would release them after the stop.
  toneMusicInfo_.clear();
  ForEachBlock([](ToneBlockBase& block) { block.Destroy(); });
  lineToneBlocks_.clear();
  musicToneBlocks_.clear();
  runningBlocks_.clear();
}

}  // namespace Proj_Pvlo::Audio
