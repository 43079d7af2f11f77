/*
 * Checks the publisher's services, installed as on a phone, against a fake Android that writes the
 * calls it gets as text into one list. A call to the library therefore shows up as a line such as
 * sdk.trackPlayerLevel(3), in the order of the calls. Answers take the other way: Implement keeps
 * the proxy of each listener, a test calls it on a second thread, and Pass lets the main thread
 * deliver what has come in. Work for the thread of the phone's interface is only collected, and
 * runs when a test runs it.
 */
#include "platform/publisher/zentar_sdk_android.h"

#include <map>
#include <thread>

#include "engine/device/lifecycle.h"
#include "engine/scene/installation.h"
#include "platform/i_crash_utility.h"
#include "platform/publisher/install.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using enum ZentarAttAuthorizationStatus;

// An object of the phone's, which notes its calls.
struct AndroidThing final : IAndroidObject {
  // The list is held by reference and has to outlive the object. Things made by FakeAndroid share
  // its list, which is what gives their calls a common order.
  AndroidThing(std::vector<std::string>& calls, std::string name, std::string class_name = "")
      : calls(calls), name(std::move(name)), class_name(std::move(class_name)) {}

  AndroidValue Call(const std::string& method, const AndroidArguments& arguments) override {
    // The call is noted whether or not an answer has been prepared. Without one the result is an
    // empty value.
    calls.push_back(Format("{0}.{1}{2}", name, method, TextOf(arguments)));
    const auto answer = answers.find(method);
    return answer == answers.end() ? AndroidValue() : answer->second;
  }
  // Stricter than Call: a field that nobody has prepared makes at throw.
  AndroidValue Field(const std::string& field) const override { return answers.at(field); }
  bool IsInstanceOf(const std::string& other) const override { return other == class_name; }

  // Writes another AndroidThing as its name and anything else as the text of its plain value.
  // Texts keep their quotes, so a number and a text stay apart: (3) against ("p"). Quotes inside a
  // text are escaped, so {"a":1} is written as "{\"a\":1}".
  static std::string TextOf(const AndroidArguments& arguments) {
    std::string text;
    for (const AndroidValue& argument : arguments) {
      const auto thing = std::dynamic_pointer_cast<AndroidThing>(argument.object);
      text += (text.empty() ? "" : ", ") + (thing ? thing->name : ToText(argument.plain));
    }
    return '(' + text + ')';
  }

  std::vector<std::string>& calls;
  const std::string name, class_name;
  // Prepared results, found by the name of the method or the field.
  std::map<std::string, AndroidValue> answers;
};

// Plays a Java map, the set of its keys and their iterator with a single object. Any method other
// than hasNext, next and get goes back to the first key and returns the object itself. There is
// only one position, so two walks at once would disturb each other, and it is not set until such a
// call has been made.
struct AndroidMap final : IAndroidObject {
  AndroidValue Call(const std::string& method, const AndroidArguments& arguments) override {
    if (method == "hasNext") return {next != entries.end()};
    if (method == "next") return {(next++)->first};
    if (method == "get") return entries.at(*arguments.at(0).plain.AsText());
    next = entries.begin();  // of its keys, and of their iterator
    // A shared pointer without an owner: it counts nothing and deletes nothing. The map belongs to
    // the test and must outlive every use of the pointer.
    return {{}, Shared<IAndroidObject>(Shared<void>(), this)};
  }
  AndroidValue Field(const std::string&) const override { return {}; }
  bool IsInstanceOf(const std::string&) const override { return false; }

  std::map<std::string, AndroidValue> entries;
  std::map<std::string, AndroidValue>::iterator next;
};

