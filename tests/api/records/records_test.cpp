/*
 * Checks how records of the backend are read, completed and written. Records are read from short
 * JSON texts; where they hold offsets, a second step turns these into moments counted from one
 * fixed present. The cases dwell on what the backend may leave out, send as null, spell in another
 * way or add later.
 */
#include "api/records/backend_settings.h"
#include "api/records/leaderboards.h"
#include "api/records/notifications.h"
#include "api/records/player_changes.h"
#include "api/records/player_profile.h"
#include "api/records/store.h"
#include "api/records/training_cages.h"
#include "support/message_of.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Optional;

// Each expected moment is counted from this one, so results do not depend on the real clock.
const Instant now = Instant::Parse("2026-05-01T10:00:00Z");

// A profile with the least that it needs, and these members over it.
PlayerProfile ProfileWith(std::string_view members, const PlayerProfile* previous = nullptr) {
  Json json = Json::Parse(R"({"gachaSlots": [], "events": [], "timestampOffsets": {}, "cards": {}})");
  const Json more = Json::Parse(members);
  // A given member replaces the whole default one, so null takes a required member away.
  for (const auto& [key, value] : *more.AsObject()) json[key] = value;
  return PlayerProfile::FromRaw(ProfileType::Fetched, FromJson<Shared<const PlayerProfileResponse>>(json), now,
                                previous);
}

template <class Kind>
Kind EventFrom(std::string_view text) {
  // The cast to a reference throws if the tag has led to another kind, which fails the test. The
  // event is copied because the one that was read goes at the end of the statement.
  return dynamic_cast<const Kind&>(*Event::FromRaw(Json::Parse(text)));
}

TEST(CardData, IsReadUnderExactKeysAndInTheServersOrder) {
  const auto data = FromJsonText<CardData>(R"({
    "consts": {"maxDeckSize": 11, "RateRank": 4, "clanSettings": {"createPrice": {"GM": 5, "CN": 9}}},
    "future": {"characters": [1, {"id": 2}]},
    "characters": {
      "CHAR_Z": {"id": "CHAR_Z", "rarity": "Mythic", "movement": 0, "deckExclusions": {"characters": ["CHAR_A"]},
                 "upgrades": [{"cardCost": 2, "increases": {"wounds": 3, "melee": 1}}]},
      "CHAR_GONE": null,
      "CHAR_A": {"rarity": "Epic", "name": "plain", "localisedName": {"de": "deutsch"}, "seen": false}}})");
  EXPECT_EQ(data.consts.max_deck_size, 11);
  // The text says RateRank with a capital, which is another key here, so the value stays 0.
  EXPECT_EQ(data.consts.rate_rank, 0);
  // GM was sent before CN and stays first, where sorting would swap them.
  EXPECT_EQ(data.consts.clan_settings.create_price->begin()->GetKey(), "GM");
  // The null entry is left out, and the objects under "future" do not disturb the reading.
  ASSERT_EQ(data.characters.size(), 2u);

  const Character &first = *data.characters.begin()->GetValue(), &second = **data.characters.Find("CHAR_A");
  // An unknown rarity becomes Invalid instead of failing the card. A movement of 0 stays distinct
  // from one that was not sent, as the next card shows.
  EXPECT_EQ(std::tuple(first.rarity, first.movement, first.seen), std::tuple(Rarity::Invalid, 0, std::nullopt));
  EXPECT_EQ(std::tuple(second.rarity, second.movement, second.seen), std::tuple(Rarity::Epic, std::nullopt, false));
  // The exclusions come out empty here, while a card in a profile keeps the same member.
  EXPECT_THAT(first.deck_exclusions.characters, IsEmpty());
  EXPECT_EQ(first.upgrades.at(0).increases, (Amounts{{"wounds", 3}, {"melee", 1}}));
  // A language without a name of its own falls back to the plain name.
  EXPECT_EQ(second.Name("de") + " " + second.Name("fr"), "deutsch plain");
}

