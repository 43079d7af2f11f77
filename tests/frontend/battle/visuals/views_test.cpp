/*
 * Shows three views of the battle from markup, with downloads faked, and drives them through their
 * view models. After a call the tests step the client where an animation or a layout needs time,
 * and then read back what the player would see: active objects, texts, sprites and positions. The
 * views keep their state between calls, so the order of the calls within a test matters.
 */
#include "assets/install.h"
#include "engine/animation/animation.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/battle/visuals/reconnection_view_model.h"
#include "frontend/battle/visuals/strike_view_model.h"
#include "frontend/battle/visuals/versus_sequence_card.h"
#include "support/asset_files.h"
#include "ui/controls/controls_fixture.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::IsEmpty;

class BattleViewsTest : public ControlsTest {
 protected:
  BattleViewsTest() {
    install_more_ = [this](Installation& game) {
      InstallAssets(game);
      game.Instance<IAssetDownloadService*>(&downloads_);
      InstallBattleVisuals(game);
      InstallLayouts(game);
    };
  }

  FakeDownloads downloads_;
};

TEST_F(BattleViewsTest, AStrikeLightsUpOnceAndAgainIfItMust) {
  Show(R"(<include file="battle/strike" name="strike"/>)");
  StrikeViewModel& strike = The<StrikeViewModel>("strike");
  const auto plays = [this] { return The<Animation>("strike/strikeAnimation").IsPlaying(); };
  const auto is_lit = [this] { return Object("strike/strikeParticle").IsActive(); };
  strike.SetStrikeActive(false, false);
  EXPECT_FALSE(plays());
  strike.SetStrikeActive(true, false);
  EXPECT_TRUE(plays());
  EXPECT_TRUE(is_lit());
  Client().StepFor(2s);
  // The two seconds before this let the first animation run out. Without them it would still be
  // playing, and nobody could tell whether this call had started it again.
  strike.SetStrikeActive(true, false);
  EXPECT_FALSE(plays());
  strike.SetStrikeActive(true, true);
  EXPECT_TRUE(plays());
  strike.SetStrikeActive(false, false);
  EXPECT_FALSE(is_lit());
}

TEST_F(BattleViewsTest, TheOverlaySaysWhomItWaitsForAndHasAWayOut) {
  Show(R"(<include file="battle/reconnect" name="overlay"/>)");
  ReconnectionViewModel& overlay = The<ReconnectionViewModel>("overlay");
  EXPECT_THAT(Client().Texts(), IsEmpty());
  for (const auto* const language : {"English", "German"}) {
    Client().SetLanguage(language);
    for (const bool has_begun : {false, true}) {
      overlay.SetActive(true, has_begun);
      Client().Step(2);
      EXPECT_EQ(Object("overlay/background").IsActive(), !has_begun);
      EXPECT_EQ(Object("overlay/fade").IsActive(), has_begun);
      EXPECT_THAT(Client().CrampedTexts(), IsEmpty());
      Client().Click("leaveButton");
    }
  }
  // The overlay stays as the loop left it, active and begun. It is not told anything new, so its
  // text has to follow the language by itself.
  Client().SetLanguage("English");
  EXPECT_THAT(Client().Texts(), Contains("Rejoining the battle"));
  overlay.SetActive(true, false);
  Client().Step();
  EXPECT_THAT(Client().Texts(), Contains("Waiting for your opponent."));
  // The first argument decides: an overlay that is not active shows nothing, even with the second
  // one set.
  overlay.SetActive(false, true);
  Client().Step();
  EXPECT_THAT(Client().Texts(), IsEmpty());
}

TEST_F(BattleViewsTest, ACardOfTheOpeningShowsItsBackAndFliesIn) {
  Write("clips/fly.xml", "<Clip><track field='x' keys='0: 0; 1: 100'/></Clip>");
  Show(R"(<object name="card"><VersusSequenceCard/><picture name="cardBack"/>
            <object name="animation"><Animation clip="clips/fly"/></object></object>
          <object name="bare"><VersusSequenceCard/></object>)");
  // The bare card has neither a picture nor an animation below it, and both calls have to cope
  // with that.
  for (const char* const name : {"card", "bare"}) {
    The<VersusSequenceCard>(name).SetCardBackAsset("SLEEVE_1");
    The<VersusSequenceCard>(name).PlayIntroAnimation();
  }
  Client().StepFor(1s);
  // The clip ends at 100 after one second, which is just the time that was stepped.
  EXPECT_NEAR(Object("animation").GetPlacement().anchored_position.x, 100, 0.1f);
  EXPECT_THAT(Client().SpriteOf("cardBack"), testing::StartsWith("art/placeholders"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
