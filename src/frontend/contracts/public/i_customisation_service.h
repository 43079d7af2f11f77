#pragma once

#include <map>
#include <optional>
#include <string>

#include "api/records/customisation.h"
#include "api/records/rewards.h"
#include "assets/asset_type.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct NamePlateModel;
struct PlayerProfile;

// Cosmetics: what there is, and what the player has chosen.
class ICustomisationService {
 public:
  virtual ~ICustomisationService() = default;

  // Each yields when its dialog has closed, or its answer has come.
  virtual Observable<Unit> ShowEditCustomisationScreen() = 0;
  virtual Observable<Unit> RefreshCustomisations() = 0;
  // Such as the words of a title; empty for one that is not known. Now, then at each change.
  virtual Observable<std::string> GetDescription(const CustomisationItemId& item) = 0;
  // How many of each type the player has got and not looked at yet, without the types of which there are none.
  virtual Observable<std::map<CustomisationType, int>> NewCustomisationsCount() const = 0;
  // The player's own name plate, with what he is trying on: now, then at each change.
  virtual Observable<Shared<NamePlateModel>> CreateNameplateModel() const = 0;

  static std::optional<CustomisationType> GetCustomisationTypeFromRewardType(RewardType type);
  // A title has none.
  static std::optional<AssetType> GetAssetTypeForCustomisation(CustomisationType type);
  // What such an item is shown around, lest it look empty: the avatar that is worn, or the warlord of the player's
  // deck. Empty for all that frames nothing.
  static std::string FramedBy(CustomisationType type, const PlayerProfile& player, const PlayerCustomisations& worn);
};

}  // namespace OrvikGames::Tamsic
