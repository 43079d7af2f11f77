#pragma once

#include <filesystem>

#include "battle/reconnect/i_battle_reconnect_service.h"
#include "engine/reactive/subject.h"
#include "foundation/config/i_config_provider.h"

namespace OrvikGames::Tamsic {

class Clock;
class IBattleService;
class IFileIo;
class IGameStateService;
class IRoutineRunner;
class ISceneLoader;
struct BattleStartOptions;
struct PersistentStore;

// Keeps the options of the running battle in a file, with how far it has been shown, until the battle is left.
class BattleReconnectService final : public IBattleReconnectService, public IConfigProvider, public IDisposable {
 public:
  void Initialise(IFileIo& file_io, const PersistentStore& store, IBattleService& battles,
                  IGameStateService& game_state, ISceneLoader& scene_loader, IRoutineRunner& routine_runner,
                  const Clock& clock);

  Observable<Unit> RefreshBattlesInProgress() override;
  void ReconnectToBattle() override;

  int ConfigurationWeight() const override { return 40; }
  Observable<Shared<const Json>> Configuration() override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void KeepFileCurrent(const IBattleService& battles);

  IFileIo* file_io_ = nullptr;
  IGameStateService* game_state_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IRoutineRunner* routine_runner_ = nullptr;
  const Clock* clock_ = nullptr;

  std::filesystem::path file_;
  // As the file had it at the start.
  BehaviourSubject<Shared<BattleStartOptions>> battle_in_progress_{nullptr};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
