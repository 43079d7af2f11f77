/*
 * Draws the screen for choosing cosmetics and its tabs from their models. Each new screen model
 * goes through OnModelChanged, which updates the preview of what is worn, then the tabs, then the
 * grid of tiles. The grid's steps build on each other: the cell size comes first, then the tiles,
 * then the height measured from them. A press on a tab only calls the delegate of its model, and
 * the view changes when another model arrives.
 */
#include "edit_customisation_screen_view_model.h"

#include <utility>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/layout/layout_element.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/element_at.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/plates/name_plate_view_model.h"
#include "ui/lists/grid_layout_group_optimised.h"

namespace OrvikGames::Tamsic {

void CustomisationTabViewModel::Describe(Fields<CustomisationTabViewModel>& fields) {
  using View = CustomisationTabViewModel;
  fields("title", &View::title_)("selectedBG", &View::selected_bg_)("selectedButton", &View::selected_button_);
  fields("newCustomisationsCTA", &View::new_customisations_cta_);
  fields("newCustomisationsLabel", &View::new_customisations_label_);
}

void CustomisationTabViewModel::OnStart() {
  Forward(selected_button_->Clicked(), &CustomisationTabModel::on_clicked);
}

void CustomisationTabViewModel::OnModelChanged() {
  const CustomisationTabModel& tab = *Model();
  title_->SetLocalisedText(ConvertIdToLocalisationKey::Customisation().ValueOr(tab.type, ""));
  selected_bg_->SetActive(tab.selected);
  new_customisations_cta_->SetActive(tab.new_customisations > 0);
  new_customisations_label_->SetUnlocalisedText(ToText(tab.new_customisations));
}

void EditCustomisationScreenViewModel::Describe(Fields<EditCustomisationScreenViewModel>& fields) {
  using View = EditCustomisationScreenViewModel;
  fields("namePlate", &View::name_plate_)("sleevePreview", &View::sleeve_preview_)("sleeves", &View::sleeves_);
  fields("framePreview", &View::frame_preview_)("warlord", &View::warlord_)("warlordFrame", &View::warlord_frame_);
  fields("loadingText", &View::loading_text_)("tabs", &View::tabs_container_);
  fields("icons", &View::icons_)("iconsHeight", &View::icons_height_)("cellSizes", &View::cell_sizes_);
}

void EditCustomisationScreenViewModel::OnModelChanged() {
  const EditCustomisationScreenModel& screen = *Model();
  ShowWorn();
  loading_text_->SetActive(screen.tabs.empty());
  if (tabs_container_) tabs_.Show(*tab_pool_, *tabs_container_, screen.tabs);
  // Without a grid the rest has nothing to work on, and shown_tab_ keeps its value.
  if (!icons_) return;
  // exchange gives back the tab shown before, while shown_tab_ already holds the new one for the
  // lookup of the cell size below.
  const bool is_other_tab = std::exchange(shown_tab_, screen.current_tab) != screen.current_tab;
  if (const Vec2* const size = At(cell_sizes_, static_cast<int>(shown_tab_))) icons_->SetCellSize(*size);
  items_.Show(*icons_, screen.items);
  MeasureIcons();
  // Only another tab begins at the top; a new model for the same tab leaves the player where he
  // had scrolled to.
  if (is_other_tab) icons_->ScrollTo(0);
}

// What all tiles take up together.
void EditCustomisationScreenViewModel::MeasureIcons() const {
  const int last = icons_->ChildCount() - 1;
  // The last tile's inset and height, with the first tile's inset again as the lower margin:
  // insets of 230 and 10 with cells 100 high make 340. Without tiles the height is 0.
  const float height = last < 0 ? 0 : icons_->InsetOf(last).y + icons_->CellSize().y + icons_->InsetOf(0).y;
  icons_height_->SetPreferred({-1, height});
}

void EditCustomisationScreenViewModel::ShowWorn() const {
  using enum CustomisationType;
  const EditCustomisationScreenModel& screen = *Model();
  const CustomisationType tab = screen.current_tab;
  // Sleeves and frames have previews of their own; every other tab shows the name plate. The
  // pictures below are set even while their preview is hidden.
  name_plate_->Object().SetActive(tab != CardSleeve && tab != WarlordFrame);
  name_plate_->SetModel(screen.name_plate);
  sleeve_preview_->SetActive(tab == CardSleeve);
  for (const Ref<DownloadedSprite>& sleeve : sleeves_) sleeve->SetAsset(screen.worn.card_sleeve, AssetType::CardSleeve);
  frame_preview_->SetActive(tab == WarlordFrame);
  warlord_->SetAsset(screen.warlord, AssetType::CharacterImage);
  warlord_frame_->SetAsset(screen.worn.warlord_frame, AssetType::WarlordFrame, /*hide_if_empty_or_null=*/true);
}

}  // namespace OrvikGames::Tamsic