// Whatever class is created, the result is called "agreement", and whatever static field is read,
// the result is sdk. The class and the field that were asked for can be seen only in the list of
// calls.
struct FakeAndroid final : IAndroid {
  Shared<IAndroidObject> Create(const std::string& class_name, const AndroidArguments& arguments) override {
    calls.push_back("new " + class_name + AndroidThing::TextOf(arguments));
    return Thing("agreement");
  }
  AndroidValue StaticField(const std::string& class_name, const std::string& name) override {
    calls.push_back(class_name + '.' + name);
    return {{}, sdk};
  }
  AndroidValue CallStatic(const std::string& class_name, const std::string& method,
                          const AndroidArguments& arguments) override {
    calls.push_back(class_name + '.' + method + AndroidThing::TextOf(arguments));
    return {};
  }
  Shared<IAndroidObject> Implement(const std::string& interface_name, Proxy proxy) override {
    // Kept in the order in which the listeners were made, so the last proxy belongs to the latest
    // question.
    proxies.push_back(std::move(proxy));
    // Cuts the package off, so that the listener appears in the calls under its short name. For a
    // name without a dot, rfind gives npos, npos + 1 is 0, and the whole name remains.
    return Thing(interface_name.substr(interface_name.rfind('.') + 1));
  }
  Shared<IAndroidObject> CurrentActivity() override {
    const auto activity = Thing("activity");
    // Asking the activity for its context is itself a noted call, and comes before the call that
    // the context is passed to.
    activity->answers["getApplicationContext"] = {{}, Thing("context")};
    return activity;
  }
  // Kept and not run, so a test can tell what was called at once from what was left to the other
  // thread.
  void RunOnUiThread(std::function<void()> action) override { ui_thread.push_back(std::move(action)); }

  Shared<AndroidThing> Thing(const std::string& name, const std::string& class_name = "") {
    return std::make_shared<AndroidThing>(calls, name, class_name);
  }
  // Empties the list as well, so each check sees only the calls made since the one before.
  std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

  std::vector<std::string> calls;
  std::vector<Proxy> proxies;
  std::vector<std::function<void()>> ui_thread;
  const Shared<AndroidThing> sdk = Thing("sdk");
};

class ZentarSdkAndroidTest : public LoopTest {
 protected:
  // The library answers on a thread of the phone's.
  void Answer(const FakeAndroid::Proxy& proxy, const std::string& method, const AndroidArguments& arguments = {}) {
    // The join means that the proxy has returned before the test goes on. What may still be
    // outstanding is the delivery on the main thread.
    std::thread([&] { proxy(method, arguments); }).join();
  }
  void AnswerWithStatus(std::size_t question, int value) {
    // A list of its own keeps the status's getValue out of the calls that the tests compare.
    std::vector<std::string> calls;
    const auto status = std::make_shared<AndroidThing>(calls, "status");
    status->answers["getValue"] = {value};
    Answer(android_.proxies.at(question), "onResult", {{{}, status}});
  }
  Bindings Phone() {
    // Builds the bindings anew for each container, but always around the same fake phone, loop and
    // lifecycle, which the fixture owns.
    ComponentTypes types;
    Installation phone(types);
    InstallPublisherOnPhone(phone);
    phone.Instance(&android_).As<IAndroid>();
    phone.Instance(&loop_);
    phone.Instance(&lifecycle_);
    return phone;
  }
  template <class T>
  T& Get() {
    return *container_->Resolve<T>();
  }
  std::vector<std::string> TakeLines() { return std::exchange(lines_, {}); }

  FakeAndroid android_;
  Lifecycle lifecycle_;
  // Optional, so that a test can end the container and start another one. It stands after android_
  // and lifecycle_, whose addresses Phone takes.
  std::optional<Container> container_{std::in_place, Phone()};
  std::vector<std::string> lines_;
  // Declared last and so destroyed first: no message can reach lines_ after it has gone.
  const Subscription listening_ = Log::Listen([this](const LogMessage& message) { lines_.push_back(message.text); });
};

