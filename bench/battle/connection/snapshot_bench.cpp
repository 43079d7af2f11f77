/*
 * Measures how fast the store turns a batch of changes into a new battle state. A recorded battle
 * is told as batches of deltas, which CompareBatchWith feeds one by one to a BattleStateStore and,
 * for the floor, to a plain JSON document. Both floors apply the same deltas and differ only in
 * how much of the document they then convert into records.
 */
#include <benchmark/benchmark.h>

#include "battle/connection/apply_delta.h"
#include "battle/connection/battle_state_store.h"
#include "foundation/logging/loggers.h"
#include "server/battle/batches.h"
#include "support/battles.h"
#include "support/compare.h"

namespace OrvikGames::Tamsic {
namespace {

std::vector<StateChanged> LongBattle() {
  std::vector<StateChanged> batches;
  // Each message has to be a StateChanged, since std::get throws for anything else.
  for (BattleMessage& message : Narrator(Generation::Second, 0).CatchUp(RecordLongBattle())) {
    batches.push_back(std::get<StateChanged>(std::move(message)));
  }
  return batches;
}

// A store, and a bare document for the floor, which go through the battle again and again.
template <class Floor>
void CompareBatchWith(benchmark::State& state, Floor floor, const Terms& terms = {}) {
  static const std::vector<StateChanged> batches = LongBattle();
  SwitchableLogger silence;
  BattleStateStore store(silence);
  const Subscription listening = store.BattleState().Subscribe();
  Json document;
  std::size_t next = 0;
  int index = 0;
  std::vector<Delta> deltas;
  // Sets out the next batch. At the start of each pass, batch 0 is built into a fresh document
  // that replaces the store's whole state, so both sides begin alike. With three batches the timed
  // ones are 1, 2, 1, 2 and so on; at least two are needed. The index keeps rising across passes.
  const auto prepare = [&] {
    if (next == 0) {
      document = Json::Object();
      for (const Delta& delta : batches[0].deltas) ApplyDelta(delta, document, nullptr);
      store.ApplyDelta(index++, {{DeltaType::Replace, {}, document}});
      ++next;
    }
    deltas = batches[next].deltas;
    next = (next + 1) % batches.size();
  };
  prepare();
  const auto apply_and_convert = [&] {
    for (const Delta& delta : deltas) ApplyDelta(delta, document, nullptr);
    floor(document, deltas);
  };
  Compare(
      state, [&] { store.ApplyDelta(index++, std::move(deltas)); }, apply_and_convert, prepare, terms);
}

// The floor converts the cards that a batch has changed and nothing else, and has no snapshot to show for it.
void BatchAgainstConvertingWhatChanged(benchmark::State& state) {
  const auto convert_changed = [](const Json& document, const std::vector<Delta>& deltas) {
    const Json* last = nullptr;
    for (const Delta& delta : deltas) {
      if (delta.path.size() < 4 || delta.path[2] != Json("playerDeck")) continue;
      const Json& team = (*document.Find("teams")->AsList())[*delta.path[1].AsInteger()];
      const Json* const card = &(*team.Find("playerDeck")->AsList())[*delta.path[3].AsInteger()];
      // Deltas in a row for the same card convert it once: changes to cards A, A, B, A cost three
      // conversions.
      if (std::exchange(last, card) != card) benchmark::DoNotOptimize(FromJson<CharacterState>(*card));
    }
  };
  // Some ten microseconds, a few times in a second.
  CompareBatchWith(state, convert_changed, {.aim = 10});
}
BENCHMARK(BatchAgainstConvertingWhatChanged);

void BatchAgainstConvertingEverything(benchmark::State& state) {
  CompareBatchWith(
      state, [](const Json& document, const auto&) { benchmark::DoNotOptimize(FromJson<BattleState>(document)); });
}
BENCHMARK(BatchAgainstConvertingEverything);

}  // namespace
}  // namespace OrvikGames::Tamsic
