/*
 * Gives callers short logging methods that all end in the one virtual Write. WriteValue and
 * WriteFormat wrap the message in a LogText, which builds its string only when Get is called, so a
 * logger that drops the line spends nothing on formatting. The arguments themselves are still
 * evaluated at the call.
 */
#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/log/log.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

// The text of a log line, which is only put together if somebody writes it down.
class LogText {
 public:
  // Keeps only the address of the callable and a function that knows its type. The lambdas below
  // live until the call to Write has returned, so an implementation that needs the text later must
  // take the string from Get, not keep the LogText.
  template <class Make>
  explicit LogText(const Make& make)
      : make_(&make), call_([](const void* make) -> std::string { return (*static_cast<const Make*>(make))(); }) {}

  // Builds the text anew at each call.
  std::string Get() const { return call_(make_); }

 private:
  const void* make_;
  std::string (*call_)(const void* make);
};

// Where the game says what it does. Lines name class and method first: "SceneLoader::ActivateScene: ...". Any thread
// may write.
class IGameLogger {
 public:
  virtual ~IGameLogger() = default;

  virtual void Write(LogLevel level, const LogText& text, const ILogSubject* context) = 0;

  void Error(std::string_view message, const ILogSubject* context = nullptr) {
    WriteValue(LogLevel::Error, message, context);
  }
  void Warning(std::string_view message, const ILogSubject* context = nullptr) {
    WriteValue(LogLevel::Warning, message, context);
  }
  void Info(std::string_view message, const ILogSubject* context = nullptr) {
    WriteValue(LogLevel::Info, message, context);
  }
  void Exception(const std::exception_ptr& exception) { WriteValue(LogLevel::Exception, exception, nullptr); }

  template <class... Args>
  void ErrorFormat(std::string_view format, const Args&... args) {
    WriteFormat(LogLevel::Error, format, args...);
  }
  template <class... Args>
  void WarningFormat(std::string_view format, const Args&... args) {
    WriteFormat(LogLevel::Warning, format, args...);
  }
  template <class... Args>
  void InfoFormat(std::string_view format, const Args&... args) {
    WriteFormat(LogLevel::Info, format, args...);
  }

 private:
  template <class Value>
  void WriteValue(LogLevel level, const Value& value, const ILogSubject* context) {
    Write(level, LogText([&] { return ToText(value); }), context);
  }
  // Formatted lines carry no context, as the open list of arguments leaves no place for an
  // optional one after it.
  template <class... Args>
  void WriteFormat(LogLevel level, std::string_view format, const Args&... args) {
    Write(level, LogText([&] { return Format(format, args...); }), nullptr);
  }
};

}  // namespace OrvikGames::Tamsic
