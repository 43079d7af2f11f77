#include "engine/text/format.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <typeinfo>

#include <cxxabi.h>

namespace OrvikGames::Tamsic {
namespace {

template <class T>
std::string NumberText(T value) {
  char buffer[32];
  const auto result = std::to_chars(buffer, buffer + sizeof buffer, value);
  return {buffer, result.ptr};
}

std::string TypeName(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 ? name.get() : type.name();
}

}  // namespace

std::string ToText(bool value) {
  return value ? "True" : "False";
}
std::string ToText(long long value) {
  return NumberText(value);
}
std::string ToText(unsigned long long value) {
  return NumberText(value);
}
std::string ToText(float value) {
  return NumberText(value);
}
std::string ToText(double value) {
  return NumberText(value);
}
std::string ToText(const std::exception& value) {
  return TypeName(typeid(value)) + ": " + value.what();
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
      if (error == std::errc() && next != end && *next == '}' && index < arguments.size()) {
        result += arguments.begin()[index];
        i = static_cast<std::size_t>(next - pattern.data());
        continue;
      }
    }
    result += c;
  }
  return result;
}

}  // namespace OrvikGames::Tamsic
