/*
 * Folds batches of deltas into one JSON document and publishes a snapshot after a batch that
 * succeeds. ApplyDelta works under the mutex: Apply changes the document and marks the fields it
 * touches, then GetCurrentState reads the marked fields anew and copies the rest from the last
 * snapshot. The history lets RollBackTo rebuild the document after a failure. Batches are
 * published after the lock is released; the first snapshot of a new document goes out under it,
 * before anyone can subscribe.
 */
#include "battle_state_store.h"

#include <limits>

#include "foundation/logging/i_game_logger.h"

#include "apply_delta.h"

namespace OrvikGames::Tamsic {

BattleStateStore::BattleStateStore(IGameLogger& logger) : logger_(logger) {
  Cleanup();
}

Observable<BattleStateStore::Snapshot> BattleStateStore::BattleState() const {
  const std::lock_guard lock(mutex_);
  return *document_.subject;
}

void BattleStateStore::ApplyDelta(int index, std::vector<Delta> deltas) {
  std::unique_lock lock(mutex_);
  // With a maximum of 4, -1 becomes 5. At the largest int there is no next, so the index stays
  // negative and the batch is dropped below.
  if (index < 0 && document_.max_delta_index < std::numeric_limits<int>::max()) index = document_.max_delta_index + 1;
  if (index <= document_.max_delta_index) return;

  logger_.InfoFormat("Processing delta update <color=teal>{0}</color> - <b>start</b>", update_counter_);
  Apply(index, std::move(deltas));
  const int counter = ++update_counter_;
  const Snapshot snapshot = GetCurrentState();
  // Fetched under the lock, as a Cleanup on another thread may replace it. The mutex is not
  // recursive, so a listener that calls back into the store needs it released first.
  const auto subject = document_.subject;
  lock.unlock();

  subject->OnNext(snapshot);
  logger_.InfoFormat("<color=teal>{0}</color> Processing delta update <b>END</b>", counter);
}

void BattleStateStore::Cleanup() {
  std::unique_lock lock(mutex_);
  const auto old_subject = std::exchange(document_, {}).subject;
  document_.subject->OnNext(GetCurrentState());
  lock.unlock();

  old_subject->OnCompleted();
}

void BattleStateStore::Apply(int index, std::vector<Delta> deltas) {
  const int index_before = std::exchange(document_.max_delta_index, index);
  const std::size_t count_before = document_.history.size();
  try {
    for (Delta& delta : deltas) {
      MarkStale(delta);
      // The delta enters the history before it is applied, so that a replay repeats even what it
      // did before failing.
      Tamsic::ApplyDelta(document_.history.emplace_back(std::move(delta)), document_.current_value, &logger_);
    }
  } catch (const JsonError&) {
    // Say 7 follows 6. Its first failure sets the index back to 6, so 7 is let in again; if that
    // fails too, the index stays at 7 and 8 can follow.
    if (std::exchange(document_.failed_index, index) != index) {
      RollBackTo(count_before);
      document_.max_delta_index = index_before;
    }
    throw;
  }
}

void BattleStateStore::MarkStale(const Delta& delta) {
  const RecordType& record = RecordTypeOf<Tamsic::BattleState>();
  const auto mark = [&](std::string_view key) { document_.stale.insert(record.Find(key)); };
  if (!delta.path.empty()) {
    if (const std::string* const key = delta.path.front().AsText()) mark(*key);
  } else if (delta.delta_type == DeltaType::Object) {
    for (const std::string& key : delta.to_delete) mark(key);
    for (const auto& [key, value] : delta.to_set) mark(key);
  } else {
    for (const RecordField& field : record.fields) mark(field.key);
  }
}

void BattleStateStore::RollBackTo(std::size_t delta_count) {
  document_.history.resize(delta_count);
  document_.current_value = Json::Object();
  for (const Delta& delta : document_.history) {
    try {
      Tamsic::ApplyDelta(delta, document_.current_value, nullptr);
    } catch (const JsonError&) {
      // As it did when it came, and with the same effect.
    }
  }
}

// What no delta has touched is taken over from the snapshot before: above all the definitions of the cards, which are
// most of the document.
BattleStateStore::Snapshot BattleStateStore::GetCurrentState() {
  const auto state = std::make_shared<Tamsic::BattleState>();
  state->update_index = document_.max_delta_index;
  std::vector<JsonError> misfits;
  for (const auto& [key, value] : *document_.current_value.AsObject()) {
    const RecordField* const field = RecordTypeOf<Tamsic::BattleState>().Find(key);
    if (!field) continue;
    if (document_.stale.contains(field)) {
      field->ReadWhatFits(value, state.get(), misfits);
    } else {
      // There is a last snapshot by now: Cleanup takes the first one from an empty document, for
      // which this loop does nothing.
      field->type->Copy(field->In(document_.last_snapshot.get()), field->In(state.get()));
    }
  }
  document_.stale.clear();

  for (const JsonError& misfit : misfits) {
    if (document_.told_misfits.insert(misfit.what()).second) {
      logger_.WarningFormat("BattleStateStore::GetCurrentState: Left out {0}", misfit.what());
    }
  }
  return document_.last_snapshot = state;
}

}  // namespace OrvikGames::Tamsic