TEST(PlayerProfile, TurnsItsOffsetsIntoMoments) {
  PlayerProfile profile = ProfileWith(R"({
    "gachaSlots": [{"packId": "P", "openDelay": 60, "rank": 2}, null, {"unlocksIn": 1500}, {"unlocksIn": -1}],
    "timestampOffsets": {"PACK_KILL": 90},
    "scheduledAccountDeletionOffset": 3600,
    "objectiveSlots": [{"nextObjectiveTimeOffset": 5}],
    "liveEvents": {
      "campaign": {"campaign": {"rechargeTimeOffsets": [60, 120]}, "battlepass": {"tracksUnlockedOffsets": {"t": 1}}},
      "road": {"exploration": {"stages": {"s": {"rechargeTimeOffsets": [7]}}}},
      "pass": {"battlepass": {"tracksUnlockedOffsets": {"t": -8}, "prizesCollected": {"t": {"3": [0, 2]}}}},
      "rested": {"campaign": {}},
      "unjoined": {"seen": true}}})");
  // An open delay alone starts no countdown, so this slot has no moment of unlocking.
  EXPECT_EQ(std::tie(profile.gacha_slots[0]->pack_id, profile.gacha_slots[0]->unlocks_at),
            std::tuple("P", std::nullopt));
  // An empty slot keeps its place, so that the indices still match the backend's.
  EXPECT_FALSE(profile.gacha_slots[1]);
  // Slots count in milliseconds: 1500 is a second and a half ahead, and -1 has just passed. The
  // timestamps and the deletion below count in seconds.
  EXPECT_EQ(profile.gacha_slots[2]->unlocks_at, now + 1500ms);
  EXPECT_EQ(profile.gacha_slots[3]->unlocks_at, now - 1ms);
  EXPECT_EQ(profile.GetTimestamp("PACK_KILL"), now + 90s);
  EXPECT_EQ(profile.GetTimestamp("PACK_TIMED_FREE"), std::nullopt);
  // The second argument is what comes back when the timestamp was not sent.
  EXPECT_EQ(profile.GetTimestamp("PACK_TIMED_FREE", now), now);
  EXPECT_EQ(profile.scheduled_account_deletion, now + 1h);

  auto& saves = profile.live_events;
  EXPECT_THAT(saves["campaign"].campaign->recharge_times, ElementsAre(now + 1min, now + 2min));
  EXPECT_THAT(saves["rested"].campaign->recharge_times, IsEmpty());
  // This save has both a campaign and a battle pass. The campaign comes first, so the offset of 1
  // in the other is never worked out; the save named pass, which has no rival kind, gets its time.
  EXPECT_TRUE(saves["campaign"].battlepass->tracks_unlocked.empty()) << "only its first kind counts";
  EXPECT_THAT(saves["road"].exploration->stages["s"].recharge_times, ElementsAre(now + 7s));
  EXPECT_EQ(saves["pass"].battlepass->tracks_unlocked["t"], now - 8s);
  // The keys of the prizes are text on the wire and numbers in the record.
  EXPECT_THAT(saves["pass"].battlepass->prizes_collected["t"][3], ElementsAre(0, 2));
  // A save with no kind set is kept, and its type is unknown.
  EXPECT_EQ(saves["unjoined"].GetEventType(), LiveEventType::Unknown);

  EXPECT_EQ(profile.objective_slots[0].next_objective_time, now + 5s);
}

TEST(PlayerProfile, NamesItsCardsByKeysAndKeepsTheAnswerAsItCame) {
  const PlayerProfile profile = ProfileWith(R"({"wallet": {"CN": 5}, "decks": null, "cards": {"gone": null,
      "c": {"ID": "CHAR_7_CHAR_", "name": "Sent", "deckExclusions": {"characters": ["x"]}}}})");
  ASSERT_EQ(profile.cards.size(), 1u);
  const Character& card = **profile.cards.Find("c");
  // The name is the id, and the other two are made by replacing each CHAR_ in it, not just the
  // first. The id was sent as ID, so a profile is less strict about case than the card data.
  EXPECT_THAT((std::vector{card.name, card.subtitle, card.background_text}),
              ElementsAre("CHAR_7_CHAR_", "CHAR_SUBTITLE_7_CHAR_SUBTITLE_", "CHAR_LORE_7_CHAR_LORE_"));
  EXPECT_THAT(card.deck_exclusions.characters, ElementsAre("x"));
  // The names go into a copy: the answer still has the one that was sent.
  EXPECT_EQ((*profile.response->cards->Find("c"))->name, "Sent");
  // A currency that was not sent counts as 0.
  EXPECT_EQ(std::pair(profile.GetCurrency("CN"), profile.GetCurrency("GM")), std::pair(5, 0));
  EXPECT_FALSE(profile.display_name || profile.scheduled_account_deletion);
}

