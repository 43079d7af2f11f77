/*
 * Pairs calls of the API client with the request line and JSON body that they must produce. A row
 * keeps its call as a function that has not run yet, so building the table sends nothing. Running
 * a row hands that function a client and reduces whatever the call returns to a single kind of
 * observable, which lets code that walks the table treat the rows alike. The table holds no client
 * and no results, so the same rows can be run against one client after another.
 */
#include "support/api_calls.h"

#include "engine/reactive/combining.h"

// Wraps a call in a lambda and puts "client." in front of it, so the expression has to begin with
// a member of ApiClient. CALL(api.GetAdConfig()) returns client.api.GetAdConfig(). The return type
// is spelled out because the calls yield different types, and all of them have to fit the one
// function type in ApiCall. The arguments are built anew on each run. The macro takes a single
// parameter: commas inside the parentheses of a call are protected, but a comma within bare braces
// outside them would split the expression into two arguments.
#define CALL(expression) [](ApiClient& client) -> AnyObservable { return client.expression; }

namespace OrvikGames::Tamsic {

// Runs the row against the given client by calling the stored function, which builds a fresh
// observable each time. The row itself is not changed, so it can be used again, with the same
// client or another. Neither line nor body is looked at here: comparing them with what was sent is
// left to the caller, as is acting on needs and local_error. A row has to have its function set,
// since calling an empty std::function throws std::bad_function_call.
Observable<Unit> ApiCall::operator()(ApiClient& client) const {
  // The stored function returns an AnyObservable, which hides the type of the answer: a card
  // database for one row, a player profile for another. Putting it as the only element in the list
  // for WhenAll gives an Observable<Unit>, so the caller learns that the call is done without
  // having to know what it yields. With one source there is nothing else to wait for. The answer
  // is therefore not available through this operator; a test that needs it has to make the call on
  // the client itself.
  return WhenAll({make(client)});
}

// Built on the first call and kept, so every caller gets the same table. Rows are filled by
// position: line, body, function, local error, needs. A row that sets needs must therefore write
// "none" for the error first, as "GET /" does. The bodies are literal text, so the order of keys
// matters to an exact comparison, and "*" stands where a date rules one out. Booleans are
// capitalised in a query, as in allCharacters=False, but lower case in JSON. Ids are escaped by
// their UTF-8 bytes: Zoë becomes Zo%C3%AB, and an id of just two dots becomes %2E%2E, so it cannot
// climb a path.
const std::vector<ApiCall>& AllApiCalls() {
  using enum NotificationInboxType;
  // Being static, it can be named inside the lambdas of CALL, which capture nothing. It marks an
  // argument that is left out, which differs from zero: PlayerChanges(none) asks for /changes,
  // while PlayerChanges(0) asks for /changes?offset=0. For live events it means no body, so
  // StartMatch with none expects an empty one and with ExplorationRequest{1} expects
  // {"stageIndex":1}. Empty strings are treated field by field: an empty customisation id goes out
  // as null and an empty notification id drops its parameter, but the empty memberId of ListBans
  // stays an empty string.
  static constexpr auto none = std::nullopt;
  // clang-format off
  static const std::vector<ApiCall> calls = {
      {"GET /", "", CALL(api.GetServerInfoStream()), "none", ApiCall::Nothing},
      {"GET /data/v1/remote-config", "", CALL(api.GetRemoteConfig())},
      {"GET /data/v1/card-database?allCharacters=False", "", CALL(api.GetCardDatabase(false)), "none", ApiCall::Headers},
      {"GET /data/v1/card-database?allCharacters=True", "", CALL(api.GetCardDatabase(true)), "none", ApiCall::Headers},
      {"GET /data/v1/mock-battle-templates", "", CALL(api.GetMockBattleTemplates())},
      {"GET /data/v1/ad-config", "", CALL(api.GetAdConfig())},
      {"GET /data/v1/friendly-pvp-config", "", CALL(api.GetFriendlyPvpConfig())},
      {"GET /data/v1/device-configs", "", CALL(api.GetDeviceConfigs())},
      {"GET /iron-source/v1/config?platform=android", "", CALL(api.GetRewardedAdConfig("android"))},
      {"POST /players/v2/me/complete-ftue", R"({"stage":"End","stageSkipped":true})",
       CALL(api.CompleteFtueStage("End", true))},
      {"POST /players/v2/me/claim-objective", R"({"objectiveSlotIndex":0,"returnReward":false})",
       CALL(api.ClaimObjective(0))},
      {"POST /players/v2/me/refresh-objective-slot", R"({"objectiveSlotIndex":1})", CALL(api.RefreshObjectiveSlot(1))},
      {"POST /players/v2/me/seen-objectives", "", CALL(api.SeenObjectives())},
      {"POST /players/v2/me/characters-seen", R"({"characterIDs":["CHAR_0001"]})",
       CALL(api.CharactersSeen({"CHAR_0001"}))},
      {"POST /players/v2/me/rate-game-shown", R"({"viewCount":2,"outcome":"yes","location":"menu"})",
       CALL(api.RateGameShown("yes", 2, "menu"))},
      {"POST /players/v2/me/track", R"({"eventId":"ad_view","payload":{"a":1}})", CALL(api.Track("ad_view", {{"a", 1}}))},

      {"POST /accounts/v2/restoration-tokens", "", CALL(api.CreateRestorationToken()), "none", ApiCall::Headers},
      {"POST /accounts/v2/restoration-tokens/restore", R"({"tokens":[]})", CALL(api.RestoreAccount({}, true))},
      {"POST /accounts/v2/restoration-tokens/restore",
       R"({"tokens":[{"source":"s","token":"t","identity":{"publicKeyUrl":"u","timestamp":5,"signature":"AQI=",)"
       R"("salt":"Aw==","playerId":"p","bundleId":"b"}}]})",
       CALL(api.RestoreAccount({{"s", "t", GameCenterIdentity{"u", 5, {1, 2}, {3}, "p", "b"}}}, false)), "none",
       ApiCall::Headers},
      {"POST /accounts/v2/restoration-tokens/token", R"({"token":{"source":"s","token":"t","identity":null}})",
       CALL(api.UpsertRestorationToken({"s", "t"}))},
      {"POST /accounts/v2/restoration-tokens/token/delete", R"({"token":{"source":"s","token":"t","identity":null}})",
       CALL(api.DeleteRestorationToken({"s", "t"})), "restoration_token_not_found"},
      {"POST /accounts/v2/delete", "", CALL(api.ScheduleAccountDeletion())},
      {"POST /accounts/v2/cancel-delete", "", CALL(api.CancelAccountDeletion())},

      {"GET /players/v4/me/?fields=", "", CALL(api.Player().Profile({}))},
      {"GET /players/v4/me/?fields=wallet,decks", "", CALL(api.Player().Profile({"wallet,decks"}))},
      {"POST /players/v4/me/login",
       R"({"authenticationToken":null,"clientVersion":"9","defaultUserAttributes":null,"restorationId":null})",
       CALL(api.Player().Login({.client_version = "9"})), "none", ApiCall::Headers},
      {"POST /players/v4/me/change-name", R"({"displayName":"Ann"})", CALL(api.Player().ChangeName({"Ann"}))},
      {"POST /players/v4/me/clear-events", R"({"eventsToClear":"a,b"})", CALL(api.Player().ClearEvents({"a,b"}))},
      {"PUT /players/v4/me/decks/deck_war",
       R"({"deckId":"deck_war","selectedTab":1,"warlord":"CHAR_0005","decks":[["CHAR_0001"],[]],)"
       R"("trainingCageId":null,"trainingCageBattleIndex":null})",
       CALL(api.Player().UpdateDecks({"deck_war", 1, "CHAR_0005", {{"CHAR_0001"}, {}}}))},
      {"PUT /players/v4/me/deck-tab/c_BATTLE_0",
       R"({"deckId":"c_BATTLE_0","selectedTab":2,"trainingCageId":"c","trainingCageBattleIndex":0})",
       CALL(api.Player().UpdateSelectedDeckTab({"c_BATTLE_0", 2, "c", 0}))},
      {"POST /players/v4/me/update-attributes", R"({"attributes":[{"attribute":"a","value":"v"}]})",
       CALL(api.Player().UpdateUserAttributes({{{"a", "v"}}}))},
      {"GET /players/v4/me/changes", "", CALL(api.Player().PlayerChanges(none))},
      {"GET /players/v4/me/changes?offset=0", "", CALL(api.Player().PlayerChanges(0)), "held"},
      {"POST /players/v4/me/community-link-clicked?community=twitch", "", CALL(api.Player().RewardCommunityLink("twitch"))},
      {"GET /profiles/v1/Tilly", "", CALL(api.Profiles().GetProfileSummary("Tilly"))},
      {"GET /profiles/v1/Zo%C3%AB/nameplate", "", CALL(api.Profiles().GetNamePlate("Zoë"))},

      {"POST /matchmaking/v1/find-match", R"({"deckName":"deck_war","rank":3,"leaderboardId":null,"warId":null})",
       CALL(api.MatchMaking().FindMatch({"deck_war", 3}))},
      {"POST /matchmaking/v1/find-training-match", R"({"deckName":"deck_war","matchConfig":null,"overrideTests":null})",
       CALL(api.MatchMaking().FindTrainingMatch({"deck_war"}))},
      {"POST /matchmaking/v1/find-training-match",
       R"({"deckName":"deck_war","matchConfig":"m","overrideTests":{"aiAlwaysDeployFirst":true,)"
       R"("alternateCardDeployment":false,"traitOrderFromSlots":false,"traitSlotsPlayerAlwaysFirst":false,)"
       R"("placedTraitsFireImmediately":false,)"
       R"("traitTriggerOnTurnStart":{"furiousCharge":false,"precisionShot":false,"type":null}}})",
       CALL(api.MatchMaking().FindTrainingMatch({"deck_war", "m", TrainingMatchABTests{true}})), "invalid_request"},
      {"POST /matchmaking/v1/find-mock-battle", R"({"mockBattleTemplateID":"Boosts","deckName":"deck_war"})",
       CALL(api.MatchMaking().FindMockBattle({"Boosts", "deck_war"}))},
      {"POST /matchmaking/v1/pvp/create-match", R"({"deckName":"deck_friendly","rank":0,"leaderboardId":null,"warId":null})",
       CALL(api.MatchMaking().CreateFriendlyMatch({"deck_friendly"})), "held"},
      {"POST /matchmaking/v1/pvp/join-match", R"({"deckName":"deck_friendly","rank":0,"leaderboardId":null,"warId":"w"})",
       CALL(api.MatchMaking().JoinFriendlyMatch({"deck_friendly", 0, "", "w"})), "match_not_found"},
      {"POST /matchmaking/v1/pvp/cancel-match", "", CALL(api.MatchMaking().CancelFriendlyMatch())},
      {"POST /matchmaking/v1/me/cancelled-battle",
       R"({"deckName":"d","liveEventId":"e","explorationStageIndex":1,"traingCageId":"c","trainingBattleIndex":2,)"
       R"("searchTime":3})",
       CALL(api.MatchMaking().TrackCancelledMatch({"d", "e", 1, "c", 2, 3}))},

      {"POST /items/v1/PACK_VHARN/buy", R"({"itemId":"PACK_VHARN","count":1,"location":"shop","returnReward":true})",
       CALL(api.Items().Buy({"PACK_VHARN", 1, "shop", true}))},
      {"POST /items/v1/redeem", R"({"code":"welcome"})", CALL(api.Items().Redeem({"welcome"}))},
      {"POST /items/v1/CHAR_0001/upgrade", "", CALL(api.Items().Upgrade({"CHAR_0001"})), "card_at_max_level"},
      {"POST /gacha/v1/2/unlock", "", CALL(api.Gacha().UnlockCardPack({"2"})), "pack_already_unlocking"},
      {"POST /gacha/v1/1/skip", "", CALL(api.Gacha().SkipUnlockTimer({"1"}))},
      {"POST /gacha/v1/0/open", R"({"slotIndex":"0","returnReward":true})", CALL(api.Gacha().OpenUserCardPack({"0", true}))},
      {"POST /wildcards/v1/spend", R"({"wildcardId":"EPIC","amount":2,"characterId":"CHAR_0001"})",
       CALL(wildcards.SpendWildcards({"EPIC", 2, "CHAR_0001"})), "invalid_wildcard"},
      {"GET /customisation/v1/", "", CALL(api.Customisation().GetCustomisation())},
      {"POST /customisation/v1/select", R"({"items":[{"id":"FRAME_OAK","type":"warlordFrame"},{"id":null,"type":"title"}]})",
       CALL(api.Customisation().SelectCustomisations({{{"FRAME_OAK", "warlordFrame"}, {"", "title"}}}))},
      {"POST /customisation/v1/seen", R"({"itemsSeen":[{"id":"i","type":"t"}]})",
       CALL(api.Customisation().SeenCustomisations({{{"i", "t"}}}))},
      {"GET /store/v3/?store=googleplay", "", CALL(api.Store().GetItems("googleplay"))},
      {"POST /store/v3/mark-as-seen", R"({"storeItemIds":[]})", CALL(api.Store().MarkItemsAsSeen({}))},
      {"GET /store/v3/card-shop", "", CALL(api.Store().GetCardShopItems())},
      {"POST /store/v3/card-shop/purchase", R"({"characterId":"c","quantity":4,"slotIndex":2})",
       CALL(api.Store().PurchaseCardShopItem({"c", 4, 2})), "card_shop_refresh_required"},

      // The bodies with a date in them depend on the time zone, and have a test of their own.
      {"POST /casual-clans/v2/create-clan", "*", CALL(api.Clans().CreateClan({})), "clan_input_invalid"},
      {"POST /casual-clans/v2/update-clan", "*", CALL(api.Clans().UpdateClan({})), "clan_input_invalid"},
      {"POST /casual-clans/v2/update-message", "*", CALL(api.Clans().UpdateMessage({})), "message_not_found"},
      {"POST /casual-clans/v2/leave-clan", "", CALL(api.Clans().LeaveClan()), "owner_cannot_leave"},
      {"GET /casual-clans/v2/clan/toads", "", CALL(api.Clans().GetClan("toads"))},
      {"POST /casual-clans/v2/recommended-clans", R"({"archetypeId":"a","searchAfter":null,"limit":50})",
       CALL(api.Clans().RecommendedClans({"a", none, 50}))},
      {"POST /casual-clans/v2/search-for-clan",
       R"({"archetypeId":"a","searchAfter":{"searchScore":0.5,"updatedAt":7,"id":"i"},"limit":50,"query":"q"})",
       CALL(api.Clans().SearchForClan({"a", SearchAfter{0.5, 7, "i"}, 50, "q"}))},
      {"POST /casual-clans/v2/promote-member", R"({"memberId":"Quill","power":2})",
       CALL(api.Clans().PromoteMember({"Quill", ClanPower::Admin}))},
      {"POST /casual-clans/v2/create-ban",
       R"({"ban":{"memberId":"Quill","displayName":null,"bannedAtOffset":null,"durationSeconds":60,"reason":"",)"
       R"("bannedAt":null,"deadline":null}})",
       CALL(api.Clans().CreateBan({{.member_id = "Quill", .duration_seconds = 60}}))},
      {"DELETE /casual-clans/v2/Loudmouth/delete-ban", "", CALL(api.Clans().DeleteBan("Loudmouth"))},
      {"POST /casual-clans/v2/list-bans", R"({"memberId":"","limit":5000})", CALL(api.Clans().ListBans({"", 5000}))},
      {"POST /casual-clans/v2/update-channel", R"({"channel":{"message":"m"}})", CALL(api.Clans().UpdateChannel({{"m"}}))},
      {"GET /casual-clans/v2/channel", "", CALL(api.Clans().GetChannel())},
      {"POST /casual-clans/v2/create-message", R"({"clientId":"c","message":"m","notice":false})",
       CALL(api.Clans().CreateMessage({"c", "m"}))},
      {"POST /casual-clans/v2/m/restore-message", "", CALL(api.Clans().RestoreMessage("m")), "message_not_found"},
      {"DELETE /casual-clans/v2/m/delete-message", "", CALL(api.Clans().DeleteMessage("m")), "message_not_found"},
      {"POST /casual-clans/v2/m/report-message", "", CALL(api.Clans().ReportMessage("m")), "message_not_found"},
      {"POST /casual-clans/v2/list-messages", R"({"messageId":null,"direction":2,"limit":50})",
       CALL(api.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 50}))},
      {"POST /casual-clans/v2/Ivo/invite-member", "", CALL(api.Clans().InviteMember("Ivo"))},
      {"POST /casual-clans/v2/watch/join", R"({"type":1})", CALL(api.Clans().JoinClan("watch", {ClanType::Public})),
       "clan_full"},
      {"GET /casual-clans/v2/icons", "", CALL(api.Clans().GetClanIcons())},
      {"GET /casual-clans/v2/dedications", "", CALL(api.Clans().GetClanDedications())},

