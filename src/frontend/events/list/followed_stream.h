#pragma once

#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

// For a view within a view, such as a reward on a tile, that shows the models of a stream. As long as that is the same,
// the part goes on with it, however often the whole is drawn.
template <class Model>
class FollowedStream final {
 public:
  void Follow(IViewModel<Model>& view, const Observable<Shared<Model>>& models) {
    if (std::exchange(source_, models.Core()) == models.Core()) return;
    models_.Set([&] { return ViewModel::Bind(view, models); });
  }

  void Stop() {
    source_ = nullptr;
    models_.Clear();
  }

 private:
  Shared<SourceCore> source_;
  SubscriptionSlot models_;
};

}  // namespace OrvikGames::Tamsic
