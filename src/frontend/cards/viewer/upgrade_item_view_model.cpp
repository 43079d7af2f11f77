/*
 * Shows one level on the upgrade path and answers presses on it. OnStart wires the buttons and the
 * tooltip once, and their callbacks read the model only when they run. OnModelChanged sets every
 * image and object from the model, so an item from the pool carries nothing over from its last
 * use. The mappings and the tooltip button may be absent, and what depends on them is then
 * skipped.
 */
#include "upgrade_item_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/event_trigger.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "ui/lists/paginated_scroller.h"
#include "ui/mappings/id_mappings.h"
#include "ui/tooltips/tooltip_helper.h"

namespace OrvikGames::Tamsic {

void UpgradeItemViewModel::Describe(Fields<UpgradeItemViewModel>& fields) {
  using View = UpgradeItemViewModel;
  fields("levelButton", &View::level_button_)("traitButton", &View::trait_button_);
  fields("tooltipButton", &View::tooltip_button_)("iconImage", &View::icon_image_);
  fields("highlightImage", &View::highlight_image_)("pathRightImage", &View::path_right_image_);
  fields("traitSprite", &View::trait_sprite_)("appliedObject", &View::applied_object_);
  fields("pulseObject", &View::pulse_object_)("cosmeticObject", &View::cosmetic_object_);
  fields("socketObject", &View::socket_object_)("upgradeIconMapping", &View::upgrade_icon_mapping_);
  fields("upgradeNameMapping", &View::upgrade_name_mapping_)("stateColourMapping", &View::state_colour_mapping_);
  fields("appliedColour", &View::applied_colour_)("lockedColour", &View::locked_colour_);
  fields("appliedPathColour", &View::applied_path_colour_)("lockedPathColour", &View::locked_path_colour_);
}

void UpgradeItemViewModel::OnStart() {
  Forward(trait_button_->Clicked(), &UpgradeItemModel::on_clicked);
  const auto come_here = [this] {
    // Looked up at each press, so the item finds the scroller that it is under at that time.
    // Without one, the press does nothing.
    if (PaginatedScroller* const path = Object().FindAbove<PaginatedScroller>()) path->ScrollTo(Object());
  };
  level_button_->Clicked().Subscribe(come_here).AddTo(Lifetime());
  if (tooltip_button_) TooltipHelper::CreateTooltipEvents(*tooltip_button_, *this, [this] { return Explain(); });
}

std::string UpgradeItemViewModel::RaisedValue() const {
  // Omni goes before any single value. The icon and the name are both looked up by this, so both
  // mappings need an entry for it.
  return Model()->omni ? "omni" : Model()->stat_to_increase;
}

TooltipHandle UpgradeItemViewModel::Explain() const {
  const std::string name = upgrade_name_mapping_ ? upgrade_name_mapping_->GetTextForFactionId(RaisedValue()) : "";
  // An empty handle stands for no tooltip: either the value has no name or nobody is there to open
  // one.
  if (name.empty() || !Model()->on_tooltip_clicked) return {};
  return Model()->on_tooltip_clicked(level_button_->Object(), {{"stat", TextKey(name)}});
}

void UpgradeItemViewModel::OnModelChanged() {
  const UpgradeItemModel& item = *Model();
  if (upgrade_icon_mapping_) icon_image_->SetSprite(upgrade_icon_mapping_->GetIconForObjectiveId(RaisedValue()));
  // The next level takes the applied colour as soon as it can be bought, although applied_object_
  // stays off until it is.
  icon_image_->SetColour(item.applied || item.pulse ? applied_colour_ : locked_colour_);
  applied_object_->SetActive(item.applied);
  trait_sprite_->SetAsset(item.trait_asset_id, AssetType::TraitIcon);
  // Without an icon there is no trait to explain, so its button goes too.
  trait_button_->Object().SetActive(!item.trait_asset_id.empty());
  socket_object_->SetActive(item.show_socket);
  cosmetic_object_->SetActive(item.cosmetic);
  pulse_object_->SetActive(item.pulse);

  path_right_image_->Object().SetActive(item.path_type != UpgradePathType::None);
  // The colour is set even when the path is hidden, which does no harm and spares a case.
  const bool is_way_done = item.path_type == UpgradePathType::RightHighlight;
  path_right_image_->SetColour(is_way_done ? applied_path_colour_ : locked_path_colour_);
  highlight_image_->Object().SetActive(item.state_type != UpgradeStateType::None);
  if (state_colour_mapping_) {
    // Looked up by the name that Describe gives the state in upgrade_screen_model.cpp, so a name
    // changed there has to change in the mapping.
    highlight_image_->SetColour(state_colour_mapping_->GetColourForId(NameOf(item.state_type)));
  }
}

// The pool calls this when the item is despawned; the next OnModelChanged sets the asset again.
void UpgradeItemViewModel::UnloadResources() const {
  trait_sprite_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
