/*
 * Builds what the store sells and gives away: packs, bundles, purses, videos, cosmetics, the daily
 * card shop and the rewards of codes. A Shopkeeper speaks one language. Its small methods each
 * make an item, and FillStore() puts these on shelves, where they get their final category. The
 * public functions build the English and the German lists together on their first call, and then
 * hand out references to them. Waits, returns and uniqueness are looked up by id or category, so
 * an id has to be the same wherever it appears. No player's state is kept here.
 */
#include "server/world/store.h"

#include <algorithm>
#include <map>

#include "engine/random/random.h"
#include "engine/text/format.h"

#include "german.h"
#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

using CurrencyIds::coins;
using CurrencyIds::gems;

// The four numbers of each set add up to 100. Pack() compares its odds with rich_odds to choose a
// rarity, so both maps must be ready before the first store is built; building it on the first
// call, not at startup, sees to that.
const DropOdds::Map plain_odds = DropOdds::Create(76, 20, 3.5, 0.5), rich_odds = DropOdds::Create(55, 32, 10, 3);

// Comes back after each of its ends.
constexpr char flash_offer[] = "OFFER_CRATE";

// Fills the store and the videos, with all texts in one language.
class Shopkeeper {
 public:
  // Speech takes "de" for German and anything else for English, so an unknown code still gives a
  // complete store.
  explicit Shopkeeper(std::string_view language) : say_(language) {}

  StoreItemsResponse FillStore() const;
  AdConfigResponse Advertise() const;

 private:
  // The id serves twice, as the item's own and as that of its picture, which is why it is copied
  // and not moved like the other texts: a move into the first field could leave the second empty.
  // The category and the layout are for the callers to set.
  static StoreItem Item(std::string id, std::string name, std::string description, Amounts price) {
    return {.id = id,
            .display_name = std::move(name),
            .description = std::move(description),
            .asset_id = id,
            .currency_price = std::move(price)};
  }

  // Cards drawn by chance from one faction or from all, and coins that grow with the rank.
  StoreItem Pack(std::string id, std::string name, Amounts price, int cards, const DropOdds::Map& odds,
                 Faction faction = Faction::Invalid) const;
  StoreItem Purse(std::string id, std::string name, const char* currency, int amount, int bonus, Amounts price) const;
  std::vector<StoreItem> Offers() const;
  StoreItem Muster() const;
  StoreItem Vanguard() const;
  std::vector<StoreItem> CampaignPacks() const;
  // For those who lack a warlord of a faction.
  StoreItem BroodChamber() const;
  StoreItem FactionPack(Faction faction) const;
  std::vector<StoreItem> FactionPacks() const;
  std::vector<StoreItem> Purses(const char* currency) const;
  // On no shelf.
  std::vector<StoreItem> HiddenPacks() const;

  // Fixed for the life of the object, so the texts of one store cannot mix languages.
  const Speech say_;
};

StoreItem Shopkeeper::Pack(std::string id, std::string name, Amounts price, int cards, const DropOdds::Map& odds,
                           Faction faction) const {
  // The text for all factions has no {1}, so the faction name that Format gets below goes unused
  // there.
  const std::string contents = faction == Faction::Invalid
                                   ? say_("{0} cards of any faction.", "{0} Karten aus allen Fraktionen.")
                                   : say_("{0} cards of the {1}.", "{0} Karten der {1}.");
  // The name is copied here, since the contents strip below needs it again. The id is moved, so
  // from here on pack.id has to be used in its place.
  StoreItem pack = Item(std::move(id), name, Format(contents, cards, NameOf(faction)), std::move(price));
  pack.short_description = Format(say_("{0} cards", "{0} Karten"), cards);
  // Compares the maps by value. A third set of odds would count as Common until it gets a case
  // here.
  pack.rarity = odds == rich_odds ? Rarity::Epic : Rarity::Common;
  // Holds for the packs that stand on no shelf. FillStore() overwrites it for the others.
  pack.store_category = StoreCategoryId::Hidden;
  pack.awards.items = cards;
  // Adds one range of coins for each rank, in the order of the ranks. A pack of 10 cards brings 90
  // to 110 coins at rank 5: 10 * (4 + 5) to 10 * (6 + 5).
  for (const Rank& rank : Cards().ranks) {
    pack.awards.currency_ranges[coins].push_back({cards * (4 + rank.id), cards * (6 + rank.id)});
  }
  // Describes the draw to the client: the possible cards and their odds. It copies the id, rarity
  // and description of the pack, so these must be set before. CardsOf() takes Invalid to mean all
  // factions, just as this method does.
  pack.store_content_strip_items = {{.reward_type = RewardType::CharacterTable,
                                     .asset_id = pack.id,
                                     .amount = cards,
                                     .rarity = pack.rarity,
                                     .gacha_pool_contents = {{name, pack.description, CardsOf(faction), odds}}}};
  return pack;
}

