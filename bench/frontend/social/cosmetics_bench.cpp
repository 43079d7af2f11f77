#include <thread>

#include "app/game.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/time/manual_time.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/social/cosmetics/i_customisation_service.h"
#include "game/state/game_state_repository.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// The screen on which the player chooses, with so many titles, on a window so small that filling it hardly counts.
class OpenCosmetics {
 public:
  explicit OpenCosmetics(int count) {
    while (!scenes_.Find("GameMain") || scenes_.Find("GameInit")) RunFrame(1ms);
    for (int i = 0; i < count; ++i) {
      const std::string id = Format("TITLE_{0}", i);
      titles_.customisation.push_back({.id = id, .type = "title", .description = id, .unlocked = true, .seen = true});
    }
    Container& menu = scenes_.Find("GameMain")->GetContainer();
    repository_ = menu.Resolve<GameStateRepository>();
    Prepare();
    Renew();
    opened_ = menu.Resolve<ICustomisationService>()->ShowEditCustomisationScreen().Subscribe();
    while (Tiles().size() < 2) RunFrame(1ms);
    for (int i = 0; i < 60; ++i) RunFrame();
  }

  // As the backend's next answer.
  void Prepare() { answer_ = std::make_shared<GetCustomisationResponse>(titles_); }
  void Renew() {
    repository_->SetCustomisations(std::move(answer_));
    RunFrame();
  }
  void TryOn() {
    const auto item = Tiles()[++tried_ % 2]->Model();
    item->on_clicked(item->id, item->type, item->is_new);
    RunFrame();
  }
  void DrawTiles() {
    for (auto* const tile : Tiles()) tile->SetModel(tile->Model());
    RunFrame();
  }

 private:
  std::vector<CustomisationItemViewModel*> Tiles() const {
    return scenes_.Find("GameMain")->Top().FindAllBelow<CustomisationItemViewModel>();
  }
  void RunFrame(std::chrono::milliseconds pause = {}) {
    time_->Advance(20ms);
    engine_.RunFrame();
    if (pause.count() > 0) std::this_thread::sleep_for(pause);
  }

  const TemporaryFolder home_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  Engine engine_{TamsicGame({.config_overrides = {{R"({"inAppMessages":{"isEnabled":false}})"}}}),
                 {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path(), .time = time_}};
  const Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
  Shared<GameStateRepository> repository_;
  GetCustomisationResponse titles_;
  Shared<GetCustomisationResponse> answer_;
  Subscription opened_;
  int tried_ = 0;
};

// Each against drawing the tiles in sight once.
void CosmeticTriedOn(benchmark::State& state) {
  OpenCosmetics cosmetics(static_cast<int>(state.range()));
  Compare(
      state, [&] { cosmetics.TryOn(); }, [&] { cosmetics.DrawTiles(); }, [] {});
}
BENCHMARK(CosmeticTriedOn)->Arg(2000)->Unit(benchmark::kMillisecond);

void CatalogueIntoOpenCosmetics(benchmark::State& state) {
  OpenCosmetics cosmetics(static_cast<int>(state.range()));
  cosmetics.Prepare();
  Compare(
      state, [&] { cosmetics.Renew(); }, [&] { cosmetics.DrawTiles(); }, [&] { cosmetics.Prepare(); });
}
BENCHMARK(CatalogueIntoOpenCosmetics)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
