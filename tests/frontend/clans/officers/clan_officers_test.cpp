/*
 * Runs the officers' dialogs in a client: a test opens one through ClanOfficers, clicks controls
 * by name and checks the requests that were sent and the screens that are left. The first test
 * needs no client and checks which roles the model offers. The others begin with the player as
 * owner of the owls. A change is done when its answer and then a fresh profile have come, and Send
 * plays both.
 */
#include "frontend/clans/officers/clan_officers.h"

#include "api/records/profile_summary.h"
#include "frontend/clans/clan_views_fixture.h"
#include "frontend/clans/officers/officer_models.h"

namespace OrvikGames::Tamsic {
namespace {

using enum ClanPower;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

constexpr char promote[] = "/casual-clans/v2/promote-member", ban[] = "/casual-clans/v2/create-ban";
constexpr char list[] = "/casual-clans/v2/list-bans", profile[] = "/players/v4/me";

TEST(ClanChangeRoleModel, OffersWhatIsBelowTheOfficerButForThePresentRole) {
  // Offered are the roles below the officer's own without the one the member has, so a Coowner
  // gets Member and Admin for an Elder. An Owner is also offered Owner, which hands the clan over,
  // and where no power is known all five are offered.
  const struct {
    std::optional<ClanPower> officer, member;
    std::vector<ClanPower> offered;
  } cases[] = {{Owner, Admin, {Member, Elder, Coowner, Owner}},
               {Coowner, Elder, {Member, Admin}},
               {Admin, Member, {Elder}},
               {Member, Member, {}},
               {std::nullopt, std::nullopt, {Member, Elder, Admin, Coowner, Owner}}};
  for (const auto& [officer, member, offered] : cases) {
    const ClanChangeRoleModel model = {.promoter_power = officer, .promotee_power = member};
    EXPECT_EQ(model.ValidPowers(), offered);
  }
}

class ClanOfficersTest : public ClanViewsTest {
 protected:
  void SetUp() override { BeginWith(Officer("Owner")); }

  // The right to promote and to ban begins at Admin here, so an Admin keeps the dialogs and an
  // Elder loses them. The doubled braces are for Format.
  static std::string Officer(const std::string& power) {
    return Format(R"("clan":{{"archetype":{{"permissions":{{"minPromotePower":"Admin","minBanPower":"Admin"}}}},
                              "clan":{{"clanId":"owls","power":"{0}"}}}})",
                  power);
  }
  ClanOfficers& Officers() { return Get<ClanOfficers>(); }
  void OpenRoles() {
    Officers().ShowChangeRoleScreen({.id = "ilva", .display_name = "Ilva", .clan = ClanWidget{.clan_id = "owls"}});
    Client().StepFor(1s);
  }
  void Click(const char* control) {
    Client().Click(control);
    Client().StepFor(1s);
  }
  void Choose(const char* drop_down, const char* option) {
    Click(drop_down);
    Click(option);
  }
  // What went to this path last, which is then answered.
  std::string Send(std::string_view path) {
    FakeHttp::Exchange& sent = State().LastTo(path);
    sent.Answer("{}");
    Client().StepFor(1s);
    // The new profile still says Owner, so dialogs that close after this do so because the change
    // went through and not because the right was lost.
    State().LastTo(profile).Answer(ProfileText(Officer("Owner")));
    Client().StepFor(1s);
    return sent.request.body;
  }
};

TEST_F(ClanOfficersTest, ARoleIsGivenOnceItIsConfirmed) {
  OpenRoles();
  Choose("roleDropdown", "Officer");
  Click("changeRoleButton");
  EXPECT_THAT(Client().Texts(), Contains("The new role of Ilva: Officer."));
  Click("closeSign");
  EXPECT_EQ(Client().TextOf("roleDropdown"), "Officer") << "The choice stays.";
  Click("changeRoleButton");
  Click("confirmButton");
  // The role travels as a number, 2 for Officer and, in the next test, 4 for Leader.
  EXPECT_EQ(Send(promote), R"({"memberId":"ilva","power":2})");
  EXPECT_FALSE(Client().IsShown("ClanChangeRole") || Client().IsShown("AreYouSureScreen"));
}

TEST_F(ClanOfficersTest, TheClanIsHandedOverOnlyAfterTheSecondAnswer) {
  OpenRoles();
  Choose("roleDropdown", "Leader");
  Click("changeRoleButton");
  Click("confirmButton");
  EXPECT_THAT(Client().Texts(), Contains("You cannot take this back. Only the new leader can."));
  State().TakeRequests();
  Click("closeSign");
  Click("closeSign");
  EXPECT_THAT(State().TakeRequests(), IsEmpty());
  EXPECT_TRUE(Client().IsShown("ClanChangeRole"));
  // Both questions have to be answered again, as the first answer is not remembered.
  Click("changeRoleButton");
  Click("confirmButton");
  Click("confirmButton");
  EXPECT_EQ(Send(promote), R"({"memberId":"ilva","power":4})");
  EXPECT_FALSE(Client().IsShown("ClanChangeRole") || Client().IsShown("AreYouSureScreen"));
}

