#pragma once

#include "engine/scene/component.h"
#include "frontend/battle/visuals/effect_definition.h"

namespace OrvikGames::Tamsic {

class Image;
class Text;
struct CardAttackVisualisationOptions;
struct CardModel;

// What a card does in the attack that is under way or being thought of: the figure of its damage; or if it cannot
// strike, which of its team's attacks it raises, or which of the other team's it lowers.
class AttackPreviewViewModel final : public Component {
 public:
  static void Describe(Fields<AttackPreviewViewModel>& fields);

  void UpdateUI(const CardModel& model, const CardAttackVisualisationOptions& options) const;

 private:
  void ShowFigure(const CardModel& model, int value, const CardAttackVisualisationOptions& options) const;
  void ShowReady(const CardModel& model, const CardAttackVisualisationOptions& options) const;

  AttackIconDefinition melee_images_, ranged_images_, psychic_images_;
  Ref<SceneObject> attack_icon_mesh_melee_, attack_icon_mesh_ranged_, attack_icon_mesh_psychic_;
  // The frame of whatever is no attack.
  Ref<SceneObject> attack_icon_mesh_ready_;
  // Holds the three below.
  Ref<SceneObject> ready_icons_;
  Ref<Image> buff_ready_background_, buff_highlight_image_, attack_type_icon_;
  Ref<Text> card_attack_text_;
};

}  // namespace OrvikGames::Tamsic
