/*
 * Times how card art gets from files on disk into the images of tiles, first for a page of 60 and
 * then for a list that scrolls past. Gallery fills a file cache in a temporary folder, hands it to
 * the download service and loads a scene of bare tiles. The benchmarks call SetAsset on those
 * tiles and run frames, while PlaceholderCount tells how many still wait for their picture.
 */
#include <fstream>
#include <thread>

#include "assets/asset_caches.h"
#include "assets/downloaded_assets.h"
#include "assets/i_asset_download_service.h"
#include "assets/install.h"
#include "engine/scene/installation.h"
#include "engine/scene/scene.h"
#include "engine/scene/scene_object.h"
#include "engine/storage/storage.h"
#include "engine/ui/image.h"
#include "foundation/config/i_config_service.h"
#include "foundation/install.h"
#include "server/art/live_art.h"
#include "support/bench_stage.h"
#include "support/error_desk.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"

namespace OrvikGames::Tamsic {
namespace {

// So many tiles, over a cache that holds the pictures of the cards "0" to "199".
class Gallery {
 public:
  static constexpr int card_count = 200;

  // The order matters: the cache is filled before the download service receives it, and the tiles
  // are loaded last, when the service has been initialised.
  explicit Gallery(int tile_count) : stage_(Tiles(tile_count), {.title = "Bench", .install = &Install}) {
    Container& services = stage_.GetEngine().Services();
    cache_ = services.Create<FileAssetCache>(home_.Path());
    cache_->Initialise();
    MakeFolder(home_.Path() / "CharacterImage");
    for (int card = 0; card < card_count; ++card) {
      // The stream is a temporary that closes at the end of this statement, so the file is
      // complete before it is registered. With fewer pictures than cards, the modulo starts over
      // and several cards share the same art.
      std::ofstream(cache_->GetDownloadHandler(NameOf(card))) << Pictures()[card % Pictures().size()];
      cache_->RegisterFileDownloaded(NameOf(card), "1");
    }
    services.Resolve<Storage>()->Flush();
    services.Resolve<IAssetDownloadService>()->Initialise({cache_}, *services.Resolve<IConfigService>());
    tiles = stage_.GetScenes().LoadAtOnce("Bench").Top().FindAllBelow<DownloadedSprite>();
  }

  std::string FileOf(int card) const { return cache_->GetFilepath(NameOf(card)); }
  Engine& GetEngine() { return stage_.GetEngine(); }

  // A tile counts as waiting as long as the name of its sprite does not end in ".png".
  std::ptrdiff_t PlaceholderCount() const {
    return std::ranges::count_if(tiles, [](const DownloadedSprite* tile) {
      return !tile->Object().GetComponent<Image>()->GetSprite()->name.ends_with(".png");
    });
  }

  // Borrowed from the loaded scene, so they must not be used once stage_ is gone.
  std::vector<DownloadedSprite*> tiles;

 private:
  static std::string NameOf(int card) { return Format("CharacterImage/{0}.png", card); }

  static std::string Tiles(int count) {
    std::string objects = "<backdrop/>";
    for (int tile = 0; tile < count; ++tile) objects += R"(<picture size="255 340" x="2000"/>)";
    return objects;
  }

  // Made on the first call and kept for the whole process, so a second Gallery does not pay for
  // them again.
  static const std::vector<std::string>& Pictures() {
    static const std::vector<std::string> pictures = [] {
      std::vector<std::string> made;
      for (const auto& [name, file] : Art::Catalogue()) {
        if (name.starts_with("CharacterImage/")) made.push_back(file.make());
      }
      return made;
    }();
    return pictures;
  }

  static void Install(Installation& game) {
    InstallFoundation(game);
    InstallAssets(game);
    game.Single<LogBook>().As<IGameLogger>();
    game.Single<ErrorDesk>().As<IErrorService>();
    game.Single<MemoryGameConfig>().As<IGameConfig>();
  }

