#pragma once

namespace OrvikGames::Tamsic {

class IClanChatService {
 public:
  virtual ~IClanChatService() = default;
};

}  // namespace OrvikGames::Tamsic
