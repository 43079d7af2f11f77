/*
 * Feeds the number of calls to action on a tab into the payload of the control's interaction
 * report. InitialiseTrackingData sets the count, which stays until the next call; before the first
 * it is 0.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "frontend/navigation/i_tracking_data_provider.h"

namespace OrvikGames::Tamsic {

// Reports the badge that a tab had.
class TabControlDataProvider final : public Component, public ITrackingDataProvider {
 public:
  void InitialiseTrackingData(int call_to_action_count) { call_to_action_count_ = call_to_action_count; }

  bool IsTrackingEventAllowed() const override { return true; }
  Json::Object GetPayload() const override { return {{"call_to_action_number", call_to_action_count_}}; }

 private:
  int call_to_action_count_ = 0;
};

}  // namespace OrvikGames::Tamsic
