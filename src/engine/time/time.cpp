#include "engine/time/time.h"

#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <optional>
#include <stdexcept>

namespace OrvikGames::Tamsic {
namespace {

using std::chrono::minutes;

constexpr Instant epoch = Instant::FromUnixSeconds(0);

// How far local clocks are ahead of UTC. Written offsets have no seconds, so those of the clocks before standard time
// are dropped. Where the local date would leave the range of instants, UTC serves in its place.
minutes LocalOffset(Instant instant) {
  const std::time_t seconds = instant.UnixSeconds();
  std::tm time{};
  localtime_r(&seconds, &time);
  const minutes offset(time.tm_gmtoff / 60);
  return (instant + offset) - instant == offset ? offset : minutes(0);
}

// The moment at which local clocks show a time. When they are set back they show it twice: the first moment counts.
// When they are set forward they skip it: they are read as if nobody had touched them.
Instant WhenLocalClocksShow(Instant shown) {
  const minutes before = LocalOffset(shown - 24h);
  const minutes after = LocalOffset(shown + 24h);
  const bool is_after = LocalOffset(shown - before) != before && LocalOffset(shown - after) == after;
  return shown - (is_after ? after : before);
}

std::string ToText(const CalendarTime& time) {
  std::array<char, 40> buffer;
  int length = std::snprintf(buffer.data(), buffer.size(), "%04d-%02d-%02dT%02d:%02d:%02d", time.year, time.month,
                             time.day, time.hour, time.minute, time.second);
  if (time.fraction != 0) {
    length +=
        std::snprintf(buffer.data() + length, buffer.size() - static_cast<std::size_t>(length), ".%07d", time.fraction);
    while (buffer[static_cast<std::size_t>(length) - 1] == '0') --length;
  }
  return {buffer.data(), static_cast<std::size_t>(length)};
}

// Reads the parts of a written date one after the other.
class DateReader {
 public:
  explicit DateReader(std::string_view text) : text_(text), rest_(text) {}

  std::chrono::sys_days Date() {
    const std::chrono::year year(Number(4, 1, 9999));
    Expect('-');
    const std::chrono::month month(static_cast<unsigned>(Number(2, 1, 12)));
    Expect('-');
    const std::chrono::day day(static_cast<unsigned>(Number(2, 1, 31)));
    if (!(year / month / day).ok()) Fail();
    return year / month / day;
  }
  Duration TimeOfDay() {
    const std::chrono::hours hour(Number(2, 0, 23));
    Expect(':');
    const minutes minute(Number(2, 0, 59));
    Expect(':');
    const std::chrono::seconds second(Number(2, 0, 59));
    return hour + minute + second + (Skip('.') ? Fraction() : Duration(0));
  }
  // None means local time.
  std::optional<minutes> Offset() {
    if (rest_.empty()) return std::nullopt;
    if (Skip('Z')) return minutes(0);
    const int sign = Skip('-') ? -1 : 1;
    if (sign > 0) Expect('+');
    const std::chrono::hours hours(Number(2, 0, 23));
    Expect(':');
    return sign * (hours + minutes(Number(2, 0, 59)));
  }
  void ExpectEnd() const {
    if (!rest_.empty()) Fail();
  }
  bool Skip(char c) {
    if (!rest_.starts_with(c)) return false;
    rest_.remove_prefix(1);
    return true;
  }

 private:
  void Expect(char c) {
    if (!Skip(c)) Fail();
  }
  int Number(std::size_t digits, int least, int greatest) {
    unsigned read = 0;  // unsigned, so that a sign is refused
    if (rest_.size() < digits) Fail();
    const char* const end = rest_.data() + digits;
    const auto result = std::from_chars(rest_.data(), end, read);
    const int value = static_cast<int>(read);
    if (result.ptr != end || value < least || value > greatest) Fail();
    rest_.remove_prefix(digits);
    return value;
  }
  // Digits beyond the seventh are dropped.
  Duration Fraction() {
    int value = 0;
    int digits = 0;
    for (; !rest_.empty() && rest_.front() >= '0' && rest_.front() <= '9'; rest_.remove_prefix(1), ++digits) {
      if (digits < 7) value = value * 10 + (rest_.front() - '0');
    }
    if (digits == 0) Fail();
    for (; digits < 7; ++digits) value *= 10;
    return Duration(value);
  }
  [[noreturn]] void Fail() const { throw std::invalid_argument("Not a date and time: '" + std::string(text_) + "'"); }

  std::string_view text_;
  std::string_view rest_;
};

}  // namespace

Duration FromSeconds(double seconds) {
  const double ticks = std::nearbyint(seconds * static_cast<double>(Duration::period::den));
  if (std::isnan(ticks)) return Duration(0);
  // The greatest 64-bit number is no double; the next one above it is.
  if (ticks >= -static_cast<double>(std::numeric_limits<std::int64_t>::min())) return Duration::max();
  if (ticks <= static_cast<double>(std::numeric_limits<std::int64_t>::min())) return Duration::min();
  return Duration(static_cast<std::int64_t>(ticks));
}

CalendarTime Instant::Utc() const {
  const std::chrono::sys_time<Duration> time(*this - epoch);
  const auto midnight = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(midnight);
  const std::chrono::hh_mm_ss clock(time - midnight);
  return {.year = static_cast<int>(date.year()),
          .month = static_cast<int>(unsigned{date.month()}),
          .day = static_cast<int>(unsigned{date.day()}),
          .hour = static_cast<int>(clock.hours().count()),
          .minute = static_cast<int>(clock.minutes().count()),
          .second = static_cast<int>(clock.seconds().count()),
          .fraction = static_cast<int>(clock.subseconds().count()),
          .weekday = std::chrono::weekday(midnight)};
}

CalendarTime Instant::Local() const {
  return (*this + LocalOffset(*this)).Utc();
}

std::string Instant::ToUtcText() const {
  return ToText(Utc()) + 'Z';
}

std::string Instant::ToLocalText() const {
  const auto offset = static_cast<int>(LocalOffset(*this).count());
  std::array<char, 32> text;
  std::snprintf(text.data(), text.size(), "%c%02d:%02d", offset < 0 ? '-' : '+', std::abs(offset) / 60,
                std::abs(offset) % 60);
  return ToText(Local()) + text.data();
}

Instant Instant::Parse(std::string_view text) {
  DateReader reader(text);
  Duration since_epoch = reader.Date().time_since_epoch();
  std::optional<minutes> offset;
  if (reader.Skip('T') || reader.Skip(' ')) {
    since_epoch += reader.TimeOfDay();
    offset = reader.Offset();
  }
  reader.ExpectEnd();
  return offset ? epoch + (since_epoch - *offset) : WhenLocalClocksShow(epoch + since_epoch);
}

Instant SystemTime::Now() const {
  return epoch + std::chrono::system_clock::now().time_since_epoch();
}

Duration SystemTime::Elapsed() const {
  return std::chrono::duration_cast<Duration>(std::chrono::steady_clock::now().time_since_epoch());
}

}  // namespace OrvikGames::Tamsic
