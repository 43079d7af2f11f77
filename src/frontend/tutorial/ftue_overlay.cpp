/*
 * Turns the set of complete stages, the player's rank and the constants of the card data into one
 * JSON tree, with no state kept between calls. Root puts the tree together from Battle and
 * Frontend, and Frontend takes its tabs and buttons from Screens and Buttons. Nearly every value
 * is a window between two stages, asked through Has, Pending and Between, while the tables above
 * the class hold the rules that go by row. Some keys are written whether true or false and so
 * override the layers below; those that go through Raise appear only when true.
 */
#include "ftue_overlay.h"

#include <algorithm>
#include <vector>

#include "api/records/card_data.h"
#include "foundation/types/scene_names.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace MenuSceneName;

// The popups of a battle that are shown until a stage is complete.
struct Popups {
  std::string_view stage;
  Json::List ids;
};
// Only the first row that is pending counts.
const Popups required_stages_for_popup[] = {
    {"FirstBattleWar", {"deploy", "attackTypes", "attackTotal", "attackDummy", "attackBoost"}},
    {"SecondBattleWar", {"attackDirections", "ready", "warlordRules"}},
    {"ThirdBattleWar", {"attackPsychic"}},
};
// These are added to the popups of the required row for as long as their own stage is pending,
// whichever battle is next.
const Popups additional_popups[] = {{"WarlordRulesTriggerPopup", {"warlordRulesTrigger"}}};

// Lists are merged by position, so config.json has the tabs in this very order.
constexpr std::string_view tabs[] = {shop_screen, collection_screen, battle_screen, campaign_screen, guild_screen};
// The tabs that can be opened until a stage is complete. Only the first row that is pending counts.
struct TabInteractability {
  std::string_view stage;
  // One flag for each entry of tabs, by position. A tab added there needs a column in each row, or
  // its flag falls to false and the tab is shut.
  bool interactable[std::size(tabs)];
};
// Until UpgradePopup only the battle tab opens, then all but the shop until ShopUnlocked. After
// that no row is pending and the layer says nothing of the tabs.
constexpr TabInteractability required_stages_for_frontend[] = {
    {"UpgradePopup", {false, false, true, false, false}},
    {"ShopUnlocked", {false, true, true, true, true}},
};

// Each button is disabled until the stage beside it is complete.
constexpr std::pair<std::string_view, std::string_view> required_stages_for_buttons[] = {
    {"surrender", "ThirdBattleWar"},       {"objectives", "SecondChestOpen"},
    {"editdeck", "FirstObjectiveClaimed"}, {"deckfilter", "End"},
    {"newsfeed", "UpgradePopup"},          {"freepack", "UpgradePopup"},
    {"killpack", "UpgradePopup"},          {"gameSpeedModifier", "GameSpeedModifierUnlocked"},
};

// A flag that is off is left out, so that the layers below keep their say.
void Raise(Json& section, std::string_view flag, bool condition) {
  if (condition) section[flag] = true;
}

// Keeps references to the stages and constants, so it must not outlive the arguments it was made
// from.
class Overlay {
 public:
  Overlay(const FtueStages& stages, int rank, const CardDataConstants& consts)
      : stages_(stages), rank_(rank), consts_(consts) {}

  Json Root() const {
    Json root;
    root["battle"] = Battle();
    if (Pending("FirstBattleWar")) root["initialGameState"] = "battle";
    Raise(root, "ftue", Pending("End"));
    // Written only as false: from the unlocking rank on, the layers below decide whether these
    // events are on.
    if (rank_ < consts_.campaigns_unlock_rank) {
      for (const char* mode : {"seasons", "tamsicRanked"}) root["liveEvents"][mode]["isEnabled"] = false;
    }
    root["profiles"]["profileViewUnlocked"] = Has("ThirdBattleWar");
    root["frontend"] = Frontend();
    return root;
  }

 private:
  bool Has(std::string_view stage) const { return stages_.contains(stage); }
  bool Pending(std::string_view stage) const { return !Has(stage); }
  // True from the completion of the first stage until that of the second. It is false if neither
  // is complete, and also if the second was completed without the first.
  bool Between(std::string_view complete, std::string_view pending) const { return Has(complete) && Pending(pending); }

  template <class Row, std::size_t size>
  const Row* FirstPending(const Row (&rows)[size]) const {
    // The order of the rows decides, not the order in which stages were completed. With
    // FirstBattleWar complete and SecondBattleWar pending, the second row of the popups is found,
    // whatever the state of the third.
    const Row* const row = std::ranges::find_if(rows, [this](const Row& each) { return Pending(each.stage); });
    return row == std::end(rows) ? nullptr : row;
  }

  Json Battle() const {
    Json battle;
    // Once the stage is complete the key is left out, and the attack types come from the layers
    // below.
    if (Pending("FirstObjectiveClaimed")) battle["enabledAttackTypes"] = Json::List{"melee", "ranged"};
    Raise(battle, "gameSpeedModifierUnlocked", Has("GameSpeedModifierUnlocked"));

    const Popups* const required = FirstPending(required_stages_for_popup);
    Json::List popups = required ? required->ids : Json::List();
    for (const auto& [stage, ids] : additional_popups) {
      if (Pending(stage)) popups.insert(popups.end(), ids.begin(), ids.end());
    }
    // Written even when empty. After the first battle alone it holds attackDirections, ready,
    // warlordRules and then warlordRulesTrigger.
    battle["tutorialPopups"] = std::move(popups);
    return battle;
  }

