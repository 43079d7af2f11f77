/*
 * Ties a clip to the objects that it names, then moves it through time. BoundClip looks up targets
 * and calls once, so that a run need not search in each frame. ClipRun::Advance() goes from event
 * to event and at last to the end, setting the pose at each stop before it makes the call.
 */
#include "clip_run.h"

#include <algorithm>
#include <stdexcept>

#include "engine/loop/main_loop.h"
#include "engine/records/name_matching.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

SceneObject& FindNamed(SceneObject& animated, const std::string& name) {
  SceneObject* const found = name.empty() ? &animated : animated.Find(name);
  if (!found) throw std::invalid_argument(UnknownName("object", name, animated.NamesBelow()));
  return *found;
}

}  // namespace

BoundClip::BoundClip(const Clip& clip, SceneObject& object, const std::function<void(const std::string&)>& report) {
  // Catches for each step by itself, so one bad track or event costs only itself.
  const auto bind = [&](auto step) {
    try {
      step();
    } catch (const std::invalid_argument& error) {
      report(Format("{0}: {1}", clip.name, error.what()));
    }
  };
  for (const Clip::Track& track : clip.tracks) bind([&] { BindTrack(track, object); });
  for (const Clip::Cue& cue : clip.events) {
    bind([&] {
      events_.push_back({cue.time, WiredCall::Find(FindNamed(object, cue.object), cue.call, cue.argument)});
    });
  }
}

BoundClip::BoundClip(const Clip& clip, const Component& player)
    : BoundClip(clip, player.Object(), [&](const std::string& mistake) { Log::Error(mistake, &player); }) {}

void BoundClip::Pose(double time) const {
  for (const auto& [target, keys] : tracks_) target.Set(keys->At(static_cast<float>(time)));
}

void BoundClip::BindTrack(const Clip::Track& track, SceneObject& object) {
  const Adjustable target(FindNamed(object, track.object), track.field);
  // Checked before it is stored, so a value that does not fit throws here and the track is left
  // out. The stored pointer needs the clip to outlive this; ClipRun ensures that by holding
  // `clip_` ahead of `bound_`.
  target.Check(track.keys.At(0));
  tracks_.emplace_back(target, &track.keys);
}

ClipRun::ClipRun(Shared<const Clip> clip, const Component& player)
    : clip_(std::move(clip)), bound_(*clip_, player), first_frame_(MainLoop::Current().Clock().FrameCount()) {}

bool ClipRun::Advance(const Shared<ClipRun>& playing, double& seconds) {
  // Keeps the run alive while a pose or an event puts another in its place.
  const Shared<ClipRun> run = playing;
  while (run && run == playing) {
    const Clip& clip = *run->clip_;
    const auto& events = run->bound_.Events();
    const bool has_event = run->next_event_ < events.size();
    // With speed 2, length 2 and an event at 1, 0.7 seconds from the start first reach the event
    // after 0.5. The other 0.2 then move the clip to 1.4. An event before the current time is due
    // at once and does not turn time back.
    const double stop = has_event ? std::max<double>(events[run->next_event_].first, run->time_) : clip.length;
    const double way = (stop - run->time_) / clip.speed;
    // A microsecond of grace, or frames that add up to the length would fall short of it by their last bits.
    const bool arrives = way <= seconds + 1e-6;
    run->time_ = arrives ? stop : run->time_ + seconds * clip.speed;
    seconds = std::max(seconds - way, 0.0);
    run->bound_.Pose(run->time_);
    if (!arrives || run != playing) return false;
    if (!has_event) return true;
    // The index moves on before the call, so an event that throws is not called again.
    events[run->next_event_++].second();
  }
  return false;
}

bool ClipRun::Restart() {
  // Going round without taking time would never use up the seconds of a frame.
  if (clip_->IsPose()) return false;
  time_ = 0;
  next_event_ = 0;
  return true;
}

}  // namespace OrvikGames::Tamsic
