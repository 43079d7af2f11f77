/*
 * Keeps an ordered list of changes for each player who has asked for one, and hands it out by
 * offset while the caller waits. Tell compares two states and adds entries; an entry holds a
 * function instead of finished data, and NextChange runs it when the player fetches the entry. A
 * change that has lost its meaning by then gives null and is passed over. A player has no list
 * before the first call of NextChange, and Tell adds nothing for such a player.
 */
#include "feeds.h"

#include "api/records/player_changes.h"

#include "clans.h"
#include "profile.h"

namespace OrvikGames::Tamsic::Server {
namespace {

Json ProfilePayload(const Call& call) {
  return ToJson(ProfileOf(call, call.Me()));
}

// Nothing of a clan goes to a player who has left it since.
template <class Make>
auto ForMember(const std::string& clan_id, Make make) {
  // The returned function holds copies of clan_id and make, as it runs long after this call has
  // ended.
  return [=](const Call& call) { return call.Me().IsIn(clan_id) ? make(call, MyClan(call)) : Json(); };
}

std::vector<std::pair<std::string, ClanPower>> Roles(const State& state, const std::string& clan_id) {
  std::vector<std::pair<std::string, ClanPower>> roles;
  for (const Player* member : state.MembersOf(clan_id)) roles.emplace_back(member->id, member->membership->power);
  return roles;
}

}  // namespace

Later Feeds::NextChange(Call& call) {
  // Creates the list on first use, and from then on Tell fills it. A std::map keeps its entries in
  // place when others are added, so the function returned below may hold a reference.
  const Feed& feed = call.feeds.feeds_[call.player_id];
  const int end = static_cast<int>(feed.size());
  if (!call.query.contains("offset")) return [end](Call&) { return ToJson(PlayerChangeRawResponse{.next = end}); };

  int offset = FromJsonText<int>(call.Query("offset"));
  // Such as one from before the server was restarted.
  if (offset < 0 || offset > end) throw Refusal{"player_changed_abort", Json::Object{{"next", end}}, 409};

  return [&feed, offset,
          deadline = call.now + call.surroundings.options.feed_patience](Call& call) mutable -> std::optional<Json> {
    // Offset is kept between tries and moves past null payloads. With three entries, offset 1 and
    // null at 1, the answer is entry 2 with next 3.
    while (const Change* const change = At(feed, offset)) {
      ++offset;
      Json payload = change->payload(call);
      if (!payload.IsNull())
        return ToJson(
            PlayerChangeRawResponse{std::string(*ToEnumMemberString(change->type)), std::move(payload), offset});
    }
    if (call.now >= deadline) throw Refusal{"player_changed_timeout", Json::Object{{"next", offset}}, 408};
    return std::nullopt;
  };
}

void Feeds::Tell(const State& before, const State& after) {
  const bool has_time_moved = before.days_ahead != after.days_ahead || before.ended_early != after.ended_early;
  for (auto& [id, feed] : feeds_) {
    const Player &was = *before.players.Find(id), &is = *after.players.Find(id);
    if (was != is || has_time_moved) feed.push_back({PlayerChangeType::Profile, &ProfilePayload});
    TellOfInbox(feed, NotificationInboxType::Player, was.inbox, is.inbox);
    // Needs the same clan before and after. Joining or leaving changes the player, which the
    // profile change above already covers.
    if (is.membership && was.IsIn(is.membership->clan_id)) TellOfClan(feed, is, before, after);
  }
}

void Feeds::TellOfInbox(Feed& feed, NotificationInboxType type, const std::vector<Note>& before,
                        const std::vector<Note>& after) {
  const auto payload = [type](const Notification& notification) -> Json {
    return Json::Object{{"namespace", ToJson(type)}, {"notification", ToJson(notification)}};
  };
  // Notes are matched by id alone: one that keeps its id but changes its content adds nothing.
  for (const Note& note : before) {
    if (With(after, &Note::id, note.id)) continue;
    feed.push_back({PlayerChangeType::NotificationDeleted, [=](const Call&) { return payload({note.id}); }});
  }
  for (const Note& note : after) {
    if (With(before, &Note::id, note.id)) continue;
    feed.push_back({PlayerChangeType::NotificationCreated, [=](const Call& call) {
                      const std::vector<Note>* const inbox = InboxOf(call, type);
                      return inbox && With(*inbox, &Note::id, note.id) ? payload(NotificationOf(call, note)) : Json();
                    }});
  }
}

void Feeds::TellOfClan(Feed& feed, const Player& member, const State& before, const State& after) {
  using enum PlayerChangeType;
  const std::string& id = member.membership->clan_id;
  const ClanHall &was = *before.clans.Find(id), &is = *after.clans.Find(id);
  // Tell has already added a profile change if the member's own record differs, so one is added
  // here only if it does not.
  if (was.clan != is.clan || Roles(before, id) != Roles(after, id)) {
    // The profile holds the clan in short.
    if (*before.players.Find(member.id) == member) feed.push_back({Profile, &ProfilePayload});
    feed.push_back({ClanChanged,
                    ForMember(id, [](const Call& call, const ClanHall& hall) { return ToJson(PageOf(call, hall)); })});
  }
  if (was.notice != is.notice) {
    feed.push_back({ChannelChanged, ForMember(id, [](const Call&, const ClanHall& hall) {
                      return ToJson(GetChannelResponse{{{hall.notice}}});
                    })});
  }
  // Lines are compared and later fetched by index, so a line must keep its place in the chat.
  // Going from 5 lines to 6 sends index 5, and any earlier line that was altered.
  for (std::size_t line = 0; line < is.chat.size(); ++line) {
    if (line < was.chat.size() && was.chat[line] == is.chat[line]) continue;
    feed.push_back({MessageChanged, ForMember(id, [line](const Call& call, const ClanHall& hall) -> Json {
                      return Json::Object{{"message", ToJson(MessageOf(call, hall.chat[line]))}};
                    })});
  }
  if (IsOfficer(member)) TellOfInbox(feed, NotificationInboxType::Clan, was.inbox, is.inbox);
}

}  // namespace OrvikGames::Tamsic::Server
