/*
 * Creates players and turns their stored state into the records that clients read. ProfileOf
 * gathers the whole picture from smaller parts such as CardOf, ObjectiveIn and SlotItemOf, and
 * turns stored moments into offsets from now. A goal is kept only as its number and the counter's
 * value when it was given: GiveGoal writes these, and ObjectiveIn works out the progress from them
 * whenever it is asked.
 */
#include "profile.h"

#include <algorithm>

#include "engine/text/format.h"
#include "engine/text/guid.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

#include "clans.h"
#include "contests.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Nothing for an empty slot. A pack that opens in 1500 ms gets 1501, and one that is ready gets
// -1000, so neither can come out as 0. The limit of 1e9 is applied before the cast, so that a long
// wait still fits an int.
std::optional<PlayerProfileGachaSlotItem> SlotItemOf(const Call& call, const PackSlot& slot) {
  if (slot.pack_id.empty()) return std::nullopt;
  PlayerProfileGachaSlotItem item = {World::WaitFor(slot.pack_id), slot.pack_id, slot.rank};
  // A 0 would say that it has not been started.
  if (slot.opens_at)
    item.unlocks_in =
        *slot.opens_at <= call.now ? -1000 : 1 + static_cast<int>(std::min(call.MillisecondsTo(*slot.opens_at), 1e9));
  return item;
}

// Ranks hold the total experience they begin at. With 250, a rank from 200 and the next from 300,
// this gives 50 of 100. At the last rank there is no next one, and 1 of 1 shows a full bar.
PlayerRankProgress RankProgressOf(const PlayerProfileBase& profile) {
  const Rank* const rank = At(World::Cards().ranks, profile.rank);
  const Rank* const next = At(World::Cards().ranks, profile.rank + 1);
  if (!rank || !next) return {1, 1};
  return {profile.wallet.ValueOr(CurrencyIds::xp, 0) - rank->xp, next->xp - rank->xp};
}

}  // namespace

Player& AddPlayer(State& state, const std::string& id) {
  // Replaces whoever had this id before. The slots exist from the start, four for packs and three
  // for goals, and are filled or emptied in place.
  Player& player = state.players[id] = {
      .id = id, .token = NewGuid(), .packs = std::vector<PackSlot>(4), .goals = std::vector<GoalSlot>(3)};
  PlayerProfileBase& profile = player.profile;
  profile.wallet = {{CurrencyIds::coins, 100}, {CurrencyIds::gems, 50}, {CurrencyIds::kills, 0}, {CurrencyIds::xp, 0}};
  profile.zentar_credentials.platform_user_id = "local-" + id;
  profile.customisation = {"AVATAR_AURELAN", "BANNER_AURELAN", "BORDER_IRON",
                           "TITLE_RECRUIT",  "SLEEVE_LINEN",   "FRAME_OAK"};

  // Three bodyguards, one that does not fit yet, and the warlord.
  const std::vector<std::string> cards = World::CardsOf(Faction::Aurelan);
  for (std::size_t i = 0; i < 5; ++i) player.cards[cards[i]] = {.quantity = 1, .seen = true};
  // Relies on the order of the faction's cards: 0 to 2 are the bodyguards, 3 is owned but left
  // out, and 4 is the warlord.
  const Deck first = {.warlord = cards[4], .bodyguards = {cards.begin(), cards.begin() + 3}};
  // In all tabs: a new player can turn to another before he may change any.
  profile.decks[DeckType::war].decks = {first, first, first};

  // Gives goals 0 to 2 and leaves goals_given at 3, by which ContinueAfterTutorial knows the first
  // ones.
  for (GoalSlot& slot : player.goals) GiveGoal(player, slot);
  return player;
}

