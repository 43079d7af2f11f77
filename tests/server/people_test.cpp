/*
 * Checks what players have to do with one another: notifications, clans, bans, the profiles they
 * show, and the shortcuts that let the server act in place of other people. The tests read and
 * answer through the API as a client does, while Take goes straight to the backend. An inbox entry
 * is answered by its id, so the helpers fetch the inbox anew for each question instead of keeping
 * a list. "none" is what ErrorOf gives for a call that succeeds. The numbers and names rest on the
 * players and clans that the server starts with.
 */
#include <algorithm>

#include "engine/localisation/text_tables.h"
#include "server/world/cards.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Ge;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using enum NotificationMetadataType;

class PeopleTest : public ServerFixture {
 protected:
  // Reads a single page from the beginning, so at most 50 entries are seen.
  std::vector<Notification> InboxOf(ITamsicApi& api, NotificationInboxType inbox = NotificationInboxType::Player) {
    return Await(api.Notifications().ListNotifications(inbox, "", 50)).notifications;
  }
  // The names of the clans that have invited the player, the oldest invitation first.
  std::vector<std::string> InvitationsOf(ITamsicApi& api) {
    std::vector<std::string> names;
    for (const Notification& entry : InboxOf(api)) {
      // The type is checked first, because ClanOf casts to a reference and would throw
      // std::bad_cast for metadata of another class.
      if (entry.metadata->type == ClanInvite) names.push_back(ClanOf(entry).name);
    }
    return names;
  }
  // The result points into the metadata of the entry and must not be kept longer than that.
  static const ClanWidget& ClanOf(const Notification& entry) {
    return *dynamic_cast<const ClanNotification&>(*entry.metadata).clan;
  }
  // Answers the first invitation from that clan. "not invited" keeps a missing invitation apart
  // from any error the server gives.
  std::string ErrorOfAccepting(ITamsicApi& api, std::string_view clan) {
    for (const Notification& entry : InboxOf(api)) {
      if (entry.metadata->type == ClanInvite && ClanOf(entry).name == clan) {
        return ErrorOf(
            api.Notifications().ProcessNotification(NotificationInboxType::Player, entry.notification_id, {}));
      }
    }
    return "not invited";
  }
  std::string ClanOf(ITamsicApi& api) {
    const PlayerProfile profile = ProfileOf(api);
    return profile.clan ? profile.clan->clan.name : "";
  }
  // The call names no player, so the tests first log in the one they mean.
  void Take(Shortcut shortcut) { server_->GetBackend().Take(shortcut); }
};

TEST_F(PeopleTest, TheInboxesHoldEveryKindOfNotificationPageByPage) {
  ITamsicApi& api = As("past");
  std::vector<Notification> all;
  for (const auto inbox : {NotificationInboxType::Player, NotificationInboxType::Clan}) {
    std::string last;
    // Each page starts after the last id of the one before, and an empty page ends the loop. Five
    // entries would come as 2, 2, 1 and 0.
    while (true) {
      const auto page = Await(api.Notifications().ListNotifications(inbox, last, 2)).notifications;
      if (page.empty()) break;
      all.insert(all.end(), page.begin(), page.end());
      last = page.back().notification_id;
    }
  }
  const auto count = [&](NotificationMetadataType type) {
    return std::ranges::count_if(all, [&](const Notification& entry) { return entry.metadata->type == type; });
  };
  for (const auto type : {ReportMessage, ClanRequest, ClanInvite, ClanKick, ClanBan}) EXPECT_GE(count(type), 1);
  EXPECT_THAT(InboxOf(api), SizeIs(Ge(10u))) << "it should have to be scrolled";
  // The oldest entry comes first. Its clan has been dissolved, and it is still listed, with an
  // empty name.
  EXPECT_EQ(ClanOf(InboxOf(api).front()).name, "") << "of a clan that is no more";
  EXPECT_THAT(InboxOf(As("deletion"), NotificationInboxType::Clan), IsEmpty()) << "only officers may look into it";
}

