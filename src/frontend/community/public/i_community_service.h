#pragma once

namespace OrvikGames::Tamsic {

// Where players of the game meet, outside of it.
class ICommunityService {
 public:
  virtual ~ICommunityService() = default;

  virtual void ShowCommunityScreen() = 0;
};

}  // namespace OrvikGames::Tamsic
