/*
 * Loads scenes, widgets, templates and tables from XML written by the tests, and checks the
 * objects that result or the exact wording of mistakes and warnings. The types at the top describe
 * their fields by name, and the loader fills them from attributes and child elements of those
 * names. References left unset are looked up by the name of the field, which is why several tests
 * turn on which object lies nearest. The fixture supplies a shared template and table and gathers
 * warnings.
 */
#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/geometry/curve.h"
#include "engine/scene/data_asset.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// The names given in Describe are what files write, and what a misspelt value is compared with.
enum class Mood { Calm, Angry };
void Describe(EnumNames<Mood>& names) {
  names(Mood::Calm, "Calm")(Mood::Angry, "Angry");
}

// Elements of the same name add up: each <icon> becomes an entry under its key, and each <tip> one
// more string.
struct Icons final : DataAsset<Icons> {
  OrderedMap<std::string, Shared<const Sprite>> icons;
  std::vector<std::string> tips;

  static void Describe(Fields<Icons>& fields) { fields("icon", &Icons::icons)("tip", &Icons::tips); }
};

// A plain struct can be a field's type as well; one <slot> element fills one of these, and what it
// leaves out keeps its default.
struct Slot {
  Mood mood = Mood::Calm;
  Ref<Text> caption;

  static void Describe(Fields<Slot>& fields) { fields("mood", &Slot::mood)("caption", &Slot::caption); }
};

// Holds one field for each kind of value under test. The names in files differ from those of the
// members in places: "slot" fills slots, and "nameText" fills name_text.
struct Everything final : Component {
  static void Describe(Fields<Everything>& fields) {
    using E = Everything;
    fields("count", &E::count)("share", &E::share)("text", &E::text)("flag", &E::flag)("mood", &E::mood);
    fields("colour", &E::colour)("point", &E::point)("points", &E::points)("curve", &E::curve)("fade", &E::fade);
    fields("row", &E::row)("icons", &E::icons)("slot", &E::slots)("order", &E::order);
    fields("nameText", &E::name_text)("gameText", &E::game_text)("anyone", &E::anyone);
  }

  std::optional<int> count;
  float share = 0;
  std::string text;
  bool flag = false;
  Mood mood = Mood::Calm;
  Colour colour;
  Vec3 point;
  std::vector<Vec2> points;
  Curve curve;
  Gradient fade;
  Shared<const Template> row;
  Shared<const Icons> icons;
  std::vector<Slot> slots;
  std::vector<Ref<SceneObject>> order;
  Ref<Text> name_text, game_text;
  Ref<Component> anyone;
};

// No file here mentions this component. It joins an object when a reference asks for it, provided
// that the object can have the Text it needs.
struct Echo final : Component {
  using AddedByReferences = void;
  static void Declare(ComponentRules& rules) { rules.Needs<Text>(); }
};

struct Caller final : Component {
  static void Describe(Fields<Caller>& fields) { fields("near", &Caller::near)("far", &Caller::far); }

  Ref<Echo> near, far;
};

class FilesTest : public StageTest {
 protected:
  // The keys stand in the order z, a, so that sorting would show. One sprite is given as an
  // attribute and the other as the text of its element, since both forms are allowed.
  FilesTest() {
    install_ = [](Installation& game) { game.Components<Caller, Everything>(); };
    Write("items/Row.xml", R"(<object size="300 80"><Probe/></object>)");
    Write("tables/icons.xml", R"(<Icons><icon key="z" value="art/emblem"/><icon key="a">art/backdrop</icon>
                                        <tip>One, two</tip><tip value="$$3"/></Icons>)");
  }

  std::vector<std::string> warnings_;
  // Listens for as long as the fixture lives, so warnings from loading arrive in the order they
  // were logged.
  const Subscription listening_ = Log::Listen([this](const LogMessage& message) {
    if (message.level == LogLevel::Warning) warnings_.push_back(message.text);
  });
};

