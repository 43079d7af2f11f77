/*
 * Checks tooltips and tutorial popups as the player meets them: what they say, when they go away
 * and whether they wait. Explain shows a tooltip and returns its handle, through which tests clear
 * it or learn that it has gone. The last test opens every popup in the list in two window sizes
 * and two languages, collects all visible texts, and then checks that each text the server has for
 * the tutorial was among them.
 */
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "api/records/card_data.h"
#include "assets/downloaded_assets.h"
#include "engine/localisation/text_tables.h"
#include "engine/ui/image.h"
#include "game/state/game_state_repository.h"
#include "server/world/tutorial_texts.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/tooltips/i_tooltip_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::StartsWith;

class ExplanationsTest : public GameTest {
 protected:
  // Two steps let the tooltip appear before the test looks at it. Callers may drop the handle; the
  // tooltip stays until something clears it.
  TooltipHandle Explain(TooltipConfig config) {
    const TooltipHandle tooltip = client_->Get<ITooltipService>().ShowTooltip(std::move(config));
    client_->Step(2);
    return tooltip;
  }

  OrderedMap<std::string, std::string> PresentExplanations() {
    const Recording<Shared<const CardData>> cards(client_->Get<GameStateRepository>().CardData());
    // Takes the latest card data, so some must have arrived before this is called.
    return cards.values.back()->localisation;
  }

  bool ArePicturesOn(const char* popup) {
    // A picture counts as missing while it has no sprite or still shows a placeholder. A popup
    // without downloaded pictures passes at once.
    return std::ranges::none_of(client_->Find(popup).FindAllBelow<DownloadedSprite>(), [](DownloadedSprite* picture) {
      const auto sprite = picture->Object().GetComponent<Image>()->GetSprite();
      return !sprite || sprite->name.starts_with("art/placeholders");
    });
  }
};

TEST_F(ExplanationsTest, OneTooltipShowsUntilThePlayerTurnsToSomethingElse) {
  LaunchIntoMenu();
  const TooltipHandle first = Explain({.text = "CURRENCY_COINS", .target = client_->Find("coinBar")});
  EXPECT_EQ(client_->TextOf("tooltipText"), "Coins");
  const Recording<Unit> gone(first.Cleared());
  // Showing a second tooltip clears the first, which reports it exactly once. The old handle is
  // then used again to show that it has no power over its successor.
  Explain({.text = "{Count} gems", .loc_params = {{"Count", "5"}}, .target = client_->Find("gemsBar")});
  EXPECT_EQ(gone.values.size(), 1u);
  first.Clear();
  EXPECT_EQ(client_->TextOf("tooltipText"), "{Count} gems") << "The second one was cleared by the first.";

  client_->Click("tabs/MainShopControl");
  EXPECT_FALSE(client_->IsShown("tooltipText"));
  Explain({.text = "CURRENCY_COINS"});
  client_->Click("tooltipText");
  EXPECT_FALSE(client_->IsShown("tooltipText"));
}

TEST_F(ExplanationsTest, ATooltipNamesWhatItIsGiven) {
  LaunchIntoMenu();
  // A parameter can be a plain number or a key that is itself looked up, as MELEE_SORT becomes
  // "Melee".
  Explain({.text = "TOOLTIP_READY_BARS", .loc_params = {{"DamageBoost", 25}, {"DamageType", TextKey("MELEE_SORT")}}});
  EXPECT_THAT(client_->TextOf("tooltipText"), StartsWith("Damage bonus, Melee: 25%"));
}

TEST_F(ExplanationsTest, ABlockingTooltipWaitsForItsButton) {
  LaunchIntoMenu();
  const Recording<Unit> read(Explain({.text = "MENU_CLAN_NOTE", .blocking = true}).Cleared());
  // Neither a click beside a blocking tooltip nor one on its text clears it. Only the button does,
  // and the blocker goes with it.
  client_->ClickAt({20, 20});
  client_->Click("tooltipText");
  EXPECT_TRUE(read.values.empty());
  client_->Click("tooltipButton");
  EXPECT_EQ(read.values.size(), 1u);
  EXPECT_FALSE(client_->IsShown("tooltip/inputBlocker"));
}

