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
  struct Sleeves;
  using Catalogue = Shared<const GetCustomisationResponse>;
  using Items = std::vector<Shared<CustomisationItemModel>>;

  Shared<EditCustomisationScreenModel> MakeModel(const Catalogue& catalogue, const Sleeves& enabled,
                                                 CustomisationType tab);
  Items MakeItems(const GetCustomisationResponse& catalogue, CustomisationType tab);
  void ReportNewItems(const GetCustomisationResponse& catalogue, CustomisationType tab);

  CustomisationService& service_;
  const GameStateRepository& repository_;
  IConfigService& config_;

  CustomisationType shown_tab_ = CustomisationType::Invalid;
  std::set<std::string> shown_as_new_;                      // on that tab
  std::set<std::pair<std::string, std::string>> reported_;  // types with ids
};

}  // namespace OrvikGames::Tamsic
