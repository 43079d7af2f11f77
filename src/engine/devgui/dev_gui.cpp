/*
 * Runs the developers' panels through ImGui and draws them with the engine's painter. Update looks
 * for panels when the stage has changed, feeds ImGui pointer, time and typed text, and has the
 * panels declare their controls; Draw then paints the triangles of that frame. The ImGui context
 * exists only while there are panels, and a null context_ means closed. ImGui counts from the
 * upper left in units of zoom_ pixels, the engine from the lower left in pixels, so positions are
 * converted on the way in and out.
 */
#include "engine/devgui/dev_gui.h"

#include <algorithm>

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int above_canvases = 100;

// Used twice: Open tells ImGui at which index it finds a key, and Ask fills that same index. Keys
// not listed here do not reach ImGui.
constexpr std::pair<ImGuiKey_, Key> writing_keys[] = {{ImGuiKey_Backspace, Key::Backspace},
                                                      {ImGuiKey_Delete, Key::Delete},
                                                      {ImGuiKey_LeftArrow, Key::Left},
                                                      {ImGuiKey_RightArrow, Key::Right},
                                                      {ImGuiKey_Enter, Key::Enter}};

// ImGui's NoDecoration includes NoScrollbar; that is taken out again, since long content must be
// scrollable.
constexpr ImGuiWindowFlags full_screen = ImGuiWindowFlags_NoDecoration & ~ImGuiWindowFlags_NoScrollbar;

// Returns its flags.
int PlaceNextWindow(DevPanelSize size, float offset) {
  const ImVec2 room = ImGui::GetIO().DisplaySize;
  if (size == DevPanelSize::Screen) {
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(room);
    ImGui::SetNextWindowBgAlpha(0.8f);
    return full_screen;
  }
  // Only the first time, so that a window somebody has dragged stays where it was put.
  ImGui::SetNextWindowPos({offset, offset}, ImGuiCond_FirstUseEver);
  if (size == DevPanelSize::Content) return ImGuiWindowFlags_AlwaysAutoResize;
  // With a room of 400 by 800 and an offset of 16, this is 368 by 384: a margin at both sides, and
  // an end at half the height.
  ImGui::SetNextWindowSize({room.x - 2 * offset, room.y / 2 - offset});
  ImGui::SetNextWindowBgAlpha(0.6f);  // what happens beneath is what it tells of
  return ImGuiWindowFlags_NoResize;
}

// Above controls that have no place for it.
void Caption(const std::string& label) {
  const char* const begin = label.c_str();
  const char* const end = ImGui::FindRenderedTextEnd(begin);
  if (end != begin) ImGui::TextUnformatted(begin, end);
}

// Where texts are wrapped, so are those of buttons, which keep their id.
std::string Wrapped(const std::string& label) {
  const char* at = label.c_str();
  const char* const end = ImGui::FindRenderedTextEnd(at);
  const float room = ImGui::GetContentRegionAvail().x - 2 * ImGui::GetStyle().FramePadding.x;
  // A negative position means that no wrapping is set; Run sets it for panels that are not sized
  // by their content.
  const bool may_wrap = ImGui::GetCurrentWindow()->DC.TextWrapPos >= 0;
  if (!may_wrap || ImGui::CalcTextSize(at, end).x <= room) return label;
  const ImFont& font = *ImGui::GetFont();
  std::string lines;
  while (at != end) {
    const char* const fitting = font.CalcWordWrapPositionA(ImGui::GetFontSize() / font.FontSize, at, end, room);
    // At least one step forward, however narrow the room is, or the loop would not end.
    const char* const line_end = std::max(fitting, at + 1);
    lines.append(at, line_end).append(line_end == end ? "" : "\n");
    // Spaces at the break would otherwise indent the next line.
    at = std::find_if(line_end, end, [](char letter) { return letter != ' '; });
  }
  // ImGui takes the id from "###" onwards, so it does not depend on where the lines break.
  return Format("{0}###{1}", lines, label);
}

Vec2 FromGui(ImVec2 point) {
  return {point.x, point.y};
}

Colour FromGui(ImU32 colour) {
  const ImVec4 channels = ImGui::ColorConvertU32ToFloat4(colour);
  return {channels.x, channels.y, channels.z, channels.w};
}

}  // namespace

DevGui::DevGui(Stage& stage, Input& input, const Screen& screen) : stage_(stage), input_(input), screen_(screen) {
  // Presses are tested against the areas that Run noted when the panels were last asked.
  hits_ = input.AddHitTester(above_canvases, [this](Vec2 position) -> SceneObject* {
    for (const Panel& panel : panels_) {
      // An object without handlers, since nothing of the game is to hear of this press.
      if (panel.component && panel.area.Contains(position)) return stage_.Tops().front();
    }
    return nullptr;
  });
}