TEST_F(PeopleTest, AnInvitationIsAcceptedUnlessTheClanIsFullByNow) {
  ITamsicApi &api = As("solo"), &officer = As("past");
  EXPECT_THAT(InvitationsOf(api), ElementsAre("Order of the Toad", "Moonlit Court", "The Late Lanterns"));
  // The loop runs over a copy of the inbox, so answering a request does not disturb it. The
  // members let in here and the two guests below use up the room in the clan.
  for (const Notification& entry : InboxOf(officer, NotificationInboxType::Clan)) {
    if (entry.metadata->type != ClanRequest) continue;
    Await(officer.Notifications().ProcessNotification(NotificationInboxType::Clan, entry.notification_id, {}));
  }
  for (const char* const guest : {"new", "tutorial"}) {
    Await(officer.Clans().InviteMember(guest));
    EXPECT_EQ(ErrorOfAccepting(As(guest), "The Late Lanterns"), "none");
  }
  EXPECT_EQ(ErrorOfAccepting(api, "The Late Lanterns"), "clan_full");
  // Accepting the second invitation while already in the first clan moves the player over, with no
  // need to leave before.
  for (const char* const name : {"Order of the Toad", "Moonlit Court"}) {
    EXPECT_EQ(ErrorOfAccepting(api, name), "none");
    EXPECT_EQ(ClanOf(api), name);
  }
  // Accepted invitations disappear, but the one refused because the clan was full remains.
  EXPECT_THAT(InvitationsOf(api), ElementsAre("The Late Lanterns"));
  Await(api.Clans().CreateClan({{.name = "Acorns", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Requests}}));
}

TEST_F(PeopleTest, OnlyClansWithRoomInvite) {
  ITamsicApi& api = As("solo");
  // More often than there are clans.
  for (int i = 0; i < 60; ++i) Take(Shortcut::SendInvitation);
  const std::vector<std::string> names = InvitationsOf(api);
  // InboxOf shows no more than 50 entries, so the bound has to stay below that, however often the
  // shortcut is taken.
  EXPECT_THAT(names, SizeIs(Ge(45u)));
  EXPECT_THAT(names, Not(Contains("The Ninth Bell")));
}

TEST_F(PeopleTest, AProfileTellsOfABanWhileItHolds) {
  ITamsicApi& api = As("past");
  Await(api.Clans().CreateBan({{.member_id = "Quill", .duration_seconds = 3600}}));
  const auto is_banned = [&](const char* player) {
    return Await(api.Profiles().GetProfileSummary(player)).ban.has_value();
  };
  EXPECT_TRUE(is_banned("Quill") && is_banned("Loudmouth") && !is_banned("Tilly"));
  // One hour is exactly the 3600 seconds of the ban, so it must be over at its very end and not a
  // moment later. The other player's ban runs on.
  time_->Advance(1h);
  EXPECT_TRUE(!is_banned("Quill") && is_banned("Loudmouth"));
}

TEST_F(PeopleTest, AProfileTellsWhatThereIsToShow) {
  ITamsicApi& api = As("past");
  const GetProfileSummaryResponse own = Await(api.Profiles().GetProfileSummary("past"));
  EXPECT_TRUE(own.customisation && own.season_save && own.clan->Power() == ClanPower::Owner && !own.ban);
  EXPECT_TRUE(own.basic_stats.cards_discovered < own.basic_stats.cards_total &&
              own.basic_stats.favourite_warlord != "");
  // As many as the collection lists.
  int listed = 0;
  // Event cards count only once the player owns one, all others even at a quantity of zero.
  for (const auto& [id, card] : ProfileOf(api).cards) listed += card->quantity > 0 || !card->is_event_card;
  EXPECT_EQ(own.basic_stats.cards_total, listed);
  const GetProfileSummaryResponse fresh = Await(api.Profiles().GetProfileSummary("new"));
  EXPECT_TRUE(fresh.display_name != "" && !fresh.clan && fresh.basic_stats.total_battles_won == 0);

  std::vector<int> honours;
  for (const GetNamePlateResponse& member : Await(api.Clans().GetClan("lanterns")).members)
    honours.push_back(Await(api.Profiles().GetProfileSummary(member.id)).basic_stats.honour_rank);
  // The clan has to show both kinds: members without a rank of honour, who give 0, and at least
  // one who has reached it.
  EXPECT_THAT(honours, testing::AllOf(Contains(0), Contains(Ge(1))));
}

