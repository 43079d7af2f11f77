/*
 * Saves the running battle to a file so that a player can return to it after a restart. While a
 * battle runs, KeepFileCurrent writes its options together with the latest index.
 * RefreshBattlesInProgress loads them back into battle_in_progress_, from which the reconnect
 * model, the configuration and ReconnectToBattle all draw. A null Options stands for "no battle"
 * throughout, in the file as well as in memory.
 */
#include "battle_reconnect_service.h"

#include "battle/connection/i_battle_service.h"
#include "battle/reconnect/battle_reconnect_model.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/files/i_file_io.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/settings/persistent_store.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "game/state/initial_game_state.h"

namespace OrvikGames::Tamsic {
namespace {

using Options = Shared<BattleStartOptions>;

constexpr Duration longest_absence = 6h;

// Makes a copy that starts at the given index, leaving the options of the running battle alone.
Options ResumingAt(const Options& options, int index) {
  if (!options) return nullptr;
  const auto resumed =
      std::make_shared<BattleStartOptions>(options->deck_name, options->find_match_response, options->game_mode,
                                           options->is_pvp, options->hide_trophies, index);
  // The constructor takes no player, so the id is carried over here. With an empty one,
  // IsOfAnother would accept the save for any account.
  resumed->player_id = options->player_id;
  return resumed;
}

// Empty before the first login.
std::string PlayerOf(const PersistentGameConfig& settings) {
  return settings.profiles.empty() ? "" : settings.profiles.front().profile_id.value_or("");
}

// After a change of account. Where nobody knows, it is the player's own.
bool IsOfAnother(const BattleStartOptions& battle, const PersistentGameConfig& settings) {
  const std::string player = PlayerOf(settings);
  // A save signed by one profile counts as foreign once another is logged in. If either id is
  // empty, the answer is false.
  return !battle.player_id.empty() && !player.empty() && battle.player_id != player;
}

}  // namespace

void BattleReconnectService::OnInitialise() {
  // The path has to be set before KeepFileCurrent subscribes, since a save may follow at once.
  file_ = store_->internal_storage / "battleSave";
  KeepFileCurrent();
}

void BattleReconnectService::KeepFileCurrent() {
  // That there is no battle yet must not clear the one of the last run.
  const auto since_first_battle =
      Filter([has_begun = false](const Options& options) mutable { return has_begun = has_begun || options; });
  // Null passes so that the end of a battle clears the save. A battle still at index 0 is not
  // written.
  const auto is_worth_saving = [](const Options& options) { return !options || options->start_index > 0; };
  const auto sign = [this](const Options& options) {
    // Signs the shared options in place, ahead of CombineLatest, so that ResumingAt finds the id
    // to copy.
    if (options) options->player_id = PlayerOf(game_config_->Current());
    return options;
  };
  (CombineLatest(battles_->BattleStartOptions() | since_first_battle | Map(sign), battles_->LatestBattleIndex(),
                 &ResumingAt) |
   Filter(is_worth_saving) | Distinct())
      .Subscribe([this](const Options& options) { file_io_->Save(options, file_); })
      .AddTo(subscriptions_);
}

Observable<Unit> BattleReconnectService::RefreshBattlesInProgress() {
  const auto take = [this](const Options& options) {
    // A save of another account is published as no battle, but its file is left untouched.
    const bool is_mine = options && !IsOfAnother(*options, game_config_->Current());
    battle_in_progress_.OnNext(is_mine ? options : nullptr);
  };
  // Catch comes before Do, so a failed load also reaches take, as null, and replaces the earlier
  // value.
  return file_io_->Load<Options>(file_) | Catch([](const std::exception_ptr&) { return Return(Options()); }) |
         Do(take) | ToUnit();
}

bool BattleReconnectService::HasBattleInProgress() const {
  const Options& options = battle_in_progress_.Value();
  // The limit is exclusive: after 5 h 59 min there is still a battle to return to, after exactly 6
  // h there is not.
  return options && clock_->Now() - options->battle_time_stamp < longest_absence;
}

void BattleReconnectService::ReconnectToBattle() {
  if (!HasBattleInProgress()) return game_state_->StartFrontend();
  Resume(battle_in_progress_.Value(), "RECONNECTING_HEADER", "RECONNECTING_LOADING_TIP");
}

void BattleReconnectService::Resume(const Options& options, const std::string& header, const std::string& tip) {
  // The options must not be null here. Both callers check: ReconnectToBattle through
  // HasBattleInProgress, ModelOf by its early return.
  options->reconnecting = true;
  routine_runner_->StartRoutine(
      scene_loader_->StartLoadingScene(MainSceneNames::battle, /*loading_screen=*/true, nullptr, header, tip));
  game_state_->StartBattle(options);
}

void BattleReconnectService::Dismiss() {
  // Saving null marks the file as holding no battle, so the next refresh finds none.
  file_io_->Save(Options(), file_);
  game_state_->StartFrontend();
}

// The player decides for himself whether the battle is too long ago.
Shared<BattleReconnectModel> BattleReconnectService::ModelOf(const Options& options) {
  const auto model = std::make_shared<BattleReconnectModel>();
  // Set before the null check, so the dialog can be dismissed even without a battle.
  model->on_dismiss_clicked = [this] { Dismiss(); };
  if (!options) return model;
  model->game_mode = options->game_mode;
  model->has_open_battle = true;
  // Captures these options, so a click resumes the battle that the model shows, even if
  // battle_in_progress_ has changed since. The service must outlive the model.
  model->on_reconnect_clicked = [this, options] { Resume(options); };
  return model;
}

Observable<Shared<BattleReconnectModel>> BattleReconnectService::CreateBattleReconnectModel() {
  return battle_in_progress_ | Map([this](const Options& options) { return ModelOf(options); });
}

Observable<Shared<const Json>> BattleReconnectService::Configuration() {
  // Follows battle_in_progress_ alone; the six-hour limit plays no part here.
  return battle_in_progress_ |
         Map([](const Options& options) { return StartInto("battleReconnect", options != nullptr); });
}

}  // namespace OrvikGames::Tamsic
