#include "frontend/clans/battles/friendly_battles.h"

#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/backend_settings.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/cards/decks/i_deck_service.h"
#include "frontend/events/rules/event_rules.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

// An answer without a place to fight at says that nobody came.
void RequireServer(const FindMatchResponse& match) {
  if (match.server.empty() || match.join_token.empty())
    throw RequestException("A request exception occurred.", "match_not_found");
}

}  // namespace

void FriendlyBattles::Request() {
  if (is_requesting_.Value()) return;
  Log("Started");
  is_requesting_.Set(true);
  dialogs_->ShowFriendlyPvPInputBlocker();
  request_.Set((api_->MatchMaking().CreateFriendlyMatch({.deck_name = DeckType::friendly_pvp}) | Do(&RequireServer) |
                DoOnError([this](const std::exception_ptr&) { EndRequest(); }) | UseErrorService(*errors_))
                   .Subscribe([this](const FindMatchResponse& match) { Start(match); }));
}

// The battle may begin just now, so the request is given up only when the backend has agreed.
void FriendlyBattles::Cancel() {
  cancellation_.Set((api_->MatchMaking().CancelFriendlyMatch() | UseLoadingCounter(*loading_) |
                     UseErrorService(*errors_))
                        .Subscribe([this] { EndRequest(); }));
}

Observable<Unit> FriendlyBattles::Join(const std::string& war_id) {
  const auto start = [this](const FindMatchResponse& match) { Start(match); };
  const auto log_failure = [this](const std::exception_ptr&) { Log("Failed"); };
  return api_->MatchMaking().JoinFriendlyMatch({.deck_name = DeckType::friendly_pvp, .war_id = war_id}) |
         Do(&RequireServer) | DoOnError(log_failure) | Do(start) | ToUnit() | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

void FriendlyBattles::Start(const FindMatchResponse& match) {
  Log("Starting battle");
  is_requesting_.Set(false);
  dialogs_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  game_state_->StartBattle(std::make_shared<BattleStartOptions>(decks_->CurrentDeckId(), match, GameMode::FriendlyPvP,
                                                                /*is_pvp=*/true, /*hide_trophies=*/false));
}

void FriendlyBattles::EndRequest() {
  request_.Clear();
  dialogs_->HideFriendlyPvPInputBlocker();
  is_requesting_.Set(false);
}

void FriendlyBattles::Log(const char* step) const {
  errors_->AddContextLog(std::string("Matchmaking::CreateFriendlyMatch: ") + step);
}

Observable<bool> FriendlyBattles::HasDeck() const {
  return decks_->HasValidDeck(DeckType::friendly_pvp, -1) | Distinct();
}

void FriendlyBattles::EditDeck() const {
  const FriendlyPvpConfigResponse rules = *PresentValue(repository_->FriendlyPvpConfig()).value();
  deck_edit_->ShowEditDeckScreen({.friendly_pvp = true, .friendly_pvp_config = rules});
}

Observable<bool> FriendlyBattles::HasModifiers() const {
  const auto has_any = [](const Shared<const FriendlyPvpConfigResponse>& rules) {
    const auto& decks = rules->decks;
    return !rules->gameplay_modifiers.empty() || (decks && (decks->card_level_overrides || decks->player));
  };
  return repository_->FriendlyPvpConfig() | Map(has_any) | Distinct();
}

void FriendlyBattles::ShowModifiers() const {
  const auto rules = PresentValue(repository_->FriendlyPvpConfig()).value();
  rules_->ShowModifiersScreen(rules->decks, rules->gameplay_modifiers);
}

void FriendlyBattles::Dispose() {
  request_.Dispose();
  cancellation_.Dispose();
}

}  // namespace OrvikGames::Tamsic
