/*
 * Measures what it costs to fill new tiles while a long card list scrolls, against frames in which
 * no new tiles are needed. OpenCards runs a whole headless game on a private copy of its content,
 * loads a scene that holds little but the list, and hands it 4,000 cards. Each step then shifts
 * the list's content and runs one frame.
 */
#include "engine/controls/scroll_view.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "game/cards/character_model.h"
#include "support/compare.h"
#include "support/many_cards.h"
#include "support/quiet_game.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// The game, with thousands of cards over its menu.
class OpenCards {
 public:
  OpenCards() {
    RunUntil([this] { engine_.RunFrame(); }, [this] { return HasMenu(scenes_); });
    Scene& scene = scenes_.LoadAtOnce("Cards", {.parent = scenes_.Find("Entry")});
    engine_.Run(60);  // until the tiles have been made ahead
    CharacterModels cards;
    for (const auto& [id, card] : ManyCards(4000).characters) cards.push_back(std::make_shared<CharacterModel>(card));
    SceneObject& list = *scene.Top().Find("list");
    list.GetComponent<CollectionItemListViewModel>()->SetModels({.models = std::move(cards)});
    view_ = list.GetComponent<ScrollView>();
  }

  void MoveBy(float way) {
    view_->SetContentPosition(view_->ContentPosition() + Vec2{0, way});
    engine_.RunFrame();
  }

 private:
  // Runs while engine_ is being initialised, so home_ has to stay declared before engine_. The
  // scene is written after the copy, so that this short version is the one the engine finds.
  static std::filesystem::path ContentIn(const TemporaryFolder& folder) {
    const std::filesystem::path content = folder.Path() / "content";
    copy(Folders::Find().packaged, content, std::filesystem::copy_options::recursive);
    WriteFile(content / "scenes/Cards.xml", R"(<scene><canvas sortingOrder="100"><backdrop/>
        <cardGrid name="list" anchor="fill"><CollectionItemListViewModel itemType="Simplified"/></cardGrid>
      </canvas></scene>)");
    return content;
  }

  const TemporaryFolder home_;
  Engine engine_{QuietGame(),
                 {.headless = true, .data_folder = home_.Path() / "data", .content_folder = ContentIn(home_)}};
  Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
  Ref<ScrollView> view_;
};

// A frame of a fling, against one in which the same tiles only move.
void FlingThroughCards(benchmark::State& state) {
  OpenCards cards;
  // A line of tiles comes every few frames.
  const auto fling = [&] { cards.MoveBy(80); };
  // The sign flips on each call, so two shakes cancel out and the list stays where the last fling
  // left it.
  const auto shake = [&, way = 4.f]() mutable { cards.MoveBy(way = -way); };
  for (int i = 0; i < Rounds(50); ++i) fling();
  Compare(state, fling, shake, [] {});
}
// Nothing scrolls back, so the count is fixed: at one fling a round, 500 rounds move the list
// 40,000 units.
BENCHMARK(FlingThroughCards)->Unit(benchmark::kMillisecond)->Iterations(Rounds(500));

}  // namespace
}  // namespace OrvikGames::Tamsic
