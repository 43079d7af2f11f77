#include "battle/reconnect/battle_reconnect_service.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "foundation/files/json_service.h"
#include "foundation/files/local_file_file_io_handler.h"
#include "foundation/helpers/service_routine_runner.h"
#include "foundation/scenes/scene_loader.h"
#include "support/fake_battle_service.h"
#include "support/log_book.h"
#include "support/stage_test.h"

#include "game/settings/persistent_store.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_service.h"

namespace OrvikGames::Tamsic {
namespace {

using BattleReconnectTest = StageTest;

TEST_F(BattleReconnectTest, TheFileFollowsABattleFromItsFirstUpdateUntilItIsLeft) {
  FakeBattleService battles;
  LogBook log;
  bindings_ = [&](Bindings& bindings) {
    bindings.Instance(&battles).As<IBattleService>();
    bindings.Instance(&log).As<IGameLogger>();
    bindings.Single(&PersistentStore::In);
    bindings.Single<JSONService>().As<IJSONService>();
    bindings.Single<LocalFileFileIoHandler>().As<IFileIo>();
    bindings.Single<ServiceRoutineRunner>().As<IRoutineRunner>();
    bindings.Single<SceneLoader>().As<ISceneLoader>();
    bindings.Single<GameStateService>().As<IGameStateService>();
    bindings.Single<BattleReconnectService>();
  };
  const auto file = Get<PersistentStore>().internal_storage / "battleSave";
  const auto saved = [&] {
    Get<Storage>().Flush();
    return *ReadFile(file);
  };
  WriteFile(file, "of the last run");
  Get<BattleReconnectService>();
  const auto options = std::make_shared<BattleStartOptions>("deck", FindMatchResponse(), GameMode::Ranked, true, true);
  options->reconnecting = true;
  battles.options.OnNext(options);
  EXPECT_EQ(saved(), "of the last run");

  Client().Step(1, 1min);
  battles.index.OnNext(7);
  EXPECT_EQ(saved(), ToJsonText(BattleStartOptions("deck", {}, GameMode::Ranked, true, true, 7)));
  battles.options.OnNext(nullptr);
  EXPECT_EQ(saved(), "null");
  TearDown();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
