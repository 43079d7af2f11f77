#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include <simdjson.h>

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// simdjson turns a text into one flat array, checking it on the way. That is faster than walking the text with its
// on-demand parser, and finds what is malformed also where nobody reads.
class TextParser {
 public:
  // Throws JsonError. The result lasts until the next text, which takes the same memory.
  simdjson::dom::element Parse(std::string_view text, std::string_view before = "", std::string_view after = "");

 private:
  std::string padded_text_;
  simdjson::dom::parser parser_;
};

// An object or a list that is parsed piece by piece. The parser touches several times the size of its text in memory,
// and that can take longer than all the reading.
class LargeText {
 public:
  // The entries, in their object or list. If there is but one whose value is large too, a null holds its place.
  using Visit = std::function<void(simdjson::dom::element entries, const LargeText* large_value)>;

  // None if the text had better be parsed as a whole.
  static std::optional<LargeText> Of(std::string_view text, TextParser& parser, int level = 0);

  bool IsObject() const { return text_.front() == '{'; }
  void EachPiece(const Visit& visit) const;

 private:
  LargeText(std::string_view text, TextParser& parser, int level) : text_(text), parser_(&parser), level_(level) {}
  void ReadPiece(std::string_view piece, const Visit& visit) const;
  simdjson::dom::element ParseEntries(std::string_view entries, std::string_view last_value = "") const;

  std::string_view text_;
  TextParser* parser_;
  int level_;
  mutable bool is_checked_ = false;  // what nobody reads must be well-formed too
};

// A value in a text. What is read of it may be gone once its visitor returns.
class TextValue {
 public:
  explicit TextValue(simdjson::dom::element element) : element_(element) {}
  explicit TextValue(const LargeText& large) : large_(&large) {}

  Json::Kind GetKind() const;
  bool Flag() const { return element_.get_bool().value_unsafe(); }
  std::int64_t Integer() const { return element_.get_int64().value_unsafe(); }
  double Number() const { return element_.get_double().value_unsafe(); }
  std::string_view Text() const { return element_.get_string().value_unsafe(); }

  template <class Visit>
  void EachEntry(Visit visit) const {
    EachPiece([&](simdjson::dom::element entries, const LargeText* large_value) {
      if (large_value) return visit(TextValue(*large_value));
      for (const simdjson::dom::element entry : ListOf(entries)) visit(TextValue(entry));
    });
  }
  template <class Visit>
  void EachMember(Visit visit) const {
    EachPiece([&](simdjson::dom::element members, const LargeText* large_value) {
      for (const auto [key, value] : ObjectOf(members)) {
        // The key would not outlast the reading of the value.
        if (large_value) return visit(std::string(key), TextValue(*large_value));
        visit(key, TextValue(value));
      }
    });
  }

  Json ToJson() const;

 private:
  static simdjson::dom::array ListOf(simdjson::dom::element list) { return list.get_array().value_unsafe(); }
  static simdjson::dom::object ObjectOf(simdjson::dom::element object) { return object.get_object().value_unsafe(); }
  template <class Visit>
  void EachPiece(Visit visit) const {
    large_ ? large_->EachPiece(visit) : visit(element_, nullptr);
  }

  simdjson::dom::element element_;
  const LargeText* large_ = nullptr;
};

// Throws JsonError where the text is malformed, at the latest when all of it has been visited.
class ParsedText {
 public:
  explicit ParsedText(std::string_view text);

  TextValue Root() const { return large_ ? TextValue(*large_) : TextValue(root_); }

 private:
  TextParser parser_;
  std::optional<LargeText> large_;
  simdjson::dom::element root_;
};

}  // namespace OrvikGames::Tamsic
