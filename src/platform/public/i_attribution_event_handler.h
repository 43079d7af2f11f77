#pragma once

#include <string>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// Reports what players do to the service that finds out which advertisement has brought them.
class IAttributionEventHandler {
 public:
  using Parameters = OrderedMap<std::string, std::string>;

  virtual ~IAttributionEventHandler() = default;

  virtual void SetCustomerUserId(const std::string& customer_user_id) = 0;
  virtual void UpdatePushToken(const std::string& push_token) = 0;
  virtual void HandlerTrackEvent(const std::string& event_name, const Parameters& parameters = {}) = 0;
  virtual void HandlerTrackEventRevenue(const std::string& event_name, double revenue, const std::string& currency,
                                        const Parameters& parameters = {}) = 0;
  // What a rewarded video has earned.
  virtual void TrackAdRevenue(double revenue, const std::string& currency) = 0;
};

}  // namespace OrvikGames::Tamsic
