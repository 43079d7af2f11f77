#pragma once

#include <string>
#include <vector>

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class ICardViewerService;
class ICollectionService;
class Image;
class LocalisedText;
struct IdToMaterialMapping;

enum class CardViewMode { Upgrade, UpgradePreview, New, View };

void Describe(EnumNames<CardViewMode>& names);

// The picture of a card. Pressing it shows the card from near.
class CardViewerHelper final : public Component {
 public:
  static void Describe(Fields<CardViewerHelper>& fields);

  void SetCharacter(const std::string& character_id, bool show_rarity_glow = false, bool show_new_banner = false);
  // Invalid for a card that the player's collection does not have, or not yet.
  Rarity GetCharacterRarity(const std::string& character_id) const;
  // Lets go of the downloaded picture.
  void UnloadResources() const;

 private:
  void OnStart() override;
  Shared<CharacterModel> Find(const std::string& character_id) const;
  void ShowCard() const;
  void Open() const;

  Need<ICardViewerService> card_viewer_service_{this};
  Need<ICollectionService> collection_service_{this};

  Ref<Button> item_button_;
  Ref<DownloadedSprite> downloaded_sprite_;
  CardViewMode view_mode_ = CardViewMode::View;
  Ref<Image> rarity_glow_image_;
  Shared<const IdToMaterialMapping> rarity_glow_material_mapping_;
  Ref<SceneObject> new_banner_;
  Ref<LocalisedText> name_text_;

  std::string card_id_;
  std::vector<Shared<CharacterModel>> character_models_;
};

}  // namespace OrvikGames::Tamsic
