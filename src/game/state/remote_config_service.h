/*
 * Serves the backend's configuration layer from one subject, which UpdateRemoteConfig() refills
 * and Configuration() exposes.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/config/i_config_provider.h"
#include "game/state/i_remote_config_service.h"

namespace OrvikGames::Tamsic {

class ITamsicApi;

class RemoteConfigService final : public IRemoteConfigService, public IConfigProvider, public HasNeeds {
 public:
  Observable<Unit> UpdateRemoteConfig() override;

  int ConfigurationWeight() const override { return 25; }
  Observable<Shared<const Json>> Configuration() override { return layer_; }

 private:
  Need<ITamsicApi> api_{this};
  // Null until a first fetch succeeds. A failed one publishes nothing here, so the last layer
  // stays.
  BehaviourSubject<Shared<const Json>> layer_{nullptr};
  // Keeps the retries going after UpdateRemoteConfig() has already yielded.
  SubscriptionSlot fetch_;
};

}  // namespace OrvikGames::Tamsic
