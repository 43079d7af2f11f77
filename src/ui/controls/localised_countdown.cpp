#include "ui/controls/localised_countdown.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localize_params.h"
#include "game/state/i_network_time_service.h"

namespace OrvikGames::Tamsic {

void LocalisedCountdown::Declare(ComponentRules& rules) {
  rules.Needs<LocalizeParams>();
}

void LocalisedCountdown::SetDeadline(Instant deadline, bool use_network_time) {
  deadline_ = deadline;
  use_network_time_ = use_network_time;
  if (IsActiveAndEnabled()) Tick();
}

void LocalisedCountdown::Tick() {
  const Instant now = use_network_time_ ? network_time_->Date() : clock_->Now();
  const Duration left = std::max(deadline_ - now, Duration::zero());
  const LocalisedValues values = {{"Days", ToText(left / 24h)},
                                  {"Hours", ToText(left / 1h % 24)},
                                  {"Minutes", ToText(left / 1min % 60)},
                                  {"Seconds", ToText(left / 1s % 60)}};
  localisation_->SetLocalisedParams(*Ref<Text>(Object().GetComponent<Text>()), values);
  // Just after the seconds change: a pause of one second, late by a frame each time, would skip one now and then.
  if (left > 0s) next_tick_.Set(Timer(left % 1s + 1ms).Subscribe([this] { Tick(); }));
}

}  // namespace OrvikGames::Tamsic
