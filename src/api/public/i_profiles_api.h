#pragma once

#include <string>

#include "api/records/profile_summary.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What may be known of other players.
class IProfilesApi {
 public:
  virtual ~IProfilesApi() = default;

  virtual Observable<GetProfileSummaryResponse> GetProfileSummary(const std::string& player_id) = 0;
  virtual Observable<GetNamePlateResponse> GetNamePlate(const std::string& player_id) = 0;
};

}  // namespace OrvikGames::Tamsic
