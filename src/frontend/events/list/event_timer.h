#pragma once

#include "engine/scene/component_type.h"
#include "frontend/events/state/event_term.h"

namespace OrvikGames::Tamsic {

class LocalisedText;
class LocalisedTimestamp;

// Says when an event begins or ends: content/events/list/timer.xml.
class EventTimer final : public Component {
 public:
  static void Describe(Fields<EventTimer>& fields);

  // After the end, the time that is left for claiming counts, if there is something to claim.
  void Show(const EventTerm& term, LiveEvent::State state, bool has_rewards_to_claim);
  void Show(std::string_view key, std::optional<Instant> moment);

 private:
  Ref<LocalisedText> label_text_;
  Ref<LocalisedTimestamp> timer_;
};

}  // namespace OrvikGames::Tamsic
