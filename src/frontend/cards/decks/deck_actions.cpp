/*
 * Takes a deck from the tap on deploy into a battle. Deploy shows the loading screen, saves the
 * deck, asks the API that fits the purpose for a match and hands the answer to StartBattle. A
 * failure or a cancel takes the loading screen away again. The running search, the last save and
 * the reports of cancelled searches are held in separate subscriptions, so that ending a search
 * leaves the other two alone.
 */
#include "deck_actions.h"

#include "api/i_live_events_api.h"
#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "battle/connection/i_battle_service.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_deck_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "deck_purpose.h"
#include "deck_state.h"

namespace OrvikGames::Tamsic {

void DeckActions::Deploy(const DeckPurpose& purpose) {
  // A second tap during a search must not replace search_ or start another loading screen.
  if (IsDeploying()) return;
  // The loading screen comes first, since the search may fail while it is being subscribed to.
  const auto cancel = [=, this, began = clock_->Now()] { Cancel(purpose, began); };
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true, cancel));
  const auto start = [=, this](const FindMatchResponse& match) { StartBattle(purpose, match); };
  // Stands before explain in the chain, so the loading screen is already on its way out when the
  // retry dialog opens.
  const auto go_back = [this](const std::exception_ptr&) { HideLoadingScreen(); };
  const auto explain = [=, this](const std::exception_ptr& error) { OfferToSearchAgain(purpose, error); };
  // It may have had to make room for a lent one.
  const auto return_deck = [this, deck_id = DeckIdOf(purpose)] { decks_->ReturnOwnDeck(deck_id); };
  search_ =
      (FindBattle(purpose) | Finally(return_deck) | DoOnError(go_back) | Catch(explain) | UseErrorService(*errors_))
          .Subscribe(start);
}

// In a campaign against other players there may just be nobody now. Everything else is passed on.
void DeckActions::OfferToSearchAgain(const DeckPurpose& purpose, const std::exception_ptr& error) {
  const bool is_among_players = GameModeOf(purpose) == GameMode::Campaign && IsPvp(purpose);
  // Rethrowing inside the Catch handler hands the error to UseErrorService, which comes after it
  // in the chain.
  if (!is_among_players || !IsRefusal(error, {"match_not_found"})) std::rethrow_exception(error);
  dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::pvp_campaign_match_retry,
                        .blur_background = true,
                        .fade_background = true});
}

Observable<Unit> DeckActions::SaveFor(const DeckPurpose& purpose) {
  // A deck fixed by the purpose is saved as a lent one in place of the player's own.
  const Shared<const DeckOverride> lent = states_->FixedDeck(purpose);
  return lent ? decks_->SaveLentDeck(DeckIdOf(purpose), *lent) : decks_->SaveDeck(DeckIdOf(purpose), -1);
}

Observable<FindMatchResponse> DeckActions::FindBattle(const DeckPurpose& purpose) {
  const std::string deck_id = DeckIdOf(purpose);
  // Only the rank is of use later; the two saves take part so that the search waits for them.
  const auto take_rank = [](Unit, Unit, int rank) { return rank; };
  // Zip needs a value from all three before it yields, and First then ends it, so a later change
  // of the profile cannot ask for a second battle.
  return Zip(SaveFor(purpose), decks_->UpdateSelectedDeckTab(deck_id, -1),
             repository_->PlayerProfile() | Map(&PlayerProfile::rank), take_rank) |
         First() | FlatMap([=, this](int rank) { return AskForBattle(purpose, rank); }) | First() | Do(&RequireMatch);
}

Observable<FindMatchResponse> DeckActions::AskForBattle(const DeckPurpose& purpose, int rank) {
  const std::string live_event_id = LiveEventIdOf(purpose);
  // The order decides: a live event comes before a training battle, and only a purpose with
  // neither searches for an opponent. The rank matters in that last case alone.
  if (!live_event_id.empty()) {
    std::optional<ExplorationRequest> stage;
    if (purpose.stage_index) stage = {*purpose.stage_index};
    return api_->LiveEvents().StartMatch(live_event_id, stage);
  }
  if (const auto& battle = purpose.training_battle) {
    return api_->TrainingCages().StartMatch(battle->cage_id, battle->battle_index);
  }
  return FindOpponent(purpose, rank);
}

Observable<FindMatchResponse> DeckActions::FindOpponent(const DeckPurpose& purpose, int rank) {
  errors_->AddContextLog("Matchmaking::FindMatch: Started");
  // Sees answers only. A request that ends in an error leaves no "Failed" entry here.
  const auto log = [this](const FindMatchResponse& match) {
    errors_->AddContextLog(IsFound(match) ? "Matchmaking::FindMatch: Successful" : "Matchmaking::FindMatch: Failed");
  };
  return api_->MatchMaking().FindMatch({.deck_name = DeckIdOf(purpose), .rank = rank}) | Do(log);
}

void DeckActions::StartBattle(const DeckPurpose& purpose, const FindMatchResponse& match) {
  errors_->AddContextLog("Matchmaking::StartBattle: Starting battle");
  dialogs_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  // An event may be absent or have no season; in both cases trophies are not hidden.
  const bool hides_trophies =
      purpose.live_event && purpose.live_event->season && purpose.live_event->season->hide_trophies;
  game_state_->StartBattle(std::make_shared<BattleStartOptions>(DeckIdOf(purpose), match, GameModeOf(purpose),
                                                                IsPvp(purpose), hides_trophies));
}

void DeckActions::Cancel(const DeckPurpose& purpose, Instant began) {
  // The search is over, so the way back leads through the battle.
  if (!IsDeploying()) return battle_->Disconnect();
  const std::string deck_id = DeckIdOf(purpose);
  // Saved through save_ rather than search_, so disposing of the search on the next line does not
  // cut it off.
  Save(deck_id);
  search_.Dispose();
  HideLoadingScreen();

  const auto& cage = purpose.training_battle;
  // Absent parts are sent as -1 or an empty text. The search time is cut to whole seconds, so 12.9
  // seconds are reported as 12.
  const TrackCancelledMatchRequest report = {
      .deck_name = deck_id,
      .live_event_id = LiveEventIdOf(purpose),
      .exploration_stage_index = purpose.stage_index.value_or(-1),
      .traing_cage_id = cage ? cage->cage_id : "",
      .training_battle_index = cage ? cage->battle_index : -1,
      .search_time = static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(clock_->Now() - began).count())};
  // The report is only for tracking, so its failure must not bother a player who has just
  // cancelled.
  const auto ignore = [](const std::exception_ptr&) {};
  api_->MatchMaking().TrackCancelledMatch(report).Subscribe([] {}, ignore).AddTo(reports_);
}

void DeckActions::HideLoadingScreen() {
  routine_runner_->StartRoutine(scene_loader_->CancelLoadingScene(MainSceneNames::battle));
}

void DeckActions::Save(const std::string& deck_id) {
  save_.SubscribeTo(decks_->SaveDeck(deck_id, -1) | UseErrorService(*errors_));
}

// Ends all three kinds of work, since their callbacks use this object and must not run after it is
// gone.
void DeckActions::Dispose() {
  search_.Dispose();
  save_.Dispose();
  reports_.Dispose();
}

}  // namespace OrvikGames::Tamsic
