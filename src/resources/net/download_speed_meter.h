#pragma once

#include <cstdint>
#include <deque>

namespace GameFrame {

// How fast downloads were in the recent past.
class DownloadSpeedMeter {
 public:
  // Seconds: between two refreshes of the speed, and how far back it looks. Raises when not above 0.
  DownloadSpeedMeter(float updateInterval, float recordInterval);

  void RecordDownloadedLength(int64_t delta);
  void Update(float elapseSeconds, float realElapseSeconds);
  void Shutdown();
  float CurrentSpeed() const { return currentSpeed_; }  // bytes per second

 private:
  struct Record {
    int64_t length = 0;
    double age = 0;
  };
  std::deque<Record> records_;
  double updateInterval_;
  double recordInterval_;
  double accumulated_ = 0;
  double toRefresh_ = 0;
  float currentSpeed_ = 0;
};

}  // namespace GameFrame
