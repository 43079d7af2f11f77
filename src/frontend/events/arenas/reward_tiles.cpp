/*
 * Fills a scroll view with pooled reward tiles and moves it back to its start whenever the
 * component is enabled.
 */
#include "reward_tiles.h"

#include "engine/controls/scroll_view.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void RewardTiles::Declare(ComponentRules& rules) {
  rules.Needs<ScrollView>();
}

void RewardTiles::Show(const std::vector<Shared<RewardModel>>& rewards) {
  const Ref<SceneObject> content = Object().GetComponent<ScrollView>()->Content();
  // Without content there is no parent for the tiles, and the rewards are not kept for later.
  if (content) tiles_.Show(*reward_pool_, *content, rewards);
}

void RewardTiles::OnEnable() {
  Object().GetComponent<ScrollView>()->SetContentPosition({});
}

}  // namespace OrvikGames::Tamsic
