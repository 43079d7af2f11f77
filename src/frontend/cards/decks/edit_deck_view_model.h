/*
 * Declares the view of the deck editor: one component that draws an EditDeckModel and offers the
 * scrolling and closing of IEditDeckScreen. ShowDeck gets the whole model; ShowCards, ShowChoices
 * and ShowButtons take the same type. ShowValues takes only the DeckModel, so what it draws cannot
 * depend on the state of the editing. The Ref members are the scene's parts that these methods
 * draw into.
 */
#pragma once

#include "engine/geometry/colour.h"
#include "engine/scene/component_type.h"

#include "deck_screen.h"
#include "deck_screen_models.h"
#include "i_deck_screens.h"

namespace OrvikGames::Tamsic {

// Declarations are enough here, as the class holds these types only through Ref.
class Button;
class CollectionItemListViewModel;
class CollectionItemViewModel;
class ConfigurableButton;
class DeckFilterViewModel;
class Image;
class InputField;
class ProgressBar;

// A deck that is being edited, above the cards that can be put into it.
class EditDeckViewModel final : public DeckScreen<EditDecksModel, IEditDeckScreen> {
 public:
  static void Describe(Fields<EditDeckViewModel>& fields);

  void ResetScroller() override;
  void ScrollToAddedBodyguard() override;
  void Finished() override;

 private:
  void OnStart() override;

  void ShowDeck(const EditDeckModel& deck) override;
  void ShowCards(const EditDeckModel& deck);
  void ShowChoices(const EditDeckModel& deck);
  void ShowValues(const DeckModel& deck);
  void ShowButtons(const EditDeckModel& deck);

  // The deck itself: one warlord, but a list for the bodyguards.
  Ref<CollectionItemViewModel> warlord_in_deck_;
  Ref<CollectionItemListViewModel> bodyguards_in_deck_;
  Ref<LocalisedText> ranged_attack_text_, psychic_attack_text_, melee_attack_text_, initiative_text_;
  Ref<SceneObject> deck_stats_, persistent_death_tooltip_;
  Ref<LocalisedText> points_remaining_text_;
  Ref<ProgressBar> points_remaining_bar_;
  Ref<Image> points_remaining_fill_;
  Colour too_many_points_colour_, regular_colour_;

  // The cards to choose from, apart from those already in the deck above.
  Ref<SceneObject> item_container_;
  Ref<SceneObject> warlord_section_, bodyguard_no_results_;
  Ref<CollectionItemListViewModel> warlords_list_, bodyguard_list_;
  Ref<DeckFilterViewModel> deck_filter_model_;
  Ref<InputField> search_input_;
  Ref<SceneObject> filter_on_image_;

  Ref<ConfigurableButton> deploy_button_;
  Ref<Button> confirm_button_, dismiss_button_, clear_defeated_button_, modifier_info_button_, sort_button_;
};

}  // namespace OrvikGames::Tamsic
