/*
 * Answers simple questions about players, clans and matches, and names the fields of each record
 * kept in the state. A player's marks remember what has happened once, and the former clans
 * remember where the player was at an earlier time. Each Describe pairs a key with a member, and
 * records nest: State holds players, clans and matches, which hold the smaller ones. A new member
 * needs an entry in its Describe to be among the fields.
 */
#include "state.h"

#include <algorithm>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic::Server {

bool Player::Has(std::string_view what, std::string_view id) const {
  // A mark is one text, kind and id with a space between. Has and Mark must build it alike, or a
  // mark would not be found again.
  return std::ranges::count(marks, Format("{0} {1}", what, id)) > 0;
}

bool Player::Mark(std::string_view what, std::string_view id) {
  // False tells the caller that it was marked before, so one call both tests and marks.
  if (Has(what, id)) return false;
  marks.push_back(Format("{0} {1}", what, id));
  return true;
}

std::string Player::ClanAt(Instant moment) const {
  // The present clan comes first, but only from the moment of joining; for anything earlier the
  // former clans are searched.
  if (membership && membership->since <= moment) return membership->clan_id;
  // The start belongs to the stay and the end does not: from 10 to 20 includes 10 and 19, but not
  // 20. Somebody who changes clans at 20 is thus never in both.
  const auto was_there = [&](const FormerClan& clan) { return clan.since <= moment && moment < clan.until; };
  const auto found = std::ranges::find_if(former_clans, was_there);
  return found == former_clans.end() ? "" : found->clan_id;
}

void Player::LeaveClan(Instant at) {
  constexpr Duration memory = 60 * 24h;  // longer than any event of a clan
  if (!membership) return;
  // Forgets stays that ended more than 60 days before this one, so the list does not grow without
  // end.
  std::erase_if(former_clans, [&](const FormerClan& clan) { return clan.until < at - memory; });
  // Must come before the reset, which destroys the values copied here.
  former_clans.push_back({membership->clan_id, membership->since, at});
  membership.reset();
}

std::vector<const Player*> State::MembersOf(std::string_view clan_id) const {
  std::vector<const Player*> members;
  for (const auto& [id, player] : players) {
    // The pointers lead into the state itself, so they are good only as long as no player is added
    // or removed.
    if (player.IsIn(clan_id)) members.push_back(&player);
  }
  return members;
}

const Match* State::MatchWith(std::string_view token) const {
  // Matches are not keyed by their token, so all are searched in turn. Null if none has it.
  const auto found = std::ranges::find_if(matches, [&](const auto& entry) { return entry.GetValue().token == token; });
  return found == matches.end() ? nullptr : &(*found).GetValue();
}

void OwnedCard::Describe(Fields<OwnedCard>& fields) {
  using Self = OwnedCard;
  // Each call takes a key and a member and can be followed by the next. The key is separate from
  // the name in C++, so a member can be renamed while its key stays.
  fields("quantity", &Self::quantity)("spent", &Self::spent)("level", &Self::level)("seen", &Self::seen);
}

void PackSlot::Describe(Fields<PackSlot>& fields) {
  using Self = PackSlot;
  fields("packId", &Self::pack_id)("rank", &Self::rank)("opensAt", &Self::opens_at);
}

void GoalSlot::Describe(Fields<GoalSlot>& fields) {
  using Self = GoalSlot;
  // The counter at the start is kept rather than the progress, which is why FulfilGoals can
  // complete a goal by moving it.
  fields("goal", &Self::goal)("counterAtStart", &Self::counter_at_start)("seen", &Self::seen)("nextAt", &Self::next_at);
}

void CampaignRun::Describe(Fields<CampaignRun>& fields) {
  fields("save", &CampaignRun::save)("energyAt", &CampaignRun::energy_at);
}

void Note::Describe(Fields<Note>& fields) {
  fields("id", &Note::id)("type", &Note::type)("at", &Note::at)("by", &Note::by)("clanId", &Note::clan_id);
  fields("messageId", &Note::message_id)("duration", &Note::duration);
}

void Membership::Describe(Fields<Membership>& fields) {
  using Self = Membership;
  fields("clanId", &Self::clan_id)("power", &Self::power)("since", &Self::since);
}

void FormerClan::Describe(Fields<FormerClan>& fields) {
  fields("clanId", &FormerClan::clan_id)("since", &FormerClan::since)("until", &FormerClan::until);
}

void Player::Describe(Fields<Player>& fields) {
  fields("id", &Player::id)("token", &Player::token)("isExtra", &Player::is_extra)("profile", &Player::profile);
  fields("cards", &Player::cards)("packs", &Player::packs)("goals", &Player::goals)("goalsGiven", &Player::goals_given);
  // "events" and "liveEvents" are two different members, so their keys must not be mixed up.
  fields("events", &Player::events)("runs", &Player::runs)("liveEvents", &Player::live_events);
  fields("comesBackAt", &Player::comes_back_at)("marks", &Player::marks)("membership", &Player::membership);
  fields("formerClans", &Player::former_clans);
  fields("inbox", &Player::inbox)("identities", &Player::identities)("deletionAt", &Player::deletion_at);
}

void Ban::Describe(Fields<Ban>& fields) {
  fields("memberId", &Ban::member_id)("at", &Ban::at)("duration", &Ban::duration);
}

void ChatLine::Describe(Fields<ChatLine>& fields) {
  using Self = ChatLine;
  fields("id", &Self::id)("author", &Self::author)("clientId", &Self::client_id)("contents", &Self::contents);
  // A deleted line stays in the chat with the time and the one who did it; NewestText tells it by
  // that time.
  fields("at", &Self::at)("editedAt", &Self::edited_at)("deletedAt", &Self::deleted_at)("deletedBy", &Self::deleted_by);
  fields("openUntil", &Self::open_until);
}

void ClanHall::Describe(Fields<ClanHall>& fields) {
  using Self = ClanHall;
  fields("clan", &Self::clan)("updatedAt", &Self::updated_at)("dedicatedAt", &Self::dedicated_at);
  fields("notice", &Self::notice)("chat", &Self::chat)("bans", &Self::bans)("inbox", &Self::inbox);
}

void Stake::Describe(Fields<Stake>& fields) {
  fields("mode", &Stake::mode)("id", &Stake::id)("index", &Stake::index);
}

void Match::Describe(Fields<Match>& fields) {
  fields("token", &Match::token)("port", &Match::port)("stake", &Match::stake)("battle", &Match::battle);
  fields("payload", &Match::payload);
}

void State::Describe(Fields<State>& fields) {
  // Days ahead, the end of the offers, the shift of the card shop and the events ended or expired
  // early are what the shortcuts for the whole world change.
  fields("foundedAt", &State::founded_at)("daysAhead", &State::days_ahead);
  fields("offersEndAt", &State::offers_end_at)("cardShopAhead", &State::card_shop_ahead);
  fields("endedEarly", &State::ended_early)("expiredEarly", &State::expired_early);
  fields("players", &State::players)("clans", &State::clans)("matches", &State::matches);
  // Part of the record so that numbers go on from where they were instead of beginning again.
  fields("lastNumber", &State::last_number);
}

}  // namespace OrvikGames::Tamsic::Server
