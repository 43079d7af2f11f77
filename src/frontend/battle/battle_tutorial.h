#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component.h"
#include "engine/scene/data_asset.h"
#include "frontend/battle/models/team_model.h"

#include "battle_configuration.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IDialogService;
class ITamsicApi;

// Explains the battle while it is being fought. The configuration names the popups that are due, and a table says when
// each of them is shown.
struct BattleTutorialPopups final : DataAsset<BattleTutorialPopups> {
  struct Entry {
    std::string id;
    std::string activation_phase;
    std::string dialog;      // none shows nothing
    std::string ftue_stage;  // completed when it has been seen, or is skipped
    // If there are any: only while the warlord of the team that is shown fires one of these traits.
    std::vector<std::string> warlord_active_effect_ids;

    static void Describe(Fields<Entry>& fields);
  };
  // Below "/ftueConfig/popupsEnabled": whether a dialog is shown at all. One without a switch always is.
  struct Switch {
    std::string dialog, key;

    static void Describe(Fields<Switch>& fields);
  };

  std::vector<Entry> entries;
  std::vector<Switch> switches;

  static void Describe(Fields<BattleTutorialPopups>& fields);
};

class BattleTutorial final : public Component {
 public:
  static void Describe(Fields<BattleTutorial>& fields);

  // Shows the popup that is due in this phase, if any, and ends when it is closed. Each counts once in a battle. No
  // phase is for the one popup that the configuration names on its own.
  Routine Check(std::string phase, Shared<const TeamModel> new_model = nullptr);
  // Counts it without showing it.
  void PassOver(const std::string& phase, const TeamModel* new_model = nullptr);

 private:
  void OnEnable() override;

  const BattleTutorialPopups::Entry* FindDue(const std::string& phase, const TeamModel* team) const;
  bool IsSwitchedOff(const std::string& dialog) const;
  void CompleteStage(const std::string& stage, bool is_skipped);

  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};

  Shared<const BattleTutorialPopups> popups_;
  BattleConfiguration configuration_;
  FTUEConfiguration ftue_;
  std::vector<std::string> stages_complete_;
  std::set<std::string> shown_;
};

}  // namespace OrvikGames::Tamsic
