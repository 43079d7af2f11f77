#pragma once

#include <optional>

#include "engine/scene/component_type.h"
#include "engine/time/time.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameLogger;

// The root of texts that follow the time by themselves, while they are shown and active.
class TimedText : public Component {
 public:
  static void Declare(ComponentRules& rules);

  // Until it is next started, activated or shown.
  void StopCountdown();

 protected:
  bool IsActive() const { return is_active_; }
  // An active one goes on now, and each time that it is shown.
  void SetActive(bool active);
  void Start();
  // Whether it may show a span that stands still. If not, because it runs, that is logged with `warning`.
  bool IsAtRest(std::string_view warning) const;

  Text& Target() const;

  Need<const Clock> clock_{this};
  Need<ILocalisationHelper> localisation_{this};
  Need<IGameLogger> logger_{this};

 private:
  // Writes the text of this moment. Returns how long it holds; nothing, if that is for good.
  virtual std::optional<Duration> Write() = 0;

  void OnEnable() override;
  void OnDisable() override { StopCountdown(); }
  void Tick();

  bool is_active_ = true, is_started_ = false;
  SubscriptionSlot next_tick_;
};

}  // namespace OrvikGames::Tamsic
