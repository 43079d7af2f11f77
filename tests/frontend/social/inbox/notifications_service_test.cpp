#include "frontend/social/inbox/notifications_service.h"

#include "frontend/clans/clan_widget_model.h"
#include "frontend/clans/i_clans_service.h"
#include "frontend/clans/player_profile_clan_model.h"
#include "frontend/social/profile/name_plate_model.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(NotificationsService, IsTold) {}

}  // namespace
}  // namespace OrvikGames::Tamsic
