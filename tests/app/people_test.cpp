#include "frontend/menu/i_tab_provider.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class PeopleTest : public GameTest {
 protected:
  void Enter(const std::string& player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = player});
    client_->SetWindowSize({540, 1080});
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
    DeclineOffer();
  }

  void OpenInbox() {
    client_->Click("namePlate/profileButton");
    client_->StepUntil([&] { return client_->IsShown("inboxTab"); });
    client_->Click("inboxTab");
    client_->StepUntil([&] { return client_->IsShown("inboxList"); });
  }

  // The page that the menu has turned to, once all dialogs are gone.
  bool IsOnClansTab() const {
    return !client_->IsShown("PlayerProfile") && client_->IsShown("screens/MainGuildControl");
  }
};

}  // namespace
}  // namespace OrvikGames::Tamsic
