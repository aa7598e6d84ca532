#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/app/loop.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/time/time_module.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/standin/stand_in_device.h"

// A new player's folder, a clock that the test owns, and a stand-in device under the game.
class DeviceTest : public testing::Test {
 protected:
  DeviceTest() {
    // The process id keeps test programs that run side by side out of each other's folders.
    const std::string folder = testing::TempDir() + "sdk-" + std::to_string(::getpid());
    std::filesystem::remove_all(folder);
    engine::files::SetUserFolder(folder);
    engine::Clock::TakeOver(engine::DateTime(2024, 3, 9, 12, 0));
    engine::GameTime().Begin(0);
    GameFrame::AppSetting::SetMineGameName("TestGame");
    GameFrame::JoinFrames();
    engine::Loop::Hooks().messages = &KRMSDK::DeviceBridge::StartFrame;
    StartDevice();
  }
  ~DeviceTest() override {
    engine::Reset();
    engine::Clock::Release();
    std::filesystem::remove_all(engine::files::UserFolder());
  }

  void StartDevice(sdk::DeviceHost host = {}) {
    auto made = std::make_unique<sdk::StandInDevice>(DeviceFolder(), std::move(host));
    // The bridge owns the device; this pointer is for scripting and looking, and holds only until
    // another device is connected.
    device = made.get();
    KRMSDK::DeviceBridge::Connect(std::move(made));
  }
  static std::string DeviceFolder() { return engine::files::UserFolder() + "/device"; }

  // 1/64 and the 0.25 used by Play are exact in binary, so many frames add up without drift.
  void Frame(float seconds = 1.0f / 64) {
    engine::Clock::Advance(seconds);
    engine::Loop::Step(clock_ += seconds);
  }
  void Play(int seconds) {
    for (int i = 0; i < seconds * 4; ++i) Frame(0.25f);
  }

  // Lines of the event file that hold the text.
  static std::vector<std::string> Reported(const std::string& part) {
    std::vector<std::string> found;
    std::ifstream file(DeviceFolder() + "/events.jsonl");
    for (std::string line; std::getline(file, line);) {
      if (line.find(part) != std::string::npos) found.push_back(line);
    }
    return found;
  }
  // A text once logged stays found, since the fixture doesn't clear the lines.
  bool Logged(const std::string& part) const {
    for (const auto& line : log) {
      if (line.find(part) != std::string::npos) return true;
    }
    return false;
  }

  sdk::StandInDevice* device = nullptr;
  std::vector<std::string> log;

 private:
  double clock_ = 0;
  // Declared after the list, so it starts when the list exists and stops before the list goes. It
  // also hears what the constructor body logs.
  engine::Subscription listening_ =
      engine::Log::Listen([this](const engine::LogLine& line) { log.push_back(line.text); });
};
