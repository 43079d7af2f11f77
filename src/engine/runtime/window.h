#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/device/clipboard.h"
#include "engine/draw/painter.h"
#include "engine/draw/screen.h"

struct SDL_Rect;
struct SDL_Surface;
struct SDL_Window;
union SDL_Event;

namespace OrvikGames::Tamsic {

class Input;
class Lifecycle;

// Where the frames go: a window of the desktop, or without a display a picture in memory that is drawn in software.
class Window final {
 public:
  // Without a size, a window takes the shape of a phone that fits the desktop. Throws if there is no display for it.
  Window(const std::string& title, bool is_headless, std::optional<Vec2> size, Screen& screen);
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;
  ~Window();

  Painter& GetPainter() { return *painter_; }
  void Resize(Vec2 size);
  void Minimise();

  // Reports what the player and the desktop have done.
  void PumpEvents(Input& input, Lifecycle& lifecycle);
  // Without a graphics card. Then presenting does not wait for the screen.
  bool IsInSoftware() const;
  // Whether the desktop has lost the last picture.
  bool NeedsPicture() const { return needs_picture_; }
  // Shows what the painter has collected.
  void Present();
  Pixels Capture();

 private:
  // Keeps the video system of SDL open.
  struct Video {
    Video();
    ~Video();
  };
  template <class T>
  using Owned = std::unique_ptr<T, void (*)(T*)>;

  void OpenPicture(Vec2 size);
  void Adopt(SDL_Renderer* renderer);
  void Measure();
  // What it draws on by itself; null if a graphics card does.
  SDL_Surface* Surface() const;
  Vec2 OnScreen(int x, int y) const;
  // The other way round: a rectangle of the screen, as the desktop counts.
  SDL_Rect OnDesktop(const Rect& rect) const;
  // The input method is at work only while the player writes; otherwise it would swallow keys.
  void FollowWriting(const std::optional<Rect>& area);
  void Handle(const SDL_Event& event, Input& input, Lifecycle& lifecycle);
  void HandleWindowEvent(int kind, Input& input, Lifecycle& lifecycle);

  Screen& screen_;
  std::optional<Video> video_;
  Owned<SDL_Window> window_;
  Owned<SDL_Surface> picture_;
  Owned<SDL_Renderer> renderer_;
  std::optional<Painter> painter_;
  bool needs_picture_ = true;
  std::optional<Rect> writing_area_;
};

// That of the desktop; it needs a window.
class SystemClipboard final : public IClipboard {
 public:
  std::string Text() const override;
  void SetText(std::string text) override;
};

}  // namespace OrvikGames::Tamsic
