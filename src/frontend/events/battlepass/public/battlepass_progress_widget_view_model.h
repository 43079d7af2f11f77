#pragma once

#include <vector>

#include "engine/geometry/colour.h"
#include "foundation/views/view_model.h"
#include "frontend/events/battlepass/battlepass_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class EventTrigger;
class LocalisedText;
class LocalisedTimestamp;
class ProgressBar;

// How far the player is in the battle pass, and the way there: content/events/battlepass/widget.xml.
class BattlepassProgressWidgetViewModel final : public ViewModelOf<BattlepassProgressWidgetModel> {
 public:
  static void Describe(Fields<BattlepassProgressWidgetViewModel>& fields);

  // The tier to show. While points fly in, that may be the next one already.
  const LevelDisplayInfo& GetLevelDisplayInfo() const;
  int GetCurrentProgressToDisplay() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowProgress();
  void ShowRewards();
  void ShowTimes();
  void ShowLock();
  void DrawAgainAt(Instant moment);

  Need<const Clock> clock_{this};

  Ref<ProgressBar> progress_bar_;
  Ref<LocalisedText> level_progress_text_, current_progress_text_, battlepass_title_;
  Ref<Button> entry_button_;
  Ref<SceneObject> battlepass_title_container_;
  Ref<SceneObject> default_main_panel_, claimable_main_panel_, call_to_action_;
  Ref<LocalisedText> call_to_action_text_;
  // Before the pass, while it runs, and after it.
  Ref<SceneObject> starting_container_, default_container_, ended_container_;
  Ref<LocalisedText> ended_text_;
  Ref<SceneObject> ends_in_container_;
  Ref<LocalisedTimestamp> ends_in_timer_, starts_in_timer_;
  // While the player's rank is too low.
  std::vector<Ref<SceneObject>> ftue_fade_graphics_;
  Colour ftue_fade_color_;
  Ref<SceneObject> ftue_lock_;
  Ref<LocalisedText> ftue_lock_text_;
  Ref<EventTrigger> ftue_tooltip_trigger_;

  SubscriptionSlot next_drawing_;
};

}  // namespace OrvikGames::Tamsic
