// The rules of a battle.
//
// Each team fills its three slots from a hand of three bodyguards and its warlord. The team with the initiative chooses
// an attack; its cards strike from left to right, with the team's multiplier, and then those of the other team that
// still stand. After the round poison and healing work, the attacks that were not chosen grow stronger, and the
// initiative changes sides. Whoever loses the warlord, gives up or lets three prompts run out has lost.
//
// What traits, warlords' rules and modifiers do is told to the player in server/world, and happens here.

#include "server/battle/battle.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "engine/random/random.h"
#include "engine/text/format.h"
#include "server/world/cards.h"

#include "team.h"

namespace OrvikGames::Tamsic {
namespace {

using World::Trait;
using enum AttackType;

constexpr int hand_size = 3, strike_limit = 3;
constexpr float multiplier_step = 0.25f, least_multiplier = 0.5f, greatest_multiplier = 2;
// So that no battle lasts for ever.
constexpr int last_round_with_healing = 30;
// A team draws for an omen after each of its turns, with a chance that grows until it wins.
constexpr int omens_to_spend = 3, omen_chance_step = 35, omen_shield = 5;
// How long a screen takes for each thing. The server waits for the usual time before it moves itself; a player's own
// time begins when the longest is over, with all banners, rules and boosts, so that none of it is lost to them.
struct ScreenTime {
  Duration usual, longest;
};
constexpr ScreenTime for_attack = {200ms, 3s}, for_blow = {1s, 1300ms}, for_fall = {700ms, 1s},
                     for_scripted_step = {1s, 3s}, for_anything_else = {200ms, 1200ms};
constexpr Duration time_for_opening = 20s;

// The warlords' rules.
constexpr int first_light_shield = 4, bedrock_percent = 90, ashes_gain = 2, brood_poison = 3, patient_healing = 2;

// Holds for a team whose warlord has this rule, or for both teams when it is a modifier of the
// battle. AttackOf() adds up the percentages of all that hold.
struct AttackBonus {
  std::string_view trait_id;
  AttackType type;
  int percent;
};
constexpr AttackBonus attack_bonuses[] = {{"WL_GRUKK", Melee, 20},    {"WL_VIGILAR", Ranged, 20},
                                          {"WL_SYLITH", Psychic, 20}, {"MOD_NARROWS", Melee, 25},
                                          {"MOD_FOG", Ranged, -25},   {"MOD_FULL_MOON", Psychic, 25}};

// The status effects that change what an attack looks like.
constexpr std::pair<std::string_view, AttackType> attack_looks[] = {
    {"overwhelmingCarnage", Melee}, {"barrage", Ranged}, {"psionicBlast", Psychic}};

void Require(bool condition, const char* problem) {
  if (!condition) throw IllegalMove(problem);
}

std::vector<std::string> UidsOf(const std::vector<Fighter*>& fighters) {
  std::vector<std::string> uids;
  for (const Fighter* const fighter : fighters) uids.push_back(fighter->shown.uid);
  return uids;
}

// If there is another one.
void KeepBackBestAttack(const InputRequired& prompt, BattleMove& move) {
  if (move.kind != BattleMove::Kind::Attack) return;
  const auto choice = FromJson<PickMoveInputPayload>(prompt.payload);
  const auto other =
      std::ranges::find_if(choice.available_attacks, [&](AttackType type) { return type != move.attack; });
  if (other != choice.available_attacks.end()) move.attack = *other;
}

// Breaks off whatever is under way.
struct Defeat {
  // The team that has lost. RunAfter() catches this and ends the battle in favour of the other.
  int team;
};

}  // namespace

// Carries a battle from prompt to prompt. The working state is in state_ and teams_, and Show()
// appends a copy of it to history for each thing that a screen is to see. After the constructor
// and after each Play() the last entry has either an open prompt or the end of the battle. Chance
// comes only from the seed and time only from the setup and the moves, so the same moves can be
// played again.
class Battle::Rules {
 public:
  explicit Rules(const BattleSetup& setup)
      : goes_easy{setup.sides.at(0).goes_easy, setup.sides.at(1).goes_easy},
        script_(setup.script.value_or(BattleScript())),
        random_(static_cast<std::uint64_t>(setup.seed)),
        turn_seconds_(setup.turn_seconds),
        ready_at_{setup.starts_at + time_for_opening, setup.starts_at + time_for_opening} {
    SetUp(setup);
    // A script begins with full boards, as its steps wait for as long as there is a slot to fill.
    RunAfter([&] {
      if (IsScripted()) FillBoards();
    });
  }

  void Play(const BattleMove& move) {
    // Throws before anything has been changed, so an illegal move leaves the battle as it was.
    Check(move);
    // Whoever moves has seen all that came before.
    for (const int team : {0, 1}) ready_at_[team] = team == move.team ? move.at : std::max(ready_at_[team], move.at);
    showing_time = {};
    RunAfter([&] { Carry(move); });
  }

