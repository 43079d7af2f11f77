#pragma once

#include <string>

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// The publisher's library, which keeps count of players and where they come from.
class IZentarSdkService {
 public:
  virtual ~IZentarSdkService() = default;

  // What goes with each login.
  virtual Json::Object GetDefaultUserAttributes() = 0;
  // Tells the backend if there are new ones.
  virtual void UpdateDefaultUserAttributes() = 0;
  virtual void LoginWithPlatformUser(const std::string& platform_user_id) = 0;
  virtual void TrackTutorialCompleted() = 0;
};

}  // namespace OrvikGames::Tamsic
