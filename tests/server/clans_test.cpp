/*
 * Plays clans through the API of several players and checks what each of them sees of forms,
 * pages, bans, chat and news. Where a clan has to be asked, joining takes two steps: JoinClan
 * returns with did_join false, and the player is in only after a shortcut has granted it or, with
 * lively extras, after the clock has moved on. In the world they start from, "past" owns the home
 * clan, "mate" is a member of it and "solo" has no clan. Profiles, chats and inboxes are fetched
 * again after a step, since a result once read does not change.
 */
#include "server/world/clans.h"

#include <set>

#include "engine/localisation/text_tables.h"
#include "foundation/requests/request_exception.h"
#include "foundation/types/constants.h"
#include "support/temporary_folder.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ClansTest : public ServerFixture {
 protected:
  // With the extras on, requests and messages get their answers as time_ moves on, without a
  // shortcut. The tests call this before As, so that they talk to the new server.
  void StartWithLivelyExtras(const std::filesystem::path& state_file = {}) {
    server_.reset();
    server_.emplace(BackendOptions{.state_file = state_file, .time = time_, .has_lively_extras = true});
  }
  void Take(Shortcut shortcut) { server_->GetBackend().Take(shortcut); }

  // All pages, as the client asks for them.
  std::vector<ClanWidget> Recommended(ITamsicApi& api, int* pages = nullptr) {
    std::vector<ClanWidget> clans;
    std::optional<SearchAfter> last;
    // A full page may have more behind it, so the next one is asked for from the search_after of
    // its last entry; a shorter page ends the loop. If the clans fill their pages exactly, one
    // more request brings an empty page, which ends the loop too and is not counted in pages.
    while (true) {
      const auto page = Await(api.Clans().RecommendedClans({"", last, ClanConstants::search_limit})).clans;
      if (pages && !page.empty()) ++*pages;
      for (const ListClanResponse& entry : page) clans.push_back(entry.clan);
      if (std::ssize(page) < ClanConstants::search_limit) return clans;
      last = page.back().search_after;
    }
  }
  // Takes the first hit, so the query has to be one that puts the wanted clan there. at() throws
  // when nothing is found.
  static std::string IdOf(ITamsicApi& api, const std::string& clan) {
    return Await(api.Clans().SearchForClan({.limit = 9, .query = clan})).clans.at(0).clan.clan_id;
  }
  // The newest first; of lines that are no text, only the kind.
  static std::vector<std::string> ChatOf(ITamsicApi& api, int limit = ClanConstants::chat_limit) {
    std::vector<std::string> texts;
    for (const ClanMessage& line :
         Await(api.Clans().ListMessages({"", ClanChatSearchDirection::Backward, limit})).messages) {
      // Lines of other kinds are read as a TextMessage too, but only their type is used then.
      const auto contents = FromJsonText<TextMessage>(line.contents.message);
      const bool is_text = contents.type == ClanMessageType::Text;
      texts.push_back(line.contents.member->display_name + ": " + (is_text ? contents.message : "-"));
    }
    return texts;
  }
  // At most 50 come back, so comparing the sizes of two inboxes tells something only below that.
  std::vector<Notification> ClanInboxOf(ITamsicApi& api) {
    return Await(api.Notifications().ListNotifications(NotificationInboxType::Clan, "", 50)).notifications;
  }
};

