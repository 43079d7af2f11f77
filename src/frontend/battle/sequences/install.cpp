/*
 * Registers the components of the battle sequences with the game, in one function that has no
 * state and no branches. A component that is added to these sequences needs its type in one of the
 * lists and its header among the includes.
 */
#include "frontend/battle/sequences/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/sequences/banners.h"
#include "frontend/battle/sequences/battle_end_view_model.h"
#include "frontend/battle/sequences/battle_start_view_model.h"
#include "frontend/battle/sequences/end_of_turn_boost_view_model.h"
#include "frontend/battle/sequences/move_selected_view_model.h"
#include "frontend/battle/sequences/turn_indicator_view_model.h"

#include "battle_end_sequence_view_model.h"
#include "bodyguard_defeated_view_model.h"
#include "card_fan.h"
#include "skull_counters.h"
#include "team_view.h"
#include "versus_sequence_view_model.h"
#include "warlord_intro_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattleSequences(Installation& game) {
  game.Components<AnimateGachaSkull, AnimateSmallSkulls, BattleEndSequenceViewModel, BattleEndViewModel,
                  BattleStartViewModel, BodyguardDefeatedViewModel, CardFan, WarlordIntroViewModel>();
  // Five of these come from banners.h. Their common base, BannerViewModel, is a template and is
  // not listed; just the finished classes that derive from it are.
  game.Components<EndOfTurnBoostViewModel, MoveSelectedViewModel, MoveTimeoutViewModel, OpponentsTurnViewModel,
                  TeamDeployingViewModel, TeamSurrenderedViewModel, TurnIndicatorViewModel, YourTurnViewModel>();
  game.Components<TeamView, VersusSequenceViewModel>();
}

}  // namespace OrvikGames::Tamsic
