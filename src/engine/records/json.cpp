/*
 * Holds JSON values, turns them into text and strips them of unwanted entries. The constructors
 * settle the form of a number, so that whole doubles within range are stored as integers, and the
 * accessors, the comparison and the writer build on that. ToText walks a value recursively and
 * appends to a single string.
 */
#include "engine/records/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

namespace OrvikGames::Tamsic {
namespace {

template <class Number>
void AppendNumber(Number value, std::string& text) {
  // Long enough for either kind: a 64-bit integer takes up to 20 characters, the shortest form of
  // a double up to 24.
  char buffer[32];
  text.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

void AppendEscaped(char c, std::string& text) {
  switch (c) {
    case '"':
      text += "\\\"";
      break;
    case '\\':
      text += "\\\\";
      break;
    case '\n':
      text += "\\n";
      break;
    case '\r':
      text += "\\r";
      break;
    case '\t':
      text += "\\t";
      break;
    default: {
      char buffer[8];
      std::snprintf(buffer, sizeof buffer, "\\u%04x", static_cast<unsigned>(c));
      text += buffer;
    }
  }
}

void AppendQuoted(std::string_view value, std::string& text) {
  text += '"';
  // The cast matters where char is signed: bytes of UTF-8 text from 0x80 up would be negative
  // there and pass for control characters.
  const auto is_special = [](char c) { return static_cast<unsigned char>(c) < 0x20 || c == '"' || c == '\\'; };
  while (true) {
    const auto special = std::ranges::find_if(value, is_special);
    text.append(value.begin(), special);
    if (special == value.end()) break;
    AppendEscaped(*special, text);
    value = {special + 1, value.end()};
  }
  text += '"';
}

void Append(const Json& json, std::string& text) {
  switch (json.GetKind()) {
    case Json::Kind::Null:
      text += "null";
      break;
    case Json::Kind::Flag:
      text += *json.AsFlag() ? "true" : "false";
      break;
    case Json::Kind::Integer:
      AppendNumber(*json.AsInteger(), text);
      break;
    case Json::Kind::Number:
      AppendNumber(*json.AsNumber(), text);
      break;
    case Json::Kind::Text:
      AppendQuoted(*json.AsText(), text);
      break;
    case Json::Kind::List: {
      char separator = '[';
      for (const Json& entry : *json.AsList()) {
        // The first round writes the bracket and leaves a comma for the rounds after it. If the
        // separator is still the bracket afterwards, the list was empty and nothing has been
        // written yet.
        text += std::exchange(separator, ',');
        Append(entry, text);
      }
      text += separator == '[' ? "[]" : "]";
      break;
    }
    case Json::Kind::Object: {
      char separator = '{';
      for (const auto& [key, value] : *json.AsObject()) {
        text += std::exchange(separator, ',');
        AppendQuoted(key, text);
        text += ':';
        Append(value, text);
      }
      text += separator == '{' ? "{}" : "}";
      break;
    }
  }
}

}  // namespace

JsonError::JsonError(std::string problem, std::string path)
    : std::runtime_error(path.empty() ? problem : path.substr(path.starts_with('.')) + ": " + problem),
      problem_(std::move(problem)),
      path_(std::move(path)) {}

Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json::~Json() = default;

// Swaps, since the new content may come out of the old one.
Json& Json::operator=(Json other) noexcept {
  content_.swap(other.content_);
  return *this;
}

bool Json::operator==(const Json& other) const {
  // Kinds must match as well as values. A Json made from 2.0 still equals one that holds the
  // integer 2, since the constructor stores it as an integer.
  return content_ == other.content_;
}

Json::Json(double value) {
  constexpr double limit = 9'223'372'036'854'775'808.0;  // 2 to the power of 63
  if (!std::isfinite(value)) return;                     // JSON has no such number
  // The upper limit is left out because 2 to the power of 63 is one more than the largest
  // std::int64_t, while the lower limit itself fits. So 2.0 becomes the integer 2, and 2.5 stays a
  // double.
  if (value >= -limit && value < limit && value == std::trunc(value)) {
    content_ = static_cast<std::int64_t>(value);
  } else {
    content_ = value;
  }
}

// Goes through the shortest text, so that 0.1 stays 0.1.
Json::Json(float value) : Json(static_cast<double>(value)) {
  // Whole and non-finite values were settled by the other constructor. Widened directly, 0.1f
  // would be 0.10000000149011612; its shortest text "0.1" reads back as the double 0.1.
  if (GetKind() != Kind::Number) return;
  char buffer[32];
  double shortest = 0;
  std::from_chars(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr, shortest);
  content_ = shortest;
}

std::optional<bool> Json::AsFlag() const {
  const bool* flag = std::get_if<bool>(&content_);
  return flag ? std::optional(*flag) : std::nullopt;
}

std::optional<std::int64_t> Json::AsInteger() const {
  const std::int64_t* integer = std::get_if<std::int64_t>(&content_);
  return integer ? std::optional(*integer) : std::nullopt;
}

std::optional<double> Json::AsNumber() const {
  // Integers count as numbers here, though beyond 2 to the power of 53 a double may have to round
  // them. AsInteger does not convert the other way.
  if (const std::int64_t* integer = std::get_if<std::int64_t>(&content_)) return static_cast<double>(*integer);
  const double* number = std::get_if<double>(&content_);
  return number ? std::optional(*number) : std::nullopt;
}

const Json* Json::Find(std::string_view key) const {
  const Object* object = AsObject();
  // Null if this is no object or the key is missing; a key that holds a JSON null still gives a
  // pointer.
  return object ? object->Find(key) : nullptr;
}

Json& Json::operator[](std::string_view key) {
  // A null turns into an object on first use, so nested keys can be assigned from nothing. Other
  // kinds throw.
  if (IsNull()) content_ = Object();
  Object* object = AsObject();
  if (!object) throw JsonError("expected an object");
  return (*object)[key];
}

std::string ToText(const Json& json) {
  std::string text;
  Append(json, text);
  return text;
}

Json WithoutNulls(Json json, bool (*is_unwanted)(std::string_view key, const Json& value)) {
  if (Json::List* const list = json.AsList()) {
    // Nulls directly in a list stay, so that the other entries keep their positions.
    for (Json& entry : *list) entry = WithoutNulls(std::move(entry), is_unwanted);
  } else if (Json::Object* const object = json.AsObject()) {
    Json::Object kept;
    kept.Reserve(object->size());
    for (auto& [key, value] : *object) {
      // The filter is optional, and sees the value before its own nulls are removed. An object
      // that loses all its keys stays as an empty one: {"a":null,"b":{"c":null}} becomes {"b":{}}.
      if (value.IsNull() || (is_unwanted && is_unwanted(key, value))) continue;
      kept[key] = WithoutNulls(std::move(value), is_unwanted);
    }
    return kept;
  }
  return json;
}

}  // namespace OrvikGames::Tamsic
