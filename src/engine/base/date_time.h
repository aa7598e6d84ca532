#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A calendar date and time of day without a time zone, exact to the millisecond. The default value is
// 1 January 0001, 00:00:00.
class DateTime {
 public:
  constexpr DateTime() = default;
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

  int Year() const;
  int Month() const;  // 1 to 12
  int Day() const;    // 1 to 31
  int Hour() const;
  int Minute() const;
  int Second() const;
  int Millisecond() const;
  int DayOfYear() const;  // 1 to 366
  int DayOfWeek() const;  // 0 is Sunday
  DateTime Date() const;  // the same day at midnight

  DateTime AddDays(double days) const;
  DateTime AddSeconds(double seconds) const;

  // Understands yyyy, MM, dd, HH, mm, ss and fff; every other character stands for itself.
  std::string ToString(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;
  // Reads "2024-3-9", "2024/03/09 18:05" or "2024-03-09T18:05:30"; none when it is no such date.
  static std::optional<DateTime> Parse(std::string_view text);

  friend constexpr auto operator<=>(const DateTime&, const DateTime&) = default;
  friend constexpr std::chrono::milliseconds operator-(DateTime a, DateTime b) {
    return a.sinceStart_ - b.sinceStart_;
  }
  friend constexpr DateTime operator+(DateTime a, std::chrono::milliseconds span) {
    a.sinceStart_ += span;
    return a;
  }
  friend constexpr DateTime operator-(DateTime a, std::chrono::milliseconds span) { return a + -span; }

 private:
  std::chrono::milliseconds sinceStart_{0};  // since 1 January 0001
};

}  // namespace engine
