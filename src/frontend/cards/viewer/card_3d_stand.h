#pragma once

#include "character_card_3d_view_model.h"

namespace OrvikGames::Tamsic {

// Where a dialog shows a card as a thing. The card is on loan from the pool while the dialog is open:
//
//   dialogs_->ShowDialog({..., .configure = Card3dStand::Configure, .finished = Card3dStand::Finish});
class Card3dStand final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules) { rules.OnlyOne<Card3dStand>(); }

  // Brings the card on, unless it is there already.
  static void Configure(SceneObject& content);
  // Gives it back, and lets go of all live art in the dialog.
  static void Finish(SceneObject& content);

  // Nothing is seen before it is configured.
  void Show(const Shared<Card3DModel>& model) { card_->SetModel(model); }
  const Ref<CharacterCard3dViewModel>& Card() const { return card_; }

 private:
  void OnDestroy() override { GiveBack(/*immediate=*/true); }
  void GiveBack(bool immediate);

  Need<CharacterCard3dViewModel::Pool> cards_{this};
  Ref<CharacterCard3dViewModel> card_;
};

}  // namespace OrvikGames::Tamsic
