/*
 * Keeps the notes under way in one list and lets what is due happen in order of time, across all
 * keys. Frame first runs what each block's own key clock has reached, then drops the blocks that
 * are over, then updates the rest. RunBefore does the first step alone, up to a given moment. The
 * frame subscription begins with the first live note and ends when the list is empty.
 */
#include "game/play/audio/notes/block_schedule.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "framework/core/modules/update_manager.h"
#include "game/play/audio/notes/tone_block_base.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

namespace {

struct State {
  std::vector<std::shared_ptr<ToneBlockBase>> blocks;
  engine::Subscription frames;
};
State& Get() {
  // Allocated and never deleted, so no destructor runs on the list at program exit.
  static State& state = *new State;
  return state;
}

double FrameMs(const ToneBlockBase& block) {
  const ToneKeyBase* key = block.belongToneKey();
  // A block without a key gets the lowest clock, so nothing of it falls due.
  return key ? key->ClockMs() : -ToneBlockBase::kNever;
}

// The block to which something happens next, and when; `until` gives each block's last moment.
template <class Until>
std::pair<std::shared_ptr<ToneBlockBase>, double> NextOf(Until&& until) {
  const std::shared_ptr<ToneBlockBase>* next = nullptr;
  double nextMs = ToneBlockBase::kNever;
  for (const auto& block : Get().blocks) {
    if (!block->ActiveUpdate) continue;
    const double dueMs = block->NextMs();
    if (dueMs > until(*block)) continue;
    // Of two at once the earlier note comes first, in whatever frame they were made.
    if (dueMs < nextMs || (next && dueMs == nextMs && block->toneBlockInfo.id < (*next)->toneBlockInfo.id)) {
      next = &block;
      nextMs = dueMs;
    }
  }
  return {next ? *next : nullptr, nextMs};
}

template <class Until>
void Run(Until&& until) {
  while (true) {
    // Searched anew each time, as Happen may change what is due next. It must move the block's
    // NextMs on or end the block, or this loop would not finish. The shared pointer keeps the
    // block alive meanwhile.
    const auto [block, dueMs] = NextOf(until);
    if (!block) return;
    // The block sees its due moment, not the frame's: what is due at 1000 happens at 1000 even if
    // the clock already shows 1016.
    block->SetNow(dueMs);
    block->Happen();
  }
}

}  // namespace

void BlockSchedule::Add(std::shared_ptr<ToneBlockBase> block) {
  if (Count() == 0) Get().frames = GameFrame::UpdateManager::EveryFrame(&BlockSchedule::Frame);
  Get().blocks.push_back(std::move(block));
}

int BlockSchedule::Count() {
  const auto& blocks = Get().blocks;
  return static_cast<int>(
      std::count_if(blocks.begin(), blocks.end(), [](const auto& block) { return !block->IsOver(); }));
}

void BlockSchedule::RunBefore(double clockMs) {
  // The largest double below clockMs. NextOf lets a due time equal to the limit through, so
  // clockMs itself would let events of the same moment overtake the touch.
  const double lastMs = std::nextafter(clockMs, -ToneBlockBase::kNever);
  Run([lastMs](const ToneBlockBase&) { return lastMs; });
}

void BlockSchedule::Frame() {
  Run(FrameMs);
  auto& blocks = Get().blocks;
  std::erase_if(blocks, [](const auto& block) { return block->IsOver(); });
  // By index, because a block added during UpdateTone could invalidate the iterators of a range
  // loop.
  for (size_t i = 0; i < blocks.size(); ++i) {
    if (!blocks[i]->ActiveUpdate) continue;
    blocks[i]->SetNow(FrameMs(*blocks[i]));
    blocks[i]->UpdateTone();
  }
  if (blocks.empty()) Get().frames.End();
}

}  // namespace Proj_Pvlo::Audio
