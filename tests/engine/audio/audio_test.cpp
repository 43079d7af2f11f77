/*
 * Checks playback by rendering the mixer's output into a buffer and comparing samples, or by
 * stepping the client when no device is connected. With a device, rendering is what moves the
 * sounds on, so successive calls of ExpectToHear in one test continue where the last one stopped.
 * The sounds are a few samples long, so the expected mix can be worked out by hand.
 */
#include <thread>

#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound.h"
#include "engine/content/assets.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

Shared<Sound> SoundOf(std::vector<float> samples) {
  return std::make_shared<Sound>(std::move(samples));
}

class AudioTest : public StageTest {
 protected:
  AudioTest() { Load("<object name='x'><AudioListener/><AudioSource group='Music'/></object>"); }

  AudioSource& Source() { return The<AudioSource>("x"); }
  // Renders exactly as many samples as are expected, which also plays the sources on by that many.
  void ExpectToHear(const std::vector<float>& expected) {
    std::vector<float> samples(expected.size());
    Get<AudioMixer>().Render(samples);
    EXPECT_THAT(samples, Pointwise(FloatNear(0.002f), expected));
  }
};

// One second of samples at pitch 2 lasts 0.5 seconds and starts after a delay of 1, so it ends at
// 1.5: still playing at 1499 ms, finished at 1501.
TEST_F(AudioTest, WithoutADeviceSoundsStillTakeTheirTime) {
  Source().SetClip(SoundOf(std::vector<float>(Sound::sample_rate)));
  Source().SetPitch(2);
  Source().PlayDelayed(1s);
  Client().Step(1, 1499ms);
  EXPECT_TRUE(Source().IsPlaying());
  Client().Step(1, 2ms);
  EXPECT_FALSE(Source().IsPlaying());

  Source().SetLoops(true);
  Source().Play();
  Client().Step(1, 1h);
  EXPECT_TRUE(Source().IsPlaying());
  Object("x").SetActive(false);
  Source().Play();
  EXPECT_FALSE(Source().IsPlaying());
}

TEST_F(AudioTest, OneShotsOverlapWhileTheClipStartsAnew) {
  const Subscription device = Get<AudioMixer>().ConnectDevice();
  Source().SetClip(SoundOf({0.1f, 0.2f, 0.3f}));
  Source().Play();
  Source().PlayOneShot(SoundOf({1, 1, 1}), 0.5f);
  ExpectToHear({0.6f});
  Source().Play();
  Source().PlayOneShot(SoundOf({0.9f}));
  // Play restarts the clip but leaves the first shot running. The first sample is 0.1 + 0.5 + 0.9
  // = 1.5, limited to 1; the second is 0.2 + 0.5; then the clip is alone.
  ExpectToHear({1, 0.7f, 0.3f, 0});

  Source().SetLoops(true);
  Source().SetPitch(0.5f);
  Source().Play();
  // At half pitch, values between two samples are interpolated, also across the loop: between 0.3
  // and the 0.1 at the start lies 0.2.
  ExpectToHear({0.1f, 0.15f, 0.2f, 0.25f, 0.3f, 0.2f, 0.1f});
  Source().Stop();
  ExpectToHear({0});
}

TEST_F(AudioTest, LevelsAndListenersDecideWhatIsHeard) {
  AudioMixer& mixer = Get<AudioMixer>();
  const Subscription device = mixer.ConnectDevice();
  Source().SetClip(SoundOf({1}));
  Source().SetLoops(true);
  Source().SetVolume(0.8f);
  // A level is in decibels: -6.02 halves the amplitude, so 0.8 becomes 0.4. The silence of the
  // other group must not matter.
  mixer.SetLevel("Music", -6.02f);
  mixer.SetLevel("Sfx", AudioMixer::silence);
  Source().Play();
  ExpectToHear({0.4f});

  mixer.SetLevel(AudioMixer::master, AudioMixer::silence);
  Client().Step();
  // A changed level is spread evenly over the rendered block, here in four steps of 0.1, and
  // reaches silence in the next.
  ExpectToHear({0.4f, 0.3f, 0.2f, 0.1f});
  ExpectToHear({0});

  mixer.ResetLevels();
  The<AudioListener>("x").SetEnabled(false);
  Source().Play();
  ExpectToHear({0});
  Get<Scenes>().Lasting().Top().AddChild("service").AddComponent<AudioSource>().PlayOneShot(SoundOf({0.5f}));
  ExpectToHear({0.5f});
}

