#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/vectors.h"
#include "engine/input/text_receiver.h"
#include "engine/lifetime/subscription.h"
#include "engine/scene/ref.h"

struct ImGuiContext;

namespace OrvikGames::Tamsic {

class Component;
class DevGui;
class Input;
class Painter;
class Stage;
class Texture;
struct Screen;

// For components: while one is enabled, it has a panel of its own above the game.
class IDevPanel : public ITextReceiver {
 public:
  // Called in each frame, to say what the panel holds.
  virtual void OnGui(DevGui& gui) = 0;

 private:
  friend class DevGui;
  void OnTyped(std::string_view text) final { typed_ += text; }

  std::string typed_;  // since the last frame
};

// Plain controls for developers, which need no scene file: `if (gui.Button("Add coins")) AddCoins();`
// Two controls of a panel need different labels; what follows "##" is not shown.
// While there is no panel, it only looks for one in the frames in which something has changed.
class DevGui final {
 public:
  DevGui(Stage& stage, Input& input, const Screen& screen);
  ~DevGui();

  void Label(std::string_view text);
  // Whether it was clicked.
  bool Button(std::string_view label);
  // The value, changed if it was clicked.
  bool Toggle(std::string_view label, bool value);
  // The text, changed by what was typed into it.
  std::string TextField(std::string_view label, std::string text);

  // Puts the next control beside the last one.
  void SameLine();

  // Where a control lay on the screen in the last frame.
  std::optional<Rect> Find(std::string_view label) const;

  // Asks the panels. Returns whether the screen has to be drawn for them: while there are any, and once more after.
  bool Update(double seconds);
  void Draw(Painter& painter);

 private:
  struct Panel {
    Ref<Component> component;
    Rect area;
  };

  void Open();
  void Close();
  void Run(Panel& panel, std::size_t position);
  void NoteControl(std::string_view label);
  float Zoom() const;
  Rect OnScreen(Vec2 upper_left, Vec2 lower_right) const;

  Stage& stage_;
  Input& input_;
  const Screen& screen_;
  std::uint64_t searched_revision_ = 0;
  std::vector<Panel> panels_;
  Component* running_ = nullptr;  // whose panel is being asked
  std::map<std::string, Rect, std::less<>> controls_;
  ImGuiContext* context_ = nullptr;
  Shared<Texture> letters_;
  Subscription hits_;
};

}  // namespace OrvikGames::Tamsic
