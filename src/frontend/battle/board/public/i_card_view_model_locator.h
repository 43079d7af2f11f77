#pragma once

#include <string_view>

namespace OrvikGames::Tamsic {

class CardViewModel;

// Finds cards on both boards.
class ICardViewModelLocator {
 public:
  virtual ~ICardViewModelLocator() = default;
  // The card with this uid; null if none is shown.
  virtual CardViewModel* LocateCard(std::string_view uid) const = 0;
};

}  // namespace OrvikGames::Tamsic
