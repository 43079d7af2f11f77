/*
 * Runs the reconnect service inside an installed game, with a fake battle service that the tests
 * push options and update indexes into. One direction is saving: a running battle ends up in the
 * battleSave file. The other is coming back: a refresh reads that file, and the result reaches the
 * player as a model with two buttons or the game as a configuration.
 */
#include "api/install.h"
#include "battle/reconnect/battle_reconnect_model.h"
#include "battle/reconnect/battle_reconnect_service.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/install.h"
#include "game/install.h"
#include "game/settings/i_game_config.h"
#include "game/settings/persistent_store.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/error_desk.h"
#include "support/fake_battle_service.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class BattleReconnectTest : public StageTest {
 protected:
  BattleReconnectTest() {
    // Registers pointers to the fixture's own members, so a test drives the same fakes that the
    // service receives.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallApi(game);
      InstallGame(game);
      game.Single<BattleReconnectService>();
      game.Instance(&battles_).As<IBattleService>();
      game.Instance(&log_).As<IGameLogger>();
      game.Instance(&errors_).As<IErrorService>();
    };
  }

  std::filesystem::path File() { return Get<PersistentStore>().internal_storage / "battleSave"; }
  std::string Saved() {
    // Writes may still be pending in Storage, so they are flushed before the file is read. The
    // file has to exist by then.
    Get<Storage>().Flush();
    return *ReadFile(File());
  }

  FakeBattleService battles_;
  LogBook log_;
  ErrorDesk errors_;
};

TEST_F(BattleReconnectTest, TheFileFollowsABattleFromItsFirstUpdateUntilItIsLeft) {
  WriteFile(File(), "of the last run");
  Get<BattleReconnectService>();
  const auto options = std::make_shared<BattleStartOptions>("deck", FindMatchResponse(), GameMode::Ranked, true, true);
  options->reconnecting = true;
  battles_.options.OnNext(options);
  // The options alone leave the old file untouched; it takes the first update index to replace it.
  EXPECT_EQ(Saved(), "of the last run");

  Client().Step(1, 1min);
  battles_.index.OnNext(7);
  // The index is stored as the place to start from. The expected options never had reconnecting
  // set, so that flag does not reach the file.
  EXPECT_EQ(Saved(), ToJsonText(BattleStartOptions("deck", {}, GameMode::Ranked, true, true, 7)));
  battles_.options.OnNext(nullptr);
  // Leaving the battle writes null over the save and does not delete the file.
  EXPECT_EQ(Saved(), "null");
}

TEST_F(BattleReconnectTest, ThePlayerMayChooseWhetherHeGoesBack) {
  auto& service = Get<BattleReconnectService>();
  const Recording models(service.CreateBattleReconnectModel());
  EXPECT_FALSE(models.values.at(0)->has_open_battle);

  WriteFile(File(), ToJsonText(BattleStartOptions("deck", {}, GameMode::FriendlyPvP, true, true, 7)));
  Client().Step(1, 7h);  // the game would no longer go back by itself
  const Recording read(service.RefreshBattlesInProgress());
  // The refresh finishes asynchronously, so the client is stepped until the stream ends; the
  // second model is there afterwards.
  Client().StepUntil([&] { return read.HasEnded(); });
  const BattleReconnectModel& model = *models.values.at(1);
  EXPECT_TRUE(model.has_open_battle);
  EXPECT_EQ(model.game_mode, GameMode::FriendlyPvP);

  auto& states = Get<IGameStateService>();
  // Both recordings must subscribe before the buttons are pressed to catch the requests.
  const Recording battles(states.StartBattleRequests());
  const Recording menus(states.StartFrontendRequests());
  model.on_reconnect_clicked();
  ASSERT_EQ(battles.values.size(), 1u);
  // The saved options did not carry this flag; choosing to go back sets it.
  EXPECT_TRUE(battles.values[0]->reconnecting);
  EXPECT_EQ(battles.values[0]->start_index, 7);
  model.on_dismiss_clicked();
  EXPECT_EQ(menus.values.size(), 1u);
  EXPECT_EQ(Saved(), "null");
}

TEST_F(BattleReconnectTest, OnlyWhoseBattleItIsComesBackToIt) {
  const auto become = [this](const ProfileConfig& player) { Get<IGameConfig>().Change().profiles = {player}; };
  auto& service = Get<BattleReconnectService>();
  become({"Ada", "1"});
  battles_.options.OnNext(std::make_shared<BattleStartOptions>());
  // The owner is fixed when the options arrive, not when the first index triggers the save, so the
  // file belongs to the earlier player.
  become({"Bo", "2"});  // who is played from the next start on
  battles_.index.OnNext(7);
  Get<Storage>().Flush();

  const auto comes_back = [&](const ProfileConfig& player) {
    become(player);
    const Recording read(service.RefreshBattlesInProgress());
    Client().StepUntil([&] { return read.HasEnded(); });
    // An empty configuration object means that there is no battle to go back to.
    return ToText(*PresentValue(service.Configuration()).value()) != "{}";
  };
  // The first value of a profile decides. A changed second value still matches, another first
  // value does not, and a profile without one is let in.
  EXPECT_TRUE(comes_back({"Ada", "renewed"}));
  EXPECT_FALSE(comes_back({"Bo", "2"}));
  EXPECT_TRUE(comes_back({{}, "of the oldest client"}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
