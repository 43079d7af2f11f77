#pragma once

#include <vector>

#include "engine/container/need.h"
#include "frontend/menu/i_top_bar_service.h"

#include "top_bar_model.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IAudioService;
class IMetricsService;

class TopBarService final : public ITopBarService, public HasNeeds {
 public:
  Observable<Shared<TopBarModel>> CreateTopBarModel() override;
  Routine XPRewardAnimStart(int xp_reward) override;

 private:
  Shared<TopBarModel> MakeModel(int honour_rank_unlock, const PlayerProfile& profile);
  void Register(const XPRewardHandler& handler);
  // Of the newest bar that is shown; if none is, the newest of all.
  XPRewardHandler CurrentHandler() const;
  float CountUp(const Ref<StatBarViewModel>& bar, int xp_reward);

  Need<GameStateRepository> repository_{this};
  Need<IAudioService> audio_{this};
  Need<IMetricsService> metrics_{this};
  // Dialogs can have a bar of their own, above that of the menu.
  std::vector<XPRewardHandler> xp_reward_handlers_;
  PlayerRankProgress current_rank_progress_;
};

}  // namespace OrvikGames::Tamsic
