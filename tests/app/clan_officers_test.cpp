/*
 * Follows the leader of a clan through one long walk: a member gets another role, is banned, and
 * is let off again. The constructor goes from the menu by way of the player's profile to the
 * clan's screen, where the test begins. Each step that the server must answer is awaited by its
 * effect on the screen, for up to a minute, before the next is taken, because the next one builds
 * on it.
 */
#include "frontend/plates/name_plate_view_model.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ClanOfficersWalk : public GameTest {
 protected:
  ClanOfficersWalk() {
    LaunchIntoMenu();
    client_->SetWindowSize({540, 1080});
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
    client_->Click("namePlate/profileButton");
    Await("profilePage");
    client_->Click("clanWidget/widgetButton");
    Await("ClanScreen/nameText");
  }

  void Await(const std::string& control) {
    client_->StepUntil([&] { return client_->IsShown(control); }, 1min);
    client_->StepFor(500ms);
  }
  void AwaitEndOf(const std::string& control) {
    client_->StepUntil([&] { return !client_->IsShown(control); }, 1min);
    client_->StepFor(500ms);
  }
  // Of a member, or of somebody who is banned.
  void OpenProfileFrom(const std::string& list, const std::string& name) {
    client_->StepUntil([&] { return Shows(name); }, 1min);
    // The buttons of the plates share one name, so the plate with the wanted player is renamed,
    // and the path leads to its button.
    for (NamePlateViewModel* const plate : client_->Find(list).FindAllBelow<NamePlateViewModel>()) {
      if (plate->Model()->display_name == name) plate->Object().SetName("wanted");
    }
    client_->Click("wanted/profileButton");
    Await("clanButtons");
  }
  void Choose(const std::string& drop_down, const std::string& option) {
    client_->Click(drop_down);
    client_->StepFor(500ms);
    client_->Click(option);
    client_->StepFor(500ms);
  }
  // Presses the button of the dialog, and confirms.
  void Confirm(const std::string& button) {
    client_->Click(button);
    Await("confirmButton");
    client_->Click("confirmButton");
    // The answer is not awaited here, just the end of the question. Callers wait for the effect
    // themselves.
    AwaitEndOf("AreYouSureScreen");
  }
};

TEST_F(ClanOfficersWalk, TheLeaderChangesTheRoleOfAMemberBansHimAndLetsHimOffAgain) {
  OpenProfileFrom("membersContainer", "Tilly");
  client_->Click("changeRoleButton");
  Await("ClanChangeRole");
  Choose("roleDropdown", "Elder");
  Confirm("ClanChangeRole/changeRoleButton");
  // The new role on the profile shows that the change has gone through before the ban is asked
  // for.
  client_->StepUntil([&] { return client_->TextOf("clanWidget/powerText") == "Elder"; }, 1min);

  client_->Click("banButton");
  Await("ClanBanMember");
  Choose("durationDropdown", "A month");
  Confirm("ClanBanMember/banButton");
  // The button to lift the ban appears in place of a message, and tells that the ban holds.
  Await("unbanButton");
  client_->Back();
  Await("ClanScreen/nameText");
  client_->StepUntil([&] { return !Shows("Tilly"); }, 1min);

  client_->Click("bansButton");
  // The same profile is reached from the other list, since the member is no longer among the
  // members.
  OpenProfileFrom("bansList", "Tilly");
  Confirm("unbanButton");
  AwaitEndOf("unbanButton");
  client_->Back();
  Await("ClanBanList");
  client_->StepUntil([&] { return !Shows("Tilly"); }, 1min);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
