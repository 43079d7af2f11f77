/*
 * Follows the player from his name plate in the menu to his profile, and on to his trophies, his
 * inbox and the profile of someone who wrote to him. The constructor has already launched the game
 * and opened the battle tab, so each test starts where the name plate can be clicked. Pages load
 * from the server, so the tests wait for conditions, up to a minute each, instead of for fixed
 * times.
 */
#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ProfileTest : public GameTest {
 protected:
  ProfileTest() {
    LaunchIntoMenu();
    client_->SetWindowSize({540, 1080});
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
  }

  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 1min); }
  void OpenProfile() {
    client_->Click("namePlate/profileButton");
    Await([&] { return client_->IsShown("profilePage"); });
  }
  std::string Name() const { return client_->TextOf("PlayerProfile/namePlate/nameText"); }
  // The text is read only while it is shown, and "none" stands for a player without a role. The
  // tests can thus wait for the loss of a clan as for any other role.
  std::string Role() const {
    return client_->IsShown("clanViewModel/powerText") ? client_->TextOf("clanViewModel/powerText") : "none";
  }
};

TEST_F(ProfileTest, FromHisOwnThePlayerReachesHisTrophiesAndWhoeverHasWrittenToHim) {
  OpenProfile();
  const std::string own_name = Name();
  client_->Click("trophies");
  Await([&] { return client_->IsShown("SeasonTrophyCount"); });
  client_->Back();
  Await([&] { return !client_->IsShown("SeasonTrophyCount") && client_->IsShown("inboxTab"); });

  client_->Click("inboxTab");
  Await(
      [&] { return client_->IsShown("inboxList/content") && !client_->Find("inboxList/content").Children().empty(); });
  // Rows of the list are not told apart by name, so the first one gets a name of its own for the
  // paths below.
  client_->Find("inboxList/content").Children()[0]->SetName("entry");
  const std::string writer = client_->TextOf("entry/playerWidget/nameText");
  client_->Click("entry/playerWidget/profileButton");
  // The page's name is compared as well, since the player's own profile uses the same page.
  Await([&] { return client_->IsShown("profilePage") && Name() == writer; });
  EXPECT_FALSE(client_->IsShown("inboxTab") || client_->IsShown("editProfileButton"));
  client_->Back();
  Await([&] { return client_->IsShown("inboxPanel"); });
  client_->Click("profileTab");
  Await([&] { return client_->IsShown("profilePage"); });
  EXPECT_EQ(Name(), own_name);
}

TEST_F(ProfileTest, ThePlayersPlaceInHisClanIsToldAnewWhileHeLooksOn) {
  OpenProfile();
  EXPECT_EQ(Role(), "Leader");
  // The server changes the role while the profile stays open, and the page must follow without
  // being opened again.
  Server().Take(Shortcut::ChangeRole);
  Await([&] { return Role() == "Co-leader"; });
  Server().Take(Shortcut::SendAway);
  Await([&] { return Role() == "none" && !client_->IsShown("PlayerProfile/clanName"); });
}

TEST_F(ProfileTest, OneThatCannotBeFetchedLeavesThePlayerInTheMenu) {
  for (const Fault::Kind kind : {Fault::Error, Fault::CutOff}) {
    const Subscription fault = SwitchOn({.kind = kind, .path = "/profiles", .times = 1});
    client_->Click("namePlate/profileButton");
    Await([&] { return client_->IsShown("Continue"); });
    client_->Click("Continue");
    Await([&] { return !client_->IsShown("PlayerProfile") && !client_->IsShown("Continue"); });
    client_->TakeErrors();
  }
  // Each fault struck only once, so the profile must open now, which shows that the failures left
  // nothing blocked.
  OpenProfile();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
