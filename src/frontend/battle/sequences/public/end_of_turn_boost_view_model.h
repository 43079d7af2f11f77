#pragma once

#include <utility>
#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/hud/team_panel_view_model.h"

namespace OrvikGames::Tamsic {

class IAudioService;
class Image;
class ReadyEffectViewModel;
struct IdToIconMapping;

// Which attacks of a team a round has made stronger: an icon for each, and from there a line to its bar.
class EndOfTurnBoostViewModel final : public Component {
 public:
  struct AttackImage {
    Ref<Image> icon;
    Ref<SceneObject> root;

    static void Describe(Fields<AttackImage>& fields);
  };

  static void Describe(Fields<EndOfTurnBoostViewModel>& fields);

  // Ends when all bars have been reached.
  Routine PerformVisualisation(std::vector<std::pair<AttackType, float>> boosted_attacks,
                               Ref<TeamPanelViewModel> team_panel);

 private:
  struct ReadyLineData {
    AttackType type = AttackType::Invalid;
    float amount = 0;
    Ref<SceneObject> bar_transform;
  };

  void ShowIcons(const std::vector<ReadyLineData>& lines) const;
  Routine SendLines(std::vector<ReadyLineData> lines);

  Need<IAudioService> audio_service_{this};
  std::vector<AttackImage> attack_images_;
  Shared<const IdToIconMapping> id_to_icon_mapping_;
  Ref<ReadyEffectViewModel> ready_effect_view_model_;
  float buff_line_delay_ = 2;  // in seconds
};

}  // namespace OrvikGames::Tamsic
