/*
 * Carries out a developer's shortcut at once on the state of the local server. Take finds the
 * shortcut's row in a table, which names a function and whether it runs once for the world, for
 * each player who is not an extra, or once for each clan with such a player. For the latter two it
 * sets call.player_id before every turn, and the functions reach their target through call.Me() or
 * MyClan(call). Where a clan matter needs somebody else to act, an extra of the same clan does so,
 * and without one nothing happens.
 */
#include "shortcuts.h"

#include <algorithm>
#include <set>
#include <string>

#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/clans.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "clans.h"
#include "company.h"
#include "contests.h"
#include "loot.h"
#include "passes.h"
#include "profile.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

void GivePacks(Call& call) {
  for (PackSlot& slot : call.Me().packs) {
    // Only empty slots are filled, and what is already in the others stays.
    if (slot.pack_id.empty()) slot = {World::supply_pack, call.Me().profile.rank};
  }
}

// Reaches only contests that are running and in which the player already has a run; it starts
// none.
template <class Change>
void ChangeRuns(Call& call, Change change) {
  for (const auto& [id, event] : call.events->live_events) {
    for (const Contest& contest : ContestsOf(event)) {
      CampaignRun* const run = call.Me().runs.Find(contest.id);
      if (run && PhaseOf(call, contest.times) == Phase::Running) change(contest, *run);
    }
  }
}

void EndWaits(Call& call) {
  for (PackSlot& slot : call.Me().packs) {
    // The earlier of the two, so that a moment already past is not moved up to now.
    if (slot.opens_at) slot.opens_at = std::min(*slot.opens_at, call.now);
  }
  for (GoalSlot& slot : call.Me().goals) {
    if (slot.next_at) slot.next_at = std::min(*slot.next_at, call.now);
  }
  call.Me().comes_back_at = {};
  ChangeRuns(call, [](const Contest& contest, CampaignRun& run) {
    // Energy above the maximum is kept: 7 of 5 stays 7, while 2 of 5 becomes 5.
    run.save.current_energy = std::max(run.save.current_energy, contest.campaign.max_energy);
  });
}

void GiveAwards(Call& call) {
  for (const char* const code : {"WELCOME", "MUSTER", "JOKER"}) Loot(call).Add(World::RewardsForCode(code)).Announce();
}

void GiveFeast(Call& call) {
  Loot(call).Add(World::RewardsForCode("FEAST")).Announce();
}

void GiveVictories(Call& call) {
  ChangeRuns(call, [&](const Contest& contest, const CampaignRun&) { AddVictory(call, contest); });
  AddMissionScore(call, {}, 100);
}

void GiveTrophies(Call& call) {
  for (const auto& [id, event] : call.events->live_events) {
    const LiveEventSaveData* const save = call.Me().live_events.Find(id);
    // AddTrophies would begin a season that has no save yet. Such seasons are left out here, so
    // the shortcut only adds to those the player has already begun.
    if (!event.season || !save || !save->season || PhaseOf(call, event) != Phase::Running) continue;
    const auto& counts = save->season->faction_trophy_count;
    // The strongest faction gets the trophies, which makes sure that they count towards the score.
    // With no faction yet, it is Aurelan.
    const auto best = std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.GetValue(); });
    AddTrophies(call, event, best == counts.end() ? Faction::Aurelan : best->GetKey(), 300);
  }
}

void GivePassPoints(Call& call) {
  AddPassPoints(call, 100);
}

void FulfilGoals(Call& call) {
  for (GoalSlot& slot : call.Me().goals) {
    // An empty slot needs a goal first, since the next line reads it.
    if (!slot.goal) GiveGoal(call.Me(), slot);
    const World::Goal& goal = World::GoalAfter(*slot.goal);
    // Moves the start back instead of raising the counter, which other goals may share. With a
    // counter of 12 and an amount of 5 the start becomes 7; with a counter of 2 it becomes -3.
    slot.counter_at_start = call.Me().Counter(goal.counter) - goal.amount;
  }
}

