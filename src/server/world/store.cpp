#include "server/world/store.h"

#include <algorithm>
#include <map>

#include "engine/random/random.h"
#include "engine/text/format.h"

#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

using CurrencyIds::coins;
using CurrencyIds::gems;

const DropOdds::Map plain_odds = DropOdds::Create(76, 20, 3.5, 0.5), rich_odds = DropOdds::Create(55, 32, 10, 3);

StoreItem Item(std::string id, std::string name, std::string description, Amounts price) {
  return {.id = id,
          .display_name = std::move(name),
          .description = std::move(description),
          .asset_id = id,
          .currency_price = std::move(price)};
}

// Cards drawn by chance from one faction or from all, and coins that grow with the rank.
StoreItem Pack(std::string id, std::string name, Amounts price, int cards, const DropOdds::Map& odds,
               Faction faction = Faction::Invalid) {
  const std::string source = faction == Faction::Invalid ? "any faction" : "the " + NameOf(faction);
  StoreItem pack = Item(std::move(id), name, Format("{0} cards of {1}.", cards, source), std::move(price));
  pack.short_description = Format("{0} cards", cards);
  pack.rarity = odds == rich_odds ? Rarity::Epic : Rarity::Common;
  pack.store_category = StoreCategoryId::Hidden;
  pack.awards.items = cards;
  for (const Rank& rank : Cards().ranks) {
    pack.awards.currency_ranges[coins].push_back({cards * (4 + rank.id), cards * (6 + rank.id)});
  }
  pack.store_content_strip_items = {{.reward_type = RewardType::CharacterTable,
                                     .asset_id = pack.id,
                                     .amount = cards,
                                     .rarity = pack.rarity,
                                     .gacha_pool_contents = {{name, pack.description, CardsOf(faction), odds}}}};
  return pack;
}

StoreItem Purse(std::string id, std::string name, const char* currency, int amount, int bonus, Amounts price) {
  StoreItem purse = Item(std::move(id), std::move(name), "Paid into your wallet at once.", std::move(price));
  purse.purchase_confirmation = StoreItem::PurchaseConfirmation::MiniPreview;
  purse.hide_pack_glow = true;
  purse.awards = {.bonus_count = bonus, .currency = {{currency, amount + bonus}}};
  if (bonus > 0) purse.badge_text = Format("{0}% more", 100 * bonus / amount);
  return purse;
}

// Exactly these things.
StoreItem Bundle(StoreItem item, StoreItem::LayoutType layout, const std::vector<Reward>& contents) {
  item.layout_type = layout;
  for (const Reward& reward : contents) {
    Rarity rarity = Rarity::Invalid;
    if (reward.type == RewardType::Currency) {
      item.awards.currency[reward.id] = reward.count;
    } else if (reward.type == RewardType::Character) {
      item.awards.items += reward.count;
      item.awards.items_guaranteed[reward.id] = reward.count;
      rarity = Card(reward.id).rarity;
    } else {
      item.rewards.push_back(reward);
    }
    item.rarity = std::max(item.rarity, rarity);
    if (reward.type != RewardType::Pack) {
      item.store_content_strip_items.push_back({reward.type, reward.id, reward.count, rarity});
    }
  }
  return item;
}

