/*
 * Serves the calls by which players upgrade cards, spend wildcards, mark cards as seen and edit
 * decks. An owned card carries two running totals, quantity and spent, and their difference is
 * what the next upgrade can use: a wildcard raises the first, an upgrade the second. Both deck
 * calls pass the same check of deck id and tab before they touch the profile, and the one that
 * replaces a deck also updates what is saved for its warlord.
 */
#include <algorithm>

#include "api/records/items.h"
#include "api/records/player_requests.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "contests.h"
#include "decks.h"
#include "loot.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Valid tab indices run from 0 to 2, and SelectTab brings a deck to this size before anything
// reads its tabs.
constexpr int tabs_of_a_deck = 3;

const Character& CardWith(std::string_view id) {
  // Found yields the entry of the map, which itself points to the card, hence the second step.
  return *Found(World::Cards().characters.Find(id), "card_not_found");
}

ItemUpgradeResponse Upgrade(Call& call) {
  Player& me = call.Me();
  const Character& card = CardWith(call.ids[0]);
  OwnedCard& owned = Found(me.cards.Find(card.id), "card_not_owned");
  // The level is the index of the upgrade that leads to the next one: a card at level 2 pays for
  // upgrades[2].
  const CharacterUpgrade& upgrade = Found(At(card.upgrades, owned.level), "card_at_max_level");
  Require(owned.quantity - owned.spent >= upgrade.card_cost, "insufficient_cards");
  // Payment comes before the card is touched, so that a refusal here leaves its level and totals
  // as they were.
  Pay(me, {{CurrencyIds::coins, upgrade.coin_cost}}, card.id);
  owned.spent += upgrade.card_cost;
  ++owned.level;
  ++me.profile.value_trackers[World::Counter::cards_upgraded];

  const CardDataConstants& consts = World::Cards().consts;
  // Indexed by the numeric value of the rarity, so the order must follow the enum, and a new
  // rarity needs an entry here.
  const int xp_by_rarity[] = {0, consts.upgrade_common_xp, consts.upgrade_rare_xp, consts.upgrade_epic_xp,
                              consts.upgrade_legendary_xp};
  const int xp = xp_by_rarity[static_cast<int>(card.rarity)];
  GainExperience(me, xp);
  return {card.id,
          owned.quantity - owned.spent,
          owned.spent,
          owned.level,
          {{CurrencyIds::coins, -upgrade.coin_cost}, {CurrencyIds::xp, xp}}};
}

void SpendWildcards(Call& call, const SpendWildcardsRequest& request) {
  const Character& card = CardWith(request.character_id);
  const Faction faction = ParseOrDefault(card.faction, Faction::Invalid);
  Require(request.wildcard_id == World::WildcardFor(card.rarity) ||
              request.wildcard_id == World::WildcardFor(card.rarity, faction),
          "invalid_wildcard");
  int& held = call.Me().profile.wildcards[request.wildcard_id].current_amount;
  // A negative amount would pass both comparisons below, and then add wildcards and take cards
  // away.
  Require(request.amount > 0, "invalid_count");
  Require(request.amount <= held, "insufficient_wildcards");
  // They only fill up what the next level still needs, so that no call can be paid for twice.
  OwnedCard& owned = Found(call.Me().cards.Find(card.id), "card_not_owned");
  const CharacterUpgrade& next = Found(At(card.upgrades, owned.level), "card_at_max_level");
  // If the next level costs 50 and 42 are unspent, 8 are accepted. The same call again is refused,
  // as 50 + 8 is more than 50.
  Require(owned.quantity - owned.spent + request.amount <= next.card_cost, "invalid_count");
  held -= request.amount;
  owned.quantity += request.amount;
}

void SeeCards(Call& call, const CharactersSeenRequest& request) {
  for (const std::string& id : request.character_ids) {
    // Ids of cards the player doesn't own are passed over, without refusing the rest.
    if (OwnedCard* const card = call.Me().cards.Find(id)) card->seen = true;
  }
}