TEST(PlayerProfile, SharesWithThePreviousOneTheCardsThatHaveNotChanged) {
  const PlayerProfile previous = ProfileWith(R"({"cards": {
      "same": {"id": "CHAR_1", "name": "One", "upgrades": [{"increases": {"melee": 1}}]}, "gone": {"id": "CHAR_2"},
      "found": {"id": "CHAR_3", "quantity": 0}, "improved": {"id": "CHAR_4", "upgrades": [{"increases": {"melee": 1}}]},
      "renamed": {"id": "CHAR_5", "name": "Five"}}})");
  // Each card but one differs from before: new has no forerunner, found has another quantity,
  // improved differs deep in its upgrades, and renamed only in the name that was sent. That name
  // is replaced by the id in both profiles, so the comparison has to look at the answers.
  const PlayerProfile next = ProfileWith(R"({"wallet": {"CN": 5}, "cards": {"new": {"id": "CHAR_6"},
      "renamed": {"id": "CHAR_5", "name": "Cinq"}, "found": {"id": "CHAR_3", "quantity": 1},
      "improved": {"id": "CHAR_4", "upgrades": [{"increases": {"melee": 2}}]},
      "same": {"id": "CHAR_1", "name": "One", "upgrades": [{"increases": {"melee": 1}}]}}})",
                                         &previous);
  std::vector<std::string> shared;
  for (const auto& [id, card] : next.cards) {
    // This compares pointers, so an equal copy would not count as shared.
    if (card == previous.cards.ValueOr(id, nullptr)) shared.push_back(id);
  }
  EXPECT_THAT(shared, ElementsAre("same"));
  EXPECT_EQ((*next.cards.Find("found"))->quantity, 1);
  // A shared card has the name made from its id, as a fresh one does.
  EXPECT_EQ((*next.cards.Find("same"))->name, "CHAR_1");
  EXPECT_EQ(next.cards.size(), 5u);
}

TEST(PlayerProfile, IsNotMadeOfAnAnswerThatLacksSomething) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"cards": null})", "no cards"},
      {R"({"events": null})", "no events"},
      {R"({"gachaSlots": null})", "no gachaSlots"},
      {R"({"timestampOffsets": null})", "no timestampOffsets"},
  };
  for (const auto& [members, message] : cases) {
    // A required member sent as null stops the whole profile, and the message names it.
    EXPECT_THAT(MessageOf<std::exception>([&] { ProfileWith(members); }), HasSubstr(message));
  }
}

TEST(PlayerProfile, LeavesOutEventsThatItCannotRead) {
  // A tag in the wrong case, a tag that is a number, a null and a rank that is text where it
  // cannot be read each cost one event. The sound one between them stays.
  const PlayerProfile profile = ProfileWith(R"({"events": [{"t": "Award-Items"}, {"t": 7}, null, {"t": "xp-awarded"},
      {"t": "rank-changed", "rank": "high"}]})");
  ASSERT_EQ(profile.events.size(), 1u);
  EXPECT_EQ(profile.events[0]->event_type, "xp-awarded");
}

TEST(PlayerProfile, SharesItsHandledEventsWithAllProfilesOfThePlayer) {
  // The copies are made before there are ids, so what they share later is found by id and not
  // carried over by copying.
  PlayerProfile first = ProfileWith("{}"), second = first, other = first;
  // Without an id there is no player to keep the events for, hence null; callers must check before
  // using it.
  EXPECT_EQ(first.HandledEvents(), nullptr);
  first.id = second.id = "ann";
  other.id = "bob";
  *first.HandledEvents() = {"e1"};
  // What was added through one profile shows in another with the same id, and not in that of
  // another player.
  EXPECT_THAT(*second.HandledEvents(), ElementsAre("e1"));
  EXPECT_THAT(*other.HandledEvents(), IsEmpty());
}

