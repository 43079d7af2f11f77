/*
 * Serves a player's store, card shop, advertisements, codes and timed packs. What is on offer
 * comes from World; the handlers lay over it what the player has bought, seen, marked or still has
 * to wait for. Those that sell something check the request first with Require() and Found(), then
 * take the price with Pay(), and hand out the goods through Loot. Repeats are held back by three
 * records of the player: items_bought, the marks and comes_back_at. AddStoreRules() ties the
 * handlers to their paths, whose stars arrive in call.ids from left to right.
 */
#include <algorithm>
#include <cmath>

#include "api/records/items.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "engine/text/split.h"
#include "foundation/types/constants.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "loot.h"
#include "passes.h"
#include "profile.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using std::chrono::seconds;

// Only unique items can sell out. All but the pass unlock do so for good once items_bought has an
// entry for them, which Buy() makes.
bool IsSoldOut(const Call& call, const StoreItem& item) {
  if (!World::IsUnique(item)) return false;
  if (item.id != World::pass_unlock) return call.Me().profile.items_bought.Contains(item.id);
  // Each season has a pass of its own to unlock.
  const LiveEvent* const pass = RunningPass(call);
  // The unlock counts as sold when the running pass has an unlocked track in the player's save,
  // and also when no pass is running, as there would be nothing to unlock.
  const auto save = pass ? call.Me().live_events.ValueOr(pass->id, {}).battlepass : std::nullopt;
  return !pass || (save && !save->tracks_unlocked_offsets.empty());
}

// What comes again and again first came when the world was founded. If it had to end early, it is gone for a minute.
int TimeLeftFor(const Call& call, const StoreItem& item) {
  // The remainder takes the sign of FromNow(0). With -90000 there, a return after 86400 and an end
  // offset of 7200, it is -3600, and 3600 seconds are left.
  const int left = *item.end_time_offset + call.FromNow(0) % World::ReturnsAfter(item);
  const int until_early_end = call.OffsetOf(call.state.offers_end_at);
  // An early end 30 seconds ago gives -30, which IsOnOffer() takes for gone. From 60 seconds on it
  // is ignored and the usual time counts again.
  return until_early_end > -60 ? std::min(left, until_early_end) : left;
}

// An item without an end offset does not run out. That has to be asked first, since TimeLeftFor()
// reads the offset unchecked.
bool IsOnOffer(const Call& call, const StoreItem& item) {
  return !IsSoldOut(call, item) && (!item.end_time_offset || TimeLeftFor(call, item) > 0);
}

void MarkNewCards(const Call& call, StoreItem& item) {
  for (StoreContentStripItem& content : item.store_content_strip_items) {
    content.is_new_card = content.reward_type == RewardType::Character && !call.Me().cards.Contains(content.asset_id);
  }
}

// The number of the card shop's day. With card_shop_ahead at 3600 a new day begins at 23:00 UTC:
// 82800 + 3600 seconds make exactly day 1.
std::int64_t Today(const Call& call) {
  return (call.now.UnixSeconds() + call.state.card_shop_ahead) / seconds_of_a_day;
}

std::string TodaysName(const Call& call, std::string_view id) {
  return Format("{0}/{1}", Today(call), id);
}

// What has been marked on earlier days is forgotten. Returns whether it is new.
bool MarkToday(const Call& call, std::string_view what, std::string_view id) {
  // Marks are compared as texts such as "watched 19000/7". The space after the kind and the slash
  // after the day keep a longer kind or number with the same beginning from matching.
  const std::string all = Format("{0} ", what), of_today = Format("{0} {1}/", what, Today(call));
  std::erase_if(call.Me().marks,
                [&](std::string_view mark) { return mark.starts_with(all) && !mark.starts_with(of_today); });
  return call.Me().Mark(what, TodaysName(call, id));
}

StoreItemsResponse GetStore(Call& call) {
  const int rank = call.Me().profile.rank;
  StoreItemsResponse store = World::Store(call.language);
  for (StoreCategory& category : store.categories) {
    // Every id in a category must have its entry in store_items, as the result of Find() is used
    // unchecked.
    std::erase_if(category.pack_ids,
                  [&](const std::string& id) { return !IsOnOffer(call, *store.store_items.Find(id)); });
    for (const std::string& id : category.pack_ids) {
      StoreItem& item = store.store_items[id];
      // Only an offer that the player could buy by rank, with the shop open to them, can be
      // unseen. Everything else counts as seen, so that it adds nothing to the call to action.
      item.is_seen = category.id != StoreCategoryId::Offer || !HasShop(call.Me()) || item.rank_unlock > rank ||
                     call.Me().Has("seen", id);
      item.is_focused &= !*item.is_seen;
      store.call_to_action_total += !*item.is_seen;
    }
  }
  // This must come after the filter above: IsOnOffer() needs the end offsets as World gives them,
  // and would reckon the time left a second time from one already replaced.
  for (auto& [id, item] : store.store_items) {
    if (item.end_time_offset) item.end_time_offset = TimeLeftFor(call, item);
    MarkNewCards(call, item);
  }
  return store;
}

