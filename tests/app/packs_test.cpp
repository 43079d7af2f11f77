#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/game_state_repository.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class PacksWalk : public GameTest {
 protected:
  // With packs in two of the slots, of which none is unlocking.
  void Enter() {
    LaunchIntoMenu({.player = LocalPlayers::clanless});
    client_->SetWindowSize({540, 960});
    client_->StepFor(1s);
  }

  Backend& Server() const { return client_->Get<LocalCluster>().GetServer().GetBackend(); }
  Shared<const PlayerProfile> Profile() const {
    return *PresentValue(client_->Get<GameStateRepository>().PlayerProfile());
  }
  int Gems() const { return Profile()->GetCurrency("GM"); }
};

}  // namespace
}  // namespace OrvikGames::Tamsic