TEST(Event, IsReadAsTheKindThatItsTagNames) {
  const auto award = EventFrom<AwardItemsEvent>(R"({"t": "award-items", "id": "e", "reason": "r", "totalTrophies": 9,
      "inventory": [{"id": "c", "previousQuantity": 2}], "liveEventType": 2, "tournamentPrizeSummary": []})");
  EXPECT_EQ(std::tie(award.event_type, award.id, award.reason, award.trophy_count),
            std::tuple("award-items", "e", "r", 9));
  EXPECT_EQ(award.awarded_items.at(0).previous_quantity, 2);
  EXPECT_EQ(award.live_event_type, LiveEventType::Season);
  // What was not sent has its default, and the two positions differ in theirs: -1 for one, none
  // for the other.
  EXPECT_EQ(std::tie(award.tournament_position, award.clan_tournament_position), std::tuple(-1, std::nullopt));
  // An empty list counts as a summary that is there, unlike the rewards, which were not sent.
  EXPECT_TRUE(!award.rewards && award.tournament_prize_summary);

  EXPECT_EQ(EventFrom<RankUpEvent>(R"({"t": "rank-changed", "reward": {"deckSlots": 1}})").reward.deck_slots, 1);
  EXPECT_EQ(EventFrom<HonourRankUpEvent>(R"({"t": "honour-rank-changed", "rewards": {"currency": {"GM": 3}}})")
                .rewards.awarded_currency,
            (Amounts{{"GM", 3}}));
  // Here the inventory is an object with packs as keys, while award-items sends a list.
  EXPECT_EQ(EventFrom<ReceiveBattleRewardsEvent>(R"({"t": "receive-reward", "inventory": {"P": {"slot": 3}}})")
                .awarded_items["P"]
                .slot,
            3);
  // An event with nothing but its tag is still readable, and its amounts are empty.
  EXPECT_TRUE(EventFrom<XPAwardedEvent>(R"({"t": "xp-awarded"})").awarded_currency.empty());
  EXPECT_EQ(EventFrom<TrophiesAwardedEvent>(R"({"t": "trophy-delta", "trophyDelta": -4})").trophy_delta, -4);
}

TEST(LiveEvent, HasTheFirstKindThatIsSetAndTimesForItsStages) {
  auto event = FromJsonText<LiveEvent>(R"({"startTimeOffset": -1, "endTimeOffset": 4, "activeStartTimeOffset": 2,
      "activeEndTimeOffset": 3, "battlepass": {}, "exploration": {"stages": [{"activeEndTimeOffset": 9}]}})");
  event.CalculateTimes(now);
  // Exploration wins over the battle pass although it was sent after it: the order of the kinds is
  // fixed, not that of the text. The last check shows the same, with campaign before season.
  EXPECT_EQ(event.GetEventType(), LiveEventType::Exploration);
  EXPECT_THAT((std::vector{event.start_time, event.active_start_time, event.active_end_time, event.end_time}),
              ElementsAre(now - 1s, now + 2s, now + 3s, now + 4s));
  // The stages get their times from the same call as the event.
  EXPECT_EQ(event.exploration->stages[0].active_end_time, now + 9s);
  EXPECT_EQ(FromJsonText<LiveEvent>(R"({"season": {}, "campaign": {}})").GetEventType(), LiveEventType::Campaign);
}

// What is read and written again comes out in the backend's own spelling.
template <class T>
std::string Respelt(std::string_view text) {
  return ToJsonText(FromJsonText<T>(text));
}

