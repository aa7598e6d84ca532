#include "resources/net/download_speed_meter.h"

#include <algorithm>

#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

DownloadSpeedMeter::DownloadSpeedMeter(float updateInterval, float recordInterval)
    : updateInterval_(updateInterval), recordInterval_(recordInterval) {
  if (!(updateInterval > 0)) throw GameFrameException("Update interval is invalid.");
  if (!(recordInterval > 0)) throw GameFrameException("Record interval is invalid.");
}

void DownloadSpeedMeter::RecordDownloadedLength(int64_t delta) {
  if (delta <= 0) return;
  if (records_.empty() || records_.back().age >= updateInterval_) records_.push_back({});
  records_.back().length += delta;
}

void DownloadSpeedMeter::Update(float elapseSeconds, float realElapseSeconds) {
  if (records_.empty()) return;
  accumulated_ = std::min(accumulated_ + realElapseSeconds, recordInterval_);
  toRefresh_ -= realElapseSeconds;
  for (Record& record : records_) record.age += realElapseSeconds;
  while (!records_.empty() && records_.front().age >= recordInterval_) records_.pop_front();
  if (records_.empty()) return Shutdown();
  if (toRefresh_ > 0) return;

  int64_t sum = 0;
  for (const Record& record : records_) sum += record.length;
  currentSpeed_ = accumulated_ > 0 ? static_cast<float>(static_cast<double>(sum) / accumulated_) : 0;
  toRefresh_ += updateInterval_;
}

void DownloadSpeedMeter::Shutdown() {
  records_.clear();
  accumulated_ = toRefresh_ = 0;
  currentSpeed_ = 0;
}

}  // namespace GameFrame
