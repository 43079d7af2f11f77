/*
 * Shows the effects of the whole battle at the screen edges and in the padding. BattleEffectsModel
 * reduces the battle state to the ids of active effects; TransitionToModel compares these with
 * active_effects_, stops what has gone and then shows what is new, one after the other. An entry
 * holds all the objects of one effect, so that they end together.
 */
#include "frontend/battle/hud/battle_effect_visualiser.h"

#include <algorithm>

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/battle/visuals/one_shot_effect.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {

BattleEffectsModel::BattleEffectsModel(const BattleModel& model) {
  for (const auto& [id, effect] : model.battle_state->battle_effects) {
    // Inactive effects are left out, so for the visualiser they are the same as absent ones.
    if (effect.active) battle_effects.push_back(id);
  }
}

void BattleEffectVisualiser::Describe(Fields<BattleEffectVisualiser>& fields) {
  using Self = BattleEffectVisualiser;
  fields("battleEffectDatabase", &Self::battle_effect_database_);
  fields("screenEdgeEffectRoots", &Self::screen_edge_effect_roots_);
  fields("paddingEffectRoots", &Self::padding_effect_roots_);
}

std::vector<BattleEffectVisualiser::ActiveEffect>::iterator BattleEffectVisualiser::Find(const std::string& id) {
  return std::ranges::find(active_effects_, id, &ActiveEffect::id);
}

Routine BattleEffectVisualiser::TransitionToModel(BattleEffectsModel new_model) {
  // The component may be destroyed during a wait. The reference is then empty, and the loops run
  // out without touching members.
  const Ref<BattleEffectVisualiser> self = this;
  std::vector<std::string> shown;
  // Copies the ids, since StopBattleEffect removes entries from active_effects_ while the loop
  // runs.
  std::ranges::transform(active_effects_, std::back_inserter(shown), &ActiveEffect::id);
  for (const std::string& id : shown) {
    const bool stays = std::ranges::count(new_model.battle_effects, id) > 0;
    if (self && !stays) co_await StopBattleEffect(id);
  }
  for (const std::string& id : new_model.battle_effects) {
    if (self && Find(id) == active_effects_.end()) co_await ShowBattleEffect(id);
  }
}

Routine BattleEffectVisualiser::ShowBattleEffect(std::string battle_effect_id) {
  if (!battle_effect_database_) co_return;
  const BattleEffectVisualConfig& config = battle_effect_database_->Get(battle_effect_id);
  std::vector<Ref<SceneObject>> objects;
  const auto add = [&](const Shared<const Template>& effect, const std::vector<Ref<SceneObject>>& roots) {
    // Either template may be missing from a configuration; the other is still shown.
    if (!effect) return;
    // One copy goes under each root: two edge roots and one padding root give three objects if
    // both templates are set.
    for (const Ref<SceneObject>& root : roots) objects.emplace_back(&root->AddCopy(*effect, {.active = true}));
  };
  add(config.screen_edge_effect_template, screen_edge_effect_roots_);
  add(config.padding_effect_template, padding_effect_roots_);
  if (!objects.empty()) {
    const auto known = Find(battle_effect_id);
    // If the effect is already shown, the new objects join its entry, and a later stop ends old
    // and new ones alike. Without objects no entry is made.
    ActiveEffect& effect = known == active_effects_.end() ? active_effects_.emplace_back(battle_effect_id) : *known;
    effect.objects.insert(effect.objects.end(), objects.begin(), objects.end());
  }
  if (config.create_block_time > 0) co_await WaitFor(FromSeconds(config.create_block_time), ClockKind::Game);
}

Routine BattleEffectVisualiser::StopBattleEffect(std::string battle_effect_id) {
  const auto found = Find(battle_effect_id);
  if (found == active_effects_.end()) co_return;
  // Moved out before the erase, which destroys the entry and what it holds.
  const std::vector<Ref<SceneObject>> objects = std::move(found->objects);
  active_effects_.erase(found);
  const float seconds = battle_effect_database_->Get(battle_effect_id).destroy_block_time;
  // All objects start to end at once, so the wait below is needed only once for the whole effect.
  for (const Ref<SceneObject>& object : objects) EndEffect(object, seconds);
  if (seconds > 0) co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
}

}  // namespace OrvikGames::Tamsic
