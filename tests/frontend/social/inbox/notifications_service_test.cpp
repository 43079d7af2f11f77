/*
 * Runs the notifications service against a scripted backend and change feed, and checks the list
 * it publishes, the requests it sends and what it does to clans, chat, dialogs and tabs. Open
 * creates the service for one kind of inbox and keeps its latest model in model_; Answer and Push
 * feed it, and Shown reads the model back as names. Entries come in as fetched pages or as pushed
 * changes, and many of the tests are about how the two combine. TakeRequests empties the log of
 * requests, so what a later check sees depends on who took them last.
 */
#include "frontend/social/inbox/notifications_service.h"

#include "foundation/types/scene_names.h"
#include "frontend/social/inbox/notification_inbox_model.h"
#include "support/fake_clan_chat.h"
#include "support/fake_clans.h"
#include "support/fake_dialogs.h"
#include "support/fake_player_changes.h"
#include "support/fake_tabs.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Strings = std::vector<std::string>;
using NotificationInboxType::Clan, NotificationInboxType::Player;
using enum NotificationMetadataType;

// The paths are compared literally with the logged requests, including the page size of 50; the
// test of paging appends its cursor to them.
constexpr char players[] = "/notifications/v1/inboxes/players?limit=50";
constexpr char clans[] = "/notifications/v1/inboxes/clans?limit=50";
constexpr char request[] = "JoinClanRequest", invitation[] = "InviteMemberRequest", kick[] = "DeleteMemberRequest";

// Its id is also the name of whoever sent it; its age is in seconds.
std::string Note(const std::string& id, int age, const char* kind = invitation, const std::string& clan = "owls") {
  // The age is negated to make an offset, so an age of 10 becomes -10 and stands above an age of
  // 90. The same name goes under both "by" and "member", so Shown finds it whichever of the two an
  // entry takes its player from.
  return Format(R"({{"notificationId":"{0}","createdAtOffset":{1},"metadata":{{"type":"orvik.casualclans.v1.{2}",)"
                R"("by":{{"displayName":"{0}"}},"member":{{"displayName":"{0}"}},"clan":{{"clanId":"{3}"}}}}}})",
                id, -age, kind, clan);
}

std::string Page(const Strings& notes) {
  std::string page = R"({"notifications":[)";
  // Only before the first note does the page still end with a bracket, so each later one gets its
  // comma and an empty list stays valid JSON.
  for (const std::string& note : notes) page += (page.ends_with('[') ? "" : ",") + note;
  return page + "]}";
}

std::string ClanText(const std::string& id, const std::string& power) {
  // Requests need the power of an admin in this clan, which decides who may open the clan's inbox
  // in the last test.
  return Format(R"("clan":{{"archetype":{{"permissions":{{"minRequestsPower":"admin"}}}},)"
                R"("clan":{{"clanId":"{0}","power":"{1}"}}}})",
                id, power);
}

class NotificationsServiceTest : public GameStateTest {
 protected:
  // The services are bound before Open creates the inbox that uses them. Polling starts switched
  // off, so a test can let time pass without the poll's requests, and the empty profile is that of
  // a player without a clan.
  NotificationsServiceTest() {
    Bind<IClansService>(clans_);
    Bind<IClanChatService>(chat_);
    Bind<IDialogService>(dialogs_);
    Bind<IPlayerChangesService>(feed_);
    FollowProfiles();
    repository.SetInitFlags(InitFlags::Offset);
    SwitchPolling(false);
    Become("");
  }

  void SwitchPolling(bool polls) {
    const char* const flag = polls ? "true" : "false";
    layers.SetOverrides({Format(R"({{"notifications":{{"isEnabled":true,"isPollingEnabled":{0}}}}})", flag)});
  }
  void Become(const std::string& profile) { repository.QueuePlayerProfile(ProfileWith(profile)); }

