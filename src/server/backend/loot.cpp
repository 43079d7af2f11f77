/*
 * Takes payment, raises ranks, and hands out rewards and the contents of packs. A Loot changes the
 * player at once as things are added, and notes them in one list, which is either announced as an
 * event or returned in the answer. Add and Open call each other, since a reward can be a pack and
 * a pack can hold rewards. Experience takes a path of its own, through GainExperience and Rise.
 */
#include "loot.h"

#include <algorithm>

#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "contests.h"
#include "passes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Both kinds of rank event need the same cosmetics, but each in its own item type, built from id
// and type.
template <class Item>
std::vector<Item> CosmeticsFor(const Rank& rank) {
  std::vector<Item> cosmetics;
  for (const CustomisationItem& item : World::Cosmetics()) {
    if (item.rank_unlock == rank.id) cosmetics.push_back({item.id, item.type});
  }
  return cosmetics;
}

void Enter(Player& player, const Rank& rank, const Amounts& gifts) {
  player.profile.rank = rank.id;
  for (const auto& [currency, gift] : gifts) player.profile.wallet[currency] += gift;
}

void RiseTo(Player& player, const Rank& next) {
  // Points and slots in the event are what the new rank adds to this one, so it must be read
  // before Enter moves the player on.
  const Rank& present = World::Cards().ranks[player.profile.rank];
  RankUpEvent rise;
  rise.rank = next.id;
  rise.reward = {.deck_points = next.points - present.points,
                 .deck_slots = next.slots - present.slots,
                 .currency_awarded = {{CurrencyIds::coins, 100 * next.id}},
                 .unlocked_customisation = CosmeticsFor<CustomisationItemId>(next)};
  for (const std::string& id : World::CardsOf(Faction::Invalid)) {
    // These cards are only named as unlocked. The player gets no copy of them here; what Enter
    // hands over is the currency.
    const bool is_new = World::Card(id).tier == next.id && !player.cards.Contains(id);
    if (is_new) rise.reward.unlocked_characters.push_back(id);
  }
  Enter(player, next, rise.reward.currency_awarded);
  Announce(player, rise);
}

void RiseInHonour(Player& player, const Rank& next) {
  HonourRankUpEvent rise;
  rise.honour_rank = World::HonourRankAt(next.id);
  rise.rewards = {.awarded_currency = {{CurrencyIds::coins, 1000}, {CurrencyIds::gems, 20}},
                  .awarded_customisations = CosmeticsFor<AwardEventCustomisationItem>(next)};
  Enter(player, next, rise.rewards.awarded_currency);
  Announce(player, rise);
}

}  // namespace

void Pay(Player& player, const Amounts& price, std::string_view item_id, int count) {
  if (price.empty()) return;
  const auto& [currency, amount] = *price.begin();
  // Throws before anything is deducted, so a refused call leaves the balance as it was. Three
  // items at 50 need 150; a balance of exactly 150 is enough and ends at 0.
  int& balance = player.profile.wallet[currency];
  if (balance < amount * count) {
    throw Refusal{
        "insufficient_currency",
        Json::Object{
            {"itemId", item_id}, {"currencyType", currency}, {"balance", balance}, {"required", amount * count}}};
  }
  balance -= amount * count;
}

void GainExperience(Player& player, int amount) {
  PlayerProfileBase& profile = player.profile;
  profile.wallet[CurrencyIds::xp] += amount;
  XPAwardedEvent gain;
  gain.awarded_currency = {{CurrencyIds::xp, amount}};
  // Announced before Rise, so that the client finds the experience ahead of the ranks it led to.
  Announce(player, gain);
  Rise(player);
}

void Rise(Player& player) {
  PlayerProfileBase& profile = player.profile;
  // One rank at a time, so that experience enough for several brings the rewards and the event of
  // each. Experience is compared and not spent, so the thresholds are totals. The loop ends at the
  // last rank, where there is no next one.
  while (const Rank* const next = At(World::Cards().ranks, profile.rank + 1)) {
    if (next->xp > profile.wallet[CurrencyIds::xp]) break;
    // The first one of honour still makes decks larger, and tells that there are others.
    World::HonourRankAt(next->id) > 1 ? RiseInHonour(player, *next) : RiseTo(player, *next);
  }
}

// The same calls bring the same luck, so that a test can count on it.
Loot::Loot(Call& call)
    : call_(call), player_(call.Me()), random_(static_cast<std::uint64_t>(++call.state.last_number)) {}

Loot& Loot::Add(const Reward& reward) {
  if (reward.type == RewardType::Currency) {
    player_.profile.wallet[reward.id] += reward.count;
    list_.awarded_currency[reward.id] += reward.count;
  } else if (reward.type == RewardType::Character) {
    AddCards(reward.id, reward.count);
  } else if (reward.type == RewardType::Pack) {
    // Each pack is opened into this same list, so its contents appear together with the other
    // rewards.
    for (int i = 0; i < reward.count; ++i) Open(Found(World::Store().store_items.Find(reward.id), "item_not_found"));
  } else if (reward.type == RewardType::Wildcard) {
    const int limit = World::WildcardLimits().ValueOr(reward.id, 0);
    int& held = player_.profile.wildcards[reward.id].current_amount;
    // Whatever exceeds the limit is lost, though the list still names the full count: holding 8 of
    // at most 10, a reward of 5 leaves 10. An id without a limit counts as limited to 0.
    held = std::min(held + reward.count, limit);
    list_.awarded_wildcards.push_back({reward.id, reward.count, held, limit});
  } else if (reward.type == RewardType::Battlepass) {
    UnlockPassTracks(call_, reward.id);
  } else if (const CustomisationItem* const cosmetic = With(World::Cosmetics(), &CustomisationItem::id, reward.id)) {
    player_.Mark("owns", cosmetic->id);
    list_.awarded_customisations.push_back({cosmetic->id, cosmetic->type});
  }
  return *this;
}

