#include "battle_reconnect_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

const char* NameOfMode(GameMode mode) {
  switch (mode) {
    case GameMode::War:
      return "MODE_CASUAL_TITLE";
    case GameMode::Campaign:
      return "CAMPAIGNS_TITLE";
    case GameMode::Ranked:
      return "SEASON_INFO_TITLE";
    case GameMode::Tamsic:
      return "";
    case GameMode::Training:
      return "Training";
    case GameMode::FriendlyPvP:
      return "FRIENDLY_BATTLE";
    case GameMode::TrainingCage:
      return "TRAINING_MODE_TITLE";
  }
  return "";
}

}  // namespace

void BattleReconnectViewModel::Describe(Fields<BattleReconnectViewModel>& fields) {
  using View = BattleReconnectViewModel;
  fields("reconnectText", &View::reconnect_text_);
  fields("reconnectButton", &View::reconnect_button_)("dismissButton", &View::dismiss_button_);
}

void BattleReconnectViewModel::OnStart() {
  Forward(reconnect_button_->Clicked(), &BattleReconnectModel::on_reconnect_clicked);
  Forward(dismiss_button_->Clicked(), &BattleReconnectModel::on_dismiss_clicked);
}

void BattleReconnectViewModel::OnModelChanged() {
  reconnect_text_->SetLocalisedParams({{"gamemode", TextKey(NameOfMode(Model()->game_mode))}});
  reconnect_button_->SetInteractable(Model()->has_open_battle);
}

}  // namespace OrvikGames::Tamsic
