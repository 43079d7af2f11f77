/*
 * Checks that the scripted battles show what they are meant to show, and that scripts and rules
 * work together. A script becomes a setup, the battle answers its own prompts until it ends, and
 * its history is then compared state by state against a table of sights. The other tests use short
 * scripts written in place, to see where the rules take over from a script and which scripts are
 * refused.
 */
#include "server/battle/battle_script.h"

#include <set>

#include <gmock/gmock.h>

#include "battle/connection/state/status_effect.h"
#include "support/battles.h"

namespace OrvikGames::Tamsic {
namespace {

// The seed is always 1, so a script plays the same way each time.
BattleSetup SetupFor(const BattleScript& script) {
  BattleSetup setup = {1, std::vector<BattleSide>(2)};
  setup.Follow(script);
  return setup;
}

// The steps are pasted in as they are: several need commas between them, and an empty text gives a
// script without steps. Cards are named by team and place in the deck, counted from 0, so "0.1" is
// the Dawn Squire. Team 0 has cards 0 to 4 and team 1 has cards 0 to 3.
std::string WithSteps(const std::string& steps) {
  return R"({"teams":[{"deck":["Captain Ilsabet","Dawn Squire","Noon Cantor","Moss Back","Lid Bearer"]},)"
         R"({"deck":["Jarl Skorrin","Cinder Whelp","Tar Slinger","Ash Reaver"]}],"steps":[)" +
         steps + "]}";
}

// What a screen can see between two states, of a card or of a team.
struct View {
  // Compares cards by their place in the deck, so both states must come from the same battle. It
  // stops at the first card for which the predicate holds.
  template <class Predicate>
  bool AnyCard(Predicate is_it) const {
    return AnyTeam([&](const TeamState& was, const TeamState& is) {
      for (std::size_t card = 0; card < is.player_deck.size(); ++card) {
        if (is_it(was.player_deck[card], is.player_deck[card])) return true;
      }
      return false;
    });
  }
  template <class Predicate>
  bool AnyTeam(Predicate is_it) const {
    // Team 1 is not looked at once the predicate holds for team 0.
    return is_it(before.teams[0], now.teams[0]) || is_it(before.teams[1], now.teams[1]);
  }
  template <class Predicate>
  bool AnySource(Predicate is_it) const {
    return AnyTeam([&](const TeamState& was, const TeamState& is) {
      // Considers a batch of modifications only in the step where its id is new, so one that
      // merely stays is not counted again. The first modification speaks for the whole batch.
      const auto& batch = is.attack_multiplier_modifications;
      return !HaveSameId(was.attack_multiplier_modifications, batch) && batch->modifications[0].source &&
             is_it(*batch->modifications[0].source);
    });
  }
  bool HasDeadline(int team) const {
    // The prompt is tested before it is read, as a state may have none.
    return now.input_required && now.input_required->team_index == team && now.input_required->deadline;
  }
  bool HasStrike(int team) const {
    // A missing count is taken as 0, so going from none to 1 is a strike too.
    return now.teams[team].strikes.value_or(0) > before.teams[team].strikes.value_or(0);
  }
  const TeamData& Enemy() const { return now.battle_context->team_data[1]; }

