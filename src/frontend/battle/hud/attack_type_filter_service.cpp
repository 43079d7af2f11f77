/*
 * Shows an object only if its attack type is in the list that the battle configuration gives. Each
 * handler subscribes once in OnStart and switches its own object whenever a list arrives.
 */
#include "frontend/battle/hud/attack_type_filter_service.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {

void AttackTypeFilterService::Configuration::Describe(Fields<Configuration>& fields) {
  fields("availableAttackTypes", &Configuration::available_attack_types);
}

Observable<std::vector<AttackType>> AttackTypeFilterService::AttackTypes() const {
  return config_->GetConfig<Configuration>("/battle") | Map(&Configuration::available_attack_types);
}

void AttackTypeSpecificHandler::Describe(Fields<AttackTypeSpecificHandler>& fields) {
  fields("attackType", &AttackTypeSpecificHandler::attack_type_);
}

void AttackTypeSpecificHandler::OnStart() {
  attack_type_filter_service_->AttackTypes()
      .Subscribe([this](const std::vector<AttackType>& types) {
        // Bound to Lifetime, since a handler that has switched its object off must still hear a
        // later list that brings it back.
        Object().SetActive(std::ranges::count(types, attack_type_) > 0);
      })
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
