#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

struct StatusEffectData;
struct StatusEffectValues;
class TextTables;

// One of the status effects on a card.
struct StatusEffectSummaryModel {
  std::string asset_id;
  // How often, or how long, it still counts; most do not say.
  std::optional<int> counter;
  Delegate<> on_status_effect_clicked;
};

// For "StatusEffectScreen".
struct StatusEffectScreenModel {
  StatusEffectScreenModel() = default;
  // The texts are filled with the values, which can be keys of texts themselves.
  StatusEffectScreenModel(const StatusEffectData& data, const StatusEffectValues& values, const TextTables& texts);

  std::string title, asset_id, description;
};

}  // namespace OrvikGames::Tamsic
