#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

namespace OrvikGames::Tamsic {

// Chance for what the player sees: tips, sounds, effects. The same seed gives the same sequence on every device. Not
// for secrets, since whoever sees a few numbers can tell the next.
class Random {
 public:
  // A sequence that nobody has seen before.
  Random();
  explicit Random(std::uint64_t seed) : state_(seed) {}

  // Any 64 bits.
  std::uint64_t Next();
  // From the least to the greatest, both included.
  int Whole(int least, int greatest);
  // From 0 up to, but not including, 1.
  double Fraction();

  // One of the elements of a list that has some.
  template <class List>
  auto& Pick(List& list) {
    return list[Index(std::size(list))];
  }
  template <class List>
  void Shuffle(List& list) {
    using std::swap;
    for (std::size_t count = std::size(list); count > 1; --count) swap(list[count - 1], list[Index(count)]);
  }

 private:
  // Below the count, each as likely as the others. Throws std::invalid_argument if there is nothing to choose from.
  std::uint64_t Index(std::uint64_t count);

  std::uint64_t state_;
};

}  // namespace OrvikGames::Tamsic
