/*
 * Drives AndroidNotificationsPlatform against one fake phone that plays the Android bridge, the
 * local notifications and the push messaging at once. A test takes the phone's part: it pushes
 * values or errors into the subjects for the dependencies and the token, or changes the intent
 * that the activity holds. It then compares what the platform hands out and what it logs. A frame
 * of the main loop follows each answer of the phone before the results are read.
 */
#include "platform/notifications/android_notifications_platform.h"

#include <map>
#include <thread>

#include "engine/device/local_notifications.h"
#include "engine/loop/main_loop.h"
#include "engine/time/manual_time.h"
#include "platform/i_android.h"
#include "platform/i_push_messaging.h"
#include "support/container_of.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// What has started an Android program: here, a touch on a notification or on a message.
struct Intent final : IAndroidObject {
  // A name that is not among the extras gives an empty value, which is a different case from an
  // extra that is there with an empty text.
  AndroidValue Call(const std::string& method, const AndroidArguments& arguments) override {
    EXPECT_EQ(method, "getStringExtra");
    const auto extra = extras.find(*arguments.at(0).plain.AsText());
    return extra == extras.end() ? AndroidValue() : AndroidValue{extra->second};
  }
  AndroidValue Field(const std::string&) const override { return {}; }
  bool IsInstanceOf(const std::string&) const override { return false; }

  // Read by the phone's LastOpener and not through Call.
  std::optional<int> notification;
  std::map<std::string, std::string> extras;
};

// Holds the intent that the program was started with. A setIntent replaces it, and whatever the
// method, the answer is the intent held afterwards, so asking for it needs no case of its own.
struct Activity final : IAndroidObject {
  AndroidValue Call(const std::string& method, const AndroidArguments& arguments) override {
    if (method == "setIntent") intent = std::dynamic_pointer_cast<Intent>(arguments.at(0).object);
    return {{}, intent};
  }
  AndroidValue Field(const std::string&) const override { return {}; }
  bool IsInstanceOf(const std::string&) const override { return false; }

  Shared<Intent> intent = std::make_shared<Intent>();
};

// One object plays all three services, so the intent that the bridge reaches through the activity
// is also the one that LastOpener reads.
struct Phone final : IAndroid, ILocalNotifications, IPushMessaging {
  Shared<IAndroidObject> Create(const std::string& class_name, const AndroidArguments&) override {
    EXPECT_EQ(class_name, "android.content.Intent");
    // A fresh intent has neither a notification nor extras. Once setIntent has put it into the
    // activity, LastOpener has nothing to tell.
    return std::make_shared<Intent>();
  }
  AndroidValue StaticField(const std::string&, const std::string&) override { return {}; }
  AndroidValue CallStatic(const std::string&, const std::string&, const AndroidArguments&) override { return {}; }
  Shared<IAndroidObject> Implement(const std::string&, Proxy) override { return {}; }
  Shared<IAndroidObject> CurrentActivity() override { return activity; }
  void RunOnUiThread(std::function<void()>) override {}

  void AddChannel(const NotificationChannel&) override {}
  int Schedule(LocalNotification) override { return 0; }
  void Cancel(int) override {}
  void CancelAll() override {}
  void Dismiss(int) override {}
  void DismissAll() override {}
  Subscription OnShown(std::function<void(const LocalNotification&)>) override { return {}; }
  std::optional<int> LastOpener() const override { return activity->intent->notification; }

  Observable<bool> CheckDependencies() override { return dependencies; }
  void SetAnalyticsCollection(bool is_on) override { collects_analytics = is_on; }
  Observable<std::string> GetToken() override { return token; }

  const Shared<Activity> activity = std::make_shared<Activity>();
  // Neither subject says anything until a test pushes into it, so the test decides when and in
  // which order the phone answers.
  Subject<bool> dependencies;
  Subject<std::string> token;
  bool collects_analytics = false;
};

class AndroidNotificationsPlatformTest : public testing::Test {
 protected:
  AndroidNotificationsPlatformTest() {
    // The phone is given three times, once for each interface, in the order of the template
    // arguments.
    ContainerOf<IAndroid, ILocalNotifications, IPushMessaging, IGameLogger>(phone_, phone_, phone_, log_)
        .Inject(platform_);
  }