TEST_F(ClanOfficersTest, ADialogFollowsThePlayersOwnRoleAndGoesWithHisRight) {
  OpenRoles();
  Become(Officer("Admin"));
  Click("roleDropdown");
  EXPECT_THAT(Client().Texts(), AllOf(Contains("Elder"), Not(Contains("Leader"))));
  Client().Back();
  Click("changeRoleButton");
  EXPECT_TRUE(Client().IsShown("AreYouSureScreen"));
  Become(Officer("Elder"));
  Client().StepFor(2s);
  EXPECT_FALSE(Client().IsShown("ClanChangeRole") || Client().IsShown("AreYouSureScreen"));
}

TEST_F(ClanOfficersTest, AMemberIsBannedForTheChosenTime) {
  Officers().ShowClanBanMemberScreen({.id = "ilva", .display_name = "Ilva"});
  Client().StepFor(1s);
  Choose("durationDropdown", "A week");
  Click("banButton");
  EXPECT_THAT(Client().Texts(), Contains("Ilva will leave the clan, and be banned for a week."));
  Click("confirmButton");
  // A week is 7 times 24 times 3600, which is 604800 seconds.
  EXPECT_THAT(Send(ban), AllOf(HasSubstr(R"("memberId":"ilva")"), HasSubstr(R"("durationSeconds":604800)")));
  EXPECT_FALSE(Client().IsShown("ClanBanMember") || Client().IsShown("AreYouSureScreen"));
}

class ClanBanListTest : public ClanOfficersTest {
 protected:
  void Open() {
    Officers().ShowClanBanListScreen();
    Client().StepFor(1s);
  }
  void Answer(const std::string& bans) {
    State().LastTo(list).Answer(R"({"bans":[)" + bans + "]}");
    Client().StepFor(100ms);
  }
  // The age is text so that it can also be null. A ban of 90000 seconds that began 300 seconds ago
  // has 89700 left, so those with an age are still in force.
  static std::string Ban(const char* name, const char* age) {
    return Format(R"({{"memberId":"{0}","displayName":"{0}","bannedAtOffset":{1},"durationSeconds":90000}})", name,
                  age);
  }
  // Those in the list, from the top.
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const std::string& text : Client().Texts()) {
      // Other texts on the screen are passed over. A test that uses another name must add it here
      // to see it.
      if (text == "Ada" || text == "Bram" || text == "Cleo") names.push_back(text);
    }
    return names;
  }
};

TEST_F(ClanBanListTest, HasAllPagesWithTheNewestFirstAndIsSearchedByName) {
  Open();
  EXPECT_TRUE(Client().IsShown("loading"));
  Answer(Ban("Bram", "-200") + ',' + Ban("Ada", "-300"));
  // The next page is asked for by the last ban of the one before, which is Ada though Bram is
  // newer.
  EXPECT_THAT(State().LastTo(list).request.body, HasSubstr(R"("memberId":"Ada")"));
  Answer(Ban("Cleo", "-100") + ',' + Ban("Nobody", "null"));
  Answer("");
  EXPECT_THAT(Names(), ElementsAre("Cleo", "Bram", "Ada"));
  State().TakeRequests();
  // Matches anywhere in the name and in either case: Bram has an a, Cleo has none.
  Client().TypeInto("searchField", "A");
  EXPECT_THAT(Names(), ElementsAre("Bram", "Ada"));
  Client().TypeInto("searchField", "x");
  EXPECT_TRUE(Client().IsShown("nothing"));
  EXPECT_THAT(State().TakeRequests(), IsEmpty());

  Click("Close");
  Open();
  EXPECT_EQ(Client().TextOf("searchField"), "Name of a player");
}

TEST_F(ClanBanListTest, StopsAtAPageThatBringsNothingNew) {
  Open();
  Answer(Ban("Bram", "-200"));
  // A page with no new member ends the fetching, as otherwise the same answer could keep it going
  // for ever.
  Answer(Ban("Bram", "-200"));
  EXPECT_THAT(Names(), ElementsAre("Bram"));
  EXPECT_FALSE(State().LastTo(list).IsAwaited());
}

TEST_F(ClanBanListTest, KeepsWhatItHasWhenAnotherFetchFails) {
  Client().Tolerate("RequestException");
  Open();
  Answer(Ban("Bram", "-200"));
  Answer("");
  Officers().ShowUnbanConfirm("Bram", "Bram");
  Client().StepFor(1s);
  Click("closeSign");
  EXPECT_THAT(Names(), ElementsAre("Bram"));
  // By now the bans have been asked for again, and losing this request must not empty the list.
  State().LastTo(list).Lose();
  Client().StepFor(1s);
  EXPECT_THAT(State().errors.reports, SizeIs(1));
  EXPECT_THAT(Names(), ElementsAre("Bram"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
