#include "player_changes_service.h"

#include <algorithm>

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::size_t precache_attempts = 3;
constexpr Duration precache_limit = 10s;  // an attempt may be lost as a phone changes its network
constexpr Duration starting_backoff = 234'375us, min_backoff = 250ms, max_backoff = 60s;
constexpr int backoff_modifier = 2;

// The feed's own ways of saying that it has no change to tell; the first one has an error for the player instead.
constexpr char player_changed_event[] = "player_changed_event", player_changed_abort[] = "player_changed_abort";
constexpr std::string_view valid_error_codes[] = {player_changed_event, "player_changed_timeout", player_changed_abort};
// So many answers can hardly all have been damaged on the way: a change itself is.
constexpr int most_unreadable = 3;

struct PlayerChangedErrorPayload {
  std::optional<std::string> error_code;
  std::string message;

  static void Describe(Fields<PlayerChangedErrorPayload>& fields) {
    fields("errorCode", &PlayerChangedErrorPayload::error_code)("message", &PlayerChangedErrorPayload::message);
  }
};

struct PlayerChangedErrorParams {
  std::optional<PlayerChangedErrorPayload> payload;
  std::optional<int> next;

  static void Describe(Fields<PlayerChangedErrorParams>& fields) {
    fields("payload", &PlayerChangedErrorParams::payload)("next", &PlayerChangedErrorParams::next);
  }

  // Those that cannot be read count as none: no failure may end the polling.
  static PlayerChangedErrorParams Of(const ErrorDisplay& error) {
    return TryFromJsonText<PlayerChangedErrorParams>(error.params.value_or("{}")).value_or(PlayerChangedErrorParams());
  }
};

// Of whatever type, known or not.
bool HoldsChange(const PlayerChangeRawResponse& answer) {
  return !answer.type.empty() && !answer.payload.IsNull();
}

}  // namespace

Observable<Shared<const PlayerChangeResponse>> PlayerChangesService::PlayerChangeObservable() const {
  return latest_change_;
}

Observable<Unit> PlayerChangesService::PrecacheLatestOffset() {
  is_precached_.Set(false);
  const Answer no_offset = Return(PlayerChangeRawResponse());
  const auto keep = [this](const PlayerChangeRawResponse& answer) {
    if (answer.next) offset_.OnNext(answer.next);
    is_precached_.Set(true);
  };
  return api_->Player().PlayerChanges(std::nullopt) | TimeLimit(precache_limit) |
         InsteadOfRefusal({"player_changed_disabled"}, PlayerChangeRawResponse()) | Retry(precache_attempts) |
         Catch([=](const std::exception_ptr&) { return no_offset; }) | Do(keep) | ToUnit();
}

void PlayerChangesService::StartPolling() {
  if (!polling_.IsEmpty()) return;
  backoff_ = starting_backoff;
  const auto is_enabled =
      config_->GetConfig<FeatureConfiguration>("/playerChanges") | Map(&FeatureConfiguration::is_enabled);
  const auto answers = offset_ | SwitchMap([this](std::optional<int> offset) { return Poll(offset); });
  (CombineLatest(is_enabled, is_precached_, std::logical_and()) | Distinct() |
   SwitchMap([=](bool is_allowed) { return is_allowed ? answers : Answer(); }))
      .Subscribe([this](const PlayerChangeRawResponse& answer) { Take(answer); })
      .AddTo(polling_);
}

PlayerChangesService::Answer PlayerChangesService::Poll(std::optional<int> offset) {
  // Taken for an answer, it would lead to the same question at once, and so on without end.
  const auto refuse_nothing = [this](const PlayerChangeRawResponse& answer) {
    if (!HoldsChange(answer) && !answer.next) throw std::runtime_error("The feed has answered nothing.");
    unreadable_in_a_row_ = 0;
  };
  return api_->Player().PlayerChanges(offset) | Do(refuse_nothing) |
         Catch([this](const std::exception_ptr& error) { return Recover(error); });
}

PlayerChangesService::Answer PlayerChangesService::Recover(const std::exception_ptr& error) {
  ErrorDisplay display = ErrorDisplay::FromException(error);
  const auto params = PlayerChangedErrorParams::Of(display);
  const bool is_valid = std::ranges::count(valid_error_codes, display.code.value_or("")) > 0;
  backoff_ = is_valid ? starting_backoff : std::clamp(backoff_ * backoff_modifier, min_backoff, max_backoff);
  unreadable_in_a_row_ = display.code ? 0 : unreadable_in_a_row_ + 1;
  if (display.code == player_changed_abort || unreadable_in_a_row_ == most_unreadable) {
    unreadable_in_a_row_ = 0;
    changes_missed_.OnNext({});
  }

  // Without an offset, the feed would begin at its end, and what has changed meanwhile would never be heard of.
  const std::optional<int> next = is_valid ? params.next : offset_.Value();
  const Answer substitute = Return(PlayerChangeRawResponse{.next = next}) | Delay(backoff_);
  if (display.code != player_changed_event) return substitute;
  if (params.payload) display.code = params.payload->error_code;
  display.description = params.payload ? params.payload->message : "";
  return errors_->ReportException(display) | FlatMap([=](Unit) { return substitute; });
}

void PlayerChangesService::Take(PlayerChangeRawResponse answer) {
  if (HoldsChange(answer)) backoff_ = starting_backoff;
  offset_.OnNext(answer.next);
  PlayerChangeResponse change = PlayerChangeResponse::FromRaw(std::move(answer));
  if (change.type == PlayerChangeType::Invalid || change.payload.IsNull()) return;
  latest_change_.OnNext(std::make_shared<const PlayerChangeResponse>(std::move(change)));
}

}  // namespace OrvikGames::Tamsic
