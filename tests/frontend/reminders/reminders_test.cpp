/*
 * Checks how reminders are planned, handed to the device and taken back, with fakes for the
 * device, the phone platform and the attribution service. The service holds a list of pending
 * notifications; the device gets them when the lifecycle loses focus and loses them when focus
 * returns. The first tests drive the service by hand through Send, PhoneTest adds a phone
 * platform, and PlayerRemindersTest feeds profiles and live events to the repository and reads
 * what has been planned from them. Time is the test's own clock, which Pass moves on. Most tests
 * call Initialise first, since nothing is planned before it.
 */
#include <map>

#include "engine/device/lifecycle.h"
#include "engine/device/local_notifications.h"
#include "engine/routines/routine_runner.h"
#include "frontend/reminders/game_notifications_provider.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "frontend/reminders/install.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/i_game_notifications_platform.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using enum LocalNotificationId;

// What the device would do by itself.
struct FakeDevice final : ILocalNotifications {
  void AddChannel(const NotificationChannel& channel) override { channels.push_back(channel); }
  // The id is the key, so a second notification with the same id replaces the first. It must be
  // set, as it is read without a check.
  int Schedule(LocalNotification notification) override {
    scheduled[*notification.id] = notification;
    return *notification.id;
  }
  void Cancel(int id) override { scheduled.erase(id); }
  void CancelAll() override { scheduled.clear(); }
  void Dismiss(int) override {}
  void DismissAll() override { ++dismissals; }
  Subscription OnShown(std::function<void(const LocalNotification&)> listener) override {
    return shown.Add(std::move(listener));
  }
  std::optional<int> LastOpener() const override { return {}; }

  std::vector<NotificationChannel> channels;
  // Ordered by id and not by moment, which fixes the order of the texts that Scheduled returns: "1
  // in ..." comes before "10001 in ..." even if it is due later.
  std::map<int, LocalNotification> scheduled;
  int dismissals = 0;
  Listeners<const LocalNotification&> shown;
};

struct FakePlatform final : IGameNotificationsPlatform {
  // The answer is only kept. A test gives it later by calling asked, which lets it look at the
  // time between question and answer.
  void RequestPermission(std::function<void(bool)> answer) override { asked = std::move(answer); }
  bool HasPermissionBeenRequested() const override { return asked != nullptr; }
  // Reading takes the value away, so a second call gets nothing. The push opener below stays and
  // is named at each call, and the test of the openers depends on that difference.
  std::optional<int> NotificationAppOpenedFrom() override { return std::exchange(opener, std::nullopt); }
  std::optional<PushNotificationData> PushNotificationAppOpenedFrom() override { return push_opener; }
  Observable<PushNotificationServiceToken> PushNotificationToken() const override { return token; }

  std::function<void(bool)> asked;
  std::optional<int> opener;
  std::optional<PushNotificationData> push_opener;
  BehaviourSubject<PushNotificationServiceToken> token;
};

struct FakeAttribution final : IAttributionEventHandler {
  void UpdatePushToken(const std::string& news) override { push_tokens.push_back(news); }
  void SetCustomerUserId(const std::string&) override {}
  void HandlerTrackEvent(const std::string&, const Parameters&) override {}
  void HandlerTrackEventRevenue(const std::string&, double, const std::string&, const Parameters&) override {}
  void TrackAdRevenue(double, const std::string&) override {}

  std::vector<std::string> push_tokens;
};

class RemindersTest : public GameStateTest {
 protected:
  // The fakes have to be bound before the first call of Service(), which creates the service from
  // what is bound by then. Fixtures that derive from this one can still add bindings in their own
  // constructors for the same reason.
  RemindersTest() {
    Bind<ILocalNotifications>(device_);
    Bind<IAttributionEventHandler>(attribution_);
    Bind<Lifecycle>(lifecycle_);
    Allow(true);
  }

