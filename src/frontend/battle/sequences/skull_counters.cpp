/*
 * Runs two animators that are switched off in OnAwake and on again by BeginAnimation, which also
 * clears the finished flag, fires a trigger and plays a sound. From then on the clip sets the
 * pace: its events call back by the names given in Declare, and the one that ends the sequence
 * disables the animator and sets the flag that AnimComplete returns.
 */
#include "skull_counters.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/parse_number.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int most_small_skulls = 8;

}  // namespace

void AnimateGachaSkull::Describe(Fields<AnimateGachaSkull>& fields) {
  using Self = AnimateGachaSkull;
  fields("gachaSpriteGameObject", &Self::gacha_sprite_game_object_);
  fields("gachaPackToIconMapping", &Self::gacha_pack_to_icon_mapping_);
}

void AnimateGachaSkull::Declare(ComponentRules& rules) {
  rules.Operation("AnimEventGachSkullAnimComplete", &AnimateGachaSkull::AnimEventGachSkullAnimComplete);
}

void AnimateGachaSkull::OnAwake() {
  if (!gacha_pack_to_icon_mapping_) {
    return Log::Error("The map from card packs to icons of AnimateGachaSkull is not assigned.", this);
  }
  animator_ = Object().GetComponent<Animator>();
  animator_->SetEnabled(false);
  gacha_sprite_game_object_->SetEnabled(false);
}

void AnimateGachaSkull::BeginAnimation(const std::string& gacha_pack_type) {
  // Without the mapping, OnAwake has returned before it fetched the animator, so nothing below may
  // run.
  if (!gacha_pack_to_icon_mapping_) return;
  anim_finished_ = false;
  animator_->SetEnabled(true);
  gacha_sprite_game_object_->SetEnabled(true);
  gacha_sprite_game_object_->SetSprite(gacha_pack_to_icon_mapping_->GetIconForObjectiveId(gacha_pack_type));
  animator_->SetTrigger("TriggerGachaSkullAnim");
  audio_service_->TriggerEvent("battle_skull_large");
}

void AnimateGachaSkull::AnimEventGachSkullAnimComplete() {
  animator_->SetEnabled(false);
  anim_finished_ = true;
}

void AnimateSmallSkulls::Declare(ComponentRules& rules) {
  rules.Operation("AnimEventSkullAnimSequenceCounter", &AnimateSmallSkulls::AnimEventSkullAnimSequenceCounter);
}

void AnimateSmallSkulls::OnAwake() {
  animator_ = Object().GetComponent<Animator>();
  animator_->SetEnabled(false);
}

void AnimateSmallSkulls::BeginAnimation(int num_small_skulls_to_show) {
  anim_finished_ = false;
  animator_->SetEnabled(true);
  // Eleven kills give a target of 8, so the count of 8 is the one that ends the sequence.
  num_enemy_cards_killed_ = std::min(num_small_skulls_to_show, most_small_skulls);
  animator_->SetTrigger("TriggerBattleEndSkullAnim");
  audio_service_->TriggerEvent("battle_skull_small");
}

void AnimateSmallSkulls::AnimEventSkullAnimSequenceCounter(const std::string& num_skulls_counted) {
  // The text is the running count. With a target of 3, BeginAnimation plays the first sound, "1"
  // and "2" play one each, and "3" ends it. Text that is not a number counts as 0.
  const bool is_last = ParseNumber<int>(num_skulls_counted).value_or(0) >= num_enemy_cards_killed_;
  if (!is_last) return audio_service_->TriggerEvent("battle_skull_small");
  animator_->SetEnabled(false);
  anim_finished_ = true;
}

}  // namespace OrvikGames::Tamsic
