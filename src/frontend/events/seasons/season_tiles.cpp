/*
 * Builds the models of the ranked and the Tamsic season tile and carries out what their buttons
 * ask for. Each tile follows its feature switch and then the pair of current and next event. For
 * each pair, save data, ranks, the state by the clock and the loading flag are combined, and a
 * change in one of them makes a new model. The callbacks in a model hold the event, save and state
 * it was made from.
 */
#include "frontend/events/seasons/season_tiles.h"

#include "api/records/card_data.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/state/event_term.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/navigation/war_button.h"
#include "game/state/game_state_repository.h"

#include "season_ladders.h"
#include "season_progress.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LiveEvent::State;

// Finished and Ended are checked before season_played, or a player who took part would still be
// offered "WAR" after the end.
WarButtonModel WarButtonFor(const SeasonSummaryModel& model) {
  if (!model.seasons_unlocked) return {};
  if (model.state == Finished) return {WarButtonType::Orange, "DISMISS"};
  if (model.state == Ended) return {WarButtonType::Orange, "CAMPAIGN_CLAIM"};
  if (model.season_played) return {WarButtonType::Red, "WAR"};
  return model.state == InProgress ? WarButtonModel{WarButtonType::Orange, "CAMPAIGN_JOIN"} : WarButtonModel();
}

void ShowArena(const Season& season, int trophies, SeasonSummaryModel& model) {
  model.current_arena_index = ArenaIndexFor(season, trophies);
  // A negative index must not reach the lookup below. It stays in the model, where the tile reads
  // it as no arena.
  if (model.current_arena_index < 0) return;
  const SeasonArena& arena = season.arenas[model.current_arena_index];
  model.current_arena_title = arena.title;
  model.current_arena_description = arena.description;
}

void ShowSeason(const LiveEvent& event, const LiveEventSeasonSaveData& save, SeasonSummaryModel& model) {
  // The event must have a season, since it is read without a check.
  const Season& season = *event.season;
  model.has_season = true;
  model.season_start_date = event.active_start_time;
  model.season_expiry_date = event.end_time;
  model.is_tamsic = season.is_tamsic;
  model.hide_trophies = season.hide_trophies;
  model.hide_arena = season.hide_arena;
  model.trophy_count = save.total_trophy_count;
  model.has_rewards_to_claim = HasRewardsToClaim(season, save);
  ShowArena(season, save.total_trophy_count, model);
}

}  // namespace

// Joins both ranks in one value, so that RanksFor can hand them on as a single stream.
struct SeasonTiles::Ranks {
  int player = 0, unlock = 0;
};

Observable<Shared<SeasonSummaryModel>> SeasonTiles::CreateRankedSummaryModel() {
  return Follow("/liveEvents/seasons", state_->CurrentSeason(), state_->NextSeason());
}

Observable<Shared<SeasonSummaryModel>> SeasonTiles::CreateTamsicSummaryModel() {
  return Follow("/liveEvents/tamsicRanked", state_->CurrentTamsicSeason(), state_->NextTamsicSeason());
}

Observable<Shared<SeasonSummaryModel>> SeasonTiles::Follow(std::string_view switch_path,
                                                           const Observable<Event>& current,
                                                           const Observable<Event>& next) {
  // A pair of shared pointers is equal if both objects are the same. LiveEventState keeps the
  // objects of unchanged events, so Distinct stops a renewed but equal list from starting
  // everything anew.
  const auto both = [](const Event& now, const Event& later) { return std::pair(now, later); };
  const auto create = [this](const std::pair<Event, Event>& events) {
    return CreateSeasonSummaryModel(events.first, events.second);
  };
  const auto follow = [=](bool is_enabled) {
    // Switched off, the tile gets a null model and not silence, so its listener learns of it, and
    // SwitchMap lets go of the events.
    return is_enabled ? CombineLatest(current, next, both) | Distinct() | SwitchMap(create)
                      : Return<Shared<SeasonSummaryModel>>(nullptr);
  };
  return config_->GetConfig<FeatureConfiguration>(switch_path) | Map(&FeatureConfiguration::is_enabled) | Distinct() |
         SwitchMap(follow);
}

