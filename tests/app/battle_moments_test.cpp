/*
 * Plays one battle from its opening to its end, as a table of changes to the state with the names
 * that should appear or vanish after each. The single test opens the battle, completes the join
 * and hands the rows in order to Watch. Watch edits the fixture's state_, sends a copy under the
 * next update index and steps the client until the names have come and gone. The state is carried
 * from row to row, so a row may rely on what earlier ones set up, and moving one can break those
 * after it.
 */
#include <gmock/gmock.h>

#include "battle_flow_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;
using enum AttackType;

// In seconds since 1970. The client's clock begins at noon.
constexpr int one_o_clock = 1'767'272'400;

// What is fixed for the whole battle, and here changes all the same.
void ChangeContext(BattleState& state, const std::function<void(BattleContext& context)>& change) {
  // The context is copied, changed and put behind a new pointer, so whoever holds the old one
  // keeps the old values. The pointer is read first and must not be null.
  BattleContext context = *state.battle_context;
  change(context);
  state.battle_context = Share(context);
}

// The server tells something, and there it is on the screen: objects, texts and scenes that come, if only for a moment,
// and those that go. The player has the first team; its card "a1" and the enemy's "b1" begin in the first slot.
struct Moment {
  // Labels the failures of this row and plays no part in the check.
  const char* news;
  // Changes the running state in place. The second argument is state.teams itself, passed for
  // short, so both reach the same teams.
  std::function<void(BattleState& state, std::vector<TeamState>& teams)> happen;
  // A name in comes has to be seen in one frame at least. A name in goes has to be there before
  // the change, and gone in some frame once all of comes has been seen.
  std::vector<std::string> comes, goes = {};
};

