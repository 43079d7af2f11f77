/*
 * Checks the views that show rewards, cards and traits, on a stage built from small pieces of
 * markup. The tests give a view its model or id and read back which parts are active, which texts
 * and sprites they show, or what a click has opened. One Services object stands in for audio, the
 * card viewer, the collection and the customisations; its list of items decides which cards are
 * known, and its list of openings records what the views have asked for. Traits come from a
 * repository instead, which TraitViewsTest binds to the canvas and takes down again in a set
 * order.
 */
#include "api/records/card_data.h"
#include "assets/install.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/plates/install.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "frontend/rewards/install.h"
#include "frontend/rewards/reward_view_model.h"
#include "frontend/rewards/trait_views.h"
#include "frontend/social/cosmetics/install.h"
#include "support/fake_collection.h"
#include "support/fake_customisations.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/faded_image.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

struct Services final : IAudioService, ICardViewerService, FakeCollection, FakeCustomisations {
  void TriggerEvent(int) override {}

  Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>&, const Shared<const CardModel>&) override {
    return nullptr;
  }
  Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>& character) override {
    opened.push_back("view " + character->id);
    return nullptr;
  }
  // The prefix records the flag, so "preview CHAR_1" and "upgrade CHAR_1" tell the two ways of
  // opening apart. No dialog is made.
  Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>& character, bool preview) override {
    opened.push_back((preview ? "preview " : "upgrade ") + character->id);
    return nullptr;
  }
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool) override {
    // Only the first trait is recorded, so the list must not be empty.
    opened.push_back("trait " + traits.front().id);
    return nullptr;
  }

  Observable<std::vector<Shared<CharacterModel>>> Items() const override { return items; }

  Observable<std::string> GetDescription(const CustomisationItemId& item) override {
    // Made up from type and id, so that a test can see in the text which item was asked for.
    return Return(item.type + " " + item.id);
  }

  // Starts with an empty list: no card is known until a test publishes some with OnNext.
  BehaviourSubject<std::vector<Shared<CharacterModel>>> items{{}};
  std::vector<std::string> opened;
};

class RewardViewsTest : public StageTest {
 protected:
  RewardViewsTest() {
    // Only stored here, to be run when the game is installed. It captures this and passes on the
    // address of services_, so the fixture has to outlive the game.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallAssets, InstallControls, InstallCosmetics, InstallPlates, InstallRewards}) {
        game.ComponentsOf(install);
      }
      // One object is registered under four interfaces, so all views write to the same record.
      game.Instance(&services_).As<IAudioService, ICardViewerService, ICollectionService, ICustomisationService>();
    };
  }

  // The parts of the tile that are seen.
  std::string PartsOf(const RewardModel& model) {
    // A tile named "tile" must be on the stage already. The model is copied, so callers can pass a
    // temporary.
    The<RewardViewModel>("tile").SetModel(std::make_shared<RewardModel>(model));
    std::string shown;
    for (const char* const part :
         {"rewardCurrencyImage", "cardViewer", "rewardImage", "rewardKindImage", "rewardText", "customisationBG",
          "rewardSwatchPanel", "amountLayout", "titleText", "newBanner", "claimedIcon"}) {
      // Active parts are joined with single spaces in the order of the list above, so expected
      // strings must keep to that order, whatever the layout of the tile.
      if (Object("tile").Find(part)->IsActive()) shown += std::string(shown.empty() ? "" : " ") + part;
    }
    return shown;
  }

  Services services_;
};

