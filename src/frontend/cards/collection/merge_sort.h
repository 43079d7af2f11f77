#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

namespace OrvikGames::Tamsic {

// Stable, and safe with any comparer: one that contradicts itself gives some order, where the library's sort may crash.
template <class T, class Before>
void MergeSort(std::vector<T>& list, const Before& comes_before) {
  std::vector<T> merged(list.size());
  for (std::size_t run = 1; run < list.size(); run *= 2) {
    for (std::size_t start = 0; start < list.size(); start += 2 * run) {
      const std::size_t middle = std::min(start + run, list.size()), end = std::min(middle + run, list.size());
      std::size_t left = start, right = middle;
      for (std::size_t place = start; place < end; ++place) {
        const bool takes_right = left == middle || (right < end && comes_before(list[right], list[left]));
        merged[place] = std::move(list[takes_right ? right++ : left++]);
      }
    }
    list.swap(merged);
  }
}

}  // namespace OrvikGames::Tamsic
