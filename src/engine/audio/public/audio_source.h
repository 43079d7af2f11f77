#pragma once

#include <string>
#include <utility>

#include "engine/scene/component.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class AudioMixer;
class Sound;

// Plays sounds, while it is enabled. What is set meanwhile is heard from the end of the frame.
class AudioSource final : public Component {
 public:
  static void Describe(Fields<AudioSource>& fields);
  static void Declare(ComponentRules& rules);

  const Shared<const Sound>& GetClip() const { return clip_; }
  // For the next Play().
  void SetClip(Shared<const Sound> clip) { clip_ = std::move(clip); }
  float Volume() const { return volume_; }
  void SetVolume(float volume) { volume_ = volume; }
  // 2 is twice as fast, and an octave higher.
  float Pitch() const { return pitch_; }
  void SetPitch(float pitch) { pitch_ = pitch; }
  bool Loops() const { return loops_; }
  void SetLoops(bool loops) { loops_ = loops; }
  const std::string& Group() const { return group_; }
  void SetGroup(std::string group) { group_ = std::move(group); }

  // Its clip, from the start.
  void Play() { PlayDelayed({}); }
  void PlayDelayed(Duration delay);
  // Once, beside whatever else it plays. The volume is a share of its own.
  void PlayOneShot(Shared<const Sound> sound, float volume = 1);
  void Stop();
  // Also while it waits for its delay.
  bool IsPlaying() const;
  // For the delay of its clip to pass.
  bool IsWaiting() const;

 private:
  void OnDisable() override { Stop(); }
  void OnDestroy() override { Stop(); }

  Need<AudioMixer> mixer_{this};
  Shared<const Sound> clip_;
  float volume_ = 1, pitch_ = 1;
  bool loops_ = false;
  std::string group_;
};

// The ears of a scene: while all that it has are switched off, its sources play on unheard. A scene without any is
// always heard.
class AudioListener final : public Component {
 private:
  void OnInitialise() override;

  Need<AudioMixer> mixer_{this};
};

}  // namespace OrvikGames::Tamsic
