/*
 * Keeps a text up to date by a chain of timers. Start calls Tick, which lets the derived class
 * write and then waits for the pause it returns; an empty pause ends the chain. Disabling the
 * component drops the timer, and enabling it starts afresh if is_active_ is set.
 */
#include "ui/controls/timed_text.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/localize_params.h"

namespace OrvikGames::Tamsic {

void TimedText::Declare(ComponentRules& rules) {
  rules.OnlyOne<TimedText>().Needs<LocalizeParams>();
}

void TimedText::StopCountdown() {
  next_tick_.Clear();
  is_started_ = false;
}

void TimedText::SetActive(bool active) {
  if (std::exchange(is_active_, active) == active) return;
  active ? Start() : StopCountdown();
}

void TimedText::Start() {
  StopCountdown();
  if (!IsActiveAndEnabled()) return;
  is_started_ = true;
  Tick();
}

bool TimedText::IsAtRest(std::string_view warning) const {
  // A text that has run out still has is_started_ set, so it is not at rest until StopCountdown.
  if (!is_active_ && !is_started_) return true;
  logger_->WarningFormat(warning, Object().Name());
  return false;
}

Text& TimedText::Target() const {
  return *Ref<Text>(Object().GetComponent<Text>());
}

void TimedText::OnEnable() {
  if (is_active_) Start();
}

void TimedText::Tick() {
  if (const std::optional<Duration> pause = Write()) next_tick_.SubscribeTo(Timer(*pause), [this] { Tick(); });
}

}  // namespace OrvikGames::Tamsic
