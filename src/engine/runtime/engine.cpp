/*
 * Holds the services of a running game and drives its frames. Machinery owns what outlives a
 * restart; Begin() builds a world of scenes on it from the game's definition, and Restart() closes
 * that world and calls Begin() again. Run() repeats RunFrame() and sets the pace. RunFrame() lets
 * the main loop go through its phases, in which events are pumped and the picture is drawn, and
 * only then carries out a restart that was asked for. Requests such as DropUnused() and Hurry()
 * merely set state that a later frame reads.
 */
#include "engine/runtime/engine.h"

#include <chrono>
#include <thread>

#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/content/assets.h"
#include "engine/controls/controls.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/crash_reporter.h"
#include "engine/device/lifecycle.h"
#include "engine/device/link_opener.h"
#include "engine/device/local_notifications.h"
#include "engine/input/input.h"
#include "engine/layout/layout.h"
#include "engine/layout/layouts.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/main_loop.h"
#include "engine/net/http_client.h"
#include "engine/particles/particles.h"
#include "engine/random/random.h"
#include "engine/scene/installation.h"
#include "engine/scene/scenes.h"
#include "engine/scene/stage.h"
#include "engine/space/collider.h"
#include "engine/space/space.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/storage/storage.h"
#include "engine/ui/canvases.h"
#include "engine/ui/localise.h"

#include "speaker.h"
#include "window.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr auto frame_length = 16667us;
// With a graphics card, presenting waits for the screen, which sets the pace; this is for a driver that does not.
constexpr auto shortest_frame = 4ms;
// Of a frame while somebody hurries.
constexpr auto hurried_frame = 1ms;

}  // namespace

// What outlives a restart. Within a phase of the frame, they take their turns in this order.
struct Engine::Machinery {
  // Members are built in the order of their declaration, not of this list: the folders before the
  // assets that read from them, and the screen before the window that is given it.
  Machinery(const GameDefinition& game, const EngineOptions& options)
      : is_headless(options.headless),
        loop(options.time),
        folders(Folders::Find(options.data_folder, options.content_folder)),
        device(game.app),
        random(options.random_seed ? Random(*options.random_seed) : Random()),
        window(game.title, options.headless, options.size, screen) {}

  void PumpEvents() {
    window.PumpEvents(input, lifecycle);
    lifecycle.Update();
  }

  void Draw() {
    is_unseen = hurries > 0 && std::chrono::steady_clock::now() < next_picture;
    if (!is_unseen) Paint();
  }

  void Paint() {
    // A drop that was asked for also waits until the first picture after the pause.
    if (lifecycle.IsPaused()) return;
    Painter& painter = window.GetPainter();
    // Only now, so that there always is a frame to capture.
    if (std::exchange(wants_drop, false)) {
      assets.DropUnused();
      painter.ForgetSmall();
      picture.reset();
    }
    const bool has_panels = dev_gui.Update(loop.Clock().FrameSeconds(ClockKind::Real));
    // Without a reason to draw, the picture already on the screen stays.
    if (!has_panels && !canvases.HasChangedSinceDrawn() && !painter.WantsFrame() && !window.NeedsPicture()) return;
    painter.BeginFrame(screen.size);
    canvases.Draw(painter);
    dev_gui.Draw(painter);
    window.Present();
  }

  Pixels CaptureCameras(Vec2 size) {
    if (!picture || picture_screen.size != size)
      picture.emplace(/*title=*/"", /*is_headless=*/true, size, picture_screen);
    // Puts the real screen and its layout back on the way out, also if drawing throws.
    const Subscription restore([this, former = screen] {
      screen = former;
      canvases.LayOut();
    });
    screen = picture_screen;
    canvases.LayOut();
    Painter& painter = picture->GetPainter();
    // What was just drawn in another size is sharp the second time.
    for (int i = 0; i < 2 && (i == 0 || painter.WantsFrame()); ++i) {
      painter.BeginFrame(size);
      canvases.DrawCameras(painter);
    }
    picture->Present();
    return picture->Capture();
  }

