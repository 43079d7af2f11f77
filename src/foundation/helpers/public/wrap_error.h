#pragma once

#include <exception>
#include <functional>

#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// Runs a routine, and ends quietly if that fails: the logger hears of it, then the callback. Either may be missing.
Routine WrapError(Routine routine, std::function<void(const std::exception_ptr&)> on_error = nullptr,
                  IGameLogger* logger = nullptr);

}  // namespace OrvikGames::Tamsic
