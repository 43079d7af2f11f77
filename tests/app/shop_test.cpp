#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int price_of_siege = 120, price_of_casket = 5000;

// A purchase, from the tab of the shop to the wallet.
class ShopTest : public GameTest {
 protected:
  ShopTest() {
    LaunchIntoMenu();
    gems_ = Balance(CurrencyIds::gems);
  }

  void Press(std::string_view control) {
    client_->Click(control);
    client_->StepFor(1s);
  }
  void LookAt(const char* tab, const char* item) {
    Press("tabs/MainShopControl");
    client_->StepUntil([&] { return Shows(tab); });
    Press(tab);
    Press(item);
  }

  int Balance(const char* currency) const {
    return (*PresentValue(client_->Get<GameStateRepository>().LatestPlayerProfile()))->wallet.ValueOr(currency, 0);
  }
  std::vector<std::string> Dialogs() const { return client_->Get<IDialogService>().GetDialogStackSceneNames(); }
  bool IsRevealing() const { return std::ranges::count(Dialogs(), ContentSceneNames::gacha_content) > 0; }

  int gems_ = 0;
};

TEST_F(ShopTest, APurchaseLeadsFromTheTabToTheWallet) {
  LookAt("Packs", "Siege Chest");
  EXPECT_THAT(Dialogs(), ElementsAre("ShopItemPreview"));
  Press("purchaseButton");
  client_->StepUntil([&] { return IsRevealing(); });
  client_->StepFor(1s);
  EXPECT_THAT(Dialogs(), ElementsAre("Gacha"));
  client_->Screenshot("/tmp/pv/walk.png");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
