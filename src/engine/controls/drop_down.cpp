/*
 * Shows the chosen option on a label and, when opened, builds a list of all options on a layer of
 * its own in the root canvas. Open makes the layer, copies the list template into it, fills in the
 * rows and only then places it, since its height depends on them. The reference to the layer is
 * also what tells whether the list is open. New options, another index and another language all go
 * through Refresh, which closes a list that would show the old state.
 */
#include "engine/controls/drop_down.h"

#include <algorithm>
#include <limits>

#include "engine/controls/button.h"
#include "engine/controls/control_event.h"
#include "engine/controls/scroll_view.h"
#include "engine/input/input.h"
#include "engine/layout/layouts.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/links.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {

void DropDown::Describe(Fields<DropDown>& fields) {
  fields.Inherit<Control>()("options", &DropDown::options_)("index", &DropDown::index_)("label", &DropDown::label_);
  fields("list", &DropDown::list_)("listHeight", &DropDown::list_height_);
}

void DropDown::Declare(ComponentRules& rules) {
  rules.OnlyOne<Control>().Operation("Open", &DropDown::Open);
}

void DropDown::OnEnable() {
  Control::OnEnable();
  // Catches up with a language that changed while this was disabled, as the subscription below
  // lasts only for the time it is enabled.
  Refresh();
  texts_->OnLanguageChanged([this] { Refresh(); }).AddTo(EnablePeriod());
}

void DropDown::OnDisable() {
  Control::OnDisable();
  Close();
}

// --- Options

int DropDown::Nearest(int index) const {
  // With three options, 7 becomes 2 and -1 becomes 0.
  return Clamp(index, 0, static_cast<int>(options_.size()) - 1);
}

void DropDown::SetOptions(std::vector<Option> options) {
  options_ = std::move(options);
  index_ = Nearest(index_);
  Refresh();
}

void DropDown::AddOption(Option option) {
  options_.push_back(std::move(option));
  Refresh();
}

std::string DropDown::TextOf(int index) const {
  if (index < 0 || index >= std::ssize(options_)) return {};
  const auto& [text, key] = options_[static_cast<std::size_t>(index)];
  // An option with a key does not fall back on its text: if the tables lack the key, the key
  // itself is shown.
  const std::string* const translation = key.empty() ? nullptr : texts_->Find(key);
  return translation ? *translation : key.empty() ? text : key;
}

void DropDown::SetIndex(int index) {
  // Compared after the clamp: with three options and index 2, setting 9 changes nothing, and
  // nobody is told.
  if (!Change(index_, Nearest(index))) return;
  Refresh();
  // Comes last, so that listeners find the label already showing the new option.
  changed_(index_);
}

Observable<int> DropDown::Changed() {
  return EventOf(*this, &DropDown::changed_);
}

void DropDown::Refresh() {
  Close();
  if (label_) label_->SetText(TextOf(index_));
}

// --- The list

bool DropDown::Handles(PointerEvent::Kind kind) const {
  return Control::Handles(kind) || kind == PointerEvent::Kind::Click;
}

void DropDown::OnPointer(const PointerEvent& event) {
  Control::OnPointer(event);
  // The click arrives even while the control cannot be used, hence the check.
  if (event.kind == PointerEvent::Kind::Click && IsUsable()) Open();
}

void DropDown::Open() {
  // The canvas is looked for here because MakeLayer uses it unchecked.
  if (IsOpen() || !IsActiveAndEnabled() || !list_ || options_.empty() || !Object().FindAbove<Canvas>()) return;
  SceneObject& list = MakeLayer().AddCopy(*list_, {.active = true});
  FillList(list);
  PlaceList(list);
  // Before the updates, in which a screen would take the key for its own.
  back_key_ = loop_->On(FramePhase::Queue, [this] {
    if (input_->Take(Key::Back)) Close();
  });
}

void DropDown::Close() {
  layer_->Destroy();
  back_key_.Dispose();
}

