#pragma once

#include <algorithm>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "ui/lists/pooled_layout.h"

namespace OrvikGames::Tamsic {

// What the views of a pool show.
template <class Model>
Model ModelOf(const IViewModel<Model>& view);
template <class Pool>
using ModelShownBy = decltype(ModelOf(std::declval<typename Pool::View&>()));

// The rows of one kind in a list.
template <class Model, class Pool>
class PooledRowsOf {
 public:
  explicit PooledRowsOf(HasNeeds* owner) : pool_(owner) {}

  // None if these rows do not show such a model. A row that has shown it already goes on with it.
  SceneObject* Spawn(const Shared<Model>& model) {
    const Shared<OwnModel> own = std::dynamic_pointer_cast<OwnModel>(model);
    if (!own) return nullptr;
    std::erase_if(rows_, [](const Row& row) { return !row.view; });
    const auto row = FindFree(own);
    row->model = own.get();
    row->is_free = false;
    const Ref<View> view = row->view;
    view->SetModel(own);
    return &view->Object();
  }

  void Despawn(const SceneObject& item) {
    for (Row& row : rows_) row.is_free |= row.view && &row.view->Object() == &item;
  }

  void ReturnFree(bool immediately) {
    std::erase_if(rows_, [&](const Row& row) {
      if (row.is_free) pool_->QueueDespawn(row.view, immediately);
      return row.is_free;
    });
  }

 private:
  using View = typename Pool::View;
  using OwnModel = ModelShownBy<Pool>;

  struct Row {
    Ref<View> view;
    const OwnModel* model;
    bool is_free;
  };

  auto FindFree(const Shared<OwnModel>& model) {
    const auto same = std::ranges::find_if(rows_, [&](const Row& r) { return r.is_free && r.model == model.get(); });
    if (same != rows_.end()) return same;
    const auto free = std::ranges::find(rows_, true, &Row::is_free);
    return free != rows_.end() ? free : rows_.insert(rows_.end(), Row{pool_->Spawn(), nullptr, false});
  }

  Need<Pool> pool_;
  std::vector<Row> rows_;
};

// The rows of a list whose models are of several kinds. Each goes to the first pool whose views show its class:
//
//   MixedList<ChatEntry, ChatMessageViewModel::Pool, BattleInviteViewModel::Pool> entries_{this};
template <class Model, class... Pools>
class MixedList final : private IItemSource {
 public:
  explicit MixedList(HasNeeds* owner) : rows_(((void)sizeof(Pools*), owner)...) {}
  ~MixedList() override {
    if (layout_) layout_->Leave(*this);
  }

  // One row for each model, in their order. Models that were there before are known again: their rows stay in place on
  // the screen, whatever has come or gone around them.
  void Show(PooledLayout& layout, std::vector<Shared<Model>> models) {
    const int moved = layout_ == Ref(layout) ? HowFarMoved(layout, models) : 0;
    models_ = std::move(models);
    layout_ = layout;
    layout.SetChildCount(*this, static_cast<int>(models_.size()), moved);
  }

  const std::vector<Shared<Model>>& Models() const { return models_; }

 private:
  // The first row in sight, or else the next one that has stayed.
  int HowFarMoved(const PooledLayout& layout, const std::vector<Shared<Model>>& models) const {
    const int first = layout.FirstInSight(), count = layout.VisibleItems().end - layout.VisibleItems().first;
    for (int i = first; i < std::min<int>(first + count, std::ssize(models_)); ++i) {
      if (std::ranges::count(models_, models_[i]) > 1) continue;
      if (i < std::ssize(models) && models[i] == models_[i]) return 0;
      const auto found = std::ranges::find(models, models_[i]);
      if (found != models.end()) return static_cast<int>(found - models.begin()) - i;
    }
    return 0;
  }

  SceneObject* SpawnChild(int index) override {
    SceneObject* item = nullptr;
    std::apply([&](auto&... kinds) { (void)((item = kinds.Spawn(models_[index])) || ...); }, rows_);
    return item;
  }
  void DespawnChild(SceneObject& item) override {
    std::apply([&](auto&... kinds) { (kinds.Despawn(item), ...); }, rows_);
  }
  void EndExchange(bool immediately) override {
    std::apply([&](auto&... kinds) { (kinds.ReturnFree(immediately), ...); }, rows_);
  }

  std::tuple<PooledRowsOf<Model, Pools>...> rows_;
  std::vector<Shared<Model>> models_;
  Ref<PooledLayout> layout_;
};

// A list of any length, of whose rows only those in sight exist:
//
//   class ClansScreenViewModel final : public ViewModelOf<ClansScreenModel> {
//     void OnModelChanged() override { clans_.Show(*clan_list_, Model()->clans); }
//
//     Ref<LayoutGroupPooler> clan_list_;  // <list name="clanList"/>; or a GridLayoutGroupOptimised, for a <cardGrid/>
//     PooledList<ClanWidgetViewModel::Pool> clans_{this};
//   };
template <class Pool>
using PooledList = MixedList<ModelShownBy<Pool>, Pool>;

}  // namespace OrvikGames::Tamsic
