#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// The game's page in the store that it came from.
class IPlatformStoreService {
 public:
  virtual ~IPlatformStoreService() = default;

  virtual std::string MarketplaceUrl() const = 0;
  virtual void OpenMarketplaceForReview() = 0;
};

}  // namespace OrvikGames::Tamsic
