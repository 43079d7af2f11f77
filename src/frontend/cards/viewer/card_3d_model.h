#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "game/cards/character_model.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

// Explains what was pressed.
using TooltipClicked = std::function<TooltipHandle(SceneObject& target, const LocalisedValues& loc_params)>;

// The two differ only in a battle.
struct StatInfo {
  int current = 0, base_value = 0;
};

struct StatInfos {
  StatInfo wounds, melee, ranged, psychic;
};

struct Card3DBackModel {
  Card3DBackModel() = default;
  explicit Card3DBackModel(const CharacterModel& character);

  std::string character_id, lore_text;
  int initiative = 0;
  Tamsic::Faction faction = Faction::Invalid;
  Tamsic::Rarity rarity = Rarity::Invalid;
  std::vector<std::string> keywords;
};

// A card as a thing that can be turned over.
struct Card3DModel {
  Card3DModel() = default;
  Card3DModel(const CharacterModel& character, bool tint_wounds);

  std::string character_id, name, subtitle, frame_id_override;
  bool is_warlord = false, is_event_warlord = false;
  Tamsic::Faction faction = Faction::Invalid;
  Tamsic::Rarity rarity = Rarity::Invalid;
  // What readies the card for an attack, in place of a value of its own.
  AttackType ready = AttackType::Invalid;
  bool ready_buff = false;
  int points = 0, upgrade_level = 0;
  StatInfos stats;
  bool cosmetic = false;
  // At each level from 0, against those of the present one.
  std::vector<StatInfos> upgrade_stats;
  std::vector<bool> upgrade_cosmetic;
  bool tint_wounds = false;
  // Once; the view takes it back.
  bool play_upgrade_anim = false;
  bool show_flip_button = true;
  Card3DBackModel card_back_model;
  TooltipClicked on_melee_tooltip, on_ranged_tooltip, on_psychic_tooltip;
};

}  // namespace OrvikGames::Tamsic