TEST_F(ClansTest, WhatIsWrongWithAClanIsToldInWordsOfBothLanguages) {
  ApiClient& client = ClientOf("solo");
  const TextTables& texts = *client.services.Resolve<TextTables>();
  const Clan sound = {.name = "Acorns", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Public};
  struct Case {
    int input;
    std::string reason;
    std::function<void(Clan&)> spoil;
  };
  const Case cases[] = {
      {1, "NAME_MISSING", [](Clan& clan) { clan.name = "  "; }},
      {1, "NAME_LONG", [](Clan& clan) { clan.name = std::string(25, 'a'); }},
      {1, "NAME_TAKEN", [](Clan& clan) { clan.name = "order of the toad"; }},
      {2, "DESCRIPTION_LONG", [](Clan& clan) { clan.display_info.description = std::string(161, 'a'); }},
      {4, "ICON_MISSING", [](Clan& clan) { clan.display_info.icon = ""; }},
      {8, "MIN_RANK_UNKNOWN", [](Clan& clan) { clan.display_info.min_rank = 999; }},
      {16, "TYPE_MISSING", [](Clan& clan) { clan.type = ClanType::Invalid; }},
      {128, "DEDICATION_UNKNOWN", [](Clan& clan) { clan.display_info.dedication = "DEDICATION_TEA"; }}};
  for (const auto& [input, reason, spoil] : cases) {
    // Each case spoils one thing in a fresh copy, so that the server has exactly one complaint. A
    // blank name, for example, has to give [{"type":1,"reason":"CLANS_FORM_NAME_MISSING"}], and
    // the reason is also the key under which the client finds its text.
    Clan clan = sound;
    spoil(clan);
    const Recording attempt(client.api.Clans().CreateClan({clan}));
    Until([&] { return attempt.HasEnded(); });
    const ErrorDisplay error = ErrorDisplay::FromException(attempt.error);
    const std::string key = "CLANS_FORM_" + reason;
    EXPECT_EQ(error.code, "clan_input_invalid");
    EXPECT_EQ(error.params, Format(R"([{{"type":{0},"reason":"{1}"}}])", input, key));
    EXPECT_TRUE(texts.IsKnown(key)) << key;
  }
}

TEST_F(ClansTest, ThereAreSeveralPagesOfClansAndAllThatAreRecommendedWouldTakeThePlayer) {
  ITamsicApi& api = As("solo");
  int pages = 0;
  const std::vector<ClanWidget> clans = Recommended(api, &pages);
  EXPECT_EQ(pages, 2);
  std::set<std::string> regions, languages, names;
  for (const ClanWidget& clan : clans) {
    const GetClanResponse page = Await(api.Clans().GetClan(clan.clan_id));
    EXPECT_TRUE(!page.ban && clan.num_members > 0 && clan.num_members < clan.max_members) << clan.name;
    EXPECT_TRUE(page.clan->type != ClanType::Private && page.clan->display_info.min_rank <= ProfileOf(api).rank);
    regions.insert(page.clan->display_info.region);
    languages.insert(page.clan->language);
    names.insert(clan.name);
  }
  // As many different names as clans means that no clan came twice, neither within a page nor at
  // the seam between the two.
  EXPECT_THAT(names, SizeIs(clans.size()));
  EXPECT_THAT(regions, SizeIs(7));
  EXPECT_THAT(languages, ElementsAre("de", "en"));
  // This clan has banned the player, which is why the loop above must not have met it: there, no
  // page may carry a ban.
  EXPECT_TRUE(Await(api.Clans().GetClan(World::grudging_clan)).ban);
  EXPECT_EQ(ErrorOf(api.Clans().JoinClan(World::grudging_clan, {})), "player_banned");
}

TEST_F(ClansTest, ABanStaysInTheListWhenItIsOver) {
  ITamsicApi& api = As("past");
  std::vector<ClanBan> bans = Await(api.Clans().ListBans({.limit = 50})).bans;
  const auto holds = [&](const ClanBan& ban) { return ban.IsValid(time_->Now()); };
  // Of the three bans two still hold, and one of the three has no duration, which means that it
  // never ends. Going on after the second, at index 1, leaves 3 - 2 = 1 for the next page.
  EXPECT_THAT(bans, SizeIs(3));
  EXPECT_EQ(std::ranges::count_if(bans, holds), 2);
  EXPECT_EQ(std::ranges::count_if(bans, [](const ClanBan& ban) { return !ban.duration_seconds; }), 1) << "for ever";
  const std::string last = bans.at(1).member_id;
  EXPECT_THAT(Await(api.Clans().ListBans({last, 50})).bans, SizeIs(1));
}

