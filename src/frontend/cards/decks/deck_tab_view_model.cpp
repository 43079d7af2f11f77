/*
 * Shows one deck tab with its title and highlight, and reports a click on it unless it is already
 * selected.
 */
#include "deck_tab_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void DeckTabViewModel::Describe(Fields<DeckTabViewModel>& fields) {
  using View = DeckTabViewModel;
  fields("deckTitle", &View::deck_title_)("selectButton", &View::select_button_);
  fields("selectedBackground", &View::selected_background_);
}

void DeckTabViewModel::OnStart() {
  const auto select = [this] {
    // The model is fetched at the moment of the click, so one subscription serves whatever model
    // the tab has by then. The local pointer keeps that model alive while its callback runs.
    if (const Shared<DeckTabModel> tab = Model(); !tab->is_selected) tab->on_deck_tab_clicked();
  };
  select_button_->Clicked().Subscribe(select).AddTo(Lifetime());
}

void DeckTabViewModel::OnModelChanged() {
  deck_title_->SetUnlocalisedText(Model()->title);
  selected_background_->SetActive(Model()->is_selected);
}

}  // namespace OrvikGames::Tamsic
