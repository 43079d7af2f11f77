/*
 * Compares delivering a changed profile to the open page of battles with building the models of
 * that page once. Win prepares the profile and Deliver hands it over, so the preparation can run
 * between the measured steps. Each Deliver therefore needs a Win before it, or it would deliver
 * the old profile again.
 */
#include "api/records/live_event_progress.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/battlepass/battlepass_models.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/events/seasons/season_tiles.h"
#include "frontend/home/battle_screen_model.h"
#include "frontend/objectives/objectives_models.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/store/packs/gacha_models.h"
#include "frontend/training/i_training_cages_service.h"
#include "support/compare.h"
#include "support/open_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu, whose page of battles is open.
class OpenBattlePage {
 public:
  // The player has won something that the page shows in several places.
  void Win() {
    // As the tidying step of the comparison this frame counts for neither side.
    menu_.engine.RunFrame();
    const Shared<PlayerProfile> profile = menu_.Read();
    ++trophies_;
    // Both seasons get the same new count, 501 after the first win, so both summaries have
    // something to show.
    for (const char* const season : {"season_frost", "season_tamsic"}) {
      profile->live_events[season].season = {.total_trophy_count = trophies_, .trophy_total_max = trophies_};
    }
    profile_ = profile;
  }
  void Deliver() { menu_.Deliver(profile_); }

  void BuildEachModel() {
    Build<BattleScreenModel>("BattleScreen");
    Build<SeasonSummaryModel>("RankedSeasonSummary");
    Build<SeasonSummaryModel>("TamsicSeasonSummary");
    Build<BattlepassProgressWidgetModel>("BattlepassEntry");
    Build<NamePlateModel>("FrontendNamePlate");
    Build<ObjectivesButtonModel>("ObjectivesButton");
    Build<KillPackModel>("KillPack");
    for (const char* const slot : {"GachaSlotItem0", "GachaSlotItem1", "GachaSlotItem2", "GachaSlotItem3"}) {
      Build<GachaSlotModel>(slot);
    }
    // This model comes from its service and not from the scene's container under an id, as those
    // above do.
    PresentValue(menu_.Get<ITrainingCagesService>().CreateTrainingSummaryModel());
  }

 private:
  template <class Model>
  void Build(const char* id) {
    // The container holds a stream of models under the id of the widget; its present value is
    // taken and dropped.
    PresentValue(*scene_->GetContainer().Resolve<const Observable<Shared<Model>>>(id));
  }

  OpenMenu menu_;
  // Its initialiser asks the menu, so it must stay declared after it.
  Scene* const scene_ = menu_.Get<Scenes>().Find("GameMain");
  Shared<const PlayerProfile> profile_;
  int trophies_ = 500;
};

// Against building each model of the page once.
void ProfileOntoBattlePage(benchmark::State& state) {
  OpenBattlePage page;
  // Tidying comes last in a round, so the first round needs its profile from here.
  page.Win();
  Compare(
      state, [&] { page.Deliver(); }, [&] { page.BuildEachModel(); }, [&] { page.Win(); });
}
BENCHMARK(ProfileOntoBattlePage)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
