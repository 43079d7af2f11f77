#pragma once

#include "frontend/community/i_community_service.h"

namespace OrvikGames::Tamsic {

class CommunityService final : public ICommunityService {
 public:
  void ShowCommunityScreen() override {}
};

}  // namespace OrvikGames::Tamsic
