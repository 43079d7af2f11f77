/*
 * Pop-ups tell by how much the figures of a card have changed, one after another on the same
 * animation. AnimateStatChanges sorts the changes into groups and hands each to ShowStatChange,
 * which tells the visualiser and starts PopUp as a routine of its own. PopUp triggers the sound,
 * fills in the numbers and runs the clip. The groups share the handle of the latest pop-up and
 * wait on it, so that one does not overwrite what is still seen.
 */
#include "stat_change_pop_ups.h"

#include <algorithm>
#include <cstdlib>

#include "engine/animation/animation.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/visuals/play.h"

namespace OrvikGames::Tamsic {
namespace {

using StatChange = CardViewModel::StatChange;

int Difference(const StatChange& change) {
  return change.new_value - change.old_value;
}

// The sign is written apart from the size, so that a rise bears one too: 3 to 5 gives "+2", 5 to 3
// gives "-2".
std::string TextOf(const StatChange& change) {
  return Format("{0}{1}", Difference(change) < 0 ? "-" : "+", std::abs(Difference(change)));
}

}  // namespace

void StatChangePopUps::ImageTint::Describe(Fields<ImageTint>& fields) {
  fields("image", &ImageTint::image)("colour", &ImageTint::colour);
}

void StatChangePopUps::StatChangeConfig::Describe(Fields<StatChangeConfig>& fields) {
  using Self = StatChangeConfig;
  fields("id", &Self::id)("iconSprite", &Self::icon_sprite)("imageTints", &Self::image_tints);
}

void StatChangePopUps::CombinedStatChangeConfig::Describe(Fields<CombinedStatChangeConfig>& fields) {
  using Self = CombinedStatChangeConfig;
  fields("id", &Self::id)("background", &Self::background)("text", &Self::text);
}

void StatChangePopUps::Describe(Fields<StatChangePopUps>& fields) {
  using Self = StatChangePopUps;
  fields("statChangedAnimation", &Self::stat_changed_animation_);
  fields("statIncreasedAnimation", &Self::stat_increased_animation_);
  fields("statDecreasedAnimation", &Self::stat_decreased_animation_);
  fields("combinedStatIncreasedAnimation", &Self::combined_stat_increased_animation_);
  fields("combinedStatDecreasedAnimation", &Self::combined_stat_decreased_animation_);
  fields("statChangedIcon", &Self::stat_changed_icon_)("statChangedText", &Self::stat_changed_text_);
  fields("statChangeConfigs", &Self::stat_change_configs_);
  fields("combinedStatChangeConfigs", &Self::combined_stat_change_configs_);
  fields("statChangeBlockTime", &Self::stat_change_block_time_);
}

bool StatChangePopUps::HasRow(const StatChange& change) const {
  return std::ranges::any_of(combined_stat_change_configs_, [&](const auto& row) { return row.id == change.id; });
}

Routine StatChangePopUps::AnimateStatChanges(StatChanges stat_changes, Ref<CardInteractionVisualiser> visualiser) {
  StatChanges individual, rises, falls;
  for (StatChange& change : stat_changes) {
    // The group is chosen before the change is moved from. If melee has a row, 2 to 4 goes to the
    // rises and 4 to 2 to the falls.
    StatChanges& group = !HasRow(change) ? individual : Difference(change) > 0 ? rises : falls;
    group.push_back(std::move(change));
  }
  co_await ShowStatChange(individual, /*combine=*/false, visualiser);
  // A lone rise or fall is told in the single pop-up, like an individual change. An empty group
  // shows nothing.
  co_await ShowStatChange(rises, rises.size() > 1, visualiser);
  co_await ShowStatChange(falls, falls.size() > 1, visualiser);
}

Routine StatChangePopUps::ShowStatChange(StatChanges stat_changes, bool combine,
                                         Ref<CardInteractionVisualiser> visualiser) {
  for (const StatChange& change : stat_changes) {
    // Waits for the pop-up before, even one from an earlier group. When combined, the visualiser
    // hears of every change first, and one pop-up follows for all.
    co_await stat_change_coroutine_;
    visualiser->ShowStatChange(Difference(change), change.id);
    if (combine) continue;
    const StatChanges alone(1, change);
    stat_change_coroutine_ = Routines().Start(PopUp(alone, combine));
    // The pop-up runs on by itself meanwhile. After the last change this is the only wait, so the
    // caller may go on before the clip ends.
    co_await WaitFor(FromSeconds(stat_change_block_time_), ClockKind::Game);
  }
  if (!combine) co_return;
  stat_change_coroutine_ = Routines().Start(PopUp(stat_changes, combine));
  co_await WaitFor(FromSeconds(stat_change_block_time_), ClockKind::Game);
}

Routine StatChangePopUps::PopUp(StatChanges stat_changes, bool combine) {
  // The first change speaks for all, as combined ones come from the rises or the falls alone.
  const bool is_rise = Difference(stat_changes.front()) > 0;
  if (stat_changes.front().id != "wounds") {
    audio_service_->TriggerEvent(is_rise ? "battle_powerup_buff" : "battle_powerup_debuff");
  }
  combine ? FillRows(stat_changes) : Fill(stat_changes.front());
  const Shared<const Clip> clip = ClipFor(is_rise, combine);
  if (!clip || !stat_changed_animation_) co_return;
  stat_changed_animation_->Object().SetActive(true);
  co_await PlayToEnd(stat_changed_animation_, clip);
  stat_changed_animation_->Object().SetActive(false);
}

void StatChangePopUps::Fill(const StatChange& change) const {
  // Wounds are looked up by direction: 5 to 3 is "damage", 3 to 5 is "heal". Without a config for
  // the look, the icon and tints stay as they were, and just the text changes.
  const std::string look = change.id != "wounds" ? change.id : Difference(change) < 0 ? "damage" : "heal";
  const auto config = std::ranges::find(stat_change_configs_, look, &StatChangeConfig::id);
  if (config != stat_change_configs_.end()) {
    for (const ImageTint& tint : config->image_tints) tint.image->SetColour(tint.colour);
    stat_changed_icon_->SetSprite(config->icon_sprite);
  }
  stat_changed_text_->SetText(TextOf(change));
}

void StatChangePopUps::FillRows(const StatChanges& stat_changes) const {
  for (const CombinedStatChangeConfig& row : combined_stat_change_configs_) {
    const auto change = std::ranges::find(stat_changes, row.id, &StatChange::id);
    // Rows are used again by later pop-ups, so those without a change must be switched off: if
    // melee and ranged rose, a psychic row disappears.
    row.background->SetActive(change != stat_changes.end());
    if (change != stat_changes.end()) row.text->SetText(TextOf(*change));
  }
}

Shared<const Clip> StatChangePopUps::ClipFor(bool is_rise, bool combine) const {
  if (combine) return is_rise ? combined_stat_increased_animation_ : combined_stat_decreased_animation_;
  return is_rise ? stat_increased_animation_ : stat_decreased_animation_;
}

}  // namespace OrvikGames::Tamsic
