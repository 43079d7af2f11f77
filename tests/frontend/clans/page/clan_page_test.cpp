/*
 * Opens a clan's page in a client by a click on the clan's widget and plays the backend for it. A
 * click sends a request or asks for confirmation, the test answers through Asked, and StepFor
 * gives the page time to show the result. Joining and leaving are followed by a request for the
 * profile. Two tests lose an answer on purpose, to check that a second try ends as if the first
 * had been heard.
 */
#include "frontend/clans/clan_views_fixture.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/name_plate_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

constexpr char join[] = "/casual-clans/v2/owls/join", page[] = "/casual-clans/v2/clan/owls";
constexpr char leave[] = "/casual-clans/v2/leave-clan", profile[] = "/players/v4/me";

// The owls, as the backend tells of them, with these members of the clan more.
std::string Owls(const std::string& more = R"("type":"Public")", const std::string& members = "") {
  // The text in more follows a comma in the JSON, so it must not be empty, while members may be.
  return Format(R"({{"clan":{{"clanId":"owls","name":"Owls","numMembers":3,"maxMembers":10,{0}}},"members":[{1}]}})",
                more, members);
}

class ClanPageTest : public ClanViewsTest {
 protected:
  void SetUp() override {
    BeginWith(R"("rank":5)");
    State().layers.SetOverrides({R"({"clans":{"isEnabled":true},"notifications":{"isEnabled":true}})"});
  }

  void Open(const std::string& answer = Owls()) {
    Get<IClansService>().CreateClanWidgetModel({.clan_id = "owls", .name = "Owls"})->on_widget_clicked();
    Client().StepFor(1s);
    // An empty text leaves the request open, for tests that look at the loading page or refuse the
    // request.
    if (!answer.empty()) Answer(answer);
  }
  void Answer(const std::string& answer) {
    Asked(page).Answer(answer);
    Client().StepFor(1s);
  }
  FakeHttp::Exchange& Asked(std::string_view path) { return State().LastTo(path); }
  bool IsOpen() { return Client().IsShown("ClanScreen"); }
};

TEST_F(ClanPageTest, ListsWhoHasWonMostAndThenWhoLeads) {
  Open("");
  EXPECT_TRUE(Client().IsShown("loading"));
  const auto member = [](const char* name, const char* more) {
    return Format(R"({{"id":"{0}","displayName":"{0}"{1}}})", name, more);
  };
  // The members come in the reverse of the expected order. Ada has 10 trophies and Wim 5, which
  // makes 15, and Olga goes before Elda, who has none either, because Olga is the owner.
  Answer(Owls(R"("type":"Private")", member("Elda", R"(,"clan":{"name":"Owls","power":"Elder"})") + ',' +
                                         member("Olga", R"(,"clan":{"name":"Owls","isOwner":true})") + ',' +
                                         member("Wim", R"(,"totalTrophyCount":5)") + ',' +
                                         member("Ada", R"(,"totalTrophyCount":10)")));
  std::vector<std::string> names;
  for (const NamePlateViewModel* const plate : Object("membersContainer").FindAllBelow<NamePlateViewModel>())
    names.push_back(plate->Model()->display_name);
  EXPECT_THAT(names, ElementsAre("Ada", "Wim", "Olga", "Elda"));
  EXPECT_EQ(Client().TextOf("trophies/value"), "15");
  // This is the clan's own numMembers, not the four members listed.
  EXPECT_EQ(Client().TextOf("members/value"), "3/10");
  EXPECT_EQ(Client().TextOf("minRank/value"), "1");
  EXPECT_THAT(Client().Texts(), AllOf(Contains("Leader"), Contains("Elder")));
}

TEST_F(ClanPageTest, OneThatCannotBeFetchedClosesAndSaysWhyUnlessTheClanIsNoMore) {
  Client().Tolerate("RequestException");
  // The reports add up over both passes, so 1 after clan_not_found means that it added none.
  for (const auto& [code, reports] : {std::pair("overloaded", 1u), {"clan_not_found", 1u}}) {
    Open("");
    Asked(page).Refuse(code);
    Client().StepFor(1s);
    EXPECT_FALSE(IsOpen()) << code;
    EXPECT_THAT(State().errors.reports, SizeIs(reports)) << code;
  }
}

TEST_F(ClanPageTest, ThePlayerJoinsOnceAndHisProfileTellsOfItThoughThePageHasGone) {
  Open();
  State().TakeRequests();
  Client().Click("joinButton");
  // The first request is still unanswered, so a second click must not send another.
  Client().Click("joinButton");
  EXPECT_THAT(State().TakeRequests(), ElementsAre(join));
  Asked(join).Answer(R"({"didJoin":true})");
  Client().StepFor(1s);
  EXPECT_FALSE(IsOpen());
  EXPECT_THAT(State().TakeRequests(), Contains(testing::StartsWith(profile)));
}

