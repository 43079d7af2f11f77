/*
 * Declares the loader that opens asset bundles one after another in a routine.
 */
#pragma once

#include "engine/container/need.h"
#include "platform/i_bundle_loader_service.h"

namespace OrvikGames::Tamsic {

class Assets;
class IGameLogger;

class BundleLoaderService final : public IBundleLoaderService, public HasNeeds {
 public:
  // Takes the names by value, since the routine may outlive the caller's own list.
  Routine InitialiseBundles(std::vector<std::string> names) override;

 private:
  Need<Assets> assets_{this};
  Need<IGameLogger> logger_{this};
};

}  // namespace OrvikGames::Tamsic
