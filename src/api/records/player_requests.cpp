/*
 * Lists the JSON keys of the requests that change or report something about the player, such as
 * the name, decks, objectives and tracking data. A caller fills one record per request, and no
 * values are checked or worked out here.
 */
#include "api/records/player_requests.h"

namespace OrvikGames::Tamsic {

void PlayerChangeNameRequest::Describe(Fields<PlayerChangeNameRequest>& fields) {
  fields("displayName", &PlayerChangeNameRequest::display_name);
}

void PlayerClearEventsRequest::Describe(Fields<PlayerClearEventsRequest>& fields) {
  fields("eventsToClear", &PlayerClearEventsRequest::events_to_clear);
}

void PlayerUpdateDecksRequest::Describe(Fields<PlayerUpdateDecksRequest>& fields) {
  using Self = PlayerUpdateDecksRequest;
  // Index fields and ids are paired by hand: trainingCageBattleIndex has no option for null, even
  // when trainingCageId is empty and goes out as null.
  fields("deckId", &Self::deck_id)("selectedTab", &Self::selected_tab);
  fields("warlord", &Self::warlord, {.null_if_empty = true})("decks", &Self::decks);
  fields("trainingCageId", &Self::training_cage_id, {.null_if_empty = true});
  fields("trainingCageBattleIndex", &Self::training_cage_battle_index);
}

void PlayerUpdateSelectedDeckTabRequest::Describe(Fields<PlayerUpdateSelectedDeckTabRequest>& fields) {
  using Self = PlayerUpdateSelectedDeckTabRequest;
  // Shares these keys with PlayerUpdateDecksRequest but leaves out warlord and decks, so it can
  // switch the tab without sending deck contents. Change a shared key in both places.
  fields("deckId", &Self::deck_id)("selectedTab", &Self::selected_tab);
  fields("trainingCageId", &Self::training_cage_id, {.null_if_empty = true});
  fields("trainingCageBattleIndex", &Self::training_cage_battle_index);
}

void UserAttribute::Describe(Fields<UserAttribute>& fields) {
  fields("attribute", &UserAttribute::attribute)("value", &UserAttribute::value);
}

void PlayerUpdateUserAttributesRequest::Describe(Fields<PlayerUpdateUserAttributesRequest>& fields) {
  // Holds UserAttribute entries, each with its own attribute and value keys, so the attribute
  // names are data and need no change here.
  fields("attributes", &PlayerUpdateUserAttributesRequest::attributes);
}

void CompleteFtueRequest::Describe(Fields<CompleteFtueRequest>& fields) {
  fields("stage", &CompleteFtueRequest::stage)("stageSkipped", &CompleteFtueRequest::stage_skipped);
}

void ClaimObjectiveRequest::Describe(Fields<ClaimObjectiveRequest>& fields) {
  fields("objectiveSlotIndex", &ClaimObjectiveRequest::objective_slot_index);
  fields("returnReward", &ClaimObjectiveRequest::return_reward);
}

void RefreshObjectiveSlotRequest::Describe(Fields<RefreshObjectiveSlotRequest>& fields) {
  fields("objectiveSlotIndex", &RefreshObjectiveSlotRequest::objective_slot_index);
}

void CharactersSeenRequest::Describe(Fields<CharactersSeenRequest>& fields) {
  // The key ends in "IDs" with two capitals, so the member's name is no guide to its spelling.
  fields("characterIDs", &CharactersSeenRequest::character_ids);
}

void RateGameShownRequest::Describe(Fields<RateGameShownRequest>& fields) {
  using Self = RateGameShownRequest;
  fields("viewCount", &Self::view_count)("outcome", &Self::outcome)("location", &Self::location);
}

void TrackRequest::Describe(Fields<TrackRequest>& fields) {
  fields("eventId", &TrackRequest::event_id)("payload", &TrackRequest::payload);
}

}  // namespace OrvikGames::Tamsic
