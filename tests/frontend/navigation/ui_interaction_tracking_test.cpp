/*
 * Presses a button that carries UiInteractionTracking and reads the request that this sends. Begin
 * sets up the state, the bindings and the button in that order, so it comes first in a test. A
 * press then gathers the event id, the current place and the payloads of the providers below the
 * button into one body. TakeReports lets time pass and hands over the requests made since it was
 * last asked.
 */
#include "engine/scene/template.h"
#include "foundation/install.h"
#include "frontend/navigation/i_tracking_data_provider.h"
#include "frontend/navigation/i_ui_location_service.h"
#include "frontend/navigation/install.h"
#include "support/game_state.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

struct Place final : IUILocationService {
  void Init(IFrontendController*) override {}
  std::string GetCurrentUILocation() const override { return "Shop"; }
};

// Reports its fields.
struct Report final : Component, ITrackingDataProvider {
  // These names are the attributes that the layouts below use, as in key="a" value="1".
  static void Describe(Fields<Report>& fields) {
    fields("allowed", &Report::is_allowed)("key", &Report::key)("value", &Report::value);
  }
  bool IsTrackingEventAllowed() const override { return is_allowed; }
  Json::Object GetPayload() const override { return {{key, value}}; }

  bool is_allowed = true;
  std::string key, value;
};

class UiInteractionTrackingTest : public StageTest {
 protected:
  UiInteractionTrackingTest() {
    install_ = [](Installation& game) {
      InstallFoundation(game);
      InstallNavigation(game);
      game.Components<Report>();
    };
  }

  // A button that reports itself, with this inside.
  void Begin(const std::string& inside = {}, bool is_enabled = true) {
    // An empty layout yields the canvas whose container takes the bindings. They are in place
    // before the button is added, so its components can find them.
    Show("");
    Container& container = Object("canvas").GetContainer();
    // Requests that the new state already holds are dropped, so that a later count covers reports
    // alone.
    state_.emplace().TakeRequests();
    Configure(is_enabled);
    bound_.Add(container.Bind<ITamsicApi>(&state_->client.api));
    bound_.Add(container.Bind<IConfigService>(&state_->config));
    bound_.Add(container.Bind<IUILocationService>(&place_));
    Write("control.xml", Format(R"(
        <button name="control" onClick="SendTrackingEvent" text="Go">
          <UiInteractionTracking eventId="pressed"/>{0}
        </button>)",
                                inside));
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("control"));
    Client().Step();
  }
  void Configure(bool is_enabled) {
    const char* const enabled = R"({"frontend":{"isUIInterationTrackingEnabled":true}})";
    // Without the override the setting is off, as the last test shows.
    state_->layers.SetOverrides({is_enabled ? enabled : "{}"});
  }

  std::vector<std::string> TakeReports() {
    // A report may go out some time after the press, so the list is read 120 ms later.
    Client().StepFor(120ms);
    return state_->TakeRequests();
  }

  void TearDown() override {
    // The children are copied first, since destroying one may change the list being walked. They
    // go before the bindings and the state they use.
    for (SceneObject* const child : std::vector(Object("canvas").Children())) child->Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  Place place_;
  std::optional<GameState> state_;
  Subscriptions bound_;
};

TEST_F(UiInteractionTrackingTest, ItReportsThePlaceAndWhatLiesBelowAndTheFirstValueOfAKeyCounts) {
  Begin(
      R"(<Report key="badge" value="3"/><Report key="position" value="elsewhere"/><object><Report key="a" value="1"/></object>)");
  Client().Click("control");
  Client().StepFor(100ms);
  EXPECT_THAT(TakeReports(), SizeIs(1));
  // The place is entered first as "position", so the provider's "elsewhere" loses. The provider
  // inside a nested object is found too.
  EXPECT_EQ(state_->Last().request.body, R"({"eventId":"pressed","payload":{"position":"Shop","badge":"3","a":"1"}})");
  EXPECT_THAT(Client().TakeErrors(),
              ElementsAre(HasSubstr("UiInteractionTracking - Adding duplicate key=position for payload for "
                                    "event=pressed in object=control")));
}

TEST_F(UiInteractionTrackingTest, ItReportsOnceUntilTheAnswerIsASecondOldOrTheReportIsLost) {
  Begin();
  Client().Click("control");
  Client().Click("control");
  Client().StepFor(100ms);
  EXPECT_THAT(TakeReports(), SizeIs(1));
  state_->Last().Answer("{}");
  // The press comes 800 ms after the answer and the list is read at 920 ms, still within the
  // second. The next 200 ms lead to 1,120 ms, when a press counts again.
  Client().StepFor(800ms);
  Client().Click("control");
  EXPECT_THAT(TakeReports(), IsEmpty());
  Client().StepFor(200ms);

  Client().Tolerate("RequestException - broken");
  // The second round presses right after a refusal: unlike an answer, a refusal starts no wait.
  for (int i = 0; i < 2; ++i) {
    Client().Click("control");
    EXPECT_THAT(TakeReports(), SizeIs(1));
    state_->Last().Refuse("broken");
  }
}

TEST_F(UiInteractionTrackingTest, NothingIsReportedWhenTheConfigurationOrAProviderForbidsIt) {
  Begin(R"(<Report key="a" value="1"/><Report key="b" value="2"/>)", /*is_enabled=*/false);
  const auto reports_of_a_press = [this] {
    Client().Click("control");
    return TakeReports().size();
  };
  EXPECT_EQ(reports_of_a_press(), 0);
  // The button already exists, so this shows that the setting is read at the press and not when
  // the button is made.
  Configure(true);
  // One provider that forbids it stops the whole report, not just its own part of the payload.
  Object("control").FindAllBelow<Report>()[1]->is_allowed = false;
  EXPECT_EQ(reports_of_a_press(), 0);
  Object("control").FindAllBelow<Report>()[1]->is_allowed = true;
  EXPECT_EQ(reports_of_a_press(), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
