#pragma once

#include <set>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IDialogService;
class IFrontendController;
class IFtueService;
class ILocalNotificationsService;
class IScrollSnapper;
class ITabProvider;
class LiveEventState;
struct MainScreenDefinition;

// Announces what the player's rank has just opened: the events, their seasons and the clans, each once and on the right
// screen, when nothing else lies on the menu or moves in it. In such a moment, it also asks whether the device may
// remind him.
class FtueDialogController final : public Component {
 public:
  static void Describe(Fields<FtueDialogController>& fields);

 private:
  // A popup, the stage that it completes, and that which follows when the player has closed it. Either may be none.
  struct Popup {
    const char *dialog, *stage = nullptr, *confirmed_stage = nullptr;
  };

  void OnStart() override;
  Observable<bool> HasJoinedSeason() const;
  // One that is switched off counts as skipped.
  void Announce(const Popup& popup, bool is_enabled);
  void Show(const Popup& popup);

  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IFrontendController> menu_{this};
  Need<IScrollSnapper> screens_{this};
  Need<ITabProvider> tabs_{this};
  Need<LiveEventState> events_{this};
  Need<IFtueService> tutorial_{this};
  Need<ILocalNotificationsService> reminders_{this};

  Shared<const MainScreenDefinition> battle_screen_definition_, campaign_screen_definition_;
  // One that could not be shown is tried again on the next visit to the menu, not for ever on this one.
  std::set<std::string> announced_;
};

}  // namespace OrvikGames::Tamsic
