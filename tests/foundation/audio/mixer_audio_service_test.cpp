/*
 * Drives a MixerAudioService through authored events and checks what the mixer then plays. The
 * fixture's constructor writes two clips and the event mapping and then shows the component; after
 * that a test triggers events by id, steps the client's time and reads back the sources below the
 * canvas or the levels of the mixer. Settings and ads reach the service through the subjects in
 * Switches.
 */
#include "foundation/audio/mixer_audio_service.h"

#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "foundation/audio/i_video_player.h"
#include "support/log_book.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

TEST(AudioEventIds, AreHashedByTheirUnitsInUtf16) {
  EXPECT_EQ(HashAudioEventId(""), 371857150);
  EXPECT_EQ(HashAudioEventId("abc"), 1099313834);
  // The emoji is one code point and four bytes in UTF-8, but a surrogate pair in UTF-16, so a hash
  // over bytes or code points would work on other input than this one.
  EXPECT_EQ(HashAudioEventId("é€😀"), 2053399070);
}

struct Switches final : IAudioSettingsService, IVideoPlayer {
  Subject<bool>& MusicEnabled() override { return music; }
  Subject<bool>& SfxEnabled() override { return sfx; }
  Observable<bool> AdPlaying() const override { return ad; }

  // Plain subjects replay nothing, so the authored levels stand until a test sends a switch, while
  // ad tells false on subscription.
  Subject<bool> music, sfx;
  BehaviourSubject<bool> ad{false};
};

class AudioServiceTest : public StageTest {
 protected:
  AudioServiceTest() {
    install_ = [this](Installation& game) {
      game.Components<MixerAudioService>();
      game.Instance(&log_).As<IGameLogger>();
      game.Instance(&switches_).As<IAudioSettingsService, IVideoPlayer>();
    };
    for (const auto name : {"a", "b"}) Write(Format("{0}.xml", name), "<Sound><tone length='3'/></Sound>");
    // An omitted volume counts as 100 per cent and an omitted type as an effect. The actions of
    // hush name no clips, which fades out music and ambience; nothing has no actions at all and is
    // logged when triggered.
    Write("events.xml", R"(<AudioEventMapping>
      <event id="plain"><action clips="a"/></event>
      <event id="loop"><action clips="a" looping="true" volume="0.8"/></event>
      <event id="late"><action clips="b" delay="2" volume="0.6"/></event>
      <event id="lateLoop"><action clips="a" delay="0.5" looping="true"/></event>
      <event id="varied"><action clips="a, b" modulatePitch="true"/></event>
      <event id="stop"><action type="StopSfx" clips="a"/></event>
      <event id="musicA"><action type="PlayMusic" clips="a" looping="true"/></event>
      <event id="musicB"><action type="PlayMusic" clips="b" looping="true" volume="0.5"/></event>
      <event id="wind"><action type="PlayAmbience" clips="b" looping="true"/></event>
      <event id="hush"><action/><action type="PlayMusic"/><action type="PlayAmbience"/></event>
      <event id="nothing"/>
    </AudioEventMapping>)");
    Show("<MixerAudioService audioEventMapping='events' musicLevel='-3' ambienceLevel='-6'/>");
  }

  void Trigger(std::string_view event, int times = 1) {
    for (int i = 0; i < times; ++i) The<IAudioService>("canvas").TriggerEvent(event);
  }

  std::vector<AudioSource*> Sources() { return Object("canvas").FindAllBelow<AudioSource>(); }

  // The clips that play on sources of their own, with their volumes in per cent.
  std::vector<std::string> PlayingAfter(Duration span) {
    Client().StepFor(span);
    std::vector<std::string> playing;
    for (const AudioSource* const source : Sources()) {
      if (!source->IsPlaying() || !source->GetClip()) continue;
      playing.push_back(Format("{0} {1}", source->GetClip()->name, std::lround(source->Volume() * 100)));
    }
    return playing;
  }

  std::vector<float> Levels() {
    const AudioMixer& mixer = Get<AudioMixer>();
    return {mixer.Level("MusicVolume"), mixer.Level("AmbienceVolume"), mixer.Level("SfxVolume")};
  }

  LogBook log_;
  Switches switches_;
};

TEST_F(AudioServiceTest, MusicCrossFadesAndFadesOutWithTheAmbience) {
  Trigger("musicA");
  EXPECT_THAT(PlayingAfter(800ms), ElementsAre("a 80"));
  Trigger("musicB");
  EXPECT_THAT(PlayingAfter(500ms), ElementsAre("a 40", "b 25"));
  EXPECT_THAT(PlayingAfter(10s), ElementsAre("b 50"));
  Trigger("musicA");
  Trigger("wind");
  // Wind is listed first, at 40 after 200 ms of a fade-in that takes half a second. Music a has
  // reached 20 of its one-second fade-in, and the old music b has dropped from 50 to 40.
  EXPECT_THAT(PlayingAfter(200ms), ElementsAre("b 40", "a 20", "b 40"));
  EXPECT_THAT(PlayingAfter(1s), ElementsAre("b 100", "a 100"));
  Trigger("hush");
  EXPECT_THAT(PlayingAfter(500ms), ElementsAre("b 50", "a 50"));
  EXPECT_THAT(PlayingAfter(500ms), IsEmpty());
}

