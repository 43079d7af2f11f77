#pragma once

#include "api/records/card_data.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IBaseAssetLoaderService;

// Keeps the pictures of all cards and traits of a battle at hand, so that none is missing when its card arrives.
class BattlePictures final {
 public:
  explicit BattlePictures(HasNeeds* owner) : loader_(owner) {}

  void Load(const Shared<const Characters>& characters, const TraitTable& traits);
  void Unload();

 private:
  Need<IBaseAssetLoaderService> loader_;
  Shared<const Characters> characters_;
  Subscriptions requests_;
};

}  // namespace OrvikGames::Tamsic
