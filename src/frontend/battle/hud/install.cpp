/*
 * Makes the components of the battle HUD, the service that tells which attacks there are, and the
 * pool of face-down cards known to the engine.
 */
#include "frontend/battle/hud/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/hud/attack_bar_effect_visualiser.h"
#include "frontend/battle/hud/attack_type_filter_service.h"
#include "frontend/battle/hud/battle_buttons_view_model.h"
#include "frontend/battle/hud/battle_effect_visualiser.h"
#include "frontend/battle/hud/boost_bar_visual_controller.h"
#include "frontend/battle/hud/ready_effect_view_model.h"
#include "frontend/battle/hud/team_hand_view_model.h"
#include "frontend/battle/hud/team_panel_view_model.h"
#include "frontend/battle/hud/team_strikes_view_model.h"
#include "frontend/battle/hud/team_tokens_view_model.h"
#include "frontend/battle/hud/total_damage_preview_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattleHud(Installation& game) {
  game.Components<BattleButtonsViewModel, TeamCardViewModel, TeamHandViewModel, TeamPanelViewModel,
                  TotalDamagePreviewViewModel>();
  game.Components<AttackBarEffectVisualiser, BattleEffectVisualiser, ReadyEffectViewModel>();
  // AttackTypeSpecificHandler needs the filter service that is registered below.
  game.Components<AttackTypeSpecificHandler, BoostBarVisualController, TeamStrikesViewModel, TeamTokensViewModel,
                  TokenDisplayPopupViewModel>();
  // Bound to its interface, because that is what those who need it ask for, not the class.
  game.Single<AttackTypeFilterService>().As<IAttackTypeFilterService>();
}

void InstallBattleHudPools(Bindings& bindings) {
  // TeamHandViewModel draws its cards from this pool, so a scene with a hand needs this binding as
  // well as the components above.
  BindPool<TeamCardViewModel::Pool>(bindings, "battle/faceDownCard", {.initial_size = 6});
}

}  // namespace OrvikGames::Tamsic
