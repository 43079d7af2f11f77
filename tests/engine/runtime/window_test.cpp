/*
 * Runs the whole engine for a handful of frames inside one test and checks what becomes of the
 * desktop's events. Small lambdas build raw SDL events, frame_with queues them and runs one frame,
 * and the results are read from the diary, from the services and from the captured picture. The
 * steps share one engine, so their order matters: each continues from the state the last one left.
 */
#include <cstdlib>

#include <SDL.h>

#include "engine/controls/input_field.h"
#include "engine/device/lifecycle.h"
#include "engine/scene/stage.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// A real window and sound card, on the drivers of SDL that need neither, and events as the desktop would send them.
TEST(Window, ReportsWhatThePlayerAndTheDesktopDo) {
  // SDL reads these variables when it starts up, so they must be set before the engine is
  // constructed.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("SDL_RENDER_DRIVER", "software", 1);
  const TemporaryFolder folder;
  // The test scene goes into a copy, so the packaged content itself stays unchanged.
  copy(Folders::Find().packaged, folder.Path(), std::filesystem::copy_options::recursive);
  WriteFile(folder.Path() / "scenes/First.xml", R"x(<scene><canvas name="canvas"><Probe/>
    <image anchor="top left" kind="Solid"><Button onClick="Note(click)"/></image>
    <textField name="field"/></canvas></scene>)x");
  Diary diary;
  const auto install = [&](Installation& game) {
    game.Components<Probe>();
    game.Instance(&diary);
  };
  Engine engine({"Test", {}, "First", install},
                {.size = Vec2{270, 480}, .data_folder = folder.Path(), .content_folder = folder.Path()});
  const auto frame_with = [&](std::vector<SDL_Event> events) {
    // SDL copies an event into its queue, so the vector may die once the frame is over.
    for (SDL_Event& event : events) SDL_PushEvent(&event);
    engine.RunFrame();
  };
  const auto mouse = [](Uint32 type, Uint8 button) {
    // The position (20, 20) lies on the button in the top left corner, where the red value is
    // checked below too.
    return SDL_Event{.button = {type, 0, 0, 0, button, 0, 0, 0, 20, 20}};
  };
  const auto window = [](Uint8 kind) { return SDL_Event{.window = {SDL_WINDOWEVENT, 0, 0, kind, 0, 0, 0, 0, 0}}; };
  const auto escape = [](Uint8 repeat) {
    return SDL_Event{.key = {SDL_KEYDOWN, 0, 0, 0, repeat, 0, 0, {SDL_SCANCODE_ESCAPE, SDLK_ESCAPE, 0, 0}}};
  };
  const auto text = [](const char* typed) {
    SDL_Event event = {.text = {.type = SDL_TEXTINPUT}};
    SDL_strlcpy(event.text.text, typed, sizeof(event.text.text));
    return event;
  };
  const auto finger = [](Uint32 type) { return SDL_Event{.tfinger = {.type = type}}; };
  frame_with({});
  diary.Take();
  EXPECT_GT(engine.Capture().At(20, 20).red, 200);

  // The right button leaves no entry: two full clicks give a single "click".
  frame_with({mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT), mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT),
              mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT), mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT), escape(0)});
  EXPECT_EQ(diary.Take(), "click canvas");
  const Input& input = *engine.Services().Resolve<Input>();
  EXPECT_TRUE(input.WentDown(Key::Back));
  // A repeat sent by a held key does not count as going down again.
  frame_with({escape(1)});
  EXPECT_FALSE(input.WentDown(Key::Back));

  // Two fingers down and one up leave 2 - 1 = 1 touch.
  frame_with({finger(SDL_FINGERDOWN), finger(SDL_FINGERDOWN), finger(SDL_FINGERUP)});
  EXPECT_EQ(input.TouchCount(), 1);

  InputField& field = *engine.Services().Resolve<Stage>()->FindAll<InputField>().front();
  EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would swallow keys";
  field.Select();
  // Selecting the field reaches SDL with the next frame, and so does the end of typing further
  // below.
  frame_with({});
  EXPECT_TRUE(SDL_IsTextInputActive());
  // Two text events in one frame are joined in order, and Escape ends the typing but keeps the
  // text.
  frame_with({text("Pi"), text("p"), escape(0)});
  EXPECT_EQ(field.GetText(), "Pip");
  frame_with({});
  EXPECT_FALSE(SDL_IsTextInputActive());

  const Lifecycle& lifecycle = *engine.Services().Resolve<Lifecycle>();
  frame_with({window(SDL_WINDOWEVENT_FOCUS_LOST), window(SDL_WINDOWEVENT_MINIMIZED)});
  EXPECT_TRUE(lifecycle.IsPaused() && !lifecycle.IsFocused());
  // The size changes while the engine is paused, and the picture has it once the window is
  // restored.
  engine.Resize({300, 400});
  frame_with({window(SDL_WINDOWEVENT_RESTORED)});
  EXPECT_FALSE(lifecycle.IsPaused());
  EXPECT_EQ(engine.Capture().width, 300);

  frame_with({SDL_Event{.type = SDL_QUIT}});
  EXPECT_TRUE(lifecycle.HasEnded());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
