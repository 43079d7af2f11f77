/*
 * Measures a frame of scrolling through ten thousand messages in a pooled list against a frame of
 * a scroll view that holds just sixteen rows. Both sides share one row layout: its text is pasted
 * into the scene for the short list, and written to a template file for the pool that serves the
 * long one. The template is written first, then the pool is constructed from it, and last the
 * screen is given its messages.
 */
#include <cmath>
#include <string>

#include "engine/controls/scroll_view.h"
#include "engine/scene/installation.h"
#include "engine/scene/links.h"
#include "engine/storage/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "support/bench_stage.h"
#include "ui/lists/layout_group_pooler.h"
#include "ui/lists/pooled_list.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int row_count = 10'000, visible_count = 16;
// What a flick moves in a frame.
constexpr float speed = 60;

constexpr std::string_view row = R"(
  <column><MessageRow/><VerticalLayoutGroup padding="28 18 28 22" spacing="4" controlHeight="true"/>
    <Image sprite="art/shapes/plate" kind="Sliced" colour="$dusk"/>
    <label font="fonts/bold" size="$caption" colour="$mist" align="Left" text="Bartholomew"/>
    <label name="text" align="Left"/>
  </column>)";

class MessageRow final : public ViewModelOf<std::string> {
 public:
  class Pool final : public CustomComponentMemoryPool<MessageRow> {};

  // The key is the name of the label in `row`, so the two have to change together.
  static void Describe(Fields<MessageRow>& fields) { fields("text", &MessageRow::text_); }

 private:
  void OnModelChanged() override { text_->SetText(*Model()); }

  Ref<Text> text_;
};

class MessagesScreen final : public Component {
 public:
  static void Describe(Fields<MessagesScreen>& fields) { fields("list", &MessagesScreen::list_); }

  void Show(std::vector<Shared<std::string>> messages) { messages_.Show(*list_, std::move(messages)); }

 private:
  Ref<LayoutGroupPooler> list_;
  PooledList<MessageRow::Pool> messages_{this};
};

// Of one to six lines.
Shared<std::string> Message(int index) {
  std::string text = Format("{0}.", index);
  // The remainder is taken before the sum, so message 0 gets one sentence, message 5 gets 1 + 35 %
  // 6 = 6, and message 6 starts again with one.
  for (int i = 0; i < 1 + index * 7 % 6; ++i) text += " The bridge is lost, so fall back to the tower.";
  return std::make_shared<std::string>(text);
}

GameDefinition Game() {
  return {.title = "Bench", .install = [](Installation& game) {
            game.Components<LayoutGroupPooler, MessageRow, MessagesScreen>();
            game.Single<MessageRow::Pool>();
          }};
}

std::string Objects() {
  std::string rows;
  for (int i = 0; i < visible_count; ++i) rows += row;
  return Format(R"(
    <object name="long" anchor="fill"><Canvas/><MessagesScreen/><list name="list" anchor="fill"/></object>
    <object name="short" anchor="fill"><Canvas/>
      <scrollView anchor="fill" content="rows"><column name="rows" anchors="0 1 1 1" pivot="0.5 1" width="0">{0}</column>
      </scrollView></object>)",
                rows);
}

// A frame of a fling through thousands of messages of different heights, against one that moves and draws as many as
// can be seen.
void FlingLongList(benchmark::State& state) {
  BenchStage stage(Objects(), Game());
  // Lies beside the scene file and is fetched below as "scenes/Message", so it has to be written
  // before that.
  WriteFile(stage.SceneFile().parent_path() / "Message.xml", row);
  Scene& scene = stage.GetScenes().LoadAtOnce("Bench");
  SceneObject &all = *scene.Top().Find("long"), &visible = *scene.Top().Find("short");
  const Shared<MessageRow::Pool> pool = scene.GetContainer().Resolve<MessageRow::Pool>();
  pool->ConstructIn(scene, scene.GetContainer().Resolve<Assets>()->Get<Template>("scenes/Message"),
                    [](const SceneObject& copy) -> Component* { return copy.GetComponent<MessageRow>(); }, {});
  std::vector<Shared<std::string>> messages;
  for (int i = 0; i < row_count; ++i) messages.push_back(Message(i));
  int index = 0;
  // The short list shares the first sixteen messages. This has to come before the vector is moved
  // away to the long list.
  for (MessageRow* const shown : visible.FindAllBelow<MessageRow>()) shown->SetModel(messages[index++]);
  all.GetComponent<MessagesScreen>()->Show(std::move(messages));

  const auto draw = [&](SceneObject& shown, float way) {
    shown.GetComponent<Canvas>()->SetEnabled(true);
    ScrollView& view = *shown.FindBelow<ScrollView>();
    view.SetContentPosition(view.ContentPosition() + Vec2{0, way});
    stage.GetEngine().RunFrame();
    shown.GetComponent<Canvas>()->SetEnabled(false);
  };
  float way = speed;
  const auto fling = [&] { draw(all, speed); };
  // Turns round each time, first -60, then +60, so the short list swings about its start and never
  // runs out of rows, while the long one goes steadily on.
  const auto draw_visible = [&] { draw(visible, way = -way); };
  // A canvas is switched off only after its own first draw, so the first round, in which the other
  // list may still be on, is kept out of the comparison.
  for (int i = 0; i < Rounds(50); ++i) {
    fling();
    draw_visible();
  }
  Compare(state, fling, draw_visible, [] {});
}
BENCHMARK(FlingLongList);

}  // namespace
}  // namespace OrvikGames::Tamsic
