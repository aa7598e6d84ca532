/*
 * Turns calendar fields into one count of milliseconds since 1 January 0001 and back, with the
 * calendar of std::chrono. The getters work their field out of that count on each call, so nothing
 * has to be kept in step. ToString is built on the getters, while Parse checks its fields before
 * it hands them to the constructor, which does not check them.
 */
#include "engine/base/date_time.h"

#include <cmath>
#include <cstdio>

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::milliseconds;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr sys_days kFirstDay{std::chrono::year(1) / 1 / 1};

sys_days DayOf(milliseconds sinceStart) {
  return kFirstDay + std::chrono::floor<days>(sinceStart);
}
year_month_day CalendarDay(milliseconds sinceStart) {
  return DayOf(sinceStart);
}

// Cuts off whole days, counts units in the rest and wraps at the next larger unit: 18:05:30 in
// minutes is 1085, and 1085 % 60 is 5. Rounding days down, not towards zero, keeps the part
// positive before the first day too.
int PartOfDay(milliseconds sinceStart, milliseconds unit, int count) {
  const auto ofDay = sinceStart - std::chrono::floor<days>(sinceStart);
  return static_cast<int>(ofDay / unit % count);
}

void AppendPadded(std::string& out, int value, size_t width) {
  const std::string digits = std::to_string(value);
  out.append(width > digits.size() ? width - digits.size() : 0, '0') += digits;
}

}  // namespace

// Month must be 1 to 12. Other fields may run over and carry on: 30 February 2023 becomes 2 March,
// and hour 24 is the next midnight.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
  const sys_days date{std::chrono::year(year) / month / day};
  sinceStart_ = date - kFirstDay + std::chrono::hours(hour) + std::chrono::minutes(minute) +
                std::chrono::seconds(second) + milliseconds(millisecond);
}

int DateTime::Year() const {
  return static_cast<int>(CalendarDay(sinceStart_).year());
}
int DateTime::Month() const {
  return static_cast<int>(static_cast<unsigned>(CalendarDay(sinceStart_).month()));
}
int DateTime::Day() const {
  return static_cast<int>(static_cast<unsigned>(CalendarDay(sinceStart_).day()));
}
int DateTime::Hour() const {
  return PartOfDay(sinceStart_, std::chrono::hours(1), 24);
}
int DateTime::Minute() const {
  return PartOfDay(sinceStart_, std::chrono::minutes(1), 60);
}
int DateTime::Second() const {
  return PartOfDay(sinceStart_, std::chrono::seconds(1), 60);
}
int DateTime::Millisecond() const {
  return PartOfDay(sinceStart_, milliseconds(1), 1000);
}

int DateTime::DayOfYear() const {
  const sys_days today = DayOf(sinceStart_);
  // The first of January is day 1, hence the added one: 1 February is 31 days later and gives 32.
  return static_cast<int>((today - sys_days{year_month_day(today).year() / 1 / 1}).count()) + 1;
}
int DateTime::DayOfWeek() const {
  return static_cast<int>(std::chrono::weekday(DayOf(sinceStart_)).c_encoding());
}
DateTime DateTime::Date() const {
  DateTime midnight;
  midnight.sinceStart_ = std::chrono::floor<days>(sinceStart_);
  return midnight;
}

DateTime DateTime::AddDays(double days) const {
  return AddSeconds(days * 86400);
}
DateTime DateTime::AddSeconds(double seconds) const {
  // Rounds to the nearest millisecond, so fractions finer than that are lost at each call.
  return *this + milliseconds(std::llround(seconds * 1000));
}

std::string DateTime::ToString(std::string_view format) const {
  // Case tells month from minute. No name is the start of another, so the order of the entries
  // does not matter.
  const struct {
    std::string_view name;
    int value;
  } parts[] = {{"yyyy", Year()}, {"MM", Month()},  {"dd", Day()},         {"HH", Hour()},
               {"mm", Minute()}, {"ss", Second()}, {"fff", Millisecond()}};
  std::string out;
  while (!format.empty()) {
    size_t taken = 0;
    for (const auto& part : parts) {
      if (!format.starts_with(part.name)) continue;
      AppendPadded(out, part.value, part.name.size());
      taken = part.name.size();
      break;
    }
    // Taking one character when no name fits also guarantees that the loop ends. A lone "M" is
    // therefore copied as it is.
    if (taken == 0) out += format[taken++];
    format.remove_prefix(taken);
  }
  return out;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  // sscanf needs a terminating zero, which a string_view does not promise.
  const std::string copy(text);
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, used = 0;
  if (std::sscanf(copy.c_str(), " %4d%*1[-/]%2d%*1[-/]%2d%n", &year, &month, &day, &used) != 3)
    return std::nullopt;
  const char* time = copy.c_str() + used;
  if (*time == 'T' || *time == ' ') {
    int length = 0;
    // The length is stored after the minutes and again after the seconds if there are any: 5 for
    // "18:05", 8 for "18:05:30". With fewer than two fields, time stays put and leftover text is
    // refused below.
    const int fields = std::sscanf(time + 1, " %2d:%2d%n:%2d%n", &hour, &minute, &length, &second, &length);
    if (fields >= 2) time += 1 + length;
  }
  while (*time == ' ') ++time;
  // Refuses days that the calendar lacks, such as 30 February, which the constructor would carry
  // into March. Year 0 is valid to std::chrono, so it is excluded separately.
  const bool isDate = (std::chrono::year(year) / month / day).ok() && year > 0;
  const bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (*time != '\0' || !isDate || !isTime) return std::nullopt;
  return DateTime(year, month, day, hour, minute, second);
}

}  // namespace engine
