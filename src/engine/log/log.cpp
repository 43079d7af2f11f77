#include "engine/log/log.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <mutex>

#include <execinfo.h>

#include "engine/lifetime/listeners.h"

#include "call_site.h"

namespace OrvikGames::Tamsic {
namespace {

struct Delivery {
  Listeners<const LogMessage&> listeners;
  // Held while a message is delivered. Recursive, since a listener may end its own subscription.
  std::recursive_mutex mutex;
};

// Never destroyed, since threads and static objects write until the very end.
Delivery& GetDelivery() {
  static auto& delivery = *new Delivery;
  return delivery;
}

constexpr std::array<std::string_view, 4> level_marks = {"", "warning: ", "error: ", "exception: "};

void Print(const LogMessage& message) {
  std::string line(level_marks[static_cast<std::size_t>(message.level)]);
  line += message.text;
  if (message.subject) Log::Guard([&] { line += " [" + message.subject->LogName() + "]"; });
  line += '\n';
  std::fwrite(line.data(), 1, line.size(), stderr);
}

// The calls under way, from the one that goes on at `caller`.
std::vector<void*> StackFrom(const void* caller) {
  std::array<void*, 32> frames;
  const auto end = frames.begin() + backtrace(frames.data(), static_cast<int>(frames.size()));
  return std::vector<void*>(std::find(frames.begin(), end, caller), end);  // braces would hold the two iterators
}

}  // namespace

std::string LogMessage::StackText() const {
  std::string text;
  // Each address is where a call returns to, which may lie behind the end of the function that made it.
  for (const void* address : stack) text += CallSite(static_cast<const char*>(address) - 1) + '\n';
  return text;
}

void Log::Write(LogLevel level, std::string_view text, const ILogSubject* subject) {
  LogMessage message{level, std::string(text), subject, {}};
  Print(message);

  thread_local bool delivering = false;
  Delivery& delivery = GetDelivery();
  if (delivering || delivery.listeners.IsEmpty()) return;
  message.stack = StackFrom(__builtin_return_address(0));
  const std::lock_guard lock(delivery.mutex);
  delivering = true;
  delivery.listeners.Each([&](const auto& listener) { Guard([&] { listener(message); }); });
  delivering = false;
}

void Log::Exception(const std::exception_ptr& exception) {
  Write(LogLevel::Exception, ToText(exception));
}
void Log::Exception(const std::exception& exception) {
  Write(LogLevel::Exception, ToText(exception));
}

Subscription Log::Listen(std::function<void(const LogMessage&)> listener) {
  return Subscription([subscription = GetDelivery().listeners.Add(std::move(listener))]() mutable {
    subscription.Dispose();
    const std::lock_guard wait_for_running_call(GetDelivery().mutex);
  });
}

}  // namespace OrvikGames::Tamsic
