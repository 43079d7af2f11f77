/*
 * Plays a whole exchange of moves between the server's battle and the client's real screen, to
 * check that a player still has his full time once he can choose. The battle's states are handed
 * to the client, and both sides read the client's clock.
 */
#include "server/battle/battle.h"
#include "support/battles.h"

#include "battle_flow_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class BattleDeadlineTest : public BattleFlowTest {
 protected:
  bool MayChoose() const {
    const bool may_attack = client_->IsShown("surrenderButton") && client_->IsUsable("surrenderButton");
    return client_->IsShown("hand/cards") || (may_attack && !client_->IsShown("yourTurnViewModel"));
  }
  // At the speed at which players watch it.
  void Watch(const std::function<bool()>& is_over) {
    while (!is_over()) {
      // Set again before each step, since the battle screen changes the speed by itself.
      client_->Get<Clock>().SetScale(1);
      client_->Step(1, 50ms);
    }
  }
  Instant Now() const { return client_->Get<Clock>().Now(); }
};

// The enemy begins, and makes his moves as early as the server does.
TEST_F(BattleDeadlineTest, NothingOfAPlayersTimeIsLostToWhatIsShownBefore) {
  Battle battle({2, {SideOf(Faction::Vharn, 6), SideOf(Faction::Hivrel, 6, true)}, {}, 30, Now()});
  ASSERT_EQ(battle.Now().initiative_team, 1);
  Open();
  battles_.join_completed.OnNext({});
  // Counts the states already handed over, so that each turn passes on only the new ones, in
  // order.
  std::size_t told = 0;
  for (int choices = 0; choices < 6;) {
    for (; told < battle.History().size(); ++told)
      battles_.states.OnNext(std::make_shared<BattleState>(battle.History()[told]));
    const InputRequired& prompt = *battle.Now().input_required;
    if (prompt.team_index == 1) {
      const Instant moves_at = Now() + battle.ShowingTime() + 900ms;
      Watch([&] { return Now() >= moves_at; });
    } else {
      Watch([&] { return MayChoose() || client_->IsShown("WarlordIntro/continueButton"); });
      if (!MayChoose()) client_->Click("WarlordIntro/continueButton");
      Watch([&] { return MayChoose(); });
      // If the player can first choose at second 100, the deadline must be second 130 or later.
      EXPECT_GE(Instant::FromUnixSeconds(prompt.deadline.value()) - Now(), 30s) << "choice " << choices;
      ++choices;
    }
    BattleMove move = AdviceFor(battle);
    move.at = Now();
    battle.Play(move);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