void GiveRank(Call& call) {
  const PlayerProfileBase& profile = call.Me().profile;
  const Rank* const next = At(World::Cards().ranks, profile.rank + 1);
  // The ranks hold totals, so only the difference is gained: 1200 for the next rank with 900 in
  // the wallet gives 300. At the last rank there is no next one and nothing happens.
  if (next) GainExperience(call.Me(), next->xp - profile.wallet.ValueOr(CurrencyIds::xp, 0));
}

void WinCageBattles(Call& call) {
  for (const auto& [id, cage] : World::TrainingCages().training_cages) {
    std::vector<bool>& won = call.Me().profile.training_cages.cage_results[id].battles_won;
    // Brings the list to the length of the cage, with new places not won, so that the search below
    // sees every battle. Each turn wins one more battle in each cage.
    won.resize(cage.battles.size());
    const auto next = std::ranges::find(won, false);
    if (next != won.end()) *next = true;
  }
}

void SendInvitation(Call& call) {
  Player& me = call.Me();
  for (const auto& [id, hall] : call.state.clans) {
    const auto is_theirs = [&](const Note& note) { return note.InvitesTo(id); };
    const bool is_welcome = !me.IsIn(id) && !BanOf(call, hall, me.id) && HasRoom(call, id);
    // Goes on to the next clan if this one is unsuitable or has already invited the player. The
    // first that is left sends the only invitation of this turn.
    if (!is_welcome || std::ranges::any_of(me.inbox, is_theirs)) continue;
    return Invite(call, id, me);
  }
}

void DropInvitation(Call& call) {
  std::vector<Note>& inbox = call.Me().inbox;
  const auto newest =
      std::ranges::find(inbox.rbegin(), inbox.rend(), NotificationMetadataType::ClanInvite, &Note::type);
  // The base of a reverse iterator lies one behind its element, hence the step. For the last of
  // three notes, base() is the end, and after std::next it is index 2, the note itself.
  if (newest != inbox.rend()) inbox.erase(std::next(newest).base());
}

bool CouldAskToJoin(const Call& call, const ClanHall& hall, const Player& player) {
  const auto is_theirs = [&](const Note& note) { return note.IsRequestOf(player.id); };
  // An owner would leave a clan without one, so owners do not ask.
  const bool could_come = !player.membership || player.membership->power != ClanPower::Owner;
  return player.is_extra && could_come && !player.IsIn(hall.clan.clan_id) && !BanOf(call, hall, player.id) &&
         std::ranges::none_of(hall.inbox, is_theirs);
}

void SendRequest(Call& call) {
  // Without this rank in a clan the player gets no request; it also comes before MyClan, which the
  // rest relies on.
  if (!IsOfficer(call.Me())) return;
  ClanHall& hall = MyClan(call);
  for (const auto& [id, player] : call.state.players) {
    if (!CouldAskToJoin(call, hall, player)) continue;
    // Leaves after the first extra that fits, so each turn brings one request.
    return Notify(call, hall.inbox, {.type = NotificationMetadataType::ClanRequest, .by = id});
  }
}

// Who may decide about the player's place in the clan; an owner hands it over first. Null if there is nobody else.
const Player* Superior(const Call& call) {
  const Player* const best = HighestExtraBeside(call, call.Me());
  // Changes the state: the extra becomes an owner while the player still is one. Callers must go
  // on to change or end the player's membership, as the three below do.
  if (best && call.Me().membership->power == ClanPower::Owner)
    call.PlayerWith(best->id).membership->power = ClanPower::Owner;
  return best;
}

void GiveAnotherRole(Call& call) {
  const Player* const superior = Superior(call);
  if (!superior) return;
  const ClanPower power = call.Me().membership->power;
  // A Member rises to Coowner, and anybody else goes down by one. This counts on the numeric order
  // of ClanPower, so a change to that order changes the roles given.
  ChangeRole(call, *superior, call.Me(),
             power == ClanPower::Member ? ClanPower::Coowner : static_cast<ClanPower>(static_cast<int>(power) - 1));
}

void SendAway(Call& call) {
  if (const Player* const superior = Superior(call)) Banish(call, *superior, call.Me(), 0);
}

