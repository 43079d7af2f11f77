/*
 * Watches a video for a free pack while the report of it fails once, and counts the cards the
 * player gets. The fixture waits in its constructor until the pack is on offer. PacksOpened gives
 * the number of cards, not of packs, and lets five seconds pass first so that a late payment is
 * included.
 */
#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "game/state/game_state_repository.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// On the local server, a plain picture stands in for the videos of a phone.
class VideosTest : public GameTest {
 protected:
  VideosTest() {
    LaunchIntoMenu();
    client_->SetWindowSize({540, 1080});
    client_->StepUntil([&] { return client_->IsUsable("adFreePack"); });
  }

  void Watch() {
    client_->Click("adFreePack");
    client_->StepUntil([&] { return client_->IsShown("leaveButton"); });
  }
  bool CanWatch() const { return client_->IsUsable("adFreePack") && client_->IsShown("adFreePack/readyText"); }

  int PacksOpened() {
    client_->StepFor(5s);
    int cards = 0;
    // Adds up the copies of all cards: two cards with 3 and 4 copies count as 7.
    for (const auto& [id, card] : (*PresentValue(client_->Get<GameStateRepository>().LatestPlayerProfile()))->cards) {
      cards += card->quantity;
    }
    return cards;
  }
};

TEST_F(VideosTest, APlayerIsPaidOnceWhateverTheNetworkDoes) {
  for (const Fault::Kind kind : {Fault::CutOff, Fault::Refused}) {
    // The fault strikes one call only, so a repeated report gets through.
    const Subscription fault = SwitchOn({.kind = kind, .path = "/watched", .times = 1});
    const int cards = PacksOpened();
    Watch();
    client_->StepUntil([&] { return client_->IsShown("Gacha/skipButton"); }, 20s);
    client_->StepFor(2s);
    client_->Click("Gacha/skipButton");
    client_->StepFor(2s);
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown("Gacha"); });
    // Six cards more than before the video: fewer would mean a lost reward, and more a second one.
    EXPECT_EQ(PacksOpened(), cards + 5 + 1) << "one of them for the clan's dedication";
    EXPECT_FALSE(client_->IsShown("Gacha") || CanWatch());

    // The next round needs the offer again, and it is back only after a while.
    client_->StepFor(1min);
    client_->StepUntil([&] { return CanWatch(); });
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
