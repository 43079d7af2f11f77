#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// A JSON text that is malformed, or a value that does not fit where it is read. The message begins with the path of the
// value: "cards[3].rank: expected a number".
class JsonError : public std::runtime_error {
 public:
  explicit JsonError(std::string problem) : JsonError(std::move(problem), {}) {}

  // The same error, seen from the object or list around it. The step is ".rank" or "[3]".
  JsonError Under(std::string_view step) const { return JsonError(problem_, std::string(step) + path_); }

 private:
  JsonError(std::string problem, std::string path);

  std::string problem_;
  std::string path_;
};

// A JSON document or any part of one. It is a plain value: copies are deep, and equality looks at the whole content.
// What is absent is no Json at all but a null pointer, so it stays apart from a JSON null.
//
//   Json settings = Json::Object{{"sound", true}, {"decks", Json::List{"war", "friendly"}}};
//   settings["limits"]["cards"] = 9;
//   if (const Json* limits = settings.Find("limits")) ...
class Json {
 public:
  using List = std::vector<Json>;
  using Object = OrderedMap<std::string, Json>;
  // In the order of the content's alternatives.
  enum class Kind { Null, Flag, Integer, Number, Text, List, Object };

  Json() = default;
  Json(std::nullptr_t) {}
  // Not defaulted here, since every file that touches a Json would compile them anew.
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(Json other) noexcept;
  ~Json();

  template <std::same_as<bool> T>
  Json(T value) : content_(value) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>) Json(T value) : content_(static_cast<std::int64_t>(value)) {}
  // A whole number is an integer, whatever it came as.
  Json(double value);
  Json(float value);
  Json(std::string value) : content_(std::move(value)) {}
  Json(std::string_view value) : content_(std::string(value)) {}
  Json(const char* value) : content_(std::string(value)) {}
  Json(List value) : content_(std::move(value)) {}
  Json(Object value) : content_(std::move(value)) {}

  // Throws JsonError. A byte-order mark at the start is dropped.
  static Json Parse(std::string_view text);
  // Compact UTF-8. The same content gives the same text.
  friend std::string ToText(const Json& json);

  Kind GetKind() const { return static_cast<Kind>(content_.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }

  // The content, if it is of that kind.
  std::optional<bool> AsFlag() const;
  std::optional<std::int64_t> AsInteger() const;
  std::optional<double> AsNumber() const;
  const std::string* AsText() const { return std::get_if<std::string>(&content_); }
  const List* AsList() const { return std::get_if<List>(&content_); }
  List* AsList() { return std::get_if<List>(&content_); }
  const Object* AsObject() const { return std::get_if<Object>(&content_); }
  Object* AsObject() { return std::get_if<Object>(&content_); }

  // The member of an object; null when there is none, or when this is no object.
  const Json* Find(std::string_view key) const;
  Json* Find(std::string_view key) { return const_cast<Json*>(std::as_const(*this).Find(key)); }
  // The member of an object, added as null if need be. A null turns into an object; anything else throws JsonError.
  Json& operator[](std::string_view key);

  bool operator==(const Json& other) const;

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> content_;
};

// Without the members of its objects, at any depth, that are null or that `is_unwanted` picks.
Json WithoutNulls(Json json, bool (*is_unwanted)(std::string_view key, const Json& value) = nullptr);

}  // namespace OrvikGames::Tamsic