void BanForAWeek(Call& call) {
  // Differs from SendAway only in the duration, which is 0 there and seven days here.
  if (const Player* const superior = Superior(call)) Banish(call, *superior, call.Me(), 7 * seconds_of_a_day);
}

void GrantRequests(Call& call) {
  const auto is_mine = [&](const Note& note) { return note.IsRequestOf(call.player_id); };
  for (const auto& [id, hall] : call.state.clans) {
    // Returns with the first request granted, so the loop does not go on over clans that the grant
    // may have changed.
    if (std::ranges::any_of(hall.inbox, is_mine)) return GrantRequest(call, id, call.player_id);
  }
}

// The newest text that this is true of, of those that are still there.
template <class IsWanted>
ChatLine* NewestText(ClanHall& hall, IsWanted is_wanted) {
  // Searches from the end, where the newest lines are. Deleted lines are sorted out before their
  // contents are parsed, and is_wanted sees only texts that are left. The pointer returned leads
  // into hall.chat and holds only until lines are added or removed there.
  const auto found = std::find_if(hall.chat.rbegin(), hall.chat.rend(), [&](const ChatLine& line) {
    return !line.deleted_at && FromJson<TextMessage>(line.contents).type == ClanMessageType::Text && is_wanted(line);
  });
  return found == hall.chat.rend() ? nullptr : &*found;
}

void DeleteMessage(Call& call) {
  const Player* const extra = HighestExtraBeside(call, call.Me());
  if (!extra) return;
  // The player's own text, deleted in the name of the extra.
  ChatLine* const line = NewestText(MyClan(call), [&](const ChatLine& line) { return line.author == call.player_id; });
  if (line) DeleteLine(call, *line, extra->id);
}

void SendMessage(Call& call) {
  ClanHall& hall = MyClan(call);
  // The length of the chat picks the text, so the choice moves on as the chat grows.
  const std::string text = World::SmallTalk(static_cast<int>(hall.chat.size()), hall.clan.language);
  if (const Player* const extra = HighestExtraBeside(call, call.Me()))
    Say(call, hall, extra->id, ToJson(TextMessage{.message = text}));
}

void SendChallenge(Call& call) {
  if (const Player* const extra = HighestExtraBeside(call, call.Me()))
    InviteToBattle(call, MyClan(call), extra->id, 1min);
}

void ReportMessage(Call& call) {
  const Player* const extra = HighestExtraBeside(call, call.Me());
  ClanHall& hall = MyClan(call);
  // A line that a note in the inbox already refers to is not reported again, so repeated turns
  // work back to older texts.
  const auto is_new = [&](const ChatLine& line) { return !With(hall.inbox, &Note::message_id, line.id); };
  const ChatLine* const line = NewestText(hall, is_new);
  if (!extra || !line) return;
  Notify(call, hall.inbox, {.type = NotificationMetadataType::ReportMessage, .by = extra->id, .message_id = line->id});
}

void ChangeClan(Call& call) {
  ClanHall& hall = MyClan(call);
  // Moves on by one with each use, so that notice and description change every time. A number of
  // 40 picks text 40 for the notice and 41 for the description.
  const int number = static_cast<int>(call.state.last_number++);
  hall.notice = World::SmallTalk(number, hall.clan.language);
  hall.clan.display_info.description = World::SmallTalk(number + 1, hall.clan.language);
  hall.updated_at = call.now;
}

// The card shop changes with its day, so it is brought to the last minute of that.
void EndOffers(Call& call) {
  State& state = call.state;
  const Instant end = state.offers_end_at = call.now + 1min;
  // Adds what is missing to the next full day at the moment the offers end. If 80000 seconds of
  // that day would have passed, 6400 are added, and the day turns exactly then.
  state.card_shop_ahead += seconds_of_a_day - (end.UnixSeconds() + state.card_shop_ahead) % seconds_of_a_day;
}

