/*
 * Checks who is led back to a battle in progress when the played account has changed since the
 * battle began. The reconnect service runs in an installed game, with fakes for battles, log,
 * errors and settings. The test lets a battle begin, changes the account before the battle's index
 * arrives, and then refreshes once for each account asked about.
 */
#include "api/install.h"
#include "battle/reconnect/battle_reconnect_service.h"
#include "engine/storage/storage.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/install.h"
#include "game/install.h"
#include "game/state/battle_start_options.h"
#include "support/error_desk.h"
#include "support/fake_battle_service.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

TEST_F(StageTest, OnlyWhoseBattleItIsComesBackToIt) {
  FakeBattleService battles;
  LogBook log;
  ErrorDesk errors;
  MemoryGameConfig settings;
  install_ = [&](Installation& game) {
    InstallFoundation(game);
    InstallApi(game);
    InstallGame(game);
    game.Single<BattleReconnectService>();
    game.Instance(&battles).As<IBattleService>();
    game.Instance(&log).As<IGameLogger>();
    game.Instance(&errors).As<IErrorService>();
    game.Instance(&settings).As<IGameConfig>();
  };
  settings.current.profiles = {{"Ada", "1"}};
  auto& service = Get<BattleReconnectService>();
  battles.options.OnNext(std::make_shared<BattleStartOptions>());
  settings.current.profiles = {{"Bo", "2"}};  // who is played from the next start on
  battles.index.OnNext(7);
  Get<Storage>().Flush();

  // The refresh ends some frames later, so the game is stepped until the recording has ended. A
  // configuration that reads "{}" means no battle to return to.
  const auto comes_back = [&](const ProfileConfig& player) {
    settings.current.profiles = {player};
    const Recording read(service.RefreshBattlesInProgress());
    Client().StepUntil([&] { return read.HasEnded(); });
    return ToText(*PresentValue(service.Configuration()).value()) != "{}";
  };
  // The token differs from the "1" of the start, so the id decides. An account without an id is
  // let back in too.
  EXPECT_TRUE(comes_back({"Ada", "renewed"}));
  EXPECT_FALSE(comes_back({"Bo", "2"}));
  EXPECT_TRUE(comes_back({{}, "of the oldest client"}));
  // The game holds pointers to the fakes above, which end with this body, before the framework's
  // own call of TearDown.
  TearDown();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
