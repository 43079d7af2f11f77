/*
 * Drives the clan badge, the clan section of another player's profile and the dialog for leaving a
 * clan, and reads back what the player would see. The profile tests rebuild the section from an
 * officer and a profile summary, then compare the visible buttons. The leave tests put a deferred
 * request behind the dialog, so they can count how often it is sent and decide when it is answered
 * or fails.
 */
#include "api/records/player_profile.h"
#include "api/records/profile_summary.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "frontend/plates/player_profile_clan_view_model.h"

#include "clan_views_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Strings = std::vector<std::string>;

TEST_F(ClanViewsTest, ABadgeTellsWhatIsKnownOfAClan) {
  Show(R"(<include file="clans/widget" name="badge"/>)");
  const auto shown = [this](const ClanWidget& clan) {
    The<ClanWidgetViewModel>("badge").SetModel(std::make_shared<ClanWidgetModel>(clan));
    Client().Step();
    return Client().Texts();
  };
  // The angle brackets have to come out as written, so the name must not be read as markup.
  EXPECT_THAT(shown({.name = "Owls <b>", .num_members = 7, .max_members = 30}), Contains("Owls <b>"));
  EXPECT_THAT(Client().Texts(), Contains("7 / 30"));
  EXPECT_THAT(shown({}), Contains("Disbanded clan"));
  // A null model hides the badge at once; no step is taken in between.
  The<ClanWidgetViewModel>("badge").SetModel(nullptr);
  EXPECT_FALSE(Client().IsShown("badge"));
}

// An officer of the owls looks at somebody else.
class ProfileOfAnotherTest : public ClanViewsTest {
 protected:
  void SetUp() override {
    Show(R"(<include file="clans/profileSection" name="section"/>)");
    officer_->id = "me";
    officer_->clan.emplace().clan = {.clan_id = "owls", .name = "Owls", .power = ClanPower::Admin};
    State().TakeRequests();
  }
  // As with each new model of the profile.
  void Look(const GetProfileSummaryResponse& other) {
    // The subject for sent invitations belongs to the fixture and outlives the model, so a new
    // model still knows that an invitation has gone out.
    const auto models = Get<IClansService>().CreatePlayerProfileClanModel(officer_, other, true, invite_sent_);
    section_ = ViewModel::Bind(The<PlayerProfileClanViewModel>("section"), models);
    Client().Step();
  }
  // The texts come out in the order of this list, which the expected lists have to follow.
  Strings Buttons() {
    Strings shown;
    for (const char* const name : {"changeRoleButton", "inviteButton", "unbanButton", "banButton"}) {
      if (Client().IsShown(name)) shown.push_back(Client().TextOf(name));
    }
    return shown;
  }

  const Shared<PlayerProfile> officer_ = std::make_shared<PlayerProfile>();
  const BehaviourSubject<bool> invite_sent_{false};
  Subscription section_;
};

TEST_F(ProfileOfAnotherTest, ShowsTheClanAndWhatCanBeDone) {
  const ClanWidget owl = {.clan_id = "owls", .name = "Owls"}, bat = {.clan_id = "bats", .name = "Bats"};
  // A ban whose deadline has passed no longer counts, so this player can be invited, whereas a ban
  // without a deadline goes on.
  const ClanBan is_over = {.deadline = Instant::Parse("2020-01-01T00:00:00Z")};
  const struct {
    const char* situation;
    GetProfileSummaryResponse other;
    Strings buttons;
  } cases[] = {{"of his clan", {.id = "ilva", .clan = owl}, {"Change role", "Ban"}},
               {"of another", {.id = "ilva", .clan = bat}, {"Invite to my clan"}},
               {"of none", {.id = "ilva"}, {"Invite to my clan"}},
               {"of one without a name", {.id = "ilva", .clan = ClanWidget()}, {"Invite to my clan"}},
               {"banned for good", {.id = "ilva", .clan = bat, .ban = ClanBan()}, {"Lift the ban"}},
               {"banned until lately", {.id = "ilva", .clan = bat, .ban = is_over}, {"Invite to my clan"}},
               {"himself", {.id = "me", .clan = owl}, {}}};
  for (const auto& [situation, other, buttons] : cases) {
    Look(other);
    EXPECT_EQ(Buttons(), buttons) << situation;
    // An empty clan id counts as no clan, even where the optional holds a value.
    EXPECT_EQ(Client().IsShown("clanWidget"), other.clan && !other.clan->clan_id.empty()) << situation;
  }
  // Now neither of the two has a clan, so the section has neither a widget nor a button to show
  // and goes as a whole.
  officer_->clan = std::nullopt;
  Look({.id = "ilva"});
  EXPECT_FALSE(Client().IsShown("section")) << "There is nothing to show.";
}

TEST_F(ProfileOfAnotherTest, IsInvitedOnce) {
  Client().Tolerate("RequestException");
  Look({.id = "ilva"});
  Client().Click("inviteButton");
  // This click comes while the first request is under way, and sends nothing.
  Client().Click("inviteButton");
  EXPECT_THAT(State().TakeRequests(), ElementsAre("/casual-clans/v2/ilva/invite-member"));
  State().Last().Lose();
  Client().Step();
  EXPECT_THAT(Buttons(), ElementsAre("Invite to my clan")) << "Another try may reach the backend.";

  Client().Click("inviteButton");
  // A duplicate means that the invitation is there already, so the button reads as after a
  // success. The refusal is still reported, which makes two reports with the lost request.
  State().Last().Refuse("duplicate_detected");
  Client().Step();
  EXPECT_THAT(State().errors.reports, SizeIs(2));
  EXPECT_THAT(Buttons(), ElementsAre("Invitation sent"));
  EXPECT_FALSE(Client().IsUsable("inviteButton"));
  Look({.id = "ilva", .rank = 3});
  EXPECT_THAT(Buttons(), ElementsAre("Invitation sent"));
}

