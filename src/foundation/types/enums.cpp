/*
 * Lists the names of the enumerators for each enum, in one overload of Describe per enum, chosen
 * by the type of its parameter. Some entries carry a second string, which differs from the name
 * and cannot be derived from it by one common rule. Some enums also call WrittenByName, which
 * concerns the enum as a whole and not a single entry.
 */
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// The using declaration stays inside the body, here and below, because many of these enums share
// enumerators such as Invalid, which would clash in the namespace.
void Describe(EnumNames<Faction>& names) {
  using enum Faction;
  names(Invalid, "Invalid")(Vharn, "Vharn")(Sylith, "Sylith")(Aurelan, "Aurelan")(Ossuan, "Ossuan")(Grukk, "Grukk");
  names(Vigilar, "Vigilar")(Kessai, "Kessai")(Hivrel, "Hivrel")(Delvar, "Delvar").WrittenByName();
}

// Aurelan is an enumerator of Faction as well. The two are separate values that merely share a
// spelling.
void Describe(EnumNames<Allegiance>& names) {
  using enum Allegiance;
  names(Invalid, "Invalid")(Aurelan, "Aurelan")(Destroyer, "Destroyer")(Ascendant, "Ascendant").WrittenByName();
}

// The four besides Invalid are spelled as in RarityNames, which repeats them as constants, so a
// change here has to be matched there.
void Describe(EnumNames<Rarity>& names) {
  using enum Rarity;
  names(Invalid, "Invalid")(Common, "Common")(Rare, "Rare")(Epic, "Epic")(Legendary, "Legendary").WrittenByName();
}

// The names are gathered in the same object across statements, so a long chain can be split and
// WrittenByName can stand alone.
void Describe(EnumNames<BodyType>& names) {
  using enum BodyType;
  names(Invalid, "Invalid")(Fast, "Fast")(Infantry, "Infantry")(Bulky, "Bulky")(Monster, "Monster")(Walker, "Walker");
  names.WrittenByName();
}

// The second strings begin in lower case, as in cardSleeve for CardSleeve. Invalid has none.
void Describe(EnumNames<CustomisationType>& names) {
  using enum CustomisationType;
  names(Avatar, "Avatar", "avatar")(Banner, "Banner", "banner")(Border, "Border", "border")(Title, "Title", "title");
  names(CardSleeve, "CardSleeve", "cardSleeve")(WarlordFrame, "WarlordFrame", "warlordFrame")(Invalid, "Invalid");
}

// Within this body Tamsic means the game mode, as the enumerator hides the namespace of that name.
void Describe(EnumNames<GameMode>& names) {
  using enum GameMode;
  names(War, "War")(Campaign, "Campaign")(Ranked, "Ranked")(Tamsic, "Tamsic")(Training, "Training");
  names(FriendlyPvP, "FriendlyPvP")(TrainingCage, "TrainingCage");
}

void Describe(EnumNames<CampaignMatchmakingType>& names) {
  using enum CampaignMatchmakingType;
  names(asyncAI, "asyncAI")(syncPvP, "syncPvP").WrittenByName();
}

// Faction is a store category here, and hides the enum Faction within this body.
void Describe(EnumNames<StoreCategoryId>& names) {
  using enum StoreCategoryId;
  names(Invalid, "Invalid")(Faction, "Faction")(Hidden, "Hidden")(Gems, "Gems")(Coins, "Coins")(Offer, "Offer");
  names(Cards, "Cards")(Event, "Event");
}

void Describe(EnumNames<StoreCategoryDisplayType>& names) {
  using enum StoreCategoryDisplayType;
  names(Invalid, "Invalid")(Single, "Single")(Large, "Large");
}

void Describe(EnumNames<AdPlacementLocation>& names) {
  using enum AdPlacementLocation;
  names(Store, "Store")(Objectives, "Objectives");
}

void Describe(EnumNames<ClanPower>& names) {
  using enum ClanPower;
  names(Member, "Member")(Elder, "Elder")(Admin, "Admin")(Coowner, "Coowner")(Owner, "Owner");
}

void Describe(EnumNames<ClanType>& names) {
  using enum ClanType;
  names(Invalid, "Invalid")(Public, "Public")(Requests, "Requests")(Private, "Private");
}

void Describe(EnumNames<ClanChatSearchDirection>& names) {
  using enum ClanChatSearchDirection;
  names(Invalid, "Invalid")(Forward, "Forward")(Backward, "Backward")(Empty, "Empty");
}

// The second strings are plurals, so they cannot be had by putting the names in lower case.
void Describe(EnumNames<NotificationInboxType>& names) {
  using enum NotificationInboxType;
  names(Player, "Player", "players");
  names(Clan, "Clan", "clans");
  names(Invalid, "Invalid");
}

// The second strings are full message type names, and do not follow from the enumerators: ClanKick
// goes with DeleteMemberRequest.
void Describe(EnumNames<NotificationMetadataType>& names) {
  using enum NotificationMetadataType;
  names(ReportMessage, "ReportMessage", "orvik.casualclans.v1.ReportMessageRequest");
  names(ClanRequest, "ClanRequest", "orvik.casualclans.v1.JoinClanRequest");
  names(ClanInvite, "ClanInvite", "orvik.casualclans.v1.InviteMemberRequest");
  names(ClanKick, "ClanKick", "orvik.casualclans.v1.DeleteMemberRequest");
  names(ClanBan, "ClanBan", "orvik.casualclans.v1.CreateBanRequest");
  names(Invalid, "Invalid");
}

// Shares names with NotificationMetadataType, but not their strings. InviteMemberRequest belongs
// to ClanRequest here and to ClanInvite there, so a type name can only be read with the right
// enum. Kicks and bans have no entry.
void Describe(EnumNames<NotificationPayloadType>& names) {
  using enum NotificationPayloadType;
  names(ReportMessage, "ReportMessage", "orvik.casualclans.v1.DeleteMessageRequest");
  names(ClanRequest, "ClanRequest", "orvik.casualclans.v1.InviteMemberRequest");
  names(ClanInvite, "ClanInvite", "orvik.casualclans.v1.CreateMemberRequest");
  names(Invalid, "Invalid");
}

// The package of MessageChanged differs from that of ChannelChanged and ClanChanged, so these
// strings cannot be built from a shared prefix.
void Describe(EnumNames<PlayerChangeType>& names) {
  using enum PlayerChangeType;
  names(NotificationCreated, "NotificationCreated", "orvik.notifications.v1.NotificationCreated");
  names(NotificationDeleted, "NotificationDeleted", "orvik.notifications.v1.NotificationDeleted");
  names(Profile, "Profile", "orvik.players.v1.Profile");
  names(ChannelChanged, "ChannelChanged", "orvik.casualclans.v1.ChannelChanged");
  names(MessageChanged, "MessageChanged", "orvik.tamsic.clans.v1.MessageChanged");
  names(ClanChanged, "ClanChanged", "orvik.casualclans.v1.ClanChanged");
  names(Invalid, "Invalid");
}

void Describe(EnumNames<RateGameAnswer>& names) {
  using enum RateGameAnswer;
  names(Yes, "Yes")(No, "No")(Later, "Later");
}

}  // namespace OrvikGames::Tamsic
