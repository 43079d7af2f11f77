#include "frontend/battle/battle_events.h"

#include "assets/install.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/install.h"
#include "frontend/battle/sequences/turn_indicator_view_model.h"
#include "frontend/social/install.h"
#include "support/fake_customisations.h"
#include "ui/controls/controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;

constexpr int player = 0, enemy = 1;

class BattleEventsTest : public ControlsTest {
 protected:
  BattleEventsTest() {
    install_more_ = [this](Installation& game) {
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallSocial);
      game.Instance<ICustomisationService*>(&customisations_);
      game.ComponentsOf(InstallBattleScreen);
      InstallBattleHudPools(game);
    };
    Write("config.json", R"({"battle": {"opponentsTurnTimeSeconds": 3}})");
    Show(R"(<object name="rounds" anchor="fill"><ReadyEffectViewModel/><BattleEvents/>
              <object name="playerPanel"><TeamPanelViewModel/></object><include file="battle/banners" readyEffects="rounds"/></object>)");
    Events().Begin(player, enemy);
    context_->team_data = {{.name = "Rowan"}, {.name = "Gudrun", .show_turn_banner = true}};
    state_->battle_context = context_;
  }

  BattleEvents& Events() { return The<BattleEvents>("rounds"); }
  RoutineHandle Start(Routine routine) {
    const RoutineHandle handle = Events().Routines().Start(std::move(routine));
    Client().Step();
    return handle;
  }

  FakeCustomisations customisations_;
  const Shared<BattleContext> context_ = std::make_shared<BattleContext>();
  const Shared<BattleState> state_ = std::make_shared<BattleState>();
};

TEST_F(BattleEventsTest, Pictures) {
  context_->team_data[1].show_deploying_banner = true;
  state_->move_selected = std::make_shared<MoveSelected>(MoveSelected{"a", enemy, AttackType::Ranged});
  state_->team_surrendered = std::make_shared<TeamSurrendered>(TeamSurrendered{"a", enemy});
  const auto shoot = [&](const char* name, Routine routine, Duration when) {
    const auto handle = Start(std::move(routine));
    Client().StepFor(when);
    Client().Screenshot(Format("banners/{0}.png", name));
    Client().StepFor(3s);
    EXPECT_TRUE(handle.HasEnded()) << name;
  };
  The<TurnIndicatorViewModel>("turnIndicatorViewModel").SetTurnIndicator(true);
  shoot("your", Events().TriggerYourTurnBanner(state_, player), 300ms);
  The<TurnIndicatorViewModel>("turnIndicatorViewModel").SetTurnIndicator(false);
  shoot("enemy", Events().TriggerYourTurnBanner(state_, enemy), 300ms);
  Client().StepFor(2s);
  Client().Screenshot("banners/thinking.png");
  shoot("move", Events().HandleMoveSelected(state_), 700ms);
  shoot("deploy", Events().HandleTeamDeploying(state_, enemy), 700ms);
  Events().HandleTeamStrike(*state_, enemy);
  shoot("strike", Events().HandleTeamDeploying(state_, -1), 700ms);
  shoot("boost", Events().HandleEndOfTurnBoost({{AttackType::Psychic, 1}, {AttackType::Melee, 1}}, The<TeamPanelViewModel>("playerPanel")), 250ms);
  shoot("surrender", Events().HandleTeamSurrender(state_), 700ms);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
