#pragma once

#include <string>
#include <vector>

#include "engine/records/json.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IGameLogger;
class ITamsicApi;
class ITrackingDataProvider;
class IUILocationService;

// Reports that a control was used, where the configuration asks for that. The control has to call it:
//
//   <button name="helpButton" key="..." onClick="SendTrackingEvent"><UiInteractionTracking eventId="help"/></button>
class UiInteractionTracking final : public Component {
 public:
  static void Describe(Fields<UiInteractionTracking>& fields);
  static void Declare(ComponentRules& rules);

  // With the player's place in the menu, and with what each ITrackingDataProvider on the object and below it adds.
  // Until the report before it is through, it does nothing.
  void SendTrackingEvent();

 private:
  struct FrontendConfiguration {
    using ComparedByValue = void;

    bool is_ui_interation_tracking_enabled = false;

    static void Describe(Fields<FrontendConfiguration>& fields);
  };

  void OnInitialise() override;
  Json::Object PayloadOf(const std::vector<ITrackingDataProvider*>& providers) const;

  Need<ITamsicApi> tamsic_api_{this};
  Need<IGameLogger> logger_{this};
  Need<IUILocationService> ui_location_service_{this};
  Need<IConfigService> config_service_{this};

  std::string event_id_;
  // In seconds. The first leaves the press to what the player sees, the second keeps the next report away.
  float start_delay_time_ = 0.1f, finish_delay_time_ = 1;

  bool is_tracking_enabled_ = false, send_in_progress_ = false;
};

}  // namespace OrvikGames::Tamsic
