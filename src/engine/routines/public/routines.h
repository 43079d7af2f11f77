#pragma once

// Routines, the way in which the client does what takes several frames: Routine to write one, RoutineRunner to start
// it, and what it can wait for.
#include "engine/routines/routine.h"
#include "engine/routines/routine_runner.h"
#include "engine/routines/state_machine.h"
#include "engine/routines/streams.h"
#include "engine/routines/waits.h"
