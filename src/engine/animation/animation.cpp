/*
 * Plays clips from a queue whose front is the one that runs. Play empties the queue before adding
 * its clip, while Queue lets the earlier ones finish. BeginNext starts the front once nothing runs
 * and the component is active, so clips queued while it is disabled wait for OnEnable. Advance
 * removes a finished clip, begins the next and then reports the finished one.
 */
#include "engine/animation/animation.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

#include "clip_run.h"

namespace OrvikGames::Tamsic {

void Animation::Describe(Fields<Animation>& fields) {
  fields("clip", &Animation::default_clip_)("clips", &Animation::clips_);
  fields("playOnShow", &Animation::plays_on_show_)("speed", &Animation::speed_);
}

void Animation::Declare(ComponentRules& rules) {
  rules.OnlyOne<Animation>();
  rules.Operation("Play", &Animation::Play).Operation("Queue", &Animation::Queue).Operation("Stop", &Animation::Stop);
}

// An empty name means the default clip, which also goes before the list on a match. "Jump" finds
// "Hero/Jump" but not "HighJump", because of the slash.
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
  // One queued clip that doesn't loop is enough; an empty queue has nothing to finish.
  return IsActiveAndEnabled() && !std::ranges::all_of(queue_, &Clip::loop);
}

void Animation::OnEnable() {
  if (plays_on_show_ && queue_.empty()) QueueClip(default_clip_);
  BeginNext();
}

void Animation::BeginNext() {
  if (run_ || queue_.empty() || !IsActiveAndEnabled()) return;
  JoinFrames();
  Begin(queue_.front());
}

void Animation::Advance(double seconds) {
  // A negative speed counts as 0, so clips stand still and never run backwards.
  seconds *= std::max(speed_, 0.f);
  while (ClipRun::Advance(run_, seconds)) {
    // Holds on to the clip, which finished_ needs after the queue and the run have let go of it.
    const Shared<const Clip> clip = run_->GetClip();
    // A loop repeats only while it is alone; with another clip waiting, it ends after its present
    // pass.
    if (clip->loop && queue_.size() == 1) {
      if (!run_->Restart()) return;
      continue;
    }
    queue_.erase(queue_.begin());
    run_.reset();
    BeginNext();
    // A handler of finished_ may call Play or Stop. If that replaces the run begun here, the loop
    // must not move the new one on within this frame.
    const auto next = run_;
    Log::Guard([&] { finished_(*clip); });
    if (run_ != next) return;
  }
}

bool Animation::IsEndless() const {
  return queue_.size() == 1 && queue_.front()->loop && queue_.front()->events.empty();
}

void Animation::Verify(IMistakes& mistakes) const {
  VerifyClip(default_clip_, mistakes);
  for (const Shared<const Clip>& clip : clips_) VerifyClip(clip, mistakes);
}

void Animation::ExpectEvent(IMistakes& mistakes, std::string_view name, std::string_view call) const {
  const auto clip = FindClip(name);
  if (!clip) {
    mistakes.Add(Format("'{0}' has no clip '{1}'.", Object().Name(), name));
  } else if (std::ranges::find(clip->events, call, &Clip::Cue::call) == clip->events.end()) {
    mistakes.Add(Format("The clip '{0}' never calls '{1}', which is waited for.", clip->name, call));
  }
}

}  // namespace OrvikGames::Tamsic