  // The phone answers on threads of its own.
  void Answer(const std::function<void()>& answer) {
    // Joining first means that whatever the answer leaves for the main loop is already there when
    // the frame runs.
    std::thread(answer).join();
    loop_.RunFrame();
  }

  // Members are destroyed in reverse order, so the platform goes first, while the loop, the phone
  // and the log still exist.
  MainLoop loop_{std::make_shared<ManualTime>()};
  Phone phone_;
  LogBook log_;
  AndroidNotificationsPlatform platform_;
};

TEST_F(AndroidNotificationsPlatformTest, TheTokenReachesWhoeverListensAndStaysOutOfTheLog) {
  const Recording early(platform_.PushNotificationToken());
  Answer([&] { phone_.dependencies.OnNext(true); });
  EXPECT_TRUE(phone_.collects_analytics);
  Answer([&] { phone_.token.OnNext("secret"); });
  // Subscribes after the token has come and must still get it, so the platform has to keep the
  // value.
  const Recording late(platform_.PushNotificationToken());
  EXPECT_THAT(early.values, ElementsAre(PushNotificationServiceToken{"FCM", "secret"}));
  EXPECT_EQ(late.values, early.values);
  EXPECT_THAT(log_.Take(LogLevel::Info), ElementsAre(AllOf(HasSubstr("token"), Not(HasSubstr("secret")))));
}

TEST_F(AndroidNotificationsPlatformTest, WithoutPushMessagesThereIsALineInTheLogAndNoToken) {
  const std::exception_ptr gone = std::make_exception_ptr(std::runtime_error("no service"));
  const std::pair<const char*, std::function<void(Phone&)>> cases[] = {
      {"something is missing", [](Phone& phone) { phone.dependencies.OnNext(false); }},
      {"the check fails", [&](Phone& phone) { phone.dependencies.OnError(gone); }},
      {"no token is given",
       [&](Phone& phone) {
         // The frame lets the good news about the dependencies take effect before the request for
         // the token fails.
         phone.dependencies.OnNext(true);
         MainLoop::Current().RunFrame();
         phone.token.OnError(gone);
       }},
  };
  for (const auto& [about, answer] : cases) {
    // Each case gets a phone and a platform of its own, but the log is shared: the count of one
    // per case relies on Take removing what it returns.
    Phone phone;
    AndroidNotificationsPlatform platform;
    ContainerOf<IAndroid, ILocalNotifications, IPushMessaging, IGameLogger>(phone, phone, phone, log_).Inject(platform);
    const Recording tokens(platform.PushNotificationToken());
    answer(phone);
    loop_.RunFrame();
    EXPECT_THAT(tokens.values, IsEmpty()) << about;
    EXPECT_EQ(log_.Take(LogLevel::Error).size(), 1u) << about;
  }
}

TEST_F(AndroidNotificationsPlatformTest, TheNotificationThatHasOpenedTheGameIsToldOnce) {
  EXPECT_EQ(platform_.NotificationAppOpenedFrom(), std::nullopt);
  // The number is told by the next call only. The second call finds nothing, although the test has
  // not touched the intent in between.
  phone_.activity->intent->notification = 1001;
  EXPECT_EQ(platform_.NotificationAppOpenedFrom(), 1001);
  EXPECT_EQ(platform_.NotificationAppOpenedFrom(), std::nullopt);
}

TEST_F(AndroidNotificationsPlatformTest, AMessageThatHasOpenedTheGameIsKnownByItsId) {
  auto& extras = phone_.activity->intent->extras;
  EXPECT_FALSE(platform_.PushNotificationAppOpenedFrom());
  // An id that is there but empty counts as no message, just like a missing one.
  extras["google.message_id"] = "";
  EXPECT_FALSE(platform_.PushNotificationAppOpenedFrom());
  extras["google.message_id"] = "0:17";
  // Unlike the local notification above, the message is not used up by asking: both rounds get the
  // same id.
  for (int i = 0; i < 2; ++i) {
    const std::optional<PushNotificationData> opener = platform_.PushNotificationAppOpenedFrom();
    ASSERT_TRUE(opener);
    EXPECT_EQ(opener->push_notification_id, "0:17");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