std::vector<StoreItem> Offers() {
  using enum StoreItem::LayoutType;
  StoreItem muster =
      Bundle(Item("OFFER_MUSTER", "The Grand Muster", "All that a young warlord needs.", {{gems, 150}}), Pack,
             {Copies(2, "Sunmane Lancer"), Coins(2000), PackOf(Faction::Aurelan), Wildcards(10, Rarity::Rare)});
  muster.badge_text = "Best value";
  muster.promotion_text = "Why this is a bargain";
  muster.promotion_description = "One by one, these would cost three times as much.";

  StoreItem queen =
      Bundle(Item("OFFER_QUEEN", "Queen of the Last Fire", "A legendary warlord of the Vharn.", {{gems, 400}}),
             Character, {Copies(1, "Ysgra Worldkindler")});
  queen.end_time_offset = day + 7 * hour;

  StoreItem regalia =
      Bundle(Item("OFFER_REGALIA", "Moonlit Regalia", "Dress your deck for the night.", {{coins, 3000}}), Customisation,
             {One(RewardType::CardSleeve, "SLEEVE_MOONLIT"), One(RewardType::Title, "TITLE_MOONSTRUCK")});

  StoreItem hoard = Bundle(Item("OFFER_HOARD", "The Thane's Hoard", "For those who have dug deep.", {{gems, 900}}),
                           Pack, {Copies(2, "Old Undermost"), Coins(12'000)});
  hoard.rank_unlock = 20;
  return {muster, queen, regalia, hoard};
}

StoreItemsResponse MakeStore() {
  StoreItemsResponse store = {.tabs = {{"featured", "Featured"}, {"packs", "Packs"}, {"treasury", "Treasury"}}};
  const auto shelve = [&](StoreCategory category, std::vector<StoreItem> items) {
    for (StoreItem& item : items) {
      item.store_category = category.id;
      category.pack_ids.push_back(item.id);
      store.store_items[item.id] = item;
    }
    store.categories.push_back(std::move(category));
  };
  using Id = StoreCategoryId;
  constexpr auto large = StoreCategoryDisplayType::Large, single = StoreCategoryDisplayType::Single;

  shelve({.id = Id::Offer, .title = "Offers", .display_type = large, .tab_id = "featured"}, Offers());
  shelve({.id = Id::Cards,
          .title = "Cards of the day",
          .display_type = single,
          .is_card_shop = true,
          .tab_id = "featured"},
         {});
  shelve({.id = Id::Event, .title = "For the campaigns", .display_type = large, .tab_id = "packs"},
         {Pack("PACK_SIEGE", "Siege Chest", {{gems, 120}}, 24, rich_odds),
          Bundle(Item(pass_unlock, "Champion's Pass", "Opens the second track of the battle pass.", {{gems, 300}}),
                 StoreItem::LayoutType::Pack, {One(RewardType::Battlepass, pass_unlock)})});

  std::vector<StoreItem> faction_packs;
  for (const FactionLore& lore : Factions()) {
    faction_packs.push_back(
        Pack(IdFor("PACK_", lore.faction), NameOf(lore.faction) + " Pack", {{gems, 60}}, 10, rich_odds, lore.faction));
    faction_packs.back().secondary_description = lore.motto;
  }
  shelve({.id = Id::Faction, .title = "Faction packs", .display_type = single, .tab_id = "packs"}, faction_packs);

  shelve({.id = Id::Coins, .title = "Coins", .display_type = single, .tab_id = "treasury"},
         {Purse("COINS_POUCH", "Pouch of Coins", coins, 500, 0, {{gems, 25}}),
          Purse("COINS_CHEST", "Chest of Coins", coins, 2000, 200, {{gems, 100}}),
          Purse("COINS_WAGON", "Wagon of Coins", coins, 8000, 2000, {{gems, 400}})});
  shelve({.id = Id::Gems, .title = "Gems", .display_type = single, .is_ad_placement = true, .tab_id = "treasury"},
         {Purse("GEMS_HANDFUL", "Handful of Gems", gems, 20, 0, {{coins, 1000}}),
          Purse("GEMS_CASKET", "Casket of Gems", gems, 100, 10, {{coins, 5000}})});

  // On no shelf.
  for (const StoreItem& pack : {Pack(recruit_pack, "Recruit's Pack", {{gems, 1}}, 3, plain_odds, Faction::Aurelan),
                                Pack(supply_pack, "Supply Pack", {{gems, 6}}, 5, plain_odds),
                                Pack(war_pack, "War Pack", {{gems, 18}}, 12, plain_odds),
                                Pack(royal_pack, "Royal Pack", {{gems, 48}}, 20, rich_odds),
                                Pack(PackIds::timed_free, "Free Pack", {}, 3, plain_odds),
                                Pack(PackIds::kill, "Trophy Pack", {{CurrencyIds::kills, 20}}, 8, rich_odds)}) {
    store.store_items[pack.id] = pack;
  }
  return store;
}

std::vector<CustomisationItem> MakeCosmetics() {
  constexpr int by_reward = -1;
  std::vector<CustomisationItem> items = {
      {"BORDER_IRON", "border", "Iron", 0},
      {"BORDER_SILVER", "border", "Silver", 10},
      {"BORDER_GOLD", "border", "Gold", 20},
      {"BORDER_LAUREL", "border", "Laurel", by_reward},
      {"TITLE_RECRUIT", "title", "Recruit", 0},
      {"TITLE_VETERAN", "title", "Veteran", 6},
      {"TITLE_STRATEGIST", "title", "Strategist", 12},
      {"TITLE_LEGEND", "title", "Living Legend", 25},
      {"TITLE_MOONSTRUCK", "title", "Moonstruck", by_reward},
      {"TITLE_CHAMPION", "title", "Champion", by_reward},
      {"SLEEVE_LINEN", "cardSleeve", "Linen", 0},
      {"SLEEVE_LEATHER", "cardSleeve", "Leather", 8},
      {"SLEEVE_MOONLIT", "cardSleeve", "Moonlit", by_reward},
      {"FRAME_OAK", "warlordFrame", "Oak", 0},
      {"FRAME_BRONZE", "warlordFrame", "Bronze", 11},
      {"FRAME_EMBER", "warlordFrame", "Ember", by_reward},
  };
  int rank = 0;
  for (const FactionLore& lore : Factions()) {
    items.push_back({IdFor("AVATAR_", lore.faction), "avatar", NameOf(lore.faction), rank});
    items.push_back({IdFor("BANNER_", lore.faction), "banner", Format("Banner of {0}", lore.home), 2 * rank++});
  }
  for (CustomisationItem& item : items) item.live_date = Instant::Parse("2025-01-01T00:00:00Z");
  return items;
}

}  // namespace

const StoreItemsResponse& Store() {
  static const StoreItemsResponse store = MakeStore();
  return store;
}

bool IsUnique(const StoreItem& item) {
  return item.store_category == StoreCategoryId::Offer || item.id == pass_unlock;
}

int WaitFor(std::string_view item_id) {
  static const Amounts waits = {{recruit_pack, 5},      {supply_pack, 15 * minute},      {war_pack, 3 * hour},
                                {royal_pack, 8 * hour}, {PackIds::timed_free, 4 * hour}, {PackIds::kill, 12 * hour}};
  return waits.ValueOr(item_id, 0);
}

std::vector<CardShopItem> CardShopOn(std::int64_t day_number) {
  struct Stall {
    Rarity rarity;
    int quantity;
    const char* currency;
    int price;
  };
  using enum Rarity;
  constexpr Stall stalls[] = {{Common, 10, coins, 100}, {Common, 20, coins, 200}, {Rare, 4, coins, 240},
                              {Rare, 8, gems, 24},      {Epic, 2, coins, 1200},   {Legendary, 1, gems, 200}};
  std::vector<std::string> stock = CardsOf(Faction::Invalid);
  Random(static_cast<std::uint64_t>(day_number)).Shuffle(stock);

  std::vector<CardShopItem> items;
  for (const Stall& stall : stalls) {
    const auto id = std::ranges::find(stock, stall.rarity, [](auto& id) { return Card(id).rarity; });
    items.push_back({*Cards().characters.Find(*id),
                     stall.quantity,
                     {{stall.currency, stall.price}},
                     static_cast<int>(items.size())});
    stock.erase(id);
  }
  return items;
}

const std::vector<CustomisationItem>& Cosmetics() {
  static const std::vector<CustomisationItem> cosmetics = MakeCosmetics();
  return cosmetics;
}

const AdConfigResponse& Advertisements() {
  static const AdConfigResponse config = {{
      {true,
       AdPlacementLocation::Store,
       "AD_GEMS",
       {Gems(5)},
       "Free",
       "A Patron's Gift",
       "Watch a video for a few gems."},
      {true,
       AdPlacementLocation::Objectives,
       "AD_PACK",
       {One(RewardType::Pack, supply_pack)},
       "Free",
       "Extra Supplies",
       "Watch a video for a pack."},
  }};
  return config;
}

std::vector<Reward> RewardsForCode(std::string_view code) {
  static const std::map<std::string_view, std::vector<Reward>> codes = {
      {"WELCOME", {Coins(1000), Gems(50)}},
      {"MUSTER", {One(RewardType::Pack, supply_pack)}},
      {"JOKER", {Wildcards(5, Rarity::Rare), Wildcards(1, Rarity::Epic)}}};
  const auto found = codes.find(code);
  return found == codes.end() ? std::vector<Reward>() : found->second;
}

}  // namespace OrvikGames::Tamsic::World