TEST_F(ClansTest, TheChatNamesTheRolesOfItsOwnClanAlone) {
  ITamsicApi &reader = As("past"), &author = As("solo");
  Await(author.Clans().JoinClan(World::home_clan, {}));
  Take(Shortcut::GrantRequest);
  // Finds the newest line by "solo" as the reader gets it. There has to be one, since the result
  // of the search is used unchecked, so call this only after he has written.
  const auto has_role = [&] {
    const auto lines = Await(reader.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 50})).messages;
    const auto line = std::ranges::find(lines, "solo", [](const auto& each) { return each.contents.member_id; });
    return line->contents.member->clan.has_value();
  };
  Await(author.Clans().CreateMessage({.message = "I could lead this better."}));
  EXPECT_TRUE(has_role());
  // The role goes by whether the author is in the reader's clan now, not by what he was when he
  // wrote. So it has to vanish with the ban, and must not come back when he has a role elsewhere.
  Await(reader.Clans().CreateBan({{.member_id = "solo"}}));
  EXPECT_FALSE(has_role());
  Await(author.Clans().CreateClan({{.name = "Ours", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Public}}));
  EXPECT_FALSE(has_role()) << "He leads another clan now.";
}

TEST_F(ClansTest, TheChatOfANewClanBeginsWithItsSecondMember) {
  ITamsicApi &founder = As("solo"), &guest = As("mate");
  const Clan clan = {.name = "Ours", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Public};
  const std::string id = Await(founder.Clans().CreateClan({clan})).clan_id;
  EXPECT_THAT(ChatOf(founder), IsEmpty());
  Await(guest.Clans().JoinClan(id, {}));
  EXPECT_THAT(ChatOf(founder), SizeIs(1));
}

TEST_F(ClansTest, OfTwoClansThatAreAskedOnlyTheFirstToAnswerGetsThePlayer) {
  ITamsicApi &rowan = As("past"), &marlow = As("solo");
  EXPECT_FALSE(Await(marlow.Clans().JoinClan(World::home_clan, {})).did_join);
  const std::string other = IdOf(marlow, "Paper Dragons");
  // Counted after the first request has come in, so that granting it has to bring the inbox down
  // by exactly one.
  const std::size_t requests = ClanInboxOf(rowan).size();
  EXPECT_FALSE(Await(marlow.Clans().JoinClan(other, {})).did_join);
  Take(Shortcut::GrantRequest);
  EXPECT_EQ(ProfileOf(marlow).clan->clan.clan_id, World::home_clan);
  EXPECT_THAT(ClanInboxOf(rowan), SizeIs(requests - 1));
  // The second request is still there to be granted, but the player has a clan by now and must not
  // be moved to another.
  Take(Shortcut::GrantRequest);
  EXPECT_EQ(ProfileOf(marlow).clan->clan.clan_id, World::home_clan);
}

// Also as long as the disk takes nothing of what the extras do meanwhile.
TEST_F(ClansTest, WhoOnlyLooksIsAlwaysAnswered) {
  const TemporaryFolder folder;
  const std::filesystem::path file = folder.Path() / "state";
  StartWithLivelyExtras(file);
  ITamsicApi& api = As("solo");
  EXPECT_FALSE(Await(api.Clans().JoinClan(IdOf(api, "Paper Dragons"), {})).did_join);
  time_->Advance(10s);
  // With a folder in place of the file, the state cannot be saved there. Asking for the profile
  // lets the extras act, since their ten seconds are over, and it has to be answered although
  // their change cannot be kept. Once the way is free, the next look brings the player into the
  // clan, without the clock moving on.
  remove(file);
  create_directories(file / "in the way");
  EXPECT_FALSE(ProfileOf(api).clan);
  remove_all(file);
  EXPECT_TRUE(ProfileOf(api).clan);
}

