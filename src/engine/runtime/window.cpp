/*
 * Gives the engine something to draw on, a desktop window or a picture in memory, and turns SDL's
 * events into calls on Input and Lifecycle. Either way the constructor ends in Adopt(), which
 * takes over the renderer, sets a painter on it and measures the output into the shared Screen.
 * Measure() also raises the flag that a picture is needed, and Present() lowers it. Places on the
 * screen are in pixels from the bottom, whereas SDL counts the window in points from the top.
 */
#include "window.h"

#include <filesystem>
#include <stdexcept>

#include <SDL.h>
#include <SDL_opengl.h>

#include "engine/device/lifecycle.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {
namespace {

// Reads SDL's last error, so it has to come before another SDL call can replace it.
[[noreturn]] void Fail(std::string_view what) {
  throw std::runtime_error(Format("{0}: {1}", what, SDL_GetError()));
}

// Shrinks the design to nine tenths of the usable height but never enlarges it. If the design were
// 1000 high, 1080 usable points would give a factor of 0.972, and 1200 would give 1.
Vec2 SizeForDesktop() {
  SDL_Rect room = {0, 0, 1920, 1080};
  SDL_GetDisplayUsableBounds(0, &room);
  return Canvas::design_size * std::min(static_cast<float>(room.h) * 0.9f / Canvas::design_size.y, 1.f);
}

std::optional<Key> KeyOf(SDL_Keycode code) {
  constexpr std::pair<SDL_Keycode, Key> named[] = {
      {SDLK_AC_BACK, Key::Back}, {SDLK_KP_ENTER, Key::Enter}, {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},  {SDLK_UP, Key::Up},          {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},    {SDLK_END, Key::End},        {SDLK_F12, Key::F12}};
  for (const auto& [named_code, key] : named) {
    if (named_code == code) return key;
  }
  // SDLK_a, 97, passes as it is. Keys that SDL derives from scancodes, such as F12, have far
  // higher codes and count only if the table names them.
  return code > 0 && code < 128 ? std::optional(Key{code}) : std::nullopt;
}

void HandleKey(const SDL_Keysym& pressed, bool is_repeated, Input& input) {
  const bool with_shift = (pressed.mod & KMOD_SHIFT) != 0, with_control = (pressed.mod & KMOD_CTRL) != 0;
  if (const auto key = KeyOf(pressed.sym)) input.PressKey({*key, with_shift, with_control, is_repeated});
}

// Needs the OpenGL context of a renderer that has just been made. If the function or the name is
// missing, the answer is no.
bool IsOpenGlInSoftware() {
  const auto get_string = reinterpret_cast<decltype(&glGetString)>(SDL_GL_GetProcAddress("glGetString"));
  const GLubyte* const name = get_string ? get_string(GL_RENDERER) : nullptr;
  const std::string_view renderer = name ? reinterpret_cast<const char*>(name) : "";
  const auto names = {"llvmpipe", "softpipe", "swrast", "Software Rasterizer", "SwiftShader"};
  return std::ranges::any_of(names, [&](const char* software) { return renderer.find(software) != renderer.npos; });
}

// Video must be open: before that SDL names no driver but returns null, from which no string_view
// can be made.
bool IsOnX11() {
  return std::string_view(SDL_GetCurrentVideoDriver()) == "x11";
}

// To ask OpenGL itself takes a tenth of a second, and memory that it keeps. So it is asked only where there may be a
// graphics card.
bool MayHaveGraphicsCard() {
  const auto devices = {"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
  const auto is_there = [](const std::filesystem::path& device) {
    std::error_code ignored;
    return exists(device, ignored);
  };
  // Only on X11 can missing device files rule out a card. With another driver the answer is yes.
  return !IsOnX11() || std::ranges::any_of(devices, is_there);
}

// Where OpenGL would draw in software, SDL does it in less than half the time.
SDL_Renderer* MakeRenderer(SDL_Window* window) {
  const auto make = [&](Uint32 kind) { return SDL_CreateRenderer(window, -1, kind | SDL_RENDERER_PRESENTVSYNC); };
  // SDL reads this hint from the environment too. A driver chosen that way is neither questioned
  // nor replaced, even if it draws in software or fails.
  const bool was_chosen = SDL_GetHint(SDL_HINT_RENDER_DRIVER) != nullptr;
  if (was_chosen || MayHaveGraphicsCard()) {
    SDL_Renderer* const usual = make(0);
    if (!usual || was_chosen || !IsOpenGlInSoftware()) return usual;
    // A window can have only one renderer at a time, so this one goes before the next is made.
    SDL_DestroyRenderer(usual);
  }
  SDL_Renderer* const software = make(SDL_RENDERER_SOFTWARE);
  return software ? software : make(0);
}

}  // namespace

Window::Video::Video() {
  // Signals belong to the life cycle, and the click that brings the window forward counts, as a touch would.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // By default SDL asks an X11 desktop to stop compositing for its window.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // The hint about signals must be set by now, since SDL installs its handlers as video starts.
  const bool is_open = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  const std::string_view driver = is_open ? SDL_GetCurrentVideoDriver() : "";
  // X takes what was drawn in software as it is. SDL would have OpenGL draw it once more.
  if (is_open && IsOnX11()) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  // Left to itself, SDL falls back on a window that nobody can see or close.
  if (is_open && (SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy"))) return;
  // The destructor does not run for a constructor that throws, so video is closed here.
  if (is_open) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw std::runtime_error("There is no display for a window. --headless runs without one.");
}

Window::Video::~Video() {
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Window::Window(const std::string& title, bool is_headless, std::optional<Vec2> size, Screen& screen)
    : screen_(screen),
      window_(nullptr, &SDL_DestroyWindow),
      picture_(nullptr, &SDL_FreeSurface),
      renderer_(nullptr, &SDL_DestroyRenderer) {
  if (is_headless) {
    // The window stays null from here on, which is how the other methods tell that there is only a
    // picture.
    OpenPicture(size.value_or(Canvas::design_size));
    return;
  }
  video_.emplace();
  const Vec2 wanted = size ? *size : SizeForDesktop();
  window_.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 static_cast<int>(wanted.x), static_cast<int>(wanted.y),
                                 SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (!window_) Fail("The window cannot be opened");
  SDL_SetWindowMinimumSize(window_.get(), 180, 320);
  Adopt(MakeRenderer(window_.get()));
}

// Members go in reverse order of declaration: the painter, the renderer, the picture or window it
// draws on, and video last. Another order in the header would take the target away from under its
// renderer.
Window::~Window() = default;

void Window::OpenPicture(Vec2 size) {
  const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
  Pixels::CheckSize(width, height);
  // The painter uses the renderer, and the renderer the picture, so they go in this order before
  // the picture is replaced.
  painter_.reset();
  renderer_.reset();
  picture_.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888));
  // A picture that could not be made reaches Adopt() as a null renderer, so both failures end in
  // the same exception.
  Adopt(picture_ ? SDL_CreateSoftwareRenderer(picture_.get()) : nullptr);
}

void Window::Adopt(SDL_Renderer* renderer) {
  if (!renderer) Fail("There is nothing to draw with");
  renderer_.reset(renderer);
  painter_.emplace(*renderer);
  Measure();
}

void Window::Measure() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_.get(), &width, &height);
  // At least one pixel each way, because OnDesktop() divides by this size.
  screen_.size = Vec2::Of(std::max(width, 1), std::max(height, 1));
  needs_picture_ = true;
}

