/*
 * Carries the calls about the player's own account, all below /players/v4/me. Reads use GET, the
 * two deck calls use PUT and the rest use POST. Two calls depart from the plain helpers: Login
 * does without a session, and PlayerChanges may be held by the backend.
 */
#pragma once

#include "api/i_player_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class PlayerApi final : public IPlayerApi, public EndpointGroup {
 public:
  Observable<Shared<const PlayerProfileResponse>> Profile(const PlayerProfileRequest& request) override {
    return Get<Shared<const PlayerProfileResponse>>(ApiPath("/players/v4/me/?fields={0}", request.fields));
  }
  // A login has to work before there is a session, so it must not go through the helpers that wait
  // for one.
  Observable<PlayerLoginResponse> Login(const PlayerLoginRequest& request) override {
    return SendWithoutSession<PlayerLoginResponse>(Call("POST", "/players/v4/me/login", request));
  }
  Observable<Unit> ChangeName(const PlayerChangeNameRequest& request) override {
    return Post("/players/v4/me/change-name", request);
  }
  Observable<Unit> ClearEvents(const PlayerClearEventsRequest& request) override {
    return Post("/players/v4/me/clear-events", request);
  }
  // The deck id is used twice: it picks the path, and it is in the request that is sent as the
  // body.
  Observable<Unit> UpdateDecks(const PlayerUpdateDecksRequest& request) override {
    return Put(ApiPath("/players/v4/me/decks/{0}", request.deck_id), request);
  }
  Observable<Unit> UpdateSelectedDeckTab(const PlayerUpdateSelectedDeckTabRequest& request) override {
    return Put(ApiPath("/players/v4/me/deck-tab/{0}", request.deck_id), request);
  }
  Observable<Unit> UpdateUserAttributes(const PlayerUpdateUserAttributesRequest& request) override {
    return Post("/players/v4/me/update-attributes", request);
  }
  // What counts is whether there is an offset, not its value: an offset of 0 still makes a held
  // call with a query, while an empty optional asks for the bare path.
  Observable<PlayerChangeRawResponse> PlayerChanges(std::optional<int> offset) override {
    const std::string path = "/players/v4/me/changes";
    // Without an offset, the server only tells where the feed ends, and waits for nothing.
    return Send<PlayerChangeRawResponse>(offset ? Held(Call("GET", path + Format("?offset={0}", offset)))
                                                : Call("GET", path));
  }
  Observable<Unit> RewardCommunityLink(const std::string& community_name) override {
    return Post(ApiPath("/players/v4/me/community-link-clicked?community={0}", community_name));
  }
};

}  // namespace OrvikGames::Tamsic
