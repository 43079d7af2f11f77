#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "battle/connection/state/status_effect.h"
#include "engine/draw/corner_colours.h"
#include "engine/scene/data_asset.h"
#include "frontend/battle/visuals/effect_definition.h"

// What the ids of the server look like on the board. Each table has an entry for whatever it does not know, so that an
// id of tomorrow is seen, too. They are read once, and shared by all views of a battle.

namespace OrvikGames::Tamsic {

struct LineEffectDefinition;

// Where a line begins or ends at a card.
enum class TraitLineTarget { CardCentre, AttackStat, WoundsStat, TraitIcon, NearestEdge, TokenCounter };
void Describe(EnumNames<TraitLineTarget>& names);

struct TraitVisualConfig {
  std::string id;
  Colour icon_highlight_colour, border_highlight_colour;
  Shared<const Template> overlay;  // on the card that fires
  float overlay_delay = 0;         // here and below, in seconds
  Shared<const Template> special_rule_icon_effect_template;
  Shared<const Template> target_effect;  // on each card that is affected
  float target_effect_delay = 0, target_effect_block_time = 0;
  bool target_effect_attach = true;
  Shared<const LineEffectDefinition> line_effect;
  bool reverse_line = false;
  float line_delay = 0;
  TraitLineTarget source_line_point = TraitLineTarget::TraitIcon, target_line_point = TraitLineTarget::CardCentre;
  // In place of the usual lines of a change of multipliers that this trait has caused.
  Shared<const LineEffectDefinition> ready_buff_line_override, ready_debuff_line_override;
  bool combine_ready_buff_lines = false, combine_ready_debuff_lines = false;
  // In place of the card's own.
  Shared<const AttackEffect> melee_attack_effect, ranged_attack_effect, psychic_attack_effect;

  static void Describe(Fields<TraitVisualConfig>& fields);
};

struct TokenVisualConfig {
  std::string id;
  float token_effect_delay = 0, token_effect_block_time = 0;
  bool token_effect_attach = true;
  Shared<const Template> token_icon_effect_template;
  Shared<const LineEffectDefinition> line_effect;
  bool reverse_line = false;
  float line_delay = 0;
  TraitLineTarget source_line_point = TraitLineTarget::TraitIcon, target_line_point = TraitLineTarget::CardCentre;

  static void Describe(Fields<TokenVisualConfig>& fields);
};

struct StatusEffectVisualConfig {
  StatusEffect id = StatusEffect::invalid;
  Shared<const Template> overlay;  // stays on the card for as long as the effect is active
  Shared<const LineEffectDefinition> line_effect;
  bool reverse_line = false;
  TraitLineTarget source_line_point = TraitLineTarget::TraitIcon, target_line_point = TraitLineTarget::CardCentre;
  float create_block_time = 0, activate_block_time = 0, destroy_block_time = 0;
  std::string activate_audio_event, deactivate_audio_event;
  Shared<const AttackEffect> melee_attack_effect, ranged_attack_effect, psychic_attack_effect;

  static void Describe(Fields<StatusEffectVisualConfig>& fields);
};

struct AttackBarEffectVisualConfig {
  std::string id;
  Shared<const Template> effect_template;
  float create_block_time = 0, destroy_block_time = 0;

  static void Describe(Fields<AttackBarEffectVisualConfig>& fields);
};

struct BattleEffectVisualConfig {
  std::string id;
  Shared<const Template> screen_edge_effect_template, padding_effect_template;
  float create_block_time = 0, destroy_block_time = 0;

  static void Describe(Fields<BattleEffectVisualConfig>& fields);
};

// What the five tables have in common.
template <class Config>
struct VisualConfigs {
  Config default_visual_config;
  // Of several with one id, the first counts.
  std::vector<Config> configs;

  const Config& Get(const decltype(Config::id)& id) const {
    const auto found = std::ranges::find(configs, id, &Config::id);
    return found == configs.end() ? default_visual_config : *found;
  }
  std::vector<decltype(Config::id)> Ids() const {
    std::vector<decltype(Config::id)> ids;
    std::ranges::transform(configs, std::back_inserter(ids), &Config::id);
    return ids;
  }
};

struct TraitVisualDatabase final : DataAsset<TraitVisualDatabase>, VisualConfigs<TraitVisualConfig> {
  static void Describe(Fields<TraitVisualDatabase>& fields);
};
struct TokenVisualDatabase final : DataAsset<TokenVisualDatabase>, VisualConfigs<TokenVisualConfig> {
  static void Describe(Fields<TokenVisualDatabase>& fields);
};
struct StatusEffectVisualDatabase final : DataAsset<StatusEffectVisualDatabase>,
                                          VisualConfigs<StatusEffectVisualConfig> {
  static void Describe(Fields<StatusEffectVisualDatabase>& fields);
};
struct AttackBarEffectVisualDatabase final : DataAsset<AttackBarEffectVisualDatabase>,
                                             VisualConfigs<AttackBarEffectVisualConfig> {
  static void Describe(Fields<AttackBarEffectVisualDatabase>& fields);
};
struct BattleEffectVisualDatabase final : DataAsset<BattleEffectVisualDatabase>,
                                          VisualConfigs<BattleEffectVisualConfig> {
  static void Describe(Fields<BattleEffectVisualDatabase>& fields);
};

// The colours that the views of a battle share.
struct UIColourMapping final : DataAsset<UIColourMapping> {
  CornerColours success_text_gradient, failure_text_gradient;
  Colour victory_banner_colour, victory_overlay_banner_colour;
  Colour defeat_banner_colour, defeat_overlay_banner_colour;
  Colour melee_colour, ranged_colour, psychic_colour;

  static void Describe(Fields<UIColourMapping>& fields);
  // White for no attack.
  Colour GetAttackTypeColor(AttackType type) const;
};

}  // namespace OrvikGames::Tamsic
