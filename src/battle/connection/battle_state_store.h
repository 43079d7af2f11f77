#pragma once

#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "battle/connection/state/battle_state.h"
#include "battle/connection/state/delta.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// The state document of one battle. It follows the server's batches, and publishes a snapshot after each, on the thread
// that has brought the batch. Any thread may call.
class BattleStateStore final {
 public:
  using Snapshot = Shared<const Tamsic::BattleState>;

  explicit BattleStateStore(IGameLogger& logger);

  // Those that nobody has heard wait for the next listener. The first is that of the empty document, with index -1.
  Observable<Snapshot> BattleState() const;

  // A batch that is not newer than the last is dropped; a negative index means the next.
  //
  // One that cannot be applied throws, and publishes nothing. The first time it leaves no trace, so that it can come
  // again. The second time it counts as applied as far as it went, so that the battle can go on.
  void ApplyDelta(int index, std::vector<Delta> deltas);

  // Begins anew. Those who listen so far hear the end.
  void Cleanup();

 private:
  // All that a clean-up forgets.
  struct Document {
    Json current_value = Json::Object();
    int max_delta_index = -1;
    // Every delta that has had its effect. To go through them again is the way back from a failure, which is so rare
    // that no batch should pay for a copy.
    std::vector<Delta> history;
    std::optional<int> failed_index;

    Snapshot last_snapshot;
    // The members of the snapshot that the document has moved away from.
    std::set<const RecordField*> stale;
    std::set<std::string> told_misfits;
    Shared<ReliableSubject<Snapshot>> subject = std::make_shared<ReliableSubject<Snapshot>>();
  };

  void Apply(int index, std::vector<Delta> deltas);
  void MarkStale(const Delta& delta);
  void RollBackTo(std::size_t delta_count);
  Snapshot GetCurrentState();

  IGameLogger& logger_;
  mutable std::mutex mutex_;
  Document document_;
  int update_counter_ = -1;
};

}  // namespace OrvikGames::Tamsic
