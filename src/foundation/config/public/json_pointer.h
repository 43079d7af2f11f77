#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

class Json;

// Paths into a document: "/frontend/screens/0". In a name, "~1" stands for a slash and "~0" for a tilde; any other
// tilde throws std::invalid_argument. A slash at the end adds nothing, and a path that does not begin with one names
// the whole document.
namespace JSONPointer {

// Null if there is no such node.
const Json* Get(const Json& json, std::string_view path);

// Takes the first name off the path, if it has one.
std::optional<std::string> PopFront(std::string_view& path);
const Json* GetImmediateChild(const Json& node, std::string_view key);
std::string Unescape(std::string_view escaped);

// With slashes where they are missing. Nothing is escaped.
std::string Join(std::initializer_list<std::string_view> paths);

}  // namespace JSONPointer
}  // namespace OrvikGames::Tamsic
