/*
 * Brings the player from an invitation, or from accepting one, into the loading of the battle
 * scene. Request and Join both pass through Find, which saves the deck, asks the backend and
 * requires a match, and both end in Start. The player's own invitation lives in request_: clearing
 * it, on cancelling or on a change of clan, ends the wait and with it the input blocker and the
 * is_requesting_ flag.
 */
#include "frontend/clans/battles/friendly_battles.h"

#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "battle/connection/i_battle_service.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/contracts/i_deck_service.h"
#include "frontend/events/rules/event_rules.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "battle_request_view_model.h"

namespace OrvikGames::Tamsic {

// Whoever is sent away waits for nobody any more.
void FriendlyBattles::OnInitialise() {
  (repository_->PlayerProfile() | Map(&PlayerProfile::ClanId) | Distinct())
      .Subscribe([this] { request_.Clear(); })
      .AddTo(subscriptions_);
}

void FriendlyBattles::Request() {
  if (is_requesting_.Value()) return;
  // Using ties the flag to the stream, so it falls back to false on success, failure and
  // cancellation alike.
  const auto open = [this] {
    is_requesting_.Set(true);
    return Subscription([this] { is_requesting_.Set(false); });
  };
  const auto invite = [this] { return api_->MatchMaking().CreateFriendlyMatch({.deck_name = DeckType::friendly_pvp}); };
  request_.SubscribeTo(Find(invite) | Using(open) | UseErrorService(*errors_),
                       [this](const FindMatchResponse& match) { Start(match); });
}

// Somebody may accept just now, so the player waits until the backend has agreed. If it refuses, the battle begins.
void FriendlyBattles::Cancel() {
  // A live subscription means that the last click is still unanswered, so further clicks are
  // dropped.
  if (!cancellation_.IsDisposed()) return;
  // Do(end) must stand before InsteadOfRefusal. The Unit put in place of "invitation_taken_up"
  // then bypasses it, and request_ stays alive to receive the match.
  const auto end = [this](Unit) { request_.Clear(); };
  cancellation_ =
      (api_->MatchMaking().CancelFriendlyMatch() | Do(end) | InsteadOfRefusal({"invitation_taken_up"}, Unit()) |
       UseLoadingCounter(*loading_) | UseErrorService(*errors_))
          .Subscribe();
}

Observable<Unit> FriendlyBattles::Join(const std::string& war_id) {
  // Copies war_id, since the search may run after Join has returned.
  const auto join = [=, this] {
    return api_->MatchMaking().JoinFriendlyMatch({.deck_name = DeckType::friendly_pvp, .war_id = war_id});
  };
  // Perhaps only the answer was lost, and the other player sits there already.
  const auto ask_again = [join](const std::exception_ptr& error) {
    // Only errors that leave the outcome open lead to a second try. Catch wraps the first join
    // alone, so if both attempts end in "network_error", the second error reaches the caller.
    return IsRefusal(error, {"network_error", "server_not_reached"}) ? join() : Fail<FindMatchResponse>(error);
  };
  const auto start = [this](const FindMatchResponse& match) { Start(match); };
  return Find([=] { return join() | Catch(ask_again); }) | Do(start) | ToUnit() | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

// Takes a function and not a stream, so that the backend is asked only once the deck has been
// saved.
Observable<FindMatchResponse> FriendlyBattles::Find(const std::function<Observable<FindMatchResponse>()>& search) {
  const auto log = [this](const char* step) {
    errors_->AddContextLog(std::string("Matchmaking::CreateFriendlyMatch: ") + step);
  };
  const auto block = [=, this] {
    log("Started");
    dialogs_->ShowFriendlyPvPInputBlocker();
    return Subscription([this] { dialogs_->HideFriendlyPvPInputBlocker(); });
  };
  // First() keeps a later emission of SaveDeck from starting a second search. RequireMatch stands
  // before both logs, so an error it throws is logged as "Failed" and not as "Successful".
  return decks_->SaveDeck(DeckType::friendly_pvp, -1) | First() | FlatMap([search](Unit) { return search(); }) |
         Do(&RequireMatch) | Do([log](const FindMatchResponse&) { log("Successful"); }) |
         DoOnError([log](const std::exception_ptr&) { log("Failed"); }) | Using(block);
}

void FriendlyBattles::Start(const FindMatchResponse& match) {
  errors_->AddContextLog("Matchmaking::CreateFriendlyMatch: Starting battle");
  dialogs_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  // Only handed to the loading scene here; nothing is disconnected unless that scene calls it.
  const auto leave = [this] { battle_->Disconnect(); };
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true, leave));
  game_state_->StartBattle(std::make_shared<BattleStartOptions>(decks_->CurrentDeckId(), match, GameMode::FriendlyPvP,
                                                                /*is_pvp=*/true, /*hide_trophies=*/false));
}

Observable<bool> FriendlyBattles::HasDeck() const {
  return decks_->HasValidDeck(DeckType::friendly_pvp, -1) | Distinct();
}

void FriendlyBattles::EditDeck() const {
  // Needs a config that has already arrived, since value() has no default to fall back on.
  const FriendlyPvpConfigResponse rules = *PresentValue(repository_->FriendlyPvpConfig()).value();
  deck_edit_->ShowEditDeckScreen({.friendly_pvp = true, .friendly_pvp_config = rules});
}

Observable<bool> FriendlyBattles::HasModifiers() const {
  const auto has_any = [](const Shared<const FriendlyPvpConfigResponse>& rules) {
    const auto& decks = rules->decks;
    // The decks may be null and are checked first. Without gameplay modifiers, decks that only
    // have card_level_overrides give true, and decks with neither entry give false.
    return !rules->gameplay_modifiers.empty() || (decks && (decks->card_level_overrides || decks->player));
  };
  return repository_->FriendlyPvpConfig() | Map(has_any) | Distinct();
}

void FriendlyBattles::ShowModifiers() const {
  const auto rules = PresentValue(repository_->FriendlyPvpConfig()).value();
  rules_->ShowModifiersScreen(rules->decks, rules->gameplay_modifiers);
}

Observable<Shared<BattleRequestModel>> FriendlyBattles::CreateBattleRequestModel() {
  const auto make = [this](bool is_open, const std::optional<Instant>& deadline) {
    return std::make_shared<BattleRequestModel>(BattleRequestModel{is_open, deadline, [this] { Cancel(); }});
  };
  // A new model comes with each change of either side. While the invitation is not yet in the
  // chat, is_open is true and the deadline none, so the dialog shows without a countdown.
  return CombineLatest(is_requesting_, chat_->GetOpenPvPRequestDeadline(), make);
}

void FriendlyBattles::Dispose() {
  // The watch on the clan goes first, so it can no longer clear request_ while the rest is being
  // taken down.
  subscriptions_.Dispose();
  request_.Dispose();
  cancellation_.Dispose();
}

}  // namespace OrvikGames::Tamsic
