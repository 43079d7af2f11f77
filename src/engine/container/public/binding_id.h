#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Tells apart several bindings of one contract: a text, an enum value, or any object, such as a data asset, that is
// compared by identity. An empty text or object is no id at all, which is what most bindings have.
class BindingId {
 public:
  BindingId() = default;
  BindingId(std::string_view text) : text_(text) {}
  BindingId(const std::string& text) : text_(text) {}
  BindingId(const char* text) : text_(text) {}
  template <class Enum, class = std::enable_if_t<std::is_enum_v<Enum>>>
  BindingId(Enum value) : type_(typeid(Enum)), number_(static_cast<long long>(value)) {}
  template <class T>
  BindingId(const Shared<T>& object)
      : type_(object ? typeid(std::remove_const_t<T>*) : typeid(void)), object_(object) {}

  bool operator==(const BindingId& other) const;
  // For messages: empty when there is no id.
  std::string ToText() const;

 private:
  std::type_index type_ = typeid(void);
  std::string text_;
  long long number_ = 0;
  // Kept alive, lest another object takes its address.
  Shared<const void> object_;
};

}  // namespace OrvikGames::Tamsic
