#include "server/backend/backend.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <stdexcept>

#include "engine/log/log.h"
#include "engine/records/name_matching.h"
#include "engine/storage/files.h"
#include "engine/text/guid.h"

#include "feeds.h"
#include "founding.h"
#include "routes.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace Server;

// The records are those of the client. The backend says nothing of what is not set, nor of what the client works out.
Json ForTheWire(Json json) {
  constexpr std::string_view client_times[] = {"createdAt", "dedicationUpdatedAt", "timeFetched", "updatedAt"};
  if (Json::List* const list = json.AsList()) {
    for (Json& entry : *list) entry = ForTheWire(std::move(entry));
  } else if (Json::Object* const object = json.AsObject()) {
    Json::Object kept;
    kept.Reserve(object->size());
    for (auto& [key, value] : *object) {
      const bool is_unset = value.IsNull() || (value.AsText() && std::ranges::count(client_times, key) > 0);
      if (!is_unset) kept[key] = ForTheWire(std::move(value));
    }
    return kept;
  }
  return json;
}

std::optional<State> Load(const std::filesystem::path& file) try {
  const std::optional<std::string> text = file.empty() ? std::nullopt : ReadFile(file);
  return text ? std::optional(FromJsonText<State>(*text)) : std::nullopt;
} catch (const JsonError& error) {
  Log::WarningFormat("Backend::Load: The state is damaged ({0}), and was moved to '{1}'.", error.what(),
                     SetAside(file).string());
  return std::nullopt;
}

Routes AllRoutes() {
  Routes routes;
  for (const auto add : {&AddAccountRules, &AddPlayerRules, &AddStoreRules, &AddCollectionRules, &AddBattleRules,
                         &AddEventRules, &AddLeaderboardRules, &AddClanRules, &AddChatRules, &AddInboxRules}) {
    add(routes);
  }
  routes.Add("GET /players/v4/me/changes", &Feeds::NextChange);
  return routes;
}

}  // namespace

BackendAnswer BackendAnswer::Error(int status, std::string_view code, Json params) {
  return {
      status,
      ToText(ForTheWire(Json::Object{{"code", code}, {"errorInstanceId", NewGuid()}, {"params", std::move(params)}}))};
}

class Backend::Machinery {
 public:
  explicit Machinery(const BackendOptions& options) : surroundings_{options, options.time->Now()} {
    if (std::optional<State> saved = Load(options.state_file)) {
      state_ = std::move(*saved);
    } else {
      Call call = NewCall();
      Populate(call);
      Save();
    }
  }

  Json Answer(const BackendRequest& request, const std::function<bool()>& is_awaited) {
    std::unique_lock lock(mutex_);
    Call call = NewCall();
    call.query = request.query;
    const Routes::Route& route = Found(routes_.Find(request, call.ids), "not_found");
    if (route.access == Routes::WithSession || !request.session_ticket.empty()) Identify(call, request.session_ticket);

    Routes::Outcome outcome;
    const bool may_change = request.method != "GET";
    Apply(may_change, [&] { outcome = route.rule(call, request.body); });
    std::optional<Json> answer;
    if (Json* const at_once = std::get_if<Json>(&outcome)) answer = std::move(*at_once);
    while (!answer) {
      call.now = surroundings_.options.time->Now();
      Apply(may_change, [&] { answer = std::get<Later>(outcome)(call); });
      if (answer) break;
      Require(is_awaited(), "abandoned");
      // Neither the clock of a test nor a client that hangs up gives notice.
      changed_.wait_for(lock, 100ms);
    }
    return std::move(*answer);
  }

  std::string TokenOf(std::string_view name) {
    const auto& names = LocalPlayers::all;
    const std::lock_guard lock(mutex_);
    const Player* const player = std::ranges::count(names, name) > 0 ? state_.players.Find(name) : nullptr;
    if (!player) throw std::invalid_argument(UnknownName("player", name, names));
    return player->token;
  }

 private:
  Call NewCall() { return {state_, surroundings_, feeds_, surroundings_.options.time->Now()}; }

  void Identify(Call& call, const std::string& ticket) {
    const auto session = surroundings_.sessions.find(ticket);
    if (session == surroundings_.sessions.end() || session->second.expires_at <= call.now) {
      throw Refusal{"session-expired", {}, 401};
    }
    call.player_id = session->second.player_id;
  }

  // All or nothing, so that a rule may refuse at any point. The state is small enough to be copied for that, and what
  // the feeds have to tell follows from the difference.
  void Apply(bool may_change, const std::function<void()>& step) {
    if (!may_change) return step();
    State before = state_;
    try {
      step();
      if (state_ == before) return;
      Save();
    } catch (...) {
      state_ = std::move(before);
      throw;
    }
    feeds_.Tell(before, state_);
    changed_.notify_all();
  }

  void Save() const {
    if (const auto& file = surroundings_.options.state_file; !file.empty()) WriteFile(file, ToJsonText(state_));
  }

  const Routes routes_ = AllRoutes();
  std::mutex mutex_;
  std::condition_variable changed_;
  State state_;
  Surroundings surroundings_;
  Feeds feeds_;
};

Backend::Backend(BackendOptions options) : machinery_(std::make_unique<Machinery>(options)) {}

Backend::~Backend() = default;

BackendAnswer Backend::Answer(const BackendRequest& request, const std::function<bool()>& is_awaited) try {
  return {200, ToText(ForTheWire(machinery_->Answer(request, is_awaited)))};
} catch (const Refusal& refusal) {
  return BackendAnswer::Error(refusal.status, refusal.code, refusal.params);
} catch (const JsonError& error) {
  return BackendAnswer::Error(400, "invalid_request", Json::Object{{"problem", error.what()}});
} catch (const std::exception& error) {
  Log::Exception(error);
  return BackendAnswer::Error(500, "internal_error");
}

std::string Backend::TokenOf(std::string_view player) const {
  return machinery_->TokenOf(player);
}

}  // namespace OrvikGames::Tamsic
