#pragma once

#include <string>
#include <vector>

#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

// The bundles of assets that come with the program.
class IBundleLoaderService {
 public:
  virtual ~IBundleLoaderService() = default;

  virtual Routine InitialiseBundles(std::vector<std::string> names) = 0;
};

}  // namespace OrvikGames::Tamsic