// Once, and then not before its wait is over.
void TakeWhatComesBack(const Call& call, const std::string& id) {
  // A first taking creates the entry here, with a default Instant that has to lie in the past for
  // the check to pass.
  Instant& next = call.Me().comes_back_at[id];
  Require(next <= call.now, "item_not_available");
  next = call.now + seconds(World::WaitFor(id));
}

AdConfigResponse GetAdvertisements(Call& call) {
  AdConfigResponse config = World::Advertisements(call.language);
  for (AdPlacement& placement : config.placements) {
    placement.enabled = HasShop(call.Me());
    placement.seen = call.Me().Has("seen", placement.placement_id);
    // A video that has not been watched yet falls back to now, which gives an offset of 0; a wait
    // that is over is raised to 0 as well.
    const Instant next = call.Me().comes_back_at.ValueOr(placement.placement_id, call.now);
    placement.next_available_offset = std::max(0, call.OffsetOf(next));
  }
  return config;
}

// The ad network asks for this, again and again until it has heard the answer. Each showing has an id.
void PayForVideo(Call& call) {
  // The caller is the ad network and not the player, so the path says who is meant. This must be
  // set before anything asks for Me().
  call.player_id = call.ids[0];
  const AdPlacement& placement =
      Found(With(World::Advertisements().placements, &AdPlacement::placement_id, call.ids[1]), "item_not_found");
  // A showing already paid for ends here without an error. It must not get as far as the wait,
  // which its first report started and which would refuse it.
  if (!MarkToday(call, "watched", call.ids[2])) return;
  TakeWhatComesBack(call, placement.placement_id);
  Loot loot(call);
  loot.Add(placement.rewards).List().reason = AwardReasons::rewarded_video;
  loot.Announce();
}

void SeeItems(Call& call, const StoreMarkAsSeenSeenRequest& request) {
  for (const std::string& id : request.store_item_ids) call.Me().Mark("seen", id);
}

AwardItemsEvent Buy(Call& call, const ItemBuyRequest& request) {
  Player& me = call.Me();
  const StoreItem& item = Found(World::Store().store_items.Find(call.ids[0]), "item_not_found");
  // These two packs may be taken although they are hidden or not on offer. Their wait is what
  // limits them, and so they go one at a time.
  const bool comes_back = item.id == PackIds::timed_free || item.id == PackIds::kill;
  Require(comes_back || (item.store_category != StoreCategoryId::Hidden && IsOnOffer(call, item)),
          "item_not_available");
  Require(me.profile.rank >= item.rank_unlock, "rank_too_low");
  Require(request.count >= 1 && request.count <= (comes_back || World::IsUnique(item) ? 1 : 100), "invalid_count");
  if (comes_back) TakeWhatComesBack(call, item.id);
  Pay(me, item.currency_price, item.id, request.count);
  // IsSoldOut() looks for this entry, so a unique item is gone from the store after this.
  me.profile.items_bought[item.id] += request.count;
  return Loot(call).Add({RewardType::Pack, item.id, request.count}).Deliver(request.return_reward);
}

// Codes are copied by hand from wherever they were read.
void Redeem(Call& call, const ItemRedeemRequest& request) {
  // " ab12 " becomes "AB12", so that one code in two spellings is still redeemed only once.
  const std::string code = UpperCased(std::string(Trim(request.code)));
  const auto may_stand = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); };
  Require(!code.empty() && code.size() <= 32 && std::ranges::all_of(code, may_stand), "malformed_code");
  const std::vector<Reward> rewards = World::RewardsForCode(code);
  Require(!rewards.empty(), "invalid_code");
  // The mark is made only after the code has proved good, so a mistyped one leaves nothing behind.
  Require(call.Me().Mark("redeemed", code), "code_already_redeemed");
  Loot(call).Add(rewards).Announce();
}

