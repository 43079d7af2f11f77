#pragma once

#include <atomic>

#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

// Writes to the log of the process.
class EngineLogger final : public IGameLogger {
 public:
  void Write(LogLevel level, const LogText& text, const ILogSubject* context) override {
    Log::Write(level, text.Get(), context);
  }
};

// Passes everything on to another logger, and drops it while there is none. So the client can be silenced without
// anybody who writes having to know.
class SwitchableLogger final : public IGameLogger {
 public:
  IGameLogger* Logger() const { return logger_; }
  // A line that another thread is writing may still go to the one before, which must therefore stay alive.
  void SetLogger(IGameLogger* logger) { logger_ = logger; }

  void Write(LogLevel level, const LogText& text, const ILogSubject* context) override {
    if (IGameLogger* const logger = logger_) logger->Write(level, text, context);
  }

 private:
  std::atomic<IGameLogger*> logger_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
