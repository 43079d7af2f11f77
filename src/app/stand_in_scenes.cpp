#include "stand_in_scenes.h"

#include "api/i_match_making_api.h"
#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/menu/main_screen_definition.h"
#include "frontend/social/polling_manager.h"
#include "game/settings/i_game_config.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "game/state/i_remote_config_service.h"
#include "ui/controls/button_toggle.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

void BareTopBar::Describe(Fields<BareTopBar>& fields) {
  fields("nameText", &BareTopBar::name_text_)("rankText", &BareTopBar::rank_text_);
  fields("coinsText", &BareTopBar::coins_text_)("gemsText", &BareTopBar::gems_text_);
}

void BareTopBar::OnStart() {
  const auto show = [this](const Shared<const PlayerProfile>& profile) {
    profile->display_name ? name_text_->SetUnlocalisedText(*profile->display_name)
                          : name_text_->SetLocalisedText("MENU_NO_NAME");
    rank_text_->SetUnlocalisedText(ToText(profile->rank + 1));
    coins_text_->SetUnlocalisedText(ToText(profile->GetCurrency(CurrencyIds::coins)));
    gems_text_->SetUnlocalisedText(ToText(profile->GetCurrency(CurrencyIds::gems)));
  };
  repository_->PlayerProfile().Subscribe(show).AddTo(Lifetime());
}

struct BareTabBar::Configuration {
  struct Screen {
    std::string id;
    bool enabled = false, not_interactable = false;

    static void Describe(Fields<Screen>& fields) {
      fields("id", &Screen::id)("enabled", &Screen::enabled)("notInteractable", &Screen::not_interactable);
    }
  };

  std::vector<Screen> screens;
  std::string default_screen = MenuSceneName::battle_screen;

  static void Describe(Fields<Configuration>& fields) {
    fields("screens", &Configuration::screens)("defaultScreen", &Configuration::default_screen);
  }
};

void BareTabBar::Describe(Fields<BareTabBar>& fields) {
  fields("pages", &BareTabBar::pages_);
}

void BareTabBar::OnStart() {
  for (Button* const tab : Object().FindAllBelow<Button>()) {
    tab->Clicked().Subscribe([this, tab] { Open(tab->Object().Name()); }).AddTo(Lifetime());
  }
  config_->GetConfig<Configuration>("/frontend")
      .Subscribe([this](const Configuration& config) { Configure(config); })
      .AddTo(Lifetime());
}

void BareTabBar::Configure(const Configuration& config) {
  for (const Configuration::Screen& screen : config.screens) {
    SceneObject* const tab = Object().Find(screen.id);
    if (!tab) continue;
    tab->SetActive(screen.enabled);
    tab->GetComponent<Button>()->SetInteractable(!screen.not_interactable);
  }
  if (std::exchange(default_screen_, config.default_screen) != config.default_screen) Open(config.default_screen);
}

void BareTabBar::ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                                        const ScrollTargetDefinition*, int, std::optional<float>,
                                                        bool) {
  Open(definition->scene_name);
}

void BareTabBar::Open(const std::string& screen) {
  if (!pages_->Find(screen)) return;
  for (SceneObject* const page : pages_->Children()) {
    page->SetActive(page->Name() == screen);
    Object().Find(page->Name() + "/glow")->SetActive(page->IsActive());
  }
}

void BareMenu::Describe(Fields<BareMenu>& fields) {
  fields("musicToggle", &BareMenu::music_toggle_)("sfxToggle", &BareMenu::sfx_toggle_);
}

void BareMenu::Declare(ComponentRules& rules) {
  rules.Operation("Deploy", &BareMenu::Deploy);
}

void BareMenu::Activation() {
  dialogs_->Init({.background_objects = {Ref(Object())}});
  Routines().Start(HandProfilesOn());
  remote_config_->UpdateRemoteConfig().Subscribe().AddTo(Lifetime());
  polling_->StartPolling();
}

void BareMenu::OnStart() {
  Bind(*music_toggle_, game_config_->Current().music_enabled, repository_->MusicEnabled());
  Bind(*sfx_toggle_, game_config_->Current().sfx_enabled, repository_->SfxEnabled());
}

Routine BareMenu::Cleanup() {
  dialogs_->Init({});
  polling_->StopPolling();
  return {};
}

Routine BareMenu::HandProfilesOn() {
  for (;;) {
    co_await repository_->RawPlayerProfile();
    repository_->SetPlayerProfile(repository_->RawPlayerProfile().Pop());
  }
}

void BareMenu::Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting) {
  toggle.SetActive(is_on);
  const auto tell = [&setting](bool is_on_now) { setting.OnNext(is_on_now); };
  (toggle.IsActive() | Skip(1)).Subscribe(tell).AddTo(Lifetime());
}

void BareMenu::Deploy() {
  const auto go_back = [this] {
    routine_runner_->StartRoutine(scene_loader_->CancelLoadingScene(MainSceneNames::battle));
  };
  const auto cancel = [this, go_back] {
    search_.Clear();
    go_back();
  };
  const auto start_battle = [this](const FindMatchResponse& match) {
    scene_loader_->ShowLoadingScreen(MainSceneNames::battle);  // too late to cancel
    game_state_->StartBattle(std::make_shared<BattleStartOptions>(DeckType::war, match, GameMode::War, false, false));
  };
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true, cancel));
  const auto give_up = [go_back](const std::exception_ptr& error) {
    go_back();
    std::rethrow_exception(error);
  };
  const auto search = match_making_->FindMatch({.deck_name = DeckType::war}) | Catch(give_up);
  search_.Set((search | UseErrorService(Object())).Subscribe(start_battle));
}

}  // namespace OrvikGames::Tamsic
