#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

// A logger that keeps its lines for the test.
class LogBook final : public IGameLogger {
 public:
  void Write(LogLevel level, const LogText& text, const ILogSubject*) override {
    const std::lock_guard lock(mutex_);
    lines_.emplace_back(level, text.Get());
  }

  // The lines of at least this level since the last call.
  std::vector<std::string> Take(LogLevel least = LogLevel::Warning) {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> taken;
    for (auto& [level, text] : std::exchange(lines_, {})) {
      if (level >= least) taken.push_back(std::move(text));
    }
    return taken;
  }

 private:
  std::mutex mutex_;
  std::vector<std::pair<LogLevel, std::string>> lines_;
};

}  // namespace OrvikGames::Tamsic
