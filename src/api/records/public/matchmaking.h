/*
 * Holds what is exchanged around finding a battle. Each request names a deck and adds what narrows
 * the search, such as a rank, a config, a template or an event; the answer carries the server, the
 * token and the ports for joining. These are plain values with defaults, and the static Describe
 * of each struct takes the Fields of that same struct.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct FindMatchRequest {
  std::string deck_name;
  int rank = 0;
  std::string leaderboard_id, war_id;

  static void Describe(Fields<FindMatchRequest>& fields);
};

struct TraitTriggerTests {
  bool furious_charge = false, precision_shot = false;
  std::string type;

  static void Describe(Fields<TraitTriggerTests>& fields);
};

struct TrainingMatchABTests {
  bool ai_always_deploy_first = false, alternate_card_deployment = false, trait_order_from_slots = false;
  bool trait_slots_player_always_first = false, placed_traits_fire_immediately = false;
  TraitTriggerTests trait_trigger_on_turn_start;

  static void Describe(Fields<TrainingMatchABTests>& fields);
};

struct FindTrainingMatchRequest {
  std::string deck_name, match_config;
  // Empty and all-false are different states: an engaged TrainingMatchABTests{} still carries each
  // flag as false, while an empty optional carries no tests at all.
  std::optional<TrainingMatchABTests> override_tests;

  static void Describe(Fields<FindTrainingMatchRequest>& fields);
};

struct FindMockBattleRequest {
  std::string mock_battle_template_id, deck_name;

  static void Describe(Fields<FindMockBattleRequest>& fields);
};

struct MockBattleTemplatesResponse {
  std::vector<std::string> template_ids;

  static void Describe(Fields<MockBattleTemplatesResponse>& fields);
};

struct TrackCancelledMatchRequest {
  std::string deck_name, live_event_id;
  int exploration_stage_index = 0;
  std::string traing_cage_id;  // so the backend spells it
  int training_battle_index = 0, search_time = 0;

  static void Describe(Fields<TrackCancelledMatchRequest>& fields);
};

// Where a battle takes place, and how to get in.
struct FindMatchResponse {
  std::string server, version, join_token;
  // Optional, so that a missing port is not read as port 0.
  std::optional<int> proto_port, grpc_port;
  bool grpc_insecure = false;
  // An index of 0 is a value and not an absence, so test the optional itself.
  std::optional<int> team_index;

  static void Describe(Fields<FindMatchResponse>& fields);
};

}  // namespace OrvikGames::Tamsic
