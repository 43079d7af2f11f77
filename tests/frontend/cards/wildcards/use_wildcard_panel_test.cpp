/*
 * Drives the wildcard panel of a card on a test stage and checks which kind its button would
 * spend. Draw hands the panel a fresh model, and Use turns what the panel then shows into one
 * word: "hidden", "off" or the id that reached the service. One panel lives through a whole test,
 * so a choice made in it can outlast several calls of Draw.
 */
#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/wildcards/install.h"
#include "frontend/cards/wildcards/use_wildcard_panel_model.h"
#include "support/fake_wildcards.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/tooltips/i_tooltip_service.h"
#include "ui/tooltips/install.h"

namespace OrvikGames::Tamsic {
namespace {

// One object plays three services and keeps the id it was asked to open, which Use reads back.
struct Services final : IAudioService, ITooltipService, FakeWildcards {
  void TriggerEvent(int) override {}
  TooltipHandle ShowTooltip(TooltipConfig) override { return {}; }
  void ClearCurrentTooltip() override {}
  void ShowWildcardSpendSequence(const std::string& id, const Shared<CharacterModel>&, bool) override { opened = id; }

  std::string opened;
};

class UseWildcardPanelTest : public StageTest {
 protected:
  UseWildcardPanelTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallAssets, InstallControls, InstallTooltips, InstallWildcards}) {
        game.ComponentsOf(install);
      }
      game.Instance(&services_).As<IAudioService, ITooltipService, IWildcardService>();
    };
    Show(R"(<include file="cards/useWildcardPanel" name="panel"/>)");
  }

  // An epic card of the Vharn that lacks so many copies, and what the player has of both kinds.
  void Draw(int missing, int epic, int epic_vharn) {
    // The next level costs 10, so missing 5 gives a quantity of 5, missing -3 gives 13, and
    // missing 10 gives a card without copies.
    const auto card = std::make_shared<Character>(Character{
        .faction = "Vharn", .rarity = Rarity::Epic, .upgrades = {{.card_cost = 10}}, .quantity = 10 - missing});
    const Wildcards held = {{"EPIC", {epic, 10}}, {"EPIC_VHARN", {epic_vharn, 10}}};
    Object("panel").FindBelow<IViewModel<UseWildcardPanelModel>>()->SetModel(std::make_shared<UseWildcardPanelModel>(
        UseWildcardPanelModel{std::make_shared<CharacterModel>(card), std::make_shared<const Wildcards>(held)}));
    Client().Step();
  }

  // What a press on the button spends.
  std::string Use() {
    // Cleared first, so that a press that opens nothing gives "" and not the id of an earlier
    // press.
    services_.opened.clear();
    if (!Client().IsShown("wildcardSelectPanel")) return "hidden";
    if (!Client().IsUsable("useButton")) return "off";
    Client().Click("useButton");
    return services_.opened;
  }

  Services services_;
};

TEST_F(UseWildcardPanelTest, OffersAKindThatThePlayerHas) {
  // With both kinds in hand the plain EPIC goes first. A card that lacks nothing, or has no copy
  // at all, keeps the panel in sight but its button off.
  const struct {
    int missing, epic, epic_vharn;
    const char* used;
  } cases[] = {{5, 0, 4, "EPIC_VHARN"}, {5, 0, 0, "hidden"}, {5, 2, 0, "EPIC"}, {5, 2, 4, "EPIC"},
               {0, 2, 4, "off"},        {-3, 2, 4, "off"},   {10, 2, 4, "off"}};
  for (const auto& [missing, epic, epic_vharn, used] : cases) {
    Draw(missing, epic, epic_vharn);
    EXPECT_EQ(Use(), used) << missing << ' ' << epic << ' ' << epic_vharn;
  }
}

TEST_F(UseWildcardPanelTest, KeepsWhatThePlayerHasChosenWhileHeHasAny) {
  Draw(5, 2, 4);
  Client().Click("factionWildcard");
  EXPECT_EQ(Use(), "EPIC_VHARN");
  Draw(4, 2, 3);
  EXPECT_EQ(Use(), "EPIC_VHARN");
  // The chosen kind has run out, so the choice falls back to EPIC.
  Draw(1, 2, 0);
  EXPECT_EQ(Use(), "EPIC");
  EXPECT_FALSE(Client().IsUsable("factionWildcard"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