  const std::array<bool, 2> goes_easy;
  std::vector<BattleState> history;
  Duration showing_time = {};  // for all since the last move
  // The scripted turn that the open prompt belongs to, and none outside of scripts.
  // Battle::Answer() takes from it whether to give up or to let the time run out.
  std::optional<ScriptStep> direction;

 private:
  // The course of a battle.

  void SetUp(const BattleSetup& setup) {
    BattleContext context = script_.context;
    context.team_data.clear();
    if (setup.card_death) context.card_death = true;
    // A script that has set this itself keeps its choice.
    if (!setup.pays_skulls && !context.spawn_kill_skulls) context.spawn_kill_skulls = false;
    Characters cards;
    AttackBarStatusEffects bars;
    for (const std::string& id : setup.modifiers) {
      state_.battle_effects[id] = {true, id};
      const AttackBonus* const bonus = std::ranges::find(attack_bonuses, id, &AttackBonus::trait_id);
      // Modifiers without an entry in attack_bonuses are only listed as battle effects; the bars
      // of both teams show the others.
      if (bonus != std::end(attack_bonuses)) ForAttack(bars, bonus->type)[id] = {true};
    }
    for (int index = 0; index < 2; ++index) {
      Team& team = teams_[index] = MakeTeam(setup.sides.at(index).deck, index);
      team.shown.attack_bar_status_effects = std::make_shared<AttackBarStatusEffects>(bars);
      context.team_data.push_back(setup.sides[index].player);
      for (const Fighter& fighter : team.deck) cards[fighter.card->id] = fighter.card;
    }
    // The change is made to a copy, so the card in World stays as it is. It comes after the decks,
    // so that it replaces their entry of the same id.
    for (const auto& [name, change] : script_.characters) {
      const auto card = std::make_shared<Character>(World::Card(World::CardNamed(name)));
      ApplyChange(*card, change);
      cards[card->id] = card;
    }
    state_.battle_context = std::make_shared<BattleContext>(std::move(context));
    state_.character_data = std::make_shared<Characters>(std::move(cards));
    const auto order = InitiativeOf(teams_[0]) <=> InitiativeOf(teams_[1]);
    // The higher average begins: 12 against 15 makes order less than 0, and true is team 1. Only a
    // tie is left to chance.
    state_.initiative_team = order == 0 ? random_.Whole(0, 1) : order < 0;
    Show();
    state_.setup_finished = true;
    Show();
  }

  Team MakeTeam(const std::vector<CardOverride>& deck, int index) {
    Team team = {index};
    // The size is read before the card is added, so the first card of team 1 is "1.0". Scripts
    // name cards by these uids.
    for (const CardOverride& entry : deck) team.deck.emplace_back(entry, Format("{0}.{1}", index, team.deck.size()));
    // The pile holds indexes into the deck, of all cards but the warlord.
    team.pile.resize(team.deck.size() - 1);
    std::iota(team.pile.begin(), team.pile.end(), warlord_index + 1);
    if (IsScripted()) {
      // Cards are drawn from the back, so a script gets them in the order of the deck: 1, 2 and 3
      // come first, which FillBoards() relies on.
      std::ranges::reverse(team.pile);
    } else {
      random_.Shuffle(team.pile);
    }
    team.shown = {.active_cards = std::vector<int>(slot_count, -1),
                  .hand = {warlord_index},
                  .attack_multipliers = AttackMultipliers{1, 1, 1},
                  // From the start: a screen that finds none in one team shows the boosts of the other twice.
                  .attack_multiplier_modifications = Occur<AttackMultiplierModifications>(),
                  .token_trait_id = World::omen_trait,
                  .current_tokens = 0,
                  .max_tokens = omens_to_spend,
                  .current_token_probability = omen_chance_step};
    // Without a time limit there are no strikes to show.
    if (turn_seconds_) team.shown.strike_limit = strike_limit;
    Draw(team);
    return team;
  }

  static int InitiativeOf(const Team& team) {
    int sum = 0;
    for (const Fighter& fighter : team.deck) sum += fighter.card->initiative;
    return sum / static_cast<int>(team.deck.size());
  }

  // Every change to a battle runs through here. Afterwards the script goes on if there is one, and
  // the next prompt is opened. A Defeat from any depth skips the rest, prompt included, and leads
  // to End().
  template <class Step>
  void RunAfter(const Step& step) try {
    step();
    direction.reset();
    if (IsScripted()) FollowScript();
    Ask();
  } catch (const Defeat& defeat) {
    End(1 - defeat.team);
  }

  bool IsScripted() const { return !script_.steps.empty(); }
  bool MustDeploy() const { return std::ranges::any_of(teams_, std::mem_fn(&Team::CountToDeploy)); }

  void FillBoards() {
    for (Team& team : teams_) Deploy(team, {1, 2, 3});
  }

