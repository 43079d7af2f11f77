#include "shortcuts.h"

#include <algorithm>

#include "server/world/store.h"

#include "loot.h"

namespace OrvikGames::Tamsic::Server {
namespace {

void GivePacks(Call& call) {
  for (PackSlot& slot : call.Me().packs) {
    if (slot.pack_id.empty()) slot = {World::supply_pack, call.Me().profile.rank};
  }
}

void EndWaits(Call& call) {
  for (PackSlot& slot : call.Me().packs) {
    if (slot.opens_at) slot.opens_at = std::min(*slot.opens_at, call.now);
  }
  for (GoalSlot& slot : call.Me().goals) {
    if (slot.next_at) slot.next_at = std::min(*slot.next_at, call.now);
  }
  call.Me().comes_back_at = {};
}

void GiveAwards(Call& call) {
  for (const char* const code : {"WELCOME", "MUSTER", "JOKER"}) Loot(call).Add(World::RewardsForCode(code)).Announce();
}

void GiveFeast(Call& call) {
  Loot(call).Add(World::RewardsForCode("FEAST")).Announce();
}

// The card shop changes with its day, so it is brought to the last minute of that.
void EndOffers(State& state, Instant end) {
  state.offers_end_at = end;
  state.card_shop_ahead += seconds_of_a_day - (end.UnixSeconds() + state.card_shop_ahead) % seconds_of_a_day;
}

}  // namespace

void Take(Call& call, Shortcut shortcut) {
  if (shortcut == Shortcut::EndOffers) return EndOffers(call.state, call.now + 1min);
  const auto take = shortcut == Shortcut::GivePacks    ? &GivePacks
                    : shortcut == Shortcut::EndWaits   ? &EndWaits
                    : shortcut == Shortcut::GiveAwards ? &GiveAwards
                                                       : &GiveFeast;
  for (const auto& [id, player] : call.state.players) {
    call.player_id = id;
    if (!player.is_extra) take(call);
  }
}

}  // namespace OrvikGames::Tamsic::Server
