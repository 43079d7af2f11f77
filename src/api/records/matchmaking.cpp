/*
 * Lists the JSON keys of the requests that look for, mock or cancel a match, and of the answers
 * that come back. It holds no logic of its own: a caller fills a request record, and
 * FindMatchResponse receives the server, its ports and the join token. Ids that may be absent
 * carry an option for null.
 */
#include "api/records/matchmaking.h"

namespace OrvikGames::Tamsic {

void FindMatchRequest::Describe(Fields<FindMatchRequest>& fields) {
  using Self = FindMatchRequest;
  fields("deckName", &Self::deck_name)("rank", &Self::rank);
  // Both ids may be left empty by the caller and then go out as null. deckName and rank have no
  // such option.
  fields("leaderboardId", &Self::leaderboard_id, {.null_if_empty = true});
  fields("warId", &Self::war_id, {.null_if_empty = true});
}

void TraitTriggerTests::Describe(Fields<TraitTriggerTests>& fields) {
  using Self = TraitTriggerTests;
  fields("furiousCharge", &Self::furious_charge)("precisionShot", &Self::precision_shot);
  fields("type", &Self::type, {.null_if_empty = true});
}

void TrainingMatchABTests::Describe(Fields<TrainingMatchABTests>& fields) {
  using Self = TrainingMatchABTests;
  fields("aiAlwaysDeployFirst", &Self::ai_always_deploy_first);
  fields("alternateCardDeployment", &Self::alternate_card_deployment);
  fields("traitOrderFromSlots", &Self::trait_order_from_slots);
  fields("traitSlotsPlayerAlwaysFirst", &Self::trait_slots_player_always_first);
  fields("placedTraitsFireImmediately", &Self::placed_traits_fire_immediately);
  fields("traitTriggerOnTurnStart", &Self::trait_trigger_on_turn_start);
}

void FindTrainingMatchRequest::Describe(Fields<FindTrainingMatchRequest>& fields) {
  using Self = FindTrainingMatchRequest;
  // The option covers only matchConfig, the call it is written in, and not deckName earlier in the
  // chain.
  fields("deckName", &Self::deck_name)("matchConfig", &Self::match_config, {.null_if_empty = true});
  // overrideTests is a nested value with keys of its own, not flattened into the request.
  fields("overrideTests", &Self::override_tests);
}

void FindMockBattleRequest::Describe(Fields<FindMockBattleRequest>& fields) {
  // This key ends in "ID", while leaderboardId and others end in "Id". Keys are literal text, so
  // copy the exact capitals.
  fields("mockBattleTemplateID", &FindMockBattleRequest::mock_battle_template_id);
  fields("deckName", &FindMockBattleRequest::deck_name);
}

void MockBattleTemplatesResponse::Describe(Fields<MockBattleTemplatesResponse>& fields) {
  fields("templateIDs", &MockBattleTemplatesResponse::template_ids);
}

void TrackCancelledMatchRequest::Describe(Fields<TrackCancelledMatchRequest>& fields) {
  using Self = TrackCancelledMatchRequest;
  fields("deckName", &Self::deck_name)("liveEventId", &Self::live_event_id, {.null_if_empty = true});
  // The two index fields have no option for null, unlike the ids they stand next to.
  fields("explorationStageIndex", &Self::exploration_stage_index);
  fields("traingCageId", &Self::traing_cage_id, {.null_if_empty = true});
  fields("trainingBattleIndex", &Self::training_battle_index)("searchTime", &Self::search_time);
}

void FindMatchResponse::Describe(Fields<FindMatchResponse>& fields) {
  using Self = FindMatchResponse;
  fields("server", &Self::server)("version", &Self::version)("joinToken", &Self::join_token);
  fields("protoPort", &Self::proto_port)("grpcPort", &Self::grpc_port)("grpcInsecure", &Self::grpc_insecure);
  fields("teamIndex", &Self::team_index);
}

}  // namespace OrvikGames::Tamsic