const Moment moments[] = {
    {"a battle with a theme",
     [](auto& state, auto&) {
       ChangeContext(state, [](auto& context) { context.theme_id = "night_siege"; });
       state.setup_finished = true;
       // Team 1 is the enemy, hence enemyTurnIndicator here and playerTurnIndicator in the next
       // row, when the initiative passes to 0.
       state.initiative_team = 1;
     },
     {"versus", "environments/NightSiege", "enemyTurnIndicator"}},
    {"the initiative changes",
     [](auto& state, auto&) { state.initiative_team = 0; },
     {"playerTurnIndicator"},
     {"enemyTurnIndicator"}},
    {"trophies",
     [](auto& state, auto&) { ChangeContext(state, [](auto& context) { context.team_data[1].trophy_count = 1234; }); },
     {"enemyPanel/trophyLayout", "1,234"}},

    {"the opponent deploys",
     [](auto& state, auto&) {
       // No later row takes these flags back. The next one ends the banner and the card backs by
       // clearing the request and emptying the hand.
       ChangeContext(state, [](auto& context) {
         context.team_data[1].show_deploying_banner = context.team_data[1].show_deploying_hand = true;
       });
       // The fields are the id of the request, the team that is asked and the kind of input.
       state.input_required = Share(InputRequired{"1", 1, InputRequired::pick_cards});
     },
     {"Kolt is placing cards", "enemyPanel/cardBack"},
     {"enemyPanel/meleeBoostBar"}},
    {"and has done so",
     [](auto& state, auto& teams) {
       state.input_required = nullptr;
       // The position is the slot and the value an index into player_deck, so card 1 stands in the
       // first slot, card 0 in slot1 and card 2 in the last.
       teams[1].active_cards = {1, 0, 2};
       teams[1].hand = {};
     },
     {"enemyTeam/slot1/cardMini", "enemyPanel/meleeBoostBar"},
     {"Kolt is placing cards", "enemyPanel/cardBack"}},
    {"the opponent's turn",
     [](auto& state, auto&) {
       ChangeContext(state, [](auto& context) { context.team_data[1].show_turn_banner = true; });
       // The time given lies an hour after the client's clock begins.
       state.input_required = Share(InputRequired{"2", 1, InputRequired::pick_move, {}, one_o_clock, 7200, 60});
     },
     {"Enemy's turn", "enemyPanel/inputDeadline", "Your opponent is thinking"}},
    {"his choice",
     [](auto& state, auto&) {
       // The request goes in the same update that brings the choice, so the deadline and the
       // thinking text have to vanish along with it.
       state.input_required = nullptr;
       state.move_selected = Share(MoveSelected{"1", 1, Ranged});
     },
     {"Kolt attacks: ranged", "enemyTeam/cardAttackText"},
     {"Your opponent is thinking", "enemyPanel/inputDeadline"}},
    {"strikes count",
     [](auto&, auto& teams) { teams[0].strike_limit = teams[1].strike_limit = 3; },
     {"enemyPanel/strikesViewModel/stone", "playerPanel/strikesViewModel/stone"}},
    {"his time runs out",
     [](auto&, auto& teams) { teams[1].strikes = 1; },
     {"Kolt ran out of time", "enemyPanel/strikeParticle"}},
    {"the player's time runs out",
     [](auto&, auto& teams) { teams[0].strikes = 1; },
     {"Your time is up", "playerPanel/strikeParticle"}},

    {"a boost at the end of a turn",
     [](auto& state, auto& teams) {
       // The boost names the team and its attacks but no amount. The text agrees with the
       // multiplier below: 1.5 is half more than 1, so +50%.
       state.end_of_turn_boost = Share(EndOfTurnBoost{"1", 0, {Melee}});
       teams[0].attack_multipliers->melee = 1.5f;
     },
     {"endOfTurnBoostViewModel/first", "lineRenderer", "+50%"}},
    {"a card readies",
     [](auto&, auto& teams) {
       // Here the event has an amount of its own, 0.25, and the multiplier of 1.25 agrees with it:
       // both give +25%.
       teams[0].player_deck[1].last_ready = Share(LastReady{"1", 0, Ranged, 0.25f});
       teams[0].attack_multipliers->ranged = 1.25f;
     },
     {"playerTeam/buffTriggerEffect", "lineRenderer", "+25%"}},
    {"a card weakens the enemy",
     [](auto&, auto& teams) {
       // A delta is a difference and a multiplier a factor: 1 - 0.2 leaves the 0.8 set below. The
       // text expected for it has a true minus sign, while the damage of an attack further down is
       // written with a hyphen.
       const AttackMultipliersDelta change = {.psychic = -0.2f};
       teams[1].attack_multiplier_modifications =
           Share(AttackMultiplierModifications{"1", {{change, change, AttackModificationSource{"a1", 0}}}});
       teams[1].attack_multipliers->psychic = 0.8f;
     },
     {"playerTeam/debuffTriggerEffect", "lineRenderer", "−20%"}},
    {"warlords with a rule",
     [](auto& state, auto&) { ChangeRecord(state, "LORD", [](auto& record) { record.warlord_trait = "WL_VHARN"; }); },
     {"enemyPanel/warlordTraitImage", "playerPanel/warlordTraitImage"}},
    {"the rule acts on a card",
     [](auto&, auto& teams) {
       // The effect belongs to an enemy card but its target is "a1", so the symbol is expected
       // over the player's team. Its trait is the one the row before gave to the warlords.
       teams[1].player_deck[0].active_effect =
           Share(ActiveEffect{.uid = "1", .trait_id = "WL_VHARN", .targets = {{"a1"}}});
     },
     {"lineRenderer", "playerTeam/vfxOverlayRoot/symbol"}},
    {"tokens",
     [](auto&, auto& teams) {
       teams[0].token_trait_id = "TOKEN_OMEN";
       teams[0].max_tokens = 5;
       // This is in whole percent, 60 for "60%", unlike the multipliers, where 0.6 would be the
       // factor.
       teams[0].current_token_probability = 60;
     },
     {"playerPanel/tokensViewModel", "60%"}},
    {"they are spent",
     [](auto&, auto& teams) {
       // The uid differs from that of the effect before, and the token is the one the team
       // received in the last row.
       teams[0].player_deck[0].active_effect =
           Share(ActiveEffect{.uid = "2", .token_id = "TOKEN_OMEN", .targets = {{"b1"}}});
     },
     {"lineRenderer", "tokensViewModel/ring"}},

    {"a card with a trait",
     [](auto&, auto& teams) { teams[0].player_deck[1].active_traits = {"RALLY"}; },
     {"playerTeam/primaryTraitIconMesh"}},
    {"the trait acts on another card",
     [](auto&, auto& teams) {
       // The card was given RALLY one row earlier, and the glow is looked for on that trait's
       // icon.
       teams[0].player_deck[1].active_effect =
           Share(ActiveEffect{.uid = "3", .trait_id = "RALLY", .targets = {{"b1"}}});
     },
     {"playerTeam/primaryTraitGlow", "lineRenderer", "enemyTeam/vfxOverlayRoot/symbol"}},
    {"a status effect",
     [](auto&, auto& teams) { teams[0].player_deck[1].status_effects["poisoned"] = {.active = true}; },
     {"playerTeam/vfxOverlayRoot/ooze"}},
    {"it ends",
     [](auto&, auto& teams) { teams[0].player_deck[1].status_effects["poisoned"] = {.active = false}; },
     {},
     {"playerTeam/vfxOverlayRoot/ooze"}},
    {"an attack",
     [](auto&, auto& teams) {
       teams[0].player_deck[1].last_attack = Share(LastAttack{"1", Melee, "b1", 5, {"b1"}, {5}});
       // The value is what the card has left, not what it has lost: the next row raises it from 4
       // to 6 and expects a healing of +2.
       teams[1].player_deck[1].wounds->value = 4;
     },
     {"cuts", "enemyTeam/statChangePopUps/single", "-5"}},
    {"a card is healed", [](auto&, auto& teams) { teams[1].player_deck[1].wounds->value = 6; }, {"motes", "+2"}},
    {"a card grows stronger", [](auto&, auto& teams) { teams[1].player_deck[1].melee->value = 13; }, {"+3", "13"}},

    {"an effect on the whole field",
     [](auto& state, auto&) { state.battle_effects["MOD_FOG"] = {.active = true}; },
     {"fieldEffects/left/picture", "fieldEffects/above/picture"}},
    {"one on an attack of a team",
     [](auto&, auto& teams) {
       AttackBarStatusEffects effects;
       // The effect hangs on one kind of attack, so its symbol belongs on the ranged bar alone.
       effects.ranged["MOD_FOG"] = {.active = true};
       teams[0].attack_bar_status_effects = Share(effects);
     },
     {"playerPanel/rangedBoostBar/symbol"}},
    {"both end",
     [](auto& state, auto& teams) {
       // An effect may end by dropping out of the map as well as by active = false, which the
       // poisoned card has covered above.
       state.battle_effects = {};
       teams[0].attack_bar_status_effects = nullptr;
     },
     {},
     {"fieldEffects/left/picture", "fieldEffects/above/picture", "playerPanel/rangedBoostBar/symbol"}},

    {"a card moves",
     [](auto&, auto& teams) {
       // -1 is an empty slot. Card 1 leaves the first slot for the second, so one cardMini goes
       // and another comes.
       teams[0].active_cards = {-1, 1, 2};
     },
     {"playerTeam/slot1/cardMini"},
     {"playerTeam/slot0/cardMini"}},
    {"it returns to the hand",
     [](auto&, auto& teams) {
       teams[0].active_cards = {-1, -1, 2};
       // The hand holds indices into the same deck, so card 1 is now listed here and no longer in
       // a slot.
       teams[0].hand = {0, 1};
     },
     {},
     {"playerTeam/slot1/cardMini"}},
    {"the opponent gives up",
     [](auto& state, auto&) {
       state.team_surrendered = Share(TeamSurrendered{"1", 1});
     },
     {"Kolt gives up"}},
    {"the end", [](auto& state, auto&) { state.battle_end = Share(BattleEndState()); }, {"onwardsButton"}, {"panels"}},
};

