#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "api/records/customisation.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class CustomisationService;
class GameStateRepository;
class IConfigService;
struct CustomisationItemModel;
struct CustomisationSwitches;
struct CustomisationTabModel;
struct EditCustomisationScreenModel;

// One opening of the screen on which the player chooses his cosmetics.
//
// Each new item is reported as seen once, when its tab is shown. The player still sees that it is new until he turns to
// another tab, although the catalogue says otherwise by then.
class CustomisationEditor {
 public:
  CustomisationEditor(CustomisationService& service, const GameStateRepository& repository, IConfigService& config)
      : service_(service), repository_(repository), config_(config) {}

  Observable<Shared<EditCustomisationScreenModel>> CreateEditCustomisationScreenModel();

 private:
  // Of one type, as in the catalogue.
  using Items = std::vector<const CustomisationItem*>;

  Shared<EditCustomisationScreenModel> MakeModel(const GetCustomisationResponse& catalogue,
                                                 const CustomisationSwitches& enabled, CustomisationType tab);
  void ReportNewItems(CustomisationType tab, const Items& items);
  void MakeItems(CustomisationType tab, Items items);

  CustomisationService& service_;
  const GameStateRepository& repository_;
  IConfigService& config_;

  std::vector<Shared<CustomisationItemModel>> items_;
  CustomisationType shown_tab_ = CustomisationType::Invalid;
  std::set<std::string> shown_as_new_;  // on that tab
  std::set<std::pair<CustomisationType, std::string>> reported_;
};

}  // namespace OrvikGames::Tamsic
