#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

enum class LogLevel { Info, Warning, Error, Exception };

// An object that a log line can be about.
class ILogSubject {
 public:
  virtual ~ILogSubject() = default;
  virtual std::string LogName() const = 0;
};

struct LogMessage {
  LogLevel level;
  std::string text;
  // Valid while the message is being delivered.
  const ILogSubject* subject = nullptr;
  // Where the message was written, innermost call first; resolved only when somebody asks.
  std::vector<void*> stack;

  std::string StackText() const;
};

// The log of the process. Every line goes to the standard error stream and to the listeners. Any thread may write.
namespace Log {

void Write(LogLevel level, std::string_view text, const ILogSubject* subject = nullptr);

inline void Info(std::string_view text, const ILogSubject* subject = nullptr) {
  Write(LogLevel::Info, text, subject);
}
inline void Warning(std::string_view text, const ILogSubject* subject = nullptr) {
  Write(LogLevel::Warning, text, subject);
}
inline void Error(std::string_view text, const ILogSubject* subject = nullptr) {
  Write(LogLevel::Error, text, subject);
}
void Exception(const std::exception_ptr& exception);
void Exception(const std::exception& exception);

template <class... Args>
void InfoFormat(std::string_view pattern, const Args&... args) {
  Write(LogLevel::Info, Format(pattern, args...));
}
template <class... Args>
void WarningFormat(std::string_view pattern, const Args&... args) {
  Write(LogLevel::Warning, Format(pattern, args...));
}
template <class... Args>
void ErrorFormat(std::string_view pattern, const Args&... args) {
  Write(LogLevel::Error, Format(pattern, args...));
}

// Runs a callback of somebody else. What it throws is logged and goes no further. Returns whether it went well.
template <class Callback>
bool Guard(Callback&& callback) noexcept {
  try {
    callback();
    return true;
  } catch (...) {
    Exception(std::current_exception());
    return false;
  }
}

// Hears every message, on the thread that writes it, but never two at once. Once the subscription has ended, no call is
// under way any more. What a listener writes itself reaches the error stream only.
Subscription Listen(std::function<void(const LogMessage&)> listener);

}  // namespace Log
}  // namespace OrvikGames::Tamsic
