#pragma once

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "card_3d_model.h"

namespace OrvikGames::Tamsic {

class CardTexts;
class Image;
class LocalisedText;
struct IdToColourMapping;
struct IdToIconMapping;
struct IdToTextMapping;

// The back of a card: what it is, and what is told of it.
class CharacterCard3dBackViewModel final : public ViewModelOf<Card3DBackModel> {
 public:
  static void Describe(Fields<CharacterCard3dBackViewModel>& fields);

 private:
  void OnEnable() override;
  void OnModelChanged() override;
  std::string KeywordsText() const;

  Need<const CardTexts> texts_{this};
  Ref<LocalisedText> faction_text_, lore_text_, id_text_, initiative_text_, keywords_text_;
  Ref<Image> rarity_icon_image_;
  // Scrolls if the lore is long.
  Ref<SceneObject> content_transform_;
  Shared<const IdToColourMapping> rarity_level_background_colour_mapping_;
  Shared<const IdToIconMapping> id_to_icon_mapping_;
  Shared<const IdToTextMapping> faction_mapping_;
};

}  // namespace OrvikGames::Tamsic
