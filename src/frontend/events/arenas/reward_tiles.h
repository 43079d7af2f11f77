#pragma once

#include <vector>

#include "engine/scene/component_type.h"
#include "foundation/pools/pooled_rows.h"
#include "frontend/rewards/reward_view_model.h"

namespace OrvikGames::Tamsic {

// Shows rewards as tiles in the content of the scroll view beside it, from the first one on each time that it is
// opened: events/arenas/rewards.xml.
class RewardTiles final : public Component {
 public:
  static void Declare(ComponentRules& rules);

  void Show(const std::vector<Shared<RewardModel>>& rewards);

 private:
  void OnEnable() override;

  Need<RewardViewModel::Pool> reward_pool_{this};
  PooledRows<RewardViewModel::Pool> tiles_;
};

}  // namespace OrvikGames::Tamsic
