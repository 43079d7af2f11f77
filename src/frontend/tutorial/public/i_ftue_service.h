#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// The tutorial: named stages that the player completes one after another. Screens do not ask how far that has come;
// they read the configuration, where the tutorial switches them on and off.
class IFtueService {
 public:
  virtual ~IFtueService() = default;

  // It counts at once and for the rest of the run, whether or not the backend gets to hear of it.
  virtual void CompleteFtueStage(const std::string& stage, bool stage_skipped) = 0;
};

}  // namespace OrvikGames::Tamsic
