/*
 * Holds the answer that leads a client into a battle, and ties its members to their JSON names.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Where a battle takes place, and how to get in.
struct FindMatchResponse {
  std::string server;
  std::string version;
  std::string join_token;
  std::optional<int> proto_port, grpc_port;
  // Without the initialiser, a plain local variable of this type would hold an indeterminate bool.
  bool grpc_insecure = false;
  // Empty means that no team was given, which is not the same as team 0.
  std::optional<int> team_index;

  static void Describe(Fields<FindMatchResponse>& fields) {
    fields("server", &FindMatchResponse::server)("version", &FindMatchResponse::version);
    fields("joinToken", &FindMatchResponse::join_token)("protoPort", &FindMatchResponse::proto_port);
    fields("grpcPort", &FindMatchResponse::grpc_port)("grpcInsecure", &FindMatchResponse::grpc_insecure);
    fields("teamIndex", &FindMatchResponse::team_index);
  }
};

}  // namespace OrvikGames::Tamsic
