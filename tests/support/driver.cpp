/*
 * Runs the engine without a display and turns the wishes of a test into input and frames.
 * Questions about a control go through Matches() and Find(), which settle on one object or throw.
 * Pointer actions on a named control go through Reach(), which waits until it can be pressed, then
 * feed the Input service and run a frame, so that the effect can be seen when they return. Step()
 * moves the clock that the engine shares, and the waiting methods are built on it. A listener
 * gathers errors from the log for the whole life of the engine, and the destructor turns those
 * left over into test failures.
 */
#include "support/driver.h"

#include <algorithm>
#include <iostream>
#include <thread>

#include <gtest/gtest.h>

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/device/lifecycle.h"
#include "engine/localisation/text_tables.h"
#include "engine/records/name_matching.h"
#include "engine/scene/installation.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/storage/files.h"
#include "engine/text/split.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {
namespace {

// Takes names off the back while climbing from the object, which must itself bear the last one.
// For "ShopScreen/buyButton", a button in a panel in ShopScreen fits: the button takes off its own
// name, the panel is skipped, and ShopScreen empties the list.
bool EndsPath(const SceneObject& object, std::vector<std::string_view> names) {
  if (names.empty() || object.Name() != names.back()) return false;
  for (const SceneObject* above = &object; above && !names.empty(); above = above->Parent()) {
    if (above->Name() == names.back()) names.pop_back();
  }
  return names.empty();
}

// Keeps the order in which the canvases give their graphics, and leaves out empty and fully
// transparent texts.
std::vector<Text*> ReadableTexts(Canvases& canvases) {
  std::vector<Text*> texts;
  for (const Canvases::Shown& shown : canvases.Collect()) {
    Text* const text = shown.graphic->As<Text>();
    if (text && !text->GetText().empty() && shown.colour.alpha > 0) texts.push_back(text);
  }
  return texts;
}

template <class T>
T& Require(T* found, std::string_view control) {
  if (!found) throw DriverError(Format("'{0}' has no {1}.", control, TypeName(typeid(T))));
  return *found;
}

void Print(const SceneObject& object, int depth, std::string& tree) {
  tree.append(static_cast<std::size_t>(depth) * 2, ' ').append(object.Name().empty() ? "-" : object.Name());
  if (!object.IsActive()) tree += " (hidden)";
  for (const auto& component : object.Components()) {
    tree += Format(component->IsEnabled() ? " <{0}>" : " <{0}, off>", component->Type().Name());
    if (const Text* const text = component->As<Text>()) tree += Format(" \"{0}\"", text->ReadableText());
  }
  tree += '\n';
  for (const SceneObject* const child : object.Children()) Print(*child, depth + 1, tree);
}

// The widgets of the house hold these, which the engine does not know. Without the game they do nothing.
class ButtonAudio final : public Component {
 public:
  static void Describe(Fields<ButtonAudio>& fields) { fields("clickAudioEvent", &ButtonAudio::click_audio_event_); }

 private:
  std::string click_audio_event_;
};

class ConfigurableButton final : public Component {
 public:
  static void Describe(Fields<ConfigurableButton>& fields) { fields("configPath", &ConfigurableButton::config_path_); }

 private:
  std::string config_path_;
};

class LocalizeParams final : public Component {};

class UiInteractionTracking final : public Component {
 public:
  static void Describe(Fields<UiInteractionTracking>& fields) { fields("eventId", &UiInteractionTracking::event_id_); }

 private:
  std::string event_id_;
};

class BackButtonHandler final : public Component {
 public:
  static void Describe(Fields<BackButtonHandler>& fields) { fields("backButton", &BackButtonHandler::back_button_); }

 private:
  Ref<SceneObject> back_button_;
};

template <class T>
void StandIn(Installation& game) {
  if (!game.HasComponent(ComponentTypeOf<T>().Name())) game.Components<T>();
}

GameDefinition WithStandIns(GameDefinition game) {
  // The old installer moves into the lambda before the lambda is assigned over it. It runs first,
  // so that StandIn() sees which components the game has registered itself and adds only the
  // absent ones.
  game.install = [install = std::move(game.install)](Installation& installation) {
    if (install) install(installation);
    StandIn<BackButtonHandler>(installation);
    StandIn<ButtonAudio>(installation);
    StandIn<ConfigurableButton>(installation);
    StandIn<LocalizeParams>(installation);
    StandIn<UiInteractionTracking>(installation);
  };
  return game;
}

}  // namespace

