#pragma once

#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/reactive/observable.h"
#include "engine/records/record.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IConfigService;

// Which attacks there are. Those that may not be pressed at the moment are another matter.
class IAttackTypeFilterService {
 public:
  virtual ~IAttackTypeFilterService() = default;
  // Now, then whenever the configuration changes.
  virtual Observable<std::vector<AttackType>> AttackTypes() const = 0;
};

class AttackTypeFilterService final : public IAttackTypeFilterService, public HasNeeds {
 public:
  // "/battle"
  struct Configuration {
    std::vector<AttackType> available_attack_types = {AttackType::Melee, AttackType::Ranged, AttackType::Psychic};

    static void Describe(Fields<Configuration>& fields);
  };

  Observable<std::vector<AttackType>> AttackTypes() const override;

 private:
  Need<IConfigService> config_{this};
};

// Hides what belongs to an attack that there is not.
class AttackTypeSpecificHandler final : public Component {
 public:
  static void Describe(Fields<AttackTypeSpecificHandler>& fields);

 private:
  void OnStart() override;

  Need<IAttackTypeFilterService> attack_type_filter_service_{this};
  AttackType attack_type_ = AttackType::Invalid;
};

}  // namespace OrvikGames::Tamsic
