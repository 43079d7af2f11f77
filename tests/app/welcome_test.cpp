/*
 * Tries the welcome scene in a client of its own, without the server and the menu that other tests
 * launch. It deals a hand, switches the sound, quits, and loads all packaged widgets and items.
 * Time passes only through the driver's steps, so the moments at which an animation is looked at
 * are chosen exactly.
 */
#include "app/game.h"
#include "engine/audio/audio_mixer.h"
#include "engine/content/assets.h"
#include "engine/device/lifecycle.h"
#include "engine/scene/template.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;

class WelcomeTest : public testing::Test {
 protected:
  Driver client_{TamsicGame()};
};

TEST_F(WelcomeTest, DealsAnotherHandWithAClipAndASound) {
  client_.StepFor(1s);
  EXPECT_EQ(client_.TextOf("titleText"), "TAMSIC");
  EXPECT_EQ(client_.TextOf("middleCard/nameText"), "Aurelan Herald");
  EXPECT_EQ(client_.SpriteOf("middleCard/art"), "art/samples/aurelan");
  const Vec2 spread = client_.PlaceOf("leftCard");

  client_.Click("Deal a hand");
  EXPECT_THAT(client_.Get<AudioMixer>().Playing(), Contains("sounds/click"));
  // Locked while the cards move, so that a second click cannot start another deal halfway.
  EXPECT_FALSE(client_.IsUsable("dealButton"));
  client_.StepFor(400ms);
  // After 400 ms the left card has moved well over to the right, towards the middle, and the sound
  // of dealing has begun.
  EXPECT_GT(client_.PlaceOf("leftCard").x, spread.x + 100);
  EXPECT_THAT(client_.Get<AudioMixer>().Playing(), Contains("sounds/deal"));

  client_.StepUntil([&] { return client_.IsUsable("dealButton"); }, 1s);
  // The cards end exactly where they started, but with other faces.
  EXPECT_EQ(client_.PlaceOf("leftCard"), spread);
  EXPECT_FALSE(client_.IsShown("Aurelan Herald"));
}

TEST_F(WelcomeTest, SwitchesTheSoundAndQuitsOnAnyShapeOfScreen) {
  // A wide window first and a tall one later: the buttons have to be within reach in both.
  client_.SetWindowSize({800, 450});
  client_.Click("Sound on");
  EXPECT_EQ(client_.TextOf("soundButton"), "Sound off");
  EXPECT_EQ(client_.Get<AudioMixer>().Level(AudioMixer::master), AudioMixer::silence);
  client_.SetWindowSize({300, 700});
  client_.Click("Quit");
  // The end is looked at one step after the click.
  client_.Step();
  EXPECT_TRUE(client_.Get<Lifecycle>().HasEnded());
}

TEST_F(WelcomeTest, EveryWidgetAndItemOfTheGameLoads) {
  const std::filesystem::path content = client_.Get<Folders>().packaged;
  for (const char* folder : {"widgets", "items"}) {
    for (const auto& file : ListFiles(content / folder, "*.xml")) {
      // The name of a template is its path below the content folder without the ending:
      // "items/x.xml" becomes "items/x".
      const std::string name = file.lexically_relative(content).replace_extension();
      if (name != "widgets/theme") client_.Find("welcome").AddCopy(*client_.Get<Assets>().Get<Template>(name));
    }
  }
  // One step with all the copies in the scene, so that whatever happens in their first frame
  // happens here too.
  client_.Step();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
