/*
 * Pins down how instants are read, written and kept within the years 1 to 9999, and how durations
 * are made from seconds. What local text means depends on the TZ variable of the whole process, so
 * a test that needs a zone holds a TimeZone object while it reads or writes, and the object's end
 * brings the old zone back. Most cases sit at an edge: the ends of the range, the tick before a
 * change of the clocks, the tick before 1970.
 */
#include "engine/time/time.h"

#include <cstdlib>
#include <limits>
#include <optional>
#include <ostream>
#include <stdexcept>
#include <vector>

#include <gtest/gtest.h>

#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {

// GoogleTest finds this through the namespace of the argument, so it must not move into the
// unnamed namespace below. With it a failed comparison prints a date.
void PrintTo(Instant instant, std::ostream* out) {
  *out << instant.ToUtcText();
}

namespace {

// Puts the process into another time zone.
class TimeZone {
 public:
  // The old value is copied into a string before Set runs, because setenv may overwrite or free
  // what getenv points to. If TZ was not set, old_ stays empty, which differs from a TZ that holds
  // an empty text.
  explicit TimeZone(const char* name) {
    if (const char* const old = std::getenv("TZ")) old_ = old;
    Set(name);
  }
  // A null name makes Set remove the variable again. As the zone belongs to the process, nested
  // objects must end in the reverse order of their making.
  ~TimeZone() { Set(old_ ? old_->c_str() : nullptr); }

