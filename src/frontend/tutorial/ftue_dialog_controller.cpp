/*
 * Gathers the state of the menu, two sections of the configuration, the screen in sight, the
 * season and the clans feature into one Moment, and looks at it afresh whenever one of them
 * changes. While the menu is at rest, each popup that is due goes to Announce, which lets a dialog
 * through once in the life of the controller. From there it is either shown or, when switched off,
 * its stages are completed as skipped. Completing a stage makes the tutorial service renew its
 * layer of the configuration, where the popup is then no longer due.
 */
#include "ftue_dialog_controller.h"

#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Which popups are due.
struct Configuration {
  using ComparedByValue = void;

  // The tutorial's layer leaves out a flag that is off, so false has to be the default here.
  bool campaign_preview_popup = false, first_campaign_popup = false, first_season_popup = false,
       clans_welcome_screen = false, ask_allow_notifications = false;

  // The keys must match those that Overlay::Frontend writes.
  static void Describe(Fields<Configuration>& fields) {
    fields("campaignPreviewPopup", &Configuration::campaign_preview_popup);
    fields("firstCampaignPopup", &Configuration::first_campaign_popup);
    fields("firstSeasonPopup", &Configuration::first_season_popup);
    fields("clansWelcomeScreen", &Configuration::clans_welcome_screen);
    fields("askAllowNotifications", &Configuration::ask_allow_notifications);
  }
};

// Which are shown at all.
struct FTUEPopupConfiguration {
  using ComparedByValue = void;

  bool crusades_preview = false, crusades_unlocked = false, seasons_unlocked = false, clans_unlocked = false;

  static void Describe(Fields<FTUEPopupConfiguration>& fields) {
    fields("crusadesPreview", &FTUEPopupConfiguration::crusades_preview);
    fields("crusadesUnlocked", &FTUEPopupConfiguration::crusades_unlocked);
    fields("seasonsUnlocked", &FTUEPopupConfiguration::seasons_unlocked);
    fields("clansUnlocked", &FTUEPopupConfiguration::clans_unlocked);
  }
};

// All that decides what can be announced now.
struct Moment {
  bool is_calm;
  Configuration due;
  FTUEPopupConfiguration enabled;
  Shared<const MainScreenDefinition> screen;
  bool has_joined_season;
  FeatureConfiguration clans;
};

}  // namespace

void FtueDialogController::Describe(Fields<FtueDialogController>& fields) {
  fields("battleScreenDefinition", &FtueDialogController::battle_screen_definition_);
  fields("campaignScreenDefinition", &FtueDialogController::campaign_screen_definition_);
}

void FtueDialogController::OnStart() {
  const auto announce = [this](const Moment& moment) {
    // The names bind by position, so they follow the order of Moment's members.
    const auto& [is_calm, due, enabled, screen, has_joined_season, clans] = moment;
    if (!is_calm) return;
    // Several popups can be due in one moment; they are handed over in the order of these tests.
    if (due.first_campaign_popup && screen == campaign_screen_definition_)
      Announce({ContentSceneNames::campaign_first_time, "FirstCampaignPopup"}, enabled.crusades_unlocked);
    // No screen is asked for here: the flag is raised only at the rank just below the one that
    // unlocks campaigns.
    if (due.campaign_preview_popup)
      Announce({ContentSceneNames::ftue_campaign_preview, "CampaignPreviewPopup", "CampaignPreviewOkButton"},
               enabled.crusades_preview);
    if (due.first_season_popup && has_joined_season && screen == battle_screen_definition_)
      Announce({ContentSceneNames::season_first_time, "FirstSeasonPopup"}, enabled.seasons_unlocked);
    if (due.clans_welcome_screen && clans.is_enabled)
      Announce({ContentSceneNames::clans_welcome_screen, "ClansWelcomeScreen"}, enabled.clans_unlocked);
    // The popup names no stage, since FtueServiceV2 completes AskAllowNotifications when it sees
    // this dialog. The permission is read at this moment and is no stream, so a change in it does
    // not by itself start a new look.
    if (due.ask_allow_notifications && !reminders_->HasPermissionBeenRequested())
      Announce({ContentSceneNames::allow_notifications_ios}, /*is_enabled=*/true);
  };
  // Fills Moment by position, so the streams below must stay in the order of its members.
  const auto take = [](auto... values) { return Moment{std::move(values)...}; };
  // Nothing is announced until every one of these streams has given a value.
  CombineLatest(menu_->IsAtRest(), config_->GetConfig<Configuration>("/frontend"),
                config_->GetConfig<FTUEPopupConfiguration>("/ftueConfig/popupsEnabled"),
                ScreenInSight(*screens_, *tabs_), HasJoinedSeason(), config_->GetConfig<FeatureConfiguration>("/clans"),
                take)
      .Subscribe(announce)
      .AddTo(Lifetime());
}

// Without a current season the answer is false. When the season changes, SwitchMap drops the save
// data of the old one, so a late save cannot count for the new season.
Observable<bool> FtueDialogController::HasJoinedSeason() const {
  const auto find = [this](const Shared<const LiveEvent>& season) {
    return season ? events_->GetSeasonSaveData(season->id) | Map([](const auto& save) { return save != nullptr; })
                  : Return(false);
  };
  return events_->CurrentSeason() | SwitchMap(find) | Distinct();
}

void FtueDialogController::Announce(const Popup& popup, bool is_enabled) {
  // The dialog is marked before it is shown or skipped, so later moments in which the flag is
  // still up do not queue it again.
  if (!announced_.insert(popup.dialog).second) return;
  if (is_enabled) return Show(popup);
  // A popup that is off completes both its stages, as nobody will close it: the campaign preview
  // skips CampaignPreviewPopup and CampaignPreviewOkButton. A stage that is null is passed over.
  for (const char* const stage : {popup.stage, popup.confirmed_stage}) {
    if (stage) tutorial_->CompleteFtueStage(stage, /*stage_skipped=*/true);
  }
}

// One follows another. It counts as seen only once it is on the screen, since the scene may go while it waits.
void FtueDialogController::Show(const Popup& popup) {
  // The callbacks run after the Popup is gone, so they copy the pointer to the stage, which must
  // be a literal or live as long.
  const auto completes = [&tutorial = *tutorial_](const char* stage) {
    return [&tutorial, stage](SceneObject&) {
      if (stage) tutorial.CompleteFtueStage(stage, /*stage_skipped=*/false);
    };
  };
  dialogs_->ShowDialog({.content_scene_name = popup.dialog,
                        .configure = completes(popup.stage),
                        .finished = completes(popup.confirmed_stage),
                        .blur_background = true,
                        .fade_background = true,
                        .requires_clear_stack = true});
}

}  // namespace OrvikGames::Tamsic