TEST_F(FilesTest, SetEveryKindOfFieldAndCopiesKeepThem) {
  Load(R"(<object name="view">
            <Everything count="-4" share="0.5" text="a &amp; b" flag="true" mood="Angry" colour="$night" point="1 2 3"
                        points="1 2, 3 4" curve="0: 0; 2: 8" fade="0: #000000; 1: #FF0000" row="items/Row"
                        icons="tables/icons" order="beside, ., deep/nameText" anyone="nameText:Probe">
              <slot caption="deep/nameText"/><slot mood="Angry"/>
            </Everything>
            <object name="deep"><label name="nameText" text="deep"/></object>
            <label name="nameText" text="near"><Probe/></label>
          </object>
          <object name="beside"/>)");
  // The same checks run on the loaded object and on a copy of it placed under "beside", so a field
  // lost in copying fails in the second turn.
  for (const SceneObject* const view : {&Object("view"), &Object("beside").AddCopy(Object("view"))}) {
    const Everything& all = *view->GetComponent<Everything>();
    EXPECT_EQ(std::tie(all.count, all.share, all.text, all.flag, all.mood),
              std::tuple(-4, 0.5f, "a & b", true, Mood::Angry));
    EXPECT_EQ(all.colour, Numbers::Parse("#0B0E1C").As<Colour>());
    EXPECT_EQ(all.point, Vec3(1, 2, 3));
    EXPECT_THAT(all.points, ElementsAre(Vec2{1, 2}, Vec2{3, 4}));
    // Halfway between the keys 0: 0 and 2: 8 the curve gives 4; likewise the fade is half red
    // midway from black to red.
    EXPECT_EQ(all.curve.At(1), 4);
    EXPECT_EQ(all.fade.At(0.5f).red, 0.5f);
    EXPECT_EQ(all.row->Root().GetRect().size, (Vec2{300, 80}));
    EXPECT_EQ(all.icons, Get<Assets>().Get<Icons>("tables/icons"));
    ASSERT_EQ(all.slots.size(), 2u);
    EXPECT_EQ(&all.slots[0].caption->Object(), view->Find("deep/nameText"));
    EXPECT_EQ(all.slots[1].mood, Mood::Angry);
    // References inside the copied tree follow the copy: "." is the view itself, and deep/nameText
    // is its own descendant. "beside" lies outside the tree and stays the same object for both.
    EXPECT_THAT(all.order, ElementsAre(Ref(Object("beside")), Ref(const_cast<SceneObject*>(view)),
                                       Ref(view->Find("deep/nameText"))));
    // No attribute sets this field, so its name finds the object. Two are called nameText, and the
    // direct child wins over the one inside "deep".
    EXPECT_EQ(all.name_text->GetText(), "near");
    // No object is called gameText, and an unset reference without a match stays empty.
    EXPECT_FALSE(all.game_text);
    // The field accepts any component, so the part after the colon in "nameText:Probe" says which
    // one is meant.
    EXPECT_TRUE(all.anyone->As<Probe>());
  }
}

TEST_F(FilesTest, AReferenceBringsTheComponentThatComesWithIt) {
  // "far" is set by an attribute, while "near" is found through the name of the field; both ways
  // bring the Echo along.
  Load(R"(<object name="caller"><Caller far="label"/><label name="near"/></object><label name="label"/>)");
  const Caller& caller = The<Caller>("caller");
  EXPECT_EQ(caller.near.Get(), Object("near").GetComponent<Echo>());
  EXPECT_EQ(caller.far.Get(), Object("label").GetComponent<Echo>());
  EXPECT_TRUE(caller.near && caller.far);
  // Echo needs a Text, which an object with an Image cannot have, so the reference fails instead
  // of staying empty.
  EXPECT_EQ(MistakesOf("<object><Caller/><image name='near'/></object>"),
            "scenes/Test.xml:1: An object cannot have both Image and Text.");
}

TEST_F(FilesTest, TablesKeepTheOrderOfTheirFile) {
  const auto table = Get<Assets>().Get<Icons>("tables/icons");
  std::string entries;
  for (const auto& [key, sprite] : table->icons) entries += Format("{0}={1} ", key, sprite->name);
  EXPECT_EQ(entries, "z=art/emblem a=art/backdrop ");
  // The comma does not split the tip in two, and "$$" stands for a plain dollar sign where a
  // single one would name a value of the theme.
  EXPECT_THAT(table->tips, ElementsAre("One, two", "$3"));
}

