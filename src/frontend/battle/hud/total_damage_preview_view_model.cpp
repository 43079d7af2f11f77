/*
 * Writes the damage totals of both sides into two texts, each coloured by that side's boost, and
 * logs what was shown. OnModelChanged sends both sides through ShowDamage, so they differ only in
 * their text, values and label.
 */
#include "frontend/battle/hud/total_damage_preview_view_model.h"

#include "engine/scene/links.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void TotalDamagePreviewViewModel::Describe(Fields<TotalDamagePreviewViewModel>& fields) {
  using Self = TotalDamagePreviewViewModel;
  fields("enemyDamageText", &Self::enemy_damage_text_)("playerDamageText", &Self::player_damage_text_);
  fields("covers", &Self::covers_);
}

void TotalDamagePreviewViewModel::OnModelChanged() {
  ShowDamage(enemy_damage_text_, "enemy", Model()->enemy_damage, Model()->enemy_damage_boost_state);
  ShowDamage(player_damage_text_, "player", Model()->player_damage, Model()->player_damage_boost_state);
}

void TotalDamagePreviewViewModel::ShowDamage(const Ref<LocalisedText>& text, std::string_view side, int damage,
                                             BoostState boost) const {
  // A side without a linked text is skipped together with its log line, so a missing line in the
  // log can mean a missing text.
  if (!text) return;
  text->TextComponent().SetColour(card_attack_visualisation_options_->GetColorForBoostState(boost));
  text->SetAmount(damage);
  logger_->InfoFormat("TotalDamagePreviewViewModel - {0} damage: {1} - boost: {2}", side, damage, NameOf(boost));
}

}  // namespace OrvikGames::Tamsic
