#pragma once

#include <optional>

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/navigation/waitable_screen.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/mappings/scroll_targets.h"

#include "card_collection_models.h"

namespace OrvikGames::Tamsic {

class CollectionFilterButton;
class IConfigService;
class IWildcardService;

// All cards of the game, with those that the player has yet to find.
class CardCollectionScreenViewModel final : public ViewModelOf<CardCollectionScreenModel>, public IPlaceFinder {
 public:
  static void Describe(Fields<CardCollectionScreenViewModel>& fields);

  std::optional<float> TurnTo(const ScrollTargetDefinition& place) override;

 private:
  void OnInitialise() override;
  void OnStart() override;
  void OnResized() override;
  void OnModelChanged() override;

  void FollowSearch();
  void FollowScrolling();
  void FollowWildcards();
  void ShowCards();
  void ShowHeaders();
  void ShowFactions();
  void ScrollToTop();
  void UpdateScrollTarget();

  Need<IConfigService> config_{this};
  Need<IWildcardService> wildcards_{this};
  Ref<LocalisedText> warlords_header_, bodyguards_header_;
  Ref<CollectionItemListViewModel> warlords_list_, bodyguards_list_;
  // In the place of the lists when nothing at all is found, and of one of them.
  Ref<SceneObject> lists_, no_results_, warlord_no_results_, bodyguard_no_results_;
  Ref<InputField> search_input_;
  Ref<Button> sort_button_;
  // Shown while the filter hides cards.
  Ref<SceneObject> filter_on_mark_;
  Shared<const IdToTextMapping> faction_mapping_;
  std::vector<Ref<CollectionFilterButton>> faction_buttons_;

  Ref<BaseScrollRect> scroller_;
  Ref<Button> scroll_to_top_button_;
  // How far the player has to scroll until it is offered.
  float button_visibility_height_ = 0;
  Ref<WaitableScreen> waitable_screen_;
  // Lies on the first card that can be upgraded.
  Ref<ScrollTarget> scroll_target_;
  Shared<const ScrollTargetDefinition> upgrade_scroll_target_definition_;
  bool is_upgrade_awaited_ = false;

  Ref<Button> wildcard_collection_button_;
  Ref<SceneObject> wildcard_collection_button_cta_;

  Shared<const FilterDefinition> shown_filter_;
  SubscriptionSlot layout_;
};

}  // namespace OrvikGames::Tamsic