  Json Frontend() const {
    Json frontend;
    // Plain assignments write false too, so for these keys the layers below have no say.
    frontend["forceNameEntry"] = Between("SecondBattleWar", "SetName");
    frontend["disableDeckItemRemoval"] = Pending("ThirdBattleWar");
    frontend["seenFirstWildcard"] = Has("FirstWildcardReceived");
    frontend["openedWildcardCollection"] = Has("WildcardInventoryOpened");
    frontend["autoAccountLogin"] = Has("AccountLogin");
    frontend["accountLoginPrompt"] = Between("End", "AccountLogin");
    frontend["allowNotifications"] = Has("FifthBattleWar");
    frontend["askAllowNotifications"] = Between("FifthBattleWar", "AskAllowNotifications");
    if (const TabInteractability* const row = FirstPending(required_stages_for_frontend)) {
      frontend["screens"] = Screens(*row);
    }

    Raise(frontend, "deckContentPopup", Between("FirstBattleWar", "SecondBattleWar"));
    Raise(frontend, "highlightDeckOptions", Between("FirstObjectiveClaimed", "EditDeck"));
    Raise(frontend, "upgradePopup", Between("ShowUpgradePopup", "End"));
    // ShopUnlocked may be pending in this window as well; the shop is assigned further down and
    // then wins as the default screen.
    if (Between("UpgradePopup", "End")) {
      frontend["defaultScreen"] = collection_screen;
      frontend["highlightCollectionUpgradeable"] = true;
    }
    Raise(frontend, "traitsUnlockPopup", Between("UpgradePopup", "TraitsUnlocked"));
    Raise(frontend, "gameGoalsPopup", Between("TraitsUnlocked", "GoalsPopup"));
    const int campaigns_rank = consts_.campaigns_unlock_rank, clans_rank = consts_.clan_settings.unlock_rank;
    // Due at exactly one rank: if campaigns unlock at 5, the preview is due at rank 4, and from 5
    // on firstCampaignPopup takes over.
    Raise(frontend, "campaignPreviewPopup", Between("End", "CampaignPreviewPopup") && rank_ == campaigns_rank - 1);
    Raise(frontend, "clansWelcomeScreen", Between("End", "ClansWelcomeScreen") && rank_ >= clans_rank);
    Raise(frontend, "firstCampaignPopup", Between("End", "FirstCampaignPopup") && rank_ >= campaigns_rank);
    if (Between("ThirdObjectiveClaimed", "ShopUnlocked")) frontend["defaultScreen"] = shop_screen;
    // Unlike the popups above, this one does not wait for End.
    Raise(frontend, "firstSeasonPopup", Pending("FirstSeasonPopup") && rank_ >= consts_.seasons_unlock_rank);
    Raise(frontend, "showWildcardFTUECTA", Between("FirstWildcardReceived", "WildcardInventoryOpened"));
    frontend["buttons"] = Buttons();
    // Lit after each of the first three battles until the chest of the same number has been
    // opened.
    Raise(frontend, "gachaHighlight",
          Between("FirstBattleWar", "FirstChestOpen") || Between("SecondBattleWar", "SecondChestOpen") ||
              Between("ThirdBattleWar", "ThirdChestOpen"));
    return frontend;
  }

  static Json Screens(const TabInteractability& row) {
    Json::List screens;
    for (std::size_t i = 0; i < std::size(tabs); ++i) {
      // Every tab is listed, even one that can be opened, because leaving one out would shift the
      // rest against the list they are merged with. The flag is the reverse of the table's.
      screens.push_back(Json::Object{{"id", tabs[i]}, {"enabled", true}, {"notInteractable", !row.interactable[i]}});
    }
    return screens;
  }

  Json Buttons() const {
    // Starts as an object, so that the result is one even when no button is touched.
    Json buttons = Json::Object();
    const auto disable = [&](std::string_view button, bool condition) {
      if (condition) buttons[button]["disabled"] = true;
    };
    const auto highlight = [&](std::string_view button, bool condition) {
      if (condition) buttons[button]["highlighted"] = true;
    };
    // While a deck change is due, the player is led to editdeck: that button is lit and deploy is
    // disabled.
    const bool is_deck_due = Between("FirstObjectiveClaimed", "EditDeck");

    for (const auto& [button, stage] : required_stages_for_buttons) disable(button, Pending(stage));
    // After the third battle, war stays disabled until both End and SecondObjectiveClaimed are
    // complete, as either window alone is enough to disable it.
    disable("war", Between("FirstBattleWar", "FirstChestOpen") || Between("SecondBattleWar", "FirstObjectiveClaimed") ||
                       Between("ThirdBattleWar", "End") || Between("ThirdBattleWar", "SecondObjectiveClaimed"));
    disable("deploy", is_deck_due);
    highlight("war",
              Between("FirstChestOpen", "SecondBattleWar") || Between("FirstObjectiveClaimed", "ThirdBattleWar"));
    highlight("editdeck", is_deck_due);
    highlight("deploy", !is_deck_due && Pending("End"));
    highlight("objectives", Between("SecondChestOpen", "FirstObjectiveClaimed") ||
                                Between("End", "SecondObjectiveClaimed") ||
                                Between("FifthBattleWar", "ThirdObjectiveClaimed"));
    highlight("upgrade", Between("UpgradePopup", "End"));
    return buttons;
  }

  const FtueStages& stages_;
  const int rank_;
  const CardDataConstants& consts_;
};

}  // namespace

Json GenerateConfigForFTUEStages(const FtueStages& stages, int player_rank, const CardDataConstants& consts) {
  return Overlay(stages, player_rank, consts).Root();
}

}  // namespace OrvikGames::Tamsic
