/*
 * Ties the strike and faction rows to their scene parts and gives the faction row its icon and its
 * tooltip.
 */
#include "campaign_rows.h"

#include "engine/controls/event_trigger.h"
#include "engine/scene/links.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/tooltips/tooltip_helper.h"

namespace OrvikGames::Tamsic {

void CampaignStrikeViewModel::Describe(Fields<CampaignStrikeViewModel>& fields) {
  fields("strikeObject", &CampaignStrikeViewModel::strike_object_);
}

void CampaignFactionViewModel::Describe(Fields<CampaignFactionViewModel>& fields) {
  using Self = CampaignFactionViewModel;
  fields("factionImage", &Self::faction_image_)("factionButton", &Self::faction_button_);
  fields("factionNameMapping", &Self::faction_name_mapping_);
}

void CampaignFactionViewModel::OnStart() {
  // A row without a button still shows its icon, but has no tooltip. The name is looked up when
  // the tooltip is shown, so a row given another model tells the new faction.
  if (faction_button_) TooltipHelper::CreateTooltipEvents(*faction_button_, *this, [this] { return Explain(); });
}

void CampaignFactionViewModel::OnModelChanged() {
  faction_image_->SetSprite(Model()->faction);
}

TooltipHandle CampaignFactionViewModel::Explain() const {
  // The mapping is optional and therefore tested first.
  const std::string name = faction_name_mapping_ ? faction_name_mapping_->GetTextForFactionId(Model()->faction) : "";
  return tooltips_->ShowTooltip(
      {.text = "TOOLTIP_FACTION_ICON", .loc_params = {{"faction", name}}, .target = Object()});
}

}  // namespace OrvikGames::Tamsic