class BattleMomentsTest : public BattleFlowTest {
 protected:
  // IsShown answers for objects and texts; a loaded scene such as environments/NightSiege has to
  // be looked up among the scenes.
  bool IsSeen(const std::string& name) const { return client_->IsShown(name) || client_->Get<Scenes>().Find(name); }

  void Watch(const Moment& moment) {
    SCOPED_TRACE(moment.news);
    // Both copies shrink as names are settled, so whatever is left at the end tells what failed.
    std::vector<std::string> missing = moment.comes, lasting = moment.goes;
    client_->Get<Clock>().SetScale(4);  // the battle begins at a speed of its own
    // The last sparks of the moment before may still fly.
    client_->StepUntil([&] { return std::ranges::none_of(missing, [&](auto& name) { return IsSeen(name); }); }, 5s);
    // What is to vanish must be there now, or its absence later would prove nothing.
    EXPECT_TRUE(std::ranges::all_of(lasting, [&](auto& name) { return IsSeen(name); }));
    moment.happen(state_, state_.teams);
    // The index rises before the state is copied and sent, since the wait below compares the index
    // of battles_ with it.
    ++state_.update_index;
    // A copy goes out, so the edits of later rows do not reach into a state the client already
    // has.
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
    const auto is_over = [&] {
      return battles_.index.Value() == state_.update_index && missing.empty() && lasting.empty();
    };
    // The frames are limited, so a name that fails to come ends in a failed expectation and not in
    // an endless loop.
    for (int frame = 0; frame < 500 && !is_over(); ++frame) {
      client_->Step();
      // A name is struck off in the first frame it is seen. The names need not be visible
      // together, and a spark of one frame counts.
      std::erase_if(missing, [&](auto& name) { return IsSeen(name); });
      // Departures count only after the arrivals, so something that flickers out too early is not
      // taken as gone for good. With nothing to arrive they count from the first frame.
      if (missing.empty()) std::erase_if(lasting, [&](auto& name) { return !IsSeen(name); });
    }
    EXPECT_EQ(battles_.index.Value(), state_.update_index);
    EXPECT_THAT(missing, IsEmpty());
    EXPECT_THAT(lasting, IsEmpty());
  }
};

TEST_F(BattleMomentsTest, WhatTheServerTellsIsSeen) {
  Open();
  // The join has to be completed before the first row sends a state.
  battles_.join_completed.OnNext({});
  for (const Moment& moment : moments) Watch(moment);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
