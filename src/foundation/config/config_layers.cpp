/*
 * Builds the whole document anew from the base, the layers and the overrides each time a layer or
 * the overrides are set. SetLayer() and SetOverrides() check what comes in, store it and call
 * Publish(). The constructor publishes the bare base, so that documents_ has a value before the
 * first provider is followed.
 */
#include "config_layers.h"

#include <algorithm>

#include "foundation/config/i_config_provider.h"
#include "foundation/config/json_config.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

// Anything else would take the place of the whole document.
JsonError NoObject() {
  return JsonError("a layer of the configuration must be an object");
}

}  // namespace

ConfigLayers::ConfigLayers(IGameLogger& logger, Json base) : logger_(logger), base_(std::move(base)) {
  if (!base_.AsObject()) throw NoObject();
  Publish();
}

void ConfigLayers::Follow(std::vector<Shared<IConfigProvider>> providers) {
  // From light to heavy, since the later layer wins in Publish(). Among equal weights, the one
  // later in the list wins.
  std::ranges::stable_sort(providers, {}, &IConfigProvider::ConfigurationWeight);
  // All places must exist before the first Subscribe(), which may call SetLayer() at once.
  layers_.resize(providers.size());
  for (std::size_t i = 0; i < providers.size(); ++i) {
    const auto on_layer = [this, i](const Shared<const Json>& layer) { SetLayer(i, layer); };
    const auto on_error = [this, i](const std::exception_ptr& error) {
      LogBroken(error);
      SetLayer(i, nullptr);
    };
    providers[i]->Configuration().Subscribe(on_layer, on_error).AddTo(subscriptions_);
  }
}

void ConfigLayers::SetLayer(std::size_t index, Shared<const Json> layer) {
  const bool is_object = layer && layer->AsObject();
  // No layer and a JSON null both mean that there is nothing to say, and are not logged. Anything
  // else that is no object is logged, and in each of these cases the provider's earlier layer is
  // gone.
  if (layer && !layer->IsNull() && !is_object) LogBroken(std::make_exception_ptr(NoObject()));
  layers_[index] = is_object ? std::move(layer) : nullptr;
  Publish();
}

void ConfigLayers::SetOverrides(const std::vector<std::string>& overrides) {
  // The new documents gather here first, so that an error in the last text leaves overrides_
  // untouched.
  std::vector<Json> parsed;
  try {
    for (const std::string& text : overrides) {
      if (!parsed.emplace_back(Json::Parse(text)).AsObject()) throw NoObject();
    }
  } catch (const JsonError&) {
    return LogBroken(std::current_exception());
  }
  overrides_ = std::move(parsed);
  Publish();
}

void ConfigLayers::LogBroken(const std::exception_ptr& error) {
  logger_.ErrorFormat("Error parsing overrides: {0}", error);
}

void ConfigLayers::Publish() {
  // A merge cannot be undone, so only a fresh start from the base uncovers what a withdrawn layer
  // had hidden.
  Json document = base_;
  for (const Shared<const Json>& layer : layers_) {
    if (layer) document = JSONConfig::Merge(std::move(document), *layer);
  }
  for (const Json& layer : overrides_) document = JSONConfig::Merge(std::move(document), layer);
  documents_.OnNext(std::make_shared<const Json>(std::move(document)));
}

}  // namespace OrvikGames::Tamsic
