/*
 * Collects log messages from any thread in incoming_ and, at each drawing, moves them to
 * debug_log_, which only the drawing uses, and lists them newest first.
 */
#include "debug_log_gui.h"

#include <ranges>

namespace OrvikGames::Tamsic {

void DebugLogGUI::OnEnable() {
  const auto keep = [this](const LogMessage& message) {
    const std::lock_guard lock(mutex_);
    incoming_.Add({message.level, message.text, nullptr, message.stack});
  };
  Log::Listen(keep).AddTo(EnablePeriod());
}

void DebugLogGUI::OnGui(DevGui& gui) {
  // Only the draining needs the lock. The entries are made and drawn after it, so threads that log
  // wait briefly.
  std::vector<LogMessage> incoming;
  {
    const std::lock_guard lock(mutex_);
    incoming = incoming_.Drain();
  }
  for (LogMessage& message : incoming) debug_log_.Add(std::make_shared<DebugLog>(DebugLog{std::move(message), ""}));

  show_stack_traces_ = gui.Toggle("Stack Traces", show_stack_traces_);
  for (const Shared<DebugLog>& entry : std::ranges::reverse_view(debug_log_)) {
    gui.Label(entry->message.text);
    if (!show_stack_traces_) continue;
    // The text is made when first shown and then kept, which spares the work for traces nobody
    // looks at.
    if (entry->stack_trace.empty()) entry->stack_trace = entry->message.StackText();
    gui.Label(entry->stack_trace);
  }
}

}  // namespace OrvikGames::Tamsic