Driver::Driver(GameDefinition game, const DriverOptions& options)
    : log_(Log::Listen([this](const LogMessage& message) {
        // Messages can come from other threads, while the test takes errors or adds to the
        // tolerated ones.
        const std::lock_guard lock(errors_mutex_);
        const auto fits = [&](const std::string& fragment) { return message.text.find(fragment) != fragment.npos; };
        if (message.level >= LogLevel::Error && std::ranges::none_of(tolerated_, fits)) errors_.push_back(message.text);
      })),
      waits_for_others_(options.waits_for_others) {
  // The engine starts only after the listener is in place, so errors during its start are caught
  // as well.
  engine_.emplace(WithStandIns(std::move(game)),
                  EngineOptions{.headless = true,
                                .size = options.size,
                                .data_folder = options.data_folder.empty() ? data_.Path() : options.data_folder,
                                .content_folder = options.content_folder,
                                .time = time_,
                                .random_seed = options.random_seed});
  Step();
}

Driver::~Driver() {
  const auto report_errors = [this] {
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Unexpected in the log: " << error;
  };
  // This comes before the check for failures, so that an unexpected error also brings the object
  // tree and the screenshot. The second report, after the engine is gone, catches what its
  // shutdown logs.
  report_errors();
  // A test that is being left by an exception may not count as failed yet, hence the second
  // condition. The engine must still exist here, as the report draws a frame.
  if (testing::Test::HasFailure() || std::uncaught_exceptions() > 0) Log::Guard([this] { ReportFailure(); });
  engine_.reset();
  report_errors();
}

void Driver::ReportFailure() {
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  std::cerr << ObjectTree() << "The last frame is in ";
  std::cerr << Screenshot(Format("failures/{0}.{1}.png", test.test_suite_name(), test.name())) << '\n';
}

std::vector<std::string> Driver::TakeErrors() {
  const std::lock_guard lock(errors_mutex_);
  return std::exchange(errors_, {});
}

void Driver::Tolerate(std::string fragment) {
  const std::lock_guard lock(errors_mutex_);
  tolerated_.push_back(std::move(fragment));
}

// Asks the top objects in the order of the stage, and falls back to the engine's own services when
// none of them binds the contract.
Container& Driver::ContainerWith(std::type_index contract) const {
  for (const SceneObject* const top : engine_->Services().Resolve<Stage>()->Tops()) {
    if (top->GetContainer().IsBound(contract)) return top->GetContainer();
  }
  return engine_->Services();
}

void Driver::Step(int frames, Duration length) {
  for (int i = 0; i < frames; ++i) {
    // The clock moves first, so that the frame already sees the new time.
    time_->Advance(length);
    engine_->RunFrame();
  }
}

void Driver::StepFor(Duration span) {
  // Whole steps are taken, so the span can be overshot: 50 ms take three frames of 20 ms, which
  // makes 60 ms.
  for (Duration passed{0}; passed < span;) passed += StepWithOthers();
}

void Driver::StepUntil(const std::function<bool()>& condition, Duration limit) {
  // The condition is tested before the first step and after each one, so nothing runs if it
  // already holds, and it wins over a limit reached in the same step.
  for (Duration passed{0}; !condition(); passed += StepWithOthers()) {
    if (passed >= limit) throw DriverError(Format("It has not happened after {0} seconds.", Seconds(limit)));
    std::this_thread::sleep_for(1ms);
  }
}

// While others work, each step gives them at least 1 ms of real time but moves the client's clock
// by only 20 ms / 200 = 0.1 ms. An answer that takes 50 ms thus costs the client about 5 ms at
// most, and does not run into its timeouts.
Duration Driver::StepWithOthers() {
  const bool are_at_work = waits_for_others_ && waits_for_others_();
  if (are_at_work) std::this_thread::sleep_for(1ms);
  const Duration length = are_at_work ? frame / 200 : frame;
  Step(1, length);
  return length;
}

