#pragma once

#include <string>
#include <vector>

#include "engine/geometry/colour.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class Graphic;
struct Clip;

// By how much the figures of a card have changed. Those that have a row in the combined pop-up are told together if
// several of them rose or fell, the others one after the other.
class StatChangePopUps final : public Component {
 public:
  using StatChange = CardViewModel::StatChange;
  using StatChanges = std::vector<StatChange>;

  static void Describe(Fields<StatChangePopUps>& fields);

  // The last pop-up may still be seen when this has ended.
  Routine AnimateStatChanges(StatChanges stat_changes, Ref<CardInteractionVisualiser> visualiser);

 private:
  struct ImageTint {
    Ref<Graphic> image;
    Colour colour;

    static void Describe(Fields<ImageTint>& fields);
  };
  struct StatChangeConfig {
    std::string id;  // "damage", "heal", "melee", "ranged" or "psychic"
    Shared<const Sprite> icon_sprite;
    std::vector<ImageTint> image_tints;

    static void Describe(Fields<StatChangeConfig>& fields);
  };
  // A row, which lies on its background.
  struct CombinedStatChangeConfig {
    std::string id;  // that of a change
    Ref<SceneObject> background;
    Ref<Text> text;

    static void Describe(Fields<CombinedStatChangeConfig>& fields);
  };

  bool HasRow(const StatChange& change) const;
  Routine ShowStatChange(StatChanges stat_changes, bool combine, Ref<CardInteractionVisualiser> visualiser);
  Routine PopUp(StatChanges stat_changes, bool combine);
  void Fill(const StatChange& change) const;
  void FillRows(const StatChanges& stat_changes) const;
  Shared<const Clip> ClipFor(bool is_rise, bool combine) const;

  Need<IAudioService> audio_service_{this};
  // On the object that is seen while it plays.
  Ref<Animation> stat_changed_animation_;
  Shared<const Clip> stat_increased_animation_, stat_decreased_animation_;
  Shared<const Clip> combined_stat_increased_animation_, combined_stat_decreased_animation_;
  Ref<Image> stat_changed_icon_;
  Ref<Text> stat_changed_text_;
  std::vector<StatChangeConfig> stat_change_configs_;
  std::vector<CombinedStatChangeConfig> combined_stat_change_configs_;
  // In seconds: what comes next waits for so long, and not until the pop-up has gone.
  float stat_change_block_time_ = 0.5f;

  RoutineHandle stat_change_coroutine_;
};

}  // namespace OrvikGames::Tamsic
