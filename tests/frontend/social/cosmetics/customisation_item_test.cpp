/*
 * Draws a single cosmetic tile on a stage and checks which of its parts a model brings into view
 * and what a press reports. Sound and the customisation service are replaced by fakes. A test
 * hands a model to PartsOf, which gives it to the tile and reads back the names of the active
 * parts.
 */
#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/social/install.h"
#include "support/fake_customisations.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

struct Silence final : IAudioService {
  void TriggerEvent(int) override {}
};

class CosmeticTileTest : public StageTest {
 protected:
  CosmeticTileTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallSocial);
      game.Instance<IAudioService*>(&silence_);
      game.Instance<ICustomisationService*>(&customisations_);
    };
    Show(R"(<include file="rewards/cosmetic" name="tile"/>)");
  }

  // The parts of the tile that are seen.
  std::string PartsOf(const CustomisationItemModel& item) {
    // The tile gets a copy, so a later change to item reaches it by another call of PartsOf and
    // not by itself.
    The<CustomisationItemViewModel>("tile").SetModel(std::make_shared<CustomisationItemModel>(item));
    std::string shown;
    for (const char* const part :
         {"itemImage", "itemSwatchContainer", "itemText", "equippedSign", "lockedOverlay", "newItemCTA"}) {
      if (Object("tile").Find(part)->IsActive()) shown += std::string(shown.empty() ? "" : " ") + part;
    }
    return shown;
  }

  Silence silence_;
  FakeCustomisations customisations_;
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
  item.on_clicked += [&](const std::string& id, CustomisationType type, bool is_new) {
    chosen += Format("{0} {1} {2};", id, static_cast<int>(type), is_new);
  };
  // The handler has to be added before this call, because it travels with the copy of the model.
  PartsOf(item);
  Client().Step();
  Client().Click("tile");
  item.unlocked = false;
  PartsOf(item);
  Client().Step();
  EXPECT_FALSE(Client().IsUsable("tile"));
  // The text holds one press: the id, the number of the type and whether the item was new.
  EXPECT_EQ(chosen, "A 0 True;");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
