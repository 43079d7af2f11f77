#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITamsicApi;

// A stage of the tutorial that a press completes.
struct FtueAction {
  std::string action;
  // Until that stage is complete.
  std::string associated_ftue_stage;

  static void Describe(Fields<FtueAction>& fields);
};

// Tells the backend how far the player has followed the tutorial, by his presses of the button beside it. The first
// action whose stage is still open counts:
//
//   <FtueTracking><actions action="WarButtonPressed" associatedFtueStage="SecondBattleWar"/></FtueTracking>
class FtueTracking final : public Component {
 public:
  static void Describe(Fields<FtueTracking>& fields);

 private:
  void OnEnable() override;
  void Track();
  bool IsComplete(const std::string& stage) const;

  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};

  std::vector<FtueAction> actions_;
  // Unknown before the first profile.
  std::optional<std::vector<std::string>> ftue_stages_complete_;
};

}  // namespace OrvikGames::Tamsic
