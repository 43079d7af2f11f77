#pragma once

#include <string>

#include "battle/connection/state/attack_type.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Image;
class LocalisedText;
struct IdToIconMapping;
struct UIColourMapping;

// Which attack the opponent has chosen.
class MoveSelectedViewModel final : public Component {
 public:
  static void Describe(Fields<MoveSelectedViewModel>& fields);

  // Shows itself for as long as it takes.
  Routine PerformVisualisation(AttackType attack_type, std::string enemy_team_name);

 private:
  Ref<LocalisedText> message_text_;
  Shared<const UIColourMapping> colour_mapping_;
  Ref<Image> attack_type_image_, attack_type_light_;  // the latter takes the colour of the attack
  Shared<const IdToIconMapping> attack_type_mapping_;
};

}  // namespace OrvikGames::Tamsic