std::vector<SceneObject*> Driver::Matches(std::string_view control) const {
  std::vector<SceneObject*> matches;
  const auto names = Split(control, '/');
  for (const SceneObject* const top : Get<Stage>().Tops()) {
    top->Search(Hidden::Skip, [&](const SceneObject& object) {
      // A top object is no match itself, though its name may begin a path.
      if (&object != top && EndsPath(object, names)) matches.push_back(const_cast<SceneObject*>(&object));
      return false;
    });
  }
  // Names go before texts: a text is looked for only when no active object has the name, and it
  // must then equal the whole of what was asked for.
  if (!matches.empty()) return matches;
  for (const Text* const text : ReadableTexts(Get<Canvases>())) {
    if (text->ReadableText() == control) matches.push_back(&text->Object());
  }
  return matches;
}

SceneObject& Driver::Find(std::string_view control) const {
  const std::vector<SceneObject*> matches = Matches(control);
  if (matches.size() == 1) return *matches.front();
  if (!matches.empty()) {
    throw DriverError(Format("'{0}' could be {1} or {2}.", control, matches[0]->Path(), matches[1]->Path()));
  }
  const std::vector<std::string> texts = Texts();
  // These are views into the texts above, which must therefore live until the message is made.
  std::vector<std::string_view> known(texts.begin(), texts.end());
  for (const SceneObject* const top : Get<Stage>().Tops()) {
    // The matches left out hidden objects, so a hit here means that the control exists but is not
    // active.
    if (top->Find(control)) throw DriverError(Format("'{0}' is hidden.", control));
    std::ranges::copy(top->NamesBelow(), std::back_inserter(known));
  }
  throw DriverError(UnknownName("control", control, known));
}

// Unlike Find(), this accepts none or several matches. One visible graphic on or below any of them
// is enough, so an active object without graphics does not count as shown.
bool Driver::IsShown(std::string_view control) const {
  const std::vector<SceneObject*> matches = Matches(control);
  return std::ranges::any_of(Get<Canvases>().Collect(), [&](const Canvases::Shown& shown) {
    const auto holds = [&](const SceneObject* match) { return shown.graphic->Object().IsWithin(*match); };
    return shown.colour.alpha > 0 && std::ranges::any_of(matches, holds);
  });
}

std::string Driver::TextOf(std::string_view control) const {
  return Require(Find(control).FindBelow<Text>(), control).ReadableText();
}

std::string Driver::SpriteOf(std::string_view control) const {
  const Sprite* const sprite = Require(Find(control).FindBelow<Image>(), control).ShownSprite();
  return sprite ? sprite->name : "";
}

bool Driver::IsUsable(std::string_view control) const {
  const Control& found = Require(Find(control).FindAbove<Control>(), control);
  return found.IsActiveAndEnabled() && found.IsUsable();
}

std::vector<std::string> Driver::Texts() const {
  std::vector<std::string> texts;
  for (const Text* const text : ReadableTexts(Get<Canvases>())) texts.push_back(text->ReadableText());
  return texts;
}

std::vector<std::string> Driver::CrampedTexts() const {
  std::vector<std::string> texts;
  for (const Text* const text : ReadableTexts(Get<Canvases>())) {
    if (!text->Block().fits) texts.push_back(text->ReadableText());
  }
  return texts;
}

Vec2 Driver::PlaceOf(std::string_view control) const {
  const SceneObject& object = Find(control);
  const Canvas& canvas = Require(object.FindAbove<Canvas>(), control);
  // The middle of the object's own rectangle is taken through its transform to the world, and from
  // there through the canvas to the screen. A point that cannot be projected counts as off the
  // screen.
  const auto place = canvas.WorldToScreen(object.LocalToWorld(Vec3(object.GetRect().Centre())));
  if (!place || !canvas.PixelRect().Contains(*place)) throw DriverError(Format("'{0}' is off the screen.", control));
  return *place;
}

Vec2 Driver::PressablePlaceOf(std::string_view control) const {
  SceneObject& object = Find(control);
  const Vec2 place = PlaceOf(control);
  SceneObject* const hit = Get<Input>().HitAt(place);
  if (!hit) throw DriverError(Format("Nothing takes the pointer at '{0}'.", control));
  if (hit->IsWithin(object)) return place;
  // A text lets the pointer through: to the button that it is a part of, or to whatever it stands on.
  const SceneObject* const handler = FindHandler(&object, PointerEvent::Kind::Click);
  // With a click handler, both must lead to the same one, so a label passes when the pointer hits
  // its button. Without one, the control must lie within what was hit.
  if (handler ? handler == FindHandler(hit, PointerEvent::Kind::Click) : object.IsWithin(*hit)) return place;
  throw DriverError(Format("'{0}' is covered by {1}.", control, hit->Path()));
}

