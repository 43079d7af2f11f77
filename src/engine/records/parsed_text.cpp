#include "parsed_text.h"

#include <algorithm>

#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

// No server comes near this depth; without a limit, a text of brackets alone could exhaust the stack.
constexpr std::size_t greatest_depth = 256;

// The parser's memory for so much text stays in the processor's cache.
constexpr std::size_t piece_size = 1 << 16;
// Each level of cutting goes through the text once more.
constexpr int cut_levels = 3;

// Where the string that begins at the quote is over.
std::size_t SkipString(std::string_view text, std::size_t quote) {
  std::size_t end = quote;
  do {
    end = text.find('"', end + 1);
    if (end == text.npos) return text.size();
  } while ((end - text.find_last_not_of('\\', end - 1)) % 2 == 0);
  return end + 1;
}

// The end of the first entries that fit into a piece, or else of the first one.
std::size_t EndOfPiece(std::string_view entries) {
  std::size_t at = 0, comma = entries.npos;
  int depth = 0;
  while (at < entries.size() && (at <= piece_size || comma == entries.npos)) {
    const char sign = entries[at];
    if (sign == ',' && depth == 0) comma = at;
    if (sign == '{' || sign == '[') ++depth;
    if (sign == '}' || sign == ']') --depth;
    at = sign == '"' ? SkipString(entries, at) : at + 1;
  }
  return at <= piece_size ? at : std::min(comma, entries.size());
}

// Of a single entry, unless its value is a plain one.
std::size_t StartOfValue(std::string_view entry) {
  std::size_t at = 0;
  while (at < entry.size() && entry[at] != '{' && entry[at] != '[') {
    at = entry[at] == '"' ? SkipString(entry, at) : at + 1;
  }
  return at;
}

}  // namespace

simdjson::dom::element TextParser::Parse(std::string_view text, std::string_view before, std::string_view after) {
  const auto check = [](simdjson::error_code error) {
    if (error) throw JsonError(std::string("malformed JSON: ") + simdjson::error_message(error));
  };
  padded_text_.assign(before).append(text).append(after);
  const std::size_t size = padded_text_.size();
  padded_text_.append(simdjson::SIMDJSON_PADDING, ' ');  // the parser looks beyond the end
  if (size > parser_.capacity()) check(parser_.allocate(size, greatest_depth));
  constexpr bool copy = false;
  simdjson::dom::element root;
  check(parser_.parse(padded_text_.data(), size, copy).get(root));
  return root;
}

std::optional<LargeText> LargeText::Of(std::string_view text, TextParser& parser, int level) {
  if (text.size() <= piece_size || level == cut_levels) return std::nullopt;
  text = Trim(text);
  const bool is_closed =
      (text.starts_with('{') && text.ends_with('}')) || (text.starts_with('[') && text.ends_with(']'));
  return is_closed ? std::optional(LargeText(text, parser, level)) : std::nullopt;
}

// Wherever the text is cut, it is well-formed if all pieces are: their entries, with commas between, are again those of
// an object or a list.
void LargeText::EachPiece(const Visit& visit) const {
  std::string_view rest = text_.substr(1, text_.size() - 2);
  for (std::size_t end = EndOfPiece(rest); end < rest.size(); end = EndOfPiece(rest)) {
    ReadPiece(rest.substr(0, end), visit);
    rest.remove_prefix(end + 1);
  }
  ReadPiece(rest, visit);
  is_checked_ = true;
}

void LargeText::ReadPiece(std::string_view piece, const Visit& visit) const {
  const std::size_t value = piece.size() > piece_size ? StartOfValue(piece) : 0;
  if (const auto large_value = Of(piece.substr(value), *parser_, level_ + 1)) {
    visit(ParseEntries(piece.substr(0, value), "null"), &*large_value);
    if (!large_value->is_checked_) large_value->EachPiece([](simdjson::dom::element, const LargeText*) {});
  } else {
    visit(ParseEntries(piece), nullptr);
  }
}

simdjson::dom::element LargeText::ParseEntries(std::string_view entries, std::string_view last_value) const {
  const bool is_blank = last_value.empty() && Trim(entries).empty();
  if (is_blank && entries.size() + 2 < text_.size()) throw JsonError("malformed JSON: a comma without an entry");
  return parser_->Parse(entries, text_.substr(0, 1), std::string(last_value) + text_.back());
}

Json::Kind TextValue::GetKind() const {
  if (large_) return large_->IsObject() ? Json::Kind::Object : Json::Kind::List;
  switch (element_.type()) {
    case simdjson::dom::element_type::NULL_VALUE:
      return Json::Kind::Null;
    case simdjson::dom::element_type::BOOL:
      return Json::Kind::Flag;
    case simdjson::dom::element_type::INT64:
      return Json::Kind::Integer;
    case simdjson::dom::element_type::UINT64:
    case simdjson::dom::element_type::DOUBLE:
      return Json::Kind::Number;
    case simdjson::dom::element_type::STRING:
      return Json::Kind::Text;
    case simdjson::dom::element_type::ARRAY:
      return Json::Kind::List;
    case simdjson::dom::element_type::OBJECT:
      return Json::Kind::Object;
  }
  return Json::Kind::Null;
}

Json TextValue::ToJson() const {
  switch (GetKind()) {
    case Json::Kind::Null:
      return {};
    case Json::Kind::Flag:
      return Flag();
    case Json::Kind::Integer:
      return Integer();
    case Json::Kind::Number:
      return Number();
    case Json::Kind::Text:
      return Text();
    case Json::Kind::List: {
      Json::List list;
      if (!large_) list.reserve(ListOf(element_).size());
      EachEntry([&](TextValue entry) { list.push_back(entry.ToJson()); });
      return list;
    }
    case Json::Kind::Object: {
      Json::Object object;
      if (!large_) object.Reserve(ObjectOf(element_).size());
      EachMember([&](std::string_view key, TextValue value) { object[key] = value.ToJson(); });
      return object;
    }
  }
  return {};
}

ParsedText::ParsedText(std::string_view text) {
  constexpr std::string_view byte_order_mark = "\xEF\xBB\xBF";
  if (text.starts_with(byte_order_mark)) text.remove_prefix(byte_order_mark.size());
  if (text.empty()) throw JsonError("the JSON text is empty");
  large_ = LargeText::Of(text, parser_);
  if (!large_) root_ = parser_.Parse(text);
}

}  // namespace OrvikGames::Tamsic
