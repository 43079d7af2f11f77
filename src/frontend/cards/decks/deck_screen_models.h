#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "frontend/cards/collection/filter_definition.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/contracts/i_deck_service.h"

#include "deck_verdict.h"

namespace OrvikGames::Tamsic {

// One tab of the deck that the player is about to fight with.
struct DeckSummaryModel {
  std::string deck_name;
  Shared<CharacterModel> warlord;  // null if there is none
  CharacterModels bodyguards;
  // All slots, with that of the warlord; those that are not locked.
  int deck_size_limit = 0, max_deck_slots = 0;
  std::vector<std::string> boosted_keywords;
  DeckVerdict verdict = {};
  bool can_deploy = false, hide_slot_unlock_ranks = false, can_edit = true;
};

struct DecksSummaryModel {
  std::vector<Shared<DeckSummaryModel>> decks;
  bool show_ftue = false, has_modifiers = false;
  int current_deck_index = 0;
  Delegate<> on_deploy_clicked, on_edit_deck_clicked, on_dismiss_clicked, on_deck_tab_clicked;
  Delegate<> on_ftue_dismiss_clicked, on_modifiers_clicked;
};

// One tab of the deck that is being edited, and what could be put into it.
struct EditDeckModel {
  std::string deck_name;
  Shared<CharacterModel> warlord;
  CharacterModels bodyguards;
  Shared<DeckModel> deck;
  CharacterModels warlord_collection, bodyguard_collection;
  int empty_slots = 0;
  DeckVerdict verdict;
  bool can_deploy = false, show_confirm = false, show_clear_defeated = false, filter_active = false;
  int deck_size_limit = 0;
};

struct EditDecksModel {
  std::vector<Shared<EditDeckModel>> decks;
  std::vector<std::string> boosted_keywords;
  int max_deck_points = 0, locked_slots = 0;
  bool hide_slot_unlock_ranks = false, show_deck_filter_options = false, has_modifiers = false;
  int current_deck_index = 0;
  DeckFilter deck_filter = DeckFilter::FactionOnly;
  Delegate<> on_deploy_clicked, on_dismiss_clicked, on_deck_tab_clicked, on_sort_clicked, on_clear_defeated;
  Delegate<> on_modifiers_clicked;
  Delegate<const std::string&> on_search_updated;
};

}  // namespace OrvikGames::Tamsic
