#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/numbers.h"

namespace OrvikGames::Tamsic {

// A value over time, written as its keys: "0: 0 40; 0.3: 0 0 out; 1: 0 -8". A word after a value says how the way to it
// is paced; without one the pace is even.
class Keys {
 public:
  enum class Pace {
    Even,
    In,      // "in": starts slowly
    Out,     // "out": arrives slowly
    Smooth,  // "smooth": both
    Spring,  // "spring": goes a little too far and comes back
    Jump,    // "jump": waits, and is there at once
  };
  // What comes before the first key and after the last one.
  enum class Ends {
    Hold,          // the value stands still
    Loop,          // the same again
    BackAndForth,  // the same backwards, then again
  };
  struct Key {
    float time = 0;
    Numbers value;
    Pace pace = Pace::Even;

    bool operator==(const Key&) const = default;
  };

  bool operator==(const Keys&) const = default;
  // Throws std::invalid_argument.
  static Keys Parse(std::string_view text);
  std::string ToText() const;

  const std::vector<Key>& All() const { return keys_; }
  bool IsEmpty() const { return keys_.empty(); }
  float LastTime() const { return keys_.empty() ? 0 : keys_.back().time; }
  // There must be a key.
  Numbers At(float time, Ends ends = Ends::Hold) const;

 private:
  float Within(float time, Ends ends) const;

  std::vector<Key> keys_;
};

// Keys whose values are of one type. Without any, it gives the default of that type.
template <class T>
struct KeysOf {
  Keys keys;

  bool operator==(const KeysOf&) const = default;
  T At(float time, Keys::Ends ends = Keys::Ends::Hold) const {
    return keys.IsEmpty() ? T() : keys.At(time, ends).template As<T>();
  }
};
using Curve = KeysOf<float>;
using Gradient = KeysOf<Colour>;

template <>
struct TextForm<Keys> {
  static Keys Parse(std::string_view text) { return Keys::Parse(text); }
  static std::string ToText(const Keys& keys) { return keys.ToText(); }
};

template <class T>
struct TextForm<KeysOf<T>> {
  static KeysOf<T> Parse(std::string_view text) {
    KeysOf<T> typed = {Keys::Parse(text)};
    typed.At(0);  // throws where the values are of another type
    return typed;
  }
  static std::string ToText(const KeysOf<T>& typed) { return typed.keys.ToText(); }
};

}  // namespace OrvikGames::Tamsic