PlayerProfileResponse ProfileOf(const Call& call, const Player& player) {
  PlayerProfileResponse response = {player.profile};
  response.rank_progress = RankProgressOf(player.profile);
  // The index adds a missing entry, so the limit is also told for wildcards that the player has
  // none of.
  for (const auto& [id, limit] : World::WildcardLimits()) response.wildcards[id].max_amount = limit;
  for (const GoalSlot& slot : player.goals) {
    // An empty slot is sent as well, since clients name a slot by its position when they claim or
    // refresh.
    response.objective_slots.push_back({ObjectiveIn(player, slot)});
    if (slot.next_at) response.objective_slots.back().next_objective_time_offset = call.OffsetOf(*slot.next_at);
  }
  response.season_save = RankedSaveOf(call, player);
  if (player.membership) response.clan = {World::ClanRules(), WidgetOf(call, player.membership->clan_id, &player)};

  Characters& cards = response.cards.emplace();
  // All cards are sent, also those that the player does not own.
  for (const auto& [id, card] : World::Cards().characters) cards[id] = CardOf(player, *card);
  response.gacha_slots.emplace();
  for (const PackSlot& slot : player.packs) response.gacha_slots->push_back(SlotItemOf(call, slot));
  response.events = player.events;
  response.timestamp_offsets.emplace();
  for (const auto& [id, moment] : player.comes_back_at) {
    // Moments that have passed are left out.
    if (moment > call.now) (*response.timestamp_offsets)[id] = call.OffsetOf(moment);
  }
  response.live_events = SaveDataOf(call, player);
  if (player.deletion_at) response.scheduled_account_deletion_offset = call.OffsetOf(*player.deletion_at);
  return response;
}

Shared<const Character> CardOf(const Player& player, const Character& card) {
  // The catalogue's card is shared by all players, so progress goes onto a copy. A card that is
  // not owned keeps the catalogue's values.
  const auto copy = std::make_shared<Character>(card);
  if (const OwnedCard* const owned = player.cards.Find(card.id)) {
    copy->quantity = owned->quantity;
    copy->num_spent = owned->spent;
    copy->num_upgrades = owned->level;
    copy->seen = owned->seen;
  }
  return copy;
}

bool HasShop(const Player& player) {
  return player.profile.rank >= World::Cards().consts.shop_unlock_rank;
}

std::string DisplayNameOf(const Player& player) {
  return player.profile.display_name.value_or("Newcomer");
}

GetNamePlateResponse NamePlateOf(const Call& call, std::string_view player_id) {
  const Player& player = call.PlayerWith(player_id);
  GetNamePlateResponse plate = {player.id, DisplayNameOf(player), player.profile.rank, player.profile.customisation};
  if (const auto save = RankedSaveOf(call, player)) plate.total_trophy_count = save->total_trophy_count;
  if (player.membership) plate.clan = NamePlateClan::Of({.clan = WidgetOf(call, player.membership->clan_id, &player)});
  return plate;
}

void GiveGoal(Player& player, GoalSlot& slot) {
  const int number = player.goals_given++;
  // Remembers where the counter stands, so that earlier deeds do not count. Assigning the whole
  // slot also resets its time and whether it was seen.
  slot = {.goal = number, .counter_at_start = player.Counter(World::GoalAfter(number).counter)};
}

// For a goal of 5 given when the counter stood at 12, a counter of 15 shows 3, and 20 shows 5
// rather than 8. ClaimObjective accepts it once both amounts are equal.
std::optional<Objective> ObjectiveIn(const Player& player, const GoalSlot& slot) {
  if (!slot.goal) return std::nullopt;
  const World::Goal& goal = World::GoalAfter(*slot.goal);
  return Objective{.id = Format("objective_{0}", slot.goal),
                   .asset_id = goal.AssetId(),
                   .title = goal.Title(),
                   .description = goal.Description(),
                   .current_amount = std::min(player.Counter(goal.counter) - slot.counter_at_start, goal.amount),
                   .amount_needed = goal.amount,
                   .xp_reward = goal.xp,
                   .seen = slot.seen};
}

int LengthOf(std::string_view text) {
  // In UTF-8, the bytes after the first of a letter have the form 10xxxxxx and are skipped: "é" is
  // C3 A9 and counts once. An accent that is a character of its own counts separately.
  return static_cast<int>(std::ranges::count_if(text, [](unsigned char byte) { return (byte & 0xC0) != 0x80; }));
}

}  // namespace OrvikGames::Tamsic::Server
