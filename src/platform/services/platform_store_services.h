/*
 * Gives the address of the game's store page and opens it through LinkOpener. The generic service
 * takes the address from the configuration, which fills page_ from initialisation on, while the
 * one for Google has a fixed address and needs no subscription.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/device/link_opener.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/i_platform_store_service.h"

namespace OrvikGames::Tamsic {

// For desktops: a page on the web, which the configuration names.
class PlatformStoreServiceGeneric final : public IPlatformStoreService, public IDisposable, public HasNeeds {
 public:
  // Empty as long as the configuration has given no page.
  std::string MarketplaceUrl() const override { return page_.url; }
  void OpenMarketplaceForReview() override { links_->Open(page_.url); }

  void Dispose() override { subscription_.Dispose(); }

 private:
  struct Page {
    std::string url;

    static void Describe(Fields<Page>& fields) { fields("url", &Page::url); }
  };

  // The subscription writes to page_ and so must end before it. As subscription_ is declared after
  // page_, it is also destroyed first.
  void OnInitialise() override { subscription_ = config_->Keep("/storePage", page_); }

  Need<IConfigService> config_{this};
  Need<const LinkOpener> links_{this};
  Page page_;
  Subscription subscription_;
};

using PlatformStoreServiceWSA = PlatformStoreServiceGeneric;

// Only phones know such addresses.
class PlatformStoreServiceGoogle final : public IPlatformStoreService, public HasNeeds {
 public:
  std::string MarketplaceUrl() const override { return "market://details?id=games.orvik.tamsic.android"; }
  void OpenMarketplaceForReview() override { links_->Open(MarketplaceUrl()); }

 private:
  Need<const LinkOpener> links_{this};
};

}  // namespace OrvikGames::Tamsic