TEST_F(RewardViewsTest, ATileShowsEachKindOfRewardByItsOwnParts) {
  Show(R"(<include file="rewards/rewardTile" name="tile"/>)");
  using enum RewardType;
  // The amount is shown by kind: a single Currency has it, a single Wildcard has not, but two of
  // them have.
  const std::tuple<RewardType, int, const char*> cases[] = {
      {Currency, 1, "rewardCurrencyImage amountLayout"},
      {Character, 1, "cardViewer rewardImage amountLayout"},
      {Pack, 1, "rewardImage amountLayout"},
      {Wildcard, 1, "rewardImage titleText"},
      {Wildcard, 2, "rewardImage amountLayout titleText"},
      {Avatar, 1, "rewardImage customisationBG"},
      {Border, 1, "rewardImage customisationBG"},
      {CardSleeve, 1, "rewardImage customisationBG"},
      {WarlordFrame, 1, "rewardImage customisationBG"},
      {Banner, 1, "customisationBG rewardSwatchPanel"},
      {Title, 1, "rewardText customisationBG"},
      {Battlepass, 1, "rewardKindImage"},
      {CharacterTable, 3, "rewardKindImage amountLayout"},
      {None, 0, ""},
  };
  // The same tile is used throughout, so each row also checks that the parts of the row before are
  // switched off. The last one, None, must leave nothing.
  for (const auto& [type, amount, parts] : cases) {
    EXPECT_EQ(PartsOf({.reward_type = type, .asset_id = "ID", .amount = amount}), parts) << NameOf(type);
  }
  // The two flags overrule the kind: an Avatar shows its amount though it normally has none, and a
  // Currency hides it.
  EXPECT_EQ(PartsOf({.reward_type = Avatar, .amount = 1, .always_show_amount = true}),
            "rewardImage customisationBG amountLayout");
  EXPECT_EQ(PartsOf({.reward_type = Currency, .amount = 9, .always_hide_amount = true}), "rewardCurrencyImage");
}

TEST_F(RewardViewsTest, ATileTellsHowManyThereAreAndWhetherTheyAreNewOrClaimed) {
  Show(R"(<include file="rewards/rewardTile" name="tile"/>)");
  EXPECT_EQ(PartsOf({.reward_title = "CURRENCY_COINS",
                     .reward_type = RewardType::Currency,
                     .asset_id = "CN",
                     .amount = 2500,
                     .claimed = true,
                     .is_new_card = true}),
            "rewardCurrencyImage amountLayout titleText newBanner claimedIcon");
  // Texts and sprites are read only after a step of the client.
  Client().Step();
  // The amount 2500 gets an x in front and a comma between the thousands.
  EXPECT_EQ(Client().TextOf("amountText"), "x2,500");
  EXPECT_EQ(Client().TextOf("titleText"), "Coins");
  EXPECT_EQ(Client().SpriteOf("rewardCurrencyImage"), "art/icons/coin");
  // Called for its effect on the tile; the list of parts doesn't matter here.
  PartsOf({.reward_type = RewardType::Title, .asset_id = "TITLE_LEGEND"});
  Client().Step();
  // The text is the description from the fake service, the type "title" followed by the id.
  EXPECT_EQ(Client().TextOf("rewardText"), "title TITLE_LEGEND");
}

TEST_F(RewardViewsTest, ImagesFadeOnceTheRewardIsClaimed) {
  Show(R"(<object name="tile"><RewardViewModel defaultFadedMultiplier="0.1" claimedFadedMultiplier="0.7"/>
            <object name="picture"><FadedImage/></object></object>)");
  // Claimed comes first, so the second round shows that the image goes back from 0.7 to 0.1 and
  // doesn't keep the faded value.
  for (const bool claimed : {true, false}) {
    The<RewardViewModel>("tile").SetModel(std::make_shared<RewardModel>(RewardModel{.claimed = claimed}));
    EXPECT_FLOAT_EQ(The<FadedImage>("picture").Multiplier(), claimed ? 0.7f : 0.1f);
  }
}

TEST_F(RewardViewsTest, ACardOpensInItsOwnWayOnceItIsKnown) {
  Show(R"(<object name="cards"><object name="card" size="200 200"><Image kind="Solid"/><Button/>
            <CardViewerHelper itemButton="." viewMode="UpgradePreview"/></object></object>)");
  auto& card = The<CardViewerHelper>("card");
  // The id is set before the collection has any card. The click then opens nothing and the rarity
  // is Invalid, instead of a failure.
  card.SetCharacter("CHAR_1");
  Client().Click("card");
  EXPECT_THAT(services_.opened, testing::IsEmpty());
  EXPECT_EQ(card.GetCharacterRarity("CHAR_1"), Rarity::Invalid);

  const auto model = std::make_shared<CharacterModel>();
  model->id = "CHAR_1";
  model->rarity = Rarity::Epic;
  // The card is published without another SetCharacter, so the helper must find it by the id that
  // it already has.
  services_.items.OnNext({model});
  Client().Click("card");
  // The viewMode UpgradePreview leads to the upgrade screen with the preview flag set.
  EXPECT_THAT(services_.opened, ElementsAre("preview CHAR_1"));
  EXPECT_EQ(card.GetCharacterRarity("CHAR_1"), Rarity::Epic);
}

