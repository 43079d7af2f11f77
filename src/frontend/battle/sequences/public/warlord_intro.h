#pragma once

#include "api/records/card_data.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// The dialog in which the enemy's warlord speaks: before the battle, or after it.
ShowDialogParameters WarlordIntroDialog(const Character& warlord, bool show_intro);

}  // namespace OrvikGames::Tamsic
