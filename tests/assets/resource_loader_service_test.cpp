/*
 * Checks how sprites and textures are loaded by a path without extension, shared between
 * subscribers and released after the last one. The fixture writes files to a temporary folder and
 * injects the loader with real assets, a worker thread, a log and a placeholder. Subscribing with
 * a Recording starts a request, Settle() lets it finish, and destroying the Recording gives it up.
 */
#include "assets/resource_loader_service.h"

#include "engine/container/bindings.h"
#include "engine/content/assets.h"
#include "engine/draw/texture.h"
#include "engine/tasks/workers.h"
#include "support/asset_files.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Sprites = Recording<Shared<const Sprite>>;

class ResourceLoaderTest : public testing::Test {
 protected:
  ResourceLoaderTest() {
    WriteFile(folder_.Path() / "icon.png", PngOf(3, 2));
    WriteFile(folder_.Path() / "drawing.svg", R"(<svg width="7" height="5"></svg>)");
    WriteFile(folder_.Path() / "broken.png", "no picture");
    Bindings bindings;
    bindings.Instance<Assets*>(&assets_);
    bindings.Instance<IGameLogger*>(&log_);
    bindings.Instance<Workers*>(&workers_);
    bindings.Instance<const Sprite*>(placeholder_.get()).WithId("placeholder");
    container_.emplace(std::move(bindings));
    container_->Inject(loader_);
  }

  // Each round sends an empty job to the workers and runs frames until its completion is seen.
  // Several rounds leave time for work that starts further work.
  void Settle() {
    for (int round = 0; round < 4; ++round) {
      const Recording done(workers_.Run([] {}));
      ASSERT_TRUE(RunFramesUntil(loop_, [&] { return done.is_completed; }));
    }
  }

  const TemporaryFolder folder_;
  MainLoop loop_;
  WorkerThread workers_;
  LogBook log_;
  Assets assets_{folder_.Path()};
  const Shared<const Sprite> placeholder_ = std::make_shared<Sprite>(std::make_shared<Texture>(Pixels(1, 1)));
  std::optional<Container> container_;
  // Declared last and so destroyed first, before the container and the objects it was injected
  // with.
  ResourceLoaderService loader_;
};

TEST_F(ResourceLoaderTest, AllShareOnePictureUntilTheLastHasLeft) {
  std::optional<Sprites> first(loader_.LoadSprite("icon", "placeholder")), second(loader_.LoadSprite("icon", {}));
  EXPECT_EQ(first->values.at(0), placeholder_);
  Settle();
  // Value 0 is the placeholder, handed out at once, and value 1 is the loaded picture.
  const Shared<const Sprite> icon = first->values.at(1);
  EXPECT_EQ(icon->Size(), (Vec2{3, 2}));
  EXPECT_EQ(second->values.back(), icon);
  first.reset();
  Settle();
  EXPECT_TRUE(icon->GetTexture());
  second.reset();
  Settle();
  // The test still holds the sprite, so only its texture can tell that it was released.
  EXPECT_FALSE(icon->GetTexture());

  const Recording<Shared<const Texture>> drawing(loader_.LoadTexture("drawing", {}));
  Settle();
  // Without a default the first value is already the picture.
  EXPECT_EQ(drawing.values.at(0)->Size(), (Vec2{7, 5}));
}

TEST_F(ResourceLoaderTest, WhatCannotBeLoadedIsLoggedAndLeavesTheDefault) {
  const struct {
    const char *path, *problem;
  } cases[] = {{"", "Unable to process the asset load request. Invalid parameters."},
               {"missing", "Unable to load asset missing. Asset loader returned null."},
               {"broken", "Unable to load asset broken."}};
  for (const auto& [path, problem] : cases) {
    const Sprites sprites(loader_.LoadSprite(path, "placeholder"));
    Settle();
    EXPECT_THAT(sprites.values, ElementsAre(placeholder_));
    EXPECT_THAT(log_.Take(), ElementsAre(testing::StartsWith(problem)));
  }
  const Sprites icon(loader_.LoadSprite("icon", {}));
  Settle();
  // No default was asked for, so the single value is the loaded picture.
  EXPECT_EQ(icon.values.size(), 1) << "the next one is still loaded";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
