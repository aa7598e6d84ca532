/*
 * Runs a graphics device on a thread of its own, fed by a queue of jobs that are done in the order
 * they were added. Callers get a proxy texture at once, while jobs make, fill, draw and end the
 * texture behind it. The code rests on that order: a texture's making is queued before a write to
 * it or a draw with it. Textures that can be read again are dropped when they go undrawn and are
 * queued for making once a batch uses them. Read and Finish block until the queue is empty.
 */
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/render/device.h"
#include "engine/render/texture_levels.h"

namespace engine {
namespace {

// Jobs for one thread, done in order.
class JobQueue {
 public:
  void Add(std::function<void()> job) {
    {
      const std::lock_guard lock(mutex_);
      jobs_.push_back(std::move(job));
    }
    changed_.notify_all();
  }
  // Waits for the running job as well as for an empty list, so what a job holds by reference may
  // go out of scope afterwards. Called from inside a job it would wait for itself forever.
  void Finish() {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [this] { return jobs_.empty() && !running_; });
  }
  // No job follows this call.
  void End() {
    {
      const std::lock_guard lock(mutex_);
      ending_ = true;
    }
    changed_.notify_all();
  }
  // Until End.
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      changed_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
      // The list is empty here only after End, so jobs added before it are still done before the
      // thread leaves.
      if (jobs_.empty()) return;
      std::function<void()> job = std::move(jobs_.front());
      jobs_.pop_front();
      // Set under the same lock that takes the job out; otherwise Finish could see an empty list
      // and return while the job still runs.
      running_ = true;
      lock.unlock();
      job();
      job = nullptr;  // textures may end with it, which adds jobs
      lock.lock();
      running_ = false;
      changed_.notify_all();
    }
  }

 private:
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;
  bool running_ = false, ending_ = false;
};

bool HidesAll(const Pixels& pixels) {
  for (size_t i = 3; i < pixels.rgba.size(); i += 4)
    if (pixels.rgba[i] != 255) return false;
  return true;
}

// Stands for a texture of the other thread, which makes, fills and ends it in its own time.
class FarTexture final : public Texture {
 public:
  using Make = std::function<std::shared_ptr<Texture>()>;
  FarTexture(const std::shared_ptr<JobQueue>& queue, int width, int height, bool opaque, Make make)
      : queue_(queue) {
    width_ = width, height_ = height, opaque_ = opaque;
    ++writes_;
    queue->Add([real = real_, make = std::move(make)] { *real = make(); });
  }
  // Made anew when it is drawn again.
  void SetRemake(Make remake) { remake_ = std::move(remake); }
  // Whether it is given away now.
  bool GiveAwayUnlessDrawnSince(double seconds) {
    const auto queue = queue_.lock();
    // With a limit of 30, a texture last drawn at 29.9 goes and one drawn at 30 stays.
    if (!queue || isAway_ || drawnAt_ >= seconds) return false;
    queue->Add([real = real_] { *real = nullptr; });
    return isAway_ = true;
  }
  void OnDraw(double seconds) {
    drawnAt_ = seconds;
    // However many batches use the texture, one remake is queued, as the flag is cleared here.
    // Draw calls this before it adds its own job, which puts the remake ahead of the drawing.
    if (!std::exchange(isAway_, false)) return;
    if (const auto queue = queue_.lock()) queue->Add([real = real_, make = remake_] { *real = make(); });
  }

  // The last reference may be dropped on either thread, since draw jobs hold textures too; the job
  // moves the end of the real one to the device's thread.
  ~FarTexture() override {
    if (const auto queue = queue_.lock()) queue->Add([real = std::move(real_)] { *real = nullptr; });
  }

  void Write(int x, int y, const Pixels& pixels) override {
    ++writes_;
    // Can only turn from true to false: an opaque patch says nothing about the rest of the
    // picture.
    opaque_ = opaque_ && HidesAll(pixels);
    if (const auto queue = queue_.lock())
      queue->Add([real = real_, x, y, pixels] { (*real)->Write(x, y, pixels); });
  }
  void WriteCoverage(int x, int y, int width, int height, const uint8_t* data) override {
    // The bytes are copied because the job may run after `data` is gone; a glyph of 3 by 2 copies
    // 6.
    if (const auto queue = queue_.lock())
      queue->Add([=, real = real_, copy = std::vector(data, data + static_cast<size_t>(width) * height)] {
        (*real)->WriteCoverage(x, y, width, height, copy.data());
      });
  }

  const std::shared_ptr<Texture>& Real() const { return *real_; }  // on the other thread

 private:
  // Weak, so a texture that outlives the device finds no queue and adds no jobs.
  std::weak_ptr<JobQueue> queue_;
  Make remake_;
  double drawnAt_ = 0;
  bool isAway_ = false;
  // Two pointers deep: the outer one is shared with jobs that may run after this object is gone,
  // the inner one is what those jobs set and use.
  std::shared_ptr<std::shared_ptr<Texture>> real_ = std::make_shared<std::shared_ptr<Texture>>();
};

