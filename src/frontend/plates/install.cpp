/*
 * Registers what the plates need: the table of clan powers, loaded from a file as a single
 * instance, the view components, and a pool that starts with 15 clan widgets.
 */
#include "frontend/plates/install.h"

#include "engine/scene/installation.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "frontend/plates/customisation_description_text.h"
#include "frontend/plates/name_plate_view_model.h"
#include "frontend/plates/player_profile_clan_view_model.h"

namespace OrvikGames::Tamsic {

void InstallPlates(Installation& game) {
  game.Single(FromFile<ClanPowerToLocKeyMapping>("tables/clanPowers"));
  game.Components<ClanWidgetViewModel, CustomisationDescriptionText, NamePlateViewModel, PlayerProfileClanViewModel>();
  BindPool<ClanWidgetViewModel::Pool>(game, "clans/widget", {.initial_size = 15});
}

}  // namespace OrvikGames::Tamsic