// Below the root canvas no mask cuts it off, and it fades with no group.
SceneObject& DropDown::MakeLayer() {
  SceneObject& layer = Object().FindAbove<Canvas>()->Root().Object().AddChild("dropDownLayer");
  layer_ = layer;
  layer.SetPlacement({.anchor_min = {0, 0}, .anchor_max = {1, 1}});
  layer.AddComponent<Canvas>().SetSortingOrder(std::numeric_limits<int>::max());
  layer.AddComponent<Image>();  // without a sprite: it only takes the pointer
  // A press beside the list lands on this button. The subscription ends with the button, and so
  // with the layer.
  layer.AddComponent<Button>().Clicked().Subscribe([this] { Close(); }).AddTo(layer.GetComponent<Button>()->Lifetime());
  return layer;
}

void DropDown::FillList(const SceneObject& list) {
  // The row in the template is only a pattern. It is found even if hidden, and AddRow makes its
  // copies active.
  DropDownRow* const row = list.FindBelow<DropDownRow>(Hidden::Include);
  if (!row) return;
  for (int i = 0; i < std::ssize(options_); ++i) {
    Button& button = row->AddRow(TextOf(i), i == index_);
    const auto choose = [this, i] {
      // Closes by itself, because SetIndex returns early for the option that is already chosen and
      // would leave the list open.
      Close();
      SetIndex(i);
    };
    button.Clicked().Subscribe(choose).AddTo(button.Lifetime());
  }
  row->Object().Destroy();
}

// Below the control if there is room for it or more than above; as high as its rows, if it may be and can.
void DropDown::PlaceList(SceneObject& list) {
  const auto corners = Object().WorldCorners();
  const Vec2 lower = layer_->WorldToLocal(corners[0]).Flat(), upper = layer_->WorldToLocal(corners[2]).Flat();
  const Rect& screen = layer_->GetRect();
  const float below = lower.y - screen.min.y, above = screen.Max().y - upper.y, width = upper.x - lower.x;
  // The width comes first, so that the layout run can give the rows their final height; the list's
  // own height follows from that.
  list.SetSize({width, 0});
  layouts_->Run();
  const Ref<ScrollView> view = list.FindBelow<ScrollView>();
  // What the list adds around its viewport. As a difference it holds at the height of 0 too,
  // provided the viewport keeps its margins.
  const float frame = list.GetRect().size.y - view->Viewport().GetRect().size.y;
  const float wanted = std::min(view->Content()->GetRect().size.y + frame, list_height_);
  // If 600 is wanted with 300 below and 900 above, 300 is less than 600 and the list goes up. With
  // only 250 above, 300 is enough to go down, and the list is cut to 300.
  const bool goes_down = below >= std::min(wanted, above);
  list.SetSize({width, std::min(wanted, goes_down ? below : above)});
  // The pivot is on the edge that touches the control: the top one if the list goes down,
  // otherwise the bottom one.
  list.Set(&Placement::pivot, {0, goes_down ? 1.f : 0.f});
  const float left = Clamp(lower.x, screen.min.x, screen.Max().x - width);
  list.SetLocalPosition({left, goes_down ? lower.y : upper.y, 0});
  // At least 1, so that a single option does not divide by zero. With five options, index 0 gives
  // 1, index 1 gives 0.75 and index 4 gives 0.
  const int last = std::max(static_cast<int>(options_.size()) - 1, 1);
  view->SetNormalisedPosition(Axis::Vertical, 1 - static_cast<float>(index_) / static_cast<float>(last));
}

// --- Rows

void DropDownRow::Describe(Fields<DropDownRow>& fields) {
  fields("label", &DropDownRow::label_)("mark", &DropDownRow::mark_);
}

void DropDownRow::Declare(ComponentRules& rules) {
  rules.OnlyOne<DropDownRow>().Needs<Button>();
}

Button& DropDownRow::AddRow(std::string_view text, bool is_chosen) const {
  SceneObject& object = Object().Parent()->AddCopy(Object(), {.active = true});
  // The label and mark of the copy are set, not those of this row, which stays the pattern for the
  // next one.
  const DropDownRow& row = *object.GetComponent<DropDownRow>();
  row.label_->SetText(text);
  row.mark_->SetActive(is_chosen);
  return *object.GetComponent<Button>();
}

}  // namespace OrvikGames::Tamsic
