/*
 * Holds what the mock battle panel keeps between frames: the template ids, the one chosen, and the
 * request for them.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/container/need.h"

namespace OrvikGames::Tamsic {

class CheatBattles;
class DevGui;
class IMatchMakingApi;
class ITamsicApi;

// Battles that the backend has ready, each to show something.
class MatchmakingCheats final : public IDisposable, public HasNeeds {
 public:
  void RenderGUI(DevGui& gui);

  // The handler of the request captures this, so the subscription must end with the panel.
  void Dispose() override { fetching_.Dispose(); }

 private:
  void FetchTemplates();

  Need<ITamsicApi> api_{this};
  Need<IMatchMakingApi> match_making_{this};
  Need<CheatBattles> battles_{this};

  bool templates_fetched_ = false;
  std::vector<std::string> battle_template_ids_;
  std::string current_battle_template_;
  SubscriptionSlot fetching_;
};

}  // namespace OrvikGames::Tamsic
