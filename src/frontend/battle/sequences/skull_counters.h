#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animator;
class IAudioService;
class Image;
struct IdToIconMapping;

// Both count what a battle has brought, each on the animator beside it, which is off until then.

// The large skull, and the pack that comes with it.
class AnimateGachaSkull final : public Component {
 public:
  static void Describe(Fields<AnimateGachaSkull>& fields);
  static void Declare(ComponentRules& rules);

  void BeginAnimation(const std::string& gacha_pack_type);
  bool AnimComplete() const { return anim_finished_; }

  // Called by its clip.
  void AnimEventGachSkullAnimComplete();

 private:
  void OnAwake() override;

  Need<IAudioService> audio_service_{this};
  Ref<Animator> animator_;
  Ref<Image> gacha_sprite_game_object_;
  Shared<const IdToIconMapping> gacha_pack_to_icon_mapping_;
  bool anim_finished_ = false;
};

// A small skull for each card, up to eight.
class AnimateSmallSkulls final : public Component {
 public:
  static void Declare(ComponentRules& rules);

  void BeginAnimation(int num_small_skulls_to_show);
  bool AnimComplete() const { return anim_finished_; }

  // Called by its clip, with how many have been shown.
  void AnimEventSkullAnimSequenceCounter(const std::string& num_skulls_counted);

 private:
  void OnAwake() override;

  Need<IAudioService> audio_service_{this};
  Ref<Animator> animator_;
  int num_enemy_cards_killed_ = 0;
  bool anim_finished_ = false;
};

}  // namespace OrvikGames::Tamsic
