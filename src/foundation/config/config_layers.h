#pragma once

#include <string>
#include <vector>

#include "engine/reactive/subject.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

class IConfigProvider;
class IGameLogger;

// Makes the one document of the configuration: the packaged file, over it the layers of the providers by their weight,
// and over all the overrides of a developer. What is broken is logged and left out.
class ConfigLayers final : public IDisposable {
 public:
  // Throws JsonError unless the base is an object.
  ConfigLayers(IGameLogger& logger, Json base);

  // Once. It comes after the construction, since the providers may read the configuration themselves.
  void Follow(std::vector<Shared<IConfigProvider>> providers);
  // Each is the text of a document. If one is broken, the overrides stay as they were.
  void SetOverrides(const std::vector<std::string>& overrides);

  // The present document, then each new one.
  Observable<Shared<const Json>> Documents() const { return documents_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void SetLayer(std::size_t index, Shared<const Json> layer);
  void LogBroken(const std::exception_ptr& error);
  void Publish();

  IGameLogger& logger_;
  const Json base_;
  std::vector<Shared<const Json>> layers_;
  std::vector<Json> overrides_;
  BehaviourSubject<Shared<const Json>> documents_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
