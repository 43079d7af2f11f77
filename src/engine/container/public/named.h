#pragma once

#include <algorithm>
#include <cstddef>

namespace OrvikGames::Tamsic {

// A text or an enum value as a template argument.
template <class Value>
struct ConstantId {
  constexpr ConstantId(Value value) : value(value) {}
  Value value;
};
template <std::size_t size>
struct ConstantId<char[size]> {
  constexpr ConstantId(const char (&text)[size]) { std::copy_n(text, size, value); }
  char value[size];
};
template <std::size_t size>
ConstantId(const char (&)[size]) -> ConstantId<char[size]>;

// What a function needs under an id: [](Named<IClock, "battle"> clock) {...}. Otherwise like a T&.
template <class T, ConstantId id>
class Named {
 public:
  explicit Named(T& object) : object_(&object) {}

  T& Get() const { return *object_; }
  operator T&() const { return *object_; }
  T* operator->() const { return object_; }

 private:
  T* object_;
};

}  // namespace OrvikGames::Tamsic
