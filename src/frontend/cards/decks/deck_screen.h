/*
 * Shows one deck out of a model that may hold several, with tabs to change between them and a
 * notice if the deck may not fight. A new model runs through OnModelChanged, which shows the tabs,
 * lets the derived screen draw the deck and then shows the fault. A press on a tab goes through
 * SelectDeck, which writes the index into the model, tells the listeners and sets the model again,
 * so that the same path redraws the screen.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/reactive/subject.h"
#include "engine/scene/scene_object.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/card_texts.h"
#include "ui/dialogs/dialog_content_root.h"

#include "deck_tab_view_model.h"
#include "deck_verdict.h"

namespace OrvikGames::Tamsic {

// What the two dialogs about decks have in common: they show one deck of their model, and where there are several, a
// tab for each.
template <class DecksModel, class Interface>
class DeckScreen : public ViewModelOf<DecksModel>, public Interface {
 public:
  static void Describe(Fields<DeckScreen>& fields) {
    fields("deckTabLayoutGroup", &DeckScreen::deck_tab_layout_group_);
    fields("fault", &DeckScreen::fault_)("faultText", &DeckScreen::fault_text_);
  }

  // Tells of presses on tabs only; the index that a model arrives with is not sent.
  Observable<int> CurrentlySelectedDeckIndex() const final { return currently_selected_deck_index_; }

 protected:
  using Deck = typename decltype(DecksModel::decks)::value_type::element_type;

  void CloseOn(const Observable<Unit>& presses) {
    const auto close = [this] { DialogContentRoot::Close(this->Object(), DialogResult::Abort); };
    presses.Subscribe(close).AddTo(this->Lifetime());
  }

  // None before the first model.
  Shared<Deck> ShownDeck() const {
    const Shared<DecksModel> model = this->Model();
    // A model without decks gives null too, which keeps ShownIndex from clamping to an upper bound
    // of -1.
    return model && !model->decks.empty() ? model->decks[ShownIndex()] : nullptr;
  }

  Need<const CardTexts> card_texts_{this};

 private:
  virtual void ShowDeck(const Deck& deck) = 0;

  void OnModelChanged() final {
    const Shared<Deck> deck = ShownDeck();
    if (!deck) return;
    ShowTabs();
    ShowDeck(*deck);
    ShowFault(deck->verdict);
  }

  // Beside the button that rests because of it.
  void ShowFault(const DeckVerdict& verdict) {
    fault_->SetActive(!verdict.MayFight());
    if (verdict.MayFight()) return;
    const auto name = [this](const Shared<CharacterModel>& card) { return card ? card_texts_->NameOf(*card) : ""; };
    fault_text_->SetLocalisedText(
        verdict.fault, {{"Card", name(verdict.card)}, {"Rival", name(verdict.rival)}, {"Number", verdict.excess}});
  }

  int ShownIndex() const {
    // With two decks, index 5 shows deck 1. Needs a model with at least one deck, which ShownDeck
    // checks first.
    return std::clamp(this->Model()->current_deck_index, 0, static_cast<int>(this->Model()->decks.size()) - 1);
  }

  void ShowTabs() {
    std::vector<Shared<DeckTabModel>> tabs;
    for (const Shared<Deck>& deck : this->Model()->decks) {
      const int index = static_cast<int>(tabs.size());
      const auto select = [this, index] { SelectDeck(index); };
      tabs.push_back(std::make_shared<DeckTabModel>(DeckTabModel{deck->deck_name, index == ShownIndex(), select}));
    }
    // A lone deck needs no tab. The empty list is still passed on below, so that tabs of an
    // earlier model do not stay.
    if (tabs.size() == 1) tabs.clear();
    deck_tab_layout_group_->SetActive(!tabs.empty());
    tabs_.Show(*deck_tab_pool_, *deck_tab_layout_group_, tabs);
  }

  void SelectDeck(int index) {
    const Shared<DecksModel> model = this->Model();
    // Written before the listeners are told, so that those who read the model find the new tab.
    model->current_deck_index = index;
    currently_selected_deck_index_.OnNext(index);
    model->on_deck_tab_clicked();
    // Reads the model anew: if the callback has set another one, that is kept and not overwritten
    // with the old.
    this->SetModel(this->Model());
  }

  Need<DeckTabViewModel::Pool> deck_tab_pool_{this};
  Ref<SceneObject> fault_;
  Ref<LocalisedText> fault_text_;
  Ref<SceneObject> deck_tab_layout_group_;
  PooledRows<DeckTabViewModel::Pool> tabs_;
  Subject<int> currently_selected_deck_index_;
};

}  // namespace OrvikGames::Tamsic
