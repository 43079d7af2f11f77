#pragma once

#include <concepts>
#include <exception>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace OrvikGames::Tamsic {

std::string ToText(bool value);
std::string ToText(char value);
std::string ToText(long long value);
std::string ToText(unsigned long long value);
// No more digits than it takes to read back to the same number, with a point whatever the locale. Only very large and
// very small numbers have an exponent.
std::string ToText(float value);
std::string ToText(double value);
// The type of the exception and its message.
std::string ToText(const std::exception& value);
std::string ToText(const std::exception_ptr& value);
inline std::string ToText(std::string_view value) {
  return std::string(value);
}
inline std::string ToText(const char* value) {
  return value ? value : "";
}
// Any other pointer would turn into a bool.
std::string ToText(const void* value) = delete;

template <std::integral T>
std::string ToText(T value) {
  if constexpr (std::signed_integral<T>) {
    return ToText(static_cast<long long>(value));
  } else {
    return ToText(static_cast<unsigned long long>(value));
  }
}

template <class T>
requires std::is_enum_v<T> std::string ToText(T value) {
  return ToText(static_cast<std::underlying_type_t<T>>(value));
}

template <class T>
std::string ToText(const std::optional<T>& value) {
  return value ? ToText(*value) : std::string();
}

// Fills "{0}", "{1}", ... of a pattern with the arguments; "{{" and "}}" stand for single braces. Patterns also come
// from text tables and servers: what does not name an argument stays as it is, and nothing here throws.
std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  return FormatTexts(pattern, {ToText(args)...});
}

}  // namespace OrvikGames::Tamsic