TEST_F(PeopleTest, CosmeticsAreNamedInTheLanguageOfThePlayer) {
  ApiClient& client = ClientOf("past");
  const auto title = [&] {
    // The answer is kept in a variable because find returns an iterator into it.
    const auto all = Await(client.api.Customisation().GetCustomisation());
    return std::ranges::find(all->customisation, "TITLE_LEGEND", &CustomisationItem::id)->description;
  };
  EXPECT_EQ(title(), "Living Legend");
  // The language changes without a new login, so the second request has to come back translated
  // and not as it was before.
  client.services.Resolve<TextTables>()->SetLanguage("German");
  EXPECT_EQ(title(), "Lebende Legende");
}

TEST_F(PeopleTest, ShortcutsBringInvitationsAndTakeThemBack) {
  ITamsicApi& api = As("solo");
  const std::vector<std::string> before = InvitationsOf(api);
  Take(Shortcut::SendInvitation);
  // Starting from 3 invitations, sending makes 4, accepting the new one leaves 3, and dropping one
  // leaves 2, which is one less than before.
  EXPECT_THAT(InvitationsOf(api), SizeIs(before.size() + 1));
  EXPECT_THAT(before, Not(Contains(InvitationsOf(api).back())));
  EXPECT_EQ(ErrorOfAccepting(api, InvitationsOf(api).back()), "none");
  Take(Shortcut::DropInvitation);
  EXPECT_THAT(InvitationsOf(api), SizeIs(before.size() - 1));
  // There is an end to both.
  for (int times = 0; times < 70; ++times) Take(Shortcut::SendInvitation);
  // Sending stops having an effect when no clan is left to invite, and dropping does so on an
  // empty inbox. Neither may fail.
  for (int times = 0; times < 70; ++times) Take(Shortcut::DropInvitation);
  EXPECT_THAT(InvitationsOf(api), IsEmpty());
}

TEST_F(PeopleTest, ShortcutsBringRequestsThatCanBeGranted) {
  ITamsicApi& api = As("past");
  const std::size_t before = InboxOf(api, NotificationInboxType::Clan).size();
  for (int times = 0; times < 3; ++times) Take(Shortcut::SendRequest);
  const std::vector<Notification> inbox = InboxOf(api, NotificationInboxType::Clan);
  ASSERT_THAT(inbox, SizeIs(before + 3));
  // New requests are added at the end, so those from index before onwards are the three just sent.
  // The ASSERT above keeps the indices in range.
  for (std::size_t entry = before; entry < inbox.size(); ++entry) {
    EXPECT_EQ(
        ErrorOf(api.Notifications().ProcessNotification(NotificationInboxType::Clan, inbox[entry].notification_id, {})),
        "none");
  }
}

TEST_F(PeopleTest, ShortcutsChangeThePlaceInTheClan) {
  ITamsicApi& api = As("past");
  using enum ClanPower;
  // The owner steps down rank by rank, and after Member the round starts again at Coowner, never
  // at Owner. Meanwhile the clan must have another owner, as it can't be without one.
  for (const ClanPower power : {Coowner, Admin, Elder, Member, Coowner}) {
    Take(Shortcut::ChangeRole);
    EXPECT_EQ(ProfileOf(api).clan->clan.Power(), power);
    EXPECT_THAT(Await(api.Clans().GetClan("lanterns")).clan->owner, testing::AllOf(Not(""), Not("past")));
  }
  // The second time finds a player who has no clan any more and must do nothing, like the two
  // shortcuts below.
  for (int times = 0; times < 2; ++times) Take(Shortcut::SendAway);
  EXPECT_EQ(ClanOf(api), "");
  EXPECT_EQ(InboxOf(api).back().metadata->type, ClanKick);
  Take(Shortcut::ChangeRole);
  Take(Shortcut::SendRequest);

  // Nobody can do any of this to somebody who is alone.
  Await(api.Clans().CreateClan({{.name = "Acorns", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Requests}}));
  Take(Shortcut::ChangeRole);
  Take(Shortcut::SendAway);
  // Reading the power also shows that the founder is still in the clan, since SendAway would have
  // left no clan to look into.
  EXPECT_EQ(ProfileOf(api).clan->clan.Power(), Owner);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
