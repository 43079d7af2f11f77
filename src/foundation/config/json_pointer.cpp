/*
 * Finds a value inside a JSON document by a path such as "/clans/0". Get() takes one key after
 * another off the path with PopFront() and steps down with GetImmediateChild(), until the path is
 * used up or a child is missing. What is missing gives null, but a broken escape on the way throws
 * std::invalid_argument.
 */
#include "foundation/config/json_pointer.h"

#include <algorithm>
#include <stdexcept>

#include "engine/records/json.h"
#include "engine/text/parse_number.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

// Spaces, a sign and leading zeros are allowed.
std::optional<std::size_t> ParseIndex(std::string_view text) {
  text = Trim(text);
  const bool is_negative = text.starts_with('-');
  if (is_negative || text.starts_with('+')) text.remove_prefix(1);
  const std::optional<std::size_t> index = ParseNumber<std::size_t>(text);
  // "-0" counts as 0, while "-1" is no index.
  return is_negative && index != 0u ? std::nullopt : index;
}

}  // namespace

const Json* JSONPointer::Get(const Json& json, std::string_view path) {
  const Json* node = &json;
  while (node) {
    const std::optional<std::string> key = PopFront(path);
    if (!key) break;
    node = GetImmediateChild(*node, *key);
  }
  return node;
}

std::optional<std::string> JSONPointer::PopFront(std::string_view& path) {
  // A lone "/" ends the walk, so it stands for the whole document, and "/clans/" means the same as
  // "/clans".
  if (path.size() < 2 || path.front() != '/') return std::nullopt;
  const std::size_t end = std::min(path.find('/', 1), path.size());
  const std::string_view name = path.substr(1, end - 1);
  // From "/clans/0" this takes "clans" and leaves "/0". After the last key "/" is left, which ends
  // the walk at the next call.
  path = end == path.size() ? "/" : path.substr(end);
  // Unescaping waits until the path is split, so that "a~1b" stays one key, "a/b".
  return Unescape(name);
}

const Json* JSONPointer::GetImmediateChild(const Json& node, std::string_view key) {
  const Json::List* const list = node.AsList();
  if (!list) return node.Find(key);
  const std::optional<std::size_t> index = ParseIndex(key);
  // An index past the end gives null, just like text that is no index.
  return index && *index < list->size() ? &(*list)[*index] : nullptr;
}

std::string JSONPointer::Unescape(std::string_view escaped) {
  std::string name;
  // One pass handles both escapes, so "~01" becomes "~1" and not "/".
  for (auto letter = escaped.begin(); letter != escaped.end(); ++letter) {
    if (*letter != '~') {
      name += *letter;
      continue;
    }
    if (++letter == escaped.end()) throw std::invalid_argument("escaped: unexpected end of escaped string");
    if (*letter != '0' && *letter != '1') throw std::invalid_argument("escaped: unexpected escape");
    name += *letter == '0' ? '~' : '/';
  }
  return name;
}

std::string JSONPointer::Join(std::initializer_list<std::string_view> paths) {
  std::string joined;
  std::string_view previous;
  for (const std::string_view path : paths) {
    // A slash is added only where neither side brings one: "clans" and "rank" become
    // "/clans/rank". The parts are not escaped here, so a key that contains a slash must come as
    // "~1".
    if (!path.starts_with('/') && !previous.ends_with('/')) joined += '/';
    joined += path;
    previous = path;
  }
  return joined;
}

}  // namespace OrvikGames::Tamsic
