#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

// What the callback reads of a recording: pages of decoded sound. A short one lies on a single page; of a
// long one the first page is always there, and others come and go with the places where it is played.
struct ClipSamples {
  struct Page {
    std::unique_ptr<std::int16_t[]> samples;  // interleaved
    std::atomic<std::int64_t> number{-1};
    std::atomic<std::uint32_t> used{0};  // the higher, the later
  };
  static constexpr int kPages = 8;

  int channels = 1;
  int sampleRate = 48000;
  std::int64_t pageFrames = 1;
  std::atomic<std::int64_t> frames{0};  // an estimate until the file has been decoded to its end
  std::array<Page, kPages> pages;
  std::atomic<std::int64_t> missing{-1};  // a page that the callback would like to have
  // Decodes the missing page on the calling thread, which waits for the file.
  std::function<void()> fetch;

  // The callback. None when the page isn't there; it is asked for then.
  const std::int16_t* Find(std::int64_t number) {
    for (Page& page : pages) {
      if (page.number.load(std::memory_order_acquire) != number) continue;
      page.used.store(clock_.fetch_add(1, std::memory_order_relaxed), std::memory_order_relaxed);
      return page.samples.get();
    }
    missing.store(number, std::memory_order_release);
    return nullptr;
  }

 private:
  std::atomic<std::uint32_t> clock_{1};
};

}  // namespace engine
