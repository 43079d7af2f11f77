/*
 * Answers what a client asks about its player: profile, name, tutorial stages, objectives,
 * cosmetics and messages. AddPlayerRules at the end ties each function to its route; most of them
 * read or change the player from call.Me(). Conditions are checked with Require or Found before
 * anything is written, and the error code given there tells the client why. What was seen, visited
 * or owned is kept as marks on the player, which later calls ask for with Has.
 */
#include <algorithm>

#include "api/records/player_requests.h"
#include "api/records/profile_summary.h"
#include "engine/text/alphabet.h"
#include "engine/text/letter_case.h"
#include "engine/text/split.h"
#include "engine/text/utf8.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

#include "clans.h"
#include "contests.h"
#include "loot.h"
#include "profile.h"
#include "routes.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Claiming a goal and refreshing a slot both start this wait anew.
constexpr Duration time_between_goals = 4h;

PlayerProfileResponse GetProfile(Call& call) {
  return ProfileOf(call, call.Me());
}

GetNamePlateResponse GetNamePlate(Call& call) {
  return NamePlateOf(call, call.ids[0]);
}

// As in the collection of the player, which shows the cards of events only to those who own them.
struct CardCount {
  int discovered = 0, total = 0;
};

// A card of an event that the player lacks is left out of the total as well, so a full collection
// can be reached without it and discovered never exceeds total.
CardCount CountCards(const Player& player) {
  CardCount count;
  for (const auto& [id, card] : World::Cards().characters) {
    const bool is_owned = player.cards.ValueOr(id, {}).quantity > 0;
    count.discovered += is_owned;
    count.total += is_owned || !card->is_event_card.value_or(false);
  }
  // Those who only fill the clans have few cards, which would look odd beside their victories.
  if (player.is_extra) count.discovered = std::min(20 + 2 * player.profile.rank, count.total);
  // For one of the extras at rank 10, discovered has become 40, or the total if that is less.
  return count;
}

GetProfileSummaryResponse GetProfileSummary(Call& call) {
  const Player& player = call.PlayerWith(call.ids[0]);
  const GetNamePlateResponse plate = NamePlateOf(call, player.id);
  const CardCount cards = CountCards(player);
  using namespace World::Counter;
  // Filled by position, so the order here must follow the order of the record's fields.
  GetProfileSummaryResponse summary = {plate.id,
                                       plate.display_name,
                                       plate.rank,
                                       plate.customisation,
                                       RankedSaveOf(call, player),
                                       {.total_battles_won = player.Counter(battles_won),
                                        .ranked_battles_won = player.Counter(ranked_battles_won),
                                        .campaign_battles_won = player.Counter(campaign_battles_won),
                                        .bodyguards_killed = player.Counter(bodyguards_killed),
                                        .cards_discovered = cards.discovered,
                                        .cards_total = cards.total,
                                        .honour_rank = World::HonourRankAt(player.profile.rank)}};
  // Without a warlord in the war deck, the favourite stays unset.
  if (const Character* const warlord = WarlordOf(player, DeckType::war))
    summary.basic_stats.favourite_warlord = warlord->name;
  if (player.membership) summary.clan = WidgetOf(call, player.membership->clan_id, &player);
  // This concerns the clan of the caller, not that of the player who is looked at: it tells
  // whether the caller's clan has banned them.
  if (call.Me().membership) summary.ban = BanOf(call, MyClan(call), player.id);
  return summary;
}

// Also of the blanks that only look like nothing.
bool IsBlank(std::string_view name) {
  constexpr std::u32string_view blanks =
      U" \u00A0\u00AD\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A\u200B\u200C\u200D\u2060\u3000"
      U"\uFEFF";
  // Compares whole letters, since many of these blanks take several bytes in UTF-8. An empty name
  // has nothing but blanks, too, and counts as blank.
  return LettersOf(name).find_first_not_of(blanks) == std::u32string::npos;
}

// The caller is passed over, so that a player may change only the case of his own name. Players
// without a name count as empty, which no sought name equals, since ChangeName refuses blank ones
// first. Lowering both sides by the same fixed language keeps the result independent of what the
// client speaks.
bool IsTaken(const Call& call, std::string_view name) {
  const std::string sought = LowerCased(name, "en");
  return std::ranges::any_of(call.state.players, [&](const auto& entry) {
    const auto& [id, player] = entry;
    return id != call.player_id && LowerCased(player.profile.display_name.value_or(""), "en") == sought;
  });
}

