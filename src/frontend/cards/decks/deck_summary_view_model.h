/*
 * Declares the view of the deck summary on top of the base that deck screens share. It overrides
 * the start, the display of one deck and the end; the scene objects it works on are held as
 * references and listed in Describe.
 */
#pragma once

#include "engine/scene/component_type.h"

#include "deck_screen.h"
#include "deck_screen_models.h"
#include "i_deck_screens.h"

namespace OrvikGames::Tamsic {

class Button;
class CollectionItemListViewModel;
class CollectionItemViewModel;
class ConfigurableButton;
class TraitText;

// The deck with which the player is about to fight.
class DeckSummaryViewModel final : public DeckScreen<DecksSummaryModel, IDeckSummaryScreen> {
 public:
  static void Describe(Fields<DeckSummaryViewModel>& fields);

  void Finished() override;

 private:
  void OnStart() override;
  void ShowDeck(const DeckSummaryModel& deck) override;
  void ShowWarlord(const DeckSummaryModel& deck);
  // Presses the edit button from code, so it does nothing while that button is hidden or not
  // interactable.
  void EditDeck();

  Ref<LocalisedText> warlord_name_;
  Ref<SceneObject> special_rule_title_;
  Ref<TraitText> special_rule_description_;
  Ref<CollectionItemViewModel> warlord_deploy_item_;
  Ref<CollectionItemListViewModel> bodyguards_deploy_list_;
  Ref<SceneObject> ftue_screen_;
  Ref<ConfigurableButton> deploy_button_, edit_deck_button_;
  Ref<Button> dismiss_button_, ftue_dismiss_button_, modifier_info_button_;
};

}  // namespace OrvikGames::Tamsic
