#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IGameConfig;
struct GameOptions;

// Where nobody is there to be asked, or the command line says who plays, a first start begins as a player of the local
// server. Other backends do not know these; there, it begins as a new one.
class FirstPlayer final : public HasNeeds {
 private:
  void OnInitialise() override;
  void Begin();
  // Without an account that is known already.
  std::string ChooseToken() const;

  Need<IGameConfig> game_config_{this};
  Need<IConfigService> config_{this};
  Need<const GameOptions> options_{this};
  Subscription settings_;
};

}  // namespace OrvikGames::Tamsic
