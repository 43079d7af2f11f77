#include "engine/log/log.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <memory>

#include <execinfo.h>

#include "engine/lifetime/listeners.h"

namespace OrvikGames::Tamsic {
namespace {

// Never destroyed, since threads and static objects write until the very end.
Listeners<const LogMessage&>& GetListeners() {
  static auto& listeners = *new Listeners<const LogMessage&>;
  return listeners;
}

constexpr std::array<std::string_view, 4> level_marks = {"", "warning: ", "error: ", "exception: "};

void Print(const LogMessage& message) {
  std::string line(level_marks[static_cast<std::size_t>(message.level)]);
  line += message.text;
  if (message.subject) line += " [" + message.subject->LogName() + "]";
  line += '\n';
  std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

std::string LogMessage::StackText() const {
  std::string text;
  const std::unique_ptr<char*, decltype(&std::free)> symbols(
      backtrace_symbols(stack.data(), static_cast<int>(stack.size())), &std::free);
  for (std::size_t i = 0; symbols && i < stack.size(); ++i) text.append(symbols.get()[i]).append("\n");
  return text;
}

void Log::Write(LogLevel level, std::string_view text, const ILogSubject* subject) {
  LogMessage message{level, std::string(text), subject, {}};
  Print(message);

  thread_local bool delivering = false;
  if (delivering) return;
  const auto& listeners = GetListeners();
  if (listeners.IsEmpty()) return;

  std::array<void*, 32> frames;
  const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
  message.stack.assign(frames.begin() + 1, frames.begin() + std::max(count, 1));
  delivering = true;
  listeners.Each([&](const auto& listener) { Guard([&] { listener(message); }); });
  delivering = false;
}

void Log::Exception(const std::exception_ptr& exception) {
  Write(LogLevel::Exception, ToText(exception));
}
void Log::Exception(const std::exception& exception) {
  Write(LogLevel::Exception, ToText(exception));
}

Subscription Log::Listen(std::function<void(const LogMessage&)> listener) {
  return GetListeners().Add(std::move(listener));
}

}  // namespace OrvikGames::Tamsic
