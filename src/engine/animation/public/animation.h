#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/clip_player.h"
#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

// Plays clips on its object, one after the other. What it is asked to play while it is hidden starts when
// it is shown; hiding ends what plays.
class Animation final : public ClipPlayer {
 public:
  static void Describe(Fields<Animation>& fields);
  static void Declare(ComponentRules& rules);

  const Shared<const Clip>& DefaultClip() const { return default_clip_; }
  // Among its own clips, by the whole name or its end: "deal" finds "clips/deal". No name is the default clip.
  Shared<const Clip> FindClip(std::string_view name) const;

  // In place of all that plays or waits; the first pose is there at once. An unknown name is logged.
  void Play(std::string_view name = {});
  void PlayClip(Shared<const Clip> clip);
  // After all that plays or waits. A looping clip makes way at the end of its round.
  void Queue(std::string_view name);
  void QueueClip(Shared<const Clip> clip);
  // The pose stays as it is.
  void Stop();
  bool IsPlaying() const { return !queue_.empty(); }
  // Whether a clip that does not loop plays or waits its turn; never while this is hidden.
  bool HasClipToFinish() const;
  // Hears of each clip that has played to its end.
  Delegate<const Clip&>& OnFinished() { return finished_; }

  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

  // For the Verify() of a view that waits for an event, and would wait for ever if the clip lacked it.
  void ExpectEvent(IMistakes& mistakes, std::string_view clip, std::string_view call) const;

 private:
  void OnEnable() override;
  void OnDisable() override { Stop(); }
  void Verify(IMistakes& mistakes) const override;

  Shared<const Clip> Require(std::string_view name) const;
  void BeginNext();
  void Advance(double seconds) override;
  bool HasMoreToDo() const override { return run_ != nullptr; }
  bool IsEndless() const override;

  Shared<const Clip> default_clip_;
  std::vector<Shared<const Clip>> clips_;
  bool plays_on_show_ = false;
  float speed_ = 1;

  std::vector<Shared<const Clip>> queue_;
  Delegate<const Clip&> finished_;
};

}  // namespace OrvikGames::Tamsic
