/*
 * Reads, writes and evaluates values that change over time. Parse() makes sure that the keys are
 * in order of time and have equally many numbers, and At() relies on both. At() first brings the
 * time into the range of the keys, then finds the two keys around it and blends them by the pace
 * of the later one.
 */
#include "engine/geometry/curve.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/text/format.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

using Pace = Keys::Pace;

// In the order of the paces, as they follow a value.
constexpr std::array<std::string_view, 6> pace_words = {"", " in", " out", " smooth", " spring", " jump"};

// Takes the share of the time that has passed to the share of the way. Spring passes 1 and
// returns: at 0.5 it gives 1 - 0.25 * (1.35 - 1.7) = 1.0875. Jump stays at 0, as At() turns to the
// next key once its time has come.
float Paced(Pace pace, float share) {
  const float rest = 1 - share;
  switch (pace) {
    case Pace::Even:
      break;
    case Pace::In:
      return share * share * share;
    case Pace::Out:
      return 1 - rest * rest * rest;
    case Pace::Smooth:
      return share * share * (3 - 2 * share);
    case Pace::Spring:
      return 1 - rest * rest * (2.7f * rest - 1.7f);
    case Pace::Jump:
      return 0;
  }
  return share;
}

Keys::Key ParseKey(std::string_view text) {
  const auto parts = Split(text, ':');
  if (parts.size() != 2) throw std::invalid_argument(Format("Expected 'time: value', not '{0}'.", text));
  std::string_view value = parts[1];
  // Tried from the last word to the first; the index found is cast to the Pace. "0.3: 0 0 out"
  // gives the time 0.3, the numbers 0 0 and Pace::Out.
  std::size_t pace = pace_words.size() - 1;
  while (!value.ends_with(pace_words[pace])) --pace;
  value.remove_suffix(pace_words[pace].size());
  return {Numbers::Parse(parts[0]).As<float>(), Numbers::Parse(Trim(value)), static_cast<Pace>(pace)};
}

}  // namespace

Keys Keys::Parse(std::string_view text) {
  Keys parsed;
  for (const std::string_view part : Split(text, ';')) {
    const Key key = ParseKey(part);
    // Equal times are allowed and make a sudden step: at that time the later key counts.
    if (!parsed.IsEmpty() && key.time < parsed.LastTime()) {
      throw std::invalid_argument(Format("The key '{0}' comes too early.", part));
    }
    if (!parsed.IsEmpty() && key.value.count != parsed.keys_.front().value.count) {
      throw std::invalid_argument(Format("The key '{0}' has another kind of value than the first one.", part));
    }
    parsed.keys_.push_back(key);
  }
  return parsed;
}

std::string Keys::ToText() const {
  std::string text;
  for (const Key& key : keys_) {
    text += Format(text.empty() ? "{0}: {1}{2}" : "; {0}: {1}{2}", key.time, key.value.ToText(),
                   pace_words[static_cast<std::size_t>(key.pace)]);
  }
  return text;
}

// The time between the keys at which the value is the same.
float Keys::Within(float time, Ends ends) const {
  const float first = keys_.front().time, length = keys_.back().time - first;
  // Keys that span no time cannot be repeated, and would divide by 0. The last key's own time is
  // kept, rather than wrapped to the first.
  if (ends == Ends::Hold || !(length > 0) || (time >= first && time <= first + length)) return time;
  // With keys from 1 to 3, the time 7.5 is 3.25 rounds: Loop gives 1.5, and BackAndForth, on its
  // way back in round 3, gives 2.5. Rounding down makes this work before the first key too.
  const float rounds = (time - first) / length, share = rounds - std::floor(rounds);
  const bool is_way_back = ends == Ends::BackAndForth && std::fmod(std::floor(rounds), 2.f) != 0;
  return first + length * (is_way_back ? 1 - share : share);
}

Numbers Keys::At(float time, Ends ends) const {
  time = Within(time, ends);
  const auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (next == keys_.begin()) return next->value;
  const Key& last = *std::prev(next);
  if (next == keys_.end()) return last.value;
  // Here last.time <= time < next->time, so the divisor is above 0. For "0: 0; 2: 10 in" at 1,
  // half the time is an eighth of the way: 1.25.
  return last.value.Blend(next->value, Paced(next->pace, (time - last.time) / (next->time - last.time)));
}

}  // namespace OrvikGames::Tamsic