class LeaveClanTest : public ClanViewsTest {
 protected:
  void SetUp() override {
    Load("<dialogHost/>");
    Client().SetWindowSize({540, 1080});
    Get<IDialogService>().Init({});
  }
  // What the player reads.
  Strings Ask(const ClanWidget& clan) {
    // Defer runs this once for each subscription, so the counter tells how often the request was
    // started, not how often the dialog was opened.
    const Observable<Unit> leave = Defer([this] {
      ++times_sent_;
      return Observable<Unit>(answer_);
    });
    result_.emplace(Get<IClansService>().ShowLeaveClanConfirm(leave, clan));
    Client().StepFor(1s);
    return Client().Texts();
  }

  int times_sent_ = 0;
  Subject<Unit> answer_;
  std::optional<Recording<Unit>> result_;
};

// A last member is told that the clan ends with him, an owner among others has to hand over the
// lead first, and an elder is told which role he gives up. The owner who cannot leave gets OK as
// the button, and the usual button text becomes the title.
TEST_F(LeaveClanTest, ThePlayerLearnsWhatHeGivesUp) {
  const struct {
    ClanWidget clan;
    const char *text, *button, *title = "Are you sure?";
  } cases[] = {
      {{.num_members = 1, .is_owner = true},
       "You are the last member. Without you, the clan is disbanded.",
       "Leave the clan"},
      {{.num_members = 2, .is_owner = true},
       "You lead this clan. Hand the lead over to somebody else before you leave.",
       "OK",
       "Leave the clan"},
      {{.num_members = 2, .power = ClanPower::Elder},
       "You will leave your clan, and give up your role: Elder.",
       "Leave the clan"},
      {{.num_members = 2}, "You will leave your clan, and can only return if it lets you in again.", "Leave the clan"}};
  for (const auto& [clan, text, button, title] : cases) {
    EXPECT_THAT(Ask(clan), ElementsAre(title, text, button, "\uF00D"));
    // Closing completes the result without a value, which is how the asker can tell a change of
    // mind from a departure.
    Client().Click("closeSign");
    Client().StepFor(1s);
    EXPECT_TRUE(result_->is_completed) << text;
    EXPECT_THAT(result_->values, IsEmpty()) << text;
  }
  EXPECT_EQ(times_sent_, 0);
}

TEST_F(LeaveClanTest, HeHasLeftOnceHisProfileSaysSo) {
  Ask({.num_members = 2});
  Client().Click("Leave the clan");
  // Two clicks in a row still send one request.
  Client().Click("confirmButton");
  EXPECT_EQ(times_sent_, 1);
  State().TakeRequests();
  // The backend's consent is not the end: the profile is fetched again, and the dialog stays open
  // until that answer has come.
  answer_.OnNext({});
  Client().StepFor(1s);
  EXPECT_THAT(State().TakeRequests(), ElementsAre(HasSubstr("/players/v4/me")));
  EXPECT_TRUE(Client().IsShown("AreYouSureScreen"));
  State().Last().Answer(ProfileText());
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("AreYouSureScreen"));
  EXPECT_THAT(result_->values, SizeIs(1));
}

// Losing the clan closes the dialog as long as nothing has been sent. Once the player has
// confirmed, the dialog waits for the outcome instead, and closes after the fetched profile or a
// failure.
TEST_F(LeaveClanTest, TheQuestionGoesWithTheClanUnlessHeIsLeavingIt) {
  State().FollowProfiles();
  const auto ask_a_member = [this] {
    State().repository.QueuePlayerProfile(ProfileWith(R"("clan":{"clan":{"clanId":"bats"}})"));
    Ask({.clan_id = "bats", .num_members = 2});
  };
  const auto lose_clan = [this] {
    State().repository.QueuePlayerProfile(ProfileWith(""));
    Client().StepFor(1s);
  };
  ask_a_member();
  EXPECT_TRUE(Client().IsShown("AreYouSureScreen"));
  lose_clan();
  EXPECT_FALSE(Client().IsShown("AreYouSureScreen"));
  EXPECT_THAT(result_->values, IsEmpty());

  ask_a_member();
  Client().Click("Leave the clan");
  lose_clan();
  EXPECT_TRUE(Client().IsShown("AreYouSureScreen"));
  answer_.OnNext({});
  Client().StepFor(1s);
  State().Last().Answer(ProfileText());
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("AreYouSureScreen"));
  EXPECT_THAT(result_->values, SizeIs(1)) << "Whoever asked hears that it is done.";

  ask_a_member();
  Client().Click("Leave the clan");
  lose_clan();
  // After a failure no profile is waited for; the error alone closes the dialog.
  answer_.OnError(std::make_exception_ptr(std::runtime_error("too late")));
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("AreYouSureScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
