/*
 * Fetches the summary or the name plate of a player by id, with one GET call each.
 */
#pragma once

#include "api/i_profiles_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class ProfilesApi final : public IProfilesApi, public EndpointGroup {
 public:
  // The answer goes through WithTimes before the caller sees it; that of GetNamePlate is passed on
  // as it was read.
  Observable<GetProfileSummaryResponse> GetProfileSummary(const std::string& player_id) override {
    return Get<GetProfileSummaryResponse>(ApiPath("/profiles/v1/{0}", player_id)) | WithTimes();
  }
  Observable<GetNamePlateResponse> GetNamePlate(const std::string& player_id) override {
    return Get<GetNamePlateResponse>(ApiPath("/profiles/v1/{0}/nameplate", player_id));
  }
};

}  // namespace OrvikGames::Tamsic
