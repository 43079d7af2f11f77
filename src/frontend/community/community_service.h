#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "frontend/community/i_community_service.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IDialogService;
class ILoadingCounter;
class ITamsicApi;
class LinkOpener;
struct CommunityScreenModel;

class CommunityService final : public ICommunityService, public IDisposable, public HasNeeds {
 public:
  void ShowCommunityScreen() override;
  Observable<Shared<CommunityScreenModel>> CreateCommunityScreenModel();
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void Visit(const std::string& channel, const std::string& address, PlayerRequests& rewards);
  Observable<Unit> ClaimReward(const std::string& channel, PlayerRequests& rewards);

  Need<IDialogService> dialogs_{this};
  Need<IConfigService> config_{this};
  Need<const LinkOpener> links_{this};
  Need<ITamsicApi> api_{this};
  Need<ILoadingCounter> loading_{this};
  // One for each, so that a visit to the next place is never too early. No screen draws what came of it.
  Need<PlayerRequests, DrawnProfile::Latest> discord_{this}, facebook_{this}, twitch_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