void ChangeName(Call& call, const PlayerChangeNameRequest& request) {
  const std::string_view name = Trim(request.display_name);
  // Measured after trimming, so blanks around a name neither count towards its length nor get
  // stored.
  Require(!IsBlank(name) && LengthOf(name) <= World::Cards().consts.display_name_length, "invalid_display_name");
  Require(!IsTaken(call, name), "display_name_taken");
  call.Me().profile.display_name = name;
}

void ClearEvents(Call& call, const PlayerClearEventsRequest& request) {
  // The ids come as one text with commas between them. The events are kept as JSON, so each is
  // read back to learn its id; an id that matches none removes nothing.
  for (const std::string_view id : Split(request.events_to_clear, ',')) {
    std::erase_if(call.Me().events, [id](const Json& event) { return FromJson<Event>(event).id == id; });
  }
}

void CompleteStage(Call& call, const CompleteFtueRequest& request) {
  std::vector<std::string>& stages = call.Me().profile.ftue_stages_complete;
  Require(!request.stage.empty(), "invalid_stage");
  // Telling of a stage again succeeds, but does not list it twice.
  if (std::ranges::count(stages, request.stage) == 0) stages.push_back(request.stage);
}

// The tutorial's goals are followed by others at once, so that a first evening need not end with them.
void ContinueAfterTutorial(Player& player) {
  // AddPlayer fills the three slots, which makes goals_given 3. It only ever grows: once a slot
  // has been refreshed or this function has given three more, it no longer equals the number of
  // slots, and the usual wait applies.
  const bool are_first_goals = player.goals_given == std::ssize(player.goals);
  if (!are_first_goals || std::ranges::any_of(player.goals, [](const GoalSlot& slot) { return slot.goal.has_value(); }))
    return;
  // GiveGoal replaces the whole slot, and with it the wait that ClaimObjective has just set.
  for (GoalSlot& slot : player.goals) GiveGoal(player, slot);
}

void ClaimObjective(Call& call, const ClaimObjectiveRequest& request) {
  GoalSlot& slot = Found(At(call.Me().goals, request.objective_slot_index), "objective_not_found");
  // A copy, which is still needed for its reward after the slot has been emptied below.
  const std::optional<Objective> objective = ObjectiveIn(call.Me(), slot);
  Require(objective && objective->current_amount >= objective->amount_needed, "objective_not_complete");
  // Only the time is set, so the goal is gone and the same one cannot be claimed twice.
  slot = {.next_at = call.now + time_between_goals};
  GainExperience(call.Me(), objective->xp_reward);
  // Must come after the slot is emptied, since it acts only when no slot holds a goal.
  ContinueAfterTutorial(call.Me());
}

void RefreshObjective(Call& call, const RefreshObjectiveSlotRequest& request) {
  GoalSlot& slot = Found(At(call.Me().goals, request.objective_slot_index), "objective_not_found");
  // A slot without a time is refused, as are those of a new player until their goal is claimed.
  // Whether a goal is still in the slot is not asked: once the time has come, an unfinished one is
  // replaced.
  Require(slot.next_at && *slot.next_at <= call.now, "objective_not_due");
  GiveGoal(call.Me(), slot);
  // Has to follow GiveGoal, which clears the time along with the rest of the slot.
  slot.next_at = call.now + time_between_goals;
}

void SeeObjectives(Call& call) {
  for (GoalSlot& slot : call.Me().goals) slot.seen = true;
}

void RewardCommunityLink(Call& call) {
  const std::string community = call.Query("community");
  Require(community == "discord" || community == "facebook" || community == "twitch", "unknown_community");
  // The mark is set and tested in one step, so each of the three communities pays its gems once.
  Require(call.Me().Mark("visited", community), "community_link_already_rewarded");
  Loot(call).Add({RewardType::Currency, CurrencyIds::gems, 10}).Announce();
}

// A negative rank_unlock means that no rank brings the item; then the player must have been given
// it, which the mark "owns" records.
bool Owns(const Player& player, const CustomisationItem& item) {
  return item.rank_unlock >= 0 ? player.profile.rank >= item.rank_unlock : player.Has("owns", item.id);
}

GetCustomisationResponse GetCosmetics(Call& call) {
  GetCustomisationResponse response = {World::Cosmetics(call.language)};
  for (CustomisationItem& item : response.customisation) {
    item.unlocked = Owns(call.Me(), item);
    // What is there from rank 0 is never shown as new.
    item.seen = item.rank_unlock == 0 || call.Me().Has("seen", item.id);
  }
  return response;
}