  // Up to the next turn, or until a slot is free: that is filled first.
  void FollowScript() {
    while (!MustDeploy() && !direction) {
      // RunAfter() gives the victory to the team that is not in the Defeat, so this makes the
      // script's winner win.
      if (next_step_ == script_.steps.size()) throw Defeat{1 - script_.winner};
      const ScriptStep& step = script_.steps[next_step_];
      // A step is first told and then, on the next pass, gives its turn. What it tells may bury a
      // card; the loop then stops until the slot has been filled, and is_step_told_ keeps the step
      // from being told again.
      if (!std::exchange(is_step_told_, true)) {
        Take(step);
        continue;
      }
      is_step_told_ = false;
      ++next_step_;
      // A step without a turn only tells something, and the next follows at once.
      if (!step.turn) continue;
      direction = step;
      state_.initiative_team = *step.turn;
    }
  }

  void Take(const ScriptStep& step) {
    ApplyChange(state_, step.battle);
    // The changes for teams are kept under "0" and "1", those for cards under their uids. Whatever
    // has no entry gets null, for no change.
    for (Team& team : teams_) {
      ApplyChange(team.shown, step.teams.ValueOr(std::to_string(team.index), nullptr));
      for (Fighter& fighter : team.deck) ApplyChange(fighter.shown, step.cards.ValueOr(fighter.shown.uid, nullptr));
    }
    // A step that changes nothing adds no state to the history. Cards that the script has brought
    // to 0 wounds fall here.
    if (!step.battle.IsNull() || !step.teams.empty() || !step.cards.empty()) ShowAndBury(for_scripted_step);
  }

  // Opens the next prompt.
  void Ask() {
    // Slots come before attacks: first those of the team with the initiative, then those of the
    // other. Only when neither has one to fill is an attack asked for.
    const bool must_deploy = Chooser().CountToDeploy() > 0;
    Team& team = !must_deploy && EnemyOf(Chooser()).CountToDeploy() > 0 ? EnemyOf(Chooser()) : Chooser();
    InputRequired prompt = {NewId(), team.index};
    if (const int count = team.CountToDeploy(); count > 0) {
      prompt.type = InputRequired::pick_cards;
      prompt.payload = ToJson(PickCardsInputPayload{team.shown.active_cards, team.shown.hand, count});
    } else {
      const std::vector<AttackType> attacks = AttacksOf(team);
      // A team whose cards on the board have no attack at all cannot go on and has lost.
      if (attacks.empty()) throw Defeat{team.index};
      prompt.type = InputRequired::pick_move;
      prompt.payload = ToJson(PickMoveInputPayload{attacks});
    }
    if (turn_seconds_) {
      // Counted from when this team's screen is done: ready at 1000 with 30 seconds a turn makes
      // 1030, with the countdown shown after 15.
      prompt.deadline = static_cast<int>(ready_at_[team.index].UnixSeconds()) + *turn_seconds_;
      prompt.duration = turn_seconds_;
      prompt.show_after = *turn_seconds_ / 2;
    }
    state_.input_required = std::make_shared<InputRequired>(std::move(prompt));
    Show();
  }

  static std::vector<AttackType> AttacksOf(Team& team) {
    std::vector<AttackType> attacks;
    for (const AttackType type : all_attack_types) {
      // The base value decides and not the shown one, which changes with the neighbours and
      // opponents of a card.
      const auto has_it = [&](const Fighter* fighter) { return ForAttack(fighter->shown, type)->base_value > 0; };
      if (std::ranges::any_of(team.Board(), has_it)) attacks.push_back(type);
    }
    return attacks;
  }

  void Check(const BattleMove& move) {
    Require(!state_.battle_end, "The battle is over.");
    Team& team = teams_.at(move.team);
    // A team may give up at any time until the battle is over, even when the other is to move.
    if (move.kind == BattleMove::Kind::Concede) return;
    Require(move.team == state_.input_required->team_index, "It is the other team's turn.");
    if (move.kind == BattleMove::Kind::Attack) {
      Require(team.CountToDeploy() == 0, "There are slots to fill.");
      Require(std::ranges::count(AttacksOf(team), move.attack) > 0, "No card has that attack.");
    } else if (move.kind == BattleMove::Kind::Deploy) {
      Require(team.CountToDeploy() > 0 && move.cards.size() == slot_count, "There are no such slots to fill.");
      // What stands on the board may be moved about, but not taken off.
      std::vector<int> expected = team.shown.active_cards;
      int drawn = 0;
      for (const int index : team.shown.hand) {
        // A card too many is still counted, so that the check below fails, but not placed, as
        // there might be no free slot left for it.
        if (std::ranges::count(move.cards, index) == 0 || ++drawn > team.CountToDeploy()) continue;
        *std::ranges::find(expected, -1) = index;
      }
      Require(drawn == team.CountToDeploy() && std::ranges::is_permutation(move.cards, expected),
              "Those are not the cards to deploy.");
    }
  }