  template <NotificationInboxType type>
  void Open() {
    inbox_ = services.Create<NotificationsServiceOf<type>>();
    inbox_->SetTabProvider(&tabs_);
    inbox_->CreateNotificationInboxModel()
        .Subscribe([this](const Shared<NotificationInboxModel>& model) { model_ = model; })
        .AddTo(bound);
  }
  // As its first answer.
  void OpenWith(const Strings& notes) {
    Open<Player>();
    Answer(notes);
    // For a short span after the list has changed, answers to its entries go unheard; the pause
    // outlasts it, so a test can answer at once.
    Pass(600ms);
  }
  void Answer(const Strings& notes) {
    Last().Answer(Page(notes));
    // A page with entries makes the service ask for the next one, and the empty page ends that. An
    // empty first page has already ended the fetch, so a second answer would have no request to go
    // to.
    if (!notes.empty()) Last().Answer(Page({}));
    TakeRequests();
  }

  void Push(PlayerChangeType type, const std::string& note, const char* inbox = "players") {
    // The namespace names the inbox a change is meant for, and a service has to ignore changes for
    // the other one.
    feed_.Push(type, Format(R"({{"namespace":"{0}","notification":{1}}})", inbox, note));
  }
  void PushNew(const std::string& note) { Push(PlayerChangeType::NotificationCreated, note); }
  void PushGone(const std::string& note) { Push(PlayerChangeType::NotificationDeleted, note); }

  // Who has sent what is shown, from the top.
  Strings Shown() const {
    using enum NotificationInboxModel::LoadingState;
    if (model_->load_state == Loading) return {"loading"};
    // NoResults and an empty list must go together, in both directions.
    EXPECT_EQ(model_->load_state == NoResults, model_->items.empty());
    Strings names;
    for (const auto& item : model_->items) names.push_back(item->player_widget->display_name);
    // The number on the tab is checked along with the names on every look at a list that is not
    // loading, so each test that calls Shown covers it too.
    EXPECT_THAT(Recording(inbox_->TabCTAValue()).values, ElementsAre(static_cast<int>(names.size())));
    return names;
  }
  NotificationItemModel& Top() const { return *model_->items.at(0); }

  FakeClans clans_;
  FakeClanChat chat_;
  FakeDialogs dialogs_;
  FakeTabs tabs_;
  FakePlayerChanges feed_;
  Shared<NotificationsService> inbox_;
  Shared<NotificationInboxModel> model_;
};

TEST_F(NotificationsServiceTest, ItFollowsTheBackendThroughFetchesPushesAndRemovals) {
  Open<Player>();
  // The steps run in order on one service, each starting from what the one before has left, so
  // they can't be reordered or run alone.
  const struct {
    const char* event;
    std::function<void()> happens;
    Strings shown;
  } steps[] = {
      {"nothing yet", [] {}, {"loading"}},
      {"the first answer",
       [&] {
         // The older entry comes first in the answer, and the list has to put the one aged 10
         // above the one aged 90.
         Answer({Note("old", 90), Note("new", 10)});
       },
       {"new", "old"}},
      {"one is pushed", [&] { PushNew(Note("mid", 50)); }, {"new", "mid", "old"}},
      {"again", [&] { PushNew(Note("mid", 50)); }, {"new", "mid", "old"}},
      {"into the other inbox",
       [&] { Push(PlayerChangeType::NotificationCreated, Note("other", 1), "clans"); },
       {"new", "mid", "old"}},
      {"of a new kind", [&] { PushNew(Note("odd", 1, "Weather")); }, {"new", "mid", "old"}},
      {"one is withdrawn", [&] { PushGone(R"({"notificationId":"new"})"); }, {"mid", "old"}},
      {"an answer that still has it",
       [&] {
         // This fetch merges: "last" is added on top, "mid" and "old" stay although the answer
         // lacks them, and "new" stays out because its withdrawal is remembered. The pull in the
         // next step replaces instead, so an answer with "mid" alone drops the other two.
         const Recording fetch(inbox_->CheckPermissionsAndRefreshNotifications());
         Answer({Note("new", 10), Note("last", 5)});
       },
       {"last", "mid", "old"}},
      {"a pull", [&] { model_->on_refresh(); }, {"loading"}},
      {"its answer has two less", [&] { Answer({Note("mid", 50)}); }, {"mid"}},
      {"the last one goes", [&] { PushGone(Note("mid", 50)); }, {}},
  };
  for (const auto& [event, happens, shown] : steps) {
    SCOPED_TRACE(event);
    happens();
    EXPECT_EQ(Shown(), shown);
  }
}