void SelectCosmetics(Call& call, const SelectCustomisationsRequest& request) {
  // The types are named as the keys of the record.
  Json chosen = ToJson(call.Me().profile.customisation);
  for (const auto& [id, type] : request.items) {
    const CustomisationItem* const item = With(World::Cosmetics(), &CustomisationItem::id, id);
    // An empty id takes off what was worn and needs no owner. Otherwise the item must exist, be of
    // the named type and belong to the player.
    Require(id.empty() || (item && EqualsInAnyCase(item->type, type) && Owns(call.Me(), *item)),
            "customisation_locked");
    chosen[type] = id;
  }
  // Written only after all items have passed, so one locked item leaves the former choice whole.
  call.Me().profile.customisation = FromJson<PlayerCustomisations>(chosen);
}

void SeeCosmetics(Call& call, const SeenCustomisationsRequest& request) {
  for (const CustomisationItemId& item : request.items_seen) call.Me().Mark("seen", item.id);
}

// An event that is no longer known counts as over. A target that is not the id of an event, such
// as another page, never does.
bool IsOver(const Call& call, std::string_view event_id) {
  const LiveEvent* const event = call.events->live_events.Find(event_id);
  return World::IsEventId(event_id) && (!event || PhaseOf(call, *event) == Phase::Ended);
}

// One at a time, since each stands between the player and his game. Newcomers have enough to read.
GetMessagesResponse GetNews(Call& call, const GetMessagesRequest& request) {
  if (request.context != "frontend" || call.Me().profile.rank < World::Cards().consts.campaigns_unlock_rank) return {};
  GetMessagesResponse news = World::News(call.language);
  // Sorted out before the list is cut to one, so that a message already seen cannot hide the next.
  std::erase_if(news.messages, [&](const InAppMessage& message) {
    return call.Me().Has("seen", message.delivery_id) || IsOver(call, message.content->button->target_id);
  });
  if (news.messages.size() > 1) news.messages.resize(1);
  for (InAppMessage& message : news.messages) {
    std::string& image = message.content->image;
    // The address is the one by which this client reaches the server, so it is put in front for
    // each answer. A message without an image keeps none.
    if (!image.empty()) image.insert(0, call.server_address + "/LiveAssets/");
  }
  return news;
}

void NoteFeedback(Call& call, const SendMessageFeedbackRequest& request) {
  // This mark is what GetNews looks for: once a message has been displayed, the next one gets its
  // turn. Other actions are accepted without effect.
  if (request.action == "displayed") call.Me().Mark("seen", request.delivery_id);
}

}  // namespace

void AddPlayerRules(Routes& routes) {
  routes.Add("GET /players/v4/me/", &GetProfile);
  // The star stands for the id of a player, which the function reads as call.ids[0].
  routes.Add("GET /profiles/v1/*", &GetProfileSummary);
  routes.Add("GET /profiles/v1/*/nameplate", &GetNamePlate);
  routes.Add("POST /players/v4/me/change-name", &ChangeName);
  routes.Add("POST /players/v4/me/clear-events", &ClearEvents);
  routes.Add("POST /players/v4/me/community-link-clicked", &RewardCommunityLink);
  routes.Add("POST /players/v2/me/complete-ftue", &CompleteStage);
  routes.Add("POST /players/v2/me/claim-objective", &ClaimObjective);
  routes.Add("POST /players/v2/me/refresh-objective-slot", &RefreshObjective);
  routes.Add("POST /players/v2/me/seen-objectives", &SeeObjectives);
  // Acknowledged routes have no function here, so none of the rules above runs for them.
  routes.Acknowledge("POST /players/v4/me/update-attributes");
  routes.Acknowledge("POST /players/v2/me/rate-game-shown");
  routes.Acknowledge("POST /players/v2/me/track");

  routes.Add("GET /customisation/v1/", &GetCosmetics);
  routes.Add("POST /customisation/v1/select", &SelectCosmetics);
  routes.Add("POST /customisation/v1/seen", &SeeCosmetics);

  routes.Add("POST /messages/v1/inapp-messages", &GetNews);
  routes.Add("POST /messages/v1/inapp-messages/feedback", &NoteFeedback);
  routes.Acknowledge("POST /messages/v1/push/register");
}

}  // namespace OrvikGames::Tamsic::Server
