#pragma once

#include "engine/records/enum_names.h"

// The vocabulary of the whole game. Servers and files know these numbers.

namespace OrvikGames::Tamsic {

enum class GameMode { War, Campaign, Ranked, Tamsic, Training, FriendlyPvP, TrainingCage };
enum class Metric { LogIn, GachaOpen, CardUpgrade, ObjectiveClaim, CampaignJoin, PurchaseItem, AdReward };
enum class NotificationInboxType { Player, Clan, Invalid };
enum class RateGameAnswer { Yes, No, Later };

void Describe(EnumNames<GameMode>& names);
void Describe(EnumNames<RateGameAnswer>& names);

}  // namespace OrvikGames::Tamsic
