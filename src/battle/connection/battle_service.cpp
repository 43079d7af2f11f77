/*
 * Joins and leaves battles on the main thread and passes the player's actions to the server.
 * JoinBattle() clears away the previous connection, creates a new one and brings its news back to
 * the main loop; receiving starts only after the listeners have heard of the join. Actions go
 * through ClientOr() and Send(), which report failures by the callback. However a joined battle
 * ends by itself or through Disconnect(), OnEnded() cleans up and returns to the frontend.
 */
#include "battle_service.h"

#include "api/records/player_profile.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/text/parse_number.h"
#include "foundation/files/i_debug_traffic_serialiser.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"

#include "battle_overlay.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int oldest_server_version = 2;
// For the server to end the stream, once the end of the battle has been acknowledged.
constexpr Duration battle_end_limit = 20s;

bool IsSupported(std::string_view version) {
  // Only the part before the first dot counts, and as a number: "10.1" gives 10 and passes, "1.9"
  // gives 1 and does not. Text that is no number gives an empty optional, which compares as less
  // than any number and so is refused.
  return ParseNumber<int>(version.substr(0, version.find('.'))) >= oldest_server_version;
}

}  // namespace

Observable<Shared<BattleStartOptions>> BattleService::BattleStartOptions() const {
  return game_state_->BattleSceneStartOptions();
}

Observable<std::int64_t> BattleService::ConnectionPing() const {
  // The worker publishes the value, hence the change of thread.
  return link_.connection_ping | ObserveOnMainThread();
}

Observable<Shared<const Json>> BattleService::Configuration() {
  return BattleOverlay(BattleStartOptions(), repository_->PlayerProfile() | Map(&PlayerProfile::rank));
}

Observable<Unit> BattleService::JoinBattle(const FindMatchResponse& find_match_response, bool is_reconnecting) {
  // Comes before the version check, so the earlier battle is gone even if this one is refused.
  Cleanup();
  if (!IsSupported(find_match_response.version)) return Fail<Unit>(NotImplementedError());
  player_team_index_ = find_match_response.team_index.value_or(0);
  // The teams are 0 and 1, so each index follows from the other.
  enemy_team_index_ = 1 - player_team_index_;

  logger_->Info("BattleService::InitialiseClient::start pumpworker");
  connection_ = std::make_unique<BattleConnection>(
      BattleConnection::Services{*logger_, *traffic_serialiser_, clock_->Source(), link_}, find_match_response,
      is_reconnecting);

  // The worker may be through before we have subscribed, and the caller must not hear of that inside this call.
  const auto later = ObserveThrough([&loop = MainLoop::Current()](std::function<void()> action) { loop.Post(action); });
  // Keeps its value, so a caller who subscribes late still hears of the join.
  const auto join = std::make_shared<LastValueSubject<Unit>>();
  const auto on_joined = [this, join] {
    // In the next frame, unless one of the listeners leaves the battle.
    AfterThisFrame().Subscribe([this] { connection_->BeginReceiving(); }).AddTo(battle_subscriptions_);
    // The subscription above has to exist by now: a listener that leaves the battle clears
    // battle_subscriptions_, and with it the call on a connection that is no longer there.
    SignalJoinCompletion();
    join->Yield({});
  };
  (connection_->Joined() | later).Subscribe(on_joined).AddTo(battle_subscriptions_);
  (connection_->Ended() | later)
      .Subscribe([this](const std::exception_ptr& error) { OnEnded(error); })
      .AddTo(battle_subscriptions_);
  EveryFrame().Subscribe([this] { WatchDebugKey(); }).AddTo(battle_subscriptions_);
  return *join;
}

void BattleService::Disconnect() {
  // With a connection, the way to the frontend is longer: the cancelled battle ends on the worker,
  // and OnEnded() then starts the frontend. A second call changes nothing, since Cancel() acts
  // once.
  if (!connection_) return game_state_->StartFrontend();
  connection_->Cancel();
}

void BattleService::ApplyDelta(int version, std::vector<Delta> deltas) {
  if (connection_) connection_->ApplyDelta({version, std::move(deltas)});
}

void BattleService::PerformAttack(std::optional<std::string> id, AttackType attack_type, ErrorCallback error_callback) {
  // Recorded even if there turns out to be no client to send it with, as in the other actions
  // below.
  traffic_serialiser_->Sent(NameOf(attack_type), "Move");
  if (const auto client = ClientOr(error_callback)) Send(client->Move(id, attack_type, GameSpeed()), error_callback);
}

