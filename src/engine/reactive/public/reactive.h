#pragma once

// Streams of values, the way in which everything in the client tells the rest of it what is new: Observable<T> to
// listen to, subjects to publish with, and operators to put between them.
//
//   (repository_.Profile() | Map(&PlayerProfile::rank) | Distinct())
//       .Subscribe([this](int rank) { ShowRank(rank); })
//       .AddTo(subscriptions_);
#include "engine/reactive/combining.h"
#include "engine/reactive/observable.h"
#include "engine/reactive/operators.h"
#include "engine/reactive/sharing.h"
#include "engine/reactive/sources.h"
#include "engine/reactive/subject.h"
#include "engine/reactive/timing.h"