TEST_F(AudioTest, TheDeviceMayRenderWhileSourcesComeAndGo) {
  AudioMixer& mixer = Get<AudioMixer>();
  const Subscription device = mixer.ConnectDevice();
  // Declared after the subscription, so the thread is stopped and joined before the device is
  // disconnected.
  const std::jthread card([&](const std::stop_token& stop) {
    for (std::vector<float> samples(64); !stop.stop_requested(); std::this_thread::yield()) mixer.Render(samples);
  });
  for (int i = 0; i < 100; ++i) {
    AudioSource& source = Object("x").AddComponent<AudioSource>();
    source.PlayOneShot(SoundOf(std::vector<float>(500)));
    Client().Step();
    if (i % 2) source.Destroy();
  }
  // Sources that were not destroyed must also let go of their sounds once these have played out.
  Client().StepUntil([&] { return Sound::LiveCount() == 0; });
}

TEST_F(AudioTest, TonesHaveTheirPitchAndPlaceAndDieAway) {
  Write("sounds/beep.xml", "<Sound><tone at='0.5' length='0.5' pitch='200' volume='0.5'/></Sound>");
  const auto sound = Get<Assets>().Get<Sound>("sounds/beep");
  const std::span samples = sound->Samples();
  EXPECT_EQ(sound->Length(), 1);
  int waves = 0;
  // Counts falling zero crossings, one for each wave: 200 Hz for half a second make 100.
  for (std::size_t i = 1; i < samples.size(); ++i) waves += samples[i - 1] > 0 && samples[i] <= 0;
  EXPECT_EQ(waves, 100);
  EXPECT_EQ(*std::max_element(samples.begin(), samples.begin() + 22050), 0);
  EXPECT_NEAR(std::ranges::max(samples), 0.5f, 0.03f);
  EXPECT_NEAR(samples[44000], 0, 1e-4f);
}

TEST_F(AudioTest, NotesAreTonesInARowAndALoopRingsOnAtItsStart) {
  Write("sounds/tune.xml", "<Sound loopLength='1.5'><tone notes='A3+Eb5 -  A4' step='0.5' length='1'/></Sound>");
  Write("sounds/tones.xml", R"(<Sound>
    <tone length='1' pitch='220'/><tone length='1' pitch='622.254'/><tone at='1' length='1' pitch='440'/></Sound>)");
  const std::span tune = Get<Assets>().Get<Sound>("sounds/tune")->Samples();
  const std::span tones = Get<Assets>().Get<Sound>("sounds/tones")->Samples();
  ASSERT_EQ(tune.size(), 66150);
  for (std::size_t i = 0; i < tune.size(); i += 7) {
    // The loop is 66150 samples long, but A4 starts at 1 second and lasts until 2. Its last half
    // second is added to the first 22050 samples, so at i = 0 the reference also takes
    // tones[66150].
    ASSERT_NEAR(tune[i], tones[i] + (i + tune.size() < tones.size() ? tones[i + tune.size()] : 0), 0.001f) << i;
  }

  Write("sounds/wrong.xml", "<Sound><tone notes='A4 H4'/></Sound>");
  EXPECT_THAT(MistakesOf("<object><AudioSource clip='sounds/wrong'/></object>"), testing::HasSubstr("not 'H4'"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
