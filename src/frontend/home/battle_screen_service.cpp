/*
 * Builds the model of the battle screen and carries out its clicks. Season pages, training page,
 * wanted mode, battle pass switch and kill pack are streams; each change of one puts together a
 * new model, which then gets its callbacks. A click on the war button goes by mode to the deck
 * summary, to the season's own callback or to the choice of faction. Apart from that,
 * configuration changes scroll an open screen back to where it begins.
 */
#include "battle_screen_service.h"

#include <functional>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/community/i_community_service.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/seasons/season_tiles.h"
#include "frontend/navigation/war_button.h"
#include "frontend/store/packs/gacha_models.h"
#include "frontend/training/i_training_cages_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "default_battle_mode.h"

namespace OrvikGames::Tamsic {
namespace {

Shared<BasicSummaryModel> CasualPage() {
  const WarButtonModel button = {WarButtonType::Red, "WAR"};
  return std::make_shared<BasicSummaryModel>(
      BasicSummaryModel{std::make_shared<WarButtonModel>(button), "MODE_CASUAL_TITLE", "MODE_CASUAL_DESC"});
}

// A mode that the player cannot enter gives way to the casual one.
BattleMode ModeToBeginWith(BattleMode wanted, const BattleScreenModel& model) {
  const auto is_open = [](const Shared<SeasonSummaryModel>& season) {
    return season && season->has_season && season->seasons_unlocked;
  };
  // A season needs more than a visible page: it must be running and unlocked. For the other modes
  // a button is enough. If Ranked is wanted while its season is still locked, the result is
  // Casual; if Training is wanted and its page is null, likewise.
  const bool can_enter = wanted == BattleMode::Ranked   ? is_open(model.ranked_summary)
                         : wanted == BattleMode::Tamsic ? is_open(model.tamsic_summary)
                                                        : model.WarButtonOf(wanted) != nullptr;
  return can_enter ? wanted : BattleMode::Casual;
}

}  // namespace

// What "/frontend" says of battles.
struct BattleScreenService::BattleConfiguration {
  using ComparedByValue = void;

  bool force_name_entry = false, open_battle_selection_screen = false;
  // Only its changes are used below, as a signal to scroll; the mode to begin with comes from
  // WantedMode().
  std::string default_battle_mode;