TEST_F(ClanPageTest, ARequestIsSentOnceAndAgainOnlyIfItMayHaveBeenLost) {
  Client().Tolerate("RequestException");
  Open(Owls(R"("type":"Requests")"));
  Client().Click("requestButton");
  Asked(join).Lose();
  Client().StepFor(1s);
  EXPECT_TRUE(Client().IsUsable("requestButton"));
  Client().Click("requestButton");
  // This refusal tells that the lost request had arrived after all, so the button says that it was
  // sent. It is still reported, as the second of two.
  Asked(join).Refuse("duplicate_detected");
  Client().StepFor(1s);
  EXPECT_THAT(State().errors.reports, SizeIs(2));
  EXPECT_EQ(Client().TextOf("requestButton"), "Request sent");
  EXPECT_FALSE(Client().IsUsable("requestButton"));
}

TEST_F(ClanPageTest, WhoFindsTheClanNoLongerOpenToAllHasAskedInstead) {
  Open();
  Client().Click("joinButton");
  // The backend took it as a request to join. The page is then fetched again and shows the clan's
  // new type.
  Asked(join).Answer(R"({"didJoin":false})");
  Client().StepFor(1s);
  Answer(Owls(R"("type":"Requests")"));
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(Client().TextOf("requestButton"), "Request sent");
}

TEST_F(ClanPageTest, WhoHasAClanIsAskedBeforeHeMoves) {
  Become(R"("rank":5,"clan":{"clan":{"clanId":"bats","numMembers":4}})");
  Open();
  State().TakeRequests();
  Client().Click("joinButton");
  Client().StepFor(1s);
  // Closing the question leaves him with the bats, and no request to join goes out.
  Client().Click("closeSign");
  Client().StepFor(1s);
  EXPECT_THAT(State().TakeRequests(), Not(Contains(join)));
  Answer(Owls());
  Client().Click("joinButton");
  Client().StepFor(1s);
  Client().Click("confirmButton");
  Asked(join).Answer(R"({"didJoin":true})");
  Client().StepFor(1s);
  Asked(profile).Answer(ProfileText());
  Client().StepFor(1s);
  EXPECT_FALSE(IsOpen() || Client().IsShown("AreYouSureScreen"));
}

TEST_F(ClanPageTest, AnInvitationThatArrivesIsAccepted) {
  Open(Owls(R"("type":"Private")"));
  EXPECT_TRUE(Client().IsShown("This clan can only be joined by invitation."));
  player_inbox_.invitation = "letter";
  // The invitation is a plain field, so the push on entries is what tells the page about it.
  player_inbox_.entries.OnNext(1);
  Client().Step();
  Client().Click("joinButton");
  EXPECT_THAT(player_inbox_.processed, ElementsAre("letter"));
}

TEST_F(ClanPageTest, FollowsWhatTheFeedTellsOfThisClan) {
  Open();
  const auto tell = [this](const char* id, const char* name) {
    feed_.Push(PlayerChangeType::ClanChanged, Format(R"({{"clan":{{"clanId":"{0}","name":"{1}"}}}})", id, name));
    Client().Step();
    return Client().TextOf("nameText");
  };
  EXPECT_EQ(tell("bats", "Bats"), "Owls");
  Client().Tolerate("JsonError");
  // A message that cannot be read must not end the subscription, as the next one still has to
  // arrive.
  feed_.Push(PlayerChangeType::ClanChanged, R"({"clan":7})");
  EXPECT_EQ(tell("owls", "Night Owls"), "Night Owls");
}

TEST_F(ClanPageTest, AMemberLeavesAndThePageGoesAlsoIfTheFirstAnswerWasLost) {
  Client().Tolerate("RequestException");
  Become(R"("clan":{"clan":{"clanId":"owls","numMembers":3}})");
  Open();
  EXPECT_FALSE(Client().IsShown("joinButton"));
  Client().Click("leaveButton");
  Client().StepFor(1s);
  Client().Click("confirmButton");
  // It is unknown now whether he has left, so the question stays open to be confirmed again.
  Asked(leave).Lose();
  Client().StepFor(1s);
  Client().Click("confirmButton");
  // On the second try this means that the first one worked, so it ends like a success.
  Asked(leave).Refuse("player_not_in_clan");
  Client().StepFor(1s);
  Asked(profile).Answer(ProfileText());
  Client().StepFor(1s);
  EXPECT_FALSE(IsOpen() || Client().IsShown("AreYouSureScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