TEST_F(ExplanationsTest, ATooltipFollowsItsTargetAndOutlivesIt) {
  LaunchIntoMenu();
  SceneObject& target = client_->Find("MainBattleControl/warButton");
  Explain({.text = "MENU_CLAN_NOTE", .target = target, .lifespan = 2s});
  const Vec2 before = client_->PlaceOf("bubble");
  target.SetLocalPosition(target.LocalPosition() + Vec3(0, 200, 0));
  client_->Step(3);
  EXPECT_GT(client_->PlaceOf("bubble").y, before.y + 30);
  // Without its target the tooltip loses the pointer but keeps the bubble for the rest of its
  // lifespan of two seconds.
  target.Destroy();
  client_->Step(3);
  EXPECT_FALSE(client_->IsShown("pointer"));
  EXPECT_TRUE(client_->IsShown("bubble"));
  client_->StepFor(2s);
  EXPECT_FALSE(client_->IsShown("bubble"));
}

// Each name serves as the scene to open, as the place to look for pictures and as part of the
// screenshot's name. A popup added here needs a confirmButton, since the test waits for it and
// closes the popup with it.
constexpr const char* popups[] = {"TutorialDeployPopup",
                                  "TutorialAttacksPopup",
                                  "TutorialAttackTotalPopup",
                                  "TutorialAttackBoost",
                                  "TutorialAttackDirections",
                                  "TutorialReadyingPopup",
                                  "TutorialPsychic",
                                  "TutorialWarlordRules",
                                  "TutorialWarlordRulesTrigger",
                                  "TutorialTraits",
                                  "DeckTutorial",
                                  "FTUEMetaLoop",
                                  "FTUECampaignPreview",
                                  "CampaignFirstTime",
                                  "SeasonFirstTime",
                                  "ClansWelcomeScreen"};

// The popups leave pictures of themselves in gallery/tutorial/ beside the test's program.
TEST_F(ExplanationsTest, ThePopupsOfTheTutorialSayAllThatTheBackendExplainsInTheLanguageOfThePlayer) {
  LaunchIntoMenu();
  // Texts by language code, gathered over all popups and both sizes. An explanation may therefore
  // appear on any of the popups, as long as it appears somewhere.
  std::map<std::string, std::set<std::string>> read;
  for (const Vec2 size : {Vec2{540, 960}, Vec2{960, 540}}) {
    client_->SetWindowSize(size);
    for (const char* const popup : popups) {
      const Recording<DialogResult> result(
          client_->Get<IDialogService>().ShowDialog({.content_scene_name = popup, .fade_background = true})->Result());
      client_->StepFor(500ms);
      client_->StepUntil([&] { return client_->IsUsable("confirmButton") && ArePicturesOn(popup); });
      for (const auto& [language, code] : {std::pair{"English", "en"}, {"German", "de"}}) {
        client_->SetLanguage(language);
        // The explanations come with the card data, so the test waits until those match the
        // server's texts for the new language. Reading sooner could pick up texts of the previous
        // one. The popup stays open meanwhile and has to change its language in place.
        client_->StepUntil([&] { return PresentExplanations() == World::TutorialTexts(code); });
        client_->Step(2);
        client_->Screenshot(Format("gallery/tutorial/{0}-{1}-{2}.png", popup, size.x, code));
        for (const std::string& text : client_->Texts()) read[code].insert(text);
      }
      client_->Click("confirmButton");
      client_->StepUntil([&] { return !client_->IsShown("confirmButton"); });
      EXPECT_THAT(result.values, testing::ElementsAre(DialogResult::Ok)) << popup;
    }
  }
  for (const auto& [code, texts] : read) {
    for (const auto& [key, text] : World::TutorialTexts(code)) {
      // Every parameter is filled with "3", so a text counts as read only if a popup showed the
      // whole of it with 3 in each of those places.
      const std::string shown = FillParameters(text, [](std::string_view) { return "3"; });
      EXPECT_TRUE(texts.contains(shown)) << key << ": " << shown;
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
