#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "wildcard_models.h"

namespace OrvikGames::Tamsic {

class Button;
class CollectionItemListViewModel;
class IAudioService;
class InputField;
class LocalisedText;

// The cards that a kind of wildcards can be spent on. It closes when the player has none left.
class WildcardChooseCardScreenViewModel final : public ViewModelOf<WildcardChooseCardScreenModel> {
 public:
  static void Describe(Fields<WildcardChooseCardScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Need<IAudioService> audio_service_{this};
  Ref<LocalisedText> page_title_, localised_description_text_;
  Ref<CollectionItemListViewModel> cards_list_;
  Ref<InputField> search_input_;
  Ref<Button> sort_button_;
  Ref<SceneObject> filter_on_mark_, no_results_;
  std::string last_wildcard_id_;
};

}  // namespace OrvikGames::Tamsic