DevGui::~DevGui() {
  Close();
}

void DevGui::Open() {
  context_ = ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  // Without these names ImGui writes neither settings nor a log to disk.
  io.IniFilename = io.LogFilename = nullptr;
  for (const auto& [gui_key, key] : writing_keys) io.KeyMap[gui_key] = static_cast<int>(key);
  zoom_ = Zoom();
  ImFontConfig letters;
  // The letters are made at their final size in pixels and scaled back for the layout: at zoom 2
  // they are 26 pixels high, count as 13 units, and Draw doubles them again. So they stay sharp,
  // but a new zoom needs new letters.
  letters.SizePixels = 13 * zoom_;
  io.Fonts->AddFontDefault(&letters);
  io.FontGlobalScale = 1 / zoom_;
  unsigned char* coverage = nullptr;
  int width = 0, height = 0;
  io.Fonts->GetTexDataAsAlpha8(&coverage, &width, &height);
  Pixels pixels(width, height);
  // ImGui supplies only coverage. White with that as alpha lets the colour of the corners tint the
  // letters.
  for (Pixel& pixel : pixels.values) pixel = Pixel::Of(255, 255, 255, *coverage++);
  letters_ = std::make_shared<Texture>(std::move(pixels));
  ImGuiStyle& style = ImGui::GetStyle();
  style.FramePadding = {10, 8};  // large enough for a finger
  style.ScrollbarSize = 8;
  // Lines are then made of plain geometry and do not need the line images in the font texture.
  style.AntiAliasedLinesUseTex = false;
}

void DevGui::Close() {
  if (context_) ImGui::DestroyContext(std::exchange(context_, nullptr));
  letters_.reset();
}

// Whole steps keep the small letters legible.
float DevGui::Zoom() const {
  const float side = std::min(screen_.size.x, screen_.size.y);
  // With 1080 pixels on the shorter side this is 2, and 4 for a panel that fills the screen. Small
  // screens get at least 1.
  return std::max(is_full_ ? std::floor(side / 256) : std::round(side / 540), 1.f);
}

Rect DevGui::OnScreen(Vec2 upper_left, Vec2 lower_right) const {
  // The lower edge in ImGui becomes the minimum here. On a screen 1000 high at zoom 2, (10, 20) to
  // (110, 70) starts at (20, 860) and is 200 by 100.
  return {{upper_left.x * zoom_, screen_.size.y - lower_right.y * zoom_}, (lower_right - upper_left) * zoom_};
}

void DevGui::FindPanels() {
  panels_.clear();
  is_full_ = false;
  for (IDevPanel* const panel : IDevPanel::all_) {
    // Whoever implements IDevPanel has to be a Component as well, since the cast yields null for
    // anything else and the result is used at once.
    auto* const component = dynamic_cast<Component*>(panel);
    if (!component->IsActiveAndEnabled() || is_full_) continue;
    is_full_ = panel->PanelSize() == DevPanelSize::Screen;
    // The first panel that wants the whole screen drops those found before it, and the check above
    // skips the ones after it.
    if (is_full_) panels_.clear();
    panels_.push_back({component, {}});
  }
}

bool DevGui::Update(double seconds) {
  if (std::exchange(searched_revision_, stage_.Revision()) != stage_.Revision()) FindPanels();
  controls_.clear();
  is_sliding_ = false;
  // Emptied in each frame and set again by a TextField that is active, so the comparison below
  // notices when a field has closed.
  const Ref<SceneObject> former_writer = std::exchange(writer_, nullptr);
  const bool was_open = context_ != nullptr;
  // This has to come before Ask, which opens a new context with letters for the current zoom.
  if (panels_.empty() || zoom_ != Zoom()) Close();
  if (!panels_.empty()) Ask(seconds);
  // What is typed goes to the selected object: to a panel as long as one of its fields is open.
  if (writer_) {
    input_.Select(writer_.Get());
  } else if (former_writer && input_.Selected() == former_writer.Get()) {
    input_.Select(nullptr);
  }
  return was_open || context_;
}

