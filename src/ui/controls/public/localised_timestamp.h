#pragma once

#include <string>

#include "engine/records/enum_names.h"
#include "ui/controls/timed_text.h"

namespace OrvikGames::Tamsic {

enum class TimestampType { Future, Past };

void Describe(EnumNames<TimestampType>& names);

// Says how long ago something was, or how long it is until then, in its largest units: "3 h ago". The text beside it
// gets the key of the largest one, with the numbers as "{Hours}", "{Minutes}" and so on.
class LocalisedTimestamp final : public TimedText {
 public:
  static void Describe(Fields<LocalisedTimestamp>& fields);

  void SetTimestamp(Instant timestamp);

  // One that is not active stands still, and can show any span.
  bool TimestampActive() const { return IsActive(); }
  void SetTimestampActive(bool active) { SetActive(active); }
  void SetInitialTimestamp(Duration span);

 private:
  struct Unit;
  struct LocTimestamp {
    LocalisedValues params;
    std::string loc_key;
    int wait_seconds = 0;
  };

  void OnInitialise() override { Show({{}, now_loc_key_}); }
  std::optional<Duration> Write() override;
  LocTimestamp LocTimestampForTimeSpan(Duration span) const;
  void Show(const LocTimestamp& timestamp);

  TimestampType type_ = TimestampType::Past;
  // A unit without a key is left out, and its time flows into the next one.
  std::string years_loc_key_, months_loc_key_, weeks_loc_key_, days_loc_key_, hours_loc_key_, minutes_loc_key_,
      seconds_loc_key_, now_loc_key_;
  // So many seconds still count as now.
  int now_threshold_ = 0;
  // How many units have numbers.
  int max_digits_ = 1;
  std::optional<Instant> timestamp_;
};

}  // namespace OrvikGames::Tamsic
