/*
 * Draws the cosmetics on a stage, first a tile by itself and then the whole edit screen.
 * CosmeticsOnStageTest installs what both need, with fakes for sound, errors and the customisation
 * service. The two fixtures derived from it show their page in the constructor, after which the
 * tests hand models straight to the view models. What they check is what can be seen, where it
 * stands and which shape it has.
 */
#include "assets/install.h"
#include "foundation/install.h"
#include "frontend/plates/install.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/social/cosmetics/edit_customisation_screen_view_model.h"
#include "frontend/social/cosmetics/install.h"
#include "support/error_desk.h"
#include "support/fake_customisations.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"

namespace OrvikGames::Tamsic {
namespace {

class CosmeticsOnStageTest : public StageTest {
 protected:
  CosmeticsOnStageTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallAssets);
      InstallControls(game);
      InstallDialogs(game);
      InstallLayouts(game);
      InstallLists(game);
      game.ComponentsOf(InstallCosmetics);
      game.ComponentsOf(InstallPlates);
      // The two pools name the layout files from which the tiles and the tabs of the screen are
      // made.
      BindPool<CustomisationItemViewModel::Pool>(game, "rewards/cosmetic", {});
      BindPool<CustomisationTabViewModel::Pool>(game, "social/cosmeticTab", {});
      game.Instance<IAudioService*>(&silence_);
      game.Instance<IErrorService*>(&errors_);
      game.Instance<ICustomisationService*>(&customisations_);
    };
  }

  Silence silence_;
  ErrorDesk errors_;
  FakeCustomisations customisations_;
};

class CosmeticTileTest : public CosmeticsOnStageTest {
 protected:
  // The constructor of the base has run by now, so install_ is set before the page is shown.
  CosmeticTileTest() { Show(R"(<include file="rewards/cosmetic" name="tile"/>)"); }

  // The parts of the tile that are seen.
  std::string PartsOf(const CustomisationItemModel& item) {
    // Hands over a copy, handlers included. Changing item afterwards does nothing to the tile
    // until it is passed in again.
    The<CustomisationItemViewModel>("tile").SetModel(std::make_shared<CustomisationItemModel>(item));
    std::string shown;
    for (const char* const part :
         {"itemImage", "itemSwatchContainer", "itemText", "equippedSign", "lockedOverlay", "newItemCTA"}) {
      // The names come in the order of this list, parted by spaces, so the expected texts must
      // keep to it.
      if (Object("tile").Find(part)->IsActive()) shown += std::string(shown.empty() ? "" : " ") + part;
    }
    return shown;
  }
};

TEST_F(CosmeticTileTest, ShowsEachTypeInItsPlaceAndOnlyWhatIsUnlockedAsNew) {
  using enum CustomisationType;
  const struct {
    CustomisationItemModel item;
    const char* parts;
  } cases[] = {{{"A", Avatar}, "itemImage"},
               {{"S", CardSleeve, true}, "itemImage equippedSign"},
               {{"B", Banner}, "itemSwatchContainer"},
               {{"T", Title, false, true, true}, "itemText newItemCTA"},
               {{"F", WarlordFrame, false, false, true}, "itemImage lockedOverlay"},
               {{"X", Invalid}, ""}};
  for (const auto& [item, parts] : cases) EXPECT_EQ(PartsOf(item), parts) << item.id;
}

TEST_F(CosmeticTileTest, APressTellsWhichItIsUnlessItIsLocked) {
  std::string chosen;
  CustomisationItemModel item = {"A", CustomisationType::Avatar, false, true, true};
  // chosen is captured by reference and collects each press, so a second one would show up as more
  // text.
  item.on_clicked += [&](const std::string& id, CustomisationType type, bool is_new) {
    chosen += Format("{0} {1} {2};", id, static_cast<int>(type), is_new);
  };
  PartsOf(item);
  Client().Step();
  Client().Click("tile");
  item.unlocked = false;
  // The same item goes in again, now locked. The tile has to take this from the new model and
  // become unusable.
  PartsOf(item);
  Client().Step();
  EXPECT_FALSE(Client().IsUsable("tile"));
  EXPECT_EQ(chosen, "A 0 True;");
}

class CosmeticsScreenTest : public CosmeticsOnStageTest {
 protected:
  CosmeticsScreenTest() { Show(R"(<include file="dialogs/EditCustomisationScreen" name="screen"/>)"); }

