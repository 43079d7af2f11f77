#include <stdexcept>

#include "engine/reactive/reactive.h"
#include "engine/scene/installation.h"
#include "engine/scene/scene.h"
#include "engine/scene/scenes.h"
#include "engine/storage/folders.h"
#include "foundation/requests/i_error_service.h"
#include "platform/i_android.h"
#include "platform/i_attribution_library.h"
#include "platform/i_consent_platform.h"
#include "platform/i_games_sign_in.h"
#include "platform/i_push_messaging.h"
#include "platform/i_rewarded_video_network.h"
#include "platform/notifications/install.h"
#include "platform/publisher/install.h"
#include "platform/services/install.h"
#include "support/temporary_folder.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// None of its libraries ever answers, and one is missing.
struct SilentPhone final : IAndroid,
                           IAttributionLibrary,
                           IConsentPlatform,
                           IGamesSignIn,
                           IPushMessaging,
                           IRewardedVideoNetwork {
  // Answers every call and field with an empty value, so callers get an object to talk to but
  // learn nothing from it.
  struct Thing final : IAndroidObject {
    AndroidValue Call(const std::string&, const AndroidArguments&) override { return {}; }
    AndroidValue Field(const std::string&) const override { return {}; }
    bool IsInstanceOf(const std::string&) const override { return false; }
  };

  Shared<IAndroidObject> Create(const std::string&, const AndroidArguments&) override { return thing; }
  // So the publisher's library cannot even be called.
  AndroidValue StaticField(const std::string& class_name, const std::string&) override {
    // The tests tolerate errors by the beginning of this message, so its wording and theirs must
    // change together.
    throw std::runtime_error("There is no " + class_name);
  }
  AndroidValue CallStatic(const std::string&, const std::string&, const AndroidArguments&) override { return {}; }
  // The proxy is dropped, so no callback ever comes back through it.
  Shared<IAndroidObject> Implement(const std::string&, Proxy) override { return thing; }
  Shared<IAndroidObject> CurrentActivity() override { return thing; }
  // The work is dropped, not run: whoever waits for its result waits in vain.
  void RunOnUiThread(std::function<void()>) override {}

  void SetGlobalCallbackParameter(const std::string&, const std::string&) override {}
  void TrackEvent(const AttributionEvent&) override {}
  void TrackThirdPartySharing(const std::vector<SharingOption>&) override {}
  void TrackAdRevenue(const std::string&, const AttributedRevenue&) override {}
  void SetPushToken(const std::string&) override {}

  // Never gives neither a value nor an end nor an error. The client can only get past such a
  // stream by not waiting for it or by giving up after a time.
  Observable<ConsentStatus> Initialise() override { return Never<ConsentStatus>(); }
  Observable<std::vector<ServiceConsent>> ShowFirstLayer() override { return Never<std::vector<ServiceConsent>>(); }
  bool IsInitialised() const override { return false; }
  std::vector<AdProviderConsent> AdProviders() const override { return {}; }
  std::optional<std::string> CountryCode() const override { return {}; }

  void Configure(bool, bool) override {}
  void Activate() override {}
  bool IsAuthenticated() const override { return false; }
  Observable<bool> Authenticate() override { return Never<bool>(); }
  void SignOut() override {}
  std::string IdToken() const override { return {}; }

  Observable<bool> CheckDependencies() override { return Never<bool>(); }
  void SetAnalyticsCollection(bool) override {}
  Observable<std::string> GetToken() override { return Never<std::string>(); }

  void Start(const std::string&, const std::string&, const std::string&) override {}
  void ValidateIntegration() override {}
  void SetConsent(bool) override {}
  void SetPaused(bool) override {}
  bool HasVideo() const override { return false; }
  bool IsCapped(const std::string&) const override { return false; }
  void ShowVideo(const std::string&) override {}
  Observable<RewardedVideoEvent> Events() const override { return Never<RewardedVideoEvent>(); }

  // One object serves for everything that is created, implemented or asked for as the activity.
  const Shared<Thing> thing = std::make_shared<Thing>();
};

// Brings the phone's services in place of the desktop's.
class PhoneInstaller final : public Component, public IInstaller {
 public:
  void InstallBindings(Bindings& bindings) override {
    ComponentTypes types;
    Installation game(types);
    InstallServicesOnPhone(game);
    InstallPublisherOnPhone(game);
    InstallNotificationsOnPhone(game);
    // One single phone stands behind all six interfaces that the services installed above ask for.
    game.Single<SilentPhone>()
        .As<IAndroid, IAttributionLibrary, IConsentPlatform, IGamesSignIn, IPushMessaging, IRewardedVideoNetwork>();
    bindings.Add(std::move(game));
  }
};

// The whole client as a phone runs it.
class PhoneTest : public GameTest {
 protected:
  // Works on a copy of the packaged content, so the packaged scene stays as it is. The installer's
  // object goes in just before the last closing tag; were there no such tag, rfind would give npos
  // and insert would throw. The scene only names the component, so install_ has to make its type
  // known to the game as well.
  PhoneTest() {
    copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
    const std::filesystem::path entry = content_.Path() / "scenes/Entry.xml";
    std::string scene = ReadFile(entry).value();
    scene.insert(scene.rfind("</scene>"), "<object><PhoneInstaller/></object>");
    WriteFile(entry, scene);
    install_ = [](Installation& game) { game.Components<PhoneInstaller>(); };
  }

  const TemporaryFolder content_;
};

TEST_F(PhoneTest, NobodyIsKeptOutByLibrariesThatFailOrNeverAnswer) {
  is_attended_ = true;
  Launch({}, content_.Path());
  client_->Tolerate("There is no com.zurirovarer");
  client_->StepUntil([&] { return client_->IsShown("newPlayerButton"); });
  EXPECT_TRUE(Shows("Sign in with Play Games, and you find your account on any device."));
  // The phone leaves the request to sign in unanswered, so the client must come to this message by
  // itself.
  client_->Click("loginButton");
  client_->StepUntil([&] { return Shows("Not signed in"); });
  client_->TakeErrors();
  client_->Click("Continue");
  // The next button is pressed only when the error's scene has gone, as it could still lie over
  // the menu.
  client_->StepUntil([&] { return !client_->Get<Scenes>().Find("ErrorDisplay"); });
  client_->Click("newPlayerButton");
  ReachBattle();
}

TEST_F(PhoneTest, AnUpdateComesFromThePhonesStoreWhoseAddressesAreNotToBeTyped) {
  is_attended_ = true;
  Launch({}, content_.Path());
  client_->Tolerate("There is no com.zurirovarer");
  client_->StepUntil([&] { return client_->IsShown("newPlayerButton"); });
  // Reported directly to the client's error service, so no server has to refuse the version.
  client_->Get<IErrorService>().ReportException(ErrorDisplay{.instance = "A-1", .code = "client_version_error"});
  Reach("Get the update");
  EXPECT_FALSE(client_->IsShown("addressText"));
  client_->Click("Get the update");
  // No store is opened here; the log tells where the click would have led, and that it did so
  // once.
  EXPECT_EQ(Logged("Would open market://details"), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
