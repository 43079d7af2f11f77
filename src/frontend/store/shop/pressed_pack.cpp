#include "frontend/store/shop/pressed_pack.h"

#include <utility>

#include "engine/input/input.h"
#include "engine/loop/clock.h"

namespace OrvikGames::Tamsic {
namespace {

// What comes later may well be something else: the press was refused, or has brought nothing to see.
constexpr Duration memory = 10s;

}  // namespace

void PressedPack::Note(std::string picture) {
  press_ = Press{std::move(picture), input_->PointerPosition()};
  forgotten_at_ = clock_->Time(ClockKind::Real) + memory;
}

std::optional<PressedPack::Press> PressedPack::Take() {
  const std::optional<Press> press = std::exchange(press_, std::nullopt);
  return clock_->Time(ClockKind::Real) < forgotten_at_ ? press : std::nullopt;
}

}  // namespace OrvikGames::Tamsic
