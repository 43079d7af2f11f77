/*
 * Tests small helpers that are independent of each other: streams, dates, a bounded buffer,
 * look-ups and the switching of scene objects. Most are plain tests on values; the last one needs
 * a stage with a loaded scene.
 */
#include <map>
#include <unordered_set>

#include "engine/net/http.h"
#include "engine/reactive/sources.h"
#include "foundation/helpers/collections.h"
#include "foundation/helpers/date_utility.h"
#include "foundation/helpers/object_helpers.h"
#include "foundation/helpers/sliding_buffer.h"
#include "foundation/helpers/stream_helpers.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(StreamHelpers, WhatAReliableStreamSaidUnheardGoesUnpackedToItsFirstObserverOnly) {
  Subject<std::optional<bool>> source;
  Subscriptions owner;
  const Observable<bool> flags = source | UnpackNullable() | Reliable() | Connect(owner);
  // Nobody listens yet. The empty values are dropped, and true and false are kept for the first
  // observer; the second gets what comes after it has subscribed.
  for (const std::optional<bool> value : {std::optional<bool>(), {true}, {}, {false}}) source.OnNext(value);
  const Recording first(flags), second(flags);
  source.OnNext(true);
  owner.Dispose();
  // Disposing the owner cuts the connection to the source, so neither observer hears this.
  source.OnNext(false);
  EXPECT_THAT(first.values, ElementsAre(true, false, true));
  EXPECT_THAT(second.values, ElementsAre(true));
}

TEST(StreamHelpers, WhicheverComesFirstOfResultAndCancellationCounts) {
  std::stop_source stop;
  LastValueSubject<int> early, late;
  const Recording finished(early | WithCancellation(stop.get_token()));
  const Recording abandoned(late | WithCancellation(stop.get_token()));
  early.Yield(1);
  // Both streams share the token. The early one has already delivered its 1 and completed, so the
  // stop ends the late one alone, and its 2 comes too late.
  stop.request_stop();
  late.Yield(2);
  EXPECT_THAT(finished.values, ElementsAre(1));
  EXPECT_TRUE(finished.is_completed);
  EXPECT_THAT(abandoned.values, ElementsAre());
  ASSERT_TRUE(abandoned.error);
  EXPECT_THROW(std::rethrow_exception(abandoned.error), CancellationError);
}

TEST(DateUtility, CutsTowardsZeroAndStopsAtTheEndsOfItsRange) {
  // The second instant lies 1.9 s before the epoch and gives -1, where rounding down would give
  // -2. The last one is beyond the largest 32-bit number and is held there.
  const std::pair<const char*, int> cases[] = {{"1970-01-01T00:00:01.9Z", 1},
                                               {"1969-12-31T23:59:58.1Z", -1},
                                               {"2026-01-01T01:00:00+01:00", 1767225600},
                                               {"2100-01-01T00:00:00Z", 2147483647}};
  for (const auto& [text, seconds] : cases) EXPECT_EQ(DateUtility::ToEpochTime(Instant::Parse(text)), seconds) << text;
  EXPECT_EQ(DateUtility::FromEpochTime(60).ToUtcText(), "1970-01-01T00:01:00Z");
}

TEST(SlidingBuffer, KeepsTheNewestUntilItIsDrained) {
  // A negative capacity keeps nothing, like 0. With room for 3 of the 4 items, the oldest is
  // pushed out.
  const std::pair<int, std::vector<int>> cases[] = {{-1, {}}, {0, {}}, {3, {2, 3, 4}}, {9, {1, 2, 3, 4}}};
  for (const auto& [capacity, kept] : cases) {
    SlidingBuffer<int> buffer(capacity);
    for (const int item : {1, 2, 3, 4}) buffer.Add(item);
    EXPECT_EQ(std::vector(buffer.begin(), buffer.end()), kept);
    EXPECT_EQ(buffer.Drain(), kept);
    EXPECT_EQ(buffer.Count(), 0);
  }
}

TEST(Collections, AStoredValueCountsEvenIfEmptyAndEqualObjectsAreNotTheSame) {
  const std::map<int, std::string> names = {{1, ""}};
  EXPECT_EQ(GetValueOrDefault(names, 1, "none"), "");
  EXPECT_EQ(GetValueOrDefault(names, 2, "none"), "none");
  EXPECT_EQ(GetValueOrDefault(HttpHeaders{{"ETag", "7"}}, "etag", "none"), "7");

  const std::string one = "a", twin = "a";
  using Same = ReferenceComparer<std::string>;
  // The texts are equal but are two objects, and one is entered twice, so the set holds 2.
  EXPECT_EQ((std::unordered_set<std::reference_wrapper<const std::string>, Same, Same>{one, twin, one}.size()), 2);
}

using ObjectHelpersTest = StageTest;

TEST_F(ObjectHelpersTest, SwitchingGoesByWhatIsSeenAndSparesWhatIsGone) {
  Scene& scene = Load("<object name='parent' active='false'><object name='child'><Probe/></object></object>");
  const Ref<SceneObject> child = Object("child");
  const Ref<Component> probe = The<Probe>("child");
  // The child is already unseen because its parent is off, so this call changes nothing and the
  // child's own flag stays true. Through the component, the flag is switched off all the same.
  SetActive(child, false);
  EXPECT_TRUE(child->IsActive());
  SetActive(probe, false);
  EXPECT_FALSE(child->IsActive());
  SetActive(child, true);
  EXPECT_TRUE(child->IsActive());

  // Taken before the object is destroyed, because the container is asked for once more afterwards
  // and then falls back to the services of the engine.
  SceneObject& object = *child;
  EXPECT_EQ(&GetContainer(object), &scene.GetContainer());
  object.Destroy();
  SetActive(child, true);
  SetActive(probe, true);
  EXPECT_EQ(&GetContainer(object), &Client().GetEngine().Services());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
