/*
 * Asks the player to rate the game once the menu is at rest and the rank is high enough.
 * Activation watches rest, card data and profile together, IsDue decides, and ShowDialog runs at
 * most once for each activation.
 */
#include "rate_app_controller.h"

#include "api/records/card_data.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void RateAppController::Activation() {
  const auto is_time = [this](bool can_show, const Shared<const CardData>& cards,
                              const Shared<const PlayerProfile>& profile) {
    return can_show && IsDue(cards->consts.rate_rank, profile->rank);
  };
  (CombineLatest(frontend_controller_->IsAtRest(), repository_->CardData(), repository_->PlayerProfile(), is_time) |
   Filter(std::identity()) | First())
      .Subscribe([this] { ShowDialog(); })
      .AddTo(Lifetime());
}

// With a rate_rank of 3 and a last question at rank 5, it is due from rank 8 on. A rate_rank of 0
// turns it off; without that check, rank 5 would be enough at once.
bool RateAppController::IsDue(int rate_rank, int rank) const {
  const PersistentGameConfig& config = game_config_->Current();
  return config.rate_game_answered == RateGameAnswer::Later && rate_rank > 0 &&
         rank >= config.rate_game_asked_at_rank + rate_rank;
}

void RateAppController::ShowDialog() const {
  dialogs_->ShowDialog(
      {.content_scene_name = ContentSceneNames::rate_app, .blur_background = true, .fade_background = true});
}

}  // namespace OrvikGames::Tamsic
