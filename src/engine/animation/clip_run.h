#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/scene/adjustable.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

// A clip with what it moves and calls on one object. What cannot be found is reported and left out.
class BoundClip final {
 public:
  BoundClip(const Clip& clip, SceneObject& object, const std::function<void(const std::string& mistake)>& report);
  // Mistakes go to the log.
  BoundClip(const Clip& clip, const Component& player);

  void Pose(double time) const;
  const std::vector<std::pair<float, WiredCall>>& Events() const { return events_; }

 private:
  void BindTrack(const Clip::Track& track, SceneObject& object);

  std::vector<std::pair<Adjustable, const Keys*>> tracks_;
  std::vector<std::pair<float, WiredCall>> events_;
};

// One clip under way.
class ClipRun final {
 public:
  ClipRun(Shared<const Clip> clip, const Component& player);

  // Moves on what plays, but not beyond its end, and takes the time that this needs off `seconds`. Returns whether it
  // has come to its end. Every pose and every event may put something else in its place, or nothing, or destroy the
  // player; then it has not.
  static bool Advance(const Shared<ClipRun>& playing, double& seconds);

  const Shared<const Clip>& GetClip() const { return clip_; }
  std::uint64_t FirstFrame() const { return first_frame_; }
  bool IsOver() const { return time_ >= clip_->length && next_event_ == bound_.Events().size(); }
  void Pose() const { bound_.Pose(time_); }
  // Not if the clip has no length: it is a pose, which is held.
  bool Restart();

 private:
  const Shared<const Clip> clip_;
  const BoundClip bound_;
  const std::uint64_t first_frame_;
  double time_ = 0;
  std::size_t next_event_ = 0;
};

}  // namespace OrvikGames::Tamsic