  // The first to ask for it makes it.
  ILocalNotificationsService& Service() { return *house_.Resolve<ILocalNotificationsService>(); }
  // Doubled braces are how Format writes a single one, so the text becomes
  // {"frontend":{"allowNotifications":true}}.
  void Allow(bool allow) {
    layers.SetOverrides({Format(R"({{"frontend":{{"allowNotifications":{0}}}}})", allow ? "true" : "false")});
  }
  // The moment of delivery is fixed now, as the present time plus the wait. If after_close is
  // given, it counts instead, from the moment when the player leaves.
  void Send(LocalNotificationId id, Duration wait, std::optional<Duration> after_close = {}) {
    Service().SendNotification(id, "Game", Format("text {0}", id), loop_.Clock().Now() + wait, after_close);
  }
  // "the id in so many seconds", for each that the device knows.
  std::vector<std::string> Scheduled() const {
    // Seconds are counted from the present time of the test and not from the time of sending. One
    // that was sent for 2 h ahead reads "in 5400 s" after 30 minutes.
    std::vector<std::string> all;
    for (const auto& [id, notification] : device_.scheduled) {
      all.push_back(Format("{0} in {1} s", id, (notification.time - time_->Now()) / 1s));
    }
    return all;
  }
  // The same with the number that the game's icon shows then.
  std::vector<std::string> ScheduledWithBadges() const {
    // Scheduled makes one text for each entry of the same map in the same order, so the iterator
    // and the loop stay in step. Without a badge nothing follows the word, and the text ends in
    // "badge ".
    std::vector<std::string> all = Scheduled();
    auto text = all.begin();
    for (const auto& [id, notification] : device_.scheduled) *text++ += Format(", badge {0}", notification.badge);
    return all;
  }
  // What the service itself remembers, whether or not the device has been told of it. Many tests
  // compare this with Scheduled to tell the two apart.
  std::vector<LocalNotificationId> Pending() {
    std::vector<LocalNotificationId> ids;
    for (const PendingNotification& pending : Service().PendingNotifications()) ids.push_back(pending.id);
    return ids;
  }

  // Installs the reminders alone. Whatever else they need is found through the services that
  // house_ is given beside these bindings.
  static Bindings House() {
    ComponentTypes types;
    Installation house(types);
    InstallReminders(house);
    return house;
  }

  FakeDevice device_;
  FakeAttribution attribution_;
  Lifecycle lifecycle_;
  // Declared after the three fakes and therefore destroyed before them.
  Container house_{services, House()};
};

// The configuration already allows notifications here, so it is the absent Initialise that makes
// AllowScheduling false and lets the sent reminder vanish. Asking for permission gives an empty
// routine, and the callback has nothing to wait for.
TEST_F(RemindersTest, BeforeItsStartTheServicePlansNothing) {
  Send(KillPack, 1h);
  Service().CancelNotification(KillPack);
  Service().CancelAllNotifications();
  EXPECT_FALSE(Service().Initialised());
  EXPECT_FALSE(Service().AllowScheduling());
  EXPECT_TRUE(Service().HasPermissionBeenRequested());
  EXPECT_TRUE(Service().RequestPermissions([](bool) {}).IsEmpty());
  lifecycle_.SetFocused(false);
  EXPECT_THAT(Pending(), IsEmpty());
  EXPECT_THAT(Scheduled(), IsEmpty());
}

