/*
 * Writes each ping that the battle service reports as text, and turns it into one of three colours
 * for the light.
 */
#include "connection_status_view_model.h"

#include "battle/connection/i_battle_service.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void ConnectionStatusViewModel::Describe(Fields<ConnectionStatusViewModel>& fields) {
  using Self = ConnectionStatusViewModel;
  fields("pingTextLabel", &Self::ping_text_label_)("connectionTrafficLight", &Self::connection_traffic_light_);
  fields("goodConnectionThreshold", &Self::good_connection_threshold_);
  fields("averageConnectionThreshold", &Self::average_connection_threshold_);
  fields("goodConnectionColour", &Self::good_connection_colour_);
  fields("averageConnectionColour", &Self::average_connection_colour_);
  fields("badConnectionColour", &Self::bad_connection_colour_);
}

void ConnectionStatusViewModel::OnStart() {
  // The setting is read just once, at the start, so a later change of it is not followed here. The
  // subscription is made even when the object is switched off, and is tied to the lifetime of the
  // component.
  Object().SetActive(game_config_->Current().network_status_enabled);
  battles_->ConnectionPing().Subscribe([this](std::int64_t ping) { UpdateUI(ping); }).AddTo(Lifetime());
}

void ConnectionStatusViewModel::UpdateUI(std::int64_t ping) {
  ping_text_label_->SetText(Format("{0} ms", ping));
  // Each limit belongs to the better side: by default 50 is good, 51 to 100 average and 101 bad.
  connection_traffic_light_->SetColour(ping <= good_connection_threshold_      ? good_connection_colour_
                                       : ping <= average_connection_threshold_ ? average_connection_colour_
                                                                               : bad_connection_colour_);
}

}  // namespace OrvikGames::Tamsic
