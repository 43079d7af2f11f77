/*
 * Shows the common head of an event's boards and passes clicks back to the model. OnStart wires
 * the buttons once; OnModelChanged writes title, time, tabs and clan prompts from the current
 * model. A tab click changes nothing here directly: it calls the model's callback, and the display
 * follows when the model is delivered again.
 */
#include "board_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_countdown.h"

namespace OrvikGames::Tamsic {

void BoardViewModel::Describe(Fields<BoardViewModel>& fields) {
  using View = BoardViewModel;
  fields("title", &View::title_)("timeText", &View::time_text_)("countdown", &View::countdown_);
  fields("tabsContainer", &View::tabs_container_);
  fields("playerLeaderboardTab", &View::player_leaderboard_tab_)("clanLeaderboardTab", &View::clan_leaderboard_tab_);
  fields("playerLeaderboardSelected", &View::player_leaderboard_selected_);
  fields("clanLeaderboardSelected", &View::clan_leaderboard_selected_);
  fields("joinClanHint", &View::join_clan_hint_)("joinClanButton", &View::join_clan_button_);
  fields("joinedClanLatePrompt", &View::joined_clan_late_prompt_);
}

void BoardViewModel::OnStart() {
  const auto choose = [this](LeaderboardScreenTab tab) {
    return [this, tab] {
      // The model is looked up at the time of the click, as there may be none or another one by
      // then.
      if (const Shared<BoardModel> model = Model()) model->on_tab_clicked(tab);
    };
  };
  player_leaderboard_tab_->Clicked().Subscribe(choose(LeaderboardScreenTab::Player)).AddTo(Lifetime());
  clan_leaderboard_tab_->Clicked().Subscribe(choose(LeaderboardScreenTab::Clan)).AddTo(Lifetime());
  Forward(join_clan_button_->Clicked(), &BoardModel::on_join_clan_clicked);
}

void BoardViewModel::OnModelChanged() {
  const BoardModel& board = *Model();
  title_->SetLocalisedText(board.title);
  ShowTime();

  const bool shows_clans = board.current_tab == LeaderboardScreenTab::Clan;
  tabs_container_->SetActive(board.has_clan_tab);
  player_leaderboard_selected_->SetActive(!shows_clans);
  clan_leaderboard_selected_->SetActive(shows_clans);
  // Both prompts belong to the clan tab; on the player tab they stay hidden whatever the model
  // says.
  join_clan_hint_->SetActive(shows_clans && board.show_join_clan_prompt);
  joined_clan_late_prompt_->SetActive(shows_clans && board.show_joined_clan_late_prompt);
}

void BoardViewModel::ShowTime() {
  const Instant now = clock_->Now();
  // With a start of 10:00 and an end of 12:00, 11:00 counts down to 12:00, and 12:00 itself is
  // already over. At exactly 10:00 the event has not yet begun.
  const bool has_begun = Model()->start_time < now, is_over = Model()->end_time <= now;
  time_text_->SetLocalisedText(is_over ? "EVENT_IS_OVER" : has_begun ? "ENDS_IN_COUNTDOWN" : "STARTS_IN_COUNTDOWN");
  countdown_->Object().SetActive(!is_over);
  countdown_->SetDeadline(has_begun ? Model()->end_time : Model()->start_time);
}

}  // namespace OrvikGames::Tamsic