 private:
  // Without tzset the C library could go on using the zone it read earlier.
  static void Set(const char* name) {
    name ? setenv("TZ", name, 1) : unsetenv("TZ");
    tzset();
  }
  std::optional<std::string> old_;
};

TEST(Instant, ReadsBackToTheSameStepFromBothWrittenForms) {
  // Duration(1) is one tick, a ten-millionth of a second. The list holds both ends, their
  // neighbourhood, and odd ticks before 1970, where the count since the epoch is negative.
  std::vector<Instant> instants = {
      Instant::Least(),
      Instant::Least() + Duration(1),
      Instant::Least() + 12h,
      Instant::Parse("1850-06-01T12:00:00.1234567Z"),
      Instant::FromUnixSeconds(0) - Duration(1),
      Instant::Greatest() - 12h,
      Instant::Greatest(),
  };
  // Clocks change in Berlin, New York and on Lord Howe Island.
  for (const char* change : {"2026-03-29T01:00:00Z", "2026-10-25T01:00:00Z", "2026-03-08T07:00:00Z",
                             "2026-11-01T06:00:00Z", "2026-04-04T15:00:00Z", "2026-10-03T15:30:00Z"}) {
    // Quarter hours from two hours before to two hours after the change fall inside the time that
    // is skipped or shown twice, even on Lord Howe Island, where the clocks move by just half an
    // hour.
    for (int i = -8; i <= 8; ++i) instants.push_back(Instant::Parse(change) + i * 15min);
    instants.push_back(Instant::Parse(change) - Duration(1));
  }
  for (const char* zone : {"UTC", "Europe/Berlin", "America/New_York", "Australia/Lord_Howe", "America/Juneau",
                           "Asia/Kolkata", "Pacific/Kiritimati"}) {
    const TimeZone here(zone);
    for (const Instant instant : instants) {
      EXPECT_EQ(Instant::Parse(instant.ToUtcText()), instant) << instant.ToUtcText();
      // The local text carries its offset, so an hour that the clocks show twice still reads back
      // to the right one of the two instants.
      EXPECT_EQ(Instant::Parse(instant.ToLocalText()), instant) << zone << ' ' << instant.ToLocalText();
    }
  }
}

TEST(Instant, WritesUtcAndLocalTime) {
  struct Case {
    const char *zone, *utc, *local;
  };
  // Offsets can carry the date over: 22:00 UTC on 31 July is midnight of 1 August at +02:00, and
  // 03:00 UTC on New Year's Day is 23:30 of the year before at -03:30. Fractions are written
  // without trailing zeros, down to a single tick.
  const Case cases[] = {
      {"Europe/Berlin", "2026-03-01T12:00:00.5Z", "2026-03-01T13:00:00.5+01:00"},
      {"Europe/Berlin", "2026-07-31T22:00:00Z", "2026-08-01T00:00:00+02:00"},
      {"America/St_Johns", "2026-01-01T03:00:00.0000001Z", "2025-12-31T23:30:00.0000001-03:30"},
      // The local date would lie outside the years that can be written.
      {"America/New_York", "0001-01-01T00:00:00Z", "0001-01-01T00:00:00+00:00"},
      {"Asia/Tokyo", "9999-12-31T23:59:59.9999999Z", "9999-12-31T23:59:59.9999999+00:00"},
  };
  for (const auto& [zone, utc, local] : cases) {
    const TimeZone here(zone);
    // The Z fixes the offset, so the zone set above has no part in this reading.
    const Instant instant = Instant::Parse(utc);
    EXPECT_EQ(instant.ToUtcText(), utc);
    EXPECT_EQ(instant.ToLocalText(), local) << zone;
  }
}

TEST(Instant, ReadsTextWithoutAnOffsetAsLocalTime) {
  struct Case {
    const char *zone, *local, *utc;
  };
  // A skipped time is read with the offset from before the change: 02:30 at +01:00 is 01:30 UTC. A
  // time shown twice means the first showing: 02:30 at +02:00 is 00:30 UTC. At the start of year 1
  // no offset is applied, which matches how local text is written there.
  const Case cases[] = {
      {"Europe/Berlin", "2026-03-01", "2026-02-28T23:00:00Z"},
      {"Europe/Berlin", "2026-07-01 12:00:00", "2026-07-01T10:00:00Z"},
      {"Europe/Berlin", "2026-03-29T01:59:59", "2026-03-29T00:59:59Z"},
      {"Europe/Berlin", "2026-03-29T02:30:00", "2026-03-29T01:30:00Z"},  // skipped
      {"Europe/Berlin", "2026-03-29T03:00:00", "2026-03-29T01:00:00Z"},
      {"Europe/Berlin", "2026-10-25T02:30:00", "2026-10-25T00:30:00Z"},  // shown twice
      {"Europe/Berlin", "2026-10-25T03:00:00", "2026-10-25T02:00:00Z"},
      {"America/New_York", "2026-11-01T01:30:00", "2026-11-01T05:30:00Z"},  // shown twice
      {"America/New_York", "0001-01-01T00:00:00", "0001-01-01T00:00:00Z"},
  };
  for (const auto& [zone, local, utc] : cases) {
    const TimeZone here(zone);
    EXPECT_EQ(Instant::Parse(local), Instant::Parse(utc)) << zone << ' ' << local;
  }
}

TEST(Instant, RefusesWhatIsNoDate) {
  // The form is strict: fixed numbers of digits, seconds whenever there is a time, digits after a
  // point, a capital Z or an offset with hours and minutes, no offset on a bare date and no blanks
  // around it. A sign in place of a digit is refused as well.
  for (const char* text : {"",
                           "now",
                           "2026",
                           "2026-3-01",
                           "2026-02-29",
                           "2026-13-01",
                           "0000-01-01",
                           "10000-01-01",
                           "2026-03-01T",
                           "2026-03-01T12:00",
                           "2026-03-01T24:00:00",
                           "2026-03-01T-0:00:00",
                           "2026-03-01T12:60:00",
                           "2026-03-01T12:00:00.",
                           "2026-03-01T12:00:00.Z",
                           "2026-03-01T12:00:00z",
                           "2026-03-01T12:00:00ZZ",
                           "2026-03-01T12:00:00+1:00",
                           "2026-03-01T12:00:00+01",
                           "2026-03-01T12:00:00+01:60",
                           "2026-03-01Z",
                           " 2026-03-01",
                           "2026-03-01 "}) {
    EXPECT_THROW(Instant::Parse(text), std::invalid_argument) << text;
  }
}

TEST(Instant, StaysInItsRangeWhateverIsAdded) {
  const Instant middle = Instant::Parse("2026-03-01T12:00:00Z");
  for (const Instant start : {Instant::Least(), middle, Instant::Greatest()}) {
    // The argument serves for its type alone, whose greatest and least values are then added and
    // taken away. The least whole number has no positive counterpart, so subtraction cannot simply
    // add the negated duration.
    const auto expect_ends = [&](auto most) {
      EXPECT_EQ(start + most.max(), Instant::Greatest());
      EXPECT_EQ(start - most.min(), Instant::Greatest());
      EXPECT_EQ(start + most.min(), Instant::Least());
      EXPECT_EQ(start - most.max(), Instant::Least());
    };
    expect_ends(Duration());
    // So many hours, counted in ticks, go far beyond 64 bits, so the limit must take hold before
    // any such conversion overflows.
    expect_ends(std::chrono::hours());
    expect_ends(std::chrono::duration<double>());
  }
  EXPECT_EQ(Instant::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()), Instant::Greatest());
  EXPECT_EQ(Instant::FromUnixSeconds(std::numeric_limits<std::int64_t>::min()), Instant::Least());
  // With the offset taken off, this lies half a second less than an hour before year 1. It is
  // moved to the end of the range and not refused.
  EXPECT_EQ(Instant::Parse("0001-01-01T00:00:00.5+01:00"), Instant::Least());

