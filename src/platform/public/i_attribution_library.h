#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

struct AttributedRevenue {
  double amount = 0;
  std::string currency;
};

struct AttributionEvent {
  std::string token;  // by which the service knows the event
  std::optional<AttributedRevenue> revenue;
  OrderedMap<std::string, std::string> callback_parameters;
};

// What a partner of the service is told about the player.
struct SharingOption {
  std::string partner, key, value;
};

// The library of the attribution service.
class IAttributionLibrary {
 public:
  virtual ~IAttributionLibrary() = default;

  // Goes with all later events.
  virtual void SetGlobalCallbackParameter(const std::string& key, const std::string& value) = 0;
  virtual void TrackEvent(const AttributionEvent& event) = 0;
  virtual void TrackThirdPartySharing(const std::vector<SharingOption>& options) = 0;
  virtual void TrackAdRevenue(const std::string& source, const AttributedRevenue& revenue) = 0;
  virtual void SetPushToken(const std::string& token) = 0;
};

}  // namespace OrvikGames::Tamsic
