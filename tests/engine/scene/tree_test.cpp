/*
 * Exercises the tree of scene objects: searching it, copying parts of it, adding components and
 * working out rectangles. Each test loads a small piece of XML as the scene Test, reaches into it
 * by name or path, changes it and compares the outcome with fixed expectations. Bell serves as a
 * component with several kinds of reference that a copy has to redirect, and Needy as one whose
 * need cannot be met.
 */
#include "engine/content/assets.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class IBell {
 public:
  virtual ~IBell() = default;
};

class Bell final : public Probe, public IBell {
 public:
  static void Describe(Fields<Bell>& fields) {
    fields("inner", &Bell::inner)("outer", &Bell::outer)("others", &Bell::others)("onRing", &Bell::on_ring);
    fields("loudness", &Bell::loudness);
  }

  Ref<SceneObject> inner, outer;
  std::vector<Ref<IBell>> others;
  WiredCalls on_ring;
  int loudness = 0;
};

struct Unbound {};
struct Needy final : Probe {
  Need<Unbound> unbound{this};
};

class TreeTest : public StageTest {
 protected:
  TreeTest() {
    install_ = [](Installation& game) { game.Components<Bell, Needy>(); };
  }
};

TEST_F(TreeTest, FindsByTypeInterfaceNameAndTag) {
  Load(R"(<object name="top"><Bell/>
            <object name="first"><object name="hidden" active="false" tag="T"><Bell/></object>
                                 <object name="twin"><Bell enabled="false"/></object></object>
            <object name="twin" tag="T"><Probe/></object></object>)");
  SceneObject& first = Object("first");
  // hidden comes first but is inactive, so it is passed over unless asked for; a disabled
  // component on an active object still counts.
  EXPECT_EQ(first.FindBelow<IBell>(), &The<Bell>("first/twin"));
  EXPECT_EQ(first.FindBelow<IBell>(Hidden::Include), &The<Bell>("hidden"));
  // The search upwards begins with the object itself: first has no Bell and goes on to top,
  // whereas hidden finds its own.
  EXPECT_EQ(first.FindAbove<IBell>(), &The<Bell>("top"));
  EXPECT_EQ(Object("hidden").FindAbove<Probe>(), &The<Bell>("hidden"));
  EXPECT_EQ(first.GetComponent<Probe>(), nullptr);
  EXPECT_THAT(Get<Stage>().FindAll<IBell>(), ElementsAre(&The<Bell>("top"), &The<Bell>("first/twin")));
  // Two objects are called twin. The bare name gives the one nearer to the root, although
  // first/twin stands earlier in the XML.
  EXPECT_EQ(Object("twin").Path(), "Test/top/twin");
  EXPECT_EQ(Get<Stage>().FindByTag("T"), &Object("twin"));

  // An index past the end is cut to the last place, here 1 of two children.
  first.SetSiblingIndex(99);
  EXPECT_THAT(Object("top").Children(), ElementsAre(&Object("twin"), &first));
  EXPECT_EQ(first.SiblingIndex(), 1u);
}

TEST_F(TreeTest, InACopyInnerReferencesPointIntoItAndOuterOnesStay) {
  // The longer delimiter is needed since the text holds a bracket followed by a quote, after
  // Note(ring, which would end a plain raw string.
  Load(R"x(<object name="list" position="100 0"><Bell/>
            <object name="row" active="false" size="300 80">
              <Bell outer="list" others="inner, list" onRing="inner.Note(ring)" loudness="3"/>
              <object name="inner" anchor="fill" margins="10"><Bell/></object></object></object>)x");
  // Set in code after loading, so the copy must take the live 7 and not the 3 of the XML.
  The<Bell>("row").loudness = 7;
  diary_.Take();
  // The row sleeps, but its copy is made active, hence the awake notes. list stands at x = 100, so
  // the world x of 5 becomes 5 - 100 = -95 locally.
  SceneObject& copy = Object("list").AddCopy(Object("row"), {.active = true, .world_position = Vec3(5, 6, 0)});
  EXPECT_EQ(diary_.Take(), "awake row, awake inner, enable row, enable inner");

  SceneObject& inner = *copy.Find("inner");
  // Renamed so that the wired call shows by its note which inner it reaches.
  inner.SetName("copied");
  const Bell& bell = *copy.GetComponent<Bell>();
  EXPECT_EQ(bell.inner.Get(), &inner);
  EXPECT_EQ(bell.outer.Get(), &Object("list"));
  EXPECT_THAT(bell.others, ElementsAre(Ref<IBell>(inner.GetComponent<Bell>()), Ref<IBell>(The<Bell>("list"))));
  EXPECT_EQ(bell.loudness, 7);
  bell.on_ring();
  EXPECT_EQ(diary_.Take(), "ring copied");
  EXPECT_EQ(inner.GetRect().size, (Vec2{280, 60}));
  EXPECT_EQ(copy.LocalPosition(), Vec3(-95, 6, 0));

  // The row is no longer inside what is copied.
  The<Bell>("inner").outer = Object("row");
  EXPECT_EQ(Object("list").AddCopy(Object("inner")).GetComponent<Bell>()->outer.Get(), &Object("row"));
}

