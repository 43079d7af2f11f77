/*
 * Declares the service that answers questions about wildcards, spends them and builds the models
 * for the screens around them. What the player holds sits in a subject, so a subscriber gets the
 * present value first and every later one after it. The filter for choosing cards is a second
 * subject, held by a constant pointer: its content may change, but the subject itself stays the
 * same for as long as the service lives.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/cards/collection/filter_definition.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class CardTexts;
class GameStateRepository;
class ICollectionService;
class IConfigService;
class IDialogService;
class IErrorService;
class IFtueService;
class IWildcardApi;
struct WildcardCollectionScreenSetModel;

class WildcardService final : public IWildcardService, public IDisposable, public HasNeeds {
 public:
  Observable<Shared<const Wildcards>> CurrentWildcardData() const override { return current_wildcard_data_; }
  Observable<bool> GetWildcardCollectionCTAObservable() override;

  bool IsTrueWildcardType(const std::string& wildcard_id) const override;
  Rarity GetRarityForWildcardType(const std::string& wildcard_id) const override;
  Faction GetFactionForWildcardType(const std::string& wildcard_id) const override;

  Observable<Unit> SpendWildcards(const std::string& wildcard_id, int amount, const std::string& character_id) override;
  Observable<Shared<SpendWildcardModel>> GetWildcardSpendModel(const Shared<CharacterModel>& character,
                                                               const std::string& wildcard_type,
                                                               bool is_from_upgrade_screen) override;
  Observable<Shared<WildcardCollectionScreenModel>> GetWildcardCollectionScreenModel() override;
  Observable<Shared<WildcardChooseCardScreenModel>> GetWildcardChooseCardScreenModel(
      const std::string& wildcard_id) override;

  void ShowWildcardCollectionScreen() override;
  void ShowWildcardSpendSequence(const std::string& wildcard_id, const Shared<CharacterModel>& character,
                                 bool is_from_upgrade_screen) override;

  // Ends only what was added to subscriptions_. The subjects are not completed here, so their
  // subscribers hear nothing of it.
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  struct FrontendConfiguration {
    using ComparedByValue = void;

    // False until something sets it, so a configuration made from nothing counts as never opened.
    bool opened_wildcard_collection = false;

    static void Describe(Fields<FrontendConfiguration>& fields) {
      fields("openedWildcardCollection", &FrontendConfiguration::opened_wildcard_collection);
    }
  };

  void OnInitialise() override;
  Shared<WildcardChooseCardScreenModel> NewChooseCardModel(const std::string& wildcard_id);
  // Only declared here, so each caller must see the body. As it is private, those callers are the
  // class's own code.
  template <class Change>
  void ChangeFilter(Change change);

  // Each Need is handed this while the object is still being built. That works because HasNeeds is
  // a base class and so is complete before the first member.
  Need<const CardTexts> texts_{this};
  Need<ICollectionService> collection_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IFtueService> ftue_{this};
  Need<IWildcardApi> wildcard_api_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<PlayerRequests, DrawnProfile::Latest> requests_{this};

  // That of the cards to choose from.
  const Shared<FilterSubject> filter_ = std::make_shared<FilterSubject>(std::make_shared<FilterDefinition>());
  // Starts with an empty Wildcards object and not with null, so whoever subscribes early can read
  // it without a check.
  BehaviourSubject<Shared<const Wildcards>> current_wildcard_data_{std::make_shared<Wildcards>()};
  FrontendConfiguration frontend_configuration_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
