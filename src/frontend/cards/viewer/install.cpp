/*
 * Registers the card viewer with the game: its component types, the pools for its repeated views,
 * its service and three previews.
 */
#include "frontend/cards/viewer/install.h"

#include "engine/scene/installation.h"

#include "battle_card_viewer_view_model.h"
#include "card_3d_stand.h"
#include "card_viewer_service.h"
#include "card_viewer_view_model.h"
#include "character_card_3d_back_view_model.h"
#include "character_card_3d_view_model.h"
#include "character_mesh.h"
#include "status_effect_view_models.h"
#include "trait_display_view_model.h"
#include "upgrade_gains.h"
#include "upgrade_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallCardViewer(Installation& game) {
  game.Components<CharacterCard3dBackViewModel, CharacterCard3dViewModel, CharacterMesh, DragRotationArea>();
  game.Components<BattleCardViewerViewModel, Card3dStand, CardViewerViewModel>();
  game.Components<StatusEffectScreenViewModel, StatusEffectSummaryViewModel, TraitDisplayViewModel>();
  game.Components<UpgradeGains, UpgradeItemViewModel, UpgradeScreenViewModel>();
  // The pools start with one card, four status effects and thirteen upgrade items. The last two
  // unload the icon of a view in OnDespawned, when it comes back.
  BindPool<CharacterCard3dViewModel::Pool>(game, "cards/card3d", {.initial_size = 1});
  BindPool<StatusEffectSummaryViewModel::Pool>(game, "cards/statusEffect", {.initial_size = 4});
  BindPool<UpgradeItemViewModel::Pool>(game, "cards/upgradeItem", {.initial_size = 13});
  // One instance answers to both types, so whoever asks for the interface shares its state with
  // whoever asks for the class.
  game.Single<CardViewerService>().As<CardViewerService, ICardViewerService>();
  // The previews are told apart by their ids, so an id changed here has to change wherever it is
  // asked for.
  game.PerRequest(&CardViewerService::PreviewCardViewer).WithId("CardViewerPreview");
  game.PerRequest(&CardViewerService::PreviewBattleCardViewer).WithId("BattleCardViewerPreview");
  game.PerRequest(&CardViewerService::PreviewUpgradeScreen).WithId("UpgradeScreenPreview");
}

}  // namespace OrvikGames::Tamsic