TEST_F(RewardViewsTest, OnlyAKnownCardGlowsInTheColourOfItsRarity) {
  // The mapping goes by the name of the rarity, here Epic to the material "glow". Both files are
  // written before Show, as the markup refers to them.
  Write("glows.xml",
        R"(<IdToMaterialMapping><objectiveIdToMaterial id="Epic" mappedMaterial="glow"/></IdToMaterialMapping>)");
  Write("glow.xml", "<Material/>");
  Show(R"(<object name="card"><CardViewerHelper rarityGlowMaterialMapping="glows"/>
            <object name="rarityGlowImage"><Image/></object></object>)");
  const auto model = std::make_shared<CharacterModel>();
  model->id = "CHAR_1";
  model->rarity = Rarity::Epic;
  services_.items.OnNext({model});
  // The unknown card comes second, so the glow of the first must be taken away again.
  for (const char* const id : {"CHAR_1", "CHAR_2"}) {
    The<CardViewerHelper>("card").SetCharacter(id, /*show_rarity_glow=*/true);
    EXPECT_EQ(The<Image>("rarityGlowImage").SharedMaterial() != nullptr, id == model->id) << id;
  }
}

class TraitViewsTest : public RewardViewsTest {
 protected:
  // Goes backwards through the set-up: first the views, then the binding that leads them to the
  // repository, then the state that owns it. In another order, views or binding would outlast the
  // repository. A test of this fixture must have put an object "traits" on the stage.
  void TearDown() override {
    Object("traits").Destroy();
    bound_.Dispose();
    state_.reset();
    RewardViewsTest::TearDown();
  }

  std::optional<GameState> state_;
  Subscription bound_;
};

TEST_F(TraitViewsTest, ATraitIsExplainedInTheWordsOfTheCardDatabase) {
  // The stage starts empty because the repository must be bound to the canvas before the views are
  // made. They are added afterwards with AddCopy.
  Show("");
  state_.emplace();
  bound_ = Object("canvas").GetContainer().Bind(&state_->repository);
  // The first label has its trait in the markup and asks for the title. The second gets its trait
  // from code and, without a textType, shows the description.
  Write("traits.xml", R"(<object name="traits">
      <label name="name"><TraitText traitId="AIM" textType="Title"/></label><label name="text" y="80"><TraitText/></label>
      <object name="icon" size="90 90" y="-200"><Image kind="Solid"/><Button/><TraitViewerHelper itemButton="."/>
        <image name="downloadedSprite" takesPointer="false"><DownloadedSprite/></image></object></object>)");
  Object("canvas").AddCopy(*Get<Assets>().Get<Template>("traits"));
  const auto cards = std::make_shared<CardData>();
  cards->traits["AIM"] = {.title = "Aim", .description = "Strikes first."};
  // The cards arrive when the views already exist, so the label "name" must take up its title
  // later, with no further call.
  state_->repository.SetCardData(cards);
  The<TraitText>("text").SetTrait("AIM");
  The<TraitViewerHelper>("icon").SetTrait("AIM");
  Client().Step();
  EXPECT_EQ(Client().TextOf("name"), "Aim");
  EXPECT_EQ(Client().TextOf("text"), "Strikes first.");
  EXPECT_TRUE(Client().IsShown("downloadedSprite"));
  Client().Click("icon");
  EXPECT_THAT(services_.opened, ElementsAre("trait AIM"));
  // An id that the card data lacks must replace the old trait completely: the text says so and the
  // icon of AIM disappears.
  The<TraitText>("text").SetTrait("GONE");
  The<TraitViewerHelper>("icon").SetTrait("GONE");
  Client().Step();
  EXPECT_FALSE(Client().IsShown("downloadedSprite")) << "the icon of another trait";
  EXPECT_EQ(Client().TextOf("text"), "This trait is not known.");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
