#pragma once

#include <vector>

#include "engine/animation/clip.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Animations;
class ClipRun;
class MainLoop;

// What moves its object by clips, in game time.
class ClipPlayer : public Component {
 public:
  // Puts the pose of a moment onto the object at once, without playing and without events.
  void Sample(const Clip& clip, float time);

 protected:
  // From its start; the first pose is there at once.
  void Begin(Shared<const Clip> clip);
  // From the next frame on, for as long as it has something to do.
  void JoinFrames();
  void VerifyClip(const Shared<const Clip>& clip, IMistakes& mistakes) const;

  // Of the clip that it has begun last, until it is stopped.
  Shared<ClipRun> run_;

 private:
  friend Animations;

  virtual void Advance(double seconds) = 0;
  virtual bool HasMoreToDo() const = 0;
  // Whether it only repeats itself, and nobody waits for anything that comes of it.
  virtual bool IsEndless() const { return false; }

  Need<Animations> animations_{this};
  bool is_listed_ = false;
};

// Moves on all that plays, once in each frame.
class Animations final {
 public:
  explicit Animations(MainLoop& loop);

 private:
  friend ClipPlayer;

  void Step();

  MainLoop& loop_;
  std::vector<Ref<ClipPlayer>> players_;
  Subscription frames_;
};

}  // namespace OrvikGames::Tamsic