  // Instances belong to the machinery and so outlive a restart; the other services are left for
  // the container to make. When headless, the clipboard is kept in memory and links are logged
  // instead of opened.
  Bindings MakeBindings() {
    Bindings bindings;
    const auto bind = [&](auto&... services) { (bindings.Instance(&services), ...); };
    bind(loop, loop.Clock(), lifecycle, folders, random, assets, texts, stage, scenes, screen, input, layouts, canvases,
         colliders, animations, mixer, dev_gui, crash_reporter);
    bindings.Instance(&device).As<IDevice>();
    bindings.Instance(&notifications).As<ILocalNotifications>();
    bindings.Single<Storage>();
    bindings.Single<Workers>();
    bindings.Single<HttpClient>().As<IHttpClient>();
    if (is_headless) {
      bindings.Single<MemoryClipboard>().As<IClipboard>();
      bindings.Instance(LinkOpener([](const std::string& address) { Log::InfoFormat("Would open {0}", address); }));
    } else {
      bindings.Single<SystemClipboard>().As<IClipboard>();
      bindings.Single<LinkOpener>();
    }
    return bindings;
  }

  const bool is_headless;
  bool wants_drop = false;
  int hurries = 0;
  // Until then, hurried frames are not drawn. Only Run() sets it, so that single frames always are.
  std::chrono::steady_clock::time_point next_picture = {};
  bool is_unseen = false;  // the last frame

  MainLoop loop;
  Lifecycle lifecycle;
  Folders folders;
  // Held for as long as the machinery lives, so a restart does not let go of the folder.
  const Subscription sole_use = ReserveFolder(folders.private_files);
  LocalDevice device;
  CrashReporter crash_reporter;
  LoggedNotifications notifications{loop};
  Random random;
  Screen screen;
  Window window;
  // For what is captured in a size of its own. It stays, since many pictures of one size may follow each other.
  Screen picture_screen;
  std::optional<Window> picture;
  AudioMixer mixer{loop};
  std::optional<Speaker> speaker;
  Subscription events = loop.On(FramePhase::Events, [this] { PumpEvents(); });
  Input input{loop};
  ComponentTypes types;
  Assets assets{folders.packaged};
  TextTables texts{assets};
  Stage stage{loop, lifecycle};
  Animations animations{loop};
  Layouts layouts{stage};
  Canvases canvases{loop, stage, layouts, input, screen};
  Colliders colliders{input, canvases};
  DevGui dev_gui{stage, input, screen};
  Scenes scenes{loop, stage, assets, types};
  // Declared last, so that these end first, while the services their callbacks use still exist.
  Subscriptions subscriptions;
};

Engine::Engine(GameDefinition game, const EngineOptions& options)
    : game_(std::move(game)), machinery_(std::make_unique<Machinery>(game_, options)) {
  Machinery& machinery = *machinery_;
  Canvases::AddComponents(machinery.types);
  AddLayout(machinery.types);
  AddControls(machinery.types);
  AddSpace(machinery.types);
  AddParticles(machinery.types);
  machinery.types.Add<Animation, Animator, AudioListener, AudioSource>();

  Subscriptions& owner = machinery.subscriptions;
  machinery.loop.On(FramePhase::Draw, [&machinery] { machinery.Draw(); }).AddTo(owner);
  machinery.texts.OnLanguageChanged([&machinery] { Localise::OnLanguageChanged(machinery.stage); }).AddTo(owner);
  // Once the window has lost focus, the release of a pressed pointer may never arrive.
  machinery.lifecycle.OnFocused([&machinery](bool focused) { focused ? void() : machinery.input.CancelPointer(); })
      .AddTo(owner);
  if (!options.headless) {
    machinery.texts.SetLanguage(machinery.device.Facts().language);
    machinery.speaker.emplace(machinery.mixer);
    machinery.lifecycle.OnPaused([&machinery](bool paused) { machinery.speaker->SetPaused(paused); }).AddTo(owner);
    machinery.lifecycle.OnGoToBackground([&machinery] { machinery.window.Minimise(); }).AddTo(owner);
  }
  Begin();
}

Engine::~Engine() {
  // Done while the whole machinery is still there, since the scenes are built on it.
  machinery_->scenes.Close();
}

