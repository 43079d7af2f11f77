/*
 * Brings a clip into the form that playing it relies on: Complete() refuses unusable values, sorts
 * the events and stretches the length to the last key or event.
 */
#include "engine/animation/clip.h"

#include <algorithm>
#include <stdexcept>

namespace OrvikGames::Tamsic {

void Clip::Track::Describe(Fields<Track>& fields) {
  fields("object", &Track::object)("field", &Track::field)("keys", &Track::keys);
}

void Clip::Cue::Describe(Fields<Cue>& fields) {
  fields("time", &Cue::time)("object", &Cue::object)("call", &Cue::call)("argument", &Cue::argument);
}

void Clip::Describe(Fields<Clip>& fields) {
  fields("length", &Clip::length)("loop", &Clip::loop)("speed", &Clip::speed);
  fields("track", &Clip::tracks)("event", &Clip::events);
}

void Clip::Complete() {
  // Written this way round to refuse NaN too; ClipRun divides by the speed.
  if (!(speed > 0)) throw std::invalid_argument("The speed of a clip must be above 0.");
  for (const Track& track : tracks) {
    if (track.keys.IsEmpty()) throw std::invalid_argument(Format("The track of '{0}' has no keys.", track.field));
    length = std::max(length, track.keys.LastTime());
  }
  // Stable, so events of the same moment keep their order. ClipRun takes them from front to back.
  std::ranges::stable_sort(events, {}, &Cue::time);
  if (!events.empty()) length = std::max(length, events.back().time);
}

}  // namespace OrvikGames::Tamsic
