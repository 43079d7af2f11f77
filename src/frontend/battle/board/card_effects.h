#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_view_model.h"
#include "frontend/battle/visuals/trait_visual_line.h"

namespace OrvikGames::Tamsic {

class Animation;
class Renderer;
struct TraitVisualConfig;
struct TraitVisualDatabase;
struct StatusEffectVisualDatabase;

// What is seen when a card acts by its traits and status effects, or changes a multiplier: it lights up, lines run to
// whatever it acts on, and something happens there.
class CardEffects final : public Component {
 public:
  using Cards = std::vector<Ref<CardViewModel>>;

  static void Describe(Fields<CardEffects>& fields);

  // See CardViewModel. All of these end with the card.
  Routine ActivateTrait(TraitModel trait, Cards targets);
  Routine ActivateStatusEffect(StatusEffect status_effect, Cards targets, std::string animation_trigger);
  Routine Spawn(Shared<const Template> effect_template, float delay, std::optional<float> block_time, bool attach);
  Routine ShowReady(MultiplierChanges changes, int team_index, std::optional<TraitModel> trait,
                    IReadyRenderer* renderer);

 private:
  struct Lines {
    template <class Config>
    explicit Lines(const Config& config)
        : definition(config.line_effect),
          reverse(config.reverse_line),
          source(config.source_line_point),
          target(config.target_line_point) {}

    Shared<const LineEffectDefinition> definition;
    bool reverse;
    TraitLineTarget source, target;
  };

  const CardViewModel& Card() const { return *Object().GetComponent<CardViewModel>(); }
  void LightUp(const TraitVisualConfig& config) const;
  Routine PlayTraitIcon(std::size_t place, std::size_t trait_count);
  Routine DrawTraitLines(Lines lines, float delay, Cards targets);
  Routine TriggerTargetEffects(const TraitVisualConfig& config, Cards targets);

  Need<IAudioService> audio_service_{this};
  OptionalNeed<TraitVisualLine::Pool> line_renderer_pool_{this};
  Ref<SceneObject> vfx_overlay_root_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
  Shared<const StatusEffectVisualDatabase> status_effect_visual_database_;
  // The clips of the animation let these shine and go out again.
  std::vector<Ref<Renderer>> trait_icon_glows_;
  Ref<Renderer> border_glow_;
  Ref<Animation> trait_icon_animation_;
  // While it changes a multiplier for the better, or for the worse.
  Ref<SceneObject> buff_trigger_effect_, debuff_trigger_effect_;
  // With either.
  Ref<Animation> debuff_trigger_anim_;
};

// Something that lies on a card, hidden as yet. It is turned to face the enemy.
SceneObject& AddCardEffect(SceneObject& place, const Template& effect, const CardModel& card);

}  // namespace OrvikGames::Tamsic