      {"GET /live-events/v3/", "", CALL(api.LiveEvents().GetEvents())},
      {"GET /live-events/v3/future", "", CALL(api.LiveEvents().GetFutureEvents())},
      {"GET /live-events/v3/leaderboards", "", CALL(api.LiveEvents().GetLeaderboards())},
      {"POST /live-events/v3/season_embers", "", CALL(api.LiveEvents().StartMatch("season_embers", none))},
      {"POST /live-events/v3/road_salt_2", R"({"stageIndex":1})",
       CALL(api.LiveEvents().StartMatch("road_salt_2", ExplorationRequest{1}))},
      {"POST /live-events/v3/campaign_flood/claim", "", CALL(api.LiveEvents().ClaimPrizes("campaign_flood", none))},
      {"POST /live-events/v3/season_embers/claim", R"({"arenaIndex":1,"stageIndex":0,"claimAllStages":false})",
       CALL(api.LiveEvents().ClaimPrizes("season_embers", ClaimSeasonArenaStageRequest{1}))},
      {"POST /live-events/v3/mission_blades/dismiss", "", CALL(api.LiveEvents().Dismiss("mission_blades"))},
      {"POST /live-events/v3/tamsic_embers/enter", "", CALL(api.LiveEvents().Enter("tamsic_embers", none))},
      {"POST /live-events/v3/campaign_duels/reset-strikes", "", CALL(api.LiveEvents().ResetStrikes("campaign_duels", none))},
      {"POST /live-events/v3/road_reeds/claim-milestone", R"({"stageIndex":0})",
       CALL(api.LiveEvents().ClaimMilestonePrizes("road_reeds", ExplorationRequest{0}))},
      {"POST /live-events/v3/pass_embers/claim-battlepass-rewards",
       R"({"levelIndex":-1,"tierIndex":-1,"rewardTrackId":null,"claimAll":true,"claimTreasury":false})",
       CALL(api.LiveEvents().ClaimBattlepassPrizes("pass_embers", {-1, -1, "", true}))},
      {"POST /live-events/v3/seen", R"({"eventIds":[]})", CALL(api.LiveEvents().MarkLiveEventSeen({}))},
      {"GET /training-cages/v1/", "", CALL(api.TrainingCages().GetTrainingCages())},
      {"POST /training-cages/v1/CAGE_VIGILAR/1", "", CALL(api.TrainingCages().StartMatch("CAGE_VIGILAR", 1))},
      {"POST /training-cages/v1/claim/CAGE_VIGILAR/0", "", CALL(api.TrainingCages().ClaimPrize("CAGE_VIGILAR", 0))},

