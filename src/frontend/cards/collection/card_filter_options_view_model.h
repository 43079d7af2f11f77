#pragma once

#include <string>
#include <vector>

#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/view_model.h"

#include "card_filter_options_model.h"
#include "card_filter_range.h"

namespace OrvikGames::Tamsic {

// The dialog in which the player chooses what a list of cards shows, and in which order.
class CardFilterOptionsViewModel final : public ViewModelOf<CardFilterOptionsModel> {
 public:
  static void Describe(Fields<CardFilterOptionsViewModel>& fields);

 private:
  // One of the sliders, and what it limits.
  struct Limit {
    Ref<CardFilterRange> CardFilterOptionsViewModel::*slider;
    ValueRange FilterDefinition::*range;
    int CardFilterMaxStats::*max;
  };
  static const Limit limits[];

  void OnStart() override;
  void OnModelChanged() override;
  void ShowTraits();
  void ShowSortOrder();
  void Publish(void (CardFilterOptionsViewModel::*change)(FilterDefinition& filter) const);
  void UpdateFilter(FilterDefinition& filter) const;
  void ResetFilter(FilterDefinition& filter) const;
  std::string SelectedTrait() const;

  Need<const TextTables> texts_{this};
  Ref<SceneObject> sort_panel_object_, rarity_drop_down_object_;
  // Their options stand in the order of the enums.
  Ref<DropDown> sort_type_dropdown_, rarity_dropdown_;
  Ref<DropDown> trait_dropdown_;
  Ref<Button> sort_order_button_, apply_button_, reset_button_;
  Ref<LocalisedText> sort_order_text_;
  Ref<CardFilterRange> points_slider_, wounds_slider_, melee_slider_, psychic_slider_, ranged_slider_;
  SortOrder selected_sort_order_ = SortOrder::Ascending;
};

}  // namespace OrvikGames::Tamsic