Vec2 Driver::Reach(std::string_view control) {
  // Tries up to 50 times, as 1 s holds 50 frames of 20 ms, and lets a frame's time pass after each
  // failure. The last try stands outside the loop, so that its error reaches the test.
  for (Duration left = 1s; left > 0s; left -= frame) {
    try {
      return PressablePlaceOf(control);
    } catch (const DriverError&) {
      StepFor(frame);
    }
  }
  return PressablePlaceOf(control);
}

void Driver::Hold(std::string_view control, Duration span) {
  Reach(control);
  const auto is_read = [&] {
    const Button* const button = Find(control).FindAbove<Button>();
    return !button || !button->IsUnread();
  };
  StepUntil(is_read, 5s);
  // The control may have moved or been covered while the button waited to be read, so its place is
  // looked up anew.
  const Vec2 place = Reach(control);
  Get<Input>().PressPointer(place);
  // The division drops the rest: 50 ms hold for two frames, and a span below one frame releases
  // without a frame in between.
  Step(static_cast<int>(span / frame));
  Get<Input>().ReleasePointer(place);
  Step();
}

void Driver::Drag(std::string_view control, Vec2 pixels) {
  constexpr int steps = 8;
  const Vec2 start = Reach(control);
  // The way is cut into eight equal moves with a frame before each, so 80 pixels go by in tens.
  // One more frame follows the last move, so that it is handled before the release.
  Get<Input>().PressPointer(start);
  for (int step = 1; step <= steps; ++step) {
    Step();
    Get<Input>().MovePointer(start + pixels * (static_cast<float>(step) / steps));
  }
  Step();
  Get<Input>().ReleasePointer(start + pixels);
  Step();
}

void Driver::TurnWheel(std::string_view control, float notches) {
  // The wheel event carries no position, so the pointer must be over the control first.
  Get<Input>().MovePointer(Reach(control));
  Get<Input>().TurnWheel({0, notches});
  Step();
}

void Driver::ClickAt(Vec2 position) {
  Get<Input>().PressPointer(position);
  Step();
  Get<Input>().ReleasePointer(position);
  Step();
}

void Driver::Type(std::string text) {
  Get<Input>().Type(std::move(text));
  Step();
}

void Driver::TypeInto(std::string_view control, std::string text) {
  // Checked before the click, so that a wrong control fails without being pressed. The click then
  // gives the field the focus, and End moves the cursor behind what is already there.
  Require(Find(control).FindAbove<InputField>(), control);
  Click(control);
  Get<Input>().PressKey({Key::End});
  Type(std::move(text));
}

void Driver::PressKey(const KeyPress& press) {
  Get<Input>().PressKey(press);
  Step();
}

void Driver::AddTouches(int count) {
  Get<Input>().AddTouches(count);
  Step();
}

void Driver::SetWindowSize(Vec2 size) {
  engine_->Resize(size);
  Step();
}

void Driver::SetUnsafeBorders(Borders borders) {
  Get<Screen>().unsafe = borders;
  Step();
}

void Driver::SetFocused(bool focused) {
  Get<Lifecycle>().SetFocused(focused);
  Step();
}

void Driver::SetPaused(bool paused) {
  Get<Lifecycle>().SetPaused(paused);
  Step();
}

void Driver::SetWallClock(Instant now) {
  time_->SetNow(now);
  Step();
}

void Driver::SetLanguage(std::string_view name) {
  Get<TextTables>().SetLanguage(name);
  Step();
}

std::filesystem::path Driver::Screenshot(const std::filesystem::path& name) {
  // On Linux this link leads to the running program, so the working folder has no influence. The
  // name may contain folders of its own.
  std::filesystem::path file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
  WriteFile(file, EncodePng(engine_->Capture()));
  return file;
}

Pixel Driver::PixelAt(int x, int y) {
  const Pixels screen = engine_->Capture();
  // The rows of the picture count from the top, so y is turned round: in a window 960 high, y = 0
  // reads row 959. Each call captures the screen again.
  return screen.At(x, screen.height - 1 - y);
}

std::string Driver::ObjectTree() const {
  std::string tree;
  for (const SceneObject* const top : Get<Stage>().Tops()) Print(*top, 0, tree);
  return tree;
}

}  // namespace OrvikGames::Tamsic
