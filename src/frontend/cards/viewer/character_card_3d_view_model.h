#pragma once

#include <optional>
#include <string>

#include "engine/geometry/colour.h"
#include "engine/scene/component_type.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "card_3d_model.h"
#include "drag_rotation_area.h"

namespace OrvikGames::Tamsic {

class Animator;
class CharacterCard3dBackViewModel;
class CharacterMesh;
class EventTrigger;
class IResourceLoaderService;
class Image;
class LocalisedText;
class MappedSpriteImage;
class MeshRenderer;
class Sprite;
struct IdToColourMapping;
struct IdToMaterialMapping;
struct IdToMeshMapping;
struct IdToTextMapping;
struct IdToWeakTextureMapping;
struct Material;

// A card as a thing, which the player turns over with his finger. Whoever takes one from the pool resets its animation
// and gives it a model; its animator does all that moves.
class CharacterCard3dViewModel final : public ViewModelOf<Card3DModel> {
 public:
  class Pool;

  // In place of the value that the card lacks: what readies it, and whether that helps.
  struct ReadyIconConfig {
    Shared<const Sprite> buff_icon, nerf_icon;

    static void Describe(Fields<ReadyIconConfig>& fields);
  };

  static void Describe(Fields<CharacterCard3dViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // From the intro on, with its front towards the player.
  void ResetAnimationState();
  void SpinCardDirection(DragRotationArea::DragDirection direction, bool is_flipped);
  // To its other side.
  void SpinCard();
  // For the end of the upgrade animation.
  void ResetIsUpgradingBool();

  void ShowUpgradedPoints();
  // As it is at another of its levels; one that it does not have changes nothing.
  void OverrideUpgradedPoints(int upgrade_level);
  void UnloadResources();

 private:
  // One side of the frame, whose picture is loaded while the card is shown.
  struct FrameTexture {
    std::string asset_path;
    Subscription loading;
  };

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override { deferred_update_needed_ = false; }
  void OnDestroy() override { UnloadResources(); }
  void OnModelChanged() override;
  void Draw();

  void ShowFrame();
  void LoadFrame(FrameTexture& texture, const Ref<MeshRenderer>& mesh, const IdToWeakTextureMapping* paths,
                 const std::string& frame_id);
  bool HasFrame() const;
  void UpdateCosmeticMeshes(bool is_cosmetic);
  void ShowTexts();
  void ShowStats(const StatInfos& stats);
  void ShowAttack(const Ref<LocalisedText>& text, const Ref<Image>& ready_icon, const StatInfo& stat);
  Shared<const Sprite> ReadyIcon() const;
  void MakeTooltip(const Ref<EventTrigger>& button, StatInfo StatInfos::*stat, const char* stat_key,
                   TooltipClicked Card3DModel::*show);

  OptionalNeed<IResourceLoaderService> resource_service_{this};
  Ref<MeshRenderer> rarity_mesh_, frame_back_mesh_, glow_mesh_, background_mesh_, frame_mesh_;
  Ref<CharacterMesh> character_mesh_;
  // By faction, or by what overrides that; the background of any warlord is "Warlord".
  Shared<const IdToMeshMapping> card_frame_mesh_mapping_, card_frame_back_mesh_mapping_;
  Shared<const IdToMeshMapping> card_background_mesh_mapping_;
  Shared<const Material> default_background_mesh_material_;
  Shared<const IdToMaterialMapping> cosmetic_background_mesh_material_mapping_, rarity_mesh_material_mapping_,
      glow_mesh_material_mapping_;
  Shared<const IdToWeakTextureMapping> card_frame_texture_mapping_, card_frame_back_texture_mapping_,
      card_frame_warlord_texture_mapping_, card_frame_back_warlord_texture_mapping_,
      card_frame_event_warlord_texture_mapping_, card_frame_back_event_warlord_texture_mapping_;
  Shared<const IdToColourMapping> card_frame_colour_mapping_;
  Shared<const IdToTextMapping> stat_to_text_mapping_;
  Colour wounds_nerf_highlight_color_ = {1, 0, 0, 1}, buff_highlight_color_ = {0, 1, 0, 1},
         nerf_highlight_color_ = {1, 0, 0, 1}, no_effect_color_;

  Ref<LocalisedText> description_text_, name_text_, points_text_;
  Ref<LocalisedText> wounds_text_, melee_attack_text_, ranged_attack_text_, psychic_attack_text_;
  Ref<MappedSpriteImage> faction_icon_;
  Ref<Animator> animator_;
  Ref<Image> melee_ready_icon_, ranged_ready_icon_, psychic_ready_icon_;
  ReadyIconConfig melee_ready_icon_config_, ranged_ready_icon_config_, psychic_ready_icon_config_;
  Ref<SceneObject> flip_button_;
  Ref<CharacterCard3dBackViewModel> card_back_view_model_;
  Ref<DragRotationArea> drag_rotation_area_;
  Ref<EventTrigger> melee_tooltip_button_, ranged_tooltip_button_, psychic_tooltip_button_;

  FrameTexture frame_texture_, frame_back_texture_;
  // A model has come while it was hidden.
  bool deferred_update_needed_ = false;
  // Hiding it makes the animator forget.
  bool cached_flipped_ = false;
};

class CharacterCard3dViewModel::Pool final : public CustomComponentMemoryPool<CharacterCard3dViewModel> {
 private:
  void OnDespawned(CharacterCard3dViewModel& card) override { card.UnloadResources(); }
};

}  // namespace OrvikGames::Tamsic
