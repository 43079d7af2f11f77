#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "engine/records/ordered_map.h"
#include "foundation/texts/i_localisation_service.h"

namespace OrvikGames::Tamsic {

class IBaseAssetLoaderService;
class IGameLogger;
class ILocalisationHelper;
struct TextAsset;

// The texts of one language by their keys.
using TextSet = OrderedMap<std::string, std::string>;

// Keeps the live asset with the texts of the current language loaded.
class LocalisationService final : public ILocalisationService, public HasNeeds {
 public:
  Observable<std::string> GetString(const std::string& key) const override;
  std::string GetStringValue(const std::string& key) const override;

 private:
  void OnInitialise() override;
  Observable<Shared<const TextSet>> Load(std::string_view language) const;
  Shared<const TextSet> Read(const Shared<const TextAsset>& asset) const;

  Need<IBaseAssetLoaderService> assets_{this};
  Need<IGameLogger> logger_{this};
  Need<ILocalisationHelper> localisation_{this};
  BehaviourSubject<Shared<const TextSet>> texts_{nullptr};  // none until the first are loaded
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