// The price buys the amount, and the bonus comes on top. Both are paid out together, so the chest
// of gems, 250 with a bonus of 50, pays 300.
StoreItem Shopkeeper::Purse(std::string id, std::string name, const char* currency, int amount, int bonus,
                            Amounts price) const {
  StoreItem purse = Item(std::move(id), std::move(name),
                         say_("Paid into your wallet at once.", "Kommt sofort in deinen Beutel."), std::move(price));
  purse.purchase_confirmation = StoreItem::PurchaseConfirmation::MiniPreview;
  purse.hide_pack_glow = true;
  purse.awards = {.bonus_count = bonus, .currency = {{currency, amount + bonus}}};
  // Whole-number division, rounded down: 100 * 50 / 250 gives "20% more". An amount of zero is
  // fine only without a bonus, since it is the divisor.
  if (bonus > 0) purse.badge_text = Format(say_("{0}% more", "{0} % mehr"), 100 * bonus / amount);
  return purse;
}

// Exactly these things.
StoreItem Bundle(StoreItem item, StoreItem::LayoutType layout, const std::vector<Reward>& contents) {
  item.layout_type = layout;
  for (const Reward& reward : contents) {
    Rarity rarity = Rarity::Invalid;
    // Sorts each reward into the field that fits its type. Currencies and guaranteed cards are
    // assigned by id and not added up, so contents should name each of them once.
    if (reward.type == RewardType::Currency) {
      item.awards.currency[reward.id] = reward.count;
    } else if (reward.type == RewardType::Character) {
      // The card counts twice over: in the total number of cards, and among those that are
      // certain. A bundle by itself has no others, so the two agree until a caller adds drawn
      // cards.
      item.awards.items += reward.count;
      item.awards.items_guaranteed[reward.id] = reward.count;
      rarity = Card(reward.id).rarity;
    } else {
      item.rewards.push_back(reward);
    }
    // The item ends up with the highest rarity of its cards, by the order of the enum. Rewards
    // that are not cards come in as Invalid.
    item.rarity = std::max(item.rarity, rarity);
    // A pack among the contents is handed over as a reward but gets no entry in the strip. The
    // Thane's Hoard thus shows its warlord and its coins there, and not its Delvar pack.
    if (reward.type != RewardType::Pack) {
      item.store_content_strip_items.push_back({reward.type, reward.id, reward.count, rarity});
    }
  }
  return item;
}

// With the cards of a whole pack.
StoreItem Shopkeeper::Muster() const {
  StoreItem muster =
      Bundle(Item("OFFER_MUSTER", say_("The Grand Muster", "Die große Musterung"),
                  say_("All that a young warlord needs.", "Alles, was ein junger Kriegsherr braucht."), {{gems, 150}}),
             StoreItem::LayoutType::Pack, {Copies(2, "Sunmane Lancer"), Coins(2000), Wildcards(10, Rarity::Rare)});
  // Made only to borrow from it. The offer takes over the number of cards and the entry that
  // describes the draw, but neither the price nor the coins of the pack.
  const StoreItem pack = FactionPack(Faction::Aurelan);
  // Two certain lancers and ten drawn cards make 12. Only the lancers are in items_guaranteed, so
  // the difference is what is left to chance.
  muster.awards.items += pack.awards.items;
  muster.store_content_strip_items.push_back(pack.store_content_strip_items.front());
  muster.badge_text = say_("Best value", "Bester Preis");
  muster.promotion_text = say_("Why this is a bargain", "Warum sich das lohnt");
  muster.promotion_description =
      say_("One by one, these would cost half as much again.", "Einzeln würde all das um die Hälfte mehr kosten.");
  // The coins in this offer are shown with the picture of the chest from the treasury, so the name
  // must match the id of that purse.
  muster.content_strip_asset_overrides = {{coins, "COINS_CHEST"}};
  return muster;
}

