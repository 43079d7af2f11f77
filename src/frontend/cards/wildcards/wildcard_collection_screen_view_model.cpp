/*
 * Shows the kinds of wildcards in two sections, those for any faction and those by faction, and
 * one chosen kind large in a panel. The choice is an id kept in the view, not in the model. Select
 * changes it and runs OnModelChanged again, which looks the id up among the current kinds, writes
 * the handlers into their models, hands the sets to the rows and fills the panel. From the panel,
 * ChooseCard opens the screen with the cards that fit.
 */
#include "wildcard_collection_screen_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/ui/graphic.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "ui/controls/countup_text.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/mappings/id_mappings.h"

#include "wildcard_id.h"

namespace OrvikGames::Tamsic {

void WildcardCollectionScreenViewModel::Describe(Fields<WildcardCollectionScreenViewModel>& fields) {
  using View = WildcardCollectionScreenViewModel;
  fields.Inherit<FactionLabel>();
  fields("trueWildcardSetSection", &View::true_wildcard_set_section_);
  fields("factionWildcardSetSection", &View::faction_wildcard_set_section_);
  fields("selectedWildcardPanel", &View::selected_wildcard_panel_);
  fields("dismissSelectedWildcardPanelButton", &View::dismiss_selected_wildcard_panel_button_);
  fields("dismissSelectedWildcardPanel", &View::dismiss_selected_wildcard_panel_);
  fields("selectedWildcardUseButton", &View::selected_wildcard_use_button_);
  fields("selectedWildcardIcon", &View::selected_wildcard_icon_);
  fields("selectedWildcardCount", &View::selected_wildcard_count_);
  fields("selectedWildcardRarityText", &View::selected_wildcard_rarity_text_);
  fields("selectedWildcardPanelBack", &View::selected_wildcard_panel_back_);
  fields("rarityItemNameColourMapping", &View::rarity_item_name_colour_mapping_);
}

void WildcardCollectionScreenViewModel::OnStart() {
  // Both do the same: an empty id matches no kind, so the panel closes.
  for (const Ref<Button>& dismiss : {dismiss_selected_wildcard_panel_button_, dismiss_selected_wildcard_panel_}) {
    dismiss->Clicked().Subscribe([this] { Select({}); }).AddTo(Lifetime());
  }
  selected_wildcard_use_button_->Clicked().Subscribe([this] { ChooseCard(); }).AddTo(Lifetime());
}

void WildcardCollectionScreenViewModel::OnModelChanged() {
  const std::vector<Shared<WildcardListItemModel>> kinds = AllKinds();
  const auto is_selected = [this](const Shared<WildcardListItemModel>& kind) {
    // A kind that has run out does not count as selected, although its id is kept. The panel
    // therefore closes by itself when the last one is spent.
    return kind->wildcard_id == currently_selected_wildcard_id_ && kind->current_amount > 0;
  };
  const auto selected = std::ranges::find_if(kinds, is_selected);
  const bool has_selected = selected != kinds.end();
  // The models come from the service without a handler, so this is done for every new model. It
  // has to come before the rows are shown, as the items read play_shiny when they are drawn.
  for (const Shared<WildcardListItemModel>& kind : kinds) {
    // The items shine only while no kind is shown large.
    kind->play_shiny = !has_selected;
    kind->on_selected = [view = Ref(*this), id = kind->wildcard_id] { view->Select(id); };
  }
  true_wildcard_set_.Show(*wildcard_collection_screen_set_pool_, *true_wildcard_set_section_,
                          std::vector{Model()->true_wildcard_set});
  faction_wildcard_sets_.Show(*wildcard_collection_screen_set_pool_, *faction_wildcard_set_section_,
                              Model()->faction_wildcard_sets);
  selected_wildcard_panel_->SetActive(has_selected);
  if (has_selected) ShowSelected(**selected);
}

std::vector<Shared<WildcardListItemModel>> WildcardCollectionScreenViewModel::AllKinds() const {
  // This copies the list but not the items, so adding to it leaves the model's own list alone,
  // while a change to an item reaches the rows.
  std::vector<Shared<WildcardListItemModel>> kinds = Model()->true_wildcard_set->wildcard_list_items;
  for (const Shared<WildcardCollectionScreenSetModel>& set : Model()->faction_wildcard_sets) {
    kinds.insert(kinds.end(), set->wildcard_list_items.begin(), set->wildcard_list_items.end());
  }
  return kinds;
}

void WildcardCollectionScreenViewModel::Select(std::string wildcard_id) {
  currently_selected_wildcard_id_ = std::move(wildcard_id);
  // OnEnable can call this before there is a model. Then the choice is only noted, and the first
  // model draws it.
  if (Model()) OnModelChanged();
}

void WildcardCollectionScreenViewModel::ShowSelected(const WildcardListItemModel& kind) {
  ShowFaction(WildcardId::FactionOf(kind.wildcard_id));
  selected_wildcard_icon_->SetAsset(kind.wildcard_id, AssetType::WildcardHero);
  selected_wildcard_count_->SetProgress(kind.current_amount, kind.max_amount);
  // A rarity without a key gives an empty one.
  selected_wildcard_rarity_text_->SetLocalisedText(ConvertIdToLocalisationKey::Rarity().ValueOr(kind.rarity, ""));
  // Without the mapping the back keeps its colour. It comes last, so that everything else is
  // already filled in.
  if (!rarity_item_name_colour_mapping_) return;
  const Colour colour = rarity_item_name_colour_mapping_->GetColourForId(NameOf(kind.rarity));
  // Only the colour follows the rarity; how far the back lets things through stays as it was.
  selected_wildcard_panel_back_->SetColour(colour.WithAlpha(selected_wildcard_panel_back_->GetColour().alpha));
}

void WildcardCollectionScreenViewModel::ChooseCard() {
  // The kind is fixed when the screen opens. On the way back OnEnable clears the choice.
  dialog_service_->ShowDialog(
      ScreenOf(ContentSceneNames::wildcard_choose_card_screen,
               wildcard_service_->GetWildcardChooseCardScreenModel(currently_selected_wildcard_id_)));
}

}  // namespace OrvikGames::Tamsic