  void Carry(const BattleMove& move) {
    Team& team = teams_[move.team];
    // The states shown from here on have no prompt. It is kept for a time-out, where Advise()
    // still needs it.
    const Shared<const InputRequired> prompt = std::exchange(state_.input_required, nullptr);
    switch (move.kind) {
      case BattleMove::Kind::Attack:
        return Fight(move.attack);
      case BattleMove::Kind::Deploy:
        return Deploy(team, move.cards);
      case BattleMove::Kind::Concede:
        state_.team_surrendered = Occur<TeamSurrendered>(team.index);
        Show();
        throw Defeat{team.index};
      case BattleMove::Kind::TimeOut:
        team.shown.strikes = team.shown.strikes.value_or(0) + 1;
        Show();
        if (team.shown.strikes == strike_limit) throw Defeat{team.index};
        // The server moves in the team's place. Advise() only attacks or deploys, so this goes no
        // deeper than one call.
        return Carry(Advise(history.back(), *prompt));
    }
  }

  void End(int winner) {
    BattleEndState end = {winner};
    for (Team& team : teams_) {
      std::vector<CardEnd>& cards = end.teams.emplace_back().cards;
      for (Fighter& fighter : team.deck) cards.push_back({fighter.card->id, fighter.Wounds() == 0});
      // A Defeat in the middle of a round gets past the place where Fight() clears them.
      team.shown.active_attack_multipliers.reset();
    }
    state_.battle_end = std::make_shared<BattleEndState>(std::move(end));
    Show();
  }

  // Deployment.

  static void Draw(Team& team) {
    std::vector<int>& hand = team.shown.hand;
    // The warlord does not count towards the three, so a hand can hold four cards. With an empty
    // pile it just gets smaller.
    while (!team.pile.empty() && std::ssize(hand) - std::ranges::count(hand, warlord_index) < hand_size) {
      hand.push_back(team.pile.back());
      team.pile.pop_back();
    }
  }

  void Deploy(Team& team, const std::vector<int>& cards) {
    team.shown.active_cards = cards;
    for (const int index : cards) {
      // A card that only changes its slot is not in the hand, nor is the -1 of an empty slot.
      // Neither arrives anew or gets its shield again.
      if (std::erase(team.shown.hand, index) == 0) continue;
      Fighter& fighter = *team.newcomers.emplace_back(&team.deck[index]);
      fighter.shield = fighter.Has(Trait::Shield);
    }
    Draw(team);
    const auto count = std::ssize(team.newcomers);
    // Three newcomers take 1.2 seconds as a rule and 2.5 at the longest.
    Show({400ms * count, 1s + 500ms * count});
    // What happens on arrival needs both boards. Until the other team has filled its slots the
    // newcomers wait in their team; then both teams' arrive, those with the initiative first.
    if (EnemyOf(team).CountToDeploy() > 0) return;
    for (Team* const arriving : InTurn()) Arrive(*arriving);
  }

  void Arrive(Team& team) {
    // Taken out of the team, so that each of them arrives only once.
    std::vector<Fighter*> newcomers = std::exchange(team.newcomers, {});
    // The charge of the team that arrived before may have felled some of them already.
    std::erase_if(newcomers, [](Fighter* fighter) { return fighter->Wounds() == 0; });
    if (newcomers.empty()) return;
    if (team.Follows(Faction::Aurelan)) {
      for (Fighter* const fighter : newcomers) Shield(*fighter, {first_light_shield, team.Rule()});
    }
    if (team.Follows(Faction::Kessai)) {
      // Only the first turn depends on it.
      if (rounds_ == 0) ShowRule(team, {&team.deck[warlord_index]});
    } else if (!team.Follows(Faction::Vharn) && !team.Follows(Faction::Hivrel) && !team.Follows(Faction::Ossuan)) {
      // Those three have moments of their own.
      ShowRule(team, newcomers);
    }
    for (int slot = 0; slot < slot_count; ++slot) {
      // A charge hits only the slot opposite, and only when its own card is new. If nobody stands
      // there, it is lost.
      const Power charge = team.TraitAt(slot, Trait::Charge);
      Fighter* const target = EnemyOf(team).At(slot);
      if (!charge || !target || std::ranges::count(newcomers, team.At(slot)) == 0) continue;
      Hurt(EnemyOf(team), *target, charge.amount);
      Fire(*team.At(slot), {.trait_id = charge.trait_id}, {target});
      ShowAndBury();
    }
  }

  // A round.

  void Fight(AttackType type) {
    Team& chooser = Chooser();
    state_.move_selected = Occur<MoveSelected>(chooser.index, type);
    // The round is fought with this copy. The multiplier of the chosen attack is used up and goes
    // back to 1 at once, while Strike() still reads the old one.
    chooser.shown.active_attack_multipliers = chooser.shown.attack_multipliers;
    ForAttack(*chooser.shown.attack_multipliers, type) = 1;
    Show(for_attack);
    for (Team* const team : InTurn()) {
      for (int slot = 0; slot < slot_count; ++slot) {
        // Asked anew for each slot, since a card may have fallen to a blow earlier in the round.
        if (!team->At(slot)) continue;
        if (AttackOf(*team, slot, type) > 0) {
          Strike(*team, slot, type);
        } else if (team == &chooser) {
          // A card without the chosen attack uses its ready ability instead, but only on the side
          // that chose.
          Ready(*team, *team->At(slot));
        }
      }
    }
    chooser.shown.active_attack_multipliers.reset();

    // Raised before the healing, so that rounds 1 to 30 heal and draw for omens and later ones do
    // not.
    ++rounds_;
    for (Team* const team : InTurn()) SufferPoison(*team);
    if (rounds_ <= last_round_with_healing) {
      for (Team* const team : InTurn()) Mend(*team);
      DrawForOmen(chooser);
    }
    Boost(chooser, type);
    // This has to come last: Chooser() and InTurn() follow it, and all of the above belongs to the
    // team that chose.
    state_.initiative_team = EnemyOf(chooser).index;
  }

