#pragma once

#include <string>

#include "frontend/cards/collection/filter_definition.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

struct CardCollectionScreenModel;
struct CardsOwnedModel;

// The player's cards. Its call to action is the number of those that can be upgraded.
class ICollectionService : public ITabCTAProvider {
 public:
  // Every card that can be collected: now, then whenever the profile has changed. The models are shared: nobody changes
  // them.
  virtual Observable<CharacterModels> Items() const = 0;
  // This one of them, likewise.
  virtual Observable<Shared<CharacterModel>> GetCharacterModelObservable(const std::string& character_id) const = 0;

  // That of the collection screen.
  virtual const Shared<FilterSubject>& Filter() const = 0;
  virtual void SetFilter(Shared<FilterDefinition> filter) = 0;

  virtual Observable<Shared<CardCollectionScreenModel>> CreateCollectionScreenModel() = 0;
  virtual Observable<Shared<CardsOwnedModel>> CreateCardsOwnedModel() = 0;

  // Lets the player change a filter. The location is for telemetry.
  virtual void ShowCardFilterOptionsScreen(const Shared<FilterSubject>& filter, const std::string& source_location,
                                           bool is_wildcard_screen) = 0;
};

}  // namespace OrvikGames::Tamsic
