#pragma once

// Streams of values, the way in which everything in the client tells the rest of it what is new: Observable<T> to
// listen to, subjects to publish with, and operators to put between them.
#include "engine/reactive/observable.h"
#include "engine/reactive/operators.h"
#include "engine/reactive/subject.h"
