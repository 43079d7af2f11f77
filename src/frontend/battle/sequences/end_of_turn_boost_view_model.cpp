/*
 * Shows an icon for each boosted attack and sends a line from it to that attack's bar.
 * PerformVisualisation collects the lines and sorts them by the bars' place on the screen, after
 * which ShowIcons and SendLines pair line and image by the same index. When the lines have
 * arrived, the bars play their effect.
 */
#include "frontend/battle/sequences/end_of_turn_boost_view_model.h"

#include <algorithm>

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/hud/ready_effect_view_model.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void EndOfTurnBoostViewModel::AttackImage::Describe(Fields<AttackImage>& fields) {
  fields("icon", &AttackImage::icon)("root", &AttackImage::root);
}

void EndOfTurnBoostViewModel::Describe(Fields<EndOfTurnBoostViewModel>& fields) {
  using Self = EndOfTurnBoostViewModel;
  fields("attackImages", &Self::attack_images_)("idToIconMapping", &Self::id_to_icon_mapping_);
  fields("readyEffectViewModel", &Self::ready_effect_view_model_)("buffLineDelay", &Self::buff_line_delay_);
}

Routine EndOfTurnBoostViewModel::PerformVisualisation(std::vector<std::pair<AttackType, float>> boosted_attacks,
                                                      Ref<TeamPanelViewModel> team_panel) {
  // Without images or icons the whole show is left out, the sound included.
  if (attack_images_.empty() || !id_to_icon_mapping_) co_return;
  audio_service_->TriggerEvent("battle_notification");
  std::vector<ReadyLineData> lines;
  for (const auto& [type, amount] : boosted_attacks) {
    lines.push_back({type, amount, team_panel->GetBoostBarForAttackType(type).bar_position});
  }
  // As the bars lie on the screen, so that no line crosses another.
  std::ranges::stable_sort(lines, {}, [](const ReadyLineData& line) { return line.bar_transform->WorldPosition().x; });
  // Must follow the sorting, since the icons are given out in the order of the lines.
  ShowIcons(lines);
  co_await WaitFor(FromSeconds(buff_line_delay_), ClockKind::Game);
  co_await SendLines(lines);
  // Goes over all lines, not just those with an image: with 4 boosts and 3 images, 3 lines fly and
  // 4 bars light up.
  for (const ReadyLineData& line : lines) {
    ready_effect_view_model_->TriggerBarVFX(line.bar_transform, /*in_ui=*/true, line.amount);
  }
}

void EndOfTurnBoostViewModel::ShowIcons(const std::vector<ReadyLineData>& lines) const {
  for (std::size_t index = 0; index < attack_images_.size(); ++index) {
    const auto& [icon, root] = attack_images_[index];
    // Images beyond the last line are hidden, which also clears those that a longer list has left.
    root->SetActive(index < lines.size());
    if (index < lines.size()) icon->SetSprite(id_to_icon_mapping_->GetIconForObjectiveId(NameOf(lines[index].type)));
  }
}

// Takes its own copy, as the routine is suspended while the effects run.
Routine EndOfTurnBoostViewModel::SendLines(std::vector<ReadyLineData> lines) {
  std::vector<RoutineHandle> effects;
  for (std::size_t index = 0; index < std::min(lines.size(), attack_images_.size()); ++index) {
    const auto& [type, amount, bar] = lines[index];
    const Ref<SceneObject> icon = attack_images_[index].icon->Object();
    // All effects are started before the first is awaited. They fly together, and the wait lasts
    // as long as the slowest and not as their sum.
    effects.push_back(ready_effect_view_model_->Routines().Start(
        ready_effect_view_model_->PlayEffect(icon, /*source_in_ui=*/true, bar, /*end_in_ui=*/true, amount, {})));
  }
  for (const RoutineHandle& effect : effects) co_await effect;
}

}  // namespace OrvikGames::Tamsic
