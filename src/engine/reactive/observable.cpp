/*
 * Builds the untyped stream around a shared source: copies share it, while construction from a
 * step wraps it in a new one and leaves the other stream as it was.
 */
#include "engine/reactive/observable.h"

#include "engine/reactive/sources.h"

namespace OrvikGames::Tamsic {

AnyObservable::AnyObservable() : core_(MakeNever()) {}
AnyObservable::AnyObservable(Shared<SourceCore> core) : core_(std::move(core)) {}
AnyObservable::AnyObservable(const AnyObservable& source, std::unique_ptr<StepCore> step)
    : core_(MakeOperator(source.core_, std::move(step))) {}
AnyObservable::AnyObservable(const AnyObservable& other) = default;
AnyObservable& AnyObservable::operator=(const AnyObservable& other) = default;
AnyObservable::~AnyObservable() = default;

}  // namespace OrvikGames::Tamsic
