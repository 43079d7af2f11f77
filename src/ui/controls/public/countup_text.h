#pragma once

#include <optional>

#include "engine/geometry/curve.h"
#include "engine/reactive/subject.h"
#include "engine/records/enum_names.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;
class ProgressBar;
class Text;
class TextTables;

struct CountupProgressData {
  int progress = 0;
  std::optional<int> total = {};
  // Shown at once.
  bool instant = false;

  bool operator==(const CountupProgressData&) const = default;
};

enum class CountupType { OnlyDown, OnlyUp, Either };

void Describe(EnumNames<CountupType>& names);

// A number, or a progress such as "7/10", that counts to its new value. A view names any label as its
// Ref<CountupText>, and the label gets one.
class CountupText final : public Component {
 public:
  using AddedByReferences = void;

  static void Describe(Fields<CountupText>& fields);
  static void Declare(ComponentRules& rules);

  const Property<std::optional<CountupProgressData>>& Progress() const { return progress_; }
  // Returns how many seconds it will count. The first value, and a change of the total, are there at once.
  float SetProgress(const CountupProgressData& data);
  // Shows this now, without a word to anybody.
  void SetProgress(int progress, std::optional<int> total);

 private:
  void OnStart() override;
  void Show(const CountupProgressData& data);
  bool MayCount(const CountupProgressData& from, const CountupProgressData& to) const;
  void Count(int from, const CountupProgressData& to);

  Need<const Clock> clock_{this};
  Need<TextTables> texts_{this};
  Ref<Text> text_;
  Ref<ProgressBar> progress_bar_;
  CountupType countup_type_ = CountupType::Either;
  float count_per_second_ = 100, max_count_time_ = 5;
  bool use_time_curve_ = false;
  Curve time_curve_;

  Property<std::optional<CountupProgressData>> progress_;
  std::optional<CountupProgressData> current_data_;
  float countup_time_ = 0;
  SubscriptionSlot count_;
};

}  // namespace OrvikGames::Tamsic
