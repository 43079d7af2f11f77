/*
 * Opens the store page through the link opener, from one address that is fixed at construction.
 * Both methods are final, so a derived store can change only the address that it hands to the
 * constructor.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/device/link_opener.h"
#include "foundation/helpers/i_platform_store_service.h"

namespace OrvikGames::Tamsic {

// For a store on the web, whose address is a matter of the deployment.
class PlatformStoreServiceGeneric : public IPlatformStoreService, public HasNeeds {
 public:
  explicit PlatformStoreServiceGeneric(std::string marketplace_url) : marketplace_url_(std::move(marketplace_url)) {}

  std::string MarketplaceUrl() const final { return marketplace_url_; }
  void OpenMarketplaceForReview() final { links_->Open(marketplace_url_); }

 private:
  const std::string marketplace_url_;
  Need<const LinkOpener> links_{this};
};

using PlatformStoreServiceWSA = PlatformStoreServiceGeneric;

// Its address uses the market scheme, which Android hands to the store app rather than to a web
// page.
class PlatformStoreServiceGoogle final : public PlatformStoreServiceGeneric {
 public:
  PlatformStoreServiceGoogle() : PlatformStoreServiceGeneric("market://details?id=games.orvik.tamsic.android") {}
};

}  // namespace OrvikGames::Tamsic