TEST(Records, KeepTheOdditiesOfTheWire) {
  // Reading takes "target" in lower case, and writing gives the capital back. Enums can be read as
  // numbers or names, but each field is written in one form: 13 becomes "Wildcard" here, while
  // "traitIcon" below becomes 1.
  EXPECT_THAT(Respelt<MissionRewardStage>(R"({"target": 5, "type": 13})"),
              HasSubstr(R"("Target":5,"items":{},"currency":{},"type":"Wildcard")"));
  EXPECT_THAT(Respelt<DeckConfig>(R"({"overrides": {"3": {"allowEditing": true}}})"),
              HasSubstr(R"({"3":{"warlord":null,)"));
  // Levels that were not sent are written as 0.
  EXPECT_EQ(Respelt<CardLevelOverrides>(R"({"epic": 3})"), R"({"Common":0,"Rare":0,"Epic":3,"Legendary":0})");
  EXPECT_THAT(Respelt<MatchmakingConfig>(R"({"type": 1})"), HasSubstr(R"("type":"syncPvP")"));
  EXPECT_EQ(Respelt<TrainingCageBattleDescription>(R"({"type": "traitIcon"})"), R"({"type":1,"value":""})");
  // The factions keep the order in which they came.
  EXPECT_THAT(Respelt<LiveEventSeasonSaveData>(R"({"factionTrophyCount": {"Kessai": 2, "Vharn": 1}})"),
              HasSubstr(R"({"Kessai":2,"Vharn":1})"));
  // Both forms occur in one record: the rarity is written as a name and the category as a number,
  // whichever way they came.
  EXPECT_THAT(
      Respelt<StoreItem>(R"({"storeCategory": "Gems", "rarity": 2, "layoutType": 1})"),
      testing::AllOf(HasSubstr(R"("rarity":"Rare","storeCategory":3)"), HasSubstr(R"("layoutType":"Character")")));
  // The type is written although the message does not set it.
  EXPECT_EQ(ToJsonText(TextMessage{.message = "hi"}), R"({"type":"text","message":"hi"})");
}