TEST_F(FilesTest, WidgetsBuildOnEachOtherAndCanBeSetUpWhereTheyAreUsed) {
  // Both uses change a part of what they build on: the width of 500 leaves the button's own height
  // of 112, and the height of 20 leaves the row's width of 300. The nested <Button> sets up the
  // button that the widget already has.
  Show(R"x(<Probe/><quietButton name="ok" text="OK" width="500" onClick="Note(one); row.Note(two)">
             <Button interactable="false"/><Probe/><Probe/>
           </quietButton>
           <include file="items/Row" name="row" height="20"/>)x");
  EXPECT_EQ(Client().TextOf("ok"), "OK");
  EXPECT_EQ(Object("ok").GetRect().size, (Vec2{500, 112}));
  EXPECT_EQ(Object("row").GetRect().size, (Vec2{300, 20}));
  EXPECT_FALSE(Client().IsUsable("ok"));
  EXPECT_EQ(Object("ok").FindAllBelow<Probe>().size(), 2u);
  // Loading has filled the diary with the probes' first callbacks, which must not mix with the
  // click.
  diary_.Take();
  The<Button>("ok").Click();
  // A plain Note goes to the button's own object, and "row.Note" to the object of that name. Click
  // works although the button is not interactable.
  EXPECT_EQ(diary_.Take(), "one ok, two row");
}

TEST_F(FilesTest, AWidgetSaysWhereTheChildrenOfItsElementBelong) {
  // The attribute named "children" sends nested objects to "board" instead of the root. tallShelf
  // builds on shelf and inherits this, both for its own child and for children given where it is
  // used.
  Write("widgets/shelf.xml",
        "<object><attribute name='children' object='board'/><object name='frame'><object "
        "name='board'/></object></object>");
  Write("widgets/tallShelf.xml", "<shelf height='900'><object name='own'/></shelf>");
  Load("<tallShelf name='shelf'><Probe/><object name='book'/></tallShelf>");
  EXPECT_EQ(Object("book").Parent(), &Object("shelf/frame/board"));
  EXPECT_EQ(Object("own").Parent(), &Object("shelf/frame/board"));
  // Components are not redirected: the Probe sits on the root.
  EXPECT_TRUE(Object("shelf").GetComponent<Probe>());
}

