#pragma once

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/controls/control.h"
#include "engine/input/text_receiver.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/links.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class IClipboard;
class Text;
class TextSelection;
struct CaretPlace;

// A text that the player writes, on one line or on several. While it is selected, his keys go to it.
//
// Its file gives it a label, and within that what marks the selection, and the caret. The label moves to keep the caret
// within sight, so it lies in a mask of its own size.
class InputField final : public Control, public ITextReceiver {
 public:
  static void Describe(Fields<InputField>& fields);
  static void Declare(ComponentRules& rules);

  const std::string& GetText() const { return text_; }
  // What has no room or place in it is left out, as when the player writes it. Tells of each text that is another one.
  void SetText(std::string_view text);
  void SetTextSilently(std::string_view text) { Store(Allowed(text, RoomBeside(""))); }
  // In 16-bit units, by which servers count; 0 for no limit. It holds for what is written from now on.
  void SetCharacterLimit(int limit) { limit_ = limit; }

  // Between Select() or a press, and the end of editing.
  bool IsWriting() const { return is_writing_; }

  // Each new text, whoever has written it.
  Observable<std::string> Changed();
  // The player has finished: by the enter key, by selecting something else, or as the field was hidden. If it was a
  // press on a button, this comes before the click.
  Observable<std::string> Ended();
  // By the enter key alone, and before the end. On several lines, that key begins another one.
  Observable<std::string> Submitted();

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;
  void OnTyped(std::string_view text) override;
  void OnComposed(std::string_view text) override;
  bool OnKey(const KeyPress& press) override;
  Rect WritingArea() const override;

 private:
  void OnEnable() override;
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDisable() override;
  void OnResized() override { Show(); }
  void OnStateChanged(ControlState state, bool is_instant) override;

  void Begin(std::size_t caret);
  void End();
  void Submit();

  // The text without what has no place here, and with no more than so many units.
  std::string Allowed(std::string_view text, std::size_t units) const;
  std::size_t RoomBeside(std::string_view text) const;
  // Whether it is another text.
  bool Store(std::string text);
  // Writes over the selection.
  void Replace(std::string_view text);
  void TellChange();
  void Edit(const KeyPress& press);
  void RunShortcut(Key key);

  std::size_t SelectionBegin() const { return std::min(caret_, anchor_); }
  std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
  std::string Selection() const { return text_.substr(SelectionBegin(), SelectionEnd() - SelectionBegin()); }
  void PointAt(const PointerEvent& event);
  void MoveCaret(std::size_t letter, bool selects);
  void SelectWord();
  // Where the key moves the caret; none for the other keys.
  std::optional<std::size_t> LetterAfter(const KeyPress& press) const;
  std::size_t LetterBeside(bool is_forward, bool by_word) const;
  std::size_t LetterNear(Vec2 point) const;
  Rect CaretRect() const;

  void Show();
  void ShowMarks(std::size_t begin, std::size_t end, std::size_t caret);
  void Scroll(const std::vector<CaretPlace>& places, const Rect& caret);

  Need<const Clock> clock_{this};
  Need<IClipboard> clipboard_{this};
  std::string text_;
  int limit_ = 0;
  bool is_multiline_ = false;
  Ref<Text> label_, placeholder_;
  Ref<SceneObject> caret_mark_;
  Ref<TextSelection> selection_mark_;
  WiredCalls wired_change_, wired_end_;
  Delegate<const std::string&> changed_, ended_, submitted_;

  float resting_least_size_ = 0;  // of the label; while the player writes, it keeps its size

  bool is_writing_ = false;
  // The caret, and the other end of the selection: the bytes of the text that they stand before.
  std::size_t caret_ = 0, anchor_ = 0;
  std::string composition_;  // shown in place of the selection
  Vec2 scrolled_;
  Duration caret_moved_at_{0}, pressed_at_{0};
};

}  // namespace OrvikGames::Tamsic
