#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// How the game teaches itself, from the first start on. At each step, what glows is the way on.
class NewPlayerTest : public GameTest {
 protected:
  void Start() {
    Launch({.player = LocalPlayers::fresh});
    client_->SetWindowSize({540, 960});
  }

  // The client ends without a word, and the player comes back.
  void ComeBack() {
    LaunchIntoMenu({.player = LocalPlayers::fresh});
    client_->SetWindowSize({540, 960});
    client_->StepFor(1s);
  }

  bool HasCompleted(const std::string& stage) const { return std::ranges::count(Shown()->ftue_stages_complete, stage); }
  // What the screens show.
  Shared<const PlayerProfile> Shown() const {
    return *PresentValue(client_->Get<GameStateRepository>().PlayerProfile());
  }

  void Follow(const std::string& button) {
    const std::string highlight = Format("{0}/highlight", button);
    client_->StepUntil([&] { return client_->IsShown(highlight) && client_->IsUsable(button); }, 20s);
    client_->Click(button);
    client_->StepFor(1s);
  }

  // The one that has begun.
  void WinBattle() {
    ReachBattle();
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    Settle(battles.values.at(0)->find_match_response.join_token);
    LeaveBattle();
    client_->StepFor(2s);
  }

  void OpenPack(const std::string& slot) {
    Follow(slot);
    client_->StepFor(6s);
    Follow(slot);
    client_->StepUntil([&] { return client_->IsShown("Gacha/dismissButton"); });
  }
};

TEST_F(NewPlayerTest, FromTheFirstStartToTheEndOfTheTutorial) {
  Start();
  WinBattle();
  OpenPack("slot0");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
