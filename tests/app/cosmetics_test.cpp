/*
 * Follows a new avatar and a card sleeve from the profile's editor to the places where they are
 * worn: the menu's name plate, the versus screen and the battle panel. Open and Close lead into
 * the editor and out again, and Choose needs the tab with the wanted tile to be open or opening.
 * Tiles and plates are checked through their models, sleeves by the picture shown.
 */
#include <algorithm>

#include "frontend/plates/name_plate_view_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class CosmeticsWalkTest : public GameTest {
 protected:
  void Open() {
    client_->Click("ownNamePlate/profileButton");
    client_->StepUntil([&] { return client_->IsShown("editProfileButton"); });
    client_->Click("editProfileButton");
    client_->StepUntil([&] { return client_->IsShown("EditCustomisationScreen/tabs/title"); });
  }
  // Back to the menu.
  void Close() {
    // The first step back leaves the editor, the second the profile beneath it. The wait between
    // them keeps the second from coming while the editor is still closing.
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown("EditCustomisationScreen"); });
    client_->StepFor(500ms);
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown("PlayerProfile"); });
  }

  // Gives null until the tile exists, which Choose uses as its condition for waiting.
  const CustomisationItemViewModel* Tile(const std::string& id) const {
    for (const auto* const tile : client_->Find("icons").FindAllBelow<CustomisationItemViewModel>()) {
      if (tile->Model()->id == id) return tile;
    }
    return nullptr;
  }
  // On the tab that is open or opening.
  void Choose(const std::string& id) {
    client_->StepUntil([&] { return Tile(id) != nullptr; });
    client_->StepFor(500ms);
    // The client finds controls by name, so the tile is named after its id to make this one tile
    // clickable.
    Tile(id)->Object().SetName(id);
    client_->Click(id);
    EXPECT_TRUE(Tile(id)->Model()->equipped) << id;
  }

  std::string AvatarOn(const char* plate) const {
    return client_->Find(plate).FindBelow<NamePlateViewModel>()->Model()->avatar_id;
  }
  // In a battle, also while the player's panel makes room for his cards.
  bool IsOnPanel(const std::string& avatar) const {
    const auto plates = client_->Get<Scenes>().Find("Battle")->Top().FindAllBelow<NamePlateViewModel>(Hidden::Include);
    // A plate may not have its model yet, so that is checked before the avatar is read.
    return std::ranges::any_of(plates, [&](const NamePlateViewModel* plate) {
      return plate->Object().Name() == "playerNamePlate" && plate->Model() && plate->Model()->avatar_id == avatar;
    });
  }
  bool IsPictured(const char* control, const char* id) const {
    return client_->IsShown(control) && client_->SpriteOf(control).find(id) != std::string::npos;
  }
  // The member pointer picks which cosmetic to read. A profile without any customisation is read
  // as a default one, so a waiting test just goes on waiting.
  std::string Worn(std::string PlayerCustomisations::*part) const {
    return Profile()->customisation.value_or(PlayerCustomisations()).*part;
  }
};

TEST_F(CosmeticsWalkTest, ACosmeticGoesFromNewToThePlateInABattle) {
  LaunchIntoMenu();
  client_->SetWindowSize({540, 960});
  Open();
  client_->StepUntil([&] { return Tile("AVATAR_GRUKK") != nullptr; });
  EXPECT_TRUE(Tile("AVATAR_GRUKK")->Model()->is_new);
  Choose("AVATAR_GRUKK");
  EXPECT_EQ(AvatarOn("EditCustomisationScreen/namePlate"), "AVATAR_GRUKK");
  client_->Click("Card sleeve");
  Choose("SLEEVE_LINEN");
  Close();
  EXPECT_EQ(AvatarOn("ownNamePlate"), "AVATAR_GRUKK");
  // The tile is marked as equipped at once, but the profile may follow later, so it is waited for
  // before the battle starts.
  client_->StepUntil([&] { return Worn(&PlayerCustomisations::card_sleeve) == "SLEEVE_LINEN"; });

  GoToBattle();
  client_->StepUntil([&] { return client_->IsShown("versus"); });
  EXPECT_EQ(AvatarOn("versus/playerSide/namePlate"), "AVATAR_GRUKK");
  client_->StepUntil([&] { return IsPictured("versus/playerSide/card1/cardBack", "SLEEVE_LINEN"); });
  client_->StepUntil([&] { return IsOnPanel("AVATAR_GRUKK"); }, 1min);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
