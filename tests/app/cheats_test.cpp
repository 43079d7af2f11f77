#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class CheatsTest : public GameTest {
 protected:
  void PlayMockBattle() {
    ToggleCheats();
    ClickCheat("+##Matchmaking");
    client_->StepUntil([&] { return client_->Get<DevGui>().Find("Play Mock Battle").has_value(); });
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    const Shared<BattleStartOptions> former = battles.values.back();
    ClickCheat("Play Mock Battle");
    client_->StepUntil([&] { return battles.values.back() && battles.values.back() != former; });
    ReachBattle();
  }
};

TEST_F(CheatsTest, AMockBattleLeadsFromTheMenuIntoAnotherAndHome) {
  LaunchIntoMenu();
  PlayMockBattle();
  PlayMockBattle();
  LeaveBattle();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
