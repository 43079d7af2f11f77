/*
 * Turns the player's profile into the models of the wildcard screens, opens those screens, and
 * sends the spending of wildcards. The balances flow from each profile into
 * current_wildcard_data_, on which the collection, the choice of a card and the call to action are
 * built. The spend dialog follows the profile itself, because it needs the card as well. Spending
 * changes no balance here: it sends the request and waits for a profile that brings the new
 * numbers.
 */
#include "wildcard_service.h"

#include <algorithm>

#include "api/i_wildcard_api.h"
#include "api/records/items.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_dialog_service.h"

#include "wildcard_amounts.h"
#include "wildcard_id.h"
#include "wildcard_models.h"

namespace OrvikGames::Tamsic {
namespace {

// Each set lists its kinds in this order.
constexpr Rarity rarities[] = {Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary};

Shared<const Wildcards> WildcardsOf(const Shared<const PlayerProfile>& profile) {
  // Points into the profile and shares its ownership, so the whole profile lives as long as
  // somebody holds the balances.
  return {profile, &profile->wildcards};
}

// The same card as the profile has it.
Shared<CharacterModel> InProfile(const CharacterModel& card, const PlayerProfile& profile) {
  const Shared<const Character>* const own = profile.cards.Find(card.id);
  // A card that the profile does not have is copied as it was given. Either way the result is a
  // new model.
  return own ? std::make_shared<CharacterModel>(*own) : std::make_shared<CharacterModel>(card);
}

Shared<WildcardCollectionScreenSetModel> SetOf(Faction faction, const Wildcards& wildcards) {
  const auto set = std::make_shared<WildcardCollectionScreenSetModel>();
  set->faction = faction;
  for (const Rarity rarity : rarities) {
    const std::string id = WildcardId::Of(rarity, faction);
    const auto [current, max] = BalanceOf(wildcards, id);
    set->wildcard_list_items.push_back(
        std::make_shared<WildcardListItemModel>(WildcardListItemModel{rarity, id, current, max}));
  }
  return set;
}

Shared<WildcardCollectionScreenModel> CollectionOf(const Shared<const Wildcards>& wildcards) {
  const auto model = std::make_shared<WildcardCollectionScreenModel>();
  model->true_wildcard_set = SetOf(Faction::Invalid, *wildcards);
  // This counts through the values of the enum, so the factions from Vharn to Delvar must stay in
  // one unbroken run.
  for (int faction = static_cast<int>(Faction::Vharn); faction <= static_cast<int>(Faction::Delvar); ++faction) {
    model->faction_wildcard_sets.push_back(SetOf(static_cast<Faction>(faction), *wildcards));
  }
  return model;
}

// A precious kind of which no more can be won.
bool IsFull(const Wildcards::Entry& entry) {
  const auto& [id, balance] = entry;
  // The comparison needs the rarities to be declared in rising order. An epic kind at 5 of 5
  // counts, at 4 of 5 it does not.
  return WildcardId::RarityOf(id) >= Rarity::Epic && balance.current_amount >= balance.max_amount;
}

bool Fits(const CharacterModel& card, Rarity rarity, Faction faction) {
  // An event card is offered only if the player already has a copy of it.
  return card.rarity == rarity && (faction == Faction::Invalid || card.faction == faction) &&
         (!card.is_event_card || card.quantity > 0);
}

}  // namespace

// The comparison by content holds back a profile whose balances are the same as before, so the
// screens built on them are not redrawn for it.
void WildcardService::OnInitialise() {
  (game_state_repository_->LatestPlayerProfile() | Map(&WildcardsOf) | Distinct(EqualContent()))
      .Subscribe(current_wildcard_data_.AsObserver())
      .AddTo(subscriptions_);
  config_->Keep("/frontend", frontend_configuration_).AddTo(subscriptions_);
}

Observable<bool> WildcardService::GetWildcardCollectionCTAObservable() {
  return current_wildcard_data_ |
         Map([](const Shared<const Wildcards>& all) { return std::ranges::any_of(*all, IsFull); });
}

bool WildcardService::IsTrueWildcardType(const std::string& wildcard_id) const {
  return WildcardId::IsTrue(wildcard_id);
}

Rarity WildcardService::GetRarityForWildcardType(const std::string& wildcard_id) const {
  return WildcardId::RarityOf(wildcard_id);
}

Faction WildcardService::GetFactionForWildcardType(const std::string& wildcard_id) const {
  return WildcardId::FactionOf(wildcard_id);
}

Observable<Unit> WildcardService::SpendWildcards(const std::string& wildcard_id, int amount,
                                                 const std::string& character_id) {
  // Reads the balance anew at each call, which lets explain compare the time before the request
  // with the time after the error.
  const auto held = [=, this] { return BalanceOf(*current_wildcard_data_.Value(), wildcard_id).current_amount; };
  const auto refresh = [this](Unit) { return requests_->AwaitProfile(); };
  // An answer can be lost on its way although the wildcards are spent.
  const auto explain = [=, this, left = held() - amount](const std::exception_ptr& error) {
    // With 10 held and 4 to spend, left is 6. If the error arrives and the balance is already 6 or
    // lower, the wildcards have been spent, and it ends as a success.
    if (held() <= left) return Return(Unit());
    // Only a profile can tell that he still has them.
    const std::exception_ptr failure =
        PresentValue(requests_->IsProfileDue()).value()
            ? error
            : std::make_exception_ptr(RequestException("Wildcard spend failed. Please try again later", {}, error));
    // While a profile is still due the outcome is unknown, so the original error is passed on.
    // Otherwise the balance shows that nothing was spent, and the player is told so, with the
    // original error kept inside.
    errors_->ReportException(failure);
    return Fail<Unit>(failure);
  };
  const Observable<Unit> spending = wildcard_api_->SpendWildcards({wildcard_id, amount, character_id});
  // The profile is awaited within the turn, so success means that the new balances have come.
  // Connecting here starts the spending even if nobody subscribes, and those who subscribe later
  // still get its outcome without sending it again.
  return requests_->SendInTurn("wildcards", spending | FlatMap(refresh)) | Catch(explain) | PublishLast() |
         Connect(subscriptions_);
}

Observable<Shared<SpendWildcardModel>> WildcardService::GetWildcardSpendModel(const Shared<CharacterModel>& character,
                                                                              const std::string& wildcard_type,
                                                                              bool is_from_upgrade_screen) {
  // Runs again whenever the profile or one of the two states of the requests changes, so an open
  // dialog keeps up with a spend.
  const auto make = [=, this](const Shared<const PlayerProfile>& profile, bool is_spending, bool is_open) {
    const auto model = std::make_shared<SpendWildcardModel>();
    model->character = InProfile(*character, *profile);
    model->character_name = texts_->NameOf(*model->character);
    model->wildcard_type = wildcard_type;
    // Counted from the card in the profile, not the one passed in, which may be older. With 4
    // copies of the 10 needed and 8 wildcards held, it is 6.
    model->number_to_spend = WildcardsToSpend(*model->character, profile->wildcards, wildcard_type);
    model->current_card_total = model->character->Owned();
    model->next_upgrade_total = model->character->CardsNeededToUpgrade();
    model->is_from_upgrade_screen = is_from_upgrade_screen;
    // Off while a request is under way, so that a second press cannot spend the same wildcards
    // again.
    model->can_spend = model->number_to_spend > 0 && !is_spending;
    model->is_open = is_open;
    return model;
  };
  return CombineLatest(game_state_repository_->LatestPlayerProfile(), requests_->IsUnderWay(),
                       requests_->IsProfileDue(), make);
}

Observable<Shared<WildcardCollectionScreenModel>> WildcardService::GetWildcardCollectionScreenModel() {
  // This runs when the model is asked for, not when somebody subscribes to it. Once the
  // configuration has the flag, the stage is not reported again.
  if (!frontend_configuration_.opened_wildcard_collection) {
    ftue_->CompleteFtueStage("WildcardInventoryOpened", false);
  }
  return current_wildcard_data_ | Map(&CollectionOf);
}

Observable<Shared<WildcardChooseCardScreenModel>> WildcardService::GetWildcardChooseCardScreenModel(
    const std::string& wildcard_id) {
  // What he has searched for stays.
  ChangeFilter([](FilterDefinition& filter) { filter.sort_type = SortType::Wildcards; });
  // The id is taken apart once here, and not for each card.
  const auto fits = [rarity = WildcardId::RarityOf(wildcard_id), faction = WildcardId::FactionOf(wildcard_id)](
                        const CharacterModel& card) { return Fits(card, rarity, faction); };
  // One model is made per call and filled again for each change, so its handlers stay. A holder of
  // it sees the new contents too: it is no snapshot.
  const auto fill = [=, this, model = NewChooseCardModel(wildcard_id)](
                        const CharacterModels& cards, const Shared<FilterDefinition>& filter,
                        const Shared<const CardData>& data, const Shared<const Wildcards>& wildcards) {
    model->cards =
        filter->SortCharacters(filter->FilterCharacters(cards, data->traits, *texts_, fits), data->traits, *texts_);
    model->search_text = filter->keyword_search;
    model->filter_active = filter->DisplayFilterActive();
    // The whole balance, not what one card needs. At 0 the screen closes itself.
    model->number_to_spend = BalanceOf(*wildcards, wildcard_id).current_amount;
    return model;
  };
  // Nothing comes until all four sources have a value. Changes that follow each other within 15 ms
  // end in one update instead of several.
  return CombineLatest(collection_->Items(), *filter_, game_state_repository_->CardData(), current_wildcard_data_,
                       fill) |
         Debounce(15ms);
}

Shared<WildcardChooseCardScreenModel> WildcardService::NewChooseCardModel(const std::string& wildcard_id) {
  const auto model = std::make_shared<WildcardChooseCardScreenModel>();
  model->wildcard_id = wildcard_id;
  // Both handlers hold a plain pointer to the service, so it must outlive the models that it hands
  // out.
  model->on_sort_clicked = [this] {
    collection_->ShowCardFilterOptionsScreen(filter_, "wildcard_choose_card", /*is_wildcard_screen=*/true);
  };
  model->on_search_updated = [this](const std::string& text) {
    ChangeFilter([&](FilterDefinition& filter) { filter.keyword_search = text; });
  };
  return model;
}

template <class Change>
void WildcardService::ChangeFilter(Change change) {
  // The change goes into a copy, which is then published. Those who hold the old filter keep it
  // unchanged, and the new one makes the list of cards be built again.
  const auto filter = std::make_shared<FilterDefinition>(*filter_->Value());
  change(*filter);
  filter_->OnNext(filter);
}

void WildcardService::ShowWildcardCollectionScreen() {
  dialogs_->ShowDialog(ScreenOf(ContentSceneNames::wildcard_collection_screen, GetWildcardCollectionScreenModel()));
}

void WildcardService::ShowWildcardSpendSequence(const std::string& wildcard_id, const Shared<CharacterModel>& character,
                                                bool is_from_upgrade_screen) {
  // The card is only the starting point: the dialog shows it as the latest profile has it.
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::spend_wildcard_screen,
                                GetWildcardSpendModel(character, wildcard_id, is_from_upgrade_screen)));
}

}  // namespace OrvikGames::Tamsic