TEST_F(RemindersTest, TheDeviceKnowsOfThemOnlyWhileThePlayerIsAway) {
  Service().Initialise();
  // A second start must change nothing.
  Service().Initialise();
  Send(KillPack, 1h);
  // The same id again replaces the plan for 1 h, so one KillPack is left, at 2 h.
  Send(KillPack, 2h);
  Send(FreePack, 10min);
  Send(Test01, 0s, 10s);
  EXPECT_THAT(Scheduled(), IsEmpty());

  Pass(30min);
  lifecycle_.SetFocused(false);
  // KillPack has 7200 - 1800 = 5400 s left. FreePack was due after 10 minutes and is dropped.
  // Test01 was due at once, but its 10 s start only now that the player leaves.
  EXPECT_THAT(Scheduled(), ElementsAre("1 in 5400 s", "10001 in 10 s")) << "One was for a moment that has passed.";
  // Only the difference is compared, so it doesn't matter how often the start itself has dismissed
  // something.
  const int dismissals = device_.dismissals;
  lifecycle_.SetFocused(true);
  EXPECT_THAT(Scheduled(), IsEmpty());
  EXPECT_EQ(device_.dismissals, dismissals + 1);

  Pass(30min);
  lifecycle_.SetFocused(false);
  // Another 30 minutes bring KillPack down to 3600 s, while Test01 starts again at its full 10 s
  // with each departure.
  EXPECT_THAT(Scheduled(), ElementsAre("1 in 3600 s", "10001 in 10 s"));
  lifecycle_.SetFocused(true);
  Service().CancelNotification(KillPack);
  EXPECT_THAT(Pending(), ElementsAre(Test01));
  Service().CancelAllNotifications();
  lifecycle_.SetFocused(false);
  EXPECT_THAT(Scheduled(), IsEmpty());
}

TEST_F(RemindersTest, TheDeviceCountsThemOnTheGamesIconAsTheyCome) {
  // The wait runs from the sending and after_close from the leaving. An empty badge leaves the
  // number to be worked out from the order of delivery.
  struct Sent {
    LocalNotificationId id;
    Duration wait;
    std::optional<Duration> after_close = {};
    std::optional<int> badge = {};
  };
  // Each row is looked at twice, with 90 minutes between the departures. In the second row
  // FreePack (1 h) has passed by then, so KillPack has 7200 - 5400 = 1800 s left and moves up from
  // badge 2 to 1. In the last row one reminder brings its own 7, and then no number is worked out
  // for the other.
  const struct {
    const char* about;
    std::vector<Sent> sent;
    std::vector<std::string> away, away_again;
  } cases[] = {
      {"none", {}, {}, {}},
      {"in the order of their moments",
       {{KillPack, 2h}, {FreePack, 1h}, {ObjectivesReady, 3h}},
       {"1 in 7200 s, badge 2", "2 in 3600 s, badge 1", "5 in 10800 s, badge 3"},
       {"1 in 1800 s, badge 1", "5 in 5400 s, badge 2"}},
      {"with one that counts from when the player leaves",
       {{KillPack, 30min}, {Test01, 0s, 2h}},
       {"1 in 1800 s, badge 1", "10001 in 7200 s, badge 2"},
       {"10001 in 7200 s, badge 1"}},
      {"with a number of its own, all keep theirs",
       {{KillPack, 3h}, {FreePack, 2h, {}, 7}},
       {"1 in 10800 s, badge ", "2 in 7200 s, badge 7"},
       {"1 in 5400 s, badge ", "2 in 1800 s, badge 7"}},
  };
  Service().Initialise();
  // Sent through the provider, because the SendNotification of the service, as Send uses it, has
  // no place for a badge.
  auto& provider = *house_.Resolve<GameNotificationsProvider>();
  for (const auto& [about, sent, away, away_again] : cases) {
    // All rows share one service, so what the last row has left must go first.
    Service().CancelAllNotifications();
    for (const auto& [id, wait, after_close, badge] : sent) {
      provider.SendNotification({id, "Game", "text", time_->Now() + wait, after_close, badge});
    }
    lifecycle_.SetFocused(false);
    EXPECT_EQ(ScheduledWithBadges(), away) << about;
    lifecycle_.SetFocused(true);
    EXPECT_THAT(Scheduled(), IsEmpty()) << about;
    // The time passes while the player is in the game. Leaving afterwards must work out the
    // numbers afresh from those still to come.
    Pass(90min);
    lifecycle_.SetFocused(false);
    EXPECT_EQ(ScheduledWithBadges(), away_again) << about;
    lifecycle_.SetFocused(true);
  }
}

