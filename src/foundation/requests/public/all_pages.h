#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// A whole list, of which the backend tells one page at a time. `fetch` asks for the page after the entry with this id,
// or without one for the first. A page that ends where an earlier one did is the last one, whatever the backend makes
// of the id.
template <class Entry, class Fetch>
Observable<std::vector<Entry>> AllPages(Fetch fetch, std::string Entry::*id, std::vector<Entry> so_far = {}) {
  const std::string last_id = so_far.empty() ? "" : so_far.back().*id;
  const Observable<std::vector<Entry>> next = fetch(last_id);
  const auto go_on = [=, so_far = std::move(so_far)](const std::vector<Entry>& page) {
    if (page.empty() || std::ranges::count(so_far, page.back().*id, id) > 0) return Return(so_far);
    std::vector<Entry> all = so_far;
    all.insert(all.end(), page.begin(), page.end());
    return AllPages(fetch, id, std::move(all));
  };
  return next | FlatMap(go_on);
}

}  // namespace OrvikGames::Tamsic
