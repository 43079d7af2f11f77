/*
 * Shows the model of the reconnect prompt and hands the player's choice back to it. OnStart
 * forwards the clicks of both buttons to the model's delegates, and OnModelChanged puts the game
 * mode into the text and decides whether the reconnect button can be pressed.
 */
#include "battle_reconnect_view_model.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::pair<GameMode, const char*> mode_names[] = {
    {GameMode::War, "MODE_CASUAL_TITLE"},       {GameMode::Campaign, "CAMPAIGNS_TITLE"},
    {GameMode::Ranked, "SEASON_INFO_TITLE"},    {GameMode::Training, "Training"},
    {GameMode::FriendlyPvP, "FRIENDLY_BATTLE"}, {GameMode::TrainingCage, "TRAINING_MODE_TITLE"},
};

// A mode that is absent from the table gives an empty key instead of reading past its end.
std::string NameOfMode(GameMode mode) {
  const auto* const found = std::ranges::find(mode_names, mode, &std::pair<GameMode, const char*>::first);
  return found == std::end(mode_names) ? "" : found->second;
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
  // Without an open battle only this button goes dead. The dismiss button is left alone, so the
  // prompt can still be closed.
  reconnect_button_->SetInteractable(Model()->has_open_battle);
}

}  // namespace OrvikGames::Tamsic
