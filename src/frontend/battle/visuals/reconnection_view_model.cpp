/*
 * Switches the overlay that covers a wait for players between two looks, one for before the battle
 * has started and one for a connection lost during it.
 */
#include "frontend/battle/visuals/reconnection_view_model.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void ReconnectionViewModel::Describe(Fields<ReconnectionViewModel>& fields) {
  using Self = ReconnectionViewModel;
  fields("container", &Self::container_)("background", &Self::background_)("fade", &Self::fade_);
  fields("titleText", &Self::title_text_)("bodyText", &Self::body_text_);
}

void ReconnectionViewModel::SetActive(bool active, bool battle_started) {
  // The look and both texts are set on hiding, too, so no earlier state is left over. With
  // battle_started the fade shows and the background is off; without it, the reverse.
  container_->SetActive(active);
  background_->SetActive(!battle_started);
  fade_->SetActive(battle_started);
  title_text_->SetLocalisedText(battle_started ? "RECONNECTING_HEADER" : "WAITING_PLAYERS_HEADER");
  body_text_->SetLocalisedText(battle_started ? "RECONNECTING_DESC" : "WAITING_PLAYERS_DESC");
}

}  // namespace OrvikGames::Tamsic