  // Of the card in this slot, before the multiplier.
  int AttackOf(Team& team, int slot, AttackType type) {
    const Fighter& fighter = *team.At(slot);
    int value = ForAttack(fighter.shown, type)->base_value, percent = 100;
    // Without the attack there is nothing to raise. For every other card the result is at least 1,
    // so 0 always means that it lacks the attack.
    if (value == 0) return 0;
    value += fighter.gained_attack + RallyAt(team, slot).amount - EnemyOf(team).TraitAt(slot, Trait::Dread).amount;
    if (type == Melee && fighter.IsWounded()) value += fighter.Has(Trait::Fury).amount;
    // Percentages are added and not multiplied: a melee attack of 10 with 20 and 25 on top gives
    // 10 * 145 / 100, which is cut to 14.
    for (const AttackBonus& bonus : attack_bonuses) {
      const bool holds = bonus.trait_id == team.Rule() || state_.battle_effects.ValueOr(bonus.trait_id, {}).active;
      if (holds && bonus.type == type) percent += bonus.percent;
    }
    return std::max(1, value * percent / 100);
  }

  static Power RallyAt(Team& team, int slot) {
    // Asks for slots beyond the edge as well, so TraitAt() must find nothing there. The amounts of
    // both sides add up, but only one trait can be named, the left one first.
    const Power left = team.TraitAt(slot - 1, Trait::Rally), right = team.TraitAt(slot + 1, Trait::Rally);
    return {left.amount + right.amount, left ? left.trait_id : right.trait_id};
  }

  // The slot opposite, or else the nearest that is taken; unless a challenger stands beside that.
  static std::optional<int> TargetFor(int slot, Team& enemy) {
    // The left comes before the right at the same distance. From slot 0 against an empty slot, a
    // card in 1 and a challenger in 2, the target would be 1, but 2 stands beside it and draws the
    // attack.
    for (const int target : {slot, slot - 1, slot + 1, slot - 2, slot + 2}) {
      if (!enemy.At(target)) continue;
      for (const int drawn : {target, target - 1, target + 1}) {
        if (enemy.TraitAt(drawn, Trait::Challenge)) return drawn;
      }
      return target;
    }
    return std::nullopt;
  }

  void Strike(Team& team, int slot, AttackType type) {
    Team& enemy = EnemyOf(team);
    const std::optional<int> target_slot = TargetFor(slot, enemy);
    if (!target_slot) return;
    Fighter &attacker = *team.At(slot), &target = *enemy.At(*target_slot);

    const auto& multipliers = team.shown.active_attack_multipliers;
    // Only the team that chose has active multipliers during a round; the other strikes back with
    // 1.
    const float multiplier = multipliers ? ForAttack(*multipliers, type) : 1;
    // Rounded up: 7 with a multiplier of 1.25 makes 8.75 and so 9.
    int damage = static_cast<int>(std::ceil(multiplier * static_cast<float>(AttackOf(team, slot, type))));
    // Aim belongs to the slot opposite the target, so it helps whoever strikes there, and the
    // multiplier does not raise it.
    if (type == Ranged) damage += team.TraitAt(*target_slot, Trait::Aim).amount;
    // The challenger takes less only from those it has drawn away from an opponent of their own,
    // not from those with an empty slot before them.
    if (*target_slot != slot && enemy.At(slot)) damage -= target.Has(Trait::Challenge).amount;

    LastAttack attack = {NewId(), type, target.shown.uid};
    // Keeps both arrays in step, with the main target first.
    const auto hit = [&](Fighter& victim, int amount) {
      attack.target_array.push_back(victim.shown.uid);
      return attack.damage_array.emplace_back(Hurt(enemy, victim, amount));
    };
    attack.damage = hit(target, damage);
    const Power spread = attacker.Has(type == Ranged    ? Trait::Volley
                                      : type == Psychic ? Trait::MindSpike
                                                        : Trait::None);
    for (Fighter* const bystander : spread ? BystandersOf(enemy, *target_slot, type) : std::vector<Fighter*>()) {
      // A fixed amount that no multiplier touches, though the victim's shield and its team's rule
      // still work in Hurt().
      hit(*bystander, spread.amount);
      attack.attack_visual_id = {spread.trait_id};
    }
    // Comes after the spread, so such a status decides the look even when a trait has set one.
    for (const auto& [status, changed_type] : attack_looks) {
      if (changed_type == type && attacker.shown.status_effects.Contains(status))
        attack.attack_visual_id = {"", std::string(status)};
    }
    // Venom works even when a shield has taken the whole blow.
    if (const Power venom = attacker.Has(Trait::Venom)) Poison(target, venom);
    attacker.shown.last_attack = std::make_shared<LastAttack>(std::move(attack));
    // Nobody falls before the target and the bystanders have all been hit, so they go together.
    ShowAndBury(for_blow);
  }

