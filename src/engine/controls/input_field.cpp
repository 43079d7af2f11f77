/*
 * Lets the player edit a text with caret, selection, clipboard and composed input. Caret and
 * anchor are byte offsets into the text, and what lies between them is the selection. Typed text,
 * paste and deletion all go through Replace, which cleans the text, cuts it to the limit and
 * stores it; the caret moves through MoveCaret, which ends in Show, where label, marks and
 * scrolling are brought up to date. Begin and End enclose the writing, and outside of it typed
 * text and keys have no effect.
 */
#include "engine/controls/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/control_event.h"
#include "engine/controls/text_selection.h"
#include "engine/device/clipboard.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/text/utf8.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

constexpr Duration double_tap = 400ms, blink = 500ms;
// Home and End ask for the letter nearest to a point this far to the side, so it has to exceed the
// length of a line.
constexpr float far_away = 1e6f;

bool IsSpace(char letter) {
  return letter == ' ' || letter == '\n';
}

// Needs places in order and at least one of them. With places at 0, 1 and 3, offset 2 gives the
// one at 3, and so does 9.
std::vector<CaretPlace>::const_iterator Find(const std::vector<CaretPlace>& places, std::size_t letter) {
  return std::min(std::ranges::lower_bound(places, letter, {}, &CaretPlace::letter), std::prev(places.end()));
}

struct Span {
  float low, high;
};

// How far the content of a window is to be moved: no further than the caret needs, and without leaving a gap.
float Scrolled(Span window, Span content, Span caret, float scrolled) {
  // Content that fits goes back to where it rests.
  if (content.high - content.low <= window.high - window.low) return 0;
  // With a window from 0 to 100 and a caret from 150 to 152, 0 becomes -52, which puts the caret
  // at the far edge. A value of -60 stays, as the caret is in view already.
  scrolled = std::max(window.low - caret.low, std::min(scrolled, window.high - caret.high));
  // With content from 0 to 300 the result stays between -200 and 0, so that after a deletion the
  // text moves back into the space it left.
  return std::max(window.high - content.high, std::min(scrolled, window.low - content.low));
}

}  // namespace

void InputField::Describe(Fields<InputField>& fields) {
  fields.Inherit<Control>()("text", &InputField::text_)("characterLimit", &InputField::limit_);
  fields("multiline", &InputField::is_multiline_)("label", &InputField::label_);
  fields("placeholder", &InputField::placeholder_)("caret", &InputField::caret_mark_);
  fields("selection", &InputField::selection_mark_);
  fields("onChange", &InputField::wired_change_)("onEnd", &InputField::wired_end_);
}

void InputField::Declare(ComponentRules& rules) {
  rules.OnlyOne<Control>().Operation("Select", &InputField::Select).Operation("SetText", &InputField::SetText);
}

Observable<std::string> InputField::Changed() {
  return EventOf(*this, &InputField::changed_);
}

Observable<std::string> InputField::Ended() {
  return EventOf(*this, &InputField::ended_);
}

Observable<std::string> InputField::Submitted() {
  return EventOf(*this, &InputField::submitted_);
}

// --- Beginning and end

// It may have been selected while it was hidden.
void InputField::OnEnable() {
  Control::OnEnable();
  if (IsSelected()) Begin(text_.size());
}

void InputField::OnStart() {
  Control::OnStart();
  for (const Ref<Text>& text : {label_, placeholder_}) {
    text->SetWraps(is_multiline_);
    text->SetVerticalAlign(is_multiline_ ? Text::VerticalAlign::Top : Text::VerticalAlign::Middle);
  }
  Show();
}

void InputField::OnDisable() {
  Control::OnDisable();
  // Ends before it deselects: a Deselect event that follows finds the writing over, so the end is
  // told once.
  End();
  Deselect();
}

void InputField::OnStateChanged(ControlState state, bool is_instant) {
  Control::OnStateChanged(state, is_instant);
  // Giving up the selection also ends the writing, through the Deselect event.
  if (state == ControlState::Disabled) Deselect();
}

void InputField::Begin(std::size_t caret) {
  // A second Begin must not get past this: it would take the 0 set below for the label's resting
  // size, and End could not restore the real one.
  if (is_writing_ || !IsUsable()) return;
  is_writing_ = true;
  resting_least_size_ = label_->LeastSize();
  label_->SetLeastSize(0);
  MoveCaret(caret, /*selects=*/false);
}

