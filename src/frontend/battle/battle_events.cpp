/*
 * Runs the banners and sounds that announce events of the battle. Most handlers build a model,
 * show it on a banner and wait until the banner reports its end or stops playing. Strikes, the
 * opponent's reminder and the hiding of a boost run in routines of their own, whose handles are
 * kept so that a later event can stop them. Many announcements concern only the enemy, so Begin
 * must have set the team indices first.
 */
#include "battle_events.h"

#include "engine/scene/links.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/config/i_config_service.h"
#include "frontend/battle/sequences/banners.h"
#include "frontend/battle/sequences/end_of_turn_boost_view_model.h"
#include "frontend/battle/sequences/move_selected_view_model.h"

#include "battle_configuration.h"

namespace OrvikGames::Tamsic {
namespace {

// Until it has been read, or has gone for whatever reason.
template <class Banner, class Model>
Routine Play(Ref<Banner> banner, Shared<Model> model) {
  bool is_finished = false;
  // Listens before the model is set, so an early end is not missed. Declared after the flag, it is
  // also destroyed before it.
  const Subscription listening = model->on_sequence_finished.Add([&is_finished] { is_finished = true; });
  banner->SetModel(model);
  banner->Object().SetActive(true);
  // The second condition covers a banner that goes without reporting its end, which would
  // otherwise be waited for without limit.
  co_await Until([&] { return is_finished || !banner->IsPlaying(); });
}

template <class Banner, class Model>
Routine PlayAndHide(Ref<Banner> banner, Shared<Model> model) {
  co_await Play(banner, model);
  banner->Object().SetActive(false);
}

}  // namespace

void BattleEvents::Describe(Fields<BattleEvents>& fields) {
  using Self = BattleEvents;
  fields("yourTurnViewModel", &Self::your_turn_view_model_);
  fields("opponentsTurnViewModel", &Self::opponents_turn_view_model_);
  fields("moveSelectedViewModel", &Self::move_selected_view_model_);
  fields("teamSurrenderedViewModel", &Self::team_surrendered_view_model_);
  fields("teamDeployingViewModel", &Self::team_deploying_view_model_);
  fields("moveTimeoutViewModel", &Self::move_timeout_view_model_);
  fields("endOfTurnBoostViewModel", &Self::end_of_turn_boost_view_model_);
  fields("endOfTurnBoostBannerLifetime", &Self::end_of_turn_boost_banner_lifetime_);
}

void BattleEvents::OnEnable() {
  const auto follow = [this](const BattleConfiguration& news) {
    opponents_turn_time_seconds_ = news.opponents_turn_time_seconds;
  };
  // The subscription lasts as long as the component is enabled. A changed time applies from the
  // next reminder that starts its wait.
  config_->GetConfig<BattleConfiguration>("/battle").Subscribe(follow).AddTo(EnablePeriod());
}

void BattleEvents::Begin(int player_team_index, int enemy_team_index) {
  player_team_index_ = player_team_index;
  enemy_team_index_ = enemy_team_index;
}

// --- Turns

Routine BattleEvents::TriggerYourTurnBanner(Shared<const BattleState> state, int team_index) {
  const TeamData* const team = FindTeamData(*state, team_index);
  const bool is_player = team_index == player_team_index_;
  // The player's own turn is announced in any case, that of another team only if its data asks for
  // it.
  if (team && (is_player || team->show_turn_banner)) {
    const auto model = std::make_shared<YourTurnModel>(*team, is_player);
    co_await PlayAndHide(your_turn_view_model_, model);
  }
  // A negative time turns the reminder off; 0 shows it without a delay.
  if (team_index != enemy_team_index_ || opponents_turn_time_seconds_ < 0) co_return;
  EndOpponentsTurn();
  // The earlier reminder must be gone before a new one starts, as both use the same banner.
  co_await opponents_turn_;
  opponents_turn_ = Routines().Start(TriggerOpponentsTurnBanner());
}

Routine BattleEvents::TriggerOpponentsTurnBanner() {
  co_await WaitFor(FromSeconds(opponents_turn_time_seconds_), ClockKind::Game);
  const auto model = std::make_shared<OpponentsTurnModel>();
  co_await PlayAndHide(opponents_turn_view_model_, model);
}

void BattleEvents::EndOpponentsTurn() {
  // A reminder on show is dismissed, so its routine can run to the end and hide the banner.
  // Stopping that routine instead would skip the hiding. One that still waits for its time is
  // stopped and does not appear.
  if (opponents_turn_view_model_->Object().IsActive()) {
    opponents_turn_view_model_->Dismiss();
  } else {
    opponents_turn_.Stop();
  }
}

// --- What the opponent does

Routine BattleEvents::HandleMoveSelected(Shared<const BattleState> state) {
  const MoveSelected& move = *state->move_selected;
  if (move.team != enemy_team_index_) co_return;
  EndOpponentsTurn();
  // Lets the reminder leave the screen before the chosen move is shown.
  co_await opponents_turn_;
  if (!move_selected_view_model_) co_return;
  audio_->TriggerEvent("battle_notification");
  const TeamData* const team = FindTeamData(*state, move.team);
  const std::string name = team ? team->name : "";
  co_await move_selected_view_model_->PerformVisualisation(move.attack, name);
}

Routine BattleEvents::HandleTeamSurrender(Shared<const BattleState> state) {
  // The reminder ends whichever team gives up, but only the enemy's surrender has a banner.
  EndOpponentsTurn();
  const int team_index = state->team_surrendered->team;
  const TeamData* const team = FindTeamData(*state, team_index);
  if (!team || team_index != enemy_team_index_) co_return;
  const auto model = std::make_shared<TeamSurrenderedModel>(*team);
  co_await PlayAndHide(team_surrendered_view_model_, model);
}

Routine BattleEvents::HandleTeamDeploying(Shared<const BattleState> state, int team_index) {
  const TeamData* const team = team_index == enemy_team_index_ ? FindTeamData(*state, team_index) : nullptr;
  const bool is_shown = team && team->show_deploying_banner;
  // Nothing to show and nothing to put away. If the banner is still up, it goes on with a model
  // without a team, which plays its way out.
  if (!is_shown && !team_deploying_view_model_->Object().IsActive()) co_return;
  const auto model = std::make_shared<TeamDeployingModel>(is_shown ? team : nullptr);
  co_await Play(team_deploying_view_model_, model);
  // Play leaves the banner active, so it stays while the enemy deploys and is hidden only after
  // the model without a team.
  team_deploying_view_model_->Object().SetActive(is_shown);
}

void BattleEvents::HandleTeamStrike(const BattleState& state, int team_index) {
  EndOpponentsTurn();
  // The banner of an earlier strike may still be running, and its routine would hide the new one.
  strike_.Stop();
  const TeamData* const team = FindTeamData(state, team_index);
  if (!team) return;
  const auto model = std::make_shared<MoveTimeoutModel>(*team, team_index == player_team_index_);
  strike_ = Routines().Start(PlayAndHide(move_timeout_view_model_, model));
}

// --- The end of a round

Routine BattleEvents::HandleEndOfTurnBoost(MultiplierChanges boosts, Ref<TeamPanelViewModel> panel) {
  if (!end_of_turn_boost_view_model_ || !panel) co_return;
  // Otherwise the hiding left over from the last boost could switch off this one halfway through.
  boost_end_.Stop();
  end_of_turn_boost_view_model_->Object().SetActive(true);
  co_await end_of_turn_boost_view_model_->PerformVisualisation(boosts, panel);
  boost_end_ = Routines().Start(HideBoost());
}

// The battle goes on meanwhile.
Routine BattleEvents::HideBoost() {
  co_await WaitFor(FromSeconds(end_of_turn_boost_banner_lifetime_), ClockKind::Game);
  end_of_turn_boost_view_model_->Object().SetActive(false);
}

}  // namespace OrvikGames::Tamsic
