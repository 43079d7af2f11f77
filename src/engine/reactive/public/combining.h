#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/reactive/operators.h"

// Streams made of several. What changes an input while a result is on its way, be it another thread or whoever hears
// the result, is kept and comes after it.

namespace OrvikGames::Tamsic {

// How the streams of a stream become one.
enum class Flattening {
  AllAtOnce,
  OneAfterTheOther,
  NewestOnly,  // a new one ends the one before
};

// One value of each input, in their order.
class Combination {
 public:
  explicit Combination(const Boxed* values) : values_(values) {}

  template <class T>
  const T& At(std::size_t index) const {
    return *static_cast<const T*>(values_[index].get());
  }

 private:
  const Boxed* values_;
};

struct CombinedInput {
  const AnyObservable& source;
  BoxValue box;
};

// The untyped halves of the operators below.
Shared<SourceCore> Flatten(Flattening how, const Observable<AnyObservable>& streams, BoxValue box);
Observable<AnyObservable> ListOf(std::vector<AnyObservable> streams);
Observable<Combination> LatestOf(std::initializer_list<CombinedInput> inputs);
Observable<Combination> LatestOf(const std::vector<AnyObservable>& sources, BoxValue box);
Observable<Combination> PairsOf(std::initializer_list<CombinedInput> inputs);
Observable<Combination> NewestPairsOf(std::initializer_list<CombinedInput> inputs);
Observable<Combination> WithLatestOf(CombinedInput other, CombinedInput source);

template <class F>
auto FlattenWith(Flattening how, F f) {
  return [how, f = std::move(f)]<class T>(const Observable<T>& source) {
    using R = typename std::remove_cvref_t<std::invoke_result_t<F&, const T&>>::Value;
    const auto streams = HandleEach<AnyObservable>(
        source, [f](const T& value, Emit<AnyObservable> emit) mutable { emit(std::invoke(f, value)); });
    return Observable<R>(Flatten(how, streams, &Box<R>));
  };
}

// Makes a stream of each value and passes on what they say: of all of them, of one after the other, or of the newest.
template <class F>
auto FlatMap(F f) {
  return FlattenWith(Flattening::AllAtOnce, std::move(f));
}
template <class F>
auto ConcatMap(F f) {
  return FlattenWith(Flattening::OneAfterTheOther, std::move(f));
}
template <class F>
auto SwitchMap(F f) {
  return FlattenWith(Flattening::NewestOnly, std::move(f));
}

// For a stream of streams: hears the newest one.
inline auto Switch() {
  return SwitchMap(std::identity());
}

template <class T>
Observable<T> Merge(const std::vector<Observable<T>>& streams) {
  return Observable<T>(Flatten(Flattening::AllAtOnce, ListOf({streams.begin(), streams.end()}), &Box<T>));
}
template <class T, std::derived_from<Observable<T>>... More>
Observable<T> Merge(const Observable<T>& first, const More&... more) {
  return Merge(std::vector<Observable<T>>{first, more...});
}

// Each stream is subscribed to when the one before it has completed.
template <class T>
Observable<T> Concat(const std::vector<Observable<T>>& streams) {
  return Observable<T>(Flatten(Flattening::OneAfterTheOther, ListOf({streams.begin(), streams.end()}), &Box<T>));
}
template <class T, std::derived_from<Observable<T>>... More>
Observable<T> Concat(const Observable<T>& first, const More&... more) {
  return Concat(std::vector<Observable<T>>{first, more...});
}

// The common half of the overloads below.
template <class F, std::size_t... index, class... T>
auto Combine(Observable<Combination> (*how)(std::initializer_list<CombinedInput>), const F& f,
             std::index_sequence<index...>, const Observable<T>&... inputs) {
  using R = std::remove_cvref_t<std::invoke_result_t<F&, const T&...>>;
  return HandleEach<R>(how({{inputs, &Box<T>}...}),
                       [f](const Combination& values, Emit<R> emit) mutable { emit(f(values.At<T>(index)...)); });
}

// The newest values of two to seven streams, each time that one of them changes, once all have one:
//
//   CombineLatest(rank_, deck_, [](int rank, const Shared<const Deck>& deck) { return MakeModel(rank, *deck); })
//
// Completes when all inputs have, or when one has without ever having had a value.
template <class A, class B, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<2>(), a, b);
}
template <class A, class B, class C, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<3>(), a, b, c);
}
template <class A, class B, class C, class D, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const Observable<D>& d,
                   const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<4>(), a, b, c, d);
}
template <class A, class B, class C, class D, class E, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const Observable<D>& d,
                   const Observable<E>& e, const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<5>(), a, b, c, d, e);
}
template <class A, class B, class C, class D, class E, class G, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const Observable<D>& d,
                   const Observable<E>& e, const Observable<G>& g, const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<6>(), a, b, c, d, e, g);
}
template <class A, class B, class C, class D, class E, class G, class H, class F>
auto CombineLatest(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const Observable<D>& d,
                   const Observable<E>& e, const Observable<G>& g, const Observable<H>& h, const F& f) {
  return Combine(&LatestOf, f, std::make_index_sequence<7>(), a, b, c, d, e, g, h);
}

// The same for a list of streams. Without any, there is one empty list.
template <class T>
Observable<std::vector<T>> CombineLatest(const std::vector<Observable<T>>& streams) {
  return HandleEach<std::vector<T>>(LatestOf({streams.begin(), streams.end()}, &Box<T>),
                                    [count = streams.size()](const Combination& values, Emit<std::vector<T>> emit) {
                                      std::vector<T> list;
                                      list.reserve(count);
                                      for (std::size_t i = 0; i < count; ++i) list.push_back(values.At<T>(i));
                                      emit(list);
                                    });
}

// The first values together, then the second ones, and so on: for requests that are sent at once and needed together.
template <class A, class B, class F>
auto Zip(const Observable<A>& a, const Observable<B>& b, const F& f) {
  return Combine(&PairsOf, f, std::make_index_sequence<2>(), a, b);
}
template <class A, class B, class C, class F>
auto Zip(const Observable<A>& a, const Observable<B>& b, const Observable<C>& c, const F& f) {
  return Combine(&PairsOf, f, std::make_index_sequence<3>(), a, b, c);
}

// The same with the newest values only: a click waits for the next error, and an error for the next click, but no later
// click finds it again.
template <class A, class B, class F>
auto ZipLatest(const Observable<A>& a, const Observable<B>& b, const F& f) {
  return Combine(&NewestPairsOf, f, std::make_index_sequence<2>(), a, b);
}

// Joins each value with the newest one of another stream, whose changes alone say nothing. What comes before that has a
// value is dropped:
//
//   clicks | ZipWithLatest(profile_, [](Unit, const Shared<const PlayerProfile>& profile) { return profile->rank; })
template <class B, class F>
auto ZipWithLatest(const Observable<B>& other, F f) {
  return [other, f = std::move(f)]<class A>(const Observable<A>& source) {
    using R = std::remove_cvref_t<std::invoke_result_t<F&, const A&, const B&>>;
    return HandleEach<R>(
        WithLatestOf({other, &Box<B>}, {source, &Box<A>}),
        [f](const Combination& values, Emit<R> emit) mutable { emit(f(values.At<A>(1), values.At<B>(0))); });
  };
}

// Runs streams of any types side by side: WhenAll({login, settings, cards}). One Unit when all have completed; the
// first failure ends them all.
Observable<Unit> WhenAll(const std::vector<AnyObservable>& streams);

}  // namespace OrvikGames::Tamsic
