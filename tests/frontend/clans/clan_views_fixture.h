/*
 * Gives clan tests a stage with real clan, dialog and popup services, while profiles, inboxes,
 * sound and player changes come from fakes that the fixture owns. The constructor stores how to
 * install them. Bindings to the game state are functions, so the state can come into being when
 * something first asks for it. A test calls BeginWith, or loads its views itself, and then moves
 * the player on with Become.
 */
#pragma once

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "assets/install.h"
#include "foundation/install.h"
#include "frontend/clans/clans_service.h"
#include "frontend/clans/install.h"
#include "frontend/plates/install.h"
#include "frontend/social/inbox/install.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"
#include "game/state/i_network_time_service.h"
#include "game/state/player_requests.h"
#include "support/fake_customisations.h"
#include "support/fake_inbox.h"
#include "support/fake_player_changes.h"
#include "support/fake_profiles.h"
#include "support/game_state.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"
#include "ui/popups/install.h"

namespace OrvikGames::Tamsic {

// The real services of clans and their views, on a backend of the test's own.
class ClanViewsTest : public StageTest {
 protected:
  ClanViewsTest() {
    // Nothing is installed at this point: the function is kept in install_, so that a derived
    // fixture can wrap it and add bindings of its own.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      for (const auto install :
           {InstallAssets, InstallControls, InstallLayouts, InstallLists, InstallPopups, InstallInboxes}) {
        game.ComponentsOf(install);
      }
      InstallClans(game);
      InstallPlates(game);
      BindPool<NotificationItemViewModel::Pool>(game, "social/notification");
      game.Single([this] { return State().services.Resolve<PlayerRequests>(DrawnProfile::OfMenu); })
          .WithId(DrawnProfile::OfMenu);
      // The written return type sets the type of the pointer that is handed out. Where it names an
      // interface, leaving it out would give a pointer to the member's own type.
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> IErrorService* { return &State().errors; });
      game.Single([this] { return State().services.Resolve<INetworkTimeService>(); });
      game.Single([this]() -> ITamsicApi* { return &State().client.api; });
      // From here on the installation holds pointers to members of the fixture, so it must not use
      // them after the fixture is gone.
      game.Instance<IAudioService*>(&silence_);
      game.Instance<ICustomisationService*>(&customisations_);
      game.Instance<INotificationsService*>(&clan_inbox_).WithId(NotificationInboxType::Clan);
      game.Instance<INotificationsService*>(&player_inbox_).WithId(NotificationInboxType::Player);
      game.Instance<IPlayerChangesService*>(&feed_);
      game.Instance<IProfileService*>(&profiles_);
    };
  }

  // It needs the client's main loop.
  GameState& State() { return state_ ? *state_ : state_.emplace(); }

  // Dialogs can be shown from now on, above these objects, to a player whose profile has these members.
  void BeginWith(const std::string& members, const std::string& objects = "") {
    Load("<dialogHost/>" + objects);
    Client().SetWindowSize({540, 1080});
    Get<IDialogService>().Init({});
    State().FollowProfiles();
    Become(members);
    // What was requested so far is dropped, so that a test which takes the requests next sees
    // those it caused itself.
    State().TakeRequests();
  }
  void Become(const std::string& members) { State().repository.QueuePlayerProfile(ProfileWith(members)); }

  Silence silence_;
  FakeCustomisations customisations_;
  FakeInbox clan_inbox_, player_inbox_;
  FakePlayerChanges feed_;
  FakeProfiles profiles_;

 private:
  // Empty until State is first called, which builds it in place; later calls return the same
  // object.
  std::optional<GameState> state_;
};

}  // namespace OrvikGames::Tamsic
