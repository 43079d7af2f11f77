/*
 * Runs the loader's routine over a folder that holds bundle b but not a, and reads the outcome
 * from the log. The missing bundle must leave a message and let the routine go on to its end.
 */
#include "engine/content/assets.h"
#include "engine/routines/routine_runner.h"
#include "platform/services/bundle_loader_service.h"
#include "support/container_of.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(LoopTest, BundlesAreOpenedInTheirOrderAndOneThatIsMissingHoldsUpNoOther) {
  const TemporaryFolder home;
  create_directories(home.Path() / "AssetBundles/b");
  Assets assets(home.Path());
  LogBook log;
  BundleLoaderService loader;
  ContainerOf<Assets, IGameLogger>(assets, log).Inject(loader);

  RoutineRunner routines;
  // Asked for as b, a, yet the log names a first, so the order is not that of the list.
  routines.Start(loader.InitialiseBundles({"b", "a"}));
  Pass();
  Pass();
  const std::vector<std::string> lines = log.Take(LogLevel::Info);
  EXPECT_THAT(lines, ElementsAre(HasSubstr(">a<"), "Unable to load bundle a", HasSubstr(">b<"), HasSubstr("DONE")));
  EXPECT_TRUE(assets.OpenBundle("b"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