TEST_F(RemindersTest, OneThatIsShownWhileThePlayerIsThereIsToldOnce) {
  Service().Initialise();
  std::vector<LocalNotificationId> delivered;
  const Subscription listening = house_.Resolve<GameNotificationsProvider>()->LocalNotificationDelivered().Subscribe(
      [&](const PendingNotification& notification) { delivered.push_back(notification.id); });
  Send(KillPack, 1h);
  Send(FreePack, 1h);
  // Plays the device's report to whoever has subscribed through OnShown. Only the id is filled in,
  // so the service has to find the rest among its pending notifications.
  const auto show = [&](int id) { device_.shown.Each([id](const auto& listener) { listener({.id = id}); }); };
  lifecycle_.SetFocused(false);
  show(1);
  EXPECT_THAT(Pending(), ElementsAre(KillPack, FreePack)) << "The player was away.";
  lifecycle_.SetFocused(true);
  // The first 2 is reported and leaves the pending list, so the second 2 finds nothing there. The
  // 3 was never sent and is passed over as well.
  for (const int id : {2, 2, 3}) show(id);
  EXPECT_THAT(delivered, ElementsAre(FreePack));
  EXPECT_THAT(Pending(), ElementsAre(KillPack));
}

// While the player is away there is no later loss of focus to wait for, so sending and cancelling
// must act on the device at once.
TEST_F(RemindersTest, WhatIsPlannedJustAfterThePlayerHasLeftReachesTheDeviceToo) {
  Service().Initialise();
  Send(KillPack, 1h);
  Send(Test01, 0s, 10s);
  lifecycle_.SetFocused(false);
  Pass(5s);
  Send(KillPack, 2h);
  // A moment that has already passed is not handed over.
  Send(FreePack, -1s);
  // KillPack was replaced 5 s after the departure and has its full 2 h, while 5 of the 10 s of
  // Test01 are gone.
  EXPECT_THAT(Scheduled(), ElementsAre("1 in 7200 s", "10001 in 5 s"));
  Service().CancelNotification(KillPack);
  EXPECT_THAT(Scheduled(), ElementsAre("10001 in 5 s"));
}

// A ban by the configuration holds reminders back without losing them. Once it is lifted, both go
// to the device although the focus has not changed and nothing is sent again.
TEST_F(RemindersTest, TheyWaitUntilTheConfigurationAllowsThem) {
  Allow(false);
  Service().Initialise();
  Send(KillPack, 1h);
  lifecycle_.SetFocused(false);
  Send(FreePack, 1h);
  EXPECT_FALSE(Service().AllowScheduling());
  EXPECT_THAT(Scheduled(), IsEmpty());
  EXPECT_THAT(Pending(), ElementsAre(KillPack, FreePack));
  Allow(true);
  EXPECT_TRUE(Service().AllowScheduling());
  EXPECT_THAT(Scheduled(), ElementsAre("1 in 3600 s", "2 in 3600 s"));
}

TEST_F(RemindersTest, APlayerWhoLeftDuringTheLaunchIsRemindedToo) {
  device_.scheduled[7] = {.id = 7};  // by the last run
  // The focus is lost before the service exists, so no change will tell it. It has to look at the
  // present state when it starts, and to clear what the last run left on the device.
  lifecycle_.SetFocused(false);
  Service().Initialise();
  Send(KillPack, 1h);
  EXPECT_THAT(Scheduled(), ElementsAre("1 in 3600 s"));
}

