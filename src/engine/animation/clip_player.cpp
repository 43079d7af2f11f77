/*
 * Lets players put clips onto their objects, and moves the busy ones on in each frame. Begin()
 * makes the run and shows its first pose, JoinFrames() lists the player, and Step() advances it
 * until it has nothing more to do.
 */
#include "engine/animation/clip_player.h"

#include "engine/loop/main_loop.h"
#include "engine/scene/scene_object.h"

#include "clip_run.h"

namespace OrvikGames::Tamsic {

void ClipPlayer::Sample(const Clip& clip, float time) {
  if (!IsGone()) BoundClip(clip, *this).Pose(time);
}

void ClipPlayer::Begin(Shared<const Clip> clip) {
  // The local share keeps the run alive if setting the pose replaces `run_`.
  const auto run = run_ = std::make_shared<ClipRun>(std::move(clip), *this);
  run->Pose();
}

void ClipPlayer::JoinFrames() {
  if (!std::exchange(is_listed_, true)) animations_->players_.push_back(this);
}

void ClipPlayer::VerifyClip(const Shared<const Clip>& clip, IMistakes& mistakes) const {
  if (clip) BoundClip(*clip, Object(), [&](const std::string& mistake) { mistakes.Add(mistake); });
}

Animations::Animations(MainLoop& loop) : loop_(loop), frames_(loop.On(FramePhase::Animation, [this] { Step(); })) {}

void Animations::Step() {
  const Clock& clock = loop_.Clock();
  // Goes by index because Advance() may list more players, and push_back would invalidate
  // iterators. Nothing is removed until the loop is done.
  for (std::size_t i = 0; i < players_.size(); ++i) {
    ClipPlayer* const player = players_[i].Get();
    if (!player || !player->HasMoreToDo()) continue;
    // It stays listed, and its clip stands still until it is in sight.
    if (player->IsEndless() && player->Object().LiesOutOfSight()) continue;
    // The time of this frame had passed before a clip that began in it.
    const bool is_new = player->run_ && player->run_->FirstFrame() == clock.FrameCount();
    Log::Guard([&] { player->Advance(is_new ? 0 : clock.FrameSeconds()); });
  }
  // Clears the flag along with the entry, so that JoinFrames() can list the player again.
  std::erase_if(players_,
                [](const Ref<ClipPlayer>& player) { return !player || !(player->is_listed_ = player->HasMoreToDo()); });
}

}  // namespace OrvikGames::Tamsic
