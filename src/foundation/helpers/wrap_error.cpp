/*
 * Awaits a routine and catches whatever it throws, so whoever awaits the wrapper goes on as if it
 * had ended well.
 */
#include "foundation/helpers/wrap_error.h"

#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

Routine WrapError(Routine routine, std::function<void(const std::exception_ptr&)> on_error, IGameLogger* logger) {
  try {
    co_await std::move(routine);
  } catch (...) {
    if (logger) logger->Exception(std::current_exception());
    if (on_error) on_error(std::current_exception());
  }
}

}  // namespace OrvikGames::Tamsic
