#include "engine/random/random.h"

#include <random>
#include <stdexcept>

namespace OrvikGames::Tamsic {

Random::Random() {
  std::random_device device;
  state_ = std::uint64_t{device()} << 32 | device();
}

// SplitMix64, by Steele, Lea and Flood: a counter whose bits are mixed well.
std::uint64_t Random::Next() {
  state_ += 0x9E3779B97F4A7C15;
  std::uint64_t bits = state_;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
  return bits ^ (bits >> 31);
}

int Random::Whole(int least, int greatest) {
  if (least > greatest) throw std::invalid_argument("The least number is above the greatest one.");
  const std::int64_t span = std::int64_t{greatest} - least;
  return static_cast<int>(least + static_cast<std::int64_t>(Index(static_cast<std::uint64_t>(span) + 1)));
}

double Random::Fraction() {
  return static_cast<double>(Next() >> 11) * 0x1p-53;  // as many bits as a double holds
}

std::uint64_t Random::Index(std::uint64_t count) {
  if (count == 0) throw std::invalid_argument("There is nothing to choose from.");
  // Without the first few numbers, the rest divides evenly among the choices.
  const std::uint64_t uneven = (0 - count) % count;
  std::uint64_t bits = Next();
  while (bits < uneven) bits = Next();
  return bits % count;
}

}  // namespace OrvikGames::Tamsic
