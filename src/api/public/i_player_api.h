#pragma once

#include <optional>
#include <string>

#include "api/records/accounts.h"
#include "api/records/player_changes.h"
#include "api/records/player_profile.h"
#include "api/records/player_requests.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The player's own account.
class IPlayerApi {
 public:
  virtual ~IPlayerApi() = default;

  virtual Observable<Shared<const PlayerProfileResponse>> Profile(const PlayerProfileRequest& request) = 0;
  // Opens no session; IApiProvider::Login does.
  virtual Observable<PlayerLoginResponse> Login(const PlayerLoginRequest& request) = 0;
  virtual Observable<Unit> ChangeName(const PlayerChangeNameRequest& request) = 0;
  virtual Observable<Unit> ClearEvents(const PlayerClearEventsRequest& request) = 0;
  virtual Observable<Unit> UpdateDecks(const PlayerUpdateDecksRequest& request) = 0;
  virtual Observable<Unit> UpdateSelectedDeckTab(const PlayerUpdateSelectedDeckTabRequest& request) = 0;
  virtual Observable<Unit> UpdateUserAttributes(const PlayerUpdateUserAttributesRequest& request) = 0;
  // The backend holds the answer until there is a change at this offset. Without one, it tells where the feed stands.
  virtual Observable<PlayerChangeRawResponse> PlayerChanges(std::optional<int> offset) = 0;
  virtual Observable<Unit> RewardCommunityLink(const std::string& community_name) = 0;
};

}  // namespace OrvikGames::Tamsic