void DevGui::Ask(double seconds) {
  if (!context_) Open();
  ImGuiIO& io = ImGui::GetIO();
  // Without a pointer, a point outside the screen keeps ImGui from seeing a control as hovered.
  const Vec2 pointer = input_.PointerPosition().value_or(Vec2{-1, -1});
  io.DisplaySize = {screen_.size.x / zoom_, screen_.size.y / zoom_};
  // ImGui demands a time step above zero.
  io.DeltaTime = std::max(static_cast<float>(seconds), 1e-4f);
  io.MousePos = {pointer.x / zoom_, (screen_.size.y - pointer.y) / zoom_};
  io.MouseDown[0] = input_.IsPointerDown() || input_.PointerWentDown();  // a tap may be over within one frame
  io.MouseWheel = input_.WheelTurns().y;
  std::vector<Key> keys;
  for (const Panel& panel : panels_) {
    // The list may still hold a component that has been destroyed since it was made.
    if (!panel.component) continue;
    IDevPanel& written = *panel.component->As<IDevPanel>();
    // Taking the text and the keys empties the panel's store, so they are delivered once.
    io.AddInputCharactersUTF8(std::exchange(written.typed_, {}).c_str());
    std::ranges::copy(std::exchange(written.keys_, {}), std::back_inserter(keys));
  }
  // Keys arrive as single presses, without a release. A key is down for this frame and up in the
  // next unless it came again.
  for (const auto& [gui_key, key] : writing_keys)
    io.KeysDown[static_cast<int>(key)] = std::ranges::count(keys, key) > 0;
  ImGui::NewFrame();
  for (std::size_t i = 0; i < panels_.size(); ++i) Run(panels_[i], i);
  ImGui::Render();
}

void DevGui::Run(Panel& panel, std::size_t position) {
  Component* const component = panel.component.Get();
  // A panel asked earlier in this frame may have destroyed or disabled this one.
  if (!component || !component->IsActiveAndEnabled()) return;
  const DevPanelSize size = component->As<IDevPanel>()->PanelSize();
  // The address after "##" keeps two components of the same type in separate windows.
  const std::string title = Format("{0}##{1}", component->Type().Name(), reinterpret_cast<std::uintptr_t>(component));
  const int flags = PlaceNextWindow(size, 16 + 32 * static_cast<float>(position));
  is_picking_ = false;
  if (ImGui::Begin(title.c_str(), nullptr, flags)) {
    running_ = component;
    // A panel that is as wide as its content cannot wrap it.
    if (size != DevPanelSize::Content) ImGui::PushTextWrapPos();
    // What a panel throws must not get past this point: the wrapping still has to be popped and
    // the window ended, or ImGui's stacks would be out of balance.
    Log::Guard([&] { component->As<IDevPanel>()->OnGui(*this); });
    if (size != DevPanelSize::Content) {
      ImGui::PopTextWrapPos();
      ScrollByFinger();
    }
  }
  const Vec2 corner = FromGui(ImGui::GetWindowPos());
  // While a list is open the whole screen belongs to the panel, so that a press on the list does
  // not reach the game. This has to be read before End, as it concerns the current window.
  panel.area = is_picking_ ? Rect{{}, screen_.size} : OnScreen(corner, corner + FromGui(ImGui::GetWindowSize()));
  // ImGui wants End even where Begin returned false, for instance for a collapsed window.
  ImGui::End();
}

// A press that has begun to scroll is none on the control beneath it.
void DevGui::ScrollByFinger() {
  const ImGuiIO& io = ImGui::GetIO();
  // A finger that moves a slider must not scroll the panel as well.
  if (is_sliding_ || !ImGui::IsMouseDragging(ImGuiMouseButton_Left)) return;
  if (!ImGui::IsWindowHovered(ImGuiHoveredFlags_AllowWhenBlockedByActiveItem)) return;
  // The press must have begun in the inner area; from the title bar it moves the window instead.
  if (!ImGui::GetCurrentWindow()->InnerRect.Contains(io.MouseClickedPos[0])) return;
  ImGui::ClearActiveID();
  // The content follows the finger: 5 units down reduce the scroll by 5.
  ImGui::SetScrollY(ImGui::GetScrollY() - io.MouseDelta.y);
}

void DevGui::Label(std::string_view text, Colour colour) {
  ImGui::PushStyleColor(ImGuiCol_Text, {colour.red, colour.green, colour.blue, colour.alpha});
  ImGui::TextUnformatted(std::string(text).c_str());
  ImGui::PopStyleColor();
  NoteControl(text);
}

bool DevGui::Button(std::string_view label) {
  const bool was_clicked = ImGui::Button(Wrapped(std::string(label)).c_str());
  NoteControl(label);
  return was_clicked;
}