  // A volley spreads to the neighbours of its target, a spike to the weakest of the others.
  static std::vector<Fighter*> BystandersOf(Team& enemy, int target_slot, AttackType type) {
    std::vector<Fighter*> others = enemy.Board();
    std::erase(others, enemy.At(target_slot));
    // Of equally weak ones the first on the board is hit.
    if (type == Psychic && !others.empty()) return {std::ranges::min(others, {}, &Fighter::Wounds)};
    std::erase_if(others, [&](Fighter* other) {
      // Slots beyond the edge must give null here, which is none of the fighters on the board.
      return other != enemy.At(target_slot - 1) && other != enemy.At(target_slot + 1);
    });
    return others;
  }

  void Ready(Team& team, Fighter& fighter) {
    const AttackType type = ParseOrDefault(fighter.card->ready, Invalid);
    if (type == Invalid) return;
    // The ability either raises a multiplier of its own team by a quarter or lowers one of the
    // enemy's by as much.
    Team& affected = fighter.card->ready_buff ? team : EnemyOf(team);
    const float amount = fighter.card->ready_buff ? multiplier_step : -multiplier_step;
    fighter.shown.last_ready = Occur<LastReady>(affected.index, type, amount);
    ChangeMultipliers(affected, {type}, amount, {fighter.shown.uid, team.index});
    Show();
  }

  void SufferPoison(Team& team) {
    std::vector<Fighter*> poisoned = team.Board();
    std::erase_if(poisoned, [](const Fighter* fighter) { return !fighter->poison; });
    // The poison is not used up and comes back each round. It goes through Hurt(), so a shield can
    // take it. All suffer before anyone is buried.
    for (Fighter* const fighter : poisoned) {
      Hurt(team, *fighter, fighter->poison.amount);
      Fire(*fighter, {.status_effect_id = "poisoned"}, {fighter});
    }
    if (!poisoned.empty()) ShowAndBury();
  }

  void Mend(Team& team) {
    const auto heal = [&](const auto& amount_for) {
      std::vector<Fighter*> healed = team.Board();
      // Only those that will really gain something are kept, so the screen shows no healing for a
      // card in full health.
      std::erase_if(healed, [&](const Fighter* fighter) { return !fighter->IsWounded() || amount_for(*fighter) == 0; });
      for (Fighter* const fighter : healed) {
        fighter->Wounds() = std::min(fighter->Wounds() + amount_for(*fighter), fighter->shown.wounds->base_value);
      }
      return healed;
    };
    const std::vector<Fighter*> mended = heal([](const Fighter& fighter) { return fighter.Has(Trait::Mend).amount; });
    for (Fighter* const fighter : mended) Fire(*fighter, {.trait_id = fighter->Has(Trait::Mend).trait_id}, {fighter});
    // The longest time allows for one after the other: three cards make 3.6 seconds.
    if (!mended.empty()) Show({for_anything_else.usual, for_anything_else.longest * std::ssize(mended)});
    // Heals on top of the trait, but only those still wounded after it. If there are none,
    // ShowRule() shows nothing.
    if (team.Follows(Faction::Ossuan)) ShowRule(team, heal([](const Fighter&) { return patient_healing; }));
  }

  void DrawForOmen(Team& team) {
    int &chance = *team.shown.current_token_probability, &omens = *team.shown.current_tokens;
    const bool has_won = random_.Whole(1, 100) <= chance;
    // Without a win the chance goes from 35 to 70 to 100, so the third draw wins at the latest;
    // then it starts again at 35.
    chance = has_won ? omen_chance_step : std::min(chance + omen_chance_step, 100);
    // An omen is added only after a win, as the second condition is not looked at otherwise.
    if (!has_won || ++omens < omens_to_spend) return;
    // Shows the full count once before it is spent, or the screen would go from two omens to none.
    Show();
    omens = 0;
    for (Fighter* const fighter : team.Board()) Shield(*fighter, {omen_shield, World::omen_trait});
    Fire(team.deck[warlord_index], {.token_id = World::omen_trait}, team.Board());
    Show();
  }

  void Boost(Team& team, AttackType chosen) {
    std::vector<AttackType> others(std::begin(all_attack_types), std::end(all_attack_types));
    std::erase(others, chosen);
    state_.end_of_turn_boost = Occur<EndOfTurnBoost>(team.index, others);
    // There is no card behind this one, so its source stays empty.
    ChangeMultipliers(team, others, multiplier_step, {});
    Show();
  }

  // What may befall a card or a team.

