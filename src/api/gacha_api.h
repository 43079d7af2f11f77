/*
 * Unlocks, speeds up and opens the card packs of the player, each addressed by its slot.
 */
#pragma once

#include "api/i_gacha_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class GachaApi final : public IGachaApi, public EndpointGroup {
 public:
  Observable<Unit> UnlockCardPack(const GachaUnlockCardPackRequest& request) override {
    // Only the slot is sent, as part of the path.
    return Post(ApiPath("/gacha/v1/{0}/unlock", request.slot_index));
  }
  Observable<Unit> SkipUnlockTimer(const GachaSkipUnlockTimerRequest& request) override {
    return Post(ApiPath("/gacha/v1/{0}/skip", request.slot_index));
  }
  Observable<AwardItemsEvent> OpenUserCardPack(const GachaOpenUserCardPackRequest& request) override {
    // Here the whole request also goes along as the body.
    return Post<AwardItemsEvent>(ApiPath("/gacha/v1/{0}/open", request.slot_index), request);
  }
};

}  // namespace OrvikGames::Tamsic
