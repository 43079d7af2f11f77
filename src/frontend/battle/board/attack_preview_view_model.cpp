/*
 * Decides what a card shows for its current attack type. UpdateUI sorts the card into one of three
 * cases: nothing at all, a ready with its icons, or a figure. It switches the objects on and off
 * accordingly, then lets ShowReady or ShowFigure fill in the details, so those two rely on the
 * checks made there.
 */
#include "frontend/battle/board/attack_preview_view_model.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "frontend/battle/models/attack_damage.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

void AttackPreviewViewModel::Describe(Fields<AttackPreviewViewModel>& fields) {
  using Self = AttackPreviewViewModel;
  fields("meleeImages", &Self::melee_images_)("rangedImages", &Self::ranged_images_);
  fields("psychicImages", &Self::psychic_images_)("attackIconMeshMelee", &Self::attack_icon_mesh_melee_);
  fields("attackIconMeshRanged", &Self::attack_icon_mesh_ranged_);
  fields("attackIconMeshPsychic", &Self::attack_icon_mesh_psychic_);
  fields("attackIconMeshReady", &Self::attack_icon_mesh_ready_)("readyIcons", &Self::ready_icons_);
  fields("buffReadyBackground", &Self::buff_ready_background_)("buffHighlightImage", &Self::buff_highlight_image_);
  fields("attackTypeIcon", &Self::attack_type_icon_)("cardAttackText", &Self::card_attack_text_);
}

void AttackPreviewViewModel::UpdateUI(const CardModel& model, const CardAttackVisualisationOptions& options) const {
  // A defeated card is treated as having no attack type. Then none of the conditions below can
  // hold, whatever value comes back for Invalid, and everything is switched off.
  const AttackType type = model.IsDefeated() ? AttackType::Invalid : model.current_attack_type;
  const int value = model.GetAttackValue(type, /*base_value=*/false);
  const bool strikes = value != 0, is_asked = type != AttackType::Invalid;
  // A ready takes the place of the figure when the attack is worth 0, a ready type is set and the
  // card has the initiative. With a value of 0 but no initiative, the card shows the figure 0
  // instead.
  const bool readies = is_asked && !strikes && model.ready_type != AttackType::Invalid && model.has_initiative;
  const bool has_figure = is_asked && !readies;

  attack_icon_mesh_melee_->SetActive(strikes && type == AttackType::Melee);
  attack_icon_mesh_ranged_->SetActive(strikes && type == AttackType::Ranged);
  attack_icon_mesh_psychic_->SetActive(strikes && type == AttackType::Psychic);
  // This mesh stands behind both cases without a strike, the ready and the plain 0.
  attack_icon_mesh_ready_->SetActive(is_asked && !strikes);
  ready_icons_->SetActive(readies);
  card_attack_text_->Object().SetActive(has_figure);
  if (readies) ShowReady(model, options);
  if (has_figure) ShowFigure(model, value, options);
}

// Called only when the card is not defeated, so the type read here is the one that UpdateUI used
// for the value.
void AttackPreviewViewModel::ShowFigure(const CardModel& model, int value,
                                        const CardAttackVisualisationOptions& options) const {
  const AttackType type = model.current_attack_type;
  const int base = model.GetAttackValue(type, /*base_value=*/true);
  // The multiplier counts only with the initiative, and the colour is chosen after it is applied.
  // So a multiplier alone can colour a figure whose value equals its base.
  const int shown = model.has_initiative ? ApplyMultiplier(model.GetMultiplier(type), value) : value;
  // Without the initiative, a base of 3 and a value of 5 show as buffed, 2 as nerfed and 3 as
  // plain. A value of 0 stays plain too, although it lies below the base.
  const bool is_plain = shown == base || value == 0;
  card_attack_text_->SetText(Format("{0}", shown));
  card_attack_text_->SetColour(options.GetColorForBoostState(is_plain       ? BoostState::None
                                                             : shown > base ? BoostState::Buffed
                                                                            : BoostState::Nerfed));
}

void AttackPreviewViewModel::ShowReady(const CardModel& model, const CardAttackVisualisationOptions& options) const {
  // Melee is what remains after the other two, as UpdateUI has already ruled out Invalid.
  const AttackIconDefinition& images = model.ready_type == AttackType::Psychic  ? psychic_images_
                                       : model.ready_type == AttackType::Ranged ? ranged_images_
                                                                                : melee_images_;
  const Colour colour = options.GetColorForBoostState(model.ready_buff ? BoostState::Buffed : BoostState::Nerfed);
  attack_type_icon_->SetSprite(images.image);
  buff_highlight_image_->SetSprite(model.ready_buff ? images.buff : images.nerf);
  buff_highlight_image_->SetColour(colour);
  buff_ready_background_->SetColour(colour);
}

}  // namespace OrvikGames::Tamsic
