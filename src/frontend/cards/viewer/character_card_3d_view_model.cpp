/*
 * Shows a card model on a 3D card: its meshes and frame, the character, texts, stats, and a copy
 * of the back's model for the view of the back. A new model is drawn at once if the component is
 * active, and otherwise when it is next enabled. Frame pictures arrive later through the resource
 * loader, and "textureLoaded" tells the animator that the front has its picture. Turning, by drag
 * or by SpinCard, ends in SpinCardDirection, which sets the animator's booleans and remembers the
 * side for the next OnEnable.
 */
#include "character_card_3d_view_model.h"

#include <algorithm>

#include "assets/i_resource_loader_service.h"
#include "engine/animation/animator.h"
#include "engine/controls/event_trigger.h"
#include "engine/records/enum_names.h"
#include "engine/scene/links.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/mappings/id_mappings.h"
#include "ui/tooltips/tooltip_helper.h"

#include "character_card_3d_back_view_model.h"
#include "character_mesh.h"

namespace OrvikGames::Tamsic {

void CharacterCard3dViewModel::ReadyIconConfig::Describe(Fields<ReadyIconConfig>& fields) {
  fields("buffIcon", &ReadyIconConfig::buff_icon)("nerfIcon", &ReadyIconConfig::nerf_icon);
}

// The strings are the names that the fields are linked under and are independent of the members'
// own names, so renaming a member must leave its string as it is.
void CharacterCard3dViewModel::Describe(Fields<CharacterCard3dViewModel>& fields) {
  using View = CharacterCard3dViewModel;
  fields("rarityMesh", &View::rarity_mesh_)("glowMesh", &View::glow_mesh_)("frameMesh", &View::frame_mesh_);
  fields("frameBackMesh", &View::frame_back_mesh_)("backgroundMesh", &View::background_mesh_);
  fields("characterMesh", &View::character_mesh_);
  fields("cardFrameMeshMapping", &View::card_frame_mesh_mapping_);
  fields("cardFrameBackMeshMapping", &View::card_frame_back_mesh_mapping_);
  fields("cardBackgroundMeshMapping", &View::card_background_mesh_mapping_);
  fields("defaultBackgroundMeshMaterial", &View::default_background_mesh_material_);
  fields("cosmeticBackgroundMeshMaterialMapping", &View::cosmetic_background_mesh_material_mapping_);
  fields("rarityMeshMaterialMapping", &View::rarity_mesh_material_mapping_);
  fields("glowMeshMaterialMapping", &View::glow_mesh_material_mapping_);
  fields("cardFrameTextureMapping", &View::card_frame_texture_mapping_);
  fields("cardFrameBackTextureMapping", &View::card_frame_back_texture_mapping_);
  fields("cardFrameWarlordTextureMapping", &View::card_frame_warlord_texture_mapping_);
  fields("cardFrameBackWarlordTextureMapping", &View::card_frame_back_warlord_texture_mapping_);
  fields("cardFrameEventWarlordTextureMapping", &View::card_frame_event_warlord_texture_mapping_);
  fields("cardFrameBackEventWarlordTextureMapping", &View::card_frame_back_event_warlord_texture_mapping_);
  fields("cardFrameColourMapping", &View::card_frame_colour_mapping_)("factionIcon", &View::faction_icon_);
  fields("statToTextMapping", &View::stat_to_text_mapping_);
  fields("woundsNerfHighlightColor", &View::wounds_nerf_highlight_color_);
  fields("buffHighlightColor", &View::buff_highlight_color_)("nerfHighlightColor", &View::nerf_highlight_color_);
  fields("noEffectColor", &View::no_effect_color_);
  fields("nameText", &View::name_text_)("descriptionText", &View::description_text_)("pointsText", &View::points_text_);
  fields("woundsText", &View::wounds_text_)("meleeAttackText", &View::melee_attack_text_);
  fields("rangedAttackText", &View::ranged_attack_text_)("psychicAttackText", &View::psychic_attack_text_);
  fields("animator", &View::animator_)("flipButton", &View::flip_button_);
  fields("meleeReadyIcon", &View::melee_ready_icon_)("meleeReadyIconConfig", &View::melee_ready_icon_config_);
  fields("rangedReadyIcon", &View::ranged_ready_icon_)("rangedReadyIconConfig", &View::ranged_ready_icon_config_);
  fields("psychicReadyIcon", &View::psychic_ready_icon_)("psychicReadyIconConfig", &View::psychic_ready_icon_config_);
  fields("cardBackViewModel", &View::card_back_view_model_)("dragRotationArea", &View::drag_rotation_area_);
  fields("meleeTooltipButton", &View::melee_tooltip_button_)("rangedTooltipButton", &View::ranged_tooltip_button_);
  fields("psychicTooltipButton", &View::psychic_tooltip_button_);
}

void CharacterCard3dViewModel::Declare(ComponentRules& rules) {
  // The two are registered under these strings; whatever calls them by name depends on the
  // spelling.
  rules.Operation("SpinCard", &CharacterCard3dViewModel::SpinCard)
      .Operation("ResetIsUpgradingBool", &CharacterCard3dViewModel::ResetIsUpgradingBool);
}

// --- Movement

void CharacterCard3dViewModel::ResetAnimationState() {
  for (const char* const parameter :
       {"idleInstant", "isFlipped", "textureLoaded", "isUpgrading", "flipRight", "flipLeft"}) {
    // Cleared before the intro is triggered, so that nothing from the card's last use steers it.
    // "textureLoaded" goes too, and ShowFrame sets it again if the picture is already there.
    animator_->SetBool(parameter, false);
  }
  animator_->SetTrigger("introAnim");
  // Has to follow the animator, or the next OnEnable would turn the card to its back again.
  cached_flipped_ = false;
}

// is_flipped is the side to end on, not a request to toggle. Both direction flags are written on
// each call, so that the one from the last turn doesn't remain beside the new one.
void CharacterCard3dViewModel::SpinCardDirection(DragRotationArea::DragDirection direction, bool is_flipped) {
  animator_->SetBool("flipRight", direction == DragRotationArea::DragDirection::Right);
  animator_->SetBool("flipLeft", direction == DragRotationArea::DragDirection::Left);
  animator_->SetBool("isFlipped", is_flipped);
  cached_flipped_ = is_flipped;
}

void CharacterCard3dViewModel::SpinCard() {
  // The current side is asked of the animator: from the front this gives true, from the back
  // false, both times by way of the right.
  SpinCardDirection(DragRotationArea::DragDirection::Right, !animator_->GetBool("isFlipped"));
}

void CharacterCard3dViewModel::ResetIsUpgradingBool() {
  animator_->SetBool("isUpgrading", false);
}

void CharacterCard3dViewModel::OnEnable() {
  // With a picture on the front frame, the animator gets back the remembered side and is told to
  // idle at once. Without one both are left alone, and "textureLoaded" follows when the picture
  // comes.
  if (HasFrame()) {
    animator_->SetBool("isFlipped", cached_flipped_);
    animator_->SetBool("idleInstant", true);
  }
  // The flag is cleared as it is read, so three models set while the card was hidden cost one
  // Draw, of the last.
  if (std::exchange(deferred_update_needed_, false)) Draw();
}

void CharacterCard3dViewModel::OnStart() {
  drag_rotation_area_->SetOnDoRotate([this](DragRotationArea::DragDirection direction) {
    // The drag gives the direction, the animator the side to leave: a drag to the left on the
    // front sets "flipLeft" and "isFlipped".
    SpinCardDirection(direction, !animator_->GetBool("isFlipped"));
  });
  MakeTooltip(melee_tooltip_button_, &StatInfos::melee, "MELEE_SORT", &Card3DModel::on_melee_tooltip);
  MakeTooltip(ranged_tooltip_button_, &StatInfos::ranged, "RANGED_SORT", &Card3DModel::on_ranged_tooltip);
  MakeTooltip(psychic_tooltip_button_, &StatInfos::psychic, "PSYCHIC_SORT", &Card3DModel::on_psychic_tooltip);
}

// Registers the callback once and reads the model only when a tooltip is wanted, so it also serves
// models that come later. The two pointers to member choose the stat and its handler.
void CharacterCard3dViewModel::MakeTooltip(const Ref<EventTrigger>& button, StatInfo StatInfos::*stat,
                                           const char* stat_key, TooltipClicked Card3DModel::*show) {
  if (!button) return;
  const auto create = [this, button, stat, stat_key, show] {
    const Shared<Card3DModel> model = Model();
    // Without a model or a handler for this stat, an empty handle stands for no tooltip.
    if (!model || !((*model).*show)) return TooltipHandle();
    // A stat without a value is explained by what readies the card: a ranged value of 0 takes the
    // text for model->ready, one of 35 takes "RANGED_SORT". Without the mapping the stat's own key
    // is used in both cases.
    const bool is_readied = (model->stats.*stat).current <= 0 && stat_to_text_mapping_;
    const std::string word = is_readied ? stat_to_text_mapping_->GetTextForFactionId(NameOf(model->ready)) : stat_key;
    return ((*model).*show)(button->Object(), {{"stat", TextKey(word)}});
  };
  TooltipHelper::CreateTooltipEvents(*button, *this, create);
}

// --- What it shows

void CharacterCard3dViewModel::OnModelChanged() {
  // Assigned in both cases, so that a model drawn at once leaves no second drawing pending.
  deferred_update_needed_ = !IsActiveAndEnabled();
  if (!deferred_update_needed_) Draw();
}

void CharacterCard3dViewModel::Draw() {
  // Not const, because the request for the upgrade animation is used up below.
  Card3DModel& model = *Model();
  flip_button_->SetActive(model.show_flip_button);
  character_mesh_->SetCharacter(model.character_id);
  ShowFrame();
  if (rarity_mesh_material_mapping_) {
    rarity_mesh_->SetSharedMaterial(rarity_mesh_material_mapping_->GetMaterialForObjectiveId(NameOf(model.rarity)));
  }
  UpdateCosmeticMeshes(model.cosmetic);
  ShowTexts();
  // The back gets a new copy on each drawing and shares no state with this model.
  card_back_view_model_->SetModel(std::make_shared<Card3DBackModel>(model.card_back_model));
  // Taken out of the model itself, so that drawing the same model again, as after hiding, doesn't
  // replay the upgrade. The card is turned to its front for it.
  if (std::exchange(model.play_upgrade_anim, false)) {
    animator_->SetBool("isUpgrading", true);
    SpinCardDirection(DragRotationArea::DragDirection::Right, false);
  }
  // Dragging is allowed exactly where the flip button is shown.
  drag_rotation_area_->SetEnabled(model.show_flip_button);
  ShowUpgradedPoints();
}

void CharacterCard3dViewModel::ShowFrame() {
  if (!frame_mesh_ || !frame_back_mesh_) return;
  const Card3DModel& model = *Model();
  // An override replaces the faction for the mesh, the colour and the picture alike, so the parts
  // of a frame stay matched.
  const std::string id = model.frame_id_override.empty() ? std::string(NameOf(model.faction)) : model.frame_id_override;
  if (card_frame_mesh_mapping_ && card_frame_back_mesh_mapping_) {
    frame_mesh_->SetMesh(card_frame_mesh_mapping_->GetMeshForObjectiveId(id));
    frame_back_mesh_->SetMesh(card_frame_back_mesh_mapping_->GetMeshForObjectiveId(id));
  }
  if (card_frame_colour_mapping_) {
    frame_mesh_->SetColour(card_frame_colour_mapping_->GetColourForId(id));
    // Copied from the front, so that both sides have one colour.
    frame_back_mesh_->SetColour(frame_mesh_->GetColour());
  }
  const auto choose = [&](const auto& plain, const auto& warlord, const auto& event_warlord) {
    // The event flag is asked first: a card with both flags takes the event table. The chosen
    // table may be null, which LoadFrame treats as having no picture.
    return model.is_event_warlord ? event_warlord.get() : model.is_warlord ? warlord.get() : plain.get();
  };
  LoadFrame(frame_texture_, frame_mesh_,
            choose(card_frame_texture_mapping_, card_frame_warlord_texture_mapping_,
                   card_frame_event_warlord_texture_mapping_),
            id);
  LoadFrame(frame_back_texture_, frame_back_mesh_,
            choose(card_frame_back_texture_mapping_, card_frame_back_warlord_texture_mapping_,
                   card_frame_back_event_warlord_texture_mapping_),
            id);
  // LoadFrame skips a picture that is already in place, so after ResetAnimationState its callback
  // wouldn't run and nothing else would set this.
  if (HasFrame()) animator_->SetBool("textureLoaded", true);
}

// A frame without a picture of its own keeps the last one.
void CharacterCard3dViewModel::LoadFrame(FrameTexture& texture, const Ref<MeshRenderer>& mesh,
                                         const IdToWeakTextureMapping* paths, const std::string& frame_id) {
  const std::string path = paths ? paths->GetPathForId(frame_id) : "";
  // The path is stored before loading ends, so drawing the same frame again neither restarts a
  // running load nor repeats a finished one. The loader is an optional need; without it the frame
  // stays as it is.
  if (path.empty() || path == texture.asset_path || !resource_service_) return;
  const auto show = [this, mesh](const Shared<const Texture>& picture) {
    mesh->OwnMaterial().main_texture = picture;
    mesh->SetEnabled(picture != nullptr);  // without one it would be a white shape
    // The callback serves both sides, but only the front's picture counts as loaded.
    if (picture && mesh == frame_mesh_) animator_->SetBool("textureLoaded", true);
  };
  // The old load ends before the new one starts, or a late picture of the former frame could
  // replace the new one.
  texture.loading.Dispose();
  texture.asset_path = path;
  texture.loading = resource_service_->LoadTexture(path).Subscribe(show);
}

// Asks about the front frame alone; the back may still be waiting for its picture.
bool CharacterCard3dViewModel::HasFrame() const {
  const Shared<const Material> material = frame_mesh_->SharedMaterial();
  return material && material->main_texture;
}

void CharacterCard3dViewModel::UpdateCosmeticMeshes(bool is_cosmetic) {
  // Two keys are needed: for a warlord, kind is "Warlord" while faction keeps its own name; for
  // other cards they are equal.
  const std::string faction = NameOf(Model()->faction), kind = Model()->is_warlord ? "Warlord" : faction;
  if (card_background_mesh_mapping_) {
    background_mesh_->SetMesh(card_background_mesh_mapping_->GetMeshForObjectiveId(kind));
  }
  const IdToMaterialMapping* const backgrounds = cosmetic_background_mesh_material_mapping_.get();
  // A cosmetic card also falls back to the default material if there is no cosmetic table.
  background_mesh_->SetSharedMaterial(is_cosmetic && backgrounds ? backgrounds->GetMaterialForObjectiveId(faction)
                                                                 : default_background_mesh_material_);
  if (glow_mesh_material_mapping_) {
    // A cosmetic warlord glows by its faction, a plain warlord by "Warlord", and other cards by
    // their faction either way.
    glow_mesh_->SetSharedMaterial(glow_mesh_material_mapping_->GetMaterialForObjectiveId(is_cosmetic ? faction : kind));
  }
}

void CharacterCard3dViewModel::ShowTexts() {
  const auto show = [](const Ref<LocalisedText>& text, const std::string& key) {
    // The key is passed a second time as the fallback, which is not itself to be localised, so a
    // key without a translation appears as it is.
    text->SetLocalisedText(key, {}, key, /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
  };
  show(name_text_, Model()->name);
  show(description_text_, Model()->subtitle);
  points_text_->SetAmount(Model()->points);
  faction_icon_->SetSprite(std::string(NameOf(Model()->faction)));
}

// --- Its values

void CharacterCard3dViewModel::ShowUpgradedPoints() {
  // Returns to the model's own values after an override. Only the stats are written here; the
  // meshes belong to UpdateCosmeticMeshes.
  ShowStats(Model()->stats);
}

void CharacterCard3dViewModel::OverrideUpgradedPoints(int upgrade_level) {
  if (!Model()) return;
  // A negative level turns into a huge number here and fails both checks below: -1 becomes the
  // largest std::size_t.
  const auto level = static_cast<std::size_t>(upgrade_level);
  // The two lists are checked separately because their lengths may differ: with three stats and
  // two cosmetic entries, level 2 changes the values and leaves the meshes.
  if (level < Model()->upgrade_stats.size()) ShowStats(Model()->upgrade_stats[level]);
  if (level < Model()->upgrade_cosmetic.size()) UpdateCosmeticMeshes(Model()->upgrade_cosmetic[level]);
}

void CharacterCard3dViewModel::ShowStats(const StatInfos& stats) {
  ShowAttack(melee_attack_text_, melee_ready_icon_, stats.melee);
  ShowAttack(ranged_attack_text_, ranged_ready_icon_, stats.ranged);
  ShowAttack(psychic_attack_text_, psychic_ready_icon_, stats.psychic);
  // Binds by position, so the order of the fields in StatInfo matters here.
  const auto& [current, base_value] = stats.wounds;
  wounds_text_->Object().SetActive(current > 0);
  wounds_text_->SetAmount(current);
  // Without tinting the colour is neutral whatever the values. With it, 40 on a base of 35 counts
  // as a buff, and 20 takes the colour kept for lost wounds, which is separate from that of
  // weakened attacks.
  wounds_text_->TextComponent().SetColour(!Model()->tint_wounds || current == base_value ? no_effect_color_
                                          : current > base_value                         ? buff_highlight_color_
                                                                 : wounds_nerf_highlight_color_);
}

void CharacterCard3dViewModel::ShowAttack(const Ref<LocalisedText>& text, const Ref<Image>& ready_icon,
                                          const StatInfo& stat) {
  const bool has_value = stat.current > 0;
  // An icon is looked up only for a stat without a value, so a number is never replaced by one.
  const Shared<const Sprite> icon = has_value ? nullptr : ReadyIcon();
  // Text and icon exclude each other. With neither a value nor an icon the text stays and shows a
  // dash.
  text->Object().SetActive(!icon);
  has_value ? text->SetAmount(stat.current) : text->SetUnlocalisedText("–");
  // A missing value stays neutral even if the base is higher: 0 on a base of 30 is not coloured as
  // a nerf, while 20 on 30 is.
  text->TextComponent().SetColour(!has_value || stat.current == stat.base_value ? no_effect_color_
                                  : stat.current > stat.base_value              ? buff_highlight_color_
                                                                                : nerf_highlight_color_);
  ready_icon->Object().SetActive(icon != nullptr);
  if (icon) ready_icon->SetSprite(icon);
}

// Depends on what readies the card and not on the stat that asks, so if melee and psychic both
// lack a value they show the same icon. The model's ready_buff chooses between the two pictures of
// that attack type.
Shared<const Sprite> CharacterCard3dViewModel::ReadyIcon() const {
  const auto choose = [&](const ReadyIconConfig& config) {
    return Model()->ready_buff ? config.buff_icon : config.nerf_icon;
  };
  switch (Model()->ready) {
    case AttackType::Melee:
      return choose(melee_ready_icon_config_);
    case AttackType::Ranged:
      return choose(ranged_ready_icon_config_);
    case AttackType::Psychic:
      return choose(psychic_ready_icon_config_);
    default:
      // Null makes ShowAttack fall back to the dash.
      return nullptr;
  }
}

void CharacterCard3dViewModel::UnloadResources() {
  character_mesh_->UnloadResources();
  // This also empties the stored path; otherwise the next model with the same frame would count as
  // loaded, and LoadFrame would skip it.
  frame_texture_ = {};
  frame_back_texture_ = {};
}

}  // namespace OrvikGames::Tamsic
