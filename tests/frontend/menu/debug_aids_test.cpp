/*
 * Checks who gets to see the debug aids and what the cheat panel in them produces. Opening them
 * binds a game state and a fake device into the canvas's container and then copies the aids'
 * template there, so the flags for debugging and for a debug build have to be chosen at that
 * moment. The panel test clicks controls by their labels, answers the profile request that follows
 * and reads the events from the new profile.
 */
#include "frontend/menu/debug_aids.h"

#include "api/records/player_profile.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/device.h"
#include "engine/scene/template.h"
#include "foundation/install.h"
#include "frontend/menu/synthetic_events_cheats.h"
#include "support/game_state.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Device final : IDevice {
  DeviceFacts Facts() const override { return {.is_debug_build = is_debug_build}; }

  bool is_debug_build = false;
};

struct EventsPanel final : Component, IDevPanel {
  // Draws the cheats under test into the developer GUI, with the repository that the container
  // provides.
  void OnGui(DevGui& gui) override { SyntheticEventsCheats::CheatGUI(*repository, gui); }

  Need<GameStateRepository> repository{this};
};

class DebugAidsTest : public StageTest {
 protected:
  void Open(bool is_debugging, bool is_debug_build = false) {
    install_ = [](Installation& game) {
      InstallFoundation(game);
      game.Components<DebugWatermark>();
    };
    Show("");
    GameState& state = state_.emplace();
    state.settings.current.debug_enabled = is_debugging;
    device_.is_debug_build = is_debug_build;
    state.repository.SetServerInfo({.cluster = "harbour"});
    Container& container = Object("canvas").GetContainer();
    bound_.Add(container.Bind(&state.repository));
    bound_.Add(container.Bind<IGameConfig>(&state.settings));
    bound_.Add(container.Bind<IDevice>(&device_));
    // Comes last, when the flags, the server's facts and the bindings are in place for the
    // components in the template.
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("menu/debugAids"));
    Client().Step(2);
  }
  void TearDown() override {
    // Goes through a copy of the list, since destroying a child changes the list itself. The
    // children go before the bindings and the state they use.
    for (SceneObject* const child : std::vector(Object("canvas").Children())) child->Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  void Click(const char* control) {
    // The control must have been drawn by now, because a label that is not found has no value and
    // fails the test.
    Client().ClickAt(Get<DevGui>().Find(control).value().Centre());
    Client().Step(2);
  }
  // What the next profile brings.
  std::vector<Shared<const Event>> TakeEvents() {
    Client().StepFor(45ms);
    // The events travel with a profile, so the latest request has to be answered before there is
    // anything to read.
    state_->Last().Answer(ProfileText());
    return Recording(state_->repository.LatestPlayerProfile()).values.at(0)->events;
  }

  std::optional<GameState> state_;
  Device device_;
  Subscriptions bound_;
};

TEST_F(DebugAidsTest, PlayersSeeNothingOfThem) {
  Open(false);
  EXPECT_THAT(Client().Texts(), IsEmpty());
}

TEST_F(DebugAidsTest, ADebugBuildNamesTheCluster) {
  Open(false, true);
  EXPECT_THAT(Client().Texts(), ElementsAre("harbour"));
}

TEST_F(DebugAidsTest, DevelopersMakeEventsInAPanel) {
  Open(true);
  Object("canvas").AddComponent<EventsPanel>();
  Client().Step(3);
  Click("-##XP");
  Click("Trigger##XP");
  const auto events = TakeEvents();
  ASSERT_EQ(events.size(), 1u);
  const auto* const xp = dynamic_cast<const XPAwardedEvent*>(events[0].get());
  ASSERT_TRUE(xp);
  // One press of minus leaves 99 as the amount to award, which shows that the trigger takes the
  // edited number.
  EXPECT_EQ(xp->awarded_currency.ValueOr("XP", 0), 99);

  Click("-##Honour Rank up");
  Click("Trigger##Rank up");
  const auto rank_ups = TakeEvents();
  // A single event here means that the XP from before does not come a second time.
  ASSERT_EQ(rank_ups.size(), 1u);
  EXPECT_EQ(dynamic_cast<const RankUpEvent&>(*rank_ups[0]).rank, 4);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
