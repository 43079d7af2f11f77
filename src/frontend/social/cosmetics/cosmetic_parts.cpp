/*
 * Shows one cosmetic in the part that suits its type: a banner in the swatch, a title as text, and
 * others that have a picture in the image. Each call sets all the parts, on or off, so the same
 * parts can show one type after another.
 */
#include "frontend/social/cosmetics/cosmetic_parts.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/plates/customisation_description_text.h"

namespace OrvikGames::Tamsic {

void CosmeticParts::ShowCosmetic(const std::string& id, CustomisationType type) const {
  using enum CustomisationType;
  const auto picture = ICustomisationService::GetAssetTypeForCustomisation(type);
  // Banners are left out although they are drawn from an asset too, as they go to the swatch
  // below.
  const bool has_image = picture && type != Banner;
  cosmetic_image->Object().SetActive(has_image);
  if (has_image) cosmetic_image->SetAsset(id, *picture);
  // Set to 1 for the other types, or the scale of a card sleeve shown before would remain.
  const float scale = type == CardSleeve || type == WarlordFrame ? card_sleeve_icon_scale : 1;
  cosmetic_transform->Set(&Placement::scale, {scale, scale, 1});

  swatch_panel->SetActive(type == Banner);
  if (type == Banner) swatch_image->SetAsset(id, *picture);
  cosmetic_text->Object().SetActive(type == Title);
  if (type == Title) cosmetic_text->SetText(id, type);
}

void CosmeticParts::UnloadCosmetic() const {
  // Both are released, whichever of them was in use, as the type shown last is not remembered.
  cosmetic_image->UnloadResources();
  swatch_image->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