      {"POST /messages/v1/inapp-messages", R"({"context":"frontend"})", CALL(api.Messages().GetMessages({"frontend"}))},
      {"POST /messages/v1/inapp-messages/feedback", R"({"deliveryId":"d","action":""})",
       CALL(api.Messages().SendMessageFeedback({"d"}))},
      {"POST /messages/v1/push/register", R"({"service":"FCM","token":"t"})",
       CALL(api.Messages().RegisterForPushNotifications({"FCM", "t"}))},
      {"GET /notifications/v1/inboxes/players?limit=50", "", CALL(api.Notifications().ListNotifications(Player, "", 50))},
      {"GET /notifications/v1/inboxes/clans?limit=9&notificationId=n", "",
       CALL(api.Notifications().ListNotifications(Clan, "n", 9))},
      {"DELETE /notifications/v1/inboxes/clans/notifications/n", "", CALL(api.Notifications().DismissNotification(Clan, "n")),
       "notification_not_found"},
      {"POST /notifications/v1/inboxes/clans/notifications/n/process",
       R"({"payload":{"type":"orvik.casualclans.v1.InviteMemberRequest"},"type":"players"})",
       CALL(api.Notifications().ProcessNotification(Clan, "n", {ToJson(NotificationPayload{NotificationPayloadType::ClanRequest})})),
       "notification_not_found"},

      // Whatever an id holds, it stays one segment or one value.
      {"GET /profiles/v1/..%2F..%2Faccounts%2Fv2%2Fdelete%3Fx%3D%23%25", "",
       CALL(api.Profiles().GetProfileSummary("../../accounts/v2/delete?x=#%")), "player_not_found"},
      {"POST /casual-clans/v2/%2E%2E/invite-member", "", CALL(api.Clans().InviteMember("..")), "player_not_found"},
      {"GET /casual-clans/v2/clan/a-b_c.d:1@e", "", CALL(api.Clans().GetClan("a-b_c.d:1@e")), "clan_not_found"},
      {"GET /notifications/v1/inboxes/players?limit=1&notificationId=n%26limit%3D9", "",
       CALL(api.Notifications().ListNotifications(Player, "n&limit=9", 1))},
  };
  // clang-format on
  return calls;
}

}  // namespace OrvikGames::Tamsic
