#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/social/cosmetics/i_customisation_service.h"
#include "support/compare.h"
#include "support/open_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The screen on which the player chooses, with so many avatars.
class OpenCosmetics {
 public:
  explicit OpenCosmetics(int count) {
    for (int i = 0; i < count; ++i) {
      catalogue_.customisation.push_back({.id = Format("FACE_{0}", i),
                                          .type = "avatar",
                                          .description = Format("The {0}th face", i),
                                          .unlocked = i % 3 > 0,
                                          .seen = true});
    }
    Renew();
    opened_ = menu_.Get<ICustomisationService>().ShowEditCustomisationScreen().Subscribe();
    menu_.engine.Run(60);
  }

  void Renew() {
    menu_.Repository().SetCustomisations(std::make_shared<GetCustomisationResponse>(catalogue_));
    menu_.engine.Run(1);
  }
  void TryOn() {
    const auto item = Tiles()[++tried_ % 2]->Model();
    item->on_clicked(item->id, item->type, item->is_new);
    menu_.engine.Run(1);
  }
  void DrawTiles() {
    for (auto* const tile : Tiles()) tile->SetModel(tile->Model());
    menu_.engine.Run(1);
  }

 private:
  std::vector<CustomisationItemViewModel*> Tiles() {
    return menu_.Get<Scenes>().Find("GameMain")->Top().FindAllBelow<CustomisationItemViewModel>();
  }

  OpenMenu menu_;
  GetCustomisationResponse catalogue_;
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
  Compare(
      state, [&] { cosmetics.Renew(); }, [&] { cosmetics.DrawTiles(); }, [] {});
}
BENCHMARK(CatalogueIntoOpenCosmetics)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
