#pragma once

#include <string>

#include "engine/scene/component.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class CustomisationDescriptionText;
class DownloadedSprite;

// What shows a cosmetic of any type. A view inherits this, names the parts in its file, and leaves out what it does not
// need.
struct CosmeticParts {
  Ref<DownloadedSprite> cosmetic_image;
  // Sleeves and frames are higher than they are wide, and so may need another size.
  Ref<SceneObject> cosmetic_transform;
  float card_sleeve_icon_scale = 1;
  // A banner is too wide for the place of the others.
  Ref<SceneObject> swatch_panel;
  Ref<DownloadedSprite> swatch_image;
  // The words of a title.
  Ref<CustomisationDescriptionText> cosmetic_text;

  // Nothing for Invalid.
  void ShowCosmetic(const std::string& id, CustomisationType type) const;
  // Lets go of the downloaded pictures.
  void UnloadCosmetic() const;
};

}  // namespace OrvikGames::Tamsic
