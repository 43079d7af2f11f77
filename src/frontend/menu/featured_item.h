#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IFrontendController;
class IStoreService;
class ITabProvider;
struct MainScreenDefinition;
struct StoreItemModel;

// Leads the player to what the store wants to be seen, once in each visit to the menu, when nothing else is going on.
// Who has chosen a screen by himself is left there, and so is whoever has got another offer instead: by the next moment
// he has begun to open packs or to claim rewards.
class FeaturedItem final : public HasNeeds {
 public:
  void Begin();
  // Begins to wait for the moment, unless it does already.
  void Follow();
  // Until the next visit.
  void GiveUp();
  void Stop();

 private:
  struct Offer;

  void Show(const Offer& offer);

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IFrontendController> menu_{this};
  Need<IStoreService> store_{this};
  Need<ITabProvider> tabs_{this};

  bool is_done_ = false;
  Subscription watch_, choice_;
};

}  // namespace OrvikGames::Tamsic