bool DevGui::Toggle(std::string_view label, bool value) {
  ImGui::Checkbox(std::string(label).c_str(), &value);
  NoteControl(label);
  return value;
}

std::string DevGui::TextField(std::string_view label, std::string text) {
  Caption(std::string(label));
  ImGui::InputText(Format("##{0}", label).c_str(), &text);
  // Update then selects this object, so that typed text reaches the panel.
  if (ImGui::IsItemActive()) writer_ = &running_->Object();
  NoteControl(label);
  return text;
}

float DevGui::Slider(std::string_view label, float value, float minimum, float maximum) {
  Caption(std::string(label));
  ImGui::SliderFloat(Format("##{0}", label).c_str(), &value, minimum, maximum, "%.3g");
  // Holds for the rest of the frame, for ScrollByFinger to see once the panel has declared its
  // controls.
  is_sliding_ |= ImGui::IsItemActive();
  NoteControl(label);
  return value;
}

std::optional<std::size_t> DevGui::Picker(std::string_view label, std::string_view title,
                                          const std::vector<std::string>& choices) {
  const std::string name(title);
  // Opening happens once, at the click; from then on ImGui keeps the list open, and it is declared
  // anew in each frame until CloseCurrentPopup.
  if (Button(label)) ImGui::OpenPopup(name.c_str());
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
  ImGui::SetNextWindowBgAlpha(1);
  if (!ImGui::BeginPopupModal(name.c_str(), nullptr, full_screen)) return std::nullopt;
  is_picking_ = true;
  Label(title);
  const bool is_cancelled = Button("Cancel");
  std::optional<std::size_t> chosen;
  for (std::size_t i = 0; i < choices.size(); ++i) {
    // The index as an id keeps choices with equal names apart.
    Within(Format("{0}", i), [&] {
      if (Button(choices[i])) chosen = i;
    });
  }
  if (is_cancelled || chosen) ImGui::CloseCurrentPopup();
  // Called before EndPopup, so that it scrolls the list and not the panel behind it.
  ScrollByFinger();
  ImGui::EndPopup();
  return chosen;
}

void DevGui::Within(std::string_view name, const std::function<void()>& content) {
  ImGui::PushID(std::string(name).c_str());
  // Takes the id off again on leaving the scope, also when the content throws.
  const Subscription end([] { ImGui::PopID(); });
  content();
}

void DevGui::SameLine() {
  ImGui::SameLine();
}

void DevGui::NoteControl(std::string_view label) {
  // ImGui tells the rectangle of the last item only, so this has to follow its control directly.
  // Of equal labels in one frame the first one is kept.
  controls_.emplace(label, OnScreen(FromGui(ImGui::GetItemRectMin()), FromGui(ImGui::GetItemRectMax())));
}

std::optional<Rect> DevGui::Find(std::string_view label) const {
  const auto control = controls_.find(label);
  return control == controls_.end() ? std::nullopt : std::optional(control->second);
}

void DevGui::Draw(Painter& painter) {
  if (!context_) return;
  // Moves the origin to the upper left and turns the vertical axis, the same conversion as in
  // OnScreen, so the corners can stay in ImGui's units.
  painter.SetProjection(Projection() * Matrix::Of({{0, screen_.size.y, 0}, {}, {zoom_, -zoom_, 1}}));
  const ImDrawData& data = *ImGui::GetDrawData();
  Appearance appearance;
  std::vector<Corner> corners;
  for (const ImDrawList* const list : std::span(data.CmdLists, static_cast<std::size_t>(data.CmdListsCount))) {
    for (const ImDrawCmd& command : list->CmdBuffer) {
      corners.clear();
      for (const ImDrawIdx index : std::span(list->IdxBuffer.Data + command.IdxOffset, command.ElemCount)) {
        // Indices count from the command's own first vertex, hence the offset.
        const ImDrawVert& vertex = list->VtxBuffer[static_cast<int>(command.VtxOffset + index)];
        // The vertical texture coordinate is turned over because ImGui counts it from the top.
        corners.push_back({Vec3(FromGui(vertex.pos)), {vertex.uv.x, 1 - vertex.uv.y}, FromGui(vertex.col)});
      }
      const ImVec4& clip = command.ClipRect;
      painter.SetClip(OnScreen({clip.x, clip.y}, {clip.z, clip.w}));
      painter.Triangles(letters_.get(), corners, appearance);
    }
  }
  // Otherwise the last command's clip would also cut what is painted afterwards.
  painter.SetClip(std::nullopt);
}

}  // namespace OrvikGames::Tamsic