  void ChangeMultipliers(Team& team, const std::vector<AttackType>& types, float amount,
                         const AttackModificationSource& source) {
    AttackMultipliersDelta delta, intended;
    for (const AttackType type : types) {
      float& multiplier = ForAttack(*team.shown.attack_multipliers, type);
      const float before = multiplier;
      multiplier = std::clamp(before + amount, least_multiplier, greatest_multiplier);
      // Both are told, as the limits may swallow a part: at 2 a boost of 0.25 has an intended 0.25
      // and a real 0.
      ForAttack(delta, type) = multiplier - before;
      ForAttack(intended, type) = amount;
    }
    team.shown.attack_multiplier_modifications =
        Occur<AttackMultiplierModifications>(std::vector<AttackMultiplierModification>{{delta, intended, source}});
  }

  static void Shield(Fighter& fighter, const Power& shield) {
    // Amounts add up, but the latest source names the whole shield, and by that Refresh() chooses
    // between "blessed" and "shielded".
    fighter.shield = {fighter.shield.amount + shield.amount, shield.trait_id};
  }

  static void Poison(Fighter& fighter, const Power& poison) {
    // Poisons do not add up. The strongest stays, and an equal one does not replace it.
    if (poison.amount > fighter.poison.amount) fighter.poison = poison;
  }

  // Returns what got through.
  static int Hurt(const Team& team, Fighter& fighter, int damage) {
    // Rounds to the nearest: 14 * 90 + 50 = 1310 makes 13. Whatever was taken off before, even
    // below 0, a hit does at least 1.
    damage = std::max(1, team.Follows(Faction::Delvar) ? (damage * bedrock_percent + 50) / 100 : damage);
    const int absorbed = std::min(damage, fighter.shield.amount);
    fighter.shield.amount -= absorbed;
    fighter.Wounds() = std::max(0, fighter.Wounds() - (damage - absorbed));
    // This may be more than the wounds that the fighter had left.
    return damage - absorbed;
  }

  void Bury(Team& team, int slot) {
    // The slot is cleared before Show(), so that the next state has the card gone.
    const bool is_warlord = std::exchange(team.shown.active_cards[slot], -1) == warlord_index;
    Show(for_fall);
    // The battle breaks off here, before any rule that answers a fall.
    if (is_warlord) throw Defeat{team.index};
    if (team.Follows(Faction::Vharn)) {
      // Stays with those on the board for the rest of the battle and adds up with every fall.
      for (Fighter* const fighter : team.Board()) fighter->gained_attack += ashes_gain;
      ShowRule(team, team.Board());
    } else if (Fighter* const opposite = EnemyOf(team).At(slot); opposite && team.Follows(Faction::Hivrel)) {
      Poison(*opposite, {brood_poison, team.Rule()});
      ShowRule(team, {opposite});
    }
  }

  // What the screen is told.

  void Fire(Fighter& fighter, ActiveEffect effect, const std::vector<Fighter*>& targets) {
    // The new id tells this effect from an earlier one that is otherwise the same. A screen sees
    // it only with the next Show().
    effect.uid = NewId();
    effect.targets = UidsOf(targets);
    fighter.shown.active_effect = std::make_shared<ActiveEffect>(std::move(effect));
  }

  void ShowRule(Team& team, const std::vector<Fighter*>& targets) {
    if (targets.empty()) return;
    // Rules are shown on the warlord's card, wherever it is, since the deck holds it even when it
    // is not on the board.
    Fire(team.deck[warlord_index], {.trait_id = team.Rule()}, targets);
    Show();
  }

  // The blow is seen on the card before the card goes.
  void ShowAndBury(const ScreenTime& time = for_anything_else) {
    Show(time);
    // The team with the initiative is first. If both warlords were down at once, that team would
    // be the one to lose.
    for (Team* const team : InTurn()) {
      for (int slot = 0; slot < slot_count; ++slot) {
        if (team->At(slot) && team->At(slot)->Wounds() == 0) Bury(*team, slot);
      }
    }
  }

  void Show(const ScreenTime& time = for_anything_else) {
    showing_time += time.usual;
    // The time is added for both teams, as both screens show everything.
    for (Instant& ready_at : ready_at_) ready_at = ready_at + time.longest;
    // The reference holds only until the history grows again, so nothing below may call Show().
    BattleState& state = history.emplace_back(state_);
    state.update_index = static_cast<int>(history.size()) - 1;
    for (Team& team : teams_) {
      if (team.Follows(Faction::Vharn)) CountFallen(team);
      // All cards go back to their base values first, and then those on the board are refreshed.
      // Cards in the hand or fallen ones would otherwise keep what they had from their last slot.
      for (Fighter& fighter : team.deck) {
        for (const AttackType type : all_attack_types) {
          ForAttack(fighter.shown, type)->value = ForAttack(fighter.shown, type)->base_value;
        }
      }
      for (int slot = 0; slot < slot_count; ++slot) {
        if (team.At(slot)) Refresh(team, slot);
      }
      std::vector<CharacterState>& deck = state.teams.emplace_back(team.shown).player_deck;
      for (Fighter& fighter : team.deck) {
        deck.push_back(fighter.shown);
        // A screen would take it for something that is still to be played.
        fighter.shown.active_effect = nullptr;
      }
    }
  }

