#pragma once

#include <filesystem>
#include <string>

#include "battle/reconnect/i_battle_reconnect_service.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/config/i_config_provider.h"

namespace OrvikGames::Tamsic {

class Clock;
class IBattleService;
class IFileIo;
class IGameConfig;
class IGameStateService;
class IRoutineRunner;
class ISceneLoader;
struct BattleStartOptions;
struct PersistentStore;

// Keeps the options of the running battle in a file, with how far it has been shown, until the battle is left.
class BattleReconnectService final : public IBattleReconnectService,
                                     public IConfigProvider,
                                     public IDisposable,
                                     public HasNeeds {
 public:
  Observable<Shared<BattleReconnectModel>> CreateBattleReconnectModel() override;
  Observable<Unit> RefreshBattlesInProgress() override;
  bool HasBattleInProgress() const override;
  void ReconnectToBattle() override;

  int ConfigurationWeight() const override { return 40; }
  Observable<Shared<const Json>> Configuration() override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void KeepFileCurrent();
  Shared<BattleReconnectModel> ModelOf(const Shared<BattleStartOptions>& options);
  // The loading screen shows these texts.
  void Resume(const Shared<BattleStartOptions>& options, const std::string& header = {}, const std::string& tip = {});
  void Dismiss();

  Need<IFileIo> file_io_{this};
  Need<IGameConfig> game_config_{this};
  Need<const PersistentStore> store_{this};
  Need<IBattleService> battles_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<const Clock> clock_{this};

  std::filesystem::path file_;
  // As the file had it at the start.
  BehaviourSubject<Shared<BattleStartOptions>> battle_in_progress_{nullptr};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