void InputField::End() {
  // Cleared before anybody is told, so that a listener who hides or deselects the field does not
  // bring about a second end.
  if (!std::exchange(is_writing_, false)) return;
  // A composition that was not finished is dropped; it was never part of the text.
  composition_.clear();
  label_->SetLeastSize(resting_least_size_);
  Show();
  wired_end_();
  ended_(text_);
}

void InputField::Submit() {
  // Told before the selection goes, so listeners hear of the submission ahead of the end.
  submitted_(text_);
  Deselect();
}

// --- The text

std::string InputField::Allowed(std::string_view text, std::size_t units) const {
  std::string allowed;
  for (const char letter : text) {
    // Bytes of letters beyond ASCII would be negative as a signed char and pass for control signs,
    // hence the cast.
    const bool is_sign = static_cast<unsigned char>(letter) >= ' ' || (letter == '\n' && is_multiline_);
    // Dropping the carriage return makes one sign of a Windows line break. On a single line
    // "a\r\nb\tc" becomes "a b c"; with several lines only the tab becomes a space.
    if (letter != '\r') allowed += is_sign ? letter : ' ';
  }
  // Cut after the cleaning, so that dropped signs use up no room.
  return std::string(FirstUnits(allowed, units));
}

std::size_t InputField::RoomBeside(std::string_view text) const {
  // A limit of 0 or less means none.
  if (limit_ <= 0) return std::string::npos;
  const auto limit = static_cast<std::size_t>(limit_);
  // The minimum keeps the unsigned difference from wrapping: 12 units at a limit of 10 leave 0.
  return limit - std::min(limit, UnitCount(text));
}

bool InputField::Store(std::string text) {
  if (!Change(text_, std::move(text))) return false;
  // The old caret and anchor may lie beyond a shorter text, so both move to its end before
  // anything is shown.
  MoveCaret(text_.size(), /*selects=*/false);
  return true;
}

void InputField::SetText(std::string_view text) {
  if (Store(Allowed(text, RoomBeside("")))) TellChange();
}

void InputField::Replace(std::string_view text) {
  const std::size_t begin = SelectionBegin();
  std::string whole = text_;
  whole.erase(begin, Selection().size());
  // The room is counted without the selection, which is about to go: a full field with three units
  // selected takes three new ones.
  const std::string added = Allowed(text, RoomBeside(whole));
  const bool is_new = Store(whole.insert(begin, added));
  // Store leaves the caret at the end of the whole text, or where it was if the text is the same.
  // It belongs behind what was added.
  MoveCaret(begin + added.size(), /*selects=*/false);
  if (is_new) TellChange();
}

void InputField::TellChange() {
  // What is wired hears of it before the streams do.
  wired_change_();
  changed_(text_);
}

// --- What the player does

bool InputField::Handles(Kind kind) const {
  // Whoever is not writing here yet may as well want to scroll what lies around.
  return Control::Handles(kind) || kind == Kind::Click || (kind == Kind::Drag && is_writing_);
}

void InputField::OnPointer(const PointerEvent& event) {
  Control::OnPointer(event);
  if (event.kind == Kind::Deselect) End();
  // A press that selects it goes on to say where the caret belongs.
  const bool is_pressed = event.pressed && event.pressed->IsWithin(Object());
  if (event.kind == Kind::Select && !is_pressed) Begin(text_.size());
  if (event.kind == Kind::Down || (event.kind == Kind::Drag && is_writing_)) PointAt(event);
}

void InputField::OnTyped(std::string_view text) {
  // Must go before Replace, or Show would still put the composition in place of the selection.
  composition_.clear();
  if (is_writing_) Replace(text);
}

void InputField::OnComposed(std::string_view text) {
  if (!is_writing_) return;
  // Only shown for now: the text changes, and listeners hear of it, when the result arrives in
  // OnTyped.
  composition_ = text;
  Show();
}

bool InputField::OnKey(const KeyPress& press) {
  if (!is_writing_) return false;
  if (!composition_.empty()) return true;  // it serves to compose
  if (const auto letter = LetterAfter(press)) {
    MoveCaret(*letter, press.with_shift);
  } else {
    Edit(press);
  }
  // While writing, a key counts as taken even if it does nothing here.
  return true;
}

void InputField::Edit(const KeyPress& press) {
  switch (press.key) {
    case Key::Backspace:
    case Key::Delete:
      // Without a selection, the caret alone moves, which selects what is to be deleted.
      // Control-Backspace at the end of "one two" moves it from 7 to 4 and leaves "one ". At the
      // very start nothing is selected, so nothing changes.
      if (caret_ == anchor_) caret_ = LetterBeside(press.key == Key::Delete, press.with_control);
      return Replace("");
    case Key::Enter:
      return is_multiline_ ? Replace("\n") : Submit();
    case Key::Back:
      return Deselect();
    default:
      if (press.with_control) RunShortcut(press.key);
  }
}

