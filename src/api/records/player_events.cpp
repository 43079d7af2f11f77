/*
 * Reads player events, whose record type is chosen by a short tag under the key "t".
 * Event::FromRaw fetches the tag and hands it to ReadAsOneOf, which tries the listed event types
 * in order and reads the JSON as the first one that matches. An unlisted tag throws, so callers
 * that read several events must guard each one, as PlayerProfile::FromRaw does. The Describe
 * functions list the keys, with the common ones taken over from Event.
 */
#include "api/records/player_events.h"

#include <stdexcept>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

// Checks one type per call and passes the rest of the list on. A tag that belongs to the third
// type fails two comparisons, recurses twice and is read there. Each type in the list must have a
// static tag, and with duplicate tags the earlier type would win.
template <class Kind, class... Others>
Shared<const Event> ReadAsOneOf(std::string_view tag, const Json& source) {
  if (tag == Kind::tag) return FromJson<Shared<const Kind>>(source);
  // This has to be if constexpr. With a plain if, the call with an empty list would still be
  // compiled for the last type, and there is no Kind left to fill in.
  if constexpr (sizeof...(Others) > 0) {
    return ReadAsOneOf<Others...>(tag, source);
  } else {
    // Reached only when the last type has been compared too, so the message names a tag that fits
    // none of them.
    throw std::runtime_error(Format("Event.ParseFromRaw(): Unhandled eventType '{0}'", tag));
  }
}

}  // namespace

Shared<const Event> Event::FromRaw(const Json& source) {
  const Json* const tag = source.Find("t");
  // A new event type must be added to this list, or its tag throws. If "t" is missing or isn't
  // text, the search still runs, with the fallback text as its tag. That string is a temporary,
  // but it lives until the whole call has returned, so the string_view stays valid through the
  // recursion.
  return ReadAsOneOf<AwardItemsEvent, RankUpEvent, HonourRankUpEvent, ReceiveBattleRewardsEvent, XPAwardedEvent,
                     TrophiesAwardedEvent>(tag && tag->AsText() ? *tag->AsText() : "", source);
}

void Event::Describe(Fields<Event>& fields) {
  // The key "t" here is the same one FromRaw looks up, so the two must change together.
  fields("t", &Event::event_type)("id", &Event::id)("reason", &Event::reason);
}

void AwardEventInventoryItem::Describe(Fields<AwardEventInventoryItem>& fields) {
  using Self = AwardEventInventoryItem;
  fields("id", &Self::id)("quantity", &Self::quantity)("slot", &Self::slot);
  fields("previousQuantity", &Self::previous_quantity)("dedicationQuantity", &Self::dedication_quantity);
}

void AwardEventWildcard::Describe(Fields<AwardEventWildcard>& fields) {
  using Self = AwardEventWildcard;
  fields("id", &Self::id)("quantity", &Self::quantity)("newTotal", &Self::new_total)("maxTotal", &Self::max_total);
}

void AwardEventCustomisationItem::Describe(Fields<AwardEventCustomisationItem>& fields) {
  fields("id", &AwardEventCustomisationItem::id)("type", &AwardEventCustomisationItem::type);
}

void AwardItemsEvent::Describe(Fields<AwardItemsEvent>& fields) {
  using Self = AwardItemsEvent;
  fields.Inherit<Event>();
  // Several keys differ from their members, such as "currency" for awarded_currency and
  // "totalTrophies" for trophy_count. Search for both names when tracing a value.
  fields("currency", &Self::awarded_currency)("inventory", &Self::awarded_items)("wildcards", &Self::awarded_wildcards);
  fields("customisation", &Self::awarded_customisations)("tournamentBracketPrizes", &Self::tournament_bracket_prizes);
  fields("tournamentBracket", &Self::tournament_bracket)("tournamentId", &Self::tournament_id);
  fields("campaignAssetId", &Self::campaign_asset_id)("tournamentName", &Self::tournament_name);
  fields("tournamentDesc", &Self::tournament_desc)("tournamentPosition", &Self::tournament_position);
  fields("liveEventType", &Self::live_event_type)("rewards", &Self::rewards)("totalTrophies", &Self::trophy_count);
  fields("dedication", &Self::dedication)("tournamentScore", &Self::tournament_score);
  fields("tournamentPrizeSummary", &Self::tournament_prize_summary);
  // The clan results have their own keys beside those of the tournament, so one event can carry
  // both.
  fields("clanTournamentBracketPrizes", &Self::clan_tournament_bracket_prizes);
  fields("clanTournamentBracket", &Self::clan_tournament_bracket);
  fields("clanTournamentPosition", &Self::clan_tournament_position);
  fields("clanTournamentScore", &Self::clan_tournament_score);
  fields("clanTournamentPrizeSummary", &Self::clan_tournament_prize_summary);
  fields("hasClanLeaderboard", &Self::has_clan_leaderboard);
}

void RankUpEvent::RewardContents::Describe(Fields<RewardContents>& fields) {
  using Self = RewardContents;
  fields("deckPoints", &Self::deck_points)("deckSlots", &Self::deck_slots);
  fields("unlockedCharacters", &Self::unlocked_characters)("currencyAwarded", &Self::currency_awarded);
  fields("unlockedCustomisation", &Self::unlocked_customisation)("wildcardCaps", &Self::wildcard_caps);
  fields("wildcardChance", &Self::wildcard_chance);
}

void RankUpEvent::Describe(Fields<RankUpEvent>& fields) {
  fields.Inherit<Event>();
  // The key is "reward" and holds a RewardContents, whereas HonourRankUpEvent uses "rewards" with
  // the Rewards record. The two are not interchangeable.
  fields("rank", &RankUpEvent::rank)("reward", &RankUpEvent::reward);
}

void Rewards::Describe(Fields<Rewards>& fields) {
  using Self = Rewards;
  fields("currency", &Self::awarded_currency)("inventory", &Self::awarded_items);
  fields("customisation", &Self::awarded_customisations);
}

void HonourRankUpEvent::Describe(Fields<HonourRankUpEvent>& fields) {
  fields.Inherit<Event>();
  fields("honourRank", &HonourRankUpEvent::honour_rank)("rewards", &HonourRankUpEvent::rewards);
}

void ReceiveBattleRewardsEvent::Describe(Fields<ReceiveBattleRewardsEvent>& fields) {
  using Self = ReceiveBattleRewardsEvent;
  fields.Inherit<Event>();
  // Currency and inventory sit directly in the event here, not inside a nested Rewards.
  fields("currency", &Self::awarded_currency)("inventory", &Self::awarded_items);
  fields("warlordsKilled", &Self::warlords_killed)("bodyguardsKilled", &Self::bodyguards_killed);
  fields("battlepassXpAwarded", &Self::battlepass_xp_awarded);
}

void XPAwardedEvent::Describe(Fields<XPAwardedEvent>& fields) {
  fields.Inherit<Event>();
  fields("currency", &XPAwardedEvent::awarded_currency);
}

void TrophiesAwardedEvent::Describe(Fields<TrophiesAwardedEvent>& fields) {
  using Self = TrophiesAwardedEvent;
  fields.Inherit<Event>();
  fields("trophyDelta", &Self::trophy_delta)("trophyFaction", &Self::trophy_faction);
  fields("trophyScoreDelta", &Self::trophy_score_delta)("isTamsic", &Self::is_tamsic);
}

}  // namespace OrvikGames::Tamsic