void BattleService::PickCards(std::optional<std::string> id, std::vector<int> pick_result,
                              ErrorCallback error_callback) {
  traffic_serialiser_->Sent(pick_result, "PickCards");
  if (const auto client = ClientOr(error_callback))
    Send(client->PickCards(id, pick_result, GameSpeed()), error_callback);
}

void BattleService::ConcedeGame(ErrorCallback error_callback) {
  traffic_serialiser_->Sent(std::string(), "ConcedeGame");
  if (const auto client = ClientOr(error_callback)) Send(client->ConcedeGame(GameSpeed()), error_callback);
}

void BattleService::BattleCompleted() {
  const auto leave = [this] { Disconnect(); };
  // Without a client there is nobody to acknowledge to, and ClientOr() has already called leave.
  const auto client = ClientOr(leave);
  if (!client) return;
  Send(client->BattleEndAck(), leave);
  const auto give_up = [this] {
    logger_->Info("BattleService::BattleCompleted battle end timed out, cancelling battle");
    Disconnect();
  };
  // Normally the server closes the stream first, which leads to OnEnded(), and the cleanup there
  // removes this timer.
  Timer(battle_end_limit).Subscribe(give_up).AddTo(battle_subscriptions_);
}

void BattleService::SetSimulateDisconnect(bool is_on) {
  // Only the change from off to on drops the attempt, so setting the same value again does no
  // harm. The flag is set before the drop, so the attempt that follows sees it.
  if (!link_.simulate_disconnect.exchange(is_on) && is_on && connection_) connection_->CancelAttempt();
}

void BattleService::CheatUI(IBattleService& battle_service, DevGui& gui) {
  auto* const self = dynamic_cast<BattleService*>(&battle_service);
  // Another implementation of the interface has none of these switches.
  if (!self) return;
  if (gui.Button("Disconnect")) self->Disconnect();
  self->SetSimulateDisconnect(gui.Toggle("Simulate Disconnect", self->SimulateDisconnect()));
  self->link_.allow_grpc = gui.Toggle("Allow gRPC Transport", self->link_.allow_grpc);
  if (gui.Button("Force Into Attack State")) {
    self->link_.move_required.OnNext({{AttackType::Melee, AttackType::Ranged, AttackType::Psychic}});
  }
}

Shared<const GRPCClient> BattleService::ClientOr(const ErrorCallback& error_callback) const {
  // Also null while the first attempt is still on its way. During a reconnect it is the client of
  // the latest join.
  if (auto client = connection_ ? connection_->Client() : nullptr) return client;
  logger_->Exception(std::make_exception_ptr(std::logic_error("No battle has been joined.")));
  if (error_callback) error_callback();
  return nullptr;
}

void BattleService::Send(const Observable<Unit>& request, const ErrorCallback& error_callback) {
  const auto on_failure = [error_callback](const std::exception_ptr&) {
    if (error_callback) error_callback();
  };
  (request | ObserveOnMainThread()).Subscribe([] {}, on_failure).AddTo(battle_subscriptions_);
}

float BattleService::GameSpeed() const {
  return static_cast<float>(clock_->Scale());
}

void BattleService::OnEnded(const std::exception_ptr& error) {
  // Null if the battle ended without anything to tell the player.
  if (error) errors_->ReportException(error);
  Leave();
  game_state_->StartFrontend();
}

void BattleService::WatchDebugKey() {
  if (!input_->WentDown(Key{'x'})) return;
  // Works with debugging enabled in the configuration or in a debug build; either is enough.
  if (!game_config_->Current().debug_enabled && !device_->Facts().is_debug_build) return;
  logger_->Error("Cancelling connection");
  // The connection exists here, because Cleanup() clears this frame subscription before it resets
  // the pointer.
  connection_->CancelAttempt();
}

// The next battle is saved with the index from its first moment on, before it is joined.
void BattleService::Leave() {
  Cleanup();
  // Not part of Cleanup(), which JoinBattle() calls as well: an index set ahead of the join would
  // be lost.
  latest_battle_index_.OnNext(0);
}

void BattleService::Cleanup() {
  // Has to come first. Otherwise the cancellation below could still reach OnEnded() and send the
  // player to the frontend, even while the next battle is being joined.
  battle_subscriptions_.Clear();
  if (!connection_) return;
  if (connection_->Cancel()) logger_->Info("BattleService:Cleanup - stopping thread");
  logger_->Info("BattleService:Cleanup - cleaning up the delta store");
  // Waits for the battle's thread to finish, after which nothing uses link_ from there.
  connection_.reset();
}

}  // namespace OrvikGames::Tamsic