Observable<Shared<SeasonSummaryModel>> SeasonTiles::CreateSeasonSummaryModel(const Event& event, const Event& next) {
  const auto make = [=, this](const SaveData& save, const Ranks& ranks, LiveEvent::State state, bool is_loading) {
    const auto model = std::make_shared<SeasonSummaryModel>();
    // Having save data for the event is what counts as having played.
    model->season_played = save != nullptr;
    model->unlock_rank = ranks.unlock;
    // An equal rank is enough: an unlock rank of 4 opens the seasons at rank 4.
    model->seasons_unlocked = ranks.player >= ranks.unlock;
    model->state = state;
    model->loading = is_loading;
    if (event) {
      // A player without save data gets an empty one, so the season is shown to him by the same
      // path.
      ShowSeason(*event, save ? *save : LiveEventSeasonSaveData(), *model);
      SetCallbacks(event, next, save, *model);
    }
    // Reads the state, the rank check and season_played, so these must be set before.
    model->war_button = std::make_shared<WarButtonModel>(WarButtonFor(*model));
    return model;
  };
  // The first model has to wait until each of the four sources has given a value. Without an event
  // the state stays ComingSoon.
  return CombineLatest(state_->GetSeasonSaveData(event ? event->id : ""), RanksFor(event),
                       event ? EventTerm(*event).FollowState(*clock_) : Return(ComingSoon),
                       state_->GetIsLoadingObservable(), make);
}

Observable<SeasonTiles::Ranks> SeasonTiles::RanksFor(const Event& event) const {
  const bool is_ranked = event && !event->season->is_tamsic;
  const auto unlock_rank = [is_ranked](const Shared<const CardData>& cards) {
    return is_ranked ? cards->consts.seasons_unlock_rank : cards->consts.tamsic_unlock_rank;
  };
  // Distinct keeps new card data with the same unlock rank from causing another model.
  return CombineLatest(state_->GetRank(), repository_->CardData() | Map(unlock_rank) | Distinct(),
                       [](int player, int unlock) {
                         return Ranks{player, unlock};
                       });
}

void SeasonTiles::SetCallbacks(const Event& event, const Event& next, const SaveData& save, SeasonSummaryModel& model) {
  // Event and save are captured as shared pointers by value, so they live at least as long as the
  // callback.
  model.on_season_trophy_clicked = [=, this] {
    arenas_->OpenTrophyCountScreen(event->season, save ? *save : LiveEventSeasonSaveData());
  };
  // Copies the state, so the model must have received it before its callbacks are set.
  model.on_season_war_clicked = [=, this, state = model.state] { GoToWar(event, state, save != nullptr); };
  // The screen opens at once with the event at hand, and what is fetched afterwards can still
  // reach it, since it follows its event.
  model.on_season_clicked = [=, this] {
    ladders_->ShowSeasonScreen(event, next);
    state_->UpdateLeaderboards();
    state_->UpdateLiveEvents();
  };
}

// By what the tile has shown last, and not by the clock: whoever presses "Claim" must not throw his prizes away.
void SeasonTiles::GoToWar(const Event& event, LiveEvent::State state, bool is_played) {
  switch (state) {
    case ComingSoon:
      return;
    case Finished:
      // The cast drops the returned observable, as nothing here waits for the answer.
      return void(requests_->DismissLiveEvent(event->id));
    case Ended:
      return void(requests_->ClaimPrize(event->id));
    case InProgress:
      // The first press enters the season. Once there are save data, the same button leads to the
      // deck summary.
      if (is_played) return deck_edit_->ShowDeckSummary({.live_event = event});
      requests_->EnterLiveEvent(event->id, std::nullopt);
  }
}

}  // namespace OrvikGames::Tamsic
