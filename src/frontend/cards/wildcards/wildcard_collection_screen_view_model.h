/*
 * Declares the view of the whole wildcard collection, which joins rows of pooled set views with
 * one panel for the chosen kind. The model supplies the kinds and their balances, while the choice
 * belongs to the view and starts empty whenever it is enabled.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/pools/pooled_rows.h"

#include "wildcard_collection_views.h"

namespace OrvikGames::Tamsic {

class Graphic;
class IDialogService;
class IWildcardService;
class LocalisedText;
struct IdToColourMapping;

// All kinds of wildcards. A tap on one shows it large, with the way to spend it.
class WildcardCollectionScreenViewModel final : public ViewModelOf<WildcardCollectionScreenModel>, public FactionLabel {
 public:
  static void Describe(Fields<WildcardCollectionScreenViewModel>& fields);

 private:
  using Rows = PooledRows<WildcardCollectionScreenSetViewModel::Pool>;

  void OnStart() override;
  // It opens, or comes back from the choice of a card.
  void OnEnable() override { Select({}); }
  void OnModelChanged() override;

  std::vector<Shared<WildcardListItemModel>> AllKinds() const;
  void Select(std::string wildcard_id);
  void ShowSelected(const WildcardListItemModel& kind);
  void ChooseCard();

  Need<IDialogService> dialog_service_{this};
  Need<IWildcardService> wildcard_service_{this};
  Need<WildcardCollectionScreenSetViewModel::Pool> wildcard_collection_screen_set_pool_{this};

  Ref<SceneObject> true_wildcard_set_section_, faction_wildcard_set_section_;
  // Two separate groups of rows, one for each section, that draw on the same pool.
  Rows true_wildcard_set_, faction_wildcard_sets_;

  Ref<SceneObject> selected_wildcard_panel_;
  Ref<Button> dismiss_selected_wildcard_panel_button_, dismiss_selected_wildcard_panel_, selected_wildcard_use_button_;
  Ref<DownloadedSprite> selected_wildcard_icon_;
  Ref<CountupText> selected_wildcard_count_;
  Ref<LocalisedText> selected_wildcard_rarity_text_;
  Ref<Graphic> selected_wildcard_panel_back_;
  // May be null; the back of the panel then keeps its own colour.
  Shared<const IdToColourMapping> rarity_item_name_colour_mapping_;

  // Empty when nothing is chosen. It can also name a kind that has run out, so compare the balance
  // too before taking it as selected.
  std::string currently_selected_wildcard_id_;
};

}  // namespace OrvikGames::Tamsic
