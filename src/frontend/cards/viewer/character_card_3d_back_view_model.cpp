/*
 * Fills the back of a card with faction, rarity, lore, initiative, keywords and a short id. Each
 * new model rewrites these from scratch, while OnEnable only moves the content back to its
 * starting height. The three mappings are optional: where one is missing, the part that depends on
 * it stays as it was.
 */
#include "character_card_3d_back_view_model.h"

#include "engine/records/enum_names.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/card_texts.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void CharacterCard3dBackViewModel::Describe(Fields<CharacterCard3dBackViewModel>& fields) {
  using View = CharacterCard3dBackViewModel;
  fields("factionText", &View::faction_text_)("loreText", &View::lore_text_)("idText", &View::id_text_);
  fields("initiativeText", &View::initiative_text_)("keywordsText", &View::keywords_text_);
  fields("rarityIconImage", &View::rarity_icon_image_)("contentTransform", &View::content_transform_);
  fields("rarityLevelBackgroundColourMapping", &View::rarity_level_background_colour_mapping_);
  fields("idToIconMapping", &View::id_to_icon_mapping_)("factionMapping", &View::faction_mapping_);
}

void CharacterCard3dBackViewModel::OnEnable() {
  // Only the height is reset, so that lore scrolled earlier starts anew: a position of (12, 340)
  // becomes (12, 0).
  const Vec2 left_at = content_transform_->GetPlacement().anchored_position;
  content_transform_->Set(&Placement::anchored_position, {left_at.x, 0});
}

void CharacterCard3dBackViewModel::OnModelChanged() {
  const Card3DBackModel& model = *Model();
  const std::string faction(NameOf(model.faction));
  if (faction_mapping_) {
    const std::string name = faction_mapping_->GetTextForFactionId(faction);
    faction_text_->SetKeyOrText(name);
  }
  // The picture follows the faction; the rarity only decides the colour that is set below.
  if (id_to_icon_mapping_) rarity_icon_image_->SetSprite(id_to_icon_mapping_->GetIconForObjectiveId(faction));
  if (rarity_level_background_colour_mapping_) {
    rarity_icon_image_->SetColour(rarity_level_background_colour_mapping_->GetColourForId(NameOf(model.rarity)));
  }
  const std::string& id = model.character_id;
  // Shows the last four characters: "ultra0123" has nine, so the text starts at 5 and reads
  // "0123". For an id of three characters std::min gives 3 and the whole id is shown; a plain
  // size() - 4 would wrap round and make substr throw.
  id_text_->SetUnlocalisedText(id.substr(id.size() - std::min<std::size_t>(id.size(), 4)));
  if (model.lore_text.empty()) {
    // Clears the text, or else the lore of an earlier model would stay on the card.
    lore_text_->SetUnlocalisedText("");
  } else {
    lore_text_->SetLocalisedText(model.lore_text, {}, model.lore_text, /*localise_fallback_string=*/false,
                                 /*is_localisation_service=*/true);
  }
  initiative_text_->SetAmount(model.initiative);
  keywords_text_->SetUnlocalisedText(KeywordsText());
}

std::string CharacterCard3dBackViewModel::KeywordsText() const {
  std::string all;
  for (const std::string& keyword : Model()->keywords) {
    const std::string text = texts_->KeywordOf(keyword);
    // A keyword without a text is left out. The comma depends on what has been collected so far
    // and not on the position, so the texts "", "A", "", "B" give "A, B".
    if (!text.empty()) all += (all.empty() ? "" : ", ") + text;
  }
  return all;
}

}  // namespace OrvikGames::Tamsic