  // Up to its ends the range is exact.
  const Duration range = Instant::Greatest() - Instant::Least();
  // One tick short of the end must not be clamped yet, so the last tick still adds up.
  EXPECT_EQ(Instant::Least() + (range - Duration(1)) + Duration(1), Instant::Greatest());
  EXPECT_EQ((Instant::Least() + (range - Duration(1))).Ticks(), Instant::Greatest().Ticks() - 1);
  EXPECT_EQ(Instant::Greatest() - range, Instant::Least());
}

TEST(Instant, KnowsTheCalendarFromYear1To9999) {
  const CalendarTime first = Instant::Least().Utc();
  EXPECT_EQ(first.year, 1);
  EXPECT_EQ(first.weekday, std::chrono::Monday);
  const CalendarTime last = Instant::Greatest().Utc();
  EXPECT_EQ(last.year, 9999);
  // The fraction counts ticks within the second, so its greatest value is one less than ten
  // million.
  EXPECT_EQ(last.fraction, 9'999'999);
  EXPECT_EQ(last.weekday, std::chrono::Friday);
  // Seconds are rounded down and not towards zero: one tick before the epoch belongs to second -1.
  EXPECT_EQ((Instant::FromUnixSeconds(0) - Duration(1)).UnixSeconds(), -1);
}

TEST(ManualTime, SetsTheWallClockToAnyInstant) {
  ManualTime time;
  // With an hour already gone by, Now must still read exactly what is set, even at the two ends,
  // beyond which no instant lies.
  time.Advance(1h);
  for (const Instant instant : {Instant::Greatest(), Instant::Least()}) {
    time.SetNow(instant);
    EXPECT_EQ(time.Now(), instant);
  }
}

TEST(Duration, ComesFromAnyNumberOfSeconds) {
  // This is -10,000,000.6 ticks and goes to the nearest whole one; cutting off the fraction would
  // give -10,000,000. Values too large for a duration stop at its ends, and what is not a number
  // becomes zero.
  EXPECT_EQ(FromSeconds(-1.00000006), Duration(-10'000'001));
  EXPECT_EQ(FromSeconds(1e300), Duration::max());
  EXPECT_EQ(FromSeconds(-std::numeric_limits<double>::infinity()), Duration::min());
  EXPECT_EQ(FromSeconds(std::numeric_limits<double>::quiet_NaN()), Duration(0));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