TEST_F(NotificationsServiceTest, WhatComesWhileThePlayerWaitsForAllOfThemStays) {
  OpenWith({Note("old", 90)});
  model_->on_refresh();
  PushNew(Note("new", 1));
  // The empty answer to the pull takes "old" away, but "new" was pushed while the pull was under
  // way and must survive it.
  Answer({});
  EXPECT_THAT(Shown(), ElementsAre("new"));
}

TEST_F(NotificationsServiceTest, TheOthersKeepTheirModelsSoThatTheListKeepsItsPlace) {
  OpenWith({Note("a", 3), Note("b", 2)});
  const NotificationItemModels before = model_->items;
  PushNew(Note("c", 1));
  PushGone(Note("b", 2));
  // The list goes from b, a to c, a. The pointers are compared, not the contents, since a rebuilt
  // model for "a" would be a different entry to the list on screen.
  EXPECT_EQ(model_->items.at(1), before.at(1));
}

TEST_F(NotificationsServiceTest, OnlyTheLast32RemovedOnesAreRemembered) {
  OpenWith({});
  const auto come_and_go = [&](int i) {
    PushNew(Note(ToText(i), 1));
    PushGone(Note(ToText(i), 1));
  };
  // The ids 0 to 32 come and go, one more than is remembered, so 0 is forgotten while 1 is just
  // still known. A late push of "1" is therefore ignored and one of "0" is shown.
  for (int i = 0; i < 33; ++i) come_and_go(i);
  PushNew(Note("1", 1));
  EXPECT_THAT(Shown(), IsEmpty());
  PushNew(Note("0", 1));
  EXPECT_THAT(Shown(), ElementsAre("0"));
}

TEST_F(NotificationsServiceTest, ItAsksForPagesUntilOneBringsNothingNew) {
  const auto notes = [](int from, int to) {
    Strings made;
    // The number serves as id and as age, so the last entry of a page is its oldest and the next
    // request has to go on from it.
    for (int i = from; i < to; ++i) made.push_back(Note(ToText(i), i));
    return Page(made);
  };
  Open<Player>();
  // The third page holds only 20 entries, yet a short page does not end the fetch; the request
  // after 119 is still sent and its empty answer ends it.
  for (const std::string& page : {notes(0, 50), notes(50, 100), notes(100, 120), Page({})}) Last().Answer(page);
  const std::string next = Format("{0}&notificationId=", players);
  EXPECT_THAT(TakeRequests(), ElementsAre(players, next + "49", next + "99", next + "119"));
  EXPECT_THAT(Shown(), SizeIs(120));

  model_->on_refresh();
  Last().Answer(notes(0, 50));
  // The same 50 ids again bring nothing new, so the fetch has to stop here, with 50 entries and
  // not 100, or it would go on forever.
  Last().Answer(notes(0, 50));  // from a backend that ignores where to go on
  EXPECT_FALSE(Last().IsAwaited());
  EXPECT_THAT(Shown(), SizeIs(50));
}

TEST_F(NotificationsServiceTest, WhoeverWaitsForAFetchHearsItsEndAndNoError) {
  OpenWith({Note("old", 90)});
  // Six ways for a fetch to end, each of which must give the waiting caller one value and
  // completion. The list is checked at the start of each round, so it also shows that the round
  // before has left "old" untouched.
  const struct {
    const char* end;
    std::function<void()> happens;
  } ends[] = {{"an answer", [&] { Answer({}); }},
              {"a refusal", [&] { Last().Refuse("busy"); }},
              {"half of an answer",
               [&] {
                 // The first page arrives and the second is lost; "new" must not show up, so a
                 // fetch counts only once it is whole.
                 Last().Answer(Page({Note("new", 1)}));
                 Last().Lose();
               }},
              {"silence", [&] { Pass(30s); }},
              {"another fetch", [&] { const Recording other(inbox_->CheckPermissionsAndRefreshNotifications()); }},
              {"the inbox closes", [&] { layers.SetOverrides({}); }}};
  for (const auto& [end, happens] : ends) {
    SCOPED_TRACE(end);
    const Recording wait(inbox_->CheckPermissionsAndRefreshNotifications());
    // The reference is kept because one of the endings starts another fetch, after which Last()
    // means that one.
    FakeHttp::Exchange& fetch = Last();
    EXPECT_TRUE(fetch.IsAwaited());
    EXPECT_THAT(Shown(), ElementsAre("old"));
    happens();
    EXPECT_FALSE(fetch.IsAwaited());
    EXPECT_THAT(wait.values, SizeIs(1));
    EXPECT_TRUE(wait.is_completed);
  }
  EXPECT_THAT(errors.reports, IsEmpty());
  // The last ending took away the settings that enable the inbox, so it is back to loading, and a
  // question to the closed inbox completes without an answer from the backend.
  EXPECT_THAT(Shown(), ElementsAre("loading"));
  EXPECT_TRUE(Recording(inbox_->CheckPermissionsAndRefreshNotifications()).is_completed);
}