TEST_F(TreeTest, AnAddedComponentBringsItsCompanionsAndMayBeSwitchedOff) {
  Load(R"(<object name="a"/>)");
  SceneObject& object = Object("a");
  Localise& localise = object.AddComponent<Localise>(false);
  EXPECT_TRUE(object.GetComponent<Text>()->IsActiveAndEnabled());
  EXPECT_FALSE(localise.IsActiveAndEnabled());
  EXPECT_EQ(&object.AddComponent<Localise>(), &localise);
  EXPECT_EQ(MessageOf<std::exception>([&] { object.AddComponent<Image>(); }),
            "An object cannot have both Text and Image.");

  EXPECT_EQ(MessageOf<std::exception>([&] { object.AddComponent<Needy>(); }),
            "scenes/Test.xml: Test/a: Needy needs Unbound, which is not bound.");
  EXPECT_FALSE(object.GetComponent<Needy>());
  // The message names the file that Needy came from: the scene for an added component, the
  // template for a copy.
  Write("items/Needy.xml", "<object name='row'><Needy/></object>");
  EXPECT_EQ(MessageOf<std::exception>([&] { object.AddCopy(*Get<Assets>().Get<Template>("items/Needy")); }),
            "items/Needy.xml: Test/a/row: Needy needs Unbound, which is not bound.");
  object.AddComponent<Probe>();
  EXPECT_EQ(diary_.Take(), "awake a, enable a");
}

TEST_F(TreeTest, RectanglesFollowTheirAnchors) {
  struct Case {
    const char* attributes;
    Vec2 lower_left, upper_right;
  };
  // In a parent from (0, 0) to (400, 200).
  const Case cases[] = {
      {"size='100 50'", {150, 75}, {250, 125}},
      {"size='100 50' anchor='top right' position='-10 -20'", {290, 130}, {390, 180}},
      {"anchor='fill' margins='1 2 3 4'", {1, 4}, {397, 198}},
      {"anchor='bottom wide' height='30' y='5' margins='20'", {20, 5}, {380, 35}},
      {"anchors='0.5 0 1 0.5' pivot='0 0' size='-10 0'", {200, 0}, {390, 100}},
      {"size='100 50' pivot='0 0' scale='-1 2'", {200, 100}, {100, 200}},
      {"size='100 50' pivot='0 0' rotation='90'", {200, 100}, {150, 200}},
  };
  for (const auto& [attributes, lower_left, upper_right] : cases) {
    const Scene& scene = Load(Format("<object size='400 200' pivot='0 0'><object name='x' {0}/></object>", attributes));
    // Corner 0 is the lower left and 2 the upper right before scale and rotation apply. With scale
    // -1 2 about the pivot at (200, 100), the upper right (100, 50) lands at (200 - 100, 100 +
    // 100).
    const auto corners = scene.Top().Find("x")->WorldCorners();
    EXPECT_THAT(corners[0].Flat(), IsNear(lower_left)) << attributes;
    EXPECT_THAT(corners[2].Flat(), IsNear(upper_right)) << attributes;
  }
}

TEST_F(TreeTest, RectanglesCanBeSetInEveryWayAndFollowTheirParent) {
  Load(R"(<object name="parent" size="400 200" pivot="0 0"><object name="x" anchor="fill"/></object>)");
  SceneObject& x = Object("x");
  // With stretched anchors the size is kept as a difference to the parent: 100 - 400 = -300. When
  // the parent grows to 500, the width becomes 200.
  x.SetSize({100, 50});
  Object("parent").SetSize({500, 200});
  EXPECT_EQ(x.GetRect(), (Rect{{-100, -25}, {200, 50}}));
  EXPECT_EQ(x.GetPlacement().OffsetMin(), (Vec2{150, 75}));

  Placement placement = x.GetPlacement();
  // Distances count inwards from the named edge: the top is at 200 - 10 = 190 and the bottom at
  // 190 - 30 = 160.
  placement.SetInsetAndSize(Edge::Top, 10, 30);
  placement.SetInsetAndSize(Edge::Left, 20, 60);
  x.SetPlacement(placement);
  EXPECT_EQ(x.WorldCorners()[0], Vec3(20, 160, 0));
  EXPECT_EQ(x.WorldToLocal({80, 190, 0}), Vec3(30, 15, 0));
}

TEST_F(TreeTest, ANewParentKeepsTheLocalOrTheWorldPlacement) {
  Load(
      R"(<object name="old" size="200 200" x="50">
            <object name="x" anchor="fill" margins="10 20" rotation="10"/></object>
          <object name="new" size="600 100" position="-30 70" rotation="45" scale="2"/>)");
  SceneObject& x = Object("x");
  const auto corners = x.WorldCorners();
  const Placement placement = x.GetPlacement();
  x.SetParent(Object("new"));
  EXPECT_EQ(x.GetPlacement(), placement);
  EXPECT_EQ(x.GetRect().size, (Vec2{580, 60}));

  // Going back to old with the local placement kept restores the first world corners, which the
  // next move then has to preserve.
  x.SetParent(Object("old"));
  x.SetParent(Object("new"), Keep::WorldPlacement);
  for (std::size_t i = 0; i < 4; ++i) EXPECT_THAT(x.WorldCorners()[i], IsNear(corners[i]));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
