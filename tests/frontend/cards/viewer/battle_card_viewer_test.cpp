/*
 * Checks the viewers that show a card up close, first the model alone and then the dialogs on a
 * stage. The model tests work out values and trait icons from a card, its state in battle and a
 * table of traits. The dialog tests install the viewer with silent audio and their own error desk,
 * open a dialog through Open and read the scene. They also check that rows and 3D cards are used
 * again without leftovers from the previous use.
 */
#include "assets/install.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/sources.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/install.h"
#include "foundation/texts/i_localisation_service.h"
#include "frontend/battle/models/card_model.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/viewer/battle_card_viewer_view_model.h"
#include "frontend/cards/viewer/card_3d_stand.h"
#include "frontend/cards/viewer/card_viewer_model.h"
#include "frontend/cards/viewer/install.h"
#include "support/error_desk.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_back_button_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/tooltips/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// Stands in for the live texts, so the words that the tests read on the screen do not come from
// this service.
struct NoTexts final : ILocalisationService {
  Observable<std::string> GetString(const std::string&) const override { return Return(std::string()); }
  std::string GetStringValue(const std::string&) const override { return {}; }
};

// Starts with AIM_1; the first upgrade adds MEND and the second AIM_2, which belongs to the same
// group as AIM_1.
Shared<Character> Warrior() {
  const auto card = std::make_shared<Character>();
  card->warlord_trait = "RULE";
  card->starting_traits = {"AIM_1"};
  card->upgrades = {{.traits = {"MEND"}}, {.traits = {"AIM_2"}}};
  return card;
}

// MEND names no asset of its own, and the tests then expect its key to be used instead.
TraitTable Traits() {
  return {{"AIM_1", {.asset_id = "AIM", .group_id = "aim"}},
          {"AIM_2", {.asset_id = "AIM_HIGH", .group_id = "aim"}},
          {"MEND", {.group_id = "mend"}},
          {"RULE", {.asset_id = "CROWN"}}};
}

TEST(BattleCardViewerModelTest, TellsPresentValuesAndTheTraitsThatTheCardHasByNow) {
  // A later trait replaces the one of its group and keeps its place. At level 1 MEND joins as the
  // second; at level 2 AIM_2 takes over from AIM_1, so the first icon becomes AIM_HIGH and MEND
  // stays second.
  const struct {
    int level;
    const char *primary, *secondary;
  } cases[] = {{0, "AIM", ""}, {1, "AIM", "MEND"}, {2, "AIM_HIGH", "MEND"}};
  for (const auto& [level, primary, secondary] : cases) {
    CharacterModel character(Warrior());
    // The level is set on both the character and the battle state, so that the two agree.
    character.num_upgrades = level;
    CardModel state;
    state.upgrade_level = level;
    // Present and base value differ so that a mix-up of the two would be noticed.
    state.melee = 12;
    state.base_melee = 10;
    const BattleCardViewerModel model(character, state, Traits());
    EXPECT_EQ(model.primary_trait_asset_id, primary) << level;
    EXPECT_EQ(model.secondary_trait_asset_id, secondary) << level;
    EXPECT_EQ(model.warlord_trait_asset_id, "CROWN");
    EXPECT_EQ(model.upgrade_level, level);
    EXPECT_EQ(model.card_model->stats.melee.current, 12);
    EXPECT_EQ(model.card_model->stats.melee.base_value, 10);
    EXPECT_FALSE(model.card_model->tint_wounds);
    // With an empty table no trait can be looked up, so no icon is named and nothing fails.
    EXPECT_EQ(BattleCardViewerModel(character, state, {}).primary_trait_asset_id, "");
  }
}

class BattleCardViewerTest : public StageTest {
 protected:
  BattleCardViewerTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      InstallTooltips(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallLayouts);
      InstallCardViewer(game);
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Single<Silence>().As<IAudioService>();
      game.Single<NoTexts>().As<ILocalisationService>();
      game.Single<CardTexts>();
    };
    Load("<dialogHost/>");
    Client().Step();
    Get<IDialogService>().Init({});
  }

  template <class Model>
  Shared<IDialog> Open(const char* name, const Shared<Model>& model) {
    // The stand for the 3D card is involved at both ends, when the dialog is configured and when
    // it has finished. Leaving out the second would keep the card from being given back.
    const Shared<IDialog> dialog = Get<IDialogService>().ShowDialog({.content_scene_name = name,
                                                                     .configure = Card3dStand::Configure,
                                                                     .focus = ShowsModel(model),
                                                                     .finished = Card3dStand::Finish});
    Client().StepFor(500ms);
    return dialog;
  }
  // An effect without a counter is a case of its own: its row is shown, but its counter icon is
  // not.
  static Shared<StatusEffectSummaryModel> Effect(std::optional<int> counter) {
    return std::make_shared<StatusEffectSummaryModel>(StatusEffectSummaryModel{"POISON", counter, {}});
  }

  ErrorDesk errors_;
};

