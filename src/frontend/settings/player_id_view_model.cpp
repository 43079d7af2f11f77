/*
 * Shows the id from the player's profile and copies it to the clipboard at a press. Profiles that
 * come with the same id are dropped by Distinct(), so the texts are set again only when it
 * changes.
 */
#include "player_id_view_model.h"

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/device/clipboard.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "game/state/game_state_repository.h"
#include "ui/popups/copy_button.h"

namespace OrvikGames::Tamsic {

void PlayerIdViewModel::Describe(Fields<PlayerIdViewModel>& fields) {
  using View = PlayerIdViewModel;
  fields("playerIdText", &View::player_id_text_);
  fields("copyPlayerIdButton", &View::copy_player_id_button_)("playerIdButton", &View::player_id_button_);
}

void PlayerIdViewModel::OnStart() {
  const auto show = [this](const std::string& id) {
    // Kept for the click below, which reads it at the time of the press; until the first profile
    // it is empty.
    player_id_ = id;
    player_id_text_->SetUnlocalisedText(id);
    copy_player_id_button_->SetText(id);
  };
  (repository_->PlayerProfile() | Map(&PlayerProfile::id) | Distinct()).Subscribe(show).AddTo(Lifetime());
  player_id_button_->Clicked().Subscribe([this] { clipboard_->SetText(player_id_); }).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
