#include "api/install.h"
#include "battle/reconnect/battle_reconnect_service.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "foundation/install.h"
#include "game/install.h"
#include "game/settings/persistent_store.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/error_desk.h"
#include "support/fake_battle_service.h"
#include "support/log_book.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using BattleReconnectTest = StageTest;

TEST_F(BattleReconnectTest, TheFileFollowsABattleFromItsFirstUpdateUntilItIsLeft) {
  FakeBattleService battles;
  LogBook log;
  ErrorDesk errors;
  install_ = [&](Installation& game) {
    InstallFoundation(game);
    InstallApi(game);
    InstallGame(game);
    game.Single<BattleReconnectService>();
    game.Instance(&battles).As<IBattleService>();
    game.Instance(&log).As<IGameLogger>();
    game.Instance(&errors).As<IErrorService>();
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
