/*
 * Writes values as text and puts such texts into patterns. Numbers go through std::to_chars, which
 * knows no locale, and exceptions get the name of their type from Demangle. FormatTexts walks over
 * the pattern once and never over what it has inserted, so braces inside an argument stay as they
 * are.
 */
#include "engine/text/format.h"

#include <charconv>
#include <cmath>
#include <typeinfo>

#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {
namespace {

template <class T, class... Form>
std::string NumberText(T value, Form... form) {
  char buffer[32];
  // The error is not looked at because the buffer suffices: the longest texts, such as
  // "-1.7976931348623157e+308", take 24 characters. A form that writes more needs a larger buffer.
  const auto result = std::to_chars(buffer, buffer + sizeof buffer, value, form...);
  return {buffer, result.ptr};
}

// The shortest form would write 100000 as "1e+05".
template <class T>
std::string FractionText(T value) {
  const T size = std::abs(value);
  // Zero lies below the lower bound and needs its own test. Infinity and NaN fail both tests, and
  // come out as "inf" and "nan" in either form.
  const bool is_plain = size == 0 || (size >= T(1e-5) && size < T(1e16));
  return NumberText(value, is_plain ? std::chars_format::fixed : std::chars_format::scientific);
}

}  // namespace

std::string ToText(bool value) {
  return value ? "True" : "False";
}
std::string ToText(char value) {
  return std::string(1, value);
}
std::string ToText(long long value) {
  return NumberText(value);
}
std::string ToText(unsigned long long value) {
  return NumberText(value);
}
std::string ToText(float value) {
  return FractionText(value);
}
std::string ToText(double value) {
  return FractionText(value);
}
std::string ToText(const std::exception& value) {
  // Through a reference, typeid finds the class of the actual object, not std::exception.
  return Demangle(typeid(value).name()) + ": " + value.what();
}

std::string ToText(const std::exception_ptr& value) {
  if (!value) return "";
  try {
    std::rethrow_exception(value);
  } catch (const std::exception& e) {
    return ToText(e);
  } catch (...) {
    return "an exception of an unknown type";
  }
}

std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments) {
  std::string result;
  result.reserve(pattern.size() + 16 * arguments.size());
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    // Doubled braces must be handled before placeholders, or "{{0}}" would be filled instead of
    // becoming "{0}".
    if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
      result += c;
      ++i;
      continue;
    }
    if (c == '{') {
      std::size_t index = 0;
      const char* const begin = pattern.data() + i + 1;
      const char* const end = pattern.data() + pattern.size();
      const auto [next, error] = std::from_chars(begin, end, index);
      // With two arguments, "{7}" fails here: its brace is copied below and the rest follows as
      // plain characters.
      if (error == std::errc() && next != end && *next == '}' && index < arguments.size()) {
        result += arguments.begin()[index];
        // Leaves i on the closing brace, which the loop then steps over.
        i = static_cast<std::size_t>(next - pattern.data());
        continue;
      }
    }
    result += c;
  }
  return result;
}

}  // namespace OrvikGames::Tamsic
