#pragma once

#include <SDL2/SDL.h>

#include <atomic>
#include <chrono>
#include <cmath>
#include <functional>
#include <random>
#include <thread>
#include <vector>

#include "engine/app/loop.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"

inline double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Fetches a buffer whenever the last one has been played, in real time, and tells when something new begins
// to sound: the moment at which its first sample leaves for the speaker, had the card no buffers of its own.
class RealTimeCard : public engine::AudioDevice {
 public:
  RealTimeCard() : AudioDevice(48000, 256), start_(Now()) {}
  ~RealTimeCard() override { End(); }
  void Start() {
    thread_ = std::thread([this] { Play(); });
  }
  void End() {
    ended_ = true;
    if (thread_.joinable()) thread_.join();
  }

  double PlayedSeconds() override { return Now() - start_; }
  void Listen() { heard_ = 0; }
  double Heard() const { return heard_; }  // 0: nothing yet

 private:
  static constexpr float kAudible = 1e-4f;
  void Play() {
    std::vector<float> buffer(2 * 256);
    for (long long played = 0; !ended_; played += 256) {
      const double due = start_ + static_cast<double>(played) / 48000;
      std::this_thread::sleep_for(std::chrono::duration<double>(due - Now()));
      GetMixer()->Render(buffer.data(), 256);
      for (std::size_t i = 0; i < buffer.size() && heard_ == 0; ++i)
        if (std::abs(buffer[i]) > kAudible) heard_ = Now() + static_cast<double>(i / 2) / 48000;
    }
  }

  const double start_;
  std::atomic<double> heard_ = 1;
  std::atomic<bool> ended_ = false;
  std::thread thread_;
};

// Fingers from another thread, as the system reports them, at a place from the window's upper left corner (0,
// 0) to (1, 1).
struct Taps {
  float x = 0, y = 0;
  int count = 0;
  std::function<void()> silence;  // after each, for tones that ring on
};

// How long each took to its first sample, in ms. Ends the loop.
inline std::vector<double> Tap(RealTimeCard& card, const Taps& taps) {
  std::vector<double> delaysMs;
  std::mt19937 random(1);
  std::uniform_real_distribution<double> pause(0.02, 0.08);
  const auto sleep = [](double seconds) {
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  };
  const auto push = [&taps](Uint32 type) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.x = taps.x, event.tfinger.y = taps.y;
    event.tfinger.pressure = 1;
    SDL_PushEvent(&event);
  };
  for (int i = 0; i < taps.count; ++i) {
    sleep(pause(random));
    card.Listen();
    const double tap = Now();
    push(SDL_FINGERDOWN);
    while (card.Heard() == 0 && Now() < tap + 1) sleep(0.001);
    delaysMs.push_back((card.Heard() - tap) * 1000);
    push(SDL_FINGERUP);
    if (taps.silence) taps.silence();
    do {  // the tone must have died away
      card.Listen();
      sleep(0.1);
    } while (card.Heard() != 0);
  }
  engine::Loop::Quit();
  return delaysMs;
}
