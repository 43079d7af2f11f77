#include "engine/animation/animation.h"

#include <algorithm>
#include <stdexcept>

#include "engine/loop/main_loop.h"
#include "engine/records/name_matching.h"
#include "engine/scene/adjustable.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// A clip with what it moves and calls on one object. What cannot be found is reported and left out.
class BoundClip {
 public:
  template <class Report>
  BoundClip(const Clip& clip, SceneObject& object, Report report) {
    const auto bind = [&](auto step) {
      try {
        step();
      } catch (const std::invalid_argument& error) {
        report(Format("{0}: {1}", clip.name, error.what()));
      }
    };
    for (const Clip::Track& track : clip.tracks) bind([&] { BindTrack(track, object); });
    for (const Clip::Cue& cue : clip.events) {
      bind([&] { events_.push_back({cue.time, WiredCall::Find(object, cue.call, cue.argument)}); });
    }
  }
  BoundClip(const Clip& clip, const Component& player)
      : BoundClip(clip, player.Object(), [&](const std::string& mistake) { Log::Error(mistake, &player); }) {}

  void Pose(double time) const {
    for (const auto& [target, keys] : tracks_) target.Set(keys->At(static_cast<float>(time)));
  }
  const std::vector<std::pair<float, WiredCall>>& Events() const { return events_; }

 private:
  void BindTrack(const Clip::Track& track, SceneObject& object) {
    SceneObject* const moved = track.object.empty() ? &object : object.Find(track.object);
    if (!moved) throw std::invalid_argument(UnknownName("object", track.object, object.NamesBelow()));
    const Adjustable target(*moved, track.field);
    target.Check(track.keys.At(0));
    tracks_.emplace_back(target, &track.keys);
  }

  std::vector<std::pair<Adjustable, const Keys*>> tracks_;
  std::vector<std::pair<float, WiredCall>> events_;
};

}  // namespace

// One clip under way.
class Animation::Run {
 public:
  Run(Shared<const Clip> played, const Animation& player)
      : clip(std::move(played)), bound(*clip, player), first_frame(MainLoop::Current().Clock().FrameCount()) {}

  const Shared<const Clip> clip;
  const BoundClip bound;
  const std::uint64_t first_frame;
  double time = 0;
  std::size_t next_event = 0;
};

void Animation::Describe(Fields<Animation>& fields) {
  fields("clip", &Animation::default_clip_)("clips", &Animation::clips_);
  fields("playOnShow", &Animation::plays_on_show_)("speed", &Animation::speed_);
}

void Animation::Declare(ComponentRules& rules) {
  rules.OnlyOne<Animation>();
  rules.Operation("Play", &Animation::Play).Operation("Queue", &Animation::Queue).Operation("Stop", &Animation::Stop);
}

Shared<const Clip> Animation::FindClip(std::string_view name) const {
  const std::string ending = Format("/{0}", name);
  const auto is_named = [&](const auto& clip) { return clip && (clip->name == name || clip->name.ends_with(ending)); };
  if (name.empty() || is_named(default_clip_)) return default_clip_;
  const auto clip = std::ranges::find_if(clips_, is_named);
  return clip == clips_.end() ? nullptr : *clip;
}

Shared<const Clip> Animation::Require(std::string_view name) const {
  auto clip = FindClip(name);
  if (!clip && !IsGone()) Log::Error(Format("There is no clip '{0}'.", name), this);
  return clip;
}

void Animation::Play(std::string_view name) {
  PlayClip(Require(name));
}

void Animation::PlayClip(Shared<const Clip> clip) {
  if (!clip) return;
  Stop();
  QueueClip(std::move(clip));
}

void Animation::Queue(std::string_view name) {
  QueueClip(Require(name));
}

void Animation::QueueClip(Shared<const Clip> clip) {
  if (!clip || IsGone()) return;
  queue_.push_back(std::move(clip));
  BeginNext();
}

void Animation::Stop() {
  queue_.clear();
  run_.reset();
}

bool Animation::HasClipToFinish() const {
  return IsActiveAndEnabled() && !std::ranges::all_of(queue_, &Clip::loop);
}

void Animation::Sample(const Clip& clip, float time) {
  if (!IsGone()) BoundClip(clip, *this).Pose(time);
}

void Animation::OnEnable() {
  if (plays_on_show_ && queue_.empty()) QueueClip(default_clip_);
  BeginNext();
}

void Animation::BeginNext() {
  if (run_ || queue_.empty() || !IsActiveAndEnabled()) return;
  if (!std::exchange(is_listed_, true)) animations_->playing_.push_back(this);
  const auto run = run_ = std::make_shared<Run>(queue_.front(), *this);
  run->bound.Pose(0);
}

// Every pose and every event may stop the clip, start another one, or destroy the object: so each step ends by looking
// whether its run is still the present one.
void Animation::Advance(double seconds) {
  for (Shared<Run> run = run_; run && run == run_;) {
    const Clip& clip = *run->clip;
    const auto& events = run->bound.Events();
    const bool has_event = run->next_event < events.size();
    const double stop = has_event ? std::max<double>(events[run->next_event].first, run->time) : clip.length;
    const double way = (stop - run->time) / clip.speed;
    // A microsecond of grace, or frames that add up to the length would fall short of it by their last bits.
    const bool arrives = way <= seconds + 1e-6;
    run->time = arrives ? stop : run->time + seconds * clip.speed;
    seconds = std::max(seconds - way, 0.0);
    run->bound.Pose(run->time);
    if (!arrives || run != run_) return;
    if (has_event) {
      events[run->next_event++].second();
    } else if (clip.loop && queue_.size() == 1) {
      if (clip.length < 1e-3f) return;  // a pose that is held
      run->time = 0;
      run->next_event = 0;
    } else {
      queue_.erase(queue_.begin());
      run_.reset();
      BeginNext();
      const auto ended = std::exchange(run, run_);
      Log::Guard([&] { finished_(*ended->clip); });
    }
  }
}

void Animation::Verify(IMistakes& mistakes) const {
  const auto verify = [&](const Shared<const Clip>& clip) {
    if (clip) BoundClip(*clip, Object(), [&](const std::string& mistake) { mistakes.Add(mistake); });
  };
  verify(default_clip_);
  std::ranges::for_each(clips_, verify);
}

void Animation::ExpectEvent(IMistakes& mistakes, std::string_view name, std::string_view call) const {
  const auto clip = FindClip(name);
  if (!clip) {
    mistakes.Add(Format("'{0}' has no clip '{1}'.", Object().Name(), name));
  } else if (std::ranges::find(clip->events, call, &Clip::Cue::call) == clip->events.end()) {
    mistakes.Add(Format("The clip '{0}' never calls '{1}', which is waited for.", clip->name, call));
  }
}

Animations::Animations(MainLoop& loop) : loop_(loop), frames_(loop.On(FramePhase::Animation, [this] { Step(); })) {}

void Animations::Step() {
  const Clock& clock = loop_.Clock();
  for (std::size_t i = 0; i < playing_.size(); ++i) {
    Animation* const animation = playing_[i].Get();
    if (!animation || !animation->run_) continue;
    // The time of this frame had passed before a clip that began in it.
    const bool is_new = animation->run_->first_frame == clock.FrameCount();
    Log::Guard([&] { animation->Advance(is_new ? 0 : clock.FrameSeconds() * std::max(animation->speed_, 0.f)); });
  }
  std::erase_if(playing_, [](const Ref<Animation>& animation) {
    return !animation || !(animation->is_listed_ = animation->run_ != nullptr);
  });
}

}  // namespace OrvikGames::Tamsic