TEST_F(FilesTest, AMistakeIsToldWithFileLineAndTheNearestName) {
  Write("widgets/broken.xml", "<object>\n\n<Imge/></object>");
  Write("widgets/circle.xml", "<object><circle/></object>");
  Write("widgets/pointless.xml", "<label><attribute name='a' sets='Text.txet'/></label>");
  Write("tables/wrong.xml", "<Icons>\n<icons/></Icons>");
  // Each pair holds what is put inside the view and the mistake expected from it. Mistakes in
  // another file carry that file's name and line after the scene's own, as with broken.xml, whose
  // wrong element stands on its third line.
  const std::pair<const char*, const char*> cases[] = {
      {"<Everythin/>", "Unknown component 'Everythin'. Did you mean 'Everything'?"},
      {"<lable/>", "Unknown widget 'lable'. Did you mean 'label'?"},
      {"<label colur='$gold'/>", "Unknown attribute 'colur'. Did you mean 'colour'?"},
      {"<label colour='$glod'/>", "colour: Unknown value of the theme 'glod'. Did you mean 'gold'?"},
      {"<label key='LOADING_CANCLE'/>", "Unknown key 'LOADING_CANCLE'. Did you mean 'LOADING_CANCEL'?"},
      {"<image sprite='art/emblen'/>", "sprite: Unknown asset 'art/emblen'. Did you mean 'art/emblem'?"},
      {"<image anchor='top lefft'/>", "Unknown anchor 'lefft'. Did you mean 'left'?"},
      {"<image size='4'/>", "size: Expected two numbers, not '4'."},
      {"<Everything count='few'/>", "count: Expected a whole number, not 'few'."},
      {"<Everything share='1 2'/>", "share: Expected one number, not '1 2'."},
      {"<Everything points='1 2, 3'/>", "points: Expected two numbers, not '3'."},
      {"<Everything><slot mood='Angy'/></Everything>", "mood: Unknown value 'Angy'. Did you mean 'Angry'?"},
      {"<Everything><points>1 2</points><points>3</points></Everything>", "points: Expected two numbers, not '3'."},
      {"<image><Text/></image>", "An object cannot have both Image and Text."},
      {"<Everything shar='1'/>", "Unknown field 'shar'. Did you mean 'share'?"},
      {"<Everything><slot mod='Calm'/></Everything>", "Unknown field 'mod'. Did you mean 'mood'?"},
      {"<Everything mood='Angy'/>", "mood: Unknown value 'Angy'. Did you mean 'Angry'?"},
      {"<Everything flag='yes'/>", "flag: Expected true or false, not 'yes'."},
      {"<Everything order='titel'/><object name='title'/>", "order: Unknown object 'titel'. Did you mean 'title'?"},
      {"<Everything/><image name='nameText'/>", "'nameText' has no Text."},
      {"<Probe/><button onClick='Not(x)'/>", "onClick: Unknown operation 'Not'. Did you mean 'Note'?"},
      {"<Everything icons='tables/wrong'/>", "icons: tables/wrong.xml:2: Unknown field 'icons'. Did you mean 'icon'?"},
      {"<Everything icons='items/Row'/>", "icons: items/Row.xml:1: Expected <Icons>, not <object>."},
      {"<broken/>", "widgets/broken.xml:3: Unknown component 'Imge'. Did you mean 'Image'?"},
      {"<circle/>", "widgets/circle.xml:1: 'widgets/circle' is made from itself."},
      {"<pointless/>", "widgets/pointless.xml:1: Unknown field 'txet'. Did you mean 'text'?"},
      {"<label>Hello</label>", "Text cannot stand here."},
      {"<label></image>", "Start-end tags mismatch."},
  };
  for (const auto& [objects, mistake] : cases) {
    EXPECT_EQ(MistakesOf(Format("\n<object\nname='view'>{0}</object>", objects)),
              Format("scenes/Test.xml:3: {0}", mistake));
  }
  // Some of these scenes contain a Probe, yet none wrote anything: a scene with a mistake runs no
  // callbacks.
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(FilesTest, OneTryTellsAllMistakes) {
  EXPECT_EQ(MistakesOf("<xyz>\n<image\n  x='a'/></xyz>"),
            "scenes/Test.xml:1: Unknown widget 'xyz'.\nscenes/Test.xml:3: x: Expected one to four numbers, not 'a'.");
}

TEST_F(FilesTest, AFileHasOneRootElement) {
  Write("widgets/two.xml", "<object/>\n<image/>");
  Write("tables/two.xml", "<Icons/>\n\n<Icons/>");
  const std::pair<const char*, const char*> cases[] = {
      {"</scene>\n<scene>", "scenes/Test.xml:2: A file has one root element, and <scene> is another."},
      {"<two/>", "scenes/Test.xml:1: widgets/two.xml:2: A file has one root element, and <image> is another."},
      {"<object><Everything icons='tables/two'/></object>",
       "scenes/Test.xml:1: icons: tables/two.xml:3: A file has one root element, and <Icons> is another."},
  };
  for (const auto& [objects, mistake] : cases) EXPECT_EQ(MistakesOf(objects), mistake);
}

TEST_F(FilesTest, AReferenceMayStayEmptyButANearNameIsPointedOut) {
  // In the first object gameTxt is an image, which could not fill a Text field, so it is not
  // mentioned. In the second it is a label, and the warning names that line.
  Load(R"(<object><Everything/><label name="nameText"/><image name="gameTxt"/></object>
          <object><Everything/><label name="nameText"/><label name="gameTxt"/></object>)");
  EXPECT_THAT(warnings_, ElementsAre("scenes/Test.xml:2: Everything looks for 'gameText', and finds only 'gameTxt'."));
}

TEST_F(FilesTest, ANameInDoubtIsPointedOutUnlessOneObjectIsNearer) {
  // Three names occur twice here without doubt: a "title" below a "list" exists on the left only,
  // and the outer "deep" is nearer than the inner one. The nameText labels and the last two titles
  // are equally near, so those are pointed out.
  Load(R"(<object name="view">
            <Everything
              order="list/title, deep"/>
            <object name="left"><label name="nameText"/><object name="list"><image name="title"/></object></object>
            <object name="right"><label name="nameText"/><object><object name="list"/></object></object>
            <object name="deep"><object><object name="deep"/></object></object>
          </object>
          <object name="other"><object name="title"/><object name="title"/><Everything order="title"/></object>)");
  EXPECT_THAT(warnings_, ElementsAre("scenes/Test.xml:2: Two objects are called 'nameText' and lie equally near: "
                                     "Test/view/left/nameText, which is taken, and Test/view/right/nameText.",
                                     "scenes/Test.xml:8: Two objects are called 'title' and lie equally near: "
                                     "Test/other/title, which is taken, and Test/other/title."));
  // Of two equally near objects, the first in the file is taken.
  EXPECT_EQ(The<Everything>("view").name_text.Get(), The<Text>("left/nameText").As<Text>());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
