#include "battle_card_viewer_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/records/enum_names.h"
#include "engine/scene/links.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "ui/mappings/id_mappings.h"

#include "card_3d_stand.h"

namespace OrvikGames::Tamsic {

void BattleCardViewerViewModel::Describe(Fields<BattleCardViewerViewModel>& fields) {
  using View = BattleCardViewerViewModel;
  fields("card3dParent", &View::card_3d_parent_)("levelText", &View::level_text_)("rarityText", &View::rarity_text_);
  fields("rarityBackgroundColourMapping", &View::rarity_background_colour_mapping_);
  fields("statusEffectSummaryLayout", &View::status_effect_summary_layout_);
  fields("noStatusEffectsLayout", &View::no_status_effects_layout_);
  fields("specialRuleButton", &View::special_rule_button_)("specialRuleIconImage", &View::special_rule_icon_image_);
  fields("traitButton", &View::trait_button_)("traitIconImage", &View::trait_icon_image_);
  fields("secondaryTraitButton", &View::secondary_trait_button_);
  fields("secondaryTraitIconImage", &View::secondary_trait_icon_image_);
}

void BattleCardViewerViewModel::OnStart() {
  Forward(special_rule_button_->Clicked(), &BattleCardViewerModel::on_special_rule_clicked);
  Forward(trait_button_->Clicked(), &BattleCardViewerModel::on_primary_trait_clicked);
  Forward(secondary_trait_button_->Clicked(), &BattleCardViewerModel::on_secondary_trait_clicked);
}

void BattleCardViewerViewModel::OnModelChanged() {
  const BattleCardViewerModel& model = *Model();
  card_3d_parent_->Show(model.card_model);
  ShowLevel();
  const auto show = [](const Ref<Button>& button, const Ref<DownloadedSprite>& icon, const std::string& asset_id) {
    button->Object().SetActive(!asset_id.empty());
    icon->SetAsset(asset_id, AssetType::TraitIcon);
  };
  show(special_rule_button_, special_rule_icon_image_, model.warlord_trait_asset_id);
  show(trait_button_, trait_icon_image_, model.primary_trait_asset_id);
  show(secondary_trait_button_, secondary_trait_icon_image_, model.secondary_trait_asset_id);
  if (status_effect_summary_layout_) {
    status_effects_.Show(*status_effect_pool_, *status_effect_summary_layout_, model.status_effect_summaries);
  }
  no_status_effects_layout_->SetActive(model.status_effect_summaries.empty());
}

void BattleCardViewerViewModel::ShowLevel() {
  const Rarity rarity = Model()->rarity;
  level_text_->SetLocalisedText("LEVEL_NUMBER", {{"Level", Model()->upgrade_level + 1}});
  if (const std::string* const key = ConvertIdToLocalisationKey::Rarity().Find(rarity)) {
    rarity_text_->SetLocalisedText(*key);
  }
  if (!rarity_background_colour_mapping_) return;
  const Colour colour = rarity_background_colour_mapping_->GetColourForId(NameOf(rarity));
  for (const Ref<LocalisedText>& text : {level_text_, rarity_text_}) text->TextComponent().SetColour(colour);
}

}  // namespace OrvikGames::Tamsic
