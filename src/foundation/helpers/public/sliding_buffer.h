#pragma once

#include <cstddef>
#include <deque>
#include <iterator>
#include <utility>
#include <vector>

namespace OrvikGames::Tamsic {

// Keeps the newest items, up to a number, and gives them the oldest first.
template <class T>
class SlidingBuffer {
 public:
  // With 0 or less it keeps nothing.
  explicit SlidingBuffer(int max_count) : max_count_(max_count) {}

  void Add(T item) {
    if (max_count_ <= 0) return;
    if (std::ssize(items_) == max_count_) items_.pop_front();
    items_.push_back(std::move(item));
  }

  // Leaves it empty.
  std::vector<T> Drain() {
    std::deque<T> items = std::exchange(items_, {});
    return {std::make_move_iterator(items.begin()), std::make_move_iterator(items.end())};
  }

  std::size_t Count() const { return items_.size(); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

 private:
  std::deque<T> items_;
  int max_count_;
};

}  // namespace OrvikGames::Tamsic
