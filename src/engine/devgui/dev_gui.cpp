#include "engine/devgui/dev_gui.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int above_canvases = 100;

constexpr std::pair<ImGuiKey_, Key> writing_keys[] = {
    {ImGuiKey_Backspace, Key::Backspace}, {ImGuiKey_Delete, Key::Delete}, {ImGuiKey_LeftArrow, Key::Left},
    {ImGuiKey_RightArrow, Key::Right},    {ImGuiKey_Enter, Key::Enter},   {ImGuiKey_Escape, Key::Back}};

Vec2 FromGui(ImVec2 point) {
  return {point.x, point.y};
}

Colour FromGui(ImU32 colour) {
  const ImVec4 channels = ImGui::ColorConvertU32ToFloat4(colour);
  return {channels.x, channels.y, channels.z, channels.w};
}

}  // namespace

DevGui::DevGui(Stage& stage, Input& input, const Screen& screen) : stage_(stage), input_(input), screen_(screen) {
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
  io.IniFilename = io.LogFilename = nullptr;
  for (const auto& [gui_key, key] : writing_keys) io.KeyMap[gui_key] = static_cast<int>(key);
  unsigned char* coverage = nullptr;
  int width = 0, height = 0;
  io.Fonts->GetTexDataAsAlpha8(&coverage, &width, &height);
  Pixels pixels(width, height);
  for (Pixel& pixel : pixels.values) pixel = Pixel::Of(255, 255, 255, *coverage++);
  letters_ = std::make_shared<Texture>(std::move(pixels));
  ImGuiStyle& style = ImGui::GetStyle();
  style.FramePadding = {10, 8};  // large enough for a finger
  style.AntiAliasedLinesUseTex = false;
}

void DevGui::Close() {
  if (context_) ImGui::DestroyContext(std::exchange(context_, nullptr));
  letters_.reset();
}

// Whole steps keep the small letters legible.
float DevGui::Zoom() const {
  return std::max(std::round(std::min(screen_.size.x, screen_.size.y) / 540), 1.f);
}

Rect DevGui::OnScreen(Vec2 upper_left, Vec2 lower_right) const {
  return {{upper_left.x * Zoom(), screen_.size.y - lower_right.y * Zoom()}, (lower_right - upper_left) * Zoom()};
}

bool DevGui::Update(double seconds) {
  if (std::exchange(searched_revision_, stage_.Revision()) != stage_.Revision()) {
    panels_.clear();
    for (IDevPanel* const panel : stage_.FindAll<IDevPanel>()) {
      if (auto* const component = dynamic_cast<Component*>(panel); component->IsEnabled())
        panels_.push_back({component, {}});
    }
  }
  controls_.clear();
  if (panels_.empty()) {
    const bool was_open = context_ != nullptr;
    Close();
    return was_open;
  }
  if (!context_) Open();
  ImGuiIO& io = ImGui::GetIO();
  const Vec2 pointer = input_.PointerPosition().value_or(Vec2{-1, -1});
  io.DisplaySize = {screen_.size.x / Zoom(), screen_.size.y / Zoom()};
  io.DeltaTime = std::max(static_cast<float>(seconds), 1e-4f);
  io.MousePos = {pointer.x / Zoom(), (screen_.size.y - pointer.y) / Zoom()};
  io.MouseDown[0] = input_.IsPointerDown() || input_.PointerWentDown();  // a tap may be over within one frame
  for (const auto& [gui_key, key] : writing_keys) io.KeysDown[static_cast<int>(key)] = input_.WentDown(key);
  for (const Panel& panel : panels_) {
    if (panel.component) io.AddInputCharactersUTF8(std::exchange(panel.component->As<IDevPanel>()->typed_, {}).c_str());
  }
  ImGui::NewFrame();
  for (std::size_t i = 0; i < panels_.size(); ++i) Run(panels_[i], i);
  ImGui::Render();
  return true;
}

void DevGui::Run(Panel& panel, std::size_t position) {
  Component* const component = panel.component.Get();
  if (!component || !component->IsActiveAndEnabled()) return;
  const float offset = 16 + 32 * static_cast<float>(position);
  ImGui::SetNextWindowPos({offset, offset}, ImGuiCond_FirstUseEver);
  const std::string title = Format("{0}##{1}", component->Type().Name(), reinterpret_cast<std::uintptr_t>(component));
  if (ImGui::Begin(title.c_str(), nullptr, ImGuiWindowFlags_AlwaysAutoResize)) {
    running_ = component;
    Log::Guard([&] { component->As<IDevPanel>()->OnGui(*this); });
  }
  const Vec2 corner = FromGui(ImGui::GetWindowPos());
  panel.area = OnScreen(corner, corner + FromGui(ImGui::GetWindowSize()));
  ImGui::End();
}

void DevGui::Label(std::string_view text) {
  ImGui::TextUnformatted(std::string(text).c_str());
  NoteControl(text);
}

bool DevGui::Button(std::string_view label) {
  const bool was_clicked = ImGui::Button(std::string(label).c_str());
  NoteControl(label);
  return was_clicked;
}

bool DevGui::Toggle(std::string_view label, bool value) {
  ImGui::Checkbox(std::string(label).c_str(), &value);
  NoteControl(label);
  return value;
}

std::string DevGui::TextField(std::string_view label, std::string text) {
  ImGui::TextUnformatted(std::string(label).c_str());
  ImGui::InputText(Format("##{0}", label).c_str(), &text);
  // What is typed goes to the selected object.
  if (ImGui::IsItemActive()) input_.Select(&running_->Object());
  NoteControl(label);
  return text;
}

void DevGui::SameLine() {
  ImGui::SameLine();
}

void DevGui::NoteControl(std::string_view label) {
  controls_.emplace(label, OnScreen(FromGui(ImGui::GetItemRectMin()), FromGui(ImGui::GetItemRectMax())));
}

std::optional<Rect> DevGui::Find(std::string_view label) const {
  const auto control = controls_.find(label);
  return control == controls_.end() ? std::nullopt : std::optional(control->second);
}

void DevGui::Draw(Painter& painter) {
  if (!context_) return;
  painter.SetProjection(Projection() * Matrix::Of({{0, screen_.size.y, 0}, {}, {Zoom(), -Zoom(), 1}}));
  const ImDrawData& data = *ImGui::GetDrawData();
  Appearance appearance;
  std::vector<Corner> corners;
  for (const ImDrawList* const list : std::span(data.CmdLists, static_cast<std::size_t>(data.CmdListsCount))) {
    for (const ImDrawCmd& command : list->CmdBuffer) {
      corners.clear();
      for (const ImDrawIdx index : std::span(list->IdxBuffer.Data + command.IdxOffset, command.ElemCount)) {
        const ImDrawVert& vertex = list->VtxBuffer[static_cast<int>(command.VtxOffset + index)];
        corners.push_back({Vec3(FromGui(vertex.pos)), {vertex.uv.x, 1 - vertex.uv.y}, FromGui(vertex.col)});
      }
      const ImVec4& clip = command.ClipRect;
      painter.SetClip(OnScreen({clip.x, clip.y}, {clip.z, clip.w}));
      painter.Triangles(letters_.get(), corners, appearance);
    }
  }
  painter.SetClip(std::nullopt);
}

}  // namespace OrvikGames::Tamsic
