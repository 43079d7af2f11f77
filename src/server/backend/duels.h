#pragma once

#include <string>
#include <vector>

#include "matches.h"

// Friendly battles, to which players invite each other.
namespace OrvikGames::Tamsic::Server {

// Against the server.
MatchTerms FriendlyTerms(const std::string& deck_id);

// The open invitations in all chats that have run out, or whose host waits no more. Whoever leaves them there offers a
// battle that nobody comes to.
std::vector<ChatLine*> LapsedInvitations(const Call& call);

}  // namespace OrvikGames::Tamsic::Server
