/*
 * Turns the history of a battle into messages for one team's screen, each new state as its
 * difference from the one before. Narrator::CatchUp() goes on from told_, so nothing is told
 * twice, and keeps in document_ what the screen knows by now; Differ compares that with the next
 * state. For Generation::First, prompts and the end are kept out of the states and follow as
 * messages of their own.
 */
#include "server/battle/batches.h"

#include <algorithm>

namespace OrvikGames::Tamsic {
namespace {

// Finds the deltas that turn one document into another. New members go to the end.
class Differ {
 public:
  void Compare(const Json& before, const Json& after) {
    if (before == after) return;
    if (before.AsObject() && after.AsObject()) return CompareObjects(*before.AsObject(), *after.AsObject());
    if (before.AsList() && after.AsList()) return CompareLists(*before.AsList(), *after.AsList());
    // Reached by plain values and by a change of kind, such as from a list to an object: the new
    // value goes over whole.
    deltas.push_back({DeltaType::Replace, path_, after});
  }

  std::vector<Delta> deltas;

 private:
  void CompareBelow(Json step, const Json& before, const Json& after) {
    // path_ names the place being compared. Each step is taken back after its comparison, so that
    // the path is right for the next member.
    path_.push_back(std::move(step));
    Compare(before, after);
    path_.pop_back();
  }

  void CompareObjects(const Json::Object& before, const Json::Object& after) {
    Delta delta = {DeltaType::Object, path_};
    for (const auto& [key, value] : before) {
      if (!after.Contains(key)) delta.to_delete.push_back(key);
    }
    for (const auto& [key, value] : after) {
      if (const Json* const old = before.Find(key)) {
        CompareBelow(key, *old, value);
      } else {
        delta.to_set[key] = value;
      }
    }
    if (!delta.to_delete.empty() || !delta.to_set.empty()) deltas.push_back(std::move(delta));
  }

  void CompareLists(const Json::List& before, const Json::List& after) {
    const int old_size = static_cast<int>(before.size()), size = static_cast<int>(after.size());
    for (int index = 0; index < std::min(old_size, size); ++index) CompareBelow(index, before[index], after[index]);
    // Members that both lists have are compared before this, while their indexes still hold.
    // Removal goes from the end: from five to three it is 4, then 3, so no index shifts under a
    // later one.
    Delta delta = {DeltaType::Array, path_};
    for (int index = old_size - 1; index >= size; --index) delta.to_remove.push_back(index);
    for (int index = old_size; index < size; ++index) delta.to_insert.push_back({index, after[index]});
    if (old_size != size) deltas.push_back(std::move(delta));
  }

  Json::List path_;
};

BattleMessage LegacyPrompt(const InputRequired& prompt) {
  if (prompt.type == InputRequired::pick_move) {
    return MoveRequired{FromJson<PickMoveInputPayload>(prompt.payload).available_attacks};
  }
  const auto [active_cards, cards_available, count] = FromJson<PickCardsInputPayload>(prompt.payload);
  return PickCardsRequired{active_cards, cards_available, count};
}

BattleEnd LegacyEnd(const BattleEndState& end, const std::optional<BattleEndPayload>& payload) {
  BattleEnd message = {end.winning_team, end.dead_members, {}, payload ? ToJsonText(*payload) : ""};
  for (const TeamEnd& team : end.teams) {
    auto& cards = message.teams.emplace_back().cards;
    for (const CardEnd& card : team.cards) cards.push_back({.id = card.id, .dead = card.dead});
  }
  return message;
}

}  // namespace

std::vector<BattleMessage> Narrator::CatchUp(const std::vector<BattleState>& history,
                                             const std::optional<BattleEndPayload>& payload) {
  std::vector<BattleMessage> messages;
  for (; told_ < history.size(); ++told_) {
    BattleState state = history[told_];
    // These never change, and it would take longer to find that out than all the rest.
    const Shared<const Characters> cards = std::exchange(state.character_data, nullptr);
    // Cleared in the copy only. The prompt or end of the latest state is sent after the loop
    // instead.
    if (generation_ == Generation::First) {
      state.input_required = nullptr;
      state.battle_end = nullptr;
    }
    Json document = ToJson(state);
    if (state.battle_end) document["battleEnd"]["payload"] = ToJson(payload);
    // Without nulls, something that has become null is missing from the document, and Differ
    // reports it as deleted.
    document = WithoutNulls(std::move(document));

    Differ differ;
    differ.Compare(document_, document);
    StateChanged batch = {static_cast<int>(told_), std::move(differ.deltas)};
    // The cards are sent once, with the first state, and after its other deltas, which build the
    // document that they are put into.
    if (told_ == 0) batch.deltas.push_back({DeltaType::Replace, {"characterData"}, WithoutNulls(ToJson(cards))});
    messages.emplace_back(std::move(batch));
    document_ = std::move(document);
  }
  // History must not be empty. Only the latest state counts here: a prompt passed on the way has
  // been answered already.
  if (const BattleState& now = history.back(); generation_ == Generation::First && !messages.empty()) {
    if (now.battle_end) {
      messages.push_back(LegacyEnd(*now.battle_end, payload));
    } else if (now.input_required->team_index == team_) {
      // The other team's prompt is not passed on, so a screen of this generation gets nothing but
      // the batches while it waits.
      messages.push_back(LegacyPrompt(*now.input_required));
    }
  }
  return messages;
}

}  // namespace OrvikGames::Tamsic
