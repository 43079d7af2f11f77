/*
 * Builds the PlayerProfile that the game works with from a PlayerProfileResponse. FromRaw copies
 * the shared fields, turns offsets into moments, reads the events and prepares the cards. It keeps
 * the response in the new profile, because the next refresh compares its cards with these and
 * reuses the ones that haven't changed. Missing required parts throw and stop the whole profile.
 * The Describe functions below list the JSON keys of the response and its parts.
 */
#include "api/records/player_profile.h"

#include <map>
#include <stdexcept>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

using std::chrono::seconds;

// Returns a reference into the optional itself, so the optional must outlive its use. Only a
// missing value throws; an empty list is accepted.
template <class T>
const T& Required(const std::optional<T>& member, const std::string& key) {
  if (!member) throw std::invalid_argument("The profile has no " + key + ".");
  return *member;
}

// Null if the card has changed, or is new.
const Shared<const Character>* FindUnchanged(const PlayerProfile* previous, const std::string& id,
                                             const Character& source) {
  // There is nothing to compare with on the first load, or when the previous profile kept no
  // response or no cards.
  if (!previous || !previous->response || !previous->response->cards) return nullptr;
  const Shared<const Character>* const old_source = previous->response->cards->Find(id);
  // Compares raw card with raw card. The ones in previous->cards have been through WithTextKeys,
  // so comparing with those could report a change where the server sent none. The result points
  // into the previous profile.
  return old_source && **old_source == source ? previous->cards.Find(id) : nullptr;
}

}  // namespace

std::optional<GachaSlot> GachaSlot::FromRaw(const std::optional<PlayerProfileGachaSlotItem>& source, Instant now) {
  // An empty slot stays in the list as nullopt, so the other slots keep their positions.
  if (!source) return std::nullopt;
  GachaSlot slot = {source->pack_id, source->rank, source->open_delay};
  // This offset is in milliseconds, unlike the others here, which are in seconds: 1500 means one
  // and a half seconds after now. Zero leaves unlocks_at unset.
  if (source->unlocks_in != 0) slot.unlocks_at = now + std::chrono::milliseconds(source->unlocks_in);
  return slot;
}

void ObjectiveSlot::CalculateTimes(Instant now) {
  // Clears the old moment first, or it would remain when the offset is absent. An offset of zero
  // is still a value and gives now.
  next_objective_time.reset();
  if (next_objective_time_offset) next_objective_time = now + seconds(*next_objective_time_offset);
}

PlayerProfile PlayerProfile::FromRaw(ProfileType profile_type, Shared<const PlayerProfileResponse> source, Instant now,
                                     const PlayerProfile* previous) {
  // Copies the fields that the response and the profile have in common, objective_slots among
  // them, so the steps below only handle the rest. source must not be null.
  PlayerProfile profile = {*source, profile_type};
  for (const auto& slot : Required(source->gacha_slots, "gachaSlots")) {
    profile.gacha_slots.push_back(GachaSlot::FromRaw(slot, now));
  }
  for (const Json& event : Required(source->events, "events")) {
    // Event::FromRaw throws on an unknown tag. Each event has its own guard, and push_back isn't
    // reached for one that fails, so no half-read event enters the list.
    Log::Guard([&] { profile.events.push_back(Event::FromRaw(event)); });
  }
  for (const auto& [key, offset] : Required(source->timestamp_offsets, "timestampOffsets")) {
    profile.timestamps[key] = now + seconds(offset);
  }
  for (ObjectiveSlot& slot : profile.objective_slots) slot.CalculateTimes(now);
  // Works on a copy, since the response is const and its events must not be changed.
  profile.live_events = source->live_events;
  for (auto& [id, save] : profile.live_events) save.CalculateTimes(now);
  if (const auto offset = source->scheduled_account_deletion_offset) {
    profile.scheduled_account_deletion = now + seconds(*offset);
  }
  profile.cards = Required(source->cards, "cards");
  for (auto& [id, card] : profile.cards) {
    const Shared<const Character>* const unchanged = FindUnchanged(previous, id, *card);
    // Reusing the old pointer skips WithTextKeys and keeps the same object across refreshes. Only
    // the entry in this profile's map is replaced; the response keeps its raw card for the next
    // comparison.
    card = unchanged ? *unchanged : card->WithTextKeys();
  }
  // Must stay last, because the steps above still read source and the move empties it.
  profile.response = std::move(source);
  return profile;
}

std::optional<Instant> PlayerProfile::GetTimestamp(std::string_view key) const {
  const Instant* const moment = timestamps.Find(key);
  return moment ? std::optional(*moment) : std::nullopt;
}