TEST_F(RemindersTest, ThePlayerCanSwitchOffTheKindsThatHeDoesNotWant) {
  Service().Initialise();
  std::vector<std::string> channels;
  for (const NotificationChannel& channel : device_.channels) {
    EXPECT_TRUE(!channel.name.empty() && !channel.description.empty());
    channels.push_back(channel.id);
  }
  EXPECT_THAT(channels, ElementsAre("ChannelId_Misc", "ChannelId_Campaigns"));

  // With the player away each Send reaches the device at once, so the channel can be read straight
  // after it.
  lifecycle_.SetFocused(false);
  for (const int id : {1, 5, 999, 1000, 1001, 1002, 1003, 10000}) {
    Send(static_cast<LocalNotificationId>(id), 1h);
    const bool is_of_campaigns = id >= 1000 && id <= 1002;
    // The truth value serves as an index: false picks the first channel, ChannelId_Misc, and true
    // the second, ChannelId_Campaigns. The ids 999 and 1003 test both edges of the range from 1000
    // to 1002.
    EXPECT_EQ(device_.scheduled[id].channel, channels[is_of_campaigns]) << id;
  }
}

// No IGameNotificationsPlatform is bound here. Permission then counts as already requested, and
// the routine answers false as soon as it is started, with no need for Pass.
TEST_F(RemindersTest, ADesktopHasNothingToAskAndIsReachedByNobody) {
  Service().Initialise();
  EXPECT_TRUE(Service().HasPermissionBeenRequested());
  std::optional<bool> answer;
  RoutineRunner routines;
  const RoutineHandle asking = routines.Start(Service().RequestPermissions([&](bool granted) { answer = granted; }));
  EXPECT_EQ(answer, false);
  EXPECT_EQ(Service().NotificationAppOpenedFrom(), "");
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

class PhoneTest : public RemindersTest {
 protected:
  // Binding the platform is all that sets a phone apart from the desktop of the base fixture.
  PhoneTest() { Bind<IGameNotificationsPlatform>(platform_); }

  FakePlatform platform_;
};

TEST_F(PhoneTest, TheNotificationThatHasOpenedTheGameIsToldOnceAlreadyToTheLaunch) {
  platform_.opener = 3;
  // Asked before Initialise, which must already work. The fake gives its opener away only once,
  // and the later question must find none.
  EXPECT_EQ(Service().NotificationAppOpenedFrom(), "3");
  Service().Initialise();
  EXPECT_EQ(Service().NotificationAppOpenedFrom(), "");
}

TEST_F(PhoneTest, ThePlayersAnswerIsPassedOn) {
  Service().Initialise();
  EXPECT_FALSE(Service().HasPermissionBeenRequested());
  std::optional<bool> answer;
  RoutineRunner routines;
  const RoutineHandle asking = routines.Start(Service().RequestPermissions([&](bool granted) { answer = granted; }));
  // The fake calls permission requested once it holds a callback, so this shows that starting the
  // routine has reached the platform. The answer stays empty until asked is called.
  EXPECT_TRUE(Service().HasPermissionBeenRequested());
  EXPECT_FALSE(answer);
  platform_.asked(true);
  Pass();
  EXPECT_EQ(answer, true);
}

// --- What is planned

class PlayerRemindersTest : public RemindersTest {
 protected:
  // A campaign that begins and ends so many seconds from now.
  static std::string Campaign(const std::string& id, int start, int end) {
    return Format(R"("{0}":{{"id":"{0}","activeStartTimeOffset":{1},"activeEndTimeOffset":{2},
                           "campaign":{{"title":"Storm {0}"}}}})",
                  id, start, end);
  }
  // The events come as the inner part of a JSON object, so several are joined with commas by the
  // caller.
  void Announce(const std::string& events) {
    repository.SetLiveEvents(FromJsonText<LiveEventsResponse>(R"({"liveEvents":{)" + events + "}}"), /*future=*/false);
  }
  void Play(const std::string& energy) {
    repository.QueuePlayerProfile(ProfileWith(R"("liveEvents":{)" + energy + "}"));
  }
  // The offsets are the inner part of a list: "50,500,100" becomes [50,500,100], one moment of
  // return for each piece of energy.
  static std::string Energy(const std::string& id, const std::string& offsets) {
    return Format(R"("{0}":{{"campaign":{{"rechargeTimeOffsets":[{1}]}}}})", id, offsets);
  }
  std::vector<std::string> Planned() {
    std::vector<std::string> all;
    for (const PendingNotification& pending : Service().PendingNotifications()) {
      // A reminder that counts from the leaving has no useful delivery time, so it is written as
      // "after 5 s" and the others as "in 60 s".
      const std::optional<Duration> after_leaving = pending.time_after_close_override;
      const Duration wait = after_leaving ? *after_leaving : pending.delivery_time - time_->Now();
      all.push_back(Format("{0} {1} {2} s", NameOf(pending.id), after_leaving ? "after" : "in", wait / 1s));
    }
    return all;
  }
};