TEST_F(NotificationsServiceTest, ItPollsInSilenceOneRequestAtATime) {
  SwitchPolling(true);
  Open<Player>();
  Answer({});
  // Nothing after 14.9 s and one request within the next 0.2 s put the interval at about 15 s.
  EXPECT_THAT(RequestsIn(14900ms), IsEmpty());
  EXPECT_THAT(RequestsIn(200ms), ElementsAre(players));
  // The request is still unanswered, so 20 s may pass without a second one; only its refusal lets
  // the next be sent.
  EXPECT_THAT(RequestsIn(20s), IsEmpty());
  Last().Refuse("busy");
  EXPECT_THAT(RequestsIn(15s), ElementsAre(players));
  // Polling is switched off while a request is out, and its loss must not start the next round.
  SwitchPolling(false);
  Last().Lose();
  EXPECT_THAT(RequestsIn(1min), IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(NotificationsServiceTest, AFailedPullIsReportedAndBringsBackWhatWasThere) {
  OpenWith({Note("old", 90)});
  // The two refusals about a missing clan are expected now and then and raise no report, while any
  // failure of a pull brings the old list back.
  for (const auto& [code, reports] : {std::pair("busy", 1), {"player_not_in_clan", 0}, {"clan_not_found", 0}}) {
    SCOPED_TRACE(code);
    errors.reports.clear();
    model_->on_refresh();
    EXPECT_THAT(Shown(), ElementsAre("loading"));
    Last().Refuse(code);
    EXPECT_THAT(errors.reports, SizeIs(reports));
    EXPECT_THAT(Shown(), ElementsAre("old"));
  }
  model_->on_refresh();
  Pass(30s);
  // The last round of the loop cleared the reports and added none, so the first one here belongs
  // to the 30 s without an answer.
  EXPECT_EQ(errors.reports.at(0).code, "network_error");
  EXPECT_THAT(Shown(), ElementsAre("old"));
}

TEST_F(NotificationsServiceTest, AnAcceptedInvitationLeadsToTheClan) {
  const auto screen = std::make_shared<MainScreenDefinition>();
  screen->scene_name = MenuSceneName::guild_screen;
  tabs_.tabs.OnNext({{screen, true}});
  // A dialog is open when the invitation is accepted; it has to be gone by the time the clan's tab
  // opens.
  const Shared<IDialog> profile = dialogs_.ShowDialog({});
  OpenWith({Note("a", 1)});

  // The copy keeps the callback usable after the entry has left the list. Calling it twice is a
  // double tap and must lead to one request.
  const NotificationItemModel item = Top();
  item.on_process_notification();
  item.on_process_notification();
  EXPECT_THAT(TakeRequests(), ElementsAre("/notifications/v1/inboxes/players/notifications/a/process"));
  EXPECT_EQ(Json::Parse(Last().request.body),
            Json::Parse(R"({"payload":{"type":"orvik.casualclans.v1.CreateMemberRequest"},"type":"players"})"));
  Last().Answer("{}");
  EXPECT_THAT(Shown(), IsEmpty());
  EXPECT_THAT(clans_.calls, ElementsAre("refresh owls"));
  // The backend's consent alone does not open the tab. The service first waits for a profile that
  // names the clan, which is asked for within the next second.
  EXPECT_THAT(tabs_.opened, IsEmpty());

  EXPECT_THAT(RequestsIn(1s), SizeIs(1));
  Last().Answer(ProfileText(ClanText("owls", "member")));
  EXPECT_THAT(tabs_.opened, ElementsAre(MenuSceneName::guild_screen));
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  // A later change of the tabs must not lead the player there a second time.
  tabs_.tabs.OnNext({{screen, false}});
  EXPECT_THAT(tabs_.opened, SizeIs(1));
}

TEST_F(NotificationsServiceTest, AnswersThatFollowEachOtherQuicklyMeanOneEntry) {
  OpenWith({Note("a", 1), Note("b", 2), Note("c", 3)});
  Top().on_dismiss_notification();
  Last().Answer("{}");
  TakeRequests();
  // The taps come 500, 1000 and 1500 ms after the first answer and none is heard, so each tap has
  // to prolong the wait; counted from the answer alone, it would be over before the second one.
  for (int tap = 0; tap < 3; ++tap) {
    Pass(500ms);
    Top().on_dismiss_notification();
  }
  EXPECT_THAT(Shown(), ElementsAre("b", "c"));
  Pass(600ms);
  // The withdrawal moves "c" up under the finger and starts a new wait. The empty log below also
  // covers the three taps above.
  PushGone(Note("b", 2));
  Top().on_process_notification();
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "The finger was on its way to the one that is gone.";
  Pass(600ms);
  Top().on_process_notification();
  EXPECT_THAT(TakeRequests(), SizeIs(1));
}

TEST_F(NotificationsServiceTest, WhoHasAClanIsFirstAskedToLeaveIt) {
  Become(ClanText("bats", "member"));
  OpenWith({Note("a", 1), Note("b", 2, kick)});
  // A player who does not leave his clan after all sends nothing and keeps both entries.
  clans_.does_leave = false;
  Top().on_process_notification();
  EXPECT_THAT(clans_.calls, ElementsAre("leave bats"));
  EXPECT_THAT(TakeRequests(), IsEmpty());
  EXPECT_THAT(Shown(), ElementsAre("a", "b"));

  clans_.does_leave = true;
  // This follows the refused attempt without a pause, so giving up must leave the entry ready to
  // be answered again.
  Top().on_process_notification();
  EXPECT_THAT(TakeRequests(), SizeIs(1));
}

TEST_F(NotificationsServiceTest, AnInvitationThatNamesNoClanIsOneAllTheSame) {
  std::string note = Note("a", 1);
  // The quoted key is renamed with one of equal length, which leaves valid JSON with no clan in
  // it. There is then no widget and no clan to refresh, but the profile is still asked for.
  OpenWith({note.replace(note.find(R"("clan")"), 6, R"("none")")});
  EXPECT_EQ(Top().clan_widget, nullptr);
  Top().on_process_notification();
  Last().Answer("{}");
  EXPECT_THAT(clans_.calls, IsEmpty());
  EXPECT_THAT(RequestsIn(1s), Contains(HasSubstr("fields")));
}

TEST_F(NotificationsServiceTest, AReportedMessageIsDeletedInTheChatOnceTheBackendHasAgreed) {
  std::string report = Note("a", 1, "ReportMessageRequest");
  // The message is slipped in before the clan, whose key is put back at the end of the
  // replacement.
  OpenWith({report.replace(report.find(R"("clan")"), 6, R"("message":{"messageId":"rude"},"clan")")});
  Top().on_process_notification();
  Last().Refuse("busy");
  EXPECT_THAT(chat_.deleted, IsEmpty());
  // The report of the refusal is closed before the second try, and only the consent to that one
  // deletes the message.
  errors.dismissals.back().Yield({});
  Top().on_process_notification();
  Last().Answer("{}");
  EXPECT_THAT(chat_.deleted, ElementsAre("rude"));
  EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(NotificationsServiceTest, WhatTheBackendNoLongerHasGoesWhateverThePlayerAnswers) {
  // An entry the backend does not know goes either way, but it is reported only to a player who
  // agreed to it, since a dismissal has got what it wanted. With other refusals the entry stays
  // and the error is shown.
  const struct {
    Delegate<> NotificationItemModel::*answer;
    const char* refusal;
    int reports, left;
  } cases[] = {{&NotificationItemModel::on_process_notification, "notification_not_found", 1, 0},
               {&NotificationItemModel::on_process_notification, "clan_full", 1, 1},
               {&NotificationItemModel::on_dismiss_notification, "notification_not_found", 0, 0},
               {&NotificationItemModel::on_dismiss_notification, "busy", 1, 1}};
  for (const auto& [answer, refusal, reports, left] : cases) {
    SCOPED_TRACE(refusal);
    errors.reports.clear();
    // A new service for each case, as some of them use up the entry.
    OpenWith({Note("a", 1)});
    (Top().*answer)();
    EXPECT_THAT(TakeRequests(), SizeIs(1));
    Last().Refuse(refusal);
    EXPECT_THAT(errors.reports, SizeIs(reports));
    EXPECT_THAT(Shown(), SizeIs(left));
  }
  // And there is always a next try.
  (Top().on_dismiss_notification)();
  Last().Answer("{}");
  EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(NotificationsServiceTest, OthersFindAndAnswerAnEntryByWhatItIsAbout) {
  OpenWith(
      {Note("odd", 1, "Weather"), Note("a", 9, invitation, "bats"), Note("b", 2), Note("c", 1), Note("d", 1, kick)});
  // An empty clan matches any, and among several matches the oldest wins: "a" aged 9 for any clan,
  // and "b" aged 2 before "c" aged 1 for the owls. A clan only narrows invitations, so asking for
  // a kick by "owls" finds nothing, although the note of "d" names them.
  const struct {
    NotificationMetadataType type;
    const char *clan, *found;
  } cases[] = {{ClanInvite, "", "a"},      {ClanInvite, "owls", "b"}, {ClanInvite, "cats", "none"}, {ClanKick, "", "d"},
               {ClanKick, "owls", "none"}, {ClanBan, "", "none"},     {Invalid, "", "none"}};
  for (const auto& [type, clan, found] : cases) {
    EXPECT_EQ(inbox_->GetPendingNotificationId(type, clan).value_or("none"), found) << clan;
  }
  // "odd" was dropped for its unknown kind and "z" never existed; neither may cause a request.
  for (const char* const unknown : {"odd", "z"}) inbox_->ProcessNotification(unknown);
  EXPECT_THAT(TakeRequests(), IsEmpty());
  inbox_->ProcessNotification("b");
  EXPECT_THAT(TakeRequests(), Contains(HasSubstr("/b/process")));
}

TEST_F(NotificationsServiceTest, AClansInboxIsOpenToItsOfficersOnly) {
  Open<Clan>();
  // Each step changes the clan or the right to read, and the inbox must start again from loading
  // each time. A push into a closed inbox is lost, while an open one shows it even before the
  // first answer, and each opening sends one request.
  const struct {
    const char *clan, *power;
    bool is_open;
  } steps[] = {{"", "", false},           {"owls", "elder", false},  {"owls", "admin", true},
               {"owls", "member", false}, {"owls", "coowner", true}, {"bats", "coowner", true}};
  for (const auto& [clan, power, is_open] : steps) {
    SCOPED_TRACE(Format("{0} {1}", clan, power));
    Become(*clan ? ClanText(clan, power) : "");
    EXPECT_THAT(Shown(), ElementsAre("loading"));
    Push(PlayerChangeType::NotificationCreated, Note("pushed", 1, request), "clans");
    EXPECT_EQ(Shown(), Strings{is_open ? "pushed" : "loading"});
    EXPECT_EQ(TakeRequests(), is_open ? Strings{clans} : Strings());
  }
  Answer({Note("a", 9, request)});
  EXPECT_THAT(Shown(), ElementsAre("pushed", "a"));
  // From coowner to owner of the same clan nothing changes about the access, so the list stays and
  // nothing is fetched again.
  Become(ClanText("bats", "owner"));
  EXPECT_THAT(Shown(), ElementsAre("pushed", "a"));
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
