/*
 * Declares a tab that stands for one deck, the model it shows and the pool from which such tabs
 * come.
 */
#pragma once

#include <string>

#include "engine/lifetime/delegate.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;

struct DeckTabModel {
  std::string title;
  bool is_selected = false;
  // Called on a click while is_selected is false, so it need not deal with a tab that is already
  // chosen.
  Delegate<> on_deck_tab_clicked;
};

// Leads to one of several decks.
class DeckTabViewModel final : public ViewModelOf<DeckTabModel> {
 public:
  class Pool;

  static void Describe(Fields<DeckTabViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> deck_title_;
  Ref<Button> select_button_;
  Ref<SceneObject> selected_background_;
};

class DeckTabViewModel::Pool final : public CustomComponentMemoryPool<DeckTabViewModel> {};

}  // namespace OrvikGames::Tamsic