TEST_F(PlayerRemindersTest, TellOfTheNextPackAndTheNextObjective) {
  // Where several moments are given, the nearest wins. An unlocksIn is in milliseconds, so of
  // 90000 and 60000 the second gives "in 60 s", while the timestamp and objective offsets are in
  // seconds. Moments of zero or less plan nothing.
  const struct {
    const char* profile;
    std::vector<std::string> planned;
  } cases[] = {
      {"", {}},
      {R"("gachaSlots":[{"packId":"PACK","openDelay":60}])", {"GachaSlotReminder after 5 s"}},
      {R"("gachaSlots":[{"packId":"PACK"},{"packId":"PACK","unlocksIn":90000},{"packId":"PACK","unlocksIn":60000}])",
       {"GachaSlotReady in 60 s"}},
      {R"("gachaSlots":[{"packId":"PACK","unlocksIn":-1000},{}])", {}},
      {R"("timestampOffsets":{"PACK_KILL":60,"PACK_TIMED_FREE":-1})", {"KillPack in 60 s"}},
      {R"("timestampOffsets":{"PACK_KILL":-1,"PACK_TIMED_FREE":60})", {"FreePack in 60 s"}},
      {R"("objectiveSlots":[{"nextObjectiveTimeOffset":0}])", {}},
      {R"("objectiveSlots":[{"nextObjectiveTimeOffset":600},{"objective":{},"nextObjectiveTimeOffset":60}])",
       {"ObjectivesReady in 60 s"}},
  };
  layers.SetOverrides({R"({"freePack":{"isEnabled":true}})"});
  Service().Initialise();
  for (const auto& [profile, planned] : cases) {
    // The service is the same for all rows, so a new profile must also withdraw what the one
    // before it had planned.
    repository.QueuePlayerProfile(ProfileWith(profile));
    EXPECT_EQ(Planned(), planned) << profile;
  }
}

TEST_F(PlayerRemindersTest, LeaveOutThePacksThatAreNotOfferedAnyMore) {
  layers.SetOverrides({R"({"freePack":{"isEnabled":true}})"});
  Service().Initialise();
  repository.QueuePlayerProfile(ProfileWith(R"("timestampOffsets":{"PACK_KILL":60,"PACK_TIMED_FREE":60})"));
  EXPECT_THAT(Planned(), ElementsAre("KillPack in 60 s", "FreePack in 60 s"));
  // Only the configuration changes and no new profile arrives. That alone must withdraw both
  // packs.
  layers.SetOverrides({R"({"liveEvents":{"battlepass":{"isEnabled":true}}})"});
  EXPECT_THAT(Planned(), IsEmpty());
}

