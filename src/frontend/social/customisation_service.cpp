/*
 * Answers questions about cosmetics from a fixed table and from the catalogue in the repository.
 * RefreshCustomisations puts the backend's answer into that repository, and GetDescription and
 * NewCustomisationsCount watch the same place, so their subscribers hear of a refresh without
 * asking again. The service itself keeps no copy of the catalogue.
 */
#include "customisation_service.h"

#include <algorithm>

#include "api/i_customisation_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

struct Kind {
  RewardType granted_by;
  CustomisationType type;
  std::optional<AssetType> picture;
};

// Searched from either side, by reward or by type, so each of them must occur only once. Title has
// no picture.
constexpr Kind kinds[] = {
    {RewardType::Avatar, CustomisationType::Avatar, AssetType::ProfileAvatar},
    {RewardType::Banner, CustomisationType::Banner, AssetType::ProfileBanner},
    {RewardType::Border, CustomisationType::Border, AssetType::ProfileBorder},
    {RewardType::Title, CustomisationType::Title, std::nullopt},
    {RewardType::CardSleeve, CustomisationType::CardSleeve, AssetType::CardSleeve},
    {RewardType::WarlordFrame, CustomisationType::WarlordFrame, AssetType::WarlordFrame},
};

}  // namespace

std::optional<CustomisationType> ICustomisationService::GetCustomisationTypeFromRewardType(RewardType type) {
  const Kind* const kind = std::ranges::find(kinds, type, &Kind::granted_by);
  return kind == std::end(kinds) ? std::nullopt : std::optional(kind->type);
}

std::optional<AssetType> ICustomisationService::GetAssetTypeForCustomisation(CustomisationType type) {
  const Kind* const kind = std::ranges::find(kinds, type, &Kind::type);
  return kind == std::end(kinds) ? std::nullopt : kind->picture;
}

Observable<Unit> CustomisationService::ShowEditCustomisationScreen() {
  return Return(Unit());
}

Observable<Unit> CustomisationService::RefreshCustomisations() {
  const auto store = [this](const Shared<const GetCustomisationResponse>& response) {
    repository_->SetCustomisations(response);
  };
  return api_->Customisation().GetCustomisation() | Do(store) | ToUnit();
}

Observable<std::string> CustomisationService::GetDescription(const CustomisationItemId& item) {
  // The outer lambda copies the item, because it runs on later catalogues too, when the caller's
  // reference may be gone.
  return repository_->Customisations() | Map([item](const Shared<const GetCustomisationResponse>& catalogue) {
           const auto is_wanted = [&](const CustomisationItem& each) {
             // The id alone is not enough, as items of different types may share one.
             return each.id == item.id && each.type == item.type;
           };
           const auto found = std::ranges::find_if(catalogue->customisation, is_wanted);
           return found == catalogue->customisation.end() ? std::string() : found->description;
         });
}

Observable<std::map<CustomisationType, int>> CustomisationService::NewCustomisationsCount() const {
  const auto count = [](const Shared<const GetCustomisationResponse>& catalogue) {
    std::map<CustomisationType, int> counts;
    for (const CustomisationItem& item : catalogue->customisation) {
      // A type name that cannot be read becomes Invalid and is left out. Two new titles and one
      // item of an unknown type give just Title with 2.
      const auto type = ParseOrDefault(item.type, CustomisationType::Invalid);
      if (item.unlocked && !item.seen && type != CustomisationType::Invalid) ++counts[type];
    }
    return counts;
  };
  // A refresh that leaves all counts equal is not passed on.
  return repository_->Customisations() | Map(count) | Distinct();
}

}  // namespace OrvikGames::Tamsic
