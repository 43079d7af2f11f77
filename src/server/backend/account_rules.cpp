/*
 * Answers the calls by which players log in, fetch their configuration, restore an account and ask
 * for its deletion. AddAccountRules ties the functions to their routes, and they reach the state
 * through the Call. A login finds the player by token or adds a new one, then opens a session,
 * whose ticket later calls show. Sessions live in the surroundings, not in the state, so they are
 * neither saved nor undone with it.
 */
#include <algorithm>
#include <random>

#include "engine/text/guid.h"
#include "engine/text/letter_case.h"
#include "server/world/cards.h"
#include "server/world/notices.h"

#include "contests.h"
#include "passes.h"
#include "profile.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

constexpr std::chrono::seconds session_life = 30min;
constexpr Duration time_to_repent = 14 * 24h;

// Worked out when asked: from that very instant on the account counts as gone, without any step
// that has to run then.
bool IsDeleted(const Call& call, const Player& player) {
  return player.deletion_at && *player.deletion_at <= call.now;
}

// Players in LocalPlayers::all can also use the token that is formed from their id, whatever token
// they hold. For other players that form gives no entry by itself.
bool CanLogInWith(const Player& player, const std::string& token) {
  return player.token == token ||
         (token == LocalPlayers::TokenOf(player.id) && std::ranges::count(LocalPlayers::all, player.id) > 0);
}

Player& PlayerWithToken(const Call& call, const std::string& token) {
  // A deleted account is still found by its token and gets 404, whereas a token that nobody has
  // gets 401.
  for (auto& [id, player] : call.state.players) {
    if (!CanLogInWith(player, token)) continue;
    if (IsDeleted(call, player)) throw Refusal{"user_not_found", {}, 404};
    return player;
  }
  throw Refusal{"invalid_authentication_token", {}, 401};
}

// Returns its ticket.
std::string OpenSession(Call& call, const Player& player) {
  auto& sessions = call.surroundings.sessions;
  // Each login sweeps out what has expired, so that the map does not grow with every ticket ever
  // given out.
  std::erase_if(sessions, [&](const auto& entry) { return entry.second.expires_at <= call.now; });
  const std::string ticket = NewGuid();
  sessions[ticket] = {player.id, call.now + session_life};
  return ticket;
}

PlayerLoginResponse Login(Call& call, const PlayerLoginRequest& request) {
  // A client without a token gets a new player, and needs the token in the answer to come back to
  // it.
  const bool is_new = request.authentication_token.empty();
  Player& player =
      is_new ? AddPlayer(call.state, call.state.NewId()) : PlayerWithToken(call, request.authentication_token);
  ForgetOldEvents(call, player);
  // Whoever has set his clock back does not wait until it has caught up.
  for (auto& [id, run] : player.runs) run.energy_at = std::min(run.energy_at, call.now);
  if (request.default_user_attributes) {
    call.surroundings.Note("/players/v4/me/login", {player.id, *request.default_user_attributes});
  }
  return {.newly_created = is_new,
          .authentication_token = player.token,
          .session_ticket = OpenSession(call, player),
          .player_id = player.id,
          .session_expires_in = static_cast<int>(session_life.count())};
}

ServerInfo GetServerInfo(Call&) {
  return {.dev = "desktop", .cluster = "local", .version = "1"};
}

const CardData& GetCardDatabase(Call& call) {
  // Any other spelling, such as "true", gives the usual cards, and so does an unsigned call.
  const bool has_all = call.is_signed && call.Query("allCharacters") == "True";
  return has_all ? World::AllCardsIn(call.language) : World::CardsIn(call.language);
}

Json GetRemoteConfig(Call& call) {
  Json config = World::RemoteConfig();
  config["freePack"]["isEnabled"] = HasShop(call.Me());
  config["liveEvents"]["battlepass"]["isEnabled"] = HasPassInSight(call.Me());
  return config;
}

RewardedAdConfiguration GetRewardedAdConfig(Call&) {
  return {"local"};
}

