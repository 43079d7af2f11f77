#pragma once

#include <functional>
#include <map>
#include <memory>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

// Lets views run ahead of the profile. Each gets a changed copy of its model, since others may see the original, or
// show it once more.
class Previews {
 public:
  // Does nothing to a view without a model.
  template <class View, class Change>
  void Show(const Ref<View>& view, Change change) {
    if (!view || !view->Model()) return;
    auto model = view->Model();
    using Model = typename decltype(model)::element_type;
    if (!ends_.contains(model)) {
      const auto told = std::exchange(model, std::make_shared<Model>(*model));
      ends_[model] = [view, told, shown = model.get()] {
        if (view && view->Model().get() == shown) view->SetModel(told);
      };
    }
    change(*model);
    view->SetModel(model);
  }

  // Views that have been told nothing new go back to what they were told last.
  void End() {
    for (const auto& [model, end] : std::exchange(ends_, {})) end();
  }

 private:
  std::map<Shared<const void>, std::function<void()>> ends_;
};

}  // namespace OrvikGames::Tamsic
