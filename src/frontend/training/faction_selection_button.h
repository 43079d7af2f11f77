#pragma once

#include "engine/scene/component.h"
#include "foundation/types/enums.h"

#include "cage_standings.h"

namespace OrvikGames::Tamsic {

class Button;
class Image;
class LocalisedText;
class Sprite;
class TrainingSelection;

// Selects a faction, and tells how far the player has come in its cage. It hides as long as there is none.
class FactionSelectionButton final : public Component {
 public:
  static void Describe(Fields<FactionSelectionButton>& fields);

 private:
  void OnStart() override;
  void Show(const Shared<const CageStanding>& cage);

  Need<TrainingSelection> selection_{this};

  Ref<Button> button_;
  Faction faction_ = Faction::Invalid;
  Ref<SceneObject> selected_effect_;
  Ref<Image> icon_;
  Shared<const Sprite> in_progress_sprite_, completed_sprite_;
  Ref<SceneObject> call_to_action_;
  Ref<LocalisedText> call_to_action_text_;
};

}  // namespace OrvikGames::Tamsic