  const TemporaryFolder home_;
  BenchStage stage_;
  Shared<FileAssetCache> cache_;
};

// From asking until the last picture is in its image, with frames that follow each other at once and draw no tile;
// against reading and decoding the same files on one thread.
void PageFromAWarmCache(benchmark::State& state) {
  constexpr int count = 60;
  Gallery gallery(count);
  const auto load = [&] {
    // SetAsset only asks. The pictures arrive during the frames that follow, so the loop below
    // goes on until no placeholder is left.
    for (int card = 0; card < count; ++card) gallery.tiles[card]->SetAsset(ToText(card), AssetType::CharacterImage);
    while (gallery.PlaceholderCount() > 0) gallery.GetEngine().RunFrame();
  };
  const auto decode = [&] {
    for (int card = 0; card < count; ++card) benchmark::DoNotOptimize(DecodePng(*ReadFile(gallery.FileOf(card))));
  };
  // Wall time, so that whatever load spends waiting between its frames counts too.
  Compare(state, load, decode,
          [&] {
            // Puts the tiles back to placeholders. Without this the next load would find its
            // pictures already in place and have nothing to wait for.
            for (DownloadedSprite* const tile : gallery.tiles) tile->UnloadResources();
            gallery.GetEngine().RunFrame();
          },
          {.clock = CLOCK_MONOTONIC});
}
BENCHMARK(PageFromAWarmCache)->Iterations(Rounds(10))->Unit(benchmark::kMillisecond);

// A list of all the cards, four in a row, passes at sixty frames a second and so many units a frame, drawn in software
// at the design size. The floor is the same with placeholders only.
void FlingThroughAllTiles(benchmark::State& state) {
  constexpr int columns = 4, rows = 7, row_height = 350;
  // Stops while the seven rows still lie within the 200 cards: 200 / 4 - 7 leaves 43 rows to
  // scroll, or 15,050 units if Rounds keeps them all.
  const int length = Rounds(Gallery::card_count / columns - rows) * row_height;
  Gallery gallery(columns * rows);
  struct Frames {
    double longest = 0, sum = 0, count = 0, blank = 0;
  };
  const auto fling = [&](bool has_art) {
    Frames frames;
    // The card that each tile shows, with -1 for none, so that the first frame of every pass sets
    // all the tiles.
    std::vector<int> shown(gallery.tiles.size(), -1);
    for (int offset = 0; offset < length; offset += static_cast<int>(state.range(0))) {
      const auto start = std::chrono::steady_clock::now();
      const double worked = SecondsOn(Terms().clock);
      // The 28 tiles are used in turn. At offset 800 two rows have passed, so the cards are 8 to
      // 35: card 8 stays on tile 8 at a height of 890, while card 28 takes over tile 0, which has
      // left at the top with card 0. SetAsset is called only on such a change; the other tiles
      // just move.
      for (int card = offset / row_height * columns, end = card + columns * rows; card < end; ++card) {
        DownloadedSprite& tile = *gallery.tiles[card % shown.size()];
        tile.Object().SetLocalPosition(
            Vec3(Vec2::Of(card % columns * 265 - 398, 790 + offset - card / columns * row_height)));
        if (std::exchange(shown[card % shown.size()], card) != card) {
          tile.SetAsset(has_art ? ToText(card) : "", AssetType::CharacterImage);
        }
      }
      gallery.GetEngine().RunFrame();
      // Read before the sleep, so the pause that keeps the pace is not counted.
      const double taken = (SecondsOn(Terms().clock) - worked) * 1e3;
      frames = {std::max(frames.longest, taken), frames.sum + taken, frames.count + 1,
                frames.blank + static_cast<double>(gallery.PlaceholderCount())};
      std::this_thread::sleep_until(start + 16'667us);
    }
    return frames;
  };
  gallery.GetEngine().RunFrame();
  for (auto _ : state) {
    // The floor goes first, so that no art has been loaded when the measured pass begins.
    const Frames floor = fling(false), work = fling(true);
    state.counters["longest_ms"] = work.longest;
    state.counters["floor_longest_ms"] = floor.longest;
    state.counters["ms"] = work.sum / work.count;
    // A placeholder is small and drawn once, while all of this art is new.
    Report(state, work.sum / floor.sum, {.aim = 3});
    state.counters["placeholders"] = work.blank / work.count;
  }
}
BENCHMARK(FlingThroughAllTiles)->Arg(80)->Arg(200)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
