#include "frontend/battle/board/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/board/attack_preview_view_model.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/board/ensure_board_visible.h"
#include "frontend/battle/board/trait_icon_mesh.h"

#include "card_effects.h"
#include "card_overlays.h"
#include "card_shadow.h"
#include "stat_change_pop_ups.h"

namespace OrvikGames::Tamsic {

void InstallBattleBoard(Installation& game) {
  game.Components<BattleTeamViewModel, CardSlot, CardViewModel, EnsureBoardVisible>();
  game.Components<AttackPreviewViewModel, TraitIconMesh>();
  game.Components<CardEffects, CardInteractionVisualiser, CardOverlays, CardShadow, StatChangePopUps>();
}

void InstallBattleBoardTemplates(Bindings& bindings) {
  // Hidden, so that it comes awake where it is put: a canvas without one around it would cover the screen.
  bindings.PerRequest([](Scene& scene, Assets& assets) {
    const SceneObject& card = scene.Top().AddCopy(*assets.Get<Template>("battle/card"), {.active = false});
    return card.GetComponent<CardViewModel>();
  });
}

}  // namespace OrvikGames::Tamsic
