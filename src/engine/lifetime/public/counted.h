#pragma once

#include <atomic>

namespace OrvikGames::Tamsic {

// As a base of T, it tells how many T there are: for whoever looks for what was left behind.
template <class T>
class Counted {
 public:
  static int LiveCount() { return count_; }

 protected:
  Counted() { ++count_; }
  Counted(const Counted&) : Counted() {}
  Counted& operator=(const Counted&) = default;
  ~Counted() { --count_; }

 private:
  static inline std::atomic<int> count_ = 0;
};

}  // namespace OrvikGames::Tamsic
