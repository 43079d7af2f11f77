/*
 * Shows the cards that one kind of wildcards fits, with a search field and a sort button. What the
 * player types or clicks goes to the handlers in the model, and the result comes back as a new run
 * of OnModelChanged, which redraws the whole screen. The same run closes the screen once nothing
 * is left to spend.
 */
#include "wildcard_choose_card_screen_view_model.h"

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/scene/links.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "ui/dialogs/dialog_content_root.h"

#include "wildcard_id.h"

namespace OrvikGames::Tamsic {

void WildcardChooseCardScreenViewModel::Describe(Fields<WildcardChooseCardScreenViewModel>& fields) {
  using View = WildcardChooseCardScreenViewModel;
  fields("pageTitle", &View::page_title_)("localisedDescriptionText", &View::localised_description_text_);
  fields("cardsList", &View::cards_list_)("searchInput", &View::search_input_);
  fields("sortButton", &View::sort_button_)("filterOnMark", &View::filter_on_mark_)("noResults", &View::no_results_);
}

void WildcardChooseCardScreenViewModel::OnStart() {
  const auto search = [this](const std::string& text) { Model()->on_search_updated(text); };
  search_input_->Changed().Subscribe(search).AddTo(Lifetime());
  Forward(sort_button_->Clicked(), &WildcardChooseCardScreenModel::on_sort_clicked);
}

void WildcardChooseCardScreenViewModel::OnModelChanged() {
  const WildcardChooseCardScreenModel& model = *Model();
  page_title_->SetLocalisedText(WildcardId::ChooseCardHeaderKey(model.wildcard_id));
  localised_description_text_->SetLocalisedParams({{"number", model.number_to_spend}});
  search_input_->SetTextSilently(model.search_text);
  filter_on_mark_->SetActive(model.filter_active);
  no_results_->SetActive(model.cards.empty());
  cards_list_->SetModels(
      {.models = model.cards, .role = CollectionItemRole::WildcardChooseCard, .wildcard_id = model.wildcard_id});
  // The list jumps to the top only for another kind. A new search or balance for the same kind
  // leaves it where the player has scrolled to.
  if (std::exchange(last_wildcard_id_, model.wildcard_id) != model.wildcard_id) cards_list_->ScrollTo(0);
  // The number is the whole balance of the kind, so this ends the screen after the last one is
  // spent.
  if (model.number_to_spend > 0) return;
  audio_service_->TriggerEvent("ui_button_back");
  DialogContentRoot::Close(Object(), DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
