#pragma once

#include <string>
#include <vector>

#include "engine/controls/control.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

class Button;
class Input;
class Layouts;
class MainLoop;
class Text;
class TextTables;

// Shows one of several options, and all of them in a list when it is pressed. The list lies above all else, on the side
// with more room, and goes with a choice, a press beside it or the back key.
class DropDown final : public Control {
 public:
  // What is shown: the translation of the key, or without one the text as it is.
  struct Option {
    std::string text, key = {};

    static void Describe(Fields<Option>& fields) { fields("text", &Option::text)("key", &Option::key); }
  };

  static void Describe(Fields<DropDown>& fields);
  static void Declare(ComponentRules& rules);

  const std::vector<Option>& Options() const { return options_; }
  // These keep the index as far as they can, and nobody hears of it if they cannot.
  void SetOptions(std::vector<Option> options);
  void AddOption(Option option);
  void ClearOptions() { SetOptions({}); }
  // As the player reads it; empty for an index that there is not.
  std::string TextOf(int index) const;

  int Index() const { return index_; }
  // One beyond the options is moved to the nearest.
  void SetIndex(int index);
  // Each other index that was set or chosen.
  Observable<int> Changed();

  void SetListHeight(float height) { list_height_ = height; }
  // Also for another button that opens it.
  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(layer_); }
  // Shows the option and its text as they are now.
  void Refresh();

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 private:
  void OnEnable() override;
  void OnDisable() override;

  int Nearest(int index) const;
  SceneObject& MakeLayer();
  void FillList(const SceneObject& list);
  void PlaceList(SceneObject& list);

  Need<Input> input_{this};
  Need<Layouts> layouts_{this};
  Need<MainLoop> loop_{this};
  Need<TextTables> texts_{this};
  std::vector<Option> options_;
  int index_ = 0;
  Ref<Text> label_;
  Shared<const Template> list_;
  float list_height_ = 800;
  Delegate<int> changed_;
  // While it is open: what covers the screen, and holds the list.
  Ref<SceneObject> layer_;
  Subscription back_key_;
};

// In the list of a drop-down: the row that stands for each option.
class DropDownRow final : public Component {
 public:
  static void Describe(Fields<DropDownRow>& fields);
  static void Declare(ComponentRules& rules);

  // Makes a row like this one.
  Button& AddRow(std::string_view text, bool is_chosen) const;

 private:
  Ref<Text> label_;
  Ref<SceneObject> mark_;  // shown on the one that is chosen
};

}  // namespace OrvikGames::Tamsic