CardShopItemsResponse GetCardShop(Call& call) {
  // Undoes the shift in Today(): with card_shop_ahead at 3600, day 1 ends at 2 * 86400 - 3600 =
  // 169200, which is 23:00 UTC.
  const Instant midnight = Instant::FromUnixSeconds((Today(call) + 1) * seconds_of_a_day - call.state.card_shop_ahead);
  CardShopItemsResponse shop = {World::CardShopOn(Today(call)), call.OffsetOf(midnight)};
  for (CardShopItem& item : shop.shop_items) {
    item.character = CardOf(call.Me(), *item.character);
    // BuyCards() leaves this mark. It carries the number of the day, so the slot is full again on
    // the next one without being reset.
    if (call.Me().Has("emptied", TodaysName(call, ToText(item.slot_index)))) item.quantity = 0;
  }
  return shop;
}

void BuyCards(Call& call, const CardShopItemPurchaseRequest& request) {
  const std::vector<CardShopItem> items = World::CardShopOn(Today(call));
  const CardShopItem& item = Found(At(items, request.slot_index), "invalid_card_shop_item");
  // Another card in the slot means that the player's list is from another day, and the answer asks
  // for a new one.
  Require(item.character->id == request.character_id, "card_shop_refresh_required");
  // A slot is sold whole, and once a day. The quantity is compared first, so that a wrong request
  // does not empty the slot.
  Require(item.quantity == request.quantity && MarkToday(call, "emptied", ToText(item.slot_index)),
          "invalid_card_shop_item");
  Pay(call.Me(), item.cost, item.character->id);
  Loot(call).Add({RewardType::Character, item.character->id, item.quantity}).Announce();
}

// The slot for the handlers of /gacha/. A number out of range and a free slot give the same error.
PackSlot& FilledSlot(const Call& call) {
  PackSlot* const slot = At(call.Me().packs, call.Number(0));
  return Found(slot && !slot->pack_id.empty() ? slot : nullptr, "pack_not_found");
}

const StoreItem& PackIn(const PackSlot& slot) {
  return Found(World::Store().store_items.Find(slot.pack_id), "item_not_found");
}

void StartPack(Call& call) {
  PackSlot& slot = FilledSlot(call);
  // An empty optional is less than any moment, so packs that have not been started do not count
  // here, nor do those that are ready.
  const auto is_unlocking = [&](const PackSlot& other) { return other.opens_at > call.now; };
  Require(!slot.opens_at && std::ranges::none_of(call.Me().packs, is_unlocking), "pack_already_unlocking");
  slot.opens_at = call.now + seconds(World::WaitFor(slot.pack_id));
}

// The price falls from that of the pack to 1 as the time runs down.
void SkipWait(Call& call) {
  PackSlot& slot = FilledSlot(call);
  // The part of the wait that is left. A pack that has not been started has all of it left and can
  // be skipped at the full price.
  const double share = slot.opens_at ? Seconds(*slot.opens_at - call.now) / World::WaitFor(slot.pack_id) : 1;
  if (share <= 0) return;
  Amounts price = PackIn(slot).currency_price;
  // For a price of 41 with a quarter of the wait left, 0.25 * 40 + 1 makes 11. Rounding up keeps
  // the last moments from falling below 1.
  for (auto& [currency, amount] : price) amount = static_cast<int>(std::ceil(std::min(share, 1.0) * (amount - 1) + 1));
  Pay(call.Me(), price, slot.pack_id);
  slot.opens_at = call.now;
}

AwardItemsEvent OpenPack(Call& call, const GachaOpenUserCardPackRequest& request) {
  PackSlot& slot = FilledSlot(call);
  Require(slot.opens_at && *slot.opens_at <= call.now, "pack_locked");
  const AwardItemsEvent answer = Loot(call).Open(PackIn(slot)).Deliver(request.return_reward);
  // The slot is freed only now, because PackIn() needs its pack_id until the pack has been opened.
  slot = {};
  ++call.Me().profile.value_trackers[World::Counter::packs_opened];
  return answer;
}

}  // namespace

void AddStoreRules(Routes& routes) {
  routes.Add("GET /store/v3/", &GetStore);
  routes.Add("GET /data/v1/ad-config", &GetAdvertisements);
  // The three stars are the player, the placement and the showing, in the order in which
  // PayForVideo() reads them.
  routes.Add("POST /data/v1/videos/*/*/*/watched", &PayForVideo, Routes::ForAnybody);
  routes.Add("POST /store/v3/mark-as-seen", &SeeItems);
  routes.Add("POST /items/v1/*/buy", &Buy);
  routes.Add("POST /items/v1/redeem", &Redeem);
  routes.Add("GET /store/v3/card-shop", &GetCardShop);
  routes.Add("POST /store/v3/card-shop/purchase", &BuyCards);
  routes.Add("POST /gacha/v1/*/unlock", &StartPack);
  routes.Add("POST /gacha/v1/*/skip", &SkipWait);
  routes.Add("POST /gacha/v1/*/open", &OpenPack);
}

}  // namespace OrvikGames::Tamsic::Server