TEST_F(BattleCardViewerTest, KeepsUpWithWhatAffectsTheCard) {
  const auto model = std::make_shared<BattleCardViewerModel>();
  model->card_model = std::make_shared<Card3DModel>();
  model->rarity = Rarity::Legendary;
  const Shared<IDialog> dialog = Open("BattleCardViewer", model);
  auto& view = The<BattleCardViewerViewModel>("BattleCardViewer");
  const std::string nothing = "Nothing affects this card.";
  const auto effects = [&] {
    // The tests replace the list of effects directly, so the model must be set again before the
    // rows follow.
    view.SetModel(model);
    Client().Step(2);
    std::vector<std::string> counters;
    for (const SceneObject* const row : Object("statusEffectSummaryLayout").Children()) {
      // Rows that are no longer needed may remain as children, so only those that are active and
      // take part in the layout count.
      if (!row->IsActive() || !row->CountsInLayout()) continue;
      counters.push_back(row->Find("counterIcon")->IsActive() ? row->Find("badgeText")->GetComponent<Text>()->GetText()
                                                              : "");
    }
    return counters;
  };
  EXPECT_EQ(Client().TextOf("levelText"), "Level 1");
  EXPECT_EQ(Client().TextOf("rarityText"), "Legendary");
  EXPECT_EQ(Client().TextOf("noStatusEffectsLayout"), nothing);

  int taps = 0;
  model->status_effect_summaries = {Effect(2), Effect({}), Effect(7)};
  // Only the middle effect listens. Each row is tapped below, and one tap in all shows that a
  // click reaches its own effect.
  model->status_effect_summaries[1]->on_status_effect_clicked += [&] { ++taps; };
  EXPECT_THAT(effects(), ElementsAre("2", "", "7"));
  EXPECT_FALSE(Client().IsShown("noStatusEffectsLayout"));
  for (SceneObject* const row : Object("statusEffectSummaryLayout").Children()) {
    // Rows have positions in the world, while clicks need places on the screen, so the canvas of
    // the host converts them.
    Client().ClickAt(The<Canvas>("dialogHost").WorldToScreen(row->WorldPosition()).value());
  }
  EXPECT_EQ(taps, 1);
  // Going from three effects to one must leave no old row on show.
  model->status_effect_summaries = {Effect(1)};
  EXPECT_THAT(effects(), ElementsAre("1"));

  Get<IBackButtonService>().HandleBackPressed();
  Client().StepFor(500ms);
  EXPECT_FALSE(Client().IsShown("BattleCardViewer"));
}

TEST_F(BattleCardViewerTest, ACardIsOnLoanForAsLongAsItsDialogIsOpen) {
  const auto& pool = Get<CharacterCard3dViewModel::Pool>();
  // The second round may get the same card from the pool, and its different name shows that
  // nothing of the first is left.
  for (int round = 0; round < 2; ++round) {
    const auto model = std::make_shared<CardViewerModel>();
    model->card_model = std::make_shared<Card3DModel>();
    model->card_model->name = Format("Number {0}", round);
    const Shared<IDialog> dialog = Open("CardViewer", model);
    EXPECT_EQ(pool.NumActive(), 1);
    EXPECT_EQ(Client().TextOf("nameText"), model->card_model->name);
    Client().Click("Close");
    Client().StepFor(500ms);
    // Closing must return the card; otherwise the second round would count 2 active.
    EXPECT_EQ(pool.NumActive(), 0);
  }
}

TEST_F(BattleCardViewerTest, AStatusEffectIsToldWithItsValues) {
  const StatusEffectData data = {.title = "Poison", .description = "Loses {count} {what}.", .asset_id = "POISON"};
  StatusEffectValues values;
  // Values are put in for the names in braces. "3" appears as it is, while "BATTLE_PSYCHIC" is the
  // key of a text and appears as "Psychic".
  values.localisation_parameters = {{"count", "3"}, {"what", "BATTLE_PSYCHIC"}};
  Open("StatusEffectScreen", std::make_shared<StatusEffectScreenModel>(data, values, Get<const TextTables>()));
  EXPECT_THAT(Client().Texts(), ElementsAre("Poison", "Loses 3 Psychic.", "Close"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