TEST_F(AudioServiceTest, PlainEffectsOverlapWithoutLimitAndTheOthersShareTenSources) {
  Trigger("plain", 12);
  Trigger("loop", 11);
  // The eleventh loop gets no eleventh source, so ten loops sound beside twelve plain effects. The
  // clips last 3 s, so after 4 s the loops alone are left.
  EXPECT_THAT(Get<AudioMixer>().Playing(), SizeIs(12 + 10));
  Client().StepFor(4s);
  EXPECT_THAT(Get<AudioMixer>().Playing(), SizeIs(10));
}

TEST_F(AudioServiceTest, LoopsFadeInAndAreStoppedByTheirClipWhileADelayedEffectJustStarts) {
  Trigger("loop", 2);
  Trigger("late");
  // The loops have reached 40 per cent of their 0.8. The delayed effect is listed at its full 60
  // although its delay of 2 s still runs; with its length of 3 s it ends 5 s after the trigger.
  EXPECT_THAT(PlayingAfter(200ms), ElementsAre("a 32", "a 32", "b 60"));
  Client().StepFor(800ms);
  Trigger("stop");
  EXPECT_THAT(PlayingAfter(500ms), ElementsAre("a 40", "a 40", "b 60"));
  EXPECT_THAT(PlayingAfter(3400ms), ElementsAre("b 60"));
  EXPECT_THAT(PlayingAfter(200ms), IsEmpty());
}

TEST_F(AudioServiceTest, WhatStillWaitsForItsDelayIsStoppedAtOnce) {
  Trigger("lateLoop");
  Client().StepFor(300ms);
  Trigger("stop");
  EXPECT_THAT(Get<AudioMixer>().Playing(), IsEmpty());

  Trigger("lateLoop");
  Client().StepFor(600ms);
  Trigger("stop");
  // The loop had sounded for 100 ms when it was stopped. Being at 50 halfway through the fade-out,
  // it must have started at full volume, without a fade-in.
  EXPECT_THAT(PlayingAfter(500ms), ElementsAre("a 50"));
  EXPECT_THAT(PlayingAfter(600ms), IsEmpty());
}

TEST_F(AudioServiceTest, AReusedSourceForgetsTheFadeOfTheSoundBefore) {
  Trigger("loop", 10);
  Client().StepFor(1s);
  Trigger("stop");
  // All ten shared sources are fading out, so this effect has to take one of them. A fade that ran
  // on would silence it before its delay is over.
  Trigger("late");
  EXPECT_THAT(PlayingAfter(2s), ElementsAre("b 60"));
}

TEST_F(AudioServiceTest, ClipAndPitchAreLeftToChanceWhereTheEventSaysSo) {
  Trigger("varied", 10);
  EXPECT_THAT(PlayingAfter(0s), testing::AllOf(Contains("a 100"), Contains("b 100")));
  std::set<float> pitches;
  for (const AudioSource* const source : Sources()) pitches.insert(source->Pitch());
  // Ten varied pitches and the 1 of the sources left unused make eleven.
  EXPECT_THAT(pitches, testing::AllOf(SizeIs(11), Each(testing::FloatNear(1, 0.1f))));
  Trigger("loop", 10);
  for (const AudioSource* const source : Sources()) EXPECT_EQ(source->Pitch(), 1);
}

TEST_F(AudioServiceTest, TheSwitchesAndAdsMuteAndBringBackTheAuthoredLevels) {
  EXPECT_THAT(Levels(), ElementsAre(-3, -6, 0));
  switches_.music.OnNext(true);
  switches_.ad.OnNext(true);
  EXPECT_THAT(Levels(), ElementsAre(-1000, -6, 0));
  switches_.ad.OnNext(false);
  switches_.sfx.OnNext(false);
  EXPECT_THAT(Levels(), ElementsAre(-3, -1000, -1000));
  switches_.music.OnNext(false);
  // The end of an ad must not bring back music that was switched off in the meantime.
  switches_.ad.OnNext(true);
  switches_.ad.OnNext(false);
  switches_.sfx.OnNext(true);
  EXPECT_THAT(Levels(), ElementsAre(-1000, -6, 0));
}

TEST_F(AudioServiceTest, AnUnknownOrEmptyEventIsLogged) {
  Trigger("abc");
  Trigger("nothing");
  EXPECT_THAT(log_.Take(), ElementsAre("MixerAudioService.TriggerEvent - Event not found 1099313834.",
                                       testing::HasSubstr("No actions set for audioEvent.name 'nothing'. No audio")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
