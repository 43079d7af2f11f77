/*
 * Holds the kept decks in memory and writes the whole list to one file after each change.
 * OnInitialise has to run first, as it sets the path that the other methods use.
 */
#include "kept_decks.h"

#include "engine/reactive/reactive.h"
#include "foundation/files/i_file_io.h"
#include "game/settings/persistent_store.h"

namespace OrvikGames::Tamsic {

void KeptDeck::Describe(Fields<KeptDeck>& fields) {
  fields("playerId", &KeptDeck::player_id)("own", &KeptDeck::own)("lent", &KeptDeck::lent);
}

void KeptDecks::OnInitialise() {
  file_ = store_->internal_storage / "keptDecks";
}

Observable<std::vector<KeptDeck>> KeptDecks::Load() {
  const auto take = [this](const std::vector<KeptDeck>& decks) {
    // Put in front, so that a deck kept while the file was being read stays in the list.
    decks_.insert(decks_.begin(), decks.begin(), decks.end());
  };
  return file_io_->Load<std::vector<KeptDeck>>(file_) |
         Catch([](const std::exception_ptr&) { return Return(std::vector<KeptDeck>()); }) | Do(take);
}

Observable<Unit> KeptDecks::Keep(KeptDeck deck) {
  // Keeps one entry for each player and own deck: keeping the same pair twice leaves only the
  // later. It must precede the move, which empties the deck.
  Remove(deck.player_id, deck.own.deck_id);
  decks_.push_back(std::move(deck));
  return file_io_->Save(decks_, file_) | Catch([](const std::exception_ptr&) { return Return(Unit()); });
}

void KeptDecks::Forget(std::string_view player_id, std::string_view deck_id) {
  if (Remove(player_id, deck_id)) file_io_->Save(decks_, file_);
}

bool KeptDecks::Remove(std::string_view player_id, std::string_view deck_id) {
  const auto is_it = [&](const KeptDeck& deck) { return deck.player_id == player_id && deck.own.deck_id == deck_id; };
  return std::erase_if(decks_, is_it) > 0;
}

}  // namespace OrvikGames::Tamsic
