/*
 * Looks for one thing an extra should do now, and returns it as a function that does it later on a
 * call that may change the state. The search itself only reads. In each clan, a neglected request
 * to join goes before an answer to the last line of the chat. The returned functions hold copies
 * of ids and text, not references, and look the clan up again when they run.
 */
#include "company.h"

#include <algorithm>
#include <ranges>

#include "server/world/clans.h"

#include "clans.h"
#include "profile.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// How long a request or a line of chat must have waited before an extra reacts to it.
constexpr Duration hesitation = 8s;
// Between two answers, so that nobody gets one to each line.
constexpr Duration silence = 1min;
// Players who have written within this time talk among themselves.
constexpr Duration talk = 1h;

// Walks back from the newest line and stops at the first that is more than an hour old, so the
// chat must be in order of time. The author's own lines don't count against him, however many
// there are.
bool IsLeftAlone(const Call& call, const ClanHall& hall, const ChatLine& last) {
  for (const ChatLine& line : hall.chat | std::views::reverse) {
    const bool is_by_extra = call.PlayerWith(line.author).is_extra;
    if (line.at + talk < call.now) break;
    if (is_by_extra ? line.at + silence > call.now : line.author != last.author) return false;
  }
  return true;
}

// Empty if there is nothing to be said.
std::string AnswerTo(const Call& call, const ClanHall& hall) {
  // Must come first, as an empty chat has no last line to read.
  if (hall.chat.empty()) return {};
  const ChatLine& last = hall.chat.back();
  const Player& author = call.PlayerWith(last.author);
  if (author.is_extra || last.deleted_at || last.at + hesitation > call.now || !IsLeftAlone(call, hall, last))
    return {};
  const ClanMessageType type = FromJson<TextMessage>(last.contents).type;
  if (type == ClanMessageType::ClanJoined) return World::Welcome(DisplayNameOf(author), hall.clan.language);
  // The length of the chat picks the reply, so asking again about the same chat gives the same
  // text.
  return type == ClanMessageType::Text ? World::Reply(static_cast<int>(hall.chat.size()), hall.clan.language) : "";
}

// One that an extra could answer, and no player who is there.
const Note* NeglectedRequest(const Call& call, const ClanHall& hall) {
  const auto is_neglected = [&](const Note& note) {
    return note.type == NotificationMetadataType::ClanRequest && !call.PlayerWith(note.by).is_extra &&
           note.at + hesitation <= call.now;
  };
  const auto found = std::ranges::find_if(hall.inbox, is_neglected);
  if (found == hall.inbox.end()) return nullptr;
  std::vector<const Player*> officers = call.state.MembersOf(hall.clan.clan_id);
  std::erase_if(officers, [](const Player* member) { return !IsOfficer(*member); });
  const bool is_left_to_extras =
      std::ranges::any_of(officers, &Player::is_extra) &&
      std::ranges::none_of(officers, [&](const Player* officer) { return IsThere(call, *officer); });
  // Points into the inbox, so it holds only until the inbox changes.
  return is_left_to_extras ? &*found : nullptr;
}

}  // namespace

// Ends at the first clan where something is due, so what waits in others takes further calls.
std::function<void(Call& call)> NextDeedOfExtras(const Call& call) {
  for (const auto& [id, hall] : call.state.clans) {
    if (const Note* const request = NeglectedRequest(call, hall))
      return [clan_id = id, player_id = request->by](Call& call) { GrantRequest(call, clan_id, player_id); };
    const std::string answer = AnswerTo(call, hall);
    const Player* const speaker =
        answer.empty() ? nullptr : HighestExtraBeside(call, call.PlayerWith(hall.chat.back().author));
    // The author may have moved to another clan since he wrote, and the extra found beside him
    // would then belong there.
    if (speaker && speaker->IsIn(id)) {
      return [clan_id = id, speaker_id = speaker->id, answer](Call& call) {
        Say(call, call.state.clans[clan_id], speaker_id, ToJson(TextMessage{.message = answer}));
      };
    }
  }
  return {};
}

const Player* HighestExtraBeside(const Call& call, const Player& player) {
  if (!player.membership) return nullptr;
  std::vector<const Player*> extras = call.state.MembersOf(player.membership->clan_id);
  std::erase_if(extras, [](const Player* member) { return !member->is_extra; });
  // Among extras of equal power, the first in the list of members is taken.
  const auto highest =
      std::ranges::max_element(extras, {}, [](const Player* extra) { return extra->membership->power; });
  return highest == extras.end() ? nullptr : *highest;
}

void GrantRequest(Call& call, const std::string& clan_id, const std::string& player_id) {
  // Goes before the attempt, or a request that is refused would be found due again and again. The
  // id passed in must not be a reference into this inbox, as the erasing would change it.
  std::erase_if(call.state.clans[clan_id].inbox, [&](const Note& note) { return note.IsRequestOf(player_id); });
  Player& player = call.PlayerWith(player_id);
  if (IsBoundToLead(call, player)) return;
  try {
    Admit(call, clan_id, player);
  } catch (const Refusal&) {
    // There is no room any more, say. It is refused before anything has changed.
  }
}

}  // namespace OrvikGames::Tamsic::Server
