/*
 * Sets up the battle's head-up display as a scene of its own, for tests that derive from it. The
 * fixture itself acts as audio, tooltip and card viewer service and writes what the display asks
 * of them into a diary, while configuration, dialogs and customisations come from members. Helpers
 * feed models to the view models and turn what is visible into short strings or counts that are
 * easy to compare.
 */
#pragma once

#include "assets/install.h"
#include "engine/animation/animation.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/texts/i_localisation_helper.h"
#include "frontend/battle/hud/attack_type_filter_service.h"
#include "frontend/battle/hud/battle_buttons_view_model.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/hud/team_panel_view_model.h"
#include "frontend/battle/hud/total_damage_preview_view_model.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/plates/install.h"
#include "support/fake_card_viewer.h"
#include "support/fake_customisations.h"
#include "support/fake_dialogs.h"
#include "ui/controls/controls_fixture.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

// The head-up display of a battle, by itself.
class HudTest : public ControlsTest, public FakeCardViewer, public ITooltipService, public IAudioService {
 protected:
  HudTest() {
    install_more_ = [this](Installation& game) {
      for (const auto install : {InstallAssets, InstallPlates}) game.ComponentsOf(install);
      for (const auto install : {InstallBattleHud, InstallBattleVisuals, InstallDialogs, InstallLayouts}) install(game);
      InstallBattleHudPools(game);
      InstallBattleVisualPools(game);
      game.Instance<IDialogService*>(&dialogs_);
      game.Instance<ICustomisationService*>(&customisations_);
      game.Instance<IConfigService*>(&config_);
      // One object is registered under three interfaces, so calls to any of these services end up
      // in the same diary, in the order they happen.
      game.Instance(this).As<IAudioService, ICardViewerService, ITooltipService>();
      game.Single(FromFile<CardAttackVisualisationOptions>("tables/attackColours"));
    };
    Show(R"(<include file="battle/hud"/><include file="battle/note" rotation="0" scale="1"/>)");
  }

  // Notes one line per trait and returns no dialog, so callers get a null pointer.
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool) override {
    for (const ExplainedTrait& trait : traits) diary_.Note("explains " + trait.id);
    return nullptr;
  }

  // Words and values, as in "TOOLTIP_READY_BARS 25 MELEE_SORT".
  TooltipHandle ShowTooltip(TooltipConfig config) override {
    // Expects DamageBoost to hold an int and DamageType a text key; other parameters are not
    // looked at.
    diary_.Note(Format("{0} {1} {2}", config.text, std::get<int>(config.loc_params["DamageBoost"]),
                       std::get<TextKey>(config.loc_params["DamageType"]).key));
    const auto end = std::make_shared<TooltipHandle::End>();
    // When the tooltip's end is signalled, the diary gets a line. The subscription is kept in the
    // fixture, so it outlasts this call.
    end->Subscribe([this] { diary_.Note("cleared"); }).AddTo(subscriptions_);
    return TooltipHandle(end);
  }
  void ClearCurrentTooltip() override {}

  void TriggerEvent(int event_id) override {
    // Events arrive as hashed ids, so each known name is hashed for comparison. Sounds other than
    // these three leave no trace in the diary.
    for (const char* const event : {"battle_multiplier_up", "battle_multiplier_down", "battle_warlord_rule_activate"}) {
      if (event_id == HashAudioEventId(event)) diary_.Note(event);
    }
  }

  struct BattleSection final : IConfigService {
    Observable<Boxed> GetConfig(std::string_view path, const ConfigType&) override {
      // Any path but the battle section yields a null value. For the battle section, each change
      // to the list of attacks publishes a new configuration.
      if (path != "/battle") return Return<Boxed>(nullptr);
      return attacks | Map([](const std::vector<AttackType>& types) -> Boxed {
               return std::make_shared<AttackTypeFilterService::Configuration>(types);
             });
    }

    // Starts with all attack types allowed; a test narrows them by publishing a shorter list.
    BehaviourSubject<std::vector<AttackType>> attacks{{std::begin(all_attack_types), std::end(all_attack_types)}};
  };

  BattleButtonsViewModel& Buttons() { return The<BattleButtonsViewModel>("buttons"); }

  TeamPanelViewModel& Panel(std::string_view name = "playerPanel") { return The<TeamPanelViewModel>(name); }
  void SetTeam(std::string_view panel, const TeamModel& team) {
    // The team is copied, so later changes to the caller's model reach the panel only through
    // another call.
    The<TeamPanelViewModel>(panel).SetModel(std::make_shared<const TeamModel>(team));
  }

  // How each attack looks: whether it can be pressed, pulses, or is the chosen one.
  std::string Attacks() {
    std::string all;
    // Attacks with nothing to report are left out, so a result may read "melee usable selected,
    // psychic usable", or be empty if no button stands out.
    for (const std::string attack : {"melee", "ranged", "psychic"}) {
      SceneObject& button = Object(attack + "AttackButton");
      std::string state;
      if (button.GetComponent<Button>()->IsInteractable()) state += " usable";
      if (button.GetComponent<Button>()->IsSelected()) state += " selected";
      if (button.Find("availableEffect")->IsActive()) state += " pulsing";
      if (button.Find("selectedEffect")->IsActive()) state += " chosen";
      if (!state.empty()) all += (all.empty() ? "" : ", ") + attack + state;
    }
    return all;
  }

  // Deals or takes back, and counts how often it has ended.
  Shared<int> SetHand(int size) {
    // The counter is shared between the model's callback and the caller, and it counts instead of
    // setting a flag so that an animation reported as finished twice is noticed.
    const auto ended = std::make_shared<int>(0);
    const auto model = std::make_shared<TeamHandModel>();
    model->hand_size = size;
    model->on_hand_animation_finished = [ended] { ++*ended; };
    The<TeamHandViewModel>("handViewModel").SetModel(model);
    return ended;
  }
  // The cards that can be seen.
  int ShownCards() {
    int count = 0;
    for (SceneObject* const card : Object("handViewModel").Children()) {
      // A card can be active yet fully faded out, so its alpha has to be above zero as well.
      if (card->IsActive() && card->GetComponent<CanvasGroup>()->Alpha() > 0) ++count;
    }
    return count;
  }

  // With all that a panel can show.
  TeamModel FullTeam() {
    TeamModel team;
    team.name = "Wilhelmina the Unforgiving";
    team.customisations.emplace().title = "Keeper of the Northern Gate";
    team.trophy_count = 12'345;
    team.faction = Faction::Aurelan;
    team.num_cards_in_deck = 12;
    CardModel warlord;
    warlord.is_warlord = true;
    warlord.wounds = 70;
    warlord.special_rule.emplace().id = "WL_AURELAN";
    team.warlord = std::make_shared<CardModel>(warlord);
    // One multiplier above 1, one at 2 and one below 1, so that raised and lowered attacks both
    // appear.
    team.attack_multipliers = {1.25f, 2, 0.9f};
    team.strikes = {1, 3};
    team.tokens = {"Sunlight", "Each token heals the whole guard at the end of the round.", 2, 5, 35};
    // The server clock is set to the moment the deadline is counted from, which leaves 20 of the
    // 30 seconds.
    server_clock_.date = Now();
    team.input_deadline = {.duration = 30, .deadline = Now() + 20s};
    return team;
  }

  FakeCustomisations customisations_;
  FakeDialogs dialogs_;
  BattleSection config_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