// The order of the returned list is that on the shelf. In this method the layout called Pack hides
// the method Pack(), so items with drawn cards are made in methods of their own, Vanguard() and
// Muster().
std::vector<StoreItem> Shopkeeper::Offers() const {
  using enum StoreItem::LayoutType;
  StoreItem queen =
      Bundle(Item("OFFER_QUEEN", say_("Queen of the Last Fire", "Königin des letzten Feuers"),
                  say_("A legendary warlord of the Vharn.", "Eine legendäre Kriegsherrin der Vharn."), {{gems, 400}}),
             Character, {Copies(1, "Ysgra Worldkindler")});
  // 31 hours, or 111,600 seconds. This has to stay below the seven days of ReturnsAfter(), or the
  // offer would never be away.
  queen.end_time_offset = day + 7 * hour;

  StoreItem crate =
      Bundle(Item(flash_offer, say_("Smuggler's Crate", "Schmugglerkiste"),
                  say_("Quick, before the watch comes round.", "Schnell, bevor die Wache kommt."), {{coins, 900}}),
             Pack, {Copies(4, "Mirage Weaver"), Gems(15)});
  // 480 seconds out of the 600 from one beginning to the next, so the crate is gone for two
  // minutes each time.
  crate.end_time_offset = 8 * minute;

  // Both ids are those of cosmetics that MakeCosmetics() gives a negative rank, so no rank unlocks
  // them.
  StoreItem regalia = Bundle(
      Item("OFFER_REGALIA", say_("Moonlit Regalia", "Mondscheinrobe"),
           say_("Dress your deck for the night.", "Kleide dein Deck für die Nacht ein."), {{coins, 3000}}),
      Customisation, {One(RewardType::CardSleeve, "SLEEVE_MOONLIT"), One(RewardType::Title, "TITLE_MOONSTRUCK")});

  StoreItem hoard =
      Bundle(Item("OFFER_HOARD", say_("The Thane's Hoard", "Der Hort des Thans"),
                  say_("For those who have dug deep.", "Für alle, die tief gegraben haben."), {{gems, 900}}),
             Pack, {Copies(2, "Old Undermost"), Coins(12'000), PackOf(Faction::Delvar)});
  hoard.purchase_confirmation = StoreItem::PurchaseConfirmation::MiniPreview;
  hoard.rank_unlock = 20;
  return {Vanguard(), Muster(), queen, crate, regalia, hoard};
}

// Some cards are certain, the others are not.
StoreItem Shopkeeper::Vanguard() const {
  // Kept in a variable because the id and the count are needed in three places below, which must
  // agree.
  const Reward herald = Copies(1, "Slag Drake");
  StoreItem vanguard =
      Pack(featured_offer, say_("Sails of Smoke", "Segel aus Rauch"), {{gems, 90}}, 10, rich_odds, Faction::Vharn);
  vanguard.campaign_asset_id = IdFor("CAMPAIGN_", Faction::Vharn);
  vanguard.additional_text = say_("For the campaign", "Zum Feldzug");
  vanguard.is_focused = true;
  // Ten drawn cards and the certain one make 11. Raising the total along with items_guaranteed
  // keeps the number of draws at ten.
  vanguard.awards.items += herald.count;
  vanguard.awards.items_guaranteed[herald.id] = herald.count;
  // Pack() has filled in coins for each rank. This offer brings cards alone, so they are taken out
  // again.
  vanguard.awards.currency_ranges = {};
  vanguard.store_content_strip_items.push_back({herald.type, herald.id, herald.count, Card(herald.id).rarity});
  return vanguard;
}

std::vector<StoreItem> Shopkeeper::CampaignPacks() const {
  StoreItem siege = Pack("PACK_SIEGE", say_("Siege Chest", "Belagerungstruhe"), {{gems, 120}}, 24, rich_odds);
  // Gems have a single range here, unlike the coins from Pack(), which have one for each rank and
  // stay as they are.
  siege.awards.currency_ranges[gems] = {{0, 30}};
  // The pass has the same id as an item and as its reward. IsUnique() knows it by that id, since
  // its shelf is not that of the offers.
  return {siege,
          Bundle(Item(pass_unlock, say_("Champion's Pass", "Pass der Champions"),
                      say_("Opens the second track of the battle pass.", "Öffnet die zweite Reihe des Kampfpasses."),
                      {{gems, 300}}),
                 StoreItem::LayoutType::Pack, {One(RewardType::Battlepass, pass_unlock), Wildcards(5, Rarity::Rare)})};
}

StoreItem Shopkeeper::BroodChamber() const {
  // Just the ids of this deck are used, so its level does not matter. It must have a warlord and
  // two bodyguards, since both places are read below. With the counts of 1, 5 and 5, the item
  // holds 11 certain cards.
  const DeckOverride deck = LentDeck(Faction::Hivrel, 2, 0);
  StoreItem brood = Bundle(Item(hive_starter, say_("Brood Chamber", "Brutkammer"),
                                say_("A warlord of the Hivrel, and enough of a swarm to begin with.",
                                     "Eine Kriegsherrin der Hivrel, und Schwarm genug für den Anfang."),
                                {{gems, 80}}),
                           StoreItem::LayoutType::Pack,
                           {{RewardType::Character, deck.warlord->id, 1},
                            {RewardType::Character, deck.bodyguard_deck[0].id, 5},
                            {RewardType::Character, deck.bodyguard_deck[1].id, 5},
                            Coins(500)});
  brood.short_description = say_("With a warlord", "Mit Kriegsherrin");
  return brood;
}

// Also the source of the draw in Muster(), so a change to the number of cards here changes that
// offer too.
StoreItem Shopkeeper::FactionPack(Faction faction) const {
  return Pack(IdFor("PACK_", faction), Format(say_("{0} Pack", "{0}-Packung"), NameOf(faction)), {{gems, 60}}, 10,
              rich_odds, faction);
}

std::vector<StoreItem> Shopkeeper::FactionPacks() const {
  std::vector<StoreItem> packs;
  for (const FactionLore& lore : Factions()) {
    packs.push_back(FactionPack(lore.faction));
    // The motto comes from two tables, the English one from the lore and the German one by
    // faction, so it does not depend on their order.
    packs.back().secondary_description = say_(lore.motto, InGerman(lore.faction).motto);
  }
  packs.push_back(BroodChamber());
  return packs;
}

std::vector<StoreItem> Shopkeeper::Purses(const char* currency) const {
  if (currency == gems) {
    return {Purse("GEMS_HANDFUL", say_("Handful of Gems", "Handvoll Edelsteine"), gems, 20, 0, {{coins, 1000}}),
            Purse("GEMS_CASKET", say_("Casket of Gems", "Schatulle Edelsteine"), gems, 100, 10, {{coins, 5000}}),
            Purse("GEMS_CHEST", say_("Chest of Gems", "Truhe Edelsteine"), gems, 250, 50, {{coins, 12'500}}),
            Purse("GEMS_WAGON", say_("Wagon of Gems", "Wagen Edelsteine"), gems, 800, 200, {{coins, 37'500}})};
  }
  StoreItem handful = Purse("COINS_HANDFUL", say_("Handful of Coins", "Handvoll Münzen"), coins, 100, 0, {{gems, 5}});
  // The smallest purchase goes through without a question, while Purse() asks for a small preview
  // on the others.
  handful.purchase_confirmation = StoreItem::PurchaseConfirmation::None;
  return {handful, Purse("COINS_POUCH", say_("Pouch of Coins", "Beutel Münzen"), coins, 500, 0, {{gems, 25}}),
          Purse("COINS_CHEST", say_("Chest of Coins", "Truhe Münzen"), coins, 2000, 200, {{gems, 100}}),
          Purse("COINS_WAGON", say_("Wagon of Coins", "Wagen Münzen"), coins, 8000, 2000, {{gems, 400}})};
}

std::vector<StoreItem> Shopkeeper::HiddenPacks() const {
  // The prices belong to the times in WaitFor(), and the two must change together. War and royal
  // packs cost six gems for each hour: 3 * 6 = 18 and 8 * 6 = 48.
  return {Pack(recruit_pack, say_("Recruit's Pack", "Rekrutenpackung"), {{gems, 1}}, 3, plain_odds, Faction::Aurelan),
          Pack(supply_pack, say_("Supply Pack", "Nachschubpackung"), {{gems, 6}}, 5, plain_odds),
          Pack(war_pack, say_("War Pack", "Kriegspackung"), {{gems, 18}}, 12, plain_odds),
          Pack(royal_pack, say_("Royal Pack", "Königspackung"), {{gems, 48}}, 20, rich_odds),
          Pack(PackIds::timed_free, say_("Free Pack", "Gratispackung"), {}, 3, plain_odds),
          Pack(PackIds::kill, say_("Skull Pack", "Schädelpackung"), {{CurrencyIds::kills, 20}}, 8, rich_odds)};
}

StoreItemsResponse Shopkeeper::FillStore() const {
  using Id = StoreCategoryId;
  constexpr auto large = StoreCategoryDisplayType::Large, single = StoreCategoryDisplayType::Single;
  // The categories below refer to these tabs by id, so a changed id has to be changed there as
  // well.
  StoreItemsResponse store = {.tabs = {{"featured", say_("Featured", "Angebote")},
                                       {"packs", say_("Packs", "Packungen")},
                                       {"treasury", say_("Treasury", "Schatzkammer")}}};
  // Puts the items into the store and their ids into the category, in the same order. The category
  // is moved away only after the loop, which still reads its id. Items are keyed by id, so a
  // second one with the same id would replace the first.
  const auto shelve = [&](StoreCategory category, std::vector<StoreItem> items) {
    for (StoreItem& item : items) {
      item.store_category = category.id;
      category.pack_ids.push_back(item.id);
      store.store_items[item.id] = item;
    }
    store.categories.push_back(std::move(category));
  };
  shelve({.id = Id::Offer, .title = say_("Offers", "Sonderangebote"), .display_type = large, .tab_id = "featured"},
         Offers());
  // Left empty because its cards change daily; CardShopOn() supplies them.
  shelve({.id = Id::Cards,
          .title = say_("Cards of the day", "Karten des Tages"),
          .display_type = single,
          .is_card_shop = true,
          .tab_id = "featured"},
         {});
  // The videos.
  shelve({.id = Id::Offer,
          .title = say_("Gifts", "Geschenke"),
          .display_type = single,
          .is_ad_placement = true,
          .tab_id = "featured"},
         {});
  shelve({.id = Id::Event,
          .title = say_("For the campaigns", "Für die Feldzüge"),
          .display_type = large,
          .tab_id = "packs"},
         CampaignPacks());
  shelve({.id = Id::Faction,
          .title = say_("Faction packs", "Packungen der Fraktionen"),
          .display_type = single,
          .tab_id = "packs"},
         FactionPacks());
  shelve({.id = Id::Coins, .title = say_("Coins", "Münzen"), .display_type = single, .tab_id = "treasury"},
         Purses(coins));
  shelve({.id = Id::Gems, .title = say_("Gems", "Edelsteine"), .display_type = single, .tab_id = "treasury"},
         Purses(gems));
  // These can be found by their id, for instance when a reward names one, but no category lists
  // them. They keep the Hidden that Pack() gave them.
  for (const StoreItem& pack : HiddenPacks()) store.store_items[pack.id] = pack;
  return store;
}

// The placement ids are also keys in WaitFor(). A new video without an entry there would have a
// wait of 0 seconds.
AdConfigResponse Shopkeeper::Advertise() const {
  using enum AdPlacementLocation;
  const std::string free = say_("Free", "Gratis");
  return {{
      {.enabled = true,
       .location = Store,
       .placement_id = "AD_GEMS",
       .rewards = {Gems(5)},
       .heading = free,
       .title = say_("A Patron's Gift", "Geschenk eines Gönners"),
       .description = say_("Watch a video for a few gems.", "Sieh dir ein Video an, für ein paar Edelsteine."),
       .promotion_text = free,
       .pack_asset_id = "GEMS_HANDFUL",
       .hide_pack_glow = true},
      {.enabled = true,
       .location = Store,
       .placement_id = "AD_SQUIRE",
       .rewards = {Copies(2, "Dawn Squire"), Coins(50)},
       .heading = free,
       .title = say_("Volunteers", "Freiwillige"),
       .description = say_("Watch a video, and they join you.", "Sieh dir ein Video an, und sie folgen dir.")},
      {.enabled = true,
       .location = Objectives,
       .placement_id = "AD_PACK",
       .rewards = {One(RewardType::Pack, supply_pack)},
       .heading = free,
       .title = say_("Extra Supplies", "Mehr Nachschub"),
       .description = say_("Watch a video for a pack.", "Sieh dir ein Video an, für eine Packung."),
       .pack_asset_id = supply_pack},
  }};
}

std::vector<CustomisationItem> MakeCosmetics(std::string_view language) {
  // Below any real rank, which marks what only a reward can bring.
  constexpr int by_reward = -1;
  const Speech say(language);
  std::vector<CustomisationItem> items = {
      {"BORDER_IRON", "border", say("Iron", "Eisen"), 0},
      {"BORDER_SILVER", "border", say("Silver", "Silber"), 10},
      {"BORDER_GOLD", "border", say("Gold", "Gold"), 20},
      {"BORDER_LAUREL", "border", say("Laurel", "Lorbeer"), by_reward},
      {"TITLE_RECRUIT", "title", say("Recruit", "Rekrut"), 0},
      {"TITLE_VETERAN", "title", say("Veteran", "Veteran"), 6},
      {"TITLE_STRATEGIST", "title", say("Strategist", "Stratege"), 12},
      {"TITLE_LEGEND", "title", say("Living Legend", "Lebende Legende"), 25},
      {"TITLE_MOONSTRUCK", "title", say("Moonstruck", "Mondsüchtig"), by_reward},
      {"TITLE_CHAMPION", "title", say("Champion", "Champion"), by_reward},
      {"SLEEVE_LINEN", "cardSleeve", say("Linen", "Leinen"), 0},
      {"SLEEVE_LEATHER", "cardSleeve", say("Leather", "Leder"), 8},
      {"SLEEVE_MOONLIT", "cardSleeve", say("Moonlit", "Mondschein"), by_reward},
      {"FRAME_OAK", "warlordFrame", say("Oak", "Eiche"), 0},
      {"FRAME_BRONZE", "warlordFrame", say("Bronze", "Bronze"), 11},
      {"FRAME_EMBER", "warlordFrame", say("Ember", "Glut"), by_reward},
  };
  // Counts the factions in the order of their table, beginning with 0.
  int rank = 0;
  for (const FactionLore& lore : Factions()) {
    items.push_back({IdFor("AVATAR_", lore.faction), "avatar", NameOf(lore.faction), rank});
    // The banner takes twice the rank of the avatar, and then the count goes up, so the avatar has
    // to be added first. The first faction gets 0 and 0, the second 1 and 2, the ninth 8 and 16.
    // English puts the faction's home into the text, German its name.
    items.push_back({IdFor("BANNER_", lore.faction), "banner",
                     Format(say("Banner of {0}", "Banner der {1}"), lore.home, NameOf(lore.faction)), 2 * rank++});
  }
  // Comes last, so that it also reaches the avatars and banners added by the loop.
  for (CustomisationItem& item : items) item.live_date = Instant::Parse("2025-01-01T00:00:00Z");
  return items;
}

}  // namespace

// Both languages are built on the first call, whichever is asked for, and the references stay
// valid from then on. If a card name in an offer is unknown, CardNamed throws through here, and
// the next call tries again.
const StoreItemsResponse& Store(std::string_view language) {
  static const StoreItemsResponse english = Shopkeeper("en").FillStore(), german = Shopkeeper("de").FillStore();
  return language == "de" ? german : english;
}

// Offers are known by their category, which shelve() sets, so ask this about items that come from
// Store(). The pass and the brood chamber stand on other shelves and are therefore named by id.
bool IsUnique(const StoreItem& item) {
  return item.store_category == StoreCategoryId::Offer || item.id == pass_unlock || item.id == hive_starter;
}

// Gives 600 seconds for the crate and 604,800 for the rest. It does not look at whether the item
// has an end, so callers must check that first.
int ReturnsAfter(const StoreItem& item) {
  return item.id == flash_offer ? 10 * minute : 7 * day;
}

// The ids of packs and of videos share this table and must not collide. The war pack takes 3 *
// 3600 = 10,800 seconds. Faction packs have no entry, and so no wait.
int WaitFor(std::string_view id) {
  static const Amounts waits = {{recruit_pack, 5},       {supply_pack, minute},         {war_pack, 3 * hour},
                                {royal_pack, 8 * hour},  {PackIds::timed_free, minute}, {PackIds::kill, 12 * hour},
                                {"AD_GEMS", 2 * minute}, {"AD_SQUIRE", 4 * hour},       {"AD_PACK", minute}};
  return waits.ValueOr(id, 0);
}

std::vector<CardShopItem> CardShopOn(std::int64_t day_number) {
  struct Stall {
    Rarity rarity;
    int quantity;
    const char* currency;
    int price;
  };
  using enum Rarity;
  // The larger stalls offer more, but no discount: common cards cost 10 coins each in both. Rare
  // ones cost 60 coins or 3 gems each.
  constexpr Stall stalls[] = {{Common, 10, coins, 100}, {Common, 20, coins, 200}, {Rare, 4, coins, 240},
                              {Rare, 8, gems, 24},      {Epic, 2, coins, 1200},   {Legendary, 1, gems, 200}};
  std::vector<std::string> stock = CardsOf(Faction::Invalid);
  // The day is the seed, so the same day gives the same cards on each call and nothing has to be
  // stored. A change to the list of cards can change what a day offers. A negative day wraps round
  // to a large seed, which is well defined.
  Random(static_cast<std::uint64_t>(day_number)).Shuffle(stock);

  std::vector<CardShopItem> items;
  for (const Stall& stall : stalls) {
    // Takes the first card of the rarity in the shuffled stock, which makes it a random one. The
    // result is used without a check, so the stock must hold at least two Common, two Rare, one
    // Epic and one Legendary card.
    const auto id = std::ranges::find(stock, stall.rarity, [](auto& id) { return Card(id).rarity; });
    // The last value is the place of the stall, 0 to 5, since the size is read before the item is
    // added.
    items.push_back({*Cards().characters.Find(*id),
                     stall.quantity,
                     {{stall.currency, stall.price}},
                     static_cast<int>(items.size())});
    // Keeps the two stalls of a rarity from offering the same card. It has to come after the item
    // is made, because erasing ends the use of the iterator.
    stock.erase(id);
  }
  return items;
}

// Works like Store(): two lists, built once, with English for any code but "de".
const std::vector<CustomisationItem>& Cosmetics(std::string_view language) {
  static const std::vector<CustomisationItem> english = MakeCosmetics("en"), german = MakeCosmetics("de");
  return language == "de" ? german : english;
}

const AdConfigResponse& Advertisements(std::string_view language) {
  static const AdConfigResponse english = Shopkeeper("en").Advertise(), german = Shopkeeper("de").Advertise();
  return language == "de" ? german : english;
}

// Codes are compared letter by letter, so the caller has to turn the input into capitals first.
// Nothing is remembered about who has used one; that is up to the caller too.
std::vector<Reward> RewardsForCode(std::string_view code) {
  // Built on the first call, since the rewards look up cards and wildcards by then. The border and
  // the title in the last entry are cosmetics that no rank unlocks, and their ids must match those
  // in MakeCosmetics().
  static const std::map<std::string_view, std::vector<Reward>> codes = {
      {"WELCOME", {Coins(1000), Gems(50)}},
      {"MUSTER", {One(RewardType::Pack, supply_pack)}},
      {"JOKER", {Wildcards(5, Rarity::Rare), Wildcards(1, Rarity::Epic)}},
      {"FEAST",
       {Coins(500), Gems(25), PackOf(Faction::Aurelan), Copies(1, "Slag Drake"), Wildcards(3, Rarity::Epic),
        One(RewardType::Border, "BORDER_LAUREL"), One(RewardType::Title, "TITLE_CHAMPION")}}};
  const auto found = codes.find(code);
  // Returns a copy, so the caller may change the list without touching the table.
  return found == codes.end() ? std::vector<Reward>() : found->second;
}

}  // namespace OrvikGames::Tamsic::World