TEST_F(ZentarSdkAndroidTest, TheLibraryIsToldInOrderOnTheThreadOfThePhonesInterface) {
  auto& sdk = Get<IZentarSdk>();
  sdk.SetLogLevel(ZentarLogLevel::Warn);
  sdk.SetPlatformUser("p");
  sdk.SetGameUserId("g");
  sdk.TrackEvent("plain");
  sdk.TrackEvent("rich", Json::Object{{"a", 1}});
  sdk.TrackPlayerLevel(3);
  sdk.TrackTutorialStep("name");
  sdk.TrackTutorialCompleted();
  sdk.TrackPurchase(4.5, "EUR", "gems", 2);
  // So far only the library's object has been fetched. The nine calls to it are waiting in
  // ui_thread.
  EXPECT_THAT(android_.TakeCalls(), ElementsAre("com.zurirovarer.sdk.ZentarSDKApplication.sdk"));
  for (const auto& action : android_.ui_thread) action();
  // An event without parameters is passed on with the text "null" and not with a missing argument.
  EXPECT_THAT(android_.TakeCalls(),
              ElementsAre(R"(sdk.setLogLevel("Warn"))", R"(sdk.setPlatformUser("p"))", R"(sdk.setGameUserId("g"))",
                          R"(sdk.trackEvent("plain", "null"))", R"(sdk.trackEvent("rich", "{\"a\":1}"))",
                          "sdk.trackPlayerLevel(3)", R"(sdk.trackTutorialStep("name"))", "sdk.trackTutorialCompleted()",
                          R"(sdk.trackPurchase(4.5, "EUR", "gems", 2))"));
}

TEST_F(ZentarSdkAndroidTest, AttributesAreReadFromAMapOfThePhone) {
  AndroidMap map;
  // Adds an object of the given Java class that has an answer for one method, the one that unwraps
  // its value.
  const auto add = [&](const char* name, const char* class_name, const char* method, const Json& value) {
    const auto thing = android_.Thing(name, class_name);
    thing->answers[method] = {value};
    map.entries[name] = {{}, thing};
  };
  add("adult", "java.lang.Boolean", "booleanValue", true);
  add("born", "java.lang.Long", "longValue", 1'000'000'000'000);
  add("source", "java.lang.String", "toString", "poster");
  // A date is none of the kinds that can be read: it is missing from the result and accounts for
  // the single line in the log. The entry without an object below stays, as null.
  add("thing", "java.util.Date", "getTime", 1);
  map.entries["unknown"] = {};
  android_.sdk->answers["getTrackingUserAttributes"] = {{}, Shared<IAndroidObject>(Shared<void>(), &map)};
  EXPECT_EQ(Get<IZentarSdk>().GetTrackingUserAttributes(),
            (Json::Object{{"adult", true}, {"born", 1'000'000'000'000}, {"source", "poster"}, {"unknown", nullptr}}));
  EXPECT_THAT(TakeLines(), SizeIs(1));
  // No map at all gives an empty result.
  android_.sdk->answers["getTrackingUserAttributes"] = {};
  EXPECT_THAT(Get<IZentarSdk>().GetTrackingUserAttributes(), IsEmpty());
}

TEST_F(ZentarSdkAndroidTest, WhetherThePlayerMayBeTrackedIsHeardOnTheMainThread) {
  // The values 0 to 3 each have a status of their own. Those outside, here 7 and -1, become
  // Restricted and leave a line in the log.
  const std::pair<int, ZentarAttAuthorizationStatus> cases[] = {{0, NotDetermined}, {1, Restricted}, {2, Denied},
                                                                {3, Authorized},    {7, Restricted}, {-1, Restricted}};
  std::vector<ZentarAttAuthorizationStatus> heard;
  const auto hear = [&](ZentarAttAuthorizationStatus status) {
    EXPECT_TRUE(loop_.IsMainThread());
    heard.push_back(status);
  };
  auto& manager = Get<IZentarAttManager>();
  for (const auto& [value, status] : cases) {
    manager.GetTrackingAuthorizationStatus(hear);
    AnswerWithStatus(android_.proxies.size() - 1, value);
    // The answer has come in, but on the other thread. It must wait for Pass, which is when hear
    // finds itself on the main thread.
    EXPECT_THAT(heard, IsEmpty());
    Pass();
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre(status)) << value;
  }
  EXPECT_THAT(TakeLines(),
              ElementsAre("ZentarAttManagerAndroid.GetTrackingAuthorizationStatus received invalid status 7.",
                          "ZentarAttManagerAndroid.GetTrackingAuthorizationStatus received invalid status -1."));

  // Throws away the calls of the questions above, so that calls holds those of the alert alone.
  android_.TakeCalls();
  // Here both the alert and the request come down to asking for the status: their calls are
  // compared and have to be the same.
  manager.ShowTrackingRestrictedAlert(hear);
  const auto calls = android_.TakeCalls();
  EXPECT_EQ(calls.back(),
            "com.zurirovarer.attmanager.ZentarAttManager.getTrackingAuthorizationStatus("
            "IZentarAttAuthorizationStatusListener, context)");
  manager.RequestTrackingAuthorization(hear);
  EXPECT_EQ(android_.TakeCalls(), calls);
}