class ThreadedDevice final : public Device {
 public:
  ThreadedDevice(DeviceThread calls, std::string& error) : calls_(std::move(calls)) {
    thread_ = std::thread([this] { queue_->Work(); });
    queue_->Add([this, &error] { real_ = calls_.make(error); });
    // The job writes to the caller's `error`, and Draws reads real_ next, so both need the job to
    // be over.
    queue_->Finish();
  }
  ~ThreadedDevice() override {
    // Queued behind all earlier jobs, which still find the device, and run on the thread that made
    // it. It must be added before End, after which the thread leaves as soon as the list is empty.
    queue_->Add([this] {
      real_ = nullptr;
      calls_.end();
    });
    queue_->End();
    thread_.join();
  }

  bool Draws() const override { return real_ != nullptr; }

  std::shared_ptr<Texture> MakeTexture(TextureLevels picture, bool repeat,
                                       std::function<TextureLevels()> again) override {
    const int width = picture.levels[0].width, height = picture.levels[0].height;
    // Shared, so that copying the job doesn't copy the pixels. The first making moves them out,
    // which is why a later one has to call `again`.
    const auto levels = std::make_shared<TextureLevels>(std::move(picture));
    auto texture = std::make_shared<FarTexture>(
        queue_, width, height, levels->opaque,
        [this, levels, repeat] { return real_->MakeTexture(std::move(*levels), repeat); });
    if (again) {
      // With the time left at 0, a Tidy at second 100 would give the texture away before its first
      // draw.
      texture->OnDraw(now_);  // it is about to be
      texture->SetRemake(
          [this, again = std::move(again), repeat] { return real_->MakeTexture(again(), repeat); });
      remade_.push_back(texture);
    }
    return texture;
  }
  std::shared_ptr<Texture> MakeCoverage(int width, int height) override {
    return std::make_shared<FarTexture>(queue_, width, height, false,
                                        [=, this] { return real_->MakeCoverage(width, height); });
  }

  void Resize(int width, int height) override {
    queue_->Add([=, this] { real_->Resize(width, height); });
  }
  void Begin(Color clear) override {
    queue_->Add([=, this] { real_->Begin(clear); });
  }
  void Draw(std::span<const DeviceVertex> vertices, std::span<const uint32_t> indices,
            std::span<const DeviceBatch> batches) override {
    for (const DeviceBatch& batch : batches)
      if (auto* far = dynamic_cast<FarTexture*>(batch.texture.get())) far->OnDraw(now_);
    // The spans are copied because the caller may reuse their memory before the job runs. The
    // copied batches also keep their textures alive until the job swaps in the real ones.
    queue_->Add([this, vertices = std::vector(vertices.begin(), vertices.end()),
                 indices = std::vector(indices.begin(), indices.end()),
                 batches = std::vector(batches.begin(), batches.end())]() mutable {
      for (DeviceBatch& batch : batches)
        if (const auto* far = dynamic_cast<const FarTexture*>(batch.texture.get()))
          batch.texture = far->Real();
      real_->Draw(vertices, indices, batches);
    });
  }
  std::shared_ptr<Texture> Keep(int width, int height) override {
    return std::make_shared<FarTexture>(queue_, width, height, true,
                                        [=, this] { return real_->Keep(width, height); });
  }
  Pixels Read() override {
    Pixels pixels;
    queue_->Add([&] { pixels = real_->Read(); });
    queue_->Finish();
    return pixels;
  }

  void Tidy(double seconds) override {
    constexpr double kEvery = 1, kUnused = 20;
    // Updated even when the rest is skipped, since OnDraw stamps textures with it.
    now_ = seconds;
    // Without its sign, the difference also lets a clock that jumped back pass: from 50 to 3 makes
    // 47.
    if (std::abs(seconds - tidiedAt_) < kEvery) return;
    tidiedAt_ = seconds;
    bool hasGiven = false;
    std::erase_if(remade_, [&](const std::weak_ptr<FarTexture>& known) {
      const auto texture = known.lock();
      if (texture) hasGiven |= texture->GiveAwayUnlessDrawnSince(seconds - kUnused);
      return !texture;
    });
    if (hasGiven) queue_->Add([this] { real_->Finish(); });  // drivers keep them until then
  }

  void Show() override {
    // Raised here and lowered by the job after showing, so IsBusy is true from this call until the
    // picture is out.
    ++waiting_;
    queue_->Add([this] {
      real_->Show();
      calls_.show();
      --waiting_;
    });
  }
  bool IsBusy() const override { return waiting_ > 0; }
  void Finish() override {
    queue_->Add([this] { real_->Finish(); });
    queue_->Finish();
  }

 private:
  const DeviceThread calls_;
  const std::shared_ptr<JobQueue> queue_ = std::make_shared<JobQueue>();
  // The pointer changes only in the constructor's job and the destructor's, so Draws may read it
  // from the calling thread in between.
  std::unique_ptr<Device> real_;  // belongs to the thread
  std::atomic<int> waiting_ = 0;
  std::vector<std::weak_ptr<FarTexture>> remade_;
  double now_ = 0, tidiedAt_ = 0;
  std::thread thread_;
};

}  // namespace

std::unique_ptr<Device> MakeThreadedDevice(DeviceThread thread, std::string& error) {
  auto device = std::make_unique<ThreadedDevice>(std::move(thread), error);
  return device->Draws() ? std::move(device) : nullptr;
}

}  // namespace engine