// What a deck is for gives its id.
template <class Request>
bool HasDeckId(const Request& request) {
  const std::string& id = request.deck_id;
  // A missing battle index becomes -1 in the id that is compared.
  if (!request.training_cage_id.empty())
    return id == CageDeckId(request.training_cage_id, request.training_cage_battle_index.value_or(-1));
  return id == DeckType::war || id == DeckType::friendly_pvp || World::IsEventId(id);
}

template <class Request>
ProfileDecks& SelectTab(Call& call, const Request& request) {
  const int tab = request.selected_tab;
  // This must come before the lookup below, which would create an entry for whatever id was sent.
  Require(request.deck_id == call.ids[0] && HasDeckId(request) && tab >= 0 && tab < tabs_of_a_deck, "invalid_deck");
  ProfileDecks& decks = call.Me().profile.decks[request.deck_id];
  decks.decks.resize(tabs_of_a_deck);
  decks.current_deck_tab = tab;
  return decks;
}

void UpdateDeckTab(Call& call, const PlayerUpdateSelectedDeckTabRequest& request) {
  SelectTab(call, request);
}

// Whether it is one that a battle of this contest lends the player.
bool IsLent(const Call& call, const std::string& contest_id, const Deck& deck) {
  // Deck ids of wars and friendly battles come here too. If no contest has that id, nothing is
  // lent.
  const std::optional<Contest> contest = ContestWith(call, contest_id);
  const auto is_it = [&](const auto& entry) {
    const DeckOverride& lent = entry.GetValue();
    // The bodyguards must match in number and order, not only as a set.
    return lent.warlord && lent.warlord->id == deck.warlord &&
           std::ranges::equal(lent.bodyguard_deck, deck.bodyguards, {}, &CardOverride::id);
  };
  return contest && contest->campaign.decks && contest->campaign.decks->player &&
         std::ranges::any_of(contest->campaign.decks->player->overrides, is_it);
}

// Each warlord keeps its bodyguards for when it is chosen again.
void Remember(Call& call, const std::string& deck_id, const std::vector<Deck>& tabs) {
  const Deck& first = tabs.front();
  if (first.warlord.empty() || IsLent(call, deck_id, first)) return;
  std::vector<Deck>& saved = call.Me().profile.saved_decks[deck_id];
  // What was saved for this warlord goes first, so that saving again replaces its tabs instead of
  // piling up copies.
  std::erase_if(saved, [&](const Deck& deck) { return deck.warlord == first.warlord; });
  saved.insert(saved.end(), tabs.begin(), tabs.end());
}

// A deck may be saved before it is fit to fight, and hold cards that events lend.
void UpdateDecks(Call& call, const PlayerUpdateDecksRequest& request) {
  Require(std::ssize(request.decks) <= tabs_of_a_deck, "invalid_deck");
  Require(request.warlord.empty() || CardWith(request.warlord).warlord, "invalid_deck");
  std::vector<Deck>& tabs = SelectTab(call, request).decks;
  // The first one of an event came with it, and was never saved.
  Remember(call, request.deck_id, tabs);
  // All tabs share the warlord. With two lists in the request, the third tab is left without
  // bodyguards.
  tabs.assign(tabs_of_a_deck, {.warlord = request.warlord});
  for (std::size_t tab = 0; tab < request.decks.size(); ++tab) {
    for (const std::string& id : request.decks[tab]) tabs[tab].bodyguards.push_back(CardWith(id).id);
  }
  // If the warlord has stayed the same, this replaces what the call above has just saved.
  Remember(call, request.deck_id, tabs);
}

}  // namespace

void AddCollectionRules(Routes& routes) {
  routes.Add("POST /items/v1/*/upgrade", &Upgrade);
  routes.Add("POST /wildcards/v1/spend", &SpendWildcards);
  routes.Add("POST /players/v2/me/characters-seen", &SeeCards);
  routes.Add("PUT /players/v4/me/decks/*", &UpdateDecks);
  routes.Add("PUT /players/v4/me/deck-tab/*", &UpdateDeckTab);
}

}  // namespace OrvikGames::Tamsic::Server
