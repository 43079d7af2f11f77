#pragma once

#include <mutex>
#include <string>

#include "engine/devgui/dev_gui.h"
#include "engine/log/log.h"
#include "engine/scene/component.h"
#include "foundation/helpers/sliding_buffer.h"

namespace OrvikGames::Tamsic {

// The newest lines of the log, above the game.
class DebugLogGUI final : public Component, public IDevPanel {
 public:
  void OnGui(DevGui& gui) override;
  DevPanelSize PanelSize() const override { return DevPanelSize::HalfScreen; }

 private:
  struct DebugLog {
    LogMessage message;
    std::string stack_trace;  // once it has been shown
  };
  static constexpr int max_count = 250;

  void OnEnable() override;

  SlidingBuffer<Shared<DebugLog>> debug_log_{max_count};
  // Any thread may write to the log, also while this one draws it.
  std::mutex mutex_;
  SlidingBuffer<LogMessage> incoming_{max_count};
  bool show_stack_traces_ = false;
};

}  // namespace OrvikGames::Tamsic
