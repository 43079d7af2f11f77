#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/colour.h"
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
class SceneObject;
class Stage;
class Texture;
struct Screen;

enum class DevPanelSize {
  Content,
  HalfScreen,
  // It hides the other panels, and nothing of the game can be pressed. Its letters are larger, for fingers.
  Screen,
};

// For components: while one is enabled, it has a panel of its own above the game.
class IDevPanel : public ITextReceiver {
 public:
  IDevPanel() { all_.push_back(this); }
  ~IDevPanel() override { std::erase(all_, this); }

  // Called in each frame, to say what the panel holds.
  virtual void OnGui(DevGui& gui) = 0;
  virtual DevPanelSize PanelSize() const { return DevPanelSize::Content; }

 private:
  friend class DevGui;
  void OnTyped(std::string_view text) final { typed_ += text; }
  // Only these two mean something to the game while somebody writes.
  bool OnKey(const KeyPress& press) final {
    if (press.key == Key::Back || press.key == Key::F12) return false;
    keys_.push_back(press.key);
    return true;
  }

  // Those that exist, enabled or not.
  static inline std::vector<IDevPanel*> all_;

  // Since the last frame.
  std::string typed_;
  std::vector<Key> keys_;
};

// Plain controls for developers, which need no scene file: `if (gui.Button("Add coins")) AddCoins();`
// Two controls of a panel need different labels; what follows "##" is not shown. Whoever throws between two controls
// does no harm. While there is no panel, it only looks for one in the frames in which something has changed.
class DevGui final {
 public:
  DevGui(Stage& stage, Input& input, const Screen& screen);
  ~DevGui();

  void Label(std::string_view text, Colour colour = {});
  // Whether it was clicked.
  bool Button(std::string_view label);
  // The value, changed if it was clicked.
  bool Toggle(std::string_view label, bool value);
  // The text, changed by what was typed into it.
  std::string TextField(std::string_view label, std::string text);
  // The value, changed if it was moved.
  float Slider(std::string_view label, float value, float minimum, float maximum);
  // A button that opens a list over the whole screen. The index of what was chosen there just now.
  std::optional<std::size_t> Picker(std::string_view label, std::string_view title,
                                    const std::vector<std::string>& choices);

  // Runs something whose labels may be those of others in the panel.
  void Within(std::string_view name, const std::function<void()>& content);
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

  void FindPanels();
  void Ask(double seconds);
  void Open();
  void Close();
  void Run(Panel& panel, std::size_t position);
  void ScrollByFinger();
  void NoteControl(std::string_view label);
  float Zoom() const;
  Rect OnScreen(Vec2 upper_left, Vec2 lower_right) const;

  Stage& stage_;
  Input& input_;
  const Screen& screen_;
  std::uint64_t searched_revision_ = 0;
  std::vector<Panel> panels_;
  bool is_full_ = false;          // one of them has the whole screen
  Component* running_ = nullptr;  // whose panel is being asked
  Ref<SceneObject> writer_;       // one of whose fields is open
  bool is_sliding_ = false, is_picking_ = false;
  std::map<std::string, Rect, std::less<>> controls_;
  ImGuiContext* context_ = nullptr;
  float zoom_ = 1;  // that its letters are made for
  Shared<Texture> letters_;
  Subscription hits_;
};

}  // namespace OrvikGames::Tamsic
