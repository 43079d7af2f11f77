#pragma once

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "api/records/live_events.h"
#include "engine/scene/scene_object.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

// An event in a list, or one of its stages, and what its tile shows.
template <class Model>
struct EventSummary {
  Shared<const LiveEvent> event;
  std::optional<int> stage_index;
  Observable<Shared<Model>> models;

  bool IsSame(const EventSummary& other) const { return event == other.event && stage_index == other.stage_index; }
};

// The tiles of such a list. Each follows its event for as long as that is the same object, so a list that is shown
// again redraws only what has changed.
template <class Model, class Pool>
class EventTiles final {
 public:
  using Summary = EventSummary<Model>;

  // In the order of the summaries, below `content`.
  void Show(Pool& pool, SceneObject& content, const std::vector<Summary>& summaries) {
    std::vector<Tile> before = std::exchange(tiles_, {});
    for (const Summary& summary : summaries) {
      const auto is_same = [&](const Tile& tile) { return tile.view && tile.summary.IsSame(summary); };
      const auto known = std::ranges::find_if(before, is_same);
      if (known == before.end()) {
        tiles_.push_back({.summary = summary});
      } else {
        tiles_.push_back(std::move(*known));
        before.erase(known);
      }
    }
    for (Tile& tile : before) GiveBack(pool, tile);
    Place(pool, content);
  }

  void Clear(Pool& pool) {
    for (Tile& tile : std::exchange(tiles_, {})) GiveBack(pool, tile);
  }

 private:
  struct Tile {
    Summary summary;
    Ref<typename Pool::View> view = nullptr;
    Subscription models = {};
  };

  static void GiveBack(Pool& pool, Tile& tile) {
    tile.models.Dispose();
    pool.Despawn(tile.view);
  }

  void Place(Pool& pool, SceneObject& content) {
    for (std::size_t index = 0; index < tiles_.size(); ++index) {
      Tile& tile = tiles_[index];
      const bool is_new = !tile.view;
      if (is_new) tile.view = pool.Spawn();
      tile.view->Object().SetParent(content);
      tile.view->Object().SetSiblingIndex(index);
      if (is_new) tile.models = ViewModel::Bind(*tile.view, tile.summary.models);
    }
  }

  std::vector<Tile> tiles_;
};

}  // namespace OrvikGames::Tamsic
