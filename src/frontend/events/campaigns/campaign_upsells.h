#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IErrorService;
class ILoadingCounter;
class IStoreService;
struct CampaignUpsellPopupModel;
struct SmallPackUpsellModel;
struct StoreItemModel;

// Shows items of the store within a campaign. Without an item there is no model.
class CampaignUpsells final : public IDisposable, public HasNeeds {
 public:
  Shared<CampaignUpsellPopupModel> CreateCampaignUpsellPopupModel(const Shared<const StoreItemModel>& item);
  Shared<SmallPackUpsellModel> CreateSmallPackUpsellModel(const Shared<const StoreItemModel>& item);

  void Dispose() override { purchases_.Dispose(); }

 private:
  void Preview(const Shared<const StoreItemModel>& item);

  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IStoreService> store_{this};

  Subscriptions purchases_;
};

}  // namespace OrvikGames::Tamsic
