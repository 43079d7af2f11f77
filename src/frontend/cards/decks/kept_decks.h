#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/player_requests.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IFileIo;
struct PersistentStore;

// A deck of the player's own that the backend has still to get back, with the lent one that is saved in its place.
struct KeptDeck {
  std::string player_id;
  PlayerUpdateDecksRequest own, lent;

  static void Describe(Fields<KeptDeck>& fields);
};

// Keeps such decks in a file, so that they outlive a game that is killed meanwhile.
class KeptDecks final : public HasNeeds {
 public:
  // What the last run has left, once for each player who may have played on this device.
  Observable<std::vector<KeptDeck>> Load();
  // Yields when the deck is safe, or cannot be kept: a full device holds nobody up.
  Observable<Unit> Keep(KeptDeck deck);
  void Forget(std::string_view player_id, std::string_view deck_id);

 private:
  void OnInitialise() override;
  bool Remove(std::string_view player_id, std::string_view deck_id);

  Need<IFileIo> file_io_{this};
  Need<const PersistentStore> store_{this};

  std::filesystem::path file_;
  std::vector<KeptDeck> decks_;
};

}  // namespace OrvikGames::Tamsic