  // For the description of the warlord's rule.
  static void CountFallen(Team& team) {
    const auto fallen = std::ranges::count_if(team.deck, [](Fighter& fighter) { return fighter.Wounds() == 0; });
    team.deck[warlord_index].shown.status_effects["ashes"] = {
        .trait_id = team.Rule(), .localisation_parameters = {{"fallen", std::to_string(fallen)}}};
  }

  // All that follows from where a card stands.
  void Refresh(Team& team, int slot) {
    Fighter& fighter = *team.At(slot);
    for (const AttackType type : all_attack_types) ForAttack(fighter.shown, type)->value = AttackOf(team, slot, type);
    // One shield, shown in one of two ways. The other status is listed without a power below, so
    // that it is erased when the kind of shield changes.
    const bool is_blessed = fighter.shield.trait_id == World::omen_trait;
    const std::pair<std::string_view, Power> statuses[] = {
        {is_blessed ? "blessed" : "shielded", fighter.shield},
        {is_blessed ? "shielded" : "blessed", {}},
        {"poisoned", fighter.poison},
        {"regeneration", fighter.Has(Trait::Mend)},
        {"taunt", fighter.Has(Trait::Challenge)},
        {"berserk", fighter.IsWounded() ? fighter.Has(Trait::Fury) : Power()},
        {"inspired", RallyAt(team, slot)},
        {"afraid", EnemyOf(team).TraitAt(slot, Trait::Dread)},
        {"targeted", EnemyOf(team).TraitAt(slot, Trait::Aim)}};
    for (const auto& [id, power] : statuses) {
      // A status without a power is erased and not shown with 0.
      if (power) {
        fighter.shown.status_effects[id] = {true, power.amount, power.trait_id};
      } else {
        fighter.shown.status_effects.Erase(id);
      }
    }
  }

  // One counter serves prompts, events, attacks and effects, so no two of them share an id within
  // a battle.
  std::string NewId() { return std::to_string(++last_id_); }

  template <class Event, class... Members>
  Shared<const Event> Occur(Members... members) {
    // The event's first member has to be its id; the rest follow in the order of their
    // declaration.
    return std::make_shared<Event>(Event{NewId(), std::move(members)...});
  }

  Team& Chooser() { return teams_[state_.initiative_team]; }
  Team& EnemyOf(const Team& team) { return teams_[1 - team.index]; }
  // Worked out from the initiative at the moment of the call.
  std::array<Team*, 2> InTurn() { return {&Chooser(), &EnemyOf(Chooser())}; }

  const BattleScript script_;
  std::size_t next_step_ = 0;
  bool is_step_told_ = false;
  Random random_;
  const std::optional<int> turn_seconds_;
  BattleState state_;  // but for the teams
  std::array<Team, 2> teams_;
  // Rounds that have been fought; the first arrivals happen at 0.
  int last_id_ = 0, rounds_ = 0;
  // When each team's screen has nothing left to show.
  std::array<Instant, 2> ready_at_;
};

Battle::Battle(const BattleSetup& setup, const std::vector<BattleMove>& moves)
    : rules_(std::make_unique<Rules>(setup)) {
  for (const BattleMove& move : moves) {
    // Older records leave out what the server has played itself.
    const auto misses_a_move = [&] { return Now().input_required && Now().input_required->team_index != move.team; };
    while (move.kind != BattleMove::Kind::Concede && misses_a_move()) Play(Answer());
    // Any missing moves have been filled in by now. For a concession none are, since it is legal
    // out of turn. After the end of the battle there is no prompt, and a further move throws.
    Play(move);
  }
}

// Stands here because Rules is complete only in this file, and the pointer to it needs that to
// delete it.
Battle::~Battle() = default;

// Play() appends to this list, so references to its entries must not be kept across a move.
const std::vector<BattleState>& Battle::History() const {
  return rules_->history;
}

Duration Battle::ShowingTime() const {
  return rules_->showing_time;
}

BattleMove Battle::Answer() const {
  using enum BattleMove::Kind;
  // There must be an open prompt, so this may not be asked once the battle is over.
  const InputRequired& prompt = *Now().input_required;
  const ScriptStep direction = rules_->direction.value_or(ScriptStep());
  if (direction.gives_up) return {.kind = Concede, .team = prompt.team_index};
  if (direction.runs_out_of_time) return {.kind = TimeOut, .team = prompt.team_index};
  BattleMove move = Advise(Now(), prompt);
  // Works for attacks only. Cards are deployed as advised even by a side that goes easy.
  if (rules_->goes_easy[move.team]) KeepBackBestAttack(prompt, move);
  return move;
}

// Null when the open prompt is not a scripted turn. The next Play() changes what it points to.
const ScriptStep* Battle::Direction() const {
  return rules_->direction ? &*rules_->direction : nullptr;
}

void Battle::Play(const BattleMove& move) {
  rules_->Play(move);
}

}  // namespace OrvikGames::Tamsic
