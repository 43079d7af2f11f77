#pragma once

#include "engine/device/link_opener.h"
#include "foundation/helpers/i_platform_store_service.h"

namespace OrvikGames::Tamsic {

// For a store on the web, whose address is a matter of the deployment.
class PlatformStoreServiceGeneric : public IPlatformStoreService {
 public:
  explicit PlatformStoreServiceGeneric(std::string marketplace_url) : marketplace_url_(std::move(marketplace_url)) {}
  void Initialise(const LinkOpener& links) { links_ = &links; }

  std::string MarketplaceUrl() const final { return marketplace_url_; }
  void OpenMarketplaceForReview() final { links_->Open(marketplace_url_); }

 private:
  const std::string marketplace_url_;
  const LinkOpener* links_ = nullptr;
};

using PlatformStoreServiceWSA = PlatformStoreServiceGeneric;

class PlatformStoreServiceGoogle final : public PlatformStoreServiceGeneric {
 public:
  PlatformStoreServiceGoogle() : PlatformStoreServiceGeneric("market://details?id=games.orvik.tamsic.android") {}
};

}  // namespace OrvikGames::Tamsic