  static void Describe(Fields<BattleConfiguration>& fields) {
    using Config = BattleConfiguration;
    fields("forceNameEntry", &Config::force_name_entry)("defaultBattleMode", &Config::default_battle_mode);
    fields("openBattleSelectionScreen", &Config::open_battle_selection_screen);
  }
};

// A season that is switched on or off, and the way back from a battle, change where the screen begins. That the way
// back is forgotten is no reason to leave what the player is looking at.
void BattleScreenService::OnInitialise() {
  // The first value is the state at the start and not a change, so it is skipped.
  const auto seasons = config_->GetConfig<FeatureConfiguration>("/liveEvents/seasons") | Skip(1) | ToUnit();
  const auto is_named = [](const std::string& mode) { return !mode.empty(); };
  // Skip comes before Filter on purpose. If the name is empty at first and then set, the empty one
  // is skipped and the set one scrolls; the other way round, the first real name would be lost. A
  // name that becomes empty is filtered out.
  const auto ways_back = config_->GetConfig<BattleConfiguration>("/frontend") |
                         Map(&BattleConfiguration::default_battle_mode) | Distinct() | Skip(1) | Filter(is_named) |
                         ToUnit();
  for (const Observable<Unit>& changes : {Observable<Unit>(seasons), Observable<Unit>(ways_back)}) {
    (changes | DelayFrames(1)).Subscribe([this] { ScrollToInitialScreen(/*instant=*/false); }).AddTo(subscriptions_);
  }
}

Observable<Shared<BattleScreenModel>> BattleScreenService::CreateBattleScreenModel() {
  using Season = Shared<SeasonSummaryModel>;
  // The casual page is made once and captured, so every model of this stream holds the same
  // object. The parameters must stay in the order of the streams given to CombineLatest below.
  const auto put_together = [casual = CasualPage()](const Season& ranked, const Season& tamsic,
                                                    const Shared<TrainingSummaryModel>& training, BattleMode wanted,
                                                    const FeatureConfiguration& battlepass, bool has_full_kill_pack) {
    BattleScreenModel model{casual, ranked, tamsic, training};
    // Needs the pages already in the model, since it looks there whether the wanted mode can be
    // entered.
    model.default_battle_mode = ModeToBeginWith(wanted, model);
    model.battlepass_enabled = battlepass.is_enabled;
    // With the battle pass off this is always true; with it on, only while a full pack waits to be
    // opened.
    model.has_kill_pack = !battlepass.is_enabled || has_full_kill_pack;
    return model;
  };
  // Nothing comes out before each of the streams has given a value. Debounce merges changes that
  // arrive together, such as a new rank that alters both training page and wanted mode, into one
  // model.
  return CombineLatest(seasons_->CreateRankedSummaryModel(), seasons_->CreateTamsicSummaryModel(), TrainingPage(),
                       WantedMode(), config_->GetConfig<FeatureConfiguration>("/liveEvents/battlepass"),
                       HasFullKillPack(), put_together) |
         Debounce(Duration()) | Map([this](const BattleScreenModel& pages) { return WithCallbacks(pages); });
}

Shared<BattleScreenModel> BattleScreenService::WithCallbacks(const BattleScreenModel& pages) {
  const auto model = std::make_shared<BattleScreenModel>(pages);
  model->snap_scroll = scrolls_;
  // Captures the plain pages and not the new model, which would otherwise own a delegate that owns
  // the model and never be freed. The click thus acts on the pages that this model shows.
  model->on_war_clicked = [this, pages](BattleMode mode) { GoToWar(pages, mode); };
  model->on_news_clicked = [this] { community_->ShowCommunityScreen(); };
  return model;
}

Observable<Shared<TrainingSummaryModel>> BattleScreenService::TrainingPage() {
  const auto create = [this](bool is_there) {
    return is_there ? training_->CreateTrainingSummaryModel() : Return<Shared<TrainingSummaryModel>>(nullptr);
  };
  // Distinct keeps a new rank that neither opens nor closes training from creating the page again.
  // SwitchMap drops the old page's stream, so nothing from it can follow the null of a closed one.
  return CombineLatest(config_->GetConfig<FeatureUnlockConfiguration>("/trainingMode"), Rank(),
                       std::mem_fn(&FeatureUnlockConfiguration::IsOpenAt)) |
         Distinct() | SwitchMap(create);
}

Observable<BattleMode> BattleScreenService::WantedMode() {
  return CombineLatest(config_->GetConfig<DefaultBattleModeConfig>("/defaultBattleMode"), Rank(),
                       std::mem_fn(&DefaultBattleModeConfig::For)) |
         Distinct();
}

// Reduced to a single flag, so that other changes of the pack do not lead to a new screen model.
Observable<bool> BattleScreenService::HasFullKillPack() const {
  const auto is_full = [](const Shared<KillPackModel>& pack) { return pack->state == KillPackState::Open; };
  return packs_->CreateKillPackModel() | Map(is_full) | Distinct();
}

Observable<int> BattleScreenService::Rank() const {
  return repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct();
}

auto BattleScreenService::Configuration() const -> BattleConfiguration {
  // Read at the moment of the call, so a changed switch counts from the next click on. Without a
  // value the defaults hold: no name is asked for and no selection screen opened.
  return PresentValue(config_->GetConfig<BattleConfiguration>("/frontend")).value_or(BattleConfiguration());
}

void BattleScreenService::ReturnToTraining() {
  if (Configuration().open_battle_selection_screen) training_->ReturnToBattleSelection();
}

void BattleScreenService::GoToWar(const BattleScreenModel& model, BattleMode mode) {
  switch (mode) {
    case BattleMode::Casual:
      return GoToCasualWar();
    case BattleMode::Ranked:
      // The season's model decides where its button leads; a hidden page has none, and the click
      // does nothing.
      if (model.ranked_summary) model.ranked_summary->on_season_war_clicked();
      return;
    case BattleMode::Tamsic:
      if (model.tamsic_summary) model.tamsic_summary->on_season_war_clicked();
      return;
    case BattleMode::Training:
      return training_->ShowFactionSelectionScreen();
  }
}

// A new player chooses a name first. Whoever leaves that without one is asked again the next time.
void BattleScreenService::GoToCasualWar() {
  if (!Configuration().force_name_entry) return deck_edit_->ShowDeckSummary({});
  const Shared<IDialog> name_entry =
      dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::ftue_name_entry, .show_background_image = true});
  // The deck summary opens only when the dialog yields its result. If no dialog was created, the
  // player stays where he is.
  if (name_entry) name_entry->Result().Subscribe([this] { deck_edit_->ShowDeckSummary({}); }).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
