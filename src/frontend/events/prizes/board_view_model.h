#pragma once

#include "foundation/views/view_model.h"

#include "board_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class LocalisedCountdown;
class LocalisedText;

// The upper part of the screens of an event's boards: what, until when, and whose.
class BoardViewModel final : public ViewModelOf<BoardModel> {
 public:
  static void Describe(Fields<BoardViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowTime();

  Need<const Clock> clock_{this};
  Ref<LocalisedText> title_, time_text_;
  Ref<LocalisedCountdown> countdown_;
  Ref<SceneObject> tabs_container_, player_leaderboard_selected_, clan_leaderboard_selected_;
  Ref<Button> player_leaderboard_tab_, clan_leaderboard_tab_, join_clan_button_;
  Ref<SceneObject> join_clan_hint_, joined_clan_late_prompt_;
};

}  // namespace OrvikGames::Tamsic
