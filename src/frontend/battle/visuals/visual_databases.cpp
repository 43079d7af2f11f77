/*
 * Binds text names to the members of the visual tables, their entries and the line definitions.
 * Each table has a default entry and a list, and each kind of entry describes its own fields. An
 * entry may point to a LineEffectDefinition, whose values TraitVisualLine turns into a ribbon and
 * its timing. Beyond these bindings there is only the choice of a colour by attack type.
 */
#include "frontend/battle/visuals/visual_databases.h"

#include "engine/scene/template.h"
#include "engine/ui/material.h"
#include "frontend/battle/visuals/line_effect_definition.h"

namespace OrvikGames::Tamsic {

// The texts stand apart from the enumerators: renaming an enumerator does not change its text, and
// a new one needs its own pair here.
void Describe(EnumNames<TraitLineTarget>& names) {
  using enum TraitLineTarget;
  names(CardCentre, "CardCentre")(AttackStat, "AttackStat")(WoundsStat, "WoundsStat")(TraitIcon, "TraitIcon");
  names(NearestEdge, "NearestEdge")(TokenCounter, "TokenCounter");
}

void LineEffectDefinition::Describe(Fields<LineEffectDefinition>& fields) {
  using Self = LineEffectDefinition;
  // Width comes from two fields: lineShape gives the ribbon its width, and a factor drawn from
  // lineWidth for each line scales it.
  fields("lineFidelity", &Self::line_fidelity)("lineWidth", &Self::line_width)("lineMaterial", &Self::line_material);
  fields("lineGradient", &Self::line_gradient)("lineShape", &Self::line_shape)("lineWave", &Self::line_wave);
  fields("waveFrequency", &Self::wave_frequency)("waveAmplitude", &Self::wave_amplitude)("isArc", &Self::is_arc);
  fields("useSmartPivot", &Self::use_smart_pivot)("pivotOffset", &Self::pivot_offset);
  fields("randomOffset", &Self::random_offset)("startEffect", &Self::start_effect)("endEffect", &Self::end_effect);
  // The whole span in seconds, effects included. With 2 here and a start effect whose delay is
  // -0.5, the ribbon runs from 0.5 to 2.
  fields("followEffect", &Self::follow_effect)("animationTiming", &Self::animation_timing);
  // Negative values hold the ribbon back behind the start effect, positive ones let it go ahead.
  // Without a start effect this has no influence.
  fields("animationCurve", &Self::animation_curve)("startEffectDelay", &Self::start_effect_delay);
  // Counted from the arrival of the ribbon. If the delay and the effect's own time add up to more
  // than zero, the ribbon gives up that sum so that the effect still ends within animationTiming.
  fields("endEffectDelay", &Self::end_effect_delay);
}

void TraitVisualConfig::Describe(Fields<TraitVisualConfig>& fields) {
  using Self = TraitVisualConfig;
  fields("id", &Self::id)("iconHighlightColour", &Self::icon_highlight_colour);
  fields("borderHighlightColour", &Self::border_highlight_colour)("overlay", &Self::overlay);
  // This text lacks the "template" of its member's name, as do some below. The two need not match,
  // so take care to change only the one you mean.
  fields("overlayDelay", &Self::overlay_delay)("specialRuleIconEffect", &Self::special_rule_icon_effect_template);
  fields("targetEffect", &Self::target_effect)("targetEffectDelay", &Self::target_effect_delay);
  fields("targetEffectBlockTime", &Self::target_effect_block_time)("targetEffectAttach", &Self::target_effect_attach);
  fields("lineEffect", &Self::line_effect)("reverseLine", &Self::reverse_line)("lineDelay", &Self::line_delay);
  fields("sourceLinePoint", &Self::source_line_point)("targetLinePoint", &Self::target_line_point);
  // Buffs and debuffs have separate overrides and separate combine flags, so one can be set
  // without the other.
  fields("readyBuffLineOverride", &Self::ready_buff_line_override);
  fields("readyDebuffLineOverride", &Self::ready_debuff_line_override);
  fields("combineReadyBuffLines", &Self::combine_ready_buff_lines);
  fields("combineReadyDebuffLines", &Self::combine_ready_debuff_lines);
  fields("meleeAttackEffect", &Self::melee_attack_effect)("rangedAttackEffect", &Self::ranged_attack_effect);
  fields("psychicAttackEffect", &Self::psychic_attack_effect);
}

void TokenVisualConfig::Describe(Fields<TokenVisualConfig>& fields) {
  using Self = TokenVisualConfig;
  // This id is a string, as for traits, and VisualConfigs::Get compares it exactly, including
  // case.
  fields("id", &Self::id)("tokenEffectDelay", &Self::token_effect_delay);
  fields("tokenEffectBlockTime", &Self::token_effect_block_time)("tokenEffectAttach", &Self::token_effect_attach);
  fields("tokenIconEffect", &Self::token_icon_effect_template)("lineEffect", &Self::line_effect);
  fields("reverseLine", &Self::reverse_line)("lineDelay", &Self::line_delay);
  fields("sourceLinePoint", &Self::source_line_point)("targetLinePoint", &Self::target_line_point);
}

void StatusEffectVisualConfig::Describe(Fields<StatusEffectVisualConfig>& fields) {
  using Self = StatusEffectVisualConfig;
  // Here the id is an enum value, not a string. An entry that never has it set stays at
  // StatusEffect::invalid and is found only under that.
  fields("id", &Self::id)("overlay", &Self::overlay)("lineEffect", &Self::line_effect);
  fields("reverseLine", &Self::reverse_line)("sourceLinePoint", &Self::source_line_point);
  // Three block times, one each for creating, activating and destroying. Unlike traits and tokens,
  // a status effect has no delay for its line.
  fields("targetLinePoint", &Self::target_line_point)("createBlockTime", &Self::create_block_time);
  fields("activateBlockTime", &Self::activate_block_time)("destroyBlockTime", &Self::destroy_block_time);
  fields("activateAudioEvent", &Self::activate_audio_event)("deactivateAudioEvent", &Self::deactivate_audio_event);
  fields("meleeAttackEffect", &Self::melee_attack_effect)("rangedAttackEffect", &Self::ranged_attack_effect);
  fields("psychicAttackEffect", &Self::psychic_attack_effect);
}

void AttackBarEffectVisualConfig::Describe(Fields<AttackBarEffectVisualConfig>& fields) {
  using Self = AttackBarEffectVisualConfig;
  // The text is plain "template" although the member is effect_template, as the former is a
  // keyword in C++ and cannot name a member.
  fields("id", &Self::id)("template", &Self::effect_template);
  fields("createBlockTime", &Self::create_block_time)("destroyBlockTime", &Self::destroy_block_time);
}

void BattleEffectVisualConfig::Describe(Fields<BattleEffectVisualConfig>& fields) {
  using Self = BattleEffectVisualConfig;
  fields("id", &Self::id)("screenEdgeEffect", &Self::screen_edge_effect_template);
  fields("paddingEffect", &Self::padding_effect_template);
  fields("createBlockTime", &Self::create_block_time)("destroyBlockTime", &Self::destroy_block_time);
}

void TraitVisualDatabase::Describe(Fields<TraitVisualDatabase>& fields) {
  using Self = TraitVisualDatabase;
  // Both members come from the VisualConfigs base, so these pointers have the type of a member of
  // that base, not of Self; whatever takes them must accept that. Get searches only the list: an
  // id found there wins, and the default's own id is never compared.
  fields("defaultVisualConfig", &Self::default_visual_config)("traitVisualConfigs", &Self::configs);
}

void TokenVisualDatabase::Describe(Fields<TokenVisualDatabase>& fields) {
  using Self = TokenVisualDatabase;
  fields("defaultVisualConfig", &Self::default_visual_config)("tokenVisualConfigs", &Self::configs);
}

void StatusEffectVisualDatabase::Describe(Fields<StatusEffectVisualDatabase>& fields) {
  using Self = StatusEffectVisualDatabase;
  // Ids() also reads just the list, so the default entry does not appear among the ids of a table.
  fields("defaultVisualConfig", &Self::default_visual_config)("statusEffectVisualConfigs", &Self::configs);
}

void AttackBarEffectVisualDatabase::Describe(Fields<AttackBarEffectVisualDatabase>& fields) {
  using Self = AttackBarEffectVisualDatabase;
  // The default has the same text in all five tables, while the text of the list differs from
  // table to table.
  fields("defaultVisualConfig", &Self::default_visual_config)("attackBarEffectVisualConfigs", &Self::configs);
}

void BattleEffectVisualDatabase::Describe(Fields<BattleEffectVisualDatabase>& fields) {
  using Self = BattleEffectVisualDatabase;
  fields("defaultVisualConfig", &Self::default_visual_config)("battleEffectVisualConfigs", &Self::configs);
}

void UIColourMapping::Describe(Fields<UIColourMapping>& fields) {
  using Self = UIColourMapping;
  fields("successTextGradient", &Self::success_text_gradient)("failureTextGradient", &Self::failure_text_gradient);
  // Each outcome has two banner colours, one of them for the overlay, and they are bound
  // separately: changing one leaves the other.
  fields("victoryBannerColour", &Self::victory_banner_colour)("defeatBannerColour", &Self::defeat_banner_colour);
  fields("victoryOverlayBannerColour", &Self::victory_overlay_banner_colour);
  fields("defeatOverlayBannerColour", &Self::defeat_overlay_banner_colour);
  fields("meleeColour", &Self::melee_colour)("rangedColour", &Self::ranged_colour);
  fields("psychicColour", &Self::psychic_colour);
}

Colour UIColourMapping::GetAttackTypeColor(AttackType type) const {
  switch (type) {
    case AttackType::Melee:
      return melee_colour;
    case AttackType::Ranged:
      return ranged_colour;
    case AttackType::Psychic:
      return psychic_colour;
    // Also catches any attack type added later, so a new one needs its own case and colour, and
    // the compiler may not point out that it is absent.
    default:
      return {};
  }
}

}  // namespace OrvikGames::Tamsic
