#include "edit_customisation_screen_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/social/profile/name_plate_view_model.h"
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
  fields("namePlate", &View::name_plate_)("tabs", &View::tabs_container_)("icons", &View::icons_);
}

void EditCustomisationScreenViewModel::OnModelChanged() {
  const EditCustomisationScreenModel& screen = *Model();
  if (name_plate_) plates_.Set(ViewModel::Bind(*name_plate_, screen.name_plate));
  if (tabs_container_) tabs_.Show(*tab_pool_, *tabs_container_, screen.tabs);
  if (!icons_) return;
  items_.Show(*icons_, screen.items);
  if (std::exchange(shown_tab_, screen.current_tab) != screen.current_tab) icons_->ScrollTo(0);
}

}  // namespace OrvikGames::Tamsic
