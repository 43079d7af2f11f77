/*
 * Tells the player for two seconds which attack the opponent has chosen. PerformVisualisation
 * derives text, colour and icon from the attack type, fills the banner while it is still to be
 * shown, and hides it after the wait. HexOf turns the colour into text, so that the message can
 * use the same one as the light.
 */
#include "frontend/battle/sequences/move_selected_view_model.h"

#include <cmath>
#include <cstdio>

#include "engine/routines/waits.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/battle/visuals/visual_databases.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration time_to_read = std::chrono::seconds(2);

// As the markup of texts takes it, but for the "#".
std::string HexOf(const Colour& colour) {
  std::string hex;
  for (const float channel : {colour.red, colour.green, colour.blue, colour.alpha}) {
    // Two digits and the closing zero.
    char digits[3];
    // Channels are expected from 0 to 1: 0.5 gives 127.5, rounded to 128 and written as 80. A
    // channel of 2 would give 510 and wrap to FE.
    std::snprintf(digits, sizeof digits, "%02X", static_cast<unsigned char>(std::lround(channel * 255)));
    hex += digits;
  }
  return hex;
}

}  // namespace

void MoveSelectedViewModel::Describe(Fields<MoveSelectedViewModel>& fields) {
  using Self = MoveSelectedViewModel;
  fields("messageText", &Self::message_text_)("colourMapping", &Self::colour_mapping_);
  fields("attackTypeImage", &Self::attack_type_image_)("attackTypeLight", &Self::attack_type_light_);
  fields("attackTypeMapping", &Self::attack_type_mapping_);
}

Routine MoveSelectedViewModel::PerformVisualisation(AttackType attack_type, std::string enemy_team_name) {
  // There is nothing to tell of an attack that this client does not know.
  if (attack_type == AttackType::Invalid) co_return;
  const Colour colour = colour_mapping_ ? colour_mapping_->GetAttackTypeColor(attack_type) : Colour();
  // The name of the type becomes part of the key, so each type that can be shown needs a text of
  // its own.
  const std::string key = Format("BATTLE_OPPONENT_CHOICE_{0}", UpperCased(NameOf(attack_type)));
  message_text_->SetLocalisedText(key, {{"OpponentName", enemy_team_name}, {"AttackColour", HexOf(colour)}});
  attack_type_light_->SetColour(colour);
  // Without a mapping the image keeps its sprite, and the message is shown all the same.
  if (attack_type_mapping_) {
    attack_type_image_->SetSprite(attack_type_mapping_->GetIconForObjectiveId(NameOf(attack_type)));
  }
  // Comes after everything is set, so that the previous choice does not flash up.
  Object().SetActive(true);
  co_await WaitFor(time_to_read, ClockKind::Game);
  Object().SetActive(false);
}

}  // namespace OrvikGames::Tamsic
