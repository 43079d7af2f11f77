/*
 * Defines the enumerations that the rest of the game shares, and declares the Describe overloads
 * that give names to most of them. Nearly all values are implicit, so an entry's number is its
 * position: a new entry in the middle shifts each one after it. Where Invalid comes first, a
 * zeroed value is Invalid; where it comes last or is absent, a zeroed value is a real entry.
 */
#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

// The vocabulary of the whole game. Servers and files know these numbers.

enum class Faction { Invalid, Vharn, Sylith, Aurelan, Ossuan, Grukk, Vigilar, Kessai, Hivrel, Delvar };
enum class Allegiance { Invalid, Aurelan, Destroyer, Ascendant };
// The numbers rise from Common, 1, to Legendary, 4, so comparing two of them compares how rare
// they are.
enum class Rarity { Invalid, Common, Rare, Epic, Legendary };
enum class BodyType { Invalid, Fast, Infantry, Bulky, Monster, Walker };
// Where a card is shown.
enum class CollectionItemRole { Collection, DeckOption, DeckMember, DeckPreview, Preview, WildcardChooseCard };
// Invalid is last, at 6, so a value-initialised one is Avatar and has to be set to Invalid
// explicitly. A new entry before Invalid changes its number.
enum class CustomisationType { Avatar, Banner, Border, Title, CardSleeve, WarlordFrame, Invalid };

// Has no Invalid: zero is War.
enum class GameMode { War, Campaign, Ranked, Tamsic, Training, FriendlyPvP, TrainingCage };
enum class CampaignMatchmakingType { asyncAI, syncPvP };

enum class StoreCategoryId { Invalid, Faction, Hidden, Gems, Coins, Offer, Cards, Event };
enum class StoreCategoryDisplayType { Invalid, Single, Large };
enum class AdPlacementLocation { Store, Objectives };

// Roles, from the least to the greatest.
enum class ClanPower { Member, Elder, Admin, Coowner, Owner };
enum class ClanType { Invalid, Public, Requests, Private };
enum class ClanChatSearchDirection { Invalid, Forward, Backward, Empty };

// Zero is Player here; Invalid is 2.
enum class NotificationInboxType { Player, Clan, Invalid };
// The first three values match NotificationPayloadType. From 3 on they part: 3 is ClanKick here
// but Invalid there, so a cast between the two holds only for 0 to 2.
enum class NotificationMetadataType { ReportMessage, ClanRequest, ClanInvite, ClanKick, ClanBan, Invalid };
// What is done about a notification of the same value.
enum class NotificationPayloadType { ReportMessage, ClanRequest, ClanInvite, Invalid };
enum class PlayerChangeType {
  NotificationCreated,
  NotificationDeleted,
  Profile,
  ChannelChanged,
  MessageChanged,
  ClanChanged,
  // ClanChanged is 5, so 6 has no name, and Invalid keeps its number if one entry is added before
  // it.
  Invalid = 7
};

enum class Metric { LogIn, GachaOpen, CardUpgrade, ObjectiveClaim, CampaignJoin, PurchaseItem, AdReward };
enum class RateGameAnswer { Yes, No, Later };

// CollectionItemRole and Metric have no overload among these.
void Describe(EnumNames<Faction>& names);
void Describe(EnumNames<Allegiance>& names);
void Describe(EnumNames<Rarity>& names);
void Describe(EnumNames<BodyType>& names);
void Describe(EnumNames<CustomisationType>& names);
void Describe(EnumNames<GameMode>& names);
void Describe(EnumNames<CampaignMatchmakingType>& names);
void Describe(EnumNames<StoreCategoryId>& names);
void Describe(EnumNames<StoreCategoryDisplayType>& names);
void Describe(EnumNames<AdPlacementLocation>& names);
void Describe(EnumNames<ClanPower>& names);
void Describe(EnumNames<ClanType>& names);
void Describe(EnumNames<ClanChatSearchDirection>& names);
void Describe(EnumNames<NotificationInboxType>& names);
void Describe(EnumNames<NotificationMetadataType>& names);
void Describe(EnumNames<NotificationPayloadType>& names);
void Describe(EnumNames<PlayerChangeType>& names);
void Describe(EnumNames<RateGameAnswer>& names);

}  // namespace OrvikGames::Tamsic