TEST_F(ClansTest, ExtrasLetAPlayerInAndTalkToHimUnlessOthersDo) {
  StartWithLivelyExtras();
  ITamsicApi& api = As("solo");
  const std::string clan = IdOf(api, "Paper Dragons");
  EXPECT_FALSE(Await(api.Clans().JoinClan(clan, {})).did_join);
  EXPECT_FALSE(ProfileOf(api).clan);
  time_->Advance(10s);
  // An ASSERT, as the chat below can only be read by a member.
  ASSERT_TRUE(ProfileOf(api).clan);
  time_->Advance(10s);
  EXPECT_THAT(ChatOf(api).front(), testing::EndsWith(": Welcome, Marlow!"));

  // The player's own line gets one answer within ten seconds. After that the extras have to stay
  // quiet, or a chat would grow by itself while nobody writes: ten minutes later it has as many
  // lines as before.
  time_->Advance(2min);
  Await(api.Clans().CreateMessage({"a", "Thank you!"}));
  EXPECT_EQ(ChatOf(api).front(), "Marlow: Thank you!");
  time_->Advance(10s);
  EXPECT_NE(ChatOf(api).front(), "Marlow: Thank you!");
  const std::size_t lines = ChatOf(api).size();
  time_->Advance(10min);
  EXPECT_THAT(ChatOf(api), SizeIs(lines));

  const std::string german_clan = IdOf(api, "Nachteulen");
  Await(api.Clans().JoinClan(german_clan, {}));
  time_->Advance(10s);
  EXPECT_THAT(ChatOf(api).front(), testing::EndsWith(": Willkommen, Marlow!"));

  // Players who are there answer by themselves, and need nobody else to talk with.
  ITamsicApi &rowan = As("past"), &bracken = As("mate");
  // Asking another clan does not take the player out of his present one. He stays in the German
  // clan until the request is granted.
  Await(api.Clans().JoinClan(World::home_clan, {}));
  Await(bracken.Clans().CreateMessage({"b", "Rowan?"}));
  Await(rowan.Clans().CreateMessage({"c", "Yes?"}));
  // Twenty seconds are enough for the extras elsewhere in this test, so nothing having happened
  // shows that they hold back for Rowan. A further minute without him, and they grant the request
  // in his place.
  time_->Advance(20s);
  EXPECT_EQ(ProfileOf(api).clan->clan.clan_id, german_clan);
  EXPECT_EQ(ChatOf(rowan).front(), "Rowan: Yes?");
  time_->Advance(1min);
  EXPECT_EQ(ProfileOf(api).clan->clan.clan_id, World::home_clan) << "Rowan is not there any more";
}

TEST_F(ClansTest, WhoeverDeletesAMessageSettlesItsReport) {
  ITamsicApi& api = As("past");
  const std::size_t others = ClanInboxOf(api).size();
  Await(api.Clans().CreateMessage({"c", "Oops"}));
  const std::string id =
      Await(api.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 1})).messages[0].message_id;
  Await(api.Clans().ReportMessage(id));
  EXPECT_THAT(ClanInboxOf(api), SizeIs(others + 1));
  Await(api.Clans().DeleteMessage(id));
  EXPECT_THAT(ClanInboxOf(api), SizeIs(others));
}

// What happens to a clan while its members look on.
TEST_F(ClansTest, ShortcutsChangeTheClanOncePerClan) {
  ITamsicApi& api = As("past");
  // A limit far above the length of the chat, as a full page would hide that a line was added.
  const std::vector<std::string> chat = ChatOf(api, 999);
  Take(Shortcut::SendMessage);
  EXPECT_THAT(ChatOf(api, 999), SizeIs(chat.size() + 1));
  Take(Shortcut::SendChallenge);
  EXPECT_THAT(ChatOf(api, 999), SizeIs(chat.size() + 2));

  const std::size_t reports = ClanInboxOf(api).size();
  for (int times = 0; times < 2; ++times) Take(Shortcut::ReportMessage);
  const std::vector<Notification> inbox = ClanInboxOf(api);
  ASSERT_THAT(inbox, SizeIs(reports + 2));
  // The new reports stand behind the old ones, so with 2 before they are at 2 and 3. They have to
  // differ, which means that the shortcut does not report the same thing twice.
  EXPECT_NE(ToJsonText(inbox[reports]), ToJsonText(inbox[reports + 1]));

  const std::string notice = Await(api.Clans().GetChannel()).channel->message;
  Take(Shortcut::ChangeClan);
  EXPECT_NE(Await(api.Clans().GetChannel()).channel->message, notice);
  EXPECT_EQ(ProfileOf(api).clan->clan.Power(), ClanPower::Owner);

  Await(api.Clans().CreateMessage({"a", "Oh dear"}));
  Take(Shortcut::DeleteMessage);
  // A deleted message keeps its place in the list and is only marked with the time, so the newest
  // line is still this one.
  EXPECT_TRUE(Await(api.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 1})).messages[0].deleted_at);
  Take(Shortcut::Ban);
  EXPECT_FALSE(ProfileOf(api).clan);
  EXPECT_EQ(ErrorOf(api.Clans().JoinClan(World::home_clan, {})), "player_banned");
  // After eight days the ban is over. Joining is no longer refused, but did_join is false because
  // the clan has to be asked again.
  time_->Advance(8 * 24h);
  EXPECT_FALSE(Await(As("past").Clans().JoinClan(World::home_clan, {})).did_join);
  // Nobody is left to do anything to.
  for (const auto shortcut : {Shortcut::DeleteMessage, Shortcut::Ban, Shortcut::SendMessage}) Take(shortcut);
}

