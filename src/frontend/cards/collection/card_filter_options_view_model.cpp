/*
 * Fills the controls of a filter dialog from its model and turns them back into a filter when the
 * player applies or resets. Until then the choices live in the controls and in
 * selected_sort_order_ alone, so closing the dialog in another way changes nothing. Both buttons
 * go through Publish, which copies the current filter, lets UpdateFilter or ResetFilter change the
 * copy, and hands it to the subject in the model.
 */
#include "card_filter_options_view_model.h"

#include <algorithm>

#include "engine/localisation/text_tables.h"
#include "engine/text/alphabet.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

using Self = CardFilterOptionsViewModel;

// Each row ties a slider to the range it edits and to the maximum it runs to. OnModelChanged and
// UpdateFilter walk the same rows, so a slider is written back to the range that filled it; a new
// limit needs only a row here and its slider.
const Self::Limit Self::limits[] = {
    {&Self::points_slider_, &FilterDefinition::points, &CardFilterMaxStats::points},
    {&Self::wounds_slider_, &FilterDefinition::wounds, &CardFilterMaxStats::wounds},
    {&Self::melee_slider_, &FilterDefinition::melee, &CardFilterMaxStats::melee},
    {&Self::psychic_slider_, &FilterDefinition::psychic, &CardFilterMaxStats::psychic},
    {&Self::ranged_slider_, &FilterDefinition::ranged, &CardFilterMaxStats::ranged},
};

void CardFilterOptionsViewModel::Describe(Fields<Self>& fields) {
  fields("sortPanelObject", &Self::sort_panel_object_)("sortTypeDropdown", &Self::sort_type_dropdown_);
  fields("sortOrderButton", &Self::sort_order_button_)("sortOrderText", &Self::sort_order_text_);
  fields("traitDropdown", &Self::trait_dropdown_)("rarityDropdown", &Self::rarity_dropdown_);
  fields("rarityDropDownObject", &Self::rarity_drop_down_object_);
  fields("pointsSlider", &Self::points_slider_)("woundsSlider", &Self::wounds_slider_);
  fields("meleeSlider", &Self::melee_slider_)("psychicSlider", &Self::psychic_slider_);
  fields("rangedSlider", &Self::ranged_slider_);
  fields("applyButton", &Self::apply_button_)("resetButton", &Self::reset_button_);
}

void CardFilterOptionsViewModel::OnStart() {
  // Changes only the dialog's own copy of the order and its label; the filter learns of it in
  // UpdateFilter.
  const auto turn = [this] {
    selected_sort_order_ = selected_sort_order_ == SortOrder::Ascending ? SortOrder::Descending : SortOrder::Ascending;
    ShowSortOrder();
  };
  sort_order_button_->Clicked().Subscribe(turn).AddTo(Lifetime());
  const auto apply = [this] {
    Publish(&Self::UpdateFilter);
    DialogContentRoot::Close(Object(), DialogResult::Ok);
  };
  apply_button_->Clicked().Subscribe(apply).AddTo(Lifetime());
  const auto reset = [this] {
    // The cleared filter is published although the dialog then ends with Abort, so that result
    // does not mean that the list stayed as it was.
    Publish(&Self::ResetFilter);
    DialogContentRoot::Close(Object(), DialogResult::Abort);
  };
  reset_button_->Clicked().Subscribe(reset).AddTo(Lifetime());
}

void CardFilterOptionsViewModel::OnModelChanged() {
  const FilterDefinition& selected = *Model()->selected;
  // Hidden controls are still filled below, because UpdateFilter reads them too and would
  // otherwise publish whatever they last held.
  sort_panel_object_->SetActive(!Model()->is_wildcard_screen);
  rarity_drop_down_object_->SetActive(!Model()->is_wildcard_screen);
  sort_type_dropdown_->SetIndex(static_cast<int>(selected.sort_type));
  rarity_dropdown_->SetIndex(static_cast<int>(selected.required_rarity));
  selected_sort_order_ = selected.sort_order;
  ShowSortOrder();
  ShowTraits();
  for (const auto& [slider, range, max] : limits) {
    (this->*slider)->SetRange(selected.*range, Model()->choices.max_stats.*max);
  }
}

void CardFilterOptionsViewModel::ShowSortOrder() {
  sort_order_text_->SetLocalisedText(selected_sort_order_ == SortOrder::Ascending ? "SORT_ASCENDING"
                                                                                  : "SORT_DESCENDING");
}

void CardFilterOptionsViewModel::ShowTraits() {
  auto groups = std::vector(Model()->choices.trait_options.begin(), Model()->choices.trait_options.end());
  // The titles are sorted by the rules of the current language; those with equal keys keep the
  // order of the map.
  std::ranges::stable_sort(
      groups, {}, [this](const auto& group) { return SortKey(group.GetValue(), texts_->CurrentLanguageCode()); });
  // The first entry stands for no trait, so the groups start at index 1. A required trait that is
  // not among the choices leaves the index at 0.
  std::vector<DropDown::Option> options = {{.text = {}, .key = "NONE"}};
  int index = 0;
  for (const auto& [id, title] : groups) {
    // The size before the entry is added is the index that it is about to get.
    if (id == Model()->selected->required_trait) index = static_cast<int>(options.size());
    options.push_back({.text = title});
  }
  trait_dropdown_->SetOptions(std::move(options));
  trait_dropdown_->SetIndex(index);
}

void CardFilterOptionsViewModel::Publish(void (Self::*change)(FilterDefinition& filter) const) {
  if (!Model()) return;
  const Shared<FilterSubject> subject = Model()->filter;
  // Starts from the latest value of the subject, not from the one that filled the dialog, so
  // fields without a control here keep their newest state. The change goes into a new object,
  // since others may still hold the old filter.
  const auto filter = std::make_shared<FilterDefinition>(subject->Value()->WithoutDeckConfig());
  (this->*change)(*filter);
  subject->OnNext(filter);
}

void CardFilterOptionsViewModel::UpdateFilter(FilterDefinition& filter) const {
  filter.sort_type = static_cast<SortType>(sort_type_dropdown_->Index());
  filter.sort_order = selected_sort_order_;
  filter.required_trait = SelectedTrait();
  filter.required_rarity = static_cast<Rarity>(rarity_dropdown_->Index());
  // A slider whose upper end is at its maximum gives unset_max, so an untouched one does not limit
  // the list.
  for (const auto& [slider, range, max] : limits) filter.*range = (this->*slider)->Range();
}

// What is not chosen here stays.
void CardFilterOptionsViewModel::ResetFilter(FilterDefinition& filter) const {
  // Fields not named here fall back to their defaults, the sorting included. The right side is
  // built in full before it replaces the filter that it reads from.
  filter = {.faction = filter.faction, .allegiance = filter.allegiance, .keyword_search = filter.keyword_search};
}

std::string CardFilterOptionsViewModel::SelectedTrait() const {
  if (trait_dropdown_->Index() == 0) return {};
  // The entries were sorted by title and no longer stand in the order of the map, so the index
  // cannot lead to the id; the title does.
  const std::string title = trait_dropdown_->TextOf(trait_dropdown_->Index());
  for (const auto& [id, group_title] : Model()->choices.trait_options) {
    if (group_title == title) return id;
  }
  return {};
}

}  // namespace OrvikGames::Tamsic