TEST(ClanBan, EndsAfterItsDurationAtOnceOrNever) {
  const struct {
    std::optional<int> offset, duration;
    std::optional<Instant> deadline;
    bool is_valid;
  } cases[] = {{-3600, 7200, now + 1h, true},
               {-60, 60, now, true},
               {-61, 60, now - 1s, false},
               {5, 0, Instant::Least(), false},
               {-5, {}, {}, true},
               {{}, 5, {}, true},
               {2'000'000'000, 2'000'000'000, now + 4'000'000'000s, true}};
  for (const auto& [offset, duration, deadline, is_valid] : cases) {
    ClanBan ban = {.banned_at_offset = offset, .duration_seconds = duration};
    ban.CalculateTimes(now);
    EXPECT_EQ(std::tuple(ban.deadline, ban.IsValid(now), ban.banned_at.has_value()),
              std::tuple(deadline, is_valid, offset.has_value()));
  }
}

TEST(ClanMessage, CountsInMillisecondsFromTheMomentOfFetching) {
  auto message = FromJsonText<ClanMessage>(R"({"createdAtOffset": -1e300, "deletedAtOffset": -0.5})");
  message.CalculateTimes(now);
  // An offset far out of range stops at the least moment instead of wrapping round. Half a
  // millisecond is kept as 500 microseconds.
  EXPECT_EQ(std::tie(message.created_at, message.updated_at, message.deleted_at),
            std::tuple(Instant::Least(), std::nullopt, now - 500us));

  auto invitation =
      FromJsonText<PvPRequestMessageContents>(R"({"type": "battleInvite", "inviteDeadlineOffset": 30000})");
  // The message must have its times first, since the invitation learns from it when it was
  // fetched. Its deadline is 30 seconds after that, not after the creation, which lies at the
  // least moment here.
  invitation.CalculateTimes(message);
  EXPECT_EQ(invitation.invite_deadline, now + 30s);
}

TEST(NamePlate, OfTheOwnProfileHasWhatTheProfileHas) {
  const auto bare = GetNamePlateResponse::Of(ProfileWith("{}"));
  // Without a season save there is no trophy count, rather than a count of 0.
  EXPECT_FALSE(bare.clan || bare.total_trophy_count);

  const PlayerProfile profile = ProfileWith(R"({"displayName": "Ann", "rank": 4, "seasonSave": {"totalTrophyCount": 70},
      "clan": {"clan": {"name": "Owls", "power": 1, "isOwner": true, "joinedAtOffset": -9}}})");
  const auto plate = GetNamePlateResponse::Of(profile);
  EXPECT_EQ(std::tie(plate.display_name, plate.rank, plate.total_trophy_count, plate.clan->name),
            std::tuple("Ann", 4, 70, "Owls"));
  // Being the owner outweighs the power of 1 that was sent along.
  EXPECT_THAT(plate.clan->Power(), Optional(ClanPower::Owner));
  EXPECT_EQ(profile.clan->clan.JoinedAtTime(now), now - 9s);
  // With nothing set, the player's own clan makes him a member, while the clan on a plate leaves
  // the power open.
  EXPECT_EQ(ClanWidget().Power(), ClanPower::Member);
  EXPECT_EQ(NamePlateClan().Power(), std::nullopt);
}

TEST(Notification, IsTypedByItsMetadataOrStaysUntyped) {
  const auto parse = [](const std::string& metadata) {
    auto notification = FromJsonText<Notification>(R"({"createdAtOffset": -3, "metadata":)" + metadata + "}");
    notification.Parse(now);
    // The time is worked out whatever becomes of the metadata, so this holds for the untyped cases
    // too.
    EXPECT_EQ(notification.created_at, now - 3s);
    return notification.metadata;
  };
  const auto of_type = [&](const std::string& name) {
    // One text serves all types, and each kind picks the members that it needs. The message inside
    // counts in milliseconds, so -2000 is two seconds ago.
    return parse(R"({"type": "orvik.casualclans.v1.)" + name + R"(", "message": {"createdAtOffset": -2000},
        "member": {"id": "m"}, "clan": {"name": "Owls"}, "ban": {"bannedAtOffset": 0, "durationSeconds": 8}})");
  };
  EXPECT_EQ(dynamic_cast<const ClanReportMessageNotification&>(*of_type("ReportMessageRequest")).message.created_at,
            now - 2s);
  EXPECT_EQ(dynamic_cast<const ClanRequestNotification&>(*of_type("JoinClanRequest")).member->id, "m");
  EXPECT_EQ(dynamic_cast<const ClanInviteNotification&>(*of_type("InviteMemberRequest")).clan->name, "Owls");
  EXPECT_EQ(dynamic_cast<const ClanKickNotification&>(*of_type("DeleteMemberRequest")).type,
            NotificationMetadataType::ClanKick);
  EXPECT_EQ(dynamic_cast<const ClanBanNotification&>(*of_type("CreateBanRequest")).ban.deadline, now + 8s);
  // An unknown type, a missing one and null metadata all end as a null pointer and not as an
  // error.
  EXPECT_EQ(parse(R"({"type":"orvik.casualclans.v1.SomethingNew"})"), nullptr);
  EXPECT_EQ(parse("{}"), nullptr);
  EXPECT_EQ(parse("null"), nullptr);
}

TEST(CardShop, ShowsTheRarestFirstAndEqualOnesInTheirOrder) {
  auto shop = FromJsonText<CardShopItemsResponse>(R"({"refreshAtOffset": 3600, "shopItems": [{"character": null},
      {"character": {"id": "a", "rarity": "Rare"}}, {"character": {"id": "b", "rarity": "Legendary"}},
      {"character": {"id": "c", "rarity": "Rare"}}]})");
  shop.SortByRarity();
  shop.CalculateTimes(now);
  std::string order;
  for (const CardShopItem& item : shop.shop_items) order += item.character->id + ".";
  // Two rare cards keep the order in which they came, a before c. The item sent without a card
  // goes last, and its empty id leaves the final dot.
  EXPECT_EQ(order, "b.a.c..");
  EXPECT_EQ(shop.refresh_time, now + 1h);
}

TEST(PlayerChange, OfAnUnknownTypeIsInvalid) {
  EXPECT_EQ(PlayerChangeResponse::FromRaw({"orvik.players.v1.Profile"}).type, PlayerChangeType::Profile);
  // The full name is needed: the bare last part is as unknown as an empty or a new one. The rest
  // of the change is still read, so its next value of 4 survives.
  for (const char* type : {"", "Profile", "orvik.new"}) {
    const auto change = PlayerChangeResponse::FromRaw({type, {}, 4});
    EXPECT_EQ(std::pair(static_cast<int>(change.type), *change.next), std::pair(7, 4));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