void InputField::RunShortcut(Key key) {
  if (key == Key{'a'}) {
    anchor_ = 0;
    MoveCaret(text_.size(), /*selects=*/true);
  }
  if (key == Key{'v'}) return Replace(clipboard_->Text());
  // Copying or cutting without a selection leaves the clipboard as it is.
  if ((key != Key{'c'} && key != Key{'x'}) || caret_ == anchor_) return;
  // Before the cut, which takes the selection away.
  clipboard_->SetText(Selection());
  if (key == Key{'x'}) Replace("");
}

// --- The caret

void InputField::PointAt(const PointerEvent& event) {
  if (!composition_.empty()) return;  // what comes of it belongs where it is shown
  const std::size_t letter = LetterNear(event.PositionIn(label_->Object()).value_or(Vec2()));
  const Duration now = clock_->Time(ClockKind::Real);
  // Only a press sets the time, since a drag stops at the first condition. Two presses less than
  // 400 ms apart count as a double tap, if the second one also finds the caret at its letter.
  const bool is_second = event.kind == Kind::Down && now - std::exchange(pressed_at_, now) < double_tap;
  if (!is_writing_) return Begin(letter);
  if (letter == caret_ && is_second) return SelectWord();
  // A press drops the anchor at its letter, and the drags after it move only the caret, which
  // spans the selection.
  MoveCaret(letter, /*selects=*/event.kind == Kind::Drag);
}

void InputField::MoveCaret(std::size_t letter, bool selects) {
  caret_ = letter;
  if (!selects) anchor_ = letter;
  // Starts the blinking anew, so the caret is visible right after each move.
  caret_moved_at_ = clock_->Time(ClockKind::Real);
  Show();
}

std::optional<std::size_t> InputField::LetterAfter(const KeyPress& press) const {
  const Rect line = CaretRect();
  // Left and Right without Shift first go to the edge of the selection rather than one letter on.
  const bool leaves_selection = caret_ != anchor_ && !press.with_shift;
  switch (press.key) {
    case Key::Left:
      return leaves_selection ? SelectionBegin() : LetterBeside(/*is_forward=*/false, press.with_control);
    case Key::Right:
      return leaves_selection ? SelectionEnd() : LetterBeside(/*is_forward=*/true, press.with_control);
    case Key::Up:
      // Aims half a line above the caret, and Down half a line below. On the outermost line the
      // nearest letter is the current one, so the caret stays.
      return LetterNear(line.At({0, 1.5f}));
    case Key::Down:
      return LetterNear(line.At({0, -0.5f}));
    case Key::Home:
      return LetterNear(line.Centre() - Vec2{far_away, 0});
    case Key::End:
      return LetterNear(line.Centre() + Vec2{far_away, 0});
    default:
      return std::nullopt;
  }
}

void InputField::SelectWord() {
  std::size_t end = caret_;
  while (end < text_.size() && !IsSpace(text_[end])) ++end;
  while (anchor_ > 0 && !IsSpace(text_[anchor_ - 1])) --anchor_;
  MoveCaret(end, /*selects=*/true);
}

// The label knows which letters belong together, such as one and its accent.
std::size_t InputField::LetterBeside(bool is_forward, bool by_word) const {
  // These offsets fit the text only while nothing is being composed, which the callers check
  // first.
  const std::vector<CaretPlace> places = label_->CaretPlaces();
  const auto last = is_forward ? std::prev(places.end()) : places.begin();
  const auto begins_word = [&](std::size_t letter) { return IsSpace(text_[letter - 1]) && !IsSpace(text_[letter]); };
  auto place = Find(places, caret_);
  while (place != last) {
    is_forward ? ++place : --place;
    // The test for the last place has to come before begins_word, which reads the letters on both
    // sides of the offset and would leave the text at either end.
    if (!by_word || place == last || begins_word(place->letter)) break;
  }
  return place->letter;
}

std::size_t InputField::LetterNear(Vec2 point) const {
  const auto distance = [&](const CaretPlace& place) {
    const float beyond_line = std::max({place.rect.min.y - point.y, point.y - place.rect.Max().y, 0.f});
    // Pairs compare the line first: a place on the line of the point, however far aside, wins over
    // one on another line. So a press beyond the end of a short line finds its last place.
    return std::pair(beyond_line, std::abs(point.x - place.rect.min.x));
  };
  return std::ranges::min(label_->CaretPlaces(), {}, distance).letter;
}

