#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/scene_object.h"
#include "foundation/pools/memory_pool.h"

namespace OrvikGames::Tamsic {

// The rows of a list, which are views from a pool:
//
//   class ClanWidgetViewModel::Pool final : public CustomComponentMemoryPool<ClanWidgetViewModel> {};
//
//   class ClansScreenViewModel final : public ViewModelOf<ClansScreenModel> {
//     void OnModelChanged() override { rows_.Show(*pool_, *content_, Model()->clans); }
//
//     Need<ClanWidgetViewModel::Pool> pool_{this};
//     PooledRows<ClanWidgetViewModel::Pool> rows_;
//   };
template <class Pool>
class PooledRows {
 public:
  using Row = Ref<typename Pool::View>;

  // One row for each model, in their order, below `content`. Rows that are there already stay and show the new models.
  template <class Models>
  void Show(Pool& pool, SceneObject& content, const Models& models) {
    std::erase_if(rows_, [](const Row& row) { return !row; });
    for (; rows_.size() > models.size(); rows_.pop_back()) pool.Despawn(rows_.back());
    while (rows_.size() < models.size()) rows_.push_back(pool.Spawn());
    std::size_t index = 0;
    for (const auto& model : models) {
      SceneObject& object = rows_[index]->Object();
      object.SetParent(content);
      object.SetSiblingIndex(index);
      rows_[index++]->SetModel(model);
    }
  }
  // Gives all of them back.
  void Clear(Pool& pool) {
    for (const Row& row : std::exchange(rows_, {})) pool.Despawn(row);
  }

  const std::vector<Row>& All() const { return rows_; }

 private:
  std::vector<Row> rows_;
};

}  // namespace OrvikGames::Tamsic