void Window::Resize(Vec2 size) {
  if (!window_) return OpenPicture(size);
  // The size of the screen does not change here but in Measure(), once SDL reports the new size as
  // an event.
  SDL_SetWindowSize(window_.get(), static_cast<int>(size.x), static_cast<int>(size.y));
}

void Window::Minimise() {
  SDL_MinimizeWindow(window_.get());
}

// The desktop counts in points from the top, and a point may be several pixels.
Vec2 Window::OnScreen(int x, int y) const {
  int width = 1, height = 1;
  SDL_GetWindowSize(window_.get(), &width, &height);
  // Half a point aims at the middle of the point. In a window of 400 by 800 points with 800 by
  // 1600 pixels, the point (10, 20) becomes (10.5, 779.5) and then (21, 1559).
  return (Vec2::Of(x, height - y) + Vec2{0.5f, -0.5f}) * screen_.size / Vec2::Of(width, height);
}

SDL_Rect Window::OnDesktop(const Rect& rect) const {
  int width = 1, height = 1;
  SDL_GetWindowSize(window_.get(), &width, &height);
  const Vec2 factor = Vec2::Of(width, height) / screen_.size;
  // SDL wants the upper left corner, so the upper edge is what gets flipped. At two pixels a point
  // and a height of 1600, an upper edge at 160 lies 720 points from the top.
  const Vec2 corner = Vec2{rect.min.x, screen_.size.y - rect.Max().y} * factor, size = rect.size * factor;
  return {static_cast<int>(corner.x), static_cast<int>(corner.y), static_cast<int>(size.x), static_cast<int>(size.y)};
}

void Window::FollowWriting(const std::optional<Rect>& area) {
  if (area.has_value() != (SDL_IsTextInputActive() == SDL_TRUE)) area ? SDL_StartTextInput() : SDL_StopTextInput();
  // The area is remembered even when it is empty, so a field that closes and opens again in the
  // same place is reported anew, while an unchanged one is not.
  if (std::exchange(writing_area_, area) == area || !area) return;
  const SDL_Rect rect = OnDesktop(*area);
  SDL_SetTextInputRect(&rect);
}