TEST_F(PlayerRemindersTest, TellOfTheNextCampaignThatBeginsOrEndsAndOfTheFirstWithAllItsEnergy) {
  // The warning of an end comes an hour ahead: an end in 7200 s gives 3600 s, and one in 3000 s is
  // too near for it. Energy counts once the last piece is back, which is 500 s for "a" and 200 s
  // for "b", and the earlier of these wins. "c" has nothing to wait for and "d" is no announced
  // campaign, so its 10 s don't count.
  const struct {
    const char* about;
    std::string events, energy;
    std::vector<std::string> planned;
  } cases[] = {
      {"nothing", "", "", {}},
      {"two that are to come",
       Campaign("a", 7000, 9000) + "," + Campaign("b", 100, 9000),
       "",
       {"CampaignStarted in 100 s"}},
      {"one that ends in 50 minutes", Campaign("a", -10, 3000), "", {}},
      {"one that is over", Campaign("a", -10, -5), Energy("a", "100"), {}},
      {"two that run", Campaign("a", -10, 9000) + "," + Campaign("b", -10, 7200), "", {"CampaignEndingSoon in 3600 s"}},
      {"energy of several",
       Campaign("a", 0, 3000) + "," + Campaign("b", 0, 3000) + "," + Campaign("c", 0, 3000),
       Energy("a", "50,500,100") + "," + Energy("b", "200") + "," + Energy("c", "") + "," + Energy("d", "10"),
       {"CampaignEnergyRecharge in 200 s"}},
      {"energy that is back", Campaign("a", 0, 3000), Energy("a", "-5"), {}},
      {"a mission", R"("m":{"id":"m","activeStartTimeOffset":100,"activeEndTimeOffset":9000,"mission":{}})", "", {}},
  };
  Service().Initialise();
  for (const auto& [about, events, energy, planned] : cases) {
    Play(energy);
    Announce(events);
    EXPECT_EQ(Planned(), planned) << about;
  }
}

TEST_F(PlayerRemindersTest, NameTheCampaignAndArePlannedAnewOnlyForNews) {
  Service().Initialise();
  Play("");
  Announce(Campaign("a", 7200, 9000));
  // Stops the test if the list is empty, since its first element is read next.
  ASSERT_THAT(Planned(), ElementsAre("CampaignStarted in 7200 s"));
  EXPECT_THAT(Service().PendingNotifications()[0].body, HasSubstr("Storm a"));

  // Nobody sends this again, unless something has changed.
  Service().CancelAllNotifications();
  Pass(100s);
  // After 100 s the old start of 7200 would be 7100 s away. The 7101 differs by one second, which
  // must not pass for news, or the cancelled reminder would come back. A start in 6000 s is a real
  // change.
  Announce(Campaign("a", 7101, 8900));
  EXPECT_THAT(Planned(), IsEmpty());
  Announce(Campaign("a", 6000, 8900));
  EXPECT_THAT(Planned(), ElementsAre("CampaignStarted in 6000 s"));
}

// --- Messages of the backend

TEST_F(PhoneTest, ATokenIsRegisteredOnceAndEachOpenerReportedOnce) {
  Service().Initialise();
  EXPECT_THAT(TakeRequests(), IsEmpty());
  platform_.token.OnNext({"FCM", "token"});
  EXPECT_THAT(TakeRequests(), ElementsAre("/messages/v1/push/register"));
  EXPECT_EQ(Last().request.body, R"({"service":"FCM","token":"token"})");
  Last().Refuse("offline");
  // The same token again, after the first registration was refused. Neither the attribution
  // service nor the backend may hear of it twice.
  platform_.token.OnNext({"FCM", "token"});
  EXPECT_THAT(attribution_.push_tokens, ElementsAre("token"));

  platform_.push_opener = {"17", "Come back!"};
  // The fake names the same opener on both returns to the game, so the service must remember which
  // one it has reported.
  for (int i = 0; i < 2; ++i) {
    lifecycle_.SetFocused(false);
    lifecycle_.SetFocused(true);
  }
  // The list must match exactly, so it would also show a second registration of the token.
  EXPECT_THAT(TakeRequests(), ElementsAre(HasSubstr("track")));
  EXPECT_THAT(Last().request.body, HasSubstr("opened_via_push_notification"));

  // A new container makes a new service over the same shared services. The reported opener must
  // therefore be remembered outside the service object, or each launch would report it again.
  Container restarted(services, House());
  restarted.Resolve<ILocalNotificationsService>()->Initialise();
  lifecycle_.SetFocused(false);
  lifecycle_.SetFocused(true);
  EXPECT_THAT(TakeRequests(), Not(Contains(HasSubstr("track")))) << "The phone still names it.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