// It leads nowhere until a player claims it, and there are too many to guess one. He writes it down: none of its
// letters is taken for another one, and without vowels they make no words.
std::string CreateRestorationToken(Call&) {
  constexpr std::string_view letters = "BCDFGHJKLMNPRSTVWXYZ";
  std::random_device device;  // the system's own, whose numbers nobody can foretell
  // Both bounds are included, hence the - 1: twenty letters have the indices 0 to 19. Twelve
  // places make 20^12, about 4 * 10^15 codes.
  std::uniform_int_distribution<std::size_t> pick(0, letters.size() - 1);
  std::string code = "xxxx-xxxx-xxxx";
  for (char& letter : code) {
    if (letter == 'x') letter = letters[pick(device)];
  }
  return code;
}

bool IsCode(const AccountToken& token) {
  return token.source == "user-token";
}

// A code counts however it is typed: with or without its gaps, in small letters or in capitals.
auto SameAs(const AccountToken& token) {
  const auto letters = [](std::string code) {
    std::erase_if(code, [](char c) { return c == '-' || c == ' '; });
    return LowerCased(std::move(code));
  };
  // Holds a copy of the token, so the predicate may outlive its argument. "BCDF-GHJK-LMNP" matches
  // "bcdf ghjk lmnp", but tokens from other sources have to be equal as they stand.
  return [=](const AccountToken& other) {
    return other == token || (IsCode(token) && IsCode(other) && letters(other.token) == letters(token.token));
  };
}

void DeleteRestorationToken(Call& call, const UpsertRestorationTokenRequest& request) {
  Require(std::erase_if(call.Me().identities, SameAs(request.token)) > 0, "restoration_token_not_found");
}

// Whoever can show an identity takes it from the account that had it.
void UpsertRestorationToken(Call& call, const UpsertRestorationTokenRequest& request) {
  Require(!request.token.token.empty(), "invalid_restoration_token");
  // The caller's own identities are included, so that claiming a token twice leaves it there once.
  for (auto& [id, player] : call.state.players) std::erase_if(player.identities, SameAs(request.token));
  call.Me().identities.push_back(request.token);
}

RestoreAccountResponse RestoreAccount(Call& call, const RestoreAccountRequest& request) {
  const auto is_shown = [&](const AccountToken& identity) {
    return std::ranges::any_of(request.tokens, SameAs(identity));
  };
  RestoreAccountResponse response;
  for (const auto& [id, player] : call.state.players) {
    const bool is_named = std::ranges::any_of(player.identities, is_shown);
    // The caller's own account is listed even if none of its identities is shown. Each entry
    // carries the token with which the client can then log in.
    if ((is_named || id == call.player_id) && !IsDeleted(call, player)) {
      response.accounts.push_back({id, player.token, DisplayNameOf(player), player.profile.rank});
    }
  }
  return response;
}

void ScheduleDeletion(Call& call) {
  // The first date stands: asking again on day 10 still leaves 4 days, not 14.
  if (!call.Me().deletion_at) call.Me().deletion_at = call.now + time_to_repent;
}

void CancelDeletion(Call& call) {
  call.Me().deletion_at.reset();
}

}  // namespace

void AddAccountRules(Routes& routes) {
  // Routes for anybody work without a session, as a client that is about to log in or to restore
  // an account has none yet.
  routes.Add("GET /", &GetServerInfo, Routes::ForAnybody);
  routes.Add("POST /players/v2/me/login", &Login, Routes::ForAnybody);
  routes.Add("POST /players/v4/me/login", &Login, Routes::ForAnybody);

  routes.Add("GET /data/v1/card-database", &GetCardDatabase, Routes::ForAnybody);
  routes.Add("GET /data/v1/remote-config", &GetRemoteConfig);
  routes.Add("GET /data/v1/device-configs", &World::DeviceClasses);
  routes.Add("GET /iron-source/v1/config", &GetRewardedAdConfig);

  routes.Add("POST /accounts/v2/restoration-tokens", &CreateRestorationToken, Routes::ForAnybody);
  routes.Add("POST /accounts/v2/restoration-tokens/restore", &RestoreAccount, Routes::ForAnybody);
  routes.Add("POST /accounts/v2/restoration-tokens/token", &UpsertRestorationToken);
  routes.Add("POST /accounts/v2/restoration-tokens/token/delete", &DeleteRestorationToken);
  routes.Add("POST /accounts/v2/delete", &ScheduleDeletion);
  routes.Add("POST /accounts/v2/cancel-delete", &CancelDeletion);
}

}  // namespace OrvikGames::Tamsic::Server
