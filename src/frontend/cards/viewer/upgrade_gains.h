#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class LocalisedText;
class TextTables;
struct StatInfo;
struct StatInfos;

// By how much a level raises each value of a card. Those that it leaves alone are not shown.
class UpgradeGains final : public Component {
 public:
  static void Describe(Fields<UpgradeGains>& fields);

  void Show(const StatInfos& before, const StatInfos& after) const;

 private:
  void Show(const Ref<LocalisedText>& text, const StatInfo& before, const StatInfo& after) const;

  Need<const TextTables> texts_{this};
  Ref<LocalisedText> melee_gain_, ranged_gain_, psychic_gain_, wounds_gain_;
};

}  // namespace OrvikGames::Tamsic
