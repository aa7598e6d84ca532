/*
 * Mixes voices and synth in blocks of fixed size and carries the main thread's orders to them.
 * Post numbers each command and queues it; the rendering side applies commands at the start of a
 * block and publishes the last number. That number tells the main thread when its answers may come
 * from the voice and when retired objects can be freed. Render produces sound, while Skip only
 * lets time pass.
 */
#include "engine/audio/mixer.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/audio/clip_samples.h"
#include "engine/audio/voice_render.h"

namespace engine {

Mixer::Mixer(int sampleRate) : sampleRate_(sampleRate), limiter_(sampleRate) {}

Mixer::~Mixer() = default;

std::uint64_t Mixer::Post(MixerCommand command) {
  // Numbers start at 1, so that 0 can stand for "none" in ApplyCommands.
  command.number = ++posted_;
  FlushWaiting();
  // Once something waits, later commands must wait behind it, or they would overtake it.
  if (!waiting_.empty() || !queue_.Push(command)) waiting_.push_back(command);
  return posted_;
}

std::int64_t Mixer::FrameIn(double ms) const {
  // 0 means at once. At 48000 Hz, 10 ms give the frame 480 after now.
  return ms > 0 ? now_ + std::llround(ms * sampleRate_ / 1000) : 0;
}

void Mixer::FlushWaiting() {
  while (!waiting_.empty() && queue_.Push(waiting_.front())) waiting_.pop_front();
}

void Mixer::Retire(std::shared_ptr<const void> object) {
  // Whatever was posted so far may still refer to the object, so it is kept until the latest of
  // these commands has been applied.
  if (object) retired_.emplace_back(posted_, std::move(object));
}

void Mixer::Collect() {
  // Retries what found the queue full, even when nothing new is posted. The retired list is in
  // order of number, so looking at its front is enough.
  FlushWaiting();
  while (!retired_.empty() && HasApplied(retired_.front().first)) retired_.pop_front();
}

void Mixer::ApplyCommands(bool audible) {
  MixerCommand command;
  std::uint64_t last = 0;
  while (queue_.Pop(command)) {
    Apply(command, audible);
    last = command.number;
  }
  // Published after the whole batch, when the voices already hold their new position and play
  // state.
  if (last) applied_.store(last, std::memory_order_release);
}

void Mixer::Apply(const MixerCommand& command, bool audible) {
  MixerVoice* voice = command.voice;
  switch (command.kind) {
    case MixerCommand::Add:
      voice->next = voices_;
      voices_ = voice;
      break;
    case MixerCommand::Remove: {
      // The voice must be in the list; its Add was posted earlier, and the queue keeps the order.
      MixerVoice** link = &voices_;
      while (*link != voice) link = &(*link)->next;
      *link = voice->next;
      break;
    }
    case MixerCommand::SetClip:
      voice->jumped = voice->active;
      voice->active = false;
      voice->clip = command.clip;
      voice->frame = 0;
      break;
    case MixerCommand::Play:
    case MixerCommand::Pause: {
      bool active = command.kind == MixerCommand::Play;
      // Marks a change between sounding and silent; a mark already set by an earlier command of
      // the batch stays.
      voice->jumped |= voice->active != active;
      voice->active = active;
      voice->startFrame = command.startFrame;
      // Told too late, it joins in where it should be by now.
      if (active && voice->startFrame > 0 && voice->startFrame < frame_)
        SkipVoice(*voice, static_cast<int>(frame_ - voice->startFrame), sampleRate_);
      break;
    }
    case MixerCommand::Seek:
      // In frames of the clip, not of the device: 1.5 seconds at 44100 Hz are frame 66150. The
      // voice must have a clip, which AudioSource checks before it sends.
      voice->frame = std::round(command.seconds * voice->clip->sampleRate);
      voice->jumped |= voice->active;
      break;
    case MixerCommand::SetSynth:
      synth_ = command.synth;
      break;
    case MixerCommand::NoteOn:
      if (!synth_ || !audible) break;
      // A note for later is kept aside; when the list is full, it sounds now rather than being
      // lost.
      if (command.startFrame > frame_ && plannedCount_ < planned_.size())
        planned_[plannedCount_++] = command;
      else
        Strike(command);
      break;
    case MixerCommand::NoteOff:
      if (synth_ && audible) synth_->NoteOff(command.tone, command.key);
      break;
    case MixerCommand::AllNotesOff:
      if (synth_ && audible) synth_->AllOff();
      plannedCount_ = 0;
      break;
    case MixerCommand::DropPlanned:
      plannedCount_ = 0;
      break;
  }
  // Synth commands carry no voice. For the others the result is stored here, before ApplyCommands
  // reports them as applied.
  if (voice) {
    double position = voice->clip ? voice->frame / voice->clip->sampleRate : 0;
    voice->position.store(position, std::memory_order_relaxed);
    voice->playing.store(voice->active, std::memory_order_relaxed);
  }
}

void Mixer::Strike(const MixerCommand& note) {
  synth_->NoteOn(note.tone, note.key, note.velocity, note.lengthFrames);
}

// What is planned begins with the block whose border is nearest.
bool Mixer::IsDue(std::int64_t startFrame) const {
  return startFrame <= frame_ + kBlockFrames / 2;
}

void Mixer::StrikePlanned() {
  for (std::size_t i = 0; i < plannedCount_;) {
    if (!IsDue(planned_[i].startFrame)) {
      ++i;
      continue;
    }
    Strike(planned_[i]);
    // The last entry fills the gap, and `i` stays so that this one is checked too. The order of
    // the list is not kept.
    planned_[i] = planned_[--plannedCount_];
  }
}

void Mixer::RenderBlock() {
  // Commands and planned notes come before any sound is made, so that they take effect in this
  // very block.
  ApplyCommands(true);
  StrikePlanned();
  std::fill(std::begin(block_), std::end(block_), 0.0f);
  if (synth_) synth_->AddBlock(block_);
  for (MixerVoice* voice = voices_; voice; voice = voice->next) {
    if (IsDue(voice->startFrame)) RenderVoice(*voice, block_, kBlockFrames, sampleRate_, mayWait_);
  }
  float wanted = masterVolume_.load(std::memory_order_relaxed);
  // The master volume glides over the block, since a sudden step would be heard as a click.
  float step = (wanted - masterGain_) / kBlockFrames;
  for (int i = 0; i < kBlockFrames; ++i) {
    masterGain_ += step;
    block_[2 * i] *= masterGain_;
    block_[2 * i + 1] *= masterGain_;
  }
  masterGain_ = wanted;
  // After the master volume, so that the limiter judges the level that really goes out.
  limiter_.Process(block_, kBlockFrames);
  blockAt_ = 0;
  frame_ += kBlockFrames;
}

void Mixer::Render(float* stereo, int frames) {
  while (frames > 0) {
    // A block may be left half used between calls, so the device can ask for any number of frames.
    if (blockAt_ == kBlockFrames) RenderBlock();
    int count = std::min(frames, kBlockFrames - blockAt_);
    std::memcpy(stereo, block_ + 2 * blockAt_, sizeof(float) * 2 * static_cast<std::size_t>(count));
    blockAt_ += count;
    stereo += 2 * count;
    frames -= count;
  }
}

void Mixer::Skip(int frames) {
  // Time first: what has been posted since the last call starts from now on.
  for (MixerVoice* voice = voices_; voice; voice = voice->next) {
    // A voice that starts 300 frames from now moves on by only 700 when 1000 are skipped.
    const auto silent = static_cast<int>(std::clamp<std::int64_t>(voice->startFrame - frame_, 0, frames));
    SkipVoice(*voice, frames - silent, sampleRate_);
  }
  frame_ += frames;
  // Planned notes are dropped, not struck late when sound returns.
  plannedCount_ = 0;
  ApplyCommands(false);
}

}  // namespace engine
