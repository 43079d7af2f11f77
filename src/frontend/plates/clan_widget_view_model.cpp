/*
 * Copies a clan's record into a model and shows it on a widget. OnModelChanged sets or hides each
 * part anew, so a widget used again does not show the previous clan's data. Clicks go to the
 * model's delegate, and UnloadResources gives the icon back.
 */
#include "frontend/plates/clan_widget_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"

namespace OrvikGames::Tamsic {

ClanWidgetModel::ClanWidgetModel(const ClanWidget& widget)
    : name(widget.name),
      power(widget.Power()),
      num_members(widget.num_members),
      max_members(widget.max_members),
      icon(widget.icon) {}

void ClanWidgetViewModel::Describe(Fields<ClanWidgetViewModel>& fields) {
  using View = ClanWidgetViewModel;
  fields("nameText", &View::name_text_)("membersText", &View::members_text_)("powerText", &View::power_text_);
  fields("icon", &View::icon_)("widgetButton", &View::widget_button_)("powerMappings", &View::power_mappings_);
}

void ClanWidgetViewModel::OnStart() {
  Forward(widget_button_->Clicked(), &ClanWidgetModel::on_widget_clicked);
}

void ClanWidgetViewModel::OnModelChanged() {
  const ClanWidgetModel& clan = *Model();
  Object().SetActive(true);
  // A clan without a name is shown as deleted.
  clan.name.empty() ? name_text_->SetLocalisedText("CLAN_DELETED") : name_text_->SetUnlocalisedText(clan.name);
  // A maximum of 0 hides the member count; 12 of 50 reads "12 / 50".
  members_text_->Object().SetActive(clan.max_members > 0);
  members_text_->SetUnlocalisedText(Format("{0} / {1}", clan.num_members, clan.max_members));
  // Either the clan's power or the table of texts may be absent, and both are dereferenced below.
  const bool tells_power = clan.power && power_mappings_;
  power_text_->Object().SetActive(tells_power);
  if (tells_power) power_text_->SetLocalisedText(power_mappings_->GetDataForId(*clan.power));
  icon_->SetAsset(clan.icon, AssetType::ClanIcon, /*hide_if_empty_or_null=*/true);
  // With no delegate a click would lead nowhere, so the button goes.
  widget_button_->Object().SetActive(static_cast<bool>(clan.on_widget_clicked));
}

void ClanWidgetViewModel::UnloadResources() const {
  icon_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
