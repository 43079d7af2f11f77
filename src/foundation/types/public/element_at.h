#pragma once

#include <algorithm>
#include <iterator>
#include <memory>
#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic {

// For an index that a server or a client has named: null if the list has no such element.
template <class List>
auto* At(List& list, int index) {
  return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

// For an id: null if the list has nothing with that.
template <class Model>
std::shared_ptr<Model> WithId(const std::vector<std::shared_ptr<Model>>& models, std::string_view id) {
  const auto found = std::ranges::find_if(models, [id](const auto& model) { return model->id == id; });
  return found == models.end() ? nullptr : *found;
}

}  // namespace OrvikGames::Tamsic