void NoteAll(const Call& call, Phase phase, OrderedMap<std::string, Instant>& moments) {
  OrderedMap<std::string, Instant> noted;
  for (const auto& [id, event] : call.events->live_events) {
    // A moment noted earlier is kept, so a second use does not postpone it. Building a new map
    // also drops events that are no longer listed.
    if (const Instant* const former = moments.Find(id)) {
      noted[id] = *former;
    } else if (PhaseOf(call, event) == phase) {
      noted[id] = call.now;
    }
  }
  moments = std::move(noted);
}

void EndEvents(Call& call) {
  NoteAll(call, Phase::Running, call.state.ended_early);
}

void ExpireEvents(Call& call) {
  // Takes only events that have ended, so a running one must go through EndEvents first.
  NoteAll(call, Phase::Ended, call.state.expired_early);
}

template <int days>
void Skip(Call& call) {
  // Never goes beyond the last day: two days before it, a week adds only two.
  call.state.days_ahead = std::min(call.state.days_ahead + days, World::last_day);
}

enum class Scope { World, EachPlayer, EachClan };
struct Way {
  Shortcut shortcut;
  void (*take)(Call& call);
  // The default serves the rows at the end of the table, which name no scope.
  Scope scope = Scope::World;
};
// Take dereferences the row it finds without a test, so every shortcut needs one here.
constexpr Way ways[] = {{Shortcut::GivePacks, &GivePacks, Scope::EachPlayer},
                        {Shortcut::EndWaits, &EndWaits, Scope::EachPlayer},
                        {Shortcut::GiveAwards, &GiveAwards, Scope::EachPlayer},
                        {Shortcut::GiveFeast, &GiveFeast, Scope::EachPlayer},
                        {Shortcut::GiveVictories, &GiveVictories, Scope::EachPlayer},
                        {Shortcut::GiveTrophies, &GiveTrophies, Scope::EachPlayer},
                        {Shortcut::GivePassPoints, &GivePassPoints, Scope::EachPlayer},
                        {Shortcut::FulfilGoals, &FulfilGoals, Scope::EachPlayer},
                        {Shortcut::GiveRank, &GiveRank, Scope::EachPlayer},
                        {Shortcut::WinCageBattles, &WinCageBattles, Scope::EachPlayer},
                        {Shortcut::SendInvitation, &SendInvitation, Scope::EachPlayer},
                        {Shortcut::DropInvitation, &DropInvitation, Scope::EachPlayer},
                        {Shortcut::SendRequest, &SendRequest, Scope::EachPlayer},
                        {Shortcut::ChangeRole, &GiveAnotherRole, Scope::EachPlayer},
                        {Shortcut::SendAway, &SendAway, Scope::EachPlayer},
                        {Shortcut::Ban, &BanForAWeek, Scope::EachPlayer},
                        {Shortcut::GrantRequest, &GrantRequests, Scope::EachPlayer},
                        {Shortcut::DeleteMessage, &DeleteMessage, Scope::EachPlayer},
                        {Shortcut::SendMessage, &SendMessage, Scope::EachClan},
                        {Shortcut::SendChallenge, &SendChallenge, Scope::EachClan},
                        {Shortcut::ReportMessage, &ReportMessage, Scope::EachClan},
                        {Shortcut::ChangeClan, &ChangeClan, Scope::EachClan},
                        {Shortcut::EndOffers, &EndOffers},
                        {Shortcut::EndEvents, &EndEvents},
                        {Shortcut::ExpireEvents, &ExpireEvents},
                        {Shortcut::SkipDay, &Skip<1>},
                        {Shortcut::SkipWeek, &Skip<7>}};

}  // namespace

void Take(Call& call, Shortcut shortcut) {
  const Way& way = *std::ranges::find(ways, shortcut, &Way::shortcut);
  if (way.scope == Scope::World) return way.take(call);
  std::set<std::string> clans;  // that have had their turn
  for (const auto& [id, player] : call.state.players) {
    if (player.is_extra) continue;
    call.player_id = id;
    // The insertion succeeds only the first time, so a clan has its turn in the name of the first
    // of its players that the loop meets, and later ones are passed over.
    if (way.scope == Scope::EachPlayer || (player.membership && clans.insert(player.membership->clan_id).second))
      way.take(call);
  }
}

}  // namespace OrvikGames::Tamsic::Server
