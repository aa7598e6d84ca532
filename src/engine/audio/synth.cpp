#include "engine/audio/synth.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <future>
#include <utility>
#include <vector>

#include "engine/audio/mixer.h"
#include "engine/audio/synth_core.h"

namespace engine {

struct Synth::Loader {
  struct Request {
    std::string path;
    std::vector<Loaded> answers;
    std::future<std::shared_ptr<SynthCore>> core;  // not valid: the font in use answers
  };

  std::vector<Request> requests;
  std::string path;
  std::shared_ptr<SynthCore> core;
};

Synth::Synth(Mixer& mixer) : mixer_(mixer), loader_(std::make_unique<Loader>()) {}

Synth::~Synth() = default;

void Synth::LoadFont(const std::string& path, Loaded loaded) {
  auto& requests = loader_->requests;
  bool known = requests.empty() ? path == loader_->path : path == requests.back().path;
  if (known && !requests.empty()) {
    requests.back().answers.push_back(std::move(loaded));
    return;
  }
  Loader::Request request{path, {}, {}};
  request.answers.push_back(std::move(loaded));
  if (!known) request.core = std::async(std::launch::async, SynthCore::Load, path, mixer_.SampleRate());
  requests.push_back(std::move(request));
}

bool Synth::IsReady() const {
  return loader_->core != nullptr;
}

void Synth::Update() {
  while (!loader_->requests.empty()) {
    Loader::Request& first = loader_->requests.front();
    if (first.core.valid() && first.core.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
      return;
    Loader::Request request = std::move(first);
    loader_->requests.erase(loader_->requests.begin());
    bool ok = true;
    if (request.core.valid()) ok = Use(request.path, request.core.get());
    for (const Loaded& answer : request.answers) {
      if (answer) answer(ok);
    }
  }
}

bool Synth::Use(const std::string& path, std::shared_ptr<SynthCore> core) {
  if (!core) {
    std::fprintf(stderr, "sound font %s can't be read: tones stay %s\n", path.c_str(),
                 loader_->core ? "as they were" : "silent");
    return false;
  }
  mixer_.Post({.kind = MixerCommand::SetSynth, .synth = core.get()});
  mixer_.Retire(std::exchange(loader_->core, std::move(core)));
  loader_->path = path;
  return true;
}

bool Synth::PlayTone(ToneKind kind, int key, float volume, int lengthMs) {
  if (!IsReady() || key < 0 || key >= SynthCore::kKeys) return false;
  // The synthesiser's amplitude grows with the square of the velocity.
  int velocity = static_cast<int>(std::lround(127 * std::sqrt(std::clamp(volume, 0.0f, 1.0f))));
  if (velocity < 1) return false;
  std::int64_t length = std::int64_t{std::max(lengthMs, 0)} * mixer_.SampleRate() / 1000;
  mixer_.Post(
      {.kind = MixerCommand::NoteOn, .tone = kind, .key = key, .velocity = velocity, .lengthFrames = length});
  return true;
}

void Synth::StopTone(ToneKind kind, int key) {
  if (key < 0 || key >= SynthCore::kKeys) return;
  mixer_.Post({.kind = MixerCommand::NoteOff, .tone = kind, .key = key});
}

void Synth::StopAll() {
  mixer_.Post({.kind = MixerCommand::AllNotesOff});
}

}  // namespace engine