void Engine::Begin() {
  Installation game(machinery_->types);
  game.Add(machinery_->MakeBindings());
  game.Instance(this);
  if (game_.install) game_.install(game);
  machinery_->scenes.Open(std::move(game));
  machinery_->scenes.LoadAtOnce(game_.first_scene);
}

void Engine::Restart() {
  // The old world goes first, since it may still use the assets and pictures that are dropped
  // next.
  machinery_->scenes.Close();
  machinery_->assets.Clear();
  machinery_->window.GetPainter().Forget();
  machinery_->picture.reset();
  machinery_->mixer.ResetLevels();
  machinery_->loop.Clock().SetScale(1);
  problem_ = nullptr;
  // Cleared before Begin(), so that a request from the new world still counts.
  wants_restart_ = false;  // also if the old world asked again as it went
  Begin();
}

void Engine::RunFrame() {
  machinery_->loop.RunFrame();
  // The system may end a paused program at any time.
  if (machinery_->lifecycle.IsPaused()) Services().Resolve<Storage>()->Flush();
  // Only after the frame, as the request may come from a scene that the restart destroys.
  if (wants_restart_) Restart();
}

void Engine::Run(std::optional<int> frames) {
  const Subscription signals = machinery_->lifecycle.QuitOnSignals();
  const Subscription crashes = machinery_->crash_reporter.ReportTo(machinery_->folders.logs / "crash.txt");
  // Run(3) makes at most three frames and Run(0) none; without a number, it goes on until the
  // lifecycle has ended.
  while (!machinery_->lifecycle.HasEnded() && (!frames || (*frames)-- > 0)) {
    const auto start = std::chrono::steady_clock::now();
    const int drawn = DrawStatistics().frames;
    RunFrame();
    // When headless there is no player to wait for, so a problem ends the run.
    if (machinery_->is_headless && problem_) std::rethrow_exception(problem_);
    if (machinery_->hurries > 0) {
      // A drawn frame that lasts from 0 to 30 ms puts the next picture at 60 ms. One that lasts 5
      // ms puts it at 16.667 ms, as the frame length then outweighs the 10 ms.
      const auto end = std::chrono::steady_clock::now();
      // No more than half of the time goes to pictures.
      if (!machinery_->is_unseen) machinery_->next_picture = std::max(start + frame_length, end + (end - start));
      std::this_thread::sleep_until(start + hurried_frame);
      continue;
    }
    // Presenting has waited for the screen only if a frame was drawn, and not in software; 4 ms is
    // then just a floor. Otherwise the sleep itself sets the pace, at about 60 frames a second.
    const bool has_waited = !machinery_->window.IsInSoftware() && DrawStatistics().frames != drawn;
    std::this_thread::sleep_until(start + (has_waited ? shortest_frame : frame_length));
  }
  machinery_->next_picture = {};
}

Container& Engine::Services() const {
  return machinery_->stage.RootContainer();
}

void Engine::RequestRestart() {
  wants_restart_ = true;
}

void Engine::WaitForPlayer(std::exception_ptr problem) {
  // Run() throws it when headless; otherwise it is kept until a restart clears it or another call
  // replaces it.
  problem_ = std::move(problem);
}

void Engine::DropUnused() {
  machinery_->wants_drop = true;
}

Subscription Engine::Hurry() {
  // A count, since hurries may overlap: with two under way, the end of one leaves the other in
  // force. Each subscription refers back to the engine, so it must end before the engine does.
  ++machinery_->hurries;
  return Subscription([this] { --machinery_->hurries; });
}

void Engine::Resize(Vec2 size) {
  machinery_->window.Resize(size);
}

Pixels Engine::Capture() {
  // The last hurried frame may have gone undrawn. It is painted now, and the flag cleared, so that
  // a second capture of it does not paint again.
  if (std::exchange(machinery_->is_unseen, false)) machinery_->Paint();
  return machinery_->window.Capture();
}

Pixels Engine::CaptureCameras(Vec2 size) {
  return machinery_->CaptureCameras(size);
}

Painter::Statistics Engine::DrawStatistics() const {
  return machinery_->window.GetPainter().GetStatistics();
}

}  // namespace OrvikGames::Tamsic
