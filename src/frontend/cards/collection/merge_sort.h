#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace OrvikGames::Tamsic {

// Stable, and safe with any comparer: one that contradicts itself gives some order, where the library's sort may crash.
// What is nearly in order takes hardly more than a look at each element.
template <class T, class Before>
void MergeSort(std::vector<T>& list, const Before& comes_before) {
  std::vector<T> left_half;
  for (std::size_t run = 1; run < list.size(); run *= 2) {
    for (std::size_t start = 0; start + run < list.size(); start += 2 * run) {
      const std::size_t middle = start + run, end = std::min(middle + run, list.size());
      if (!comes_before(list[middle], list[middle - 1])) continue;
      left_half.assign(list.begin() + start, list.begin() + middle);
      std::size_t left = 0, right = middle;
      for (std::size_t place = start; left < run; ++place) {
        const bool takes_right = right < end && comes_before(list[right], left_half[left]);
        list[place] = takes_right ? list[right++] : left_half[left++];
      }
    }
  }
}

}  // namespace OrvikGames::Tamsic