Loot& Loot::Add(const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) Add(reward);
  return *this;
}

Loot& Loot::Open(const StoreItem& item) {
  for (const auto& [currency, amount] : item.awards.currency) Add({RewardType::Currency, currency, amount.value_or(0)});
  for (const auto& [currency, ranges] : item.awards.currency_ranges) {
    // Ranges go by rank, and the last one serves all higher ranks: with three ranges, rank 7 uses
    // index 2.
    const Range& range = ranges.at(std::min<std::size_t>(player_.profile.rank, ranges.size() - 1));
    if (const int amount = random_.Whole(range.min, range.max)) Add({RewardType::Currency, currency, amount});
  }
  for (const auto& [id, count] : item.awards.items_guaranteed) AddCards(id, count);
  for (const StoreContentStripItem& strip : item.store_content_strip_items) {
    if (!strip.gacha_pool_contents) continue;
    if (item.id == World::recruit_pack) {
      DrawForRecruit(*strip.gacha_pool_contents, strip.amount);
    } else {
      Draw(*strip.gacha_pool_contents, strip.amount);
      DrawForDedication(*strip.gacha_pool_contents);
    }
  }
  return Add(item.rewards);
}

AwardEventInventoryItem& Loot::AddCards(const std::string& id, int count) {
  OwnedCard& card = player_.cards[id];
  auto* listed = With(list_.awarded_items, &AwardEventInventoryItem::id, id);
  // The last value is what the player held before this loot. It is set when the card is first
  // listed, and further copies leave it alone.
  if (!listed) listed = &list_.awarded_items.emplace_back(AwardEventInventoryItem{id, 0, 0, card.quantity});
  // Must be read before the quantity grows, while the decks are begun only after the card counts
  // as owned.
  const bool is_new_warlord = card.quantity == 0 && World::Card(id).warlord;
  card.quantity += count;
  listed->quantity += count;
  if (is_new_warlord) BeginMissingDecks(call_);
  return *listed;
}

void Loot::Draw(const StoreGachaPoolContents& pool, int count, bool for_dedication) {
  OrderedMap<Rarity, std::vector<std::string>> within_reach;
  for (const std::string& id : pool.characters) {
    const Character& card = World::Card(id);
    // Cards above the player's rank are left out, so they can never be drawn, whatever the odds of
    // their rarity.
    if (card.tier <= player_.profile.rank) within_reach[card.rarity].push_back(id);
  }
  for (int i = 0; i < count; ++i) {
    // Where the rank allows no card of the rarity that is rolled, the next lower one stands in.
    Rarity rarity = Rarity::Common;
    double roll = 100 * random_.Fraction();
    // With odds of 70, 25 and 5, a roll of 80 passes the first, has 10 left at the second and -15
    // at the third, so the second is taken. If the second is out of reach, the first stays chosen.
    for (const auto& [candidate, chance] : pool.rarity_odds) {
      if (roll >= 0 && within_reach.Contains(candidate)) rarity = candidate;
      roll -= chance;
    }
    AddCards(random_.Pick(within_reach[rarity]), 1).dedication_quantity += for_dedication;
  }
}

// The tutorial moves on to upgrades with the first spare copy, so that must wait for the third pack.
void Loot::DrawForRecruit(const StoreGachaPoolContents& pool, int count) {
  if (player_.Counter(World::Counter::packs_opened) >= 2) {
    AddCards(pool.characters.front(), count);
    return;
  }
  for (const std::string& id : World::CardsOf(Faction::Invalid)) {
    // The count comes last in the condition, so it goes down only for cards that are really given,
    // each a different one.
    if (World::Card(id).rarity == Rarity::Common && !player_.cards.Contains(id) && count-- > 0) AddCards(id, 1);
  }
}

// From whatever holds cards of the faction to which the player's clan is dedicated, it brings one more of them.
void Loot::DrawForDedication(StoreGachaPoolContents pool) {
  if (!player_.membership) return;
  const std::string& dedication = call_.state.clans.Find(player_.membership->clan_id)->clan.display_info.dedication;
  // Taken by value, the pool can be thinned out without touching the store. If nothing of the
  // faction remains, no card is drawn and the list names no dedication.
  std::erase_if(pool.characters, [&](const std::string& id) {
    return dedication != World::IdFor("DEDICATION_", ParseOrDefault(World::Card(id).faction, Faction::Invalid));
  });
  if (pool.characters.empty()) return;
  Draw(pool, 1, /*for_dedication=*/true);
  list_.dedication = dedication;
}

void Loot::Announce() {
  if (list_ != AwardItemsEvent()) Server::Announce(player_, list_);
}

AwardItemsEvent Loot::Deliver(bool in_answer) {
  // Returned without being announced, since otherwise the client would show the same things twice.
  if (in_answer) return list_;
  Announce();
  return {};
}

}  // namespace OrvikGames::Tamsic::Server