TEST_F(ZentarSdkAndroidTest, ThePlayerIsAskedForTheTermsUntilHeHasAnswered) {
  const auto agreement = Get<const ZentarUserAgreementBuilder>()(0, false);
  EXPECT_THAT(android_.TakeCalls(), ElementsAre("new com.zurirovarer.useragreement.ZentarUserAgreement(0, false)"));
  // Without a listener nothing is asked. It costs a line in the log and does not count as the
  // first call, so the next Check still goes through.
  agreement->Check(nullptr);
  std::vector<bool> answers;
  const auto hear = [&](bool is_accepted) { answers.push_back(is_accepted); };
  agreement->Check(hear);
  const std::string question = "agreement.check(activity, IZentarUserAgreementListener)";
  EXPECT_THAT(android_.TakeCalls(), ElementsAre(question));
  // The question is still open when the player returns to the game, so it is put once more,
  // without another Check.
  lifecycle_.SetPaused(true);
  lifecycle_.SetPaused(false);
  EXPECT_THAT(android_.TakeCalls(), ElementsAre(question));
  // Refused with a line in the log, since the first Check is still waiting for its answer.
  agreement->Check(hear);
  // Of two questions, both may be answered.
  for (const char* const answer : {"onCanceled", "onAccepted"}) Answer(android_.proxies.back(), answer);
  EXPECT_THAT(answers, IsEmpty());
  Pass();
  // The first answer counts: onCanceled came before onAccepted, so false is heard, and just once.
  EXPECT_THAT(answers, ElementsAre(false));

  // With the answer given, neither a return to the game nor another Check asks again. This Check
  // leaves the second of the two equal lines.
  lifecycle_.SetPaused(true);
  lifecycle_.SetPaused(false);
  agreement->Check(hear);
  EXPECT_THAT(android_.TakeCalls(), IsEmpty());
  const std::string again = "ZentarUserAgreement.CheckUserAgreement: called multiple times.";
  EXPECT_THAT(TakeLines(),
              ElementsAre("ZentarUserAgreement.CheckUserAgreement: invalid parameter: null", again, again));
}

TEST_F(ZentarSdkAndroidTest, AnswersThatComeTooLateAreDropped) {
  Shared<IZentarUserAgreement> agreement;
  // Two ways to end: the objects are destroyed, or they live on while the lifecycle quits. The
  // first also lets go of the test's own hold on the agreement.
  const std::function<void()> endings[] = {[&] {
                                             agreement.reset();
                                             container_.reset();
                                           },
                                           [&] {
                                             lifecycle_.Quit();
                                             lifecycle_.Update();
                                           }};
  for (const auto& end : endings) {
    int heard = 0;
    const auto hear = [&](auto) { ++heard; };
    // Fills the optional again after the first ending has left it empty.
    container_.emplace(Phone());
    Get<IZentarAttManager>().GetTrackingAuthorizationStatus(hear);
    agreement = Get<const ZentarUserAgreementBuilder>()(0, false);
    agreement->Check(hear);
    // The status was asked for first and the terms second, so their proxies are the last but one
    // and the last.
    const std::size_t last = android_.proxies.size() - 1;
    AnswerWithStatus(last - 1, 1);  // on its way when it ends
    end();
    // The fake still holds this proxy, although after the first ending the agreement it was made
    // for is gone. Calling it must do no harm and tell nobody.
    Answer(android_.proxies[last], "onAccepted");
    Pass();
    EXPECT_EQ(heard, 0);
  }
}

TEST_F(ZentarSdkAndroidTest, ThePublishersLibraryCrashesTheGame) {
  Get<ICrashUtility>().CrashApp("Boom");
  // Only the last call is compared, as others may come before it. The fake merely notes the crash,
  // so the test runs on.
  EXPECT_EQ(android_.TakeCalls().back(), R"(com.zurirovarer.utility.crashlib.CrashUtility.crashApp(activity, "Boom"))");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