void Window::PumpEvents(Input& input, Lifecycle& lifecycle) {
  if (window_) FollowWriting(input.WritingArea());
  // Without a window SDL's video was never opened, and its events are left alone.
  for (SDL_Event event; window_ && SDL_PollEvent(&event);) Handle(event, input, lifecycle);
}

void Window::Handle(const SDL_Event& event, Input& input, Lifecycle& lifecycle) {
  switch (event.type) {
    case SDL_QUIT:
      return lifecycle.Quit();
    case SDL_WINDOWEVENT:
      return HandleWindowEvent(event.window.event, input, lifecycle);
    case SDL_APP_WILLENTERBACKGROUND:
    case SDL_APP_DIDENTERFOREGROUND:
      return lifecycle.SetPaused(event.type == SDL_APP_WILLENTERBACKGROUND);
    case SDL_RENDER_DEVICE_RESET:
      return painter_->Forget();
    case SDL_MOUSEMOTION:
      return input.MovePointer(OnScreen(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) input.PressPointer(OnScreen(event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) input.ReleasePointer(OnScreen(event.button.x, event.button.y));
      return;
    case SDL_MOUSEWHEEL:
      return input.TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_KEYDOWN:
      return HandleKey(event.key.keysym, event.key.repeat != 0, input);
    case SDL_TEXTINPUT:
      return input.Type(event.text.text);
    case SDL_TEXTEDITING:
      return input.Compose(event.edit.text);
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
      // Fingers are only counted here. Their positions come as the mouse events that SDL makes of
      // touches by default.
      return input.AddTouches(event.type == SDL_FINGERDOWN ? 1 : -1);
  }
}

void Window::HandleWindowEvent(int kind, Input& input, Lifecycle& lifecycle) {
  switch (kind) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_EXPOSED:
      // An exposed window may have kept its size but lost its content, so it needs a new picture
      // as well.
      return Measure();
    case SDL_WINDOWEVENT_MINIMIZED:
      return lifecycle.SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
      return lifecycle.SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return lifecycle.SetFocused(kind == SDL_WINDOWEVENT_FOCUS_GAINED);
    case SDL_WINDOWEVENT_LEAVE:
      // This place lies outside the screen. During a drag the pointer keeps its last place
      // instead.
      if (!input.IsPointerDown()) input.MovePointer({-1, -1});
      return;
  }
}

bool Window::IsInSoftware() const {
  SDL_RendererInfo info = {};
  SDL_GetRendererInfo(renderer_.get(), &info);
  return (info.flags & SDL_RENDERER_SOFTWARE) != 0;
}

SDL_Surface* Window::Surface() const {
  if (picture_) return picture_.get();
  SDL_Surface* const surface = IsInSoftware() ? SDL_GetWindowSurface(window_.get()) : nullptr;
  // Only the format that OpenPicture() also uses is handed out; for a window with another one the
  // result is null, as with a graphics card.
  return surface && surface->format->format == SDL_PIXELFORMAT_RGB888 ? surface : nullptr;
}

void Window::Present() {
  if (!needs_picture_ && painter_->HasSubmitted()) return;
  // Tells the painter whether the last picture is still there, so the flag may be lowered only
  // afterwards.
  painter_->Submit(Surface(), !needs_picture_);
  SDL_RenderPresent(renderer_.get());
  needs_picture_ = false;
}

Pixels Window::Capture() {
  // A window does not keep what it has shown.
  if (!picture_) painter_->Submit(Surface());
  Pixels pixels = Pixels::ToBeWritten(static_cast<int>(screen_.size.x), static_cast<int>(screen_.size.y));
  const SDL_Rect area = {0, 0, pixels.width, pixels.height};
  // Four bytes a pixel make the pitch: a row of 800 pixels takes 3200 bytes. SDL returns zero on
  // success.
  if (SDL_RenderReadPixels(renderer_.get(), &area, SDL_PIXELFORMAT_BGRA32, pixels.values.data(), pixels.width * 4)) {
    Fail("The screen cannot be read");
  }
  // The picture in memory stores no alpha, so what was read there cannot be relied on; a captured
  // screen is opaque.
  for (Pixel& pixel : pixels.values) pixel.alpha = 255;
  return pixels;
}

std::string SystemClipboard::Text() const {
  // SDL hands over a copy that the caller has to free, which happens here even if the conversion
  // throws.
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return ToText(text.get());
}

void SystemClipboard::SetText(std::string text) {
  SDL_SetClipboardText(text.c_str());
}

}  // namespace OrvikGames::Tamsic