  void Draw(const EditCustomisationScreenModel& model) {
    // The view model is found by the kind of model it takes, so the test does not depend on its
    // class.
    Object("screen").GetComponent<IViewModel<EditCustomisationScreenModel>>()->SetModel(
        std::make_shared<EditCustomisationScreenModel>(model));
    // Gives the layout a few steps to settle, since the tests read sizes and places right after
    // drawing.
    Client().Step(3);
  }
};

TEST_F(CosmeticsScreenTest, WhatIsChosenIsShownWhereOthersSeeItAboveTilesOfItsShape) {
  // The model has a name plate but neither tabs nor items, which the screen takes as still
  // loading.
  EditCustomisationScreenModel screen = {.name_plate = std::make_shared<NamePlateModel>("Ilva", std::nullopt)};
  Draw(screen);
  EXPECT_TRUE(Client().IsShown("loadingText"));

  enum class Shape { Square, Wide, High };
  using enum CustomisationType;
  // Each type has one preview and one shape of tile. Avatars, borders, banners and titles are
  // tried on the name plate, sleeves and frames on previews of their own.
  const struct {
    CustomisationType type;
    const char* preview;
    Shape shape;
  } cases[] = {{Avatar, "namePlate", Shape::Square},       {Banner, "namePlate", Shape::Wide},
               {Border, "namePlate", Shape::Square},       {Title, "namePlate", Shape::Wide},
               {CardSleeve, "sleevePreview", Shape::High}, {WarlordFrame, "framePreview", Shape::High}};
  for (const auto& [type, preview, shape] : cases) {
    screen.current_tab = type;
    // A single open tab with 12 new items, so the text of the sign can be checked without telling
    // tabs apart.
    screen.tabs = {std::make_shared<CustomisationTabModel>(CustomisationTabModel{type, true, 12})};
    screen.items = {std::make_shared<CustomisationItemModel>(CustomisationItemModel{"ANY", type})};
    Draw(screen);
    EXPECT_FALSE(Client().IsShown("loadingText"));
    EXPECT_EQ(Client().TextOf("newCustomisationsCTA"), "12");
    for (const char* const part : {"namePlate", "sleevePreview", "framePreview"}) {
      // Exactly the expected preview may be visible, so one left over from the round before would
      // fail here.
      EXPECT_EQ(Client().IsShown(part), std::string_view(part) == preview) << preview;
    }
    const Vec2 size = Object("icons").FindBelow<CustomisationItemViewModel>()->Object().GetRect().size;
    // A tile counts as square when both sides are equal, so even a small difference makes it wide
    // or high.
    EXPECT_EQ(size.x > size.y ? Shape::Wide : size.x < size.y ? Shape::High : Shape::Square, shape) << preview;
  }
}

TEST_F(CosmeticsScreenTest, InAWideWindowTheTilesStandBesideThePreviewAndOtherwiseBelowIt) {
  EditCustomisationScreenModel screen = {.name_plate = std::make_shared<NamePlateModel>("Ilva", std::nullopt),
                                         .tabs = {std::make_shared<CustomisationTabModel>()},
                                         .current_tab = CustomisationType::Title};
  // Redraws the screen with this many tiles and tells the y of the whole list. The tiles share one
  // model, as nothing but their number matters.
  const auto height_of_tiles = [&](int count) {
    screen.items.assign(count, std::make_shared<CustomisationItemModel>("ANY", CustomisationType::Title));
    Draw(screen);
    return Client().PlaceOf("icons").y;
  };
  Client().SetWindowSize({960, 540});
  const float middle = height_of_tiles(2);
  // In the wide window two or six tiles leave the list at the same y, give or take 1, and the
  // plate is within 80 of it, so they stand side by side.
  EXPECT_NEAR(height_of_tiles(6), middle, 1);
  EXPECT_NEAR(Client().PlaceOf("namePlate").y, middle, 80);
  Client().SetWindowSize({540, 960});
  // In the high window the y does depend on the number: with two tiles it is more than 20 above
  // the value for six, yet still less than that of the tabs.
  EXPECT_GT(height_of_tiles(2), height_of_tiles(6) + 20);
  EXPECT_LT(height_of_tiles(2), Client().PlaceOf("tabs").y);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
