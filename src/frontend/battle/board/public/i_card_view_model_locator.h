#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class CardViewModel;

// Finds cards on both boards.
class ICardViewModelLocator {
 public:
  virtual ~ICardViewModelLocator() = default;
  // The card with this uid; null if none is shown.
  virtual CardViewModel* LocateCard(std::string_view uid) const = 0;
};

// Those that are shown. Without a locator, none are.
std::vector<Ref<CardViewModel>> LocateCards(const ICardViewModelLocator* locator, const std::vector<std::string>& uids);

}  // namespace OrvikGames::Tamsic
