#pragma once

#include <string>

#include "api/records/player_profile.h"
#include "engine/reactive/observable.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

struct SpendWildcardModel;
struct WildcardChooseCardScreenModel;
struct WildcardCollectionScreenModel;

using Wildcards = OrderedMap<std::string, Wildcard>;

// Wildcards stand in for copies of a card. Their id is "EPIC" for any card of a rarity, or "EPIC_VHARN" for those of
// one faction. A kind that the profile does not name is 0 of 0.
class IWildcardService {
 public:
  virtual ~IWildcardService() = default;

  // Now, then at each change.
  virtual Observable<Shared<const Wildcards>> CurrentWildcardData() const = 0;
  // Whether one that is rare enough has reached its limit.
  virtual Observable<bool> GetWildcardCollectionCTAObservable() = 0;

  virtual bool IsTrueWildcardType(const std::string& wildcard_id) const = 0;
  virtual Rarity GetRarityForWildcardType(const std::string& wildcard_id) const = 0;
  virtual Faction GetFactionForWildcardType(const std::string& wildcard_id) const = 0;

  // Sent at once. Yields when a new profile tells of it, but after some seconds in any case. If it fails, the player
  // has been told why. Ends without a word if some are being spent already, or if it was open what had become of the
  // last.
  virtual Observable<Unit> SpendWildcards(const std::string& wildcard_id, int amount,
                                          const std::string& character_id) = 0;
  virtual Observable<Shared<SpendWildcardModel>> GetWildcardSpendModel(const Shared<CharacterModel>& character,
                                                                       const std::string& wildcard_type,
                                                                       bool is_from_upgrade_screen) = 0;
  virtual Observable<Shared<WildcardCollectionScreenModel>> GetWildcardCollectionScreenModel() = 0;
  virtual Observable<Shared<WildcardChooseCardScreenModel>> GetWildcardChooseCardScreenModel(
      const std::string& wildcard_id) = 0;

  virtual void ShowWildcardCollectionScreen() = 0;
  virtual void ShowWildcardSpendSequence(const std::string& wildcard_id, const Shared<CharacterModel>& character,
                                         bool is_from_upgrade_screen) = 0;
};

}  // namespace OrvikGames::Tamsic