  // Only references, so a view may be used no longer than the states it was made from.
  const BattleState &before, &now;
};

using Card = CharacterState;
using Source = AttackModificationSource;

// The text in "what" also serves as the key for ticking off a sight, so it must differ from row to
// row. The check is a plain function pointer, which means its lambda cannot capture anything.
struct Sight {
  const char *script, *what;
  bool (*is_seen)(const View& view);
};
// A row is fulfilled when its check holds in at least one step of the script it names. The same
// sight in another script does not count.
const Sight sights[] = {
    {"Banners", "an opponent who gives up",
     [](const View& view) { return view.now.team_surrendered && view.now.team_surrendered->team == 1; }},
    {"Deadlines", "the player's deadline", [](const View& view) { return view.HasDeadline(0); }},
    {"Deadlines", "the enemy's deadline", [](const View& view) { return view.HasDeadline(1); }},
    {"Deadlines", "the player's strike", [](const View& view) { return view.HasStrike(0); }},
    {"Deadlines", "the enemy's strike", [](const View& view) { return view.HasStrike(1); }},
    {"Boosts", "a boost without modifications",
     [](const View& view) {
       const auto& boost = view.now.end_of_turn_boost;
       // Only a boost with a new id counts, and the modifications are those of the team that got
       // it.
       return !HaveSameId(view.before.end_of_turn_boost, boost) &&
              !view.now.teams[boost->team_index].attack_multiplier_modifications;
     }},
    {"Boosts", "a ready without modifications",
     [](const View& view) {
       return view.AnyCard([&](const Card& was, const Card& is) {
         return !HaveSameId(was.last_ready, is.last_ready) && !view.now.teams[0].attack_multiplier_modifications;
       });
     }},
    {"Ready lines", "a special rule that changes multipliers",
     [](const View& view) { return view.AnySource([](const Source& it) { return it.trait_id == "WL_VHARN"; }); }},
    {"Ready lines", "a trait that changes multipliers",
     [](const View& view) { return view.AnySource([](const Source& it) { return it.trait_id == "TR_0_RALLY"; }); }},
    {"Ready lines", "a team that changes multipliers",
     [](const View& view) { return view.AnySource([](const Source& it) { return it.card_id.empty(); }); }},
    {"Boss", "a theme", [](const View& view) { return view.now.battle_context->theme_id == "arena_gold"; }},
    {"Boss", "a title", [](const View& view) { return !view.Enemy().custom_title.empty(); }},
    {"Boss", "trophies", [](const View& view) { return view.Enemy().trophy_count == 9870; }},
    {"Boss", "a boss on the board",
     [](const View& view) {
       const TeamState& team = view.now.teams[1];
       // Slots hold places in the deck, so a 0 among them means that the first card of the deck is
       // on the board.
       return std::ranges::count(team.active_cards, 0) > 0 &&
              (*view.now.character_data->Find(team.player_deck[0].id))->event_warlord;
     }},
    {"Boss", "a token character",
     [](const View& view) {
       const auto is_token = [](const auto& card) { return card.GetValue()->token_character; };
       return std::ranges::any_of(*view.now.character_data, is_token);
     }},
    {"Boss", "three traits",
     [](const View& view) { return view.AnyCard([](auto&, const Card& is) { return is.active_traits.size() == 3; }); }},
    {"Boss", "traits that go",
     [](const View& view) {
       return view.AnyCard(
           [](const Card& was, const Card& is) { return is.active_traits.size() < was.active_traits.size(); });
     }},
    {"Boss", "parameters of an effect that is not active",
     [](const View& view) {
       return view.AnyCard([](auto&, const Card& is) {
         // The effect must be listed and yet inactive; a card without it does not count.
         const StatusEffectState* const ashes = is.status_effects.Find("ashes");
         return ashes && !ashes->active && !ashes->localisation_parameters.empty();
       });
     }},
    {"Moving cards", "an enemy who changes the slot",
     [](const View& view) {
       const auto &was = view.before.teams[1].active_cards, &is = view.now.teams[1].active_cards;
       // The same cards in another order: from 1, 2, 3 to 2, 1, 3 fits, but a change to 1, 2, 4
       // does not, because a card was replaced.
       return was != is && std::ranges::is_permutation(was, is);
     }},
    {"Moving cards", "an enemy who goes back to the hand",
     [](const View& view) {
       // Looks for a card that is in the hand now and stood in a slot one state earlier.
       return std::ranges::any_of(view.now.teams[1].hand, [&](int card) {
         return std::ranges::count(view.before.teams[1].active_cards, card) > 0;
       });
     }},
    {"Status effects at work", "a status effect that fires at others",
     [](const View& view) {
       return view.AnyCard([](auto&, const Card& is) {
         // Without an id the effect comes from something other than a status effect and is left
         // out.
         return is.active_effect && !is.active_effect->status_effect_id.empty() &&
                is.active_effect->targets->size() > 1;
       });
     }},
    {"Status effects at work", "a trigger of its own",
     [](const View& view) {
       return view.AnyCard([](auto&, const Card& is) {
         return is.active_effect && !is.active_effect->status_effect_animation_trigger.empty();
       });
     }},
    {"Status effects at work", "an attack that looks different",
     [](const View& view) {
       return view.AnyCard([](auto&, const Card& is) {
         return is.last_attack && is.last_attack->attack_visual_id &&
                !is.last_attack->attack_visual_id->status_effect_id.empty();
       });
     }},
    {"Field and bars", "an effect on the field that ends",
     [](const View& view) { return view.before.battle_effects.size() > view.now.battle_effects.size(); }},
    {"Field and bars", "an effect on a bar that ends",
     [](const View& view) {
       return view.AnyTeam([](const TeamState& was, const TeamState& is) {
         return was.attack_bar_status_effects->psychic.size() > is.attack_bar_status_effects->psychic.size();
       });
     }},
    {"Losses and points", "a card that is lost for good",
     [](const View& view) {
       return view.now.battle_context->card_death && view.now.battle_end && view.now.battle_end->teams[0].cards[2].dead;
     }},
};

TEST(BattleScriptTest, EachShowsWhatItIsForAndRunsToItsEnd) {
  std::set<std::string> unseen;
  // Starts with everything unseen and strikes out what turns up, so a failure prints just the
  // sights that are missing.
  for (const Sight& sight : sights) unseen.insert(sight.what);
  std::set<StatusEffect> overlays;
  std::set<int> pings;
  for (const BattleScript& script : BattleScripts()) {
    Battle battle(SetupFor(script));
    int turns = 0;
    for (; !battle.Now().battle_end; battle.Play(battle.Answer())) {
      // Keeps a script that never comes to an end from looping forever: the twentieth turn fails
      // the test.
      ASSERT_LT(++turns, 20) << script.name;
      // There is no direction where the script does not lead the current prompt.
      if (const ScriptStep* const direction = battle.Direction()) pings.insert(direction->ping_milliseconds);
    }
    EXPECT_GE(turns, 2) << script.name;
    const std::vector<BattleState>& history = battle.History();
    // Starts at 1, because each view needs the state before it.
    for (std::size_t step = 1; step < history.size(); ++step) {
      const View view = {history[step - 1], history[step]};
      for (const auto& [name, what, is_seen] : sights) {
        if (script.name == name && is_seen(view)) unseen.erase(what);
      }
      // Used here to walk through the cards, not to search: the predicate returns false
      // throughout, so no card is skipped.
      view.AnyCard([&](auto&, const CharacterState& card) {
        for (const auto& [id, effect] : card.status_effects) {
          if (effect.active) overlays.insert(OverlayOf(id, World::Cards().status_effects));
        }
        return false;
      });
    }
  }
  EXPECT_THAT(unseen, testing::IsEmpty());
  // Relies on "invalid" being the last value of the enumeration. Each value before it must have
  // been shown at least once, and an active effect that maps to "invalid" fails the test as well.
  for (int overlay = 0; overlay <= static_cast<int>(StatusEffect::invalid); ++overlay) {
    const auto effect = static_cast<StatusEffect>(overlay);
    EXPECT_EQ(overlays.contains(effect), effect != StatusEffect::invalid) << NameOf(effect);
  }
  EXPECT_THAT(pings, testing::IsSupersetOf({70, 150}));
}

TEST(BattleScriptTest, TheRulesGoOnFromWhatAScriptTells) {
  const BattleScript script = BattleScript::Parse(WithSteps(
      R"({"cards":{"0.1":{"wounds":{"value":0,"baseValue":9}}}},{"turn":1,"givesUp":true},{"turn":0,"givesUp":true})"));
  // The first step leaves the Dawn Squire with 0 of 9 wounds, so the rules ask team 0 for a new
  // card before the script can go on with team 1.
  Battle battle(SetupFor(script));
  // A copy, since the state moves on with the next Play.
  const InputRequired deployment = *battle.Now().input_required;
  EXPECT_EQ(deployment.type, InputRequired::pick_cards) << "a slot has become free, and is filled first";
  EXPECT_EQ(deployment.team_index, 0);
  // This prompt comes from the rules, so the script has nothing to say about it.
  EXPECT_FALSE(battle.Direction());
  const BattleMove answer = battle.Answer();
  battle.Play(answer);
  EXPECT_EQ(battle.Now().input_required->team_index, 1);
  // A stored setup must carry its script along. With the same single answer it has to give the
  // same history, which is compared before the moves by hand make this one longer.
  const BattleSetup stored = FromJsonText<BattleSetup>(ToJsonText(SetupFor(script)));
  EXPECT_TRUE(Battle(stored, {answer}).History() == battle.History());

  // The script wants team 1 to give up here, but a move by hand may depart from it.
  battle.Play({BattleMove::Kind::Attack, 1, AttackType::Melee});
  battle.Play({BattleMove::Kind::Concede, 0});
  EXPECT_EQ(battle.Now().battle_end->winning_team, 1);
}

TEST(BattleScriptTest, ATeamThatHasNobodyLeftHasLost) {
  const BattleScript script =
      BattleScript::Parse(WithSteps(R"({"teams":{"0":{"activeCards":[-1,-1,-1],"hand":[]}},"turn":0})"));
  EXPECT_EQ(Battle(SetupFor(script)).Now().battle_end->winning_team, 1);
}

TEST(BattleScriptTest, WhatCannotBePlayedIsRefusedAtOnce) {
  // Shows that the frame around the steps is valid, so the refusals below are due to the steps put
  // into it.
  EXPECT_NO_THROW(BattleScript::Parse(WithSteps("")));
  // Among these are a third team, a card 4 in a deck that ends at 3, null where a value is needed,
  // and a card name that does not exist. Wrong contents must raise the same kind of error as text
  // that is not JSON.
  for (const std::string& text :
       {std::string("m"), std::string("{}"), WithSteps(R"({"turn":2})"), WithSteps(R"({"teams":{"0":{"hand":7}}})"),
        WithSteps(R"({"cards":{"0.1":{"wounds":"many"}}})"), WithSteps(R"({"battle":{"teams":3}})"),
        WithSteps(R"({"teams":{"1":{"activeCards":[1,2,4]}}})"),
        WithSteps(R"({"teams":{"0":{"attackMultipliers":null}}})"), WithSteps(R"({"cards":{"0.1":{"wounds":null}}})"),
        WithSteps(R"({"battle":{"initiativeTeam":7}})"),
        std::string(R"({"teams":[{"deck":["Nobody"]},{"deck":["Jarl Skorrin"]}]})")}) {
    EXPECT_THROW(BattleScript::Parse(text), JsonError) << text;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