Rect InputField::CaretRect() const {
  return Find(label_->CaretPlaces(), caret_)->rect;
}

Rect InputField::WritingArea() const {
  const Canvas* const canvas = Object().FindAbove<Canvas>();
  const auto corners = (caret_mark_ ? *caret_mark_ : Object()).WorldCorners();
  const auto low = canvas ? canvas->WorldToScreen(corners[0]) : std::nullopt;
  const auto high = canvas ? canvas->WorldToScreen(corners[2]) : std::nullopt;
  // Empty without a canvas, or if a corner has no place on the screen.
  return low && high ? Rect::Between(*low, *high) : Rect();
}

// --- The look

void InputField::OnLateUpdate() {
  Control::OnLateUpdate();
  if (!is_writing_) return;
  // Whole periods since the last move, shown in the even ones: after 700 ms the quotient is 1 and
  // the caret is hidden, after 1100 ms it is 2 and the caret is back.
  caret_mark_->SetActive((clock_->Time(ClockKind::Real) - caret_moved_at_) / blink % 2 == 0);
}

void InputField::Show() {
  std::string shown = text_;
  std::size_t begin = SelectionBegin(), end = SelectionEnd();
  if (!composition_.empty()) {
    // The composition takes the place of the selection in what is shown. With "abcd", a selection
    // from 1 to 3 and "xyz" composed, the label reads "axyzd", marked from 1 to 4 with the caret
    // at 4.
    shown.replace(begin, end - begin, composition_);
    end = begin + composition_.size();
  }
  // Before ShowMarks, which asks the label where its letters are.
  label_->SetText(shown);
  placeholder_->Object().SetActive(shown.empty());
  caret_mark_->SetActive(is_writing_);
  // No selection is marked while nobody writes, though caret and anchor keep their places.
  if (!is_writing_) end = begin;
  ShowMarks(begin, end, composition_.empty() ? caret_ : end);
}

void InputField::ShowMarks(std::size_t begin, std::size_t end, std::size_t caret) {
  const std::vector<CaretPlace> places = label_->CaretPlaces();
  std::vector<Rect> lines;
  for (auto place = Find(places, begin); place != places.end() && place->letter < end; ++place) {
    // A letter with another lower edge begins a new line; the step below then widens the last
    // rectangle up to each letter, which gives one rectangle for each line.
    if (lines.empty() || lines.back().min.y != place->rect.min.y) lines.push_back(place->rect);
    lines.back().size.x = place->rect.Max().x - lines.back().min.x;
  }
  selection_mark_->SetLines(std::move(lines));
  selection_mark_->Object().SetLocalPosition({});

  const Rect& letter = Find(places, caret)->rect;
  // As wide as the mark itself, as high as the letter it stands at.
  const Rect mark = {letter.min, {caret_mark_->GetRect().size.x, letter.size.y}};
  caret_mark_->SetSize(mark.size);
  caret_mark_->SetLocalPosition(Vec3(mark.Centre()));
  Scroll(places, mark);
}

void InputField::Scroll(const std::vector<CaretPlace>& places, const Rect& caret) {
  const Rect& window = label_->Object().GetRect();
  Vec2 scrolled;
  for (const auto axis : {&Vec2::x, &Vec2::y}) {
    // Begins with the caret, whose width may reach beyond the last letter and must be able to
    // scroll into view.
    Span content = {caret.min.*axis, caret.Max().*axis};
    for (const CaretPlace& place : places) {
      content.low = std::min(content.low, place.rect.min.*axis);
      content.high = std::max(content.high, place.rect.Max().*axis);
    }
    const Span all = {window.min.*axis, window.Max().*axis}, mark = {caret.min.*axis, caret.Max().*axis};
    // Stays 0 when nobody writes, so the text returns to its beginning.
    if (is_writing_) scrolled.*axis = Scrolled(all, content, mark, scrolled_.*axis);
  }
  // Moves the label by the difference only, which keeps the position that it has apart from
  // scrolling.
  const Vec2 step = scrolled - std::exchange(scrolled_, scrolled);
  const Vec2 position = label_->Object().GetPlacement().anchored_position;
  label_->Object().Set(&Placement::anchored_position, position + step);
}

}  // namespace OrvikGames::Tamsic
