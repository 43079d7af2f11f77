#pragma once

#include "api/records/player_profile.h"

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Somebody who has never played: a first deck, and the tutorial's objectives.
Player& AddPlayer(State& state, const std::string& id);

PlayerProfileResponse ProfileOf(const Call& call, const Player& player);
// The card with the player's progress on it.
Shared<const Character> CardOf(const Player& player, const Character& card);
// Until then nothing leads there, and there are no free packs: the tutorial counts on the cards of its own.
bool HasShop(const Player& player);
// Also for a player who has not chosen one yet.
std::string DisplayNameOf(const Player& player);
GetNamePlateResponse NamePlateOf(const Call& call, std::string_view player_id);

// Puts the next objective into the slot.
void GiveGoal(Player& player, GoalSlot& slot);
// None for an empty slot.
std::optional<Objective> ObjectiveIn(const Player& player, const GoalSlot& slot);

// What a player may type is limited in letters, not in bytes.
int LengthOf(std::string_view text);

}  // namespace OrvikGames::Tamsic::Server
