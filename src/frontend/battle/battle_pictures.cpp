/*
 * Requests the character images and trait icons of one battle and holds the subscriptions until
 * Unload clears them. Load compares the table by pointer, so the same one given twice costs
 * nothing, while Unload forgets it and lets a later Load ask again.
 */
#include "battle_pictures.h"

#include <set>

#include "assets/i_base_asset_loader_service.h"
#include "engine/draw/texture.h"

namespace OrvikGames::Tamsic {
namespace {

std::set<std::string> TraitsOf(const Characters& characters) {
  std::set<std::string> ids;
  for (const auto& [id, card] : characters) {
    if (!card->warlord_trait.empty()) ids.insert(card->warlord_trait);
    ids.insert(card->starting_traits.begin(), card->starting_traits.end());
    for (const CharacterUpgrade& upgrade : card->upgrades) ids.insert(upgrade.traits.begin(), upgrade.traits.end());
  }
  return ids;
}

}  // namespace

void BattlePictures::Load(const Shared<const Characters>& characters, const TraitTable& traits) {
  if (!characters || characters_ == characters) return;
  characters_ = characters;
  const auto keep = [this](const std::string& id, AssetType type) {
    loader_->GetSprite(id, type).Subscribe().AddTo(requests_);
  };
  for (const auto& [id, card] : *characters) keep(id, AssetType::CharacterImage);
  for (const std::string& id : TraitsOf(*characters)) {
    // A trait that is missing from the table, or has no asset id there, is asked for by its own
    // id, so every collected trait leads to a request.
    const std::string asset_id = traits.ValueOr(id, {}).asset_id;
    keep(asset_id.empty() ? id : asset_id, AssetType::TraitIcon);
  }
}

void BattlePictures::Unload() {
  characters_ = nullptr;
  requests_.Clear();
}

}  // namespace OrvikGames::Tamsic