// The lists belong to the process, not to this object, so a refreshed profile with the same id
// gets the same list back. The first request for an id creates an empty list. Pointers stay valid
// when other ids are added, as std::map doesn't move its elements. A profile without an id gets
// null.
std::vector<std::string>* PlayerProfile::HandledEvents() const {
  static std::map<std::string, std::vector<std::string>> all_handled_events;
  return id.empty() ? nullptr : &all_handled_events[id];
}

void Wildcard::Describe(Fields<Wildcard>& fields) {
  fields("currentAmount", &Wildcard::current_amount)("maxAmount", &Wildcard::max_amount);
}

void Deck::Describe(Fields<Deck>& fields) {
  fields("deckTabName", &Deck::deck_tab_name)("warlord", &Deck::warlord)("bodyguards", &Deck::bodyguards);
}

void ProfileDecks::Describe(Fields<ProfileDecks>& fields) {
  fields("currentDeckTab", &ProfileDecks::current_deck_tab)("decks", &ProfileDecks::decks);
}

void ZentarCredentials::Describe(Fields<ZentarCredentials>& fields) {
  fields("platformUserId", &ZentarCredentials::platform_user_id)("password", &ZentarCredentials::password);
}

void PlayerRankProgress::Describe(Fields<PlayerRankProgress>& fields) {
  fields("progressToNextRank", &PlayerRankProgress::progress_to_next_rank);
  fields("requiredForNextRank", &PlayerRankProgress::required_for_next_rank);
}

void PlayerProfileGachaSlotItem::Describe(Fields<PlayerProfileGachaSlotItem>& fields) {
  using Self = PlayerProfileGachaSlotItem;
  fields("openDelay", &Self::open_delay)("packId", &Self::pack_id)("rank", &Self::rank)("unlocksIn", &Self::unlocks_in);
}

void Objective::Describe(Fields<Objective>& fields) {
  using Self = Objective;
  fields("id", &Self::id)("assetId", &Self::asset_id)("title", &Self::title)("description", &Self::description);
  fields("currentAmount", &Self::current_amount)("amountNeeded", &Self::amount_needed)("xpReward", &Self::xp_reward);
  fields("seen", &Self::seen);
}

void ObjectiveSlot::Describe(Fields<ObjectiveSlot>& fields) {
  fields("objective", &ObjectiveSlot::objective)("nextObjectiveTimeOffset", &ObjectiveSlot::next_objective_time_offset);
}

void TrainingCageResult::Describe(Fields<TrainingCageResult>& fields) {
  fields("battlesWon", &TrainingCageResult::battles_won)("prizesClaimed", &TrainingCageResult::prizes_claimed);
}

void TrainingCageSaveData::Describe(Fields<TrainingCageSaveData>& fields) {
  fields("lastFactionPlayed", &TrainingCageSaveData::last_faction_played);
  fields("cageResults", &TrainingCageSaveData::cage_results);
}

void PlayerProfileBase::Describe(Fields<PlayerProfileBase>& fields) {
  using Self = PlayerProfileBase;
  fields("displayName", &Self::display_name)("rank", &Self::rank)("rankProgress", &Self::rank_progress);
  fields("seasonArenaLifetimeMax", &Self::season_arena_lifetime_max)("zentarCredentials", &Self::zentar_credentials);
  fields("wallet", &Self::wallet)("itemsBought", &Self::items_bought)("valueTrackers", &Self::value_trackers);
  fields("wildcards", &Self::wildcards)("decks", &Self::decks)("savedDecks", &Self::saved_decks);
  fields("ftueStagesComplete", &Self::ftue_stages_complete)("warlordsFought", &Self::warlords_fought);
  fields("objectiveSlots", &Self::objective_slots)("seasonSave", &Self::season_save);
  fields("customisation", &Self::customisation)("clan", &Self::clan)("trainingCages", &Self::training_cages);
}

void PlayerProfileResponse::Describe(Fields<PlayerProfileResponse>& fields) {
  using Self = PlayerProfileResponse;
  fields.Inherit<PlayerProfileBase>();
  // FromRaw throws if cards, gachaSlots, events or timestampOffsets is absent, so a response needs
  // all four.
  fields("cards", &Self::cards, {.never_null = true})("gachaSlots", &Self::gacha_slots)("events", &Self::events);
  fields("timestampOffsets", &Self::timestamp_offsets)("liveEvents", &Self::live_events);
  fields("scheduledAccountDeletionOffset", &Self::scheduled_account_deletion_offset);
}

}  // namespace OrvikGames::Tamsic
