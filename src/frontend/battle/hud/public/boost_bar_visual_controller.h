#pragma once

#include "engine/geometry/colour.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;
class IAudioService;
class Image;
class LocalisedText;
class ParticleSystem;

// How strong one of a team's attacks is. What goes beyond the usual 1 fills the bar from its middle to the right, and
// what is missing from there to the left.
class BoostBarVisualController final : public Component {
 public:
  static void Describe(Fields<BoostBarVisualController>& fields);

  // What a multiplier adds or takes away, in percent: 25 for 1.25. A server can send anything, and what is no
  // multiplier changes nothing.
  static int PercentOf(float multiplier);

  // Ends when the bar is there, or at once if nobody is to wait. One that is hidden jumps.
  RoutineHandle SetFillValue(float value, bool wait_for_anim, bool instant = false);
  // Where it is, or where it is going.
  float GetTargetFillValue() const { return target_value_; }
  // Flashes in the colour of a change for the better or the worse.
  void TriggerHighlight(bool is_buff);

 private:
  void OnStart() override { Pose(target_value_); }
  void OnDisable() override;

  Routine AnimateProgress(float seconds);
  Routine ActiveHighlight(Colour colour);
  void ShowPercent(int percent);
  void Pose(float value);
  void Burst();

  Need<const Clock> clock_{this};
  Need<IAudioService> audio_service_{this};

  Ref<Image> raised_image_, lowered_image_, active_highlight_;
  Ref<LocalisedText> value_text_;
  Ref<ParticleSystem> min_vfx_, max_vfx_;
  int vfx_emit_count_ = 100;
  float min_value_ = 0.5f, max_value_ = 2;
  // Of the value, in a second; but no change takes longer than that.
  float fill_speed_ = 0.5f, max_anim_time_ = 1;
  // How long it holds whoever waits, if nothing changes.
  float wait_time_ = 0.8f;
  float delay_active_highlight_ = 0.5f, highlight_time_ = 1;
  Colour buff_highlight_colour_ = {0, 1, 0, 0.75f}, nerf_highlight_colour_ = {1, 0, 0, 0.75f};

  float current_value_ = 1, target_value_ = 1;
  RoutineHandle update_routine_, highlight_routine_;
};

}  // namespace OrvikGames::Tamsic