TEST_F(ClansTest, WhomAChangeConcernsHearsOfItAtOnce) {
  using enum PlayerChangeType;
  ApiClient &rowan = ClientOf("past"), &bracken = ClientOf("mate"), &ember = ClientOf("deletion");
  IClansApi& clans = rowan.api.Clans();
  Await(bracken.api.Clans().CreateMessage({"a", "Hello"}));
  const std::string line =
      Await(clans.ListMessages({"", ClanChatSearchDirection::Backward, 1})).messages.at(0).message_id;
  Clan changed = *Await(clans.GetClan(World::home_clan)).clan;
  changed.display_info.description = "All new";
  // With a duration of 0 the player is put out, but not kept out. Leaving the duration away would
  // make the ban one that never ends.
  const auto kick = [&](const char* player) { return clans.CreateBan({{.member_id = player, .duration_seconds = 0}}); };
  // The calls are only prepared here and have to run when the loop awaits them, so that the news
  // of each falls between two readings. Their order matters: a message is restored after it was
  // deleted, and "mate" is put out last, since from then on he hears of himself but no longer of
  // the clan.
  const struct {
    Observable<Unit> change;
    std::vector<PlayerChangeType> for_bracken, for_ember;
  } cases[] = {{clans.PromoteMember({"mate", ClanPower::Admin}),
                {Profile, ClanChanged, MessageChanged},
                {Profile, ClanChanged, MessageChanged}},
               {clans.UpdateClan({changed}), {Profile, ClanChanged}, {Profile, ClanChanged}},
               {clans.UpdateChannel({{"Read this"}}), {ChannelChanged}, {ChannelChanged}},
               {clans.DeleteMessage(line), {MessageChanged}, {MessageChanged}},
               {clans.RestoreMessage(line), {MessageChanged}, {MessageChanged}},
               {kick("Marrowby"), {Profile, ClanChanged, MessageChanged}, {Profile, ClanChanged, MessageChanged}},
               {kick("mate"), {Profile, NotificationCreated}, {Profile, ClanChanged, MessageChanged}}};
  // Each number is the place up to which a player's news has been read, and NewsOf moves it on.
  // The first two calls skip what the preparations caused, such as the "Hello" above.
  int of_bracken = 0, of_ember = 0;
  NewsOf(bracken.api, of_bracken);
  NewsOf(ember.api, of_ember);
  for (const auto& [change, for_bracken, for_ember] : cases) {
    Await(change);
    EXPECT_EQ(NewsOf(bracken.api, of_bracken), for_bracken);
    EXPECT_EQ(NewsOf(ember.api, of_ember), for_ember);
  }
}

// The world has to begin this way for a clanmate: a deck for friendly matches is missing from his
// profile, not merely empty.
TEST_F(ClansTest, AClanmateHasNoFriendlyDeckYet) {
  const PlayerProfile profile = ProfileOf(As("mate"));
  EXPECT_EQ(profile.clan->clan.clan_id, World::home_clan);
  EXPECT_FALSE(profile.decks.Contains(DeckType::friendly_pvp));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
