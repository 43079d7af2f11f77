/*
 * Measures the open customisation screen with many titles, once when the player tries one on and
 * once when the whole catalogue arrives anew. Both are held against giving the tiles in sight
 * their models again and running a frame. Prepare copies the catalogue and Renew hands that copy
 * to the repository, so the two must take turns.
 */
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "game/state/game_state_repository.h"
#include "support/compare.h"
#include "support/small_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The screen on which the player chooses, with so many titles.
class OpenCosmetics {
 public:
  explicit OpenCosmetics(int count) {
    for (int i = 0; i < count; ++i) {
      const std::string id = Format("TITLE_{0}", i);
      titles_.customisation.push_back({.id = id, .type = "title", .description = id, .unlocked = true, .seen = true});
    }
    repository_ = menu_.Services().Resolve<GameStateRepository>();
    // The titles are in the repository before the screen opens, so that it is filled from them.
    Prepare();
    Renew();
    opened_ = menu_.Services().Resolve<ICustomisationService>()->ShowEditCustomisationScreen().Subscribe();
    // TryOn switches between the first two tiles and would reach past the end with fewer.
    menu_.RunUntil([this] { return Tiles().size() >= 2; });
    for (int i = 0; i < 60; ++i) menu_.RunFrame();
  }

  // As the backend's next answer.
  void Prepare() { answer_ = std::make_shared<GetCustomisationResponse>(titles_); }
  void Renew() {
    // The answer is given away here, so another Renew needs another Prepare.
    repository_->SetCustomisations(std::move(answer_));
    menu_.RunFrame();
  }
  void TryOn() {
    // The first call takes tile 1, the second tile 0, and so on, so each click falls on another
    // tile than the one before.
    const auto item = Tiles()[++tried_ % 2]->Model();
    item->on_clicked(item->id, item->type, item->is_new);
    menu_.RunFrame();
  }
  void DrawTiles() {
    for (auto* const tile : Tiles()) tile->SetModel(tile->Model());
    menu_.RunFrame();
  }

 private:
  std::vector<CustomisationItemViewModel*> Tiles() const {
    return menu_.Menu().Top().FindAllBelow<CustomisationItemViewModel>();
  }

  SmallMenu menu_;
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
  // The constructor has used up its answer, and the tidying that makes the next one runs only
  // after the work.
  cosmetics.Prepare();
  Compare(
      state, [&] { cosmetics.Renew(); }, [&] { cosmetics.DrawTiles(); }, [&] { cosmetics.Prepare(); });
}
BENCHMARK(CatalogueIntoOpenCosmetics)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
