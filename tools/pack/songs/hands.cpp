/*
 * Tracks what a set of fingers can still do, by keeping for each one when it is free again, which
 * tracks it covers until then and where it rests. CanPlay only tests a finger, Play then books the
 * note on it, and PlayOn uses both to branch the given states into distinct successors, up to a
 * cap.
 */
#include "pack/songs/hands.h"

#include <algorithm>
#include <cstdlib>

namespace pack {
namespace {

std::pair<int, int> Range(const ChartNote& note, const int* tracks) {
  const auto [low, high] = std::minmax_element(tracks, tracks + std::max<size_t>(1, note.steps.size()));
  return {*low, *high};
}

}  // namespace

Hands::Hands(const Rules& rules) : count_(rules.fingers) {
  for (int i = 0; i < count_; ++i) {
    // Spreads the fingers evenly from edge to edge: four on 12 tracks start at 0, 3, 7 and 11. A
    // single finger would divide by zero.
    const int track = count_ == 1 ? 0 : i * (rules.tracks - 1) / (count_ - 1);
    fingers_[i].low = fingers_[i].high = fingers_[i].track = track;
  }
}

bool Hands::CanPlay(const Rules& rules, int finger, const ChartNote& note, const int* tracks) const {
  const Finger& own = fingers_[finger];
  if (note.ms < own.readyMs + rules.reach * std::abs(own.track - tracks[0])) return false;
  const auto [low, high] = Range(note, tracks);
  for (int i = 0; i < count_; ++i) {
    // Only fingers still busy at this moment block; a free one is pushed aside by Play, which
    // keeps the resting tracks in finger order.
    if (i == finger || note.ms >= fingers_[i].readyMs) continue;
    if (i < finger ? fingers_[i].high >= low : fingers_[i].low <= high) return false;
  }
  return true;
}

void Hands::Play(const Rules& rules, int finger, const ChartNote& note, const int* tracks) {
  const auto [low, high] = Range(note, tracks);
  const int last = tracks[std::max<size_t>(1, note.steps.size()) - 1];
  const double readyMs = note.type == kTap ? note.ms + rules.tapGap : note.endMs + rules.liftGap;
  fingers_[finger] = {readyMs, low, high, last};
  for (int i = 0; i < count_; ++i) {  // the others make room
    int& track = fingers_[i].track;
    if (i < finger) track = std::min(track, last);
    if (i > finger) track = std::max(track, last);
  }
}

std::vector<Hands> PlayOn(const Rules& rules, const std::vector<Hands>& ways, const ChartNote& note) {
  constexpr size_t kMost = 400;
  std::vector<Hands> next;
  for (const Hands& way : ways) {
    for (int finger = 0; finger < way.Count() && next.size() < kMost; ++finger) {
      if (!way.CanPlay(rules, finger, note, note.tracks.data())) continue;
      Hands played = way;
      played.Play(rules, finger, note, note.tracks.data());
      if (std::find(next.begin(), next.end(), played) == next.end()) next.push_back(played);
    }
  }
  return next;
}

}  // namespace pack
