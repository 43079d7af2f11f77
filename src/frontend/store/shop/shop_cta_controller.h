#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IFrontendController;
class IRewardedAdService;
class IScrollSnapper;
class IStoreService;
class ITabProvider;
class ITamsicApi;
struct MainScreenDefinition;

// Tells the backend which new offers the player has seen, so that they lose their badges: those in view while the menu
// rests on the shop.
class ShopCTAController final : public Component {
 public:
  static void Describe(Fields<ShopCTAController>& fields);

 private:
  void OnStart() override;
  // How long to collect offers before the backend hears of them. None while they do not count as seen.
  Observable<std::optional<Duration>> Window() const;
  void MarkAsSeen(const std::vector<std::vector<std::string>>& batch);
  void Refresh(const std::vector<std::string>& marked);

  Need<IConfigService> config_{this};
  Need<IFrontendController> menu_{this};
  Need<IScrollSnapper> screens_{this};
  Need<ITabProvider> tabs_{this};
  Need<ITamsicApi> api_{this};
  Need<IStoreService> store_{this};
  Need<GameStateRepository> repository_{this};
  Need<IRewardedAdService> videos_{this};

  Shared<const MainScreenDefinition> shop_screen_definition_;
  std::set<std::string> items_marked_as_seen_;
};

}  // namespace OrvikGames::Tamsic
