/*
 * Fills in the texts and trait buttons beside a card for the views that inherit CardNotes. The
 * fields come from the scene through Describe, which such a view takes in with Inherit. ShowLevel
 * and ShowTraits keep nothing and can be called again for each new model.
 */
#include "card_notes.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/records/enum_names.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void CardNotes::Describe(Fields<CardNotes>& fields) {
  fields("levelText", &CardNotes::level_text)("rarityText", &CardNotes::rarity_text);
  fields("rarityBackgroundColourMapping", &CardNotes::rarity_background_colour_mapping);
  fields("specialRuleButton", &CardNotes::special_rule_button)("traitButton", &CardNotes::trait_button);
  fields("secondaryTraitButton", &CardNotes::secondary_trait_button);
  fields("specialRuleIconImage", &CardNotes::special_rule_icon_image)("traitIconImage", &CardNotes::trait_icon_image);
  fields("secondaryTraitIconImage", &CardNotes::secondary_trait_icon_image);
}

void CardNotes::ShowLevel(int level, Rarity rarity) const {
  // Players count levels from 1, so level 0 is shown as 1.
  level_text->SetLocalisedText("LEVEL_NUMBER", {{"Level", level + 1}});
  // A rarity without a key leaves the text as it was.
  if (const std::string* const key = ConvertIdToLocalisationKey::Rarity().Find(rarity)) {
    rarity_text->SetLocalisedText(*key);
  }
  // The mapping is optional; without it both texts keep the colours of the scene.
  if (!rarity_background_colour_mapping) return;
  const Colour colour = rarity_background_colour_mapping->GetColourForId(NameOf(rarity));
  for (const Ref<LocalisedText>& text : {level_text, rarity_text}) text->TextComponent().SetColour(colour);
}

void CardNotes::ShowTraits(const std::string& special_rule, const std::string& trait,
                           const std::string& secondary_trait) const {
  const auto show = [](const Ref<Button>& button, const Ref<DownloadedSprite>& icon, const std::string& asset_id) {
    // A button without a trait is hidden: with only the second id filled, just trait_button stays.
    button->Object().SetActive(!asset_id.empty());
    icon->SetAsset(asset_id, AssetType::TraitIcon);
  };
  show(special_rule_button, special_rule_icon_image, special_rule);
  show(trait_button, trait_icon_image, trait);
  show(secondary_trait_button, secondary_trait_icon_image, secondary_trait);
}

}  // namespace OrvikGames::Tamsic
