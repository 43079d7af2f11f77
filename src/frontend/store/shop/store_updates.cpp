/*
 * Fetches the store and the card shop again whenever one of several triggers fires. For each shop,
 * OnInitialise() merges the triggers into one stream and switches to a new fetch at each value, so
 * a later trigger replaces a fetch still under way. The answer goes into the repository, whose
 * stream then sets the timer for the next fetch, and so the circle keeps itself going. Focus
 * changes and the Update methods feed the same streams.
 */
#include "store_updates.h"

#include <algorithm>

#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/device/lifecycle.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/look_until.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// An absence of exactly this length already counts.
constexpr Duration longest_absence = 15min;
// Ends come in whole seconds. Whoever asked a moment too early would be told the same once more, and then no end.
constexpr Duration margin = 1s;
// For an answer that had ended when it came.
constexpr Duration pause_before_next_try = 1min;

// Null if none ends.
const StoreItem* FirstToEnd(const StoreItemsResponse& store) {
  const StoreItem* first = nullptr;
  for (const auto& [id, item] : store.store_items) {
    const int end = item.end_time_offset.value_or(0);
    // Offsets that are missing, zero or negative are passed over: of 0, 300 and 120 the item with
    // 120 is chosen. The pointer leads into the response and is good only as long as that lives.
    if (end > 0 && (!first || end < *first->end_time_offset)) first = &item;
  }
  return first;
}

// A value for each change of this member.
template <class Member>
Observable<Unit> ChangesOf(const GameStateRepository& repository, Member member) {
  // Skip(1) drops the value that is there on subscribing, which is no change. Ranks 3, 3, 4 yield
  // once, at the 4.
  return repository.PlayerProfile() | Map(member) | Distinct() | Skip(1) | ToUnit();
}

}  // namespace

void StoreUpdates::OnInitialise() {
  // Used under SwitchMap, so each new answer drops the timer set for the one before. Never keeps
  // silent where nothing ends, and so causes no fetch.
  const auto await_end = [=, this](const Shared<const StoreItemsResponse>& store) {
    const StoreItem* const item = FirstToEnd(*store);
    if (!item) return Never<Unit>();
    logger_->InfoFormat("StoreService - Set refresh timer for item endtime {0} in {1} seconds", item->id,
                        *item->end_time_offset);
    return When(*item->end_date + margin, *clock_);
  };
  const auto await_card_shop = [=, this](const Shared<const CardShopItemsResponse>& shop) {
    // A refresh time still to come is waited for. If it has passed, an empty shop is left alone,
    // while one with items is asked for again after the pause, not at once, which would make a
    // tight loop of requests.
    if (shop->refresh_time > clock_->Now()) return When(shop->refresh_time + margin, *clock_);
    return shop->shop_items.empty() ? Never<Unit>() : Timer(pause_before_next_try);
  };
  const Observable<Unit> new_player = ChangesOf(*repository_, &PlayerProfile::id);
  // The retry belongs to the single fetch, inside SwitchMap, so that a failure is handled there
  // and does not end the stream of triggers.
  const auto fetch_store = [this](Unit) { return RefreshStoreItems() | RetryQuietly(); };
  const auto fetch_card_shop = [this](Unit) { return RefreshCardShopItems() | RetryQuietly(); };
  (Merge<Unit>(store_items_wanted_, repository_->StoreItems() | SwitchMap(await_end), new_player,
               ChangesOf(*repository_, &PlayerProfile::rank)) |
   SwitchMap(fetch_store))
      .Subscribe()
      .AddTo(subscriptions_);
  (Merge<Unit>(card_shop_items_wanted_, repository_->CardShopItems() | SwitchMap(await_card_shop), new_player) |
   SwitchMap(fetch_card_shop))
      .Subscribe()
      .AddTo(subscriptions_);

  // Gives the first focus event a moment to measure from, should it come before any loss of focus.
  away_since_ = clock_->Now();
  lifecycle_->OnFocused([this](bool is_focused) { FollowFocus(is_focused); }).AddTo(subscriptions_);
}

void StoreUpdates::FollowFocus(bool is_focused) {
  if (!is_focused) {
    away_since_ = clock_->Now();
  } else if (clock_->Now() - away_since_ >= longest_absence) {
    UpdateStoreItems();
    UpdateCardShopItems();
  }
}

Observable<Unit> StoreUpdates::RefreshStoreItems() {
  logger_->Info("StoreService - RefreshStoreItems");
  const auto keep = [this](const Shared<const StoreItemsResponse>& store) { repository_->SetStoreItems(store); };
  // The answer is stored before Unit is passed on, so whoever waits for it finds the repository up
  // to date.
  return api_->Store().GetItems(StoreName::current) | Do(keep) | ToUnit();
}

Observable<Unit> StoreUpdates::RefreshCardShopItems() {
  logger_->Info("StoreService - RefreshCardShopItems");
  const auto keep = [this](const CardShopItemsResponse& shop) { repository_->SetCardShopItems(shop); };
  return api_->Store().GetCardShopItems() | Do(keep) | ToUnit();
}

// Only signals. The fetch, with its retries, happens in the stream built by OnInitialise(), so
// this has no effect before that has run.
void StoreUpdates::UpdateStoreItems() {
  store_items_wanted_.OnNext({});
}

void StoreUpdates::UpdateCardShopItems() {
  card_shop_items_wanted_.OnNext({});
}

}  // namespace OrvikGames::Tamsic
