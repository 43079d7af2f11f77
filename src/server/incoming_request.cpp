/*
 * Cuts complete HTTP requests off the front of a buffer and decodes their targets when asked.
 * TakeFrom() leaves the buffer as it is until head and body have arrived, so its caller appends
 * what comes in and tries again. Input that breaks the rules ends in a thrown HttpRefusal with the
 * status to send. Header names are stored in lower case and must be looked up that way.
 */
#include "incoming_request.h"

#include <algorithm>
#include <charconv>

#include "engine/text/letter_case.h"
#include "engine/text/parse_number.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::size_t longest_head = 1 << 16, longest_body = 1 << 20;
constexpr HttpRefusal bad_request = {400}, length_required = {411}, body_too_large = {413}, head_too_large = {431};

std::string Decoded(std::string_view text, char plus = '+') {
  std::string result;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* const digits = text.data() + i + 1;
    // "a%20b" becomes "a b", while "%2" and "%zz" stay as they are.
    const bool is_code =
        text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
    result += is_code ? static_cast<char>(byte) : text[i] == '+' ? plus : text[i];
    if (is_code) i += 2;
  }
  return result;
}

// Such as "GET /store/v3?page=2 HTTP/1.1".
void ReadFirstLine(IncomingRequest& request, std::string_view line) {
  const std::vector<std::string_view> words = Split(line, ' ');
  if (words.size() != 3 || !words[1].starts_with('/') || !words[2].starts_with("HTTP/1.")) throw bad_request;
  request.method = words[0];
  request.target = words[1];
  request.keeps_connection = words[2] != "HTTP/1.0";
}

IncomingRequest ReadHead(std::string_view head) {
  IncomingRequest request;
  const std::vector<std::string_view> lines = Split(head, '\n');
  ReadFirstLine(request, lines.empty() ? "" : lines[0]);
  for (std::size_t i = 1; i < lines.size(); ++i) {
    const std::size_t colon = lines[i].find(':');
    if (colon == lines[i].npos) throw bad_request;
    request.headers.emplace(LowerCased(std::string(lines[i].substr(0, colon))), Trim(lines[i].substr(colon + 1)));
  }
  if (EqualsInAnyCase(request.Header("connection"), "close")) request.keeps_connection = false;
  return request;
}

std::size_t BodySizeOf(const IncomingRequest& request) {
  // Bodies are read by their length alone, so any transfer encoding is turned down.
  if (request.headers.contains("transfer-encoding")) throw length_required;
  if (!request.headers.contains("content-length")) return 0;
  const auto size = ParseNumber<std::size_t>(request.Header("content-length"));
  if (!size) throw bad_request;
  if (*size > longest_body) throw body_too_large;
  return *size;
}

}  // namespace

std::optional<IncomingRequest> IncomingRequest::TakeFrom(std::string& input) {
  constexpr std::string_view end_of_head = "\r\n\r\n";
  const std::size_t head_size = input.find(end_of_head);
  // Without an end of head the whole buffer counts, so 70000 bytes with no blank line are refused
  // instead of growing further.
  if (std::min(head_size, input.size()) > longest_head) throw head_too_large;
  if (head_size == input.npos) return std::nullopt;

  IncomingRequest request = ReadHead(std::string_view(input).substr(0, head_size));
  const std::size_t body_begin = head_size + end_of_head.size(), body_size = BodySizeOf(request);
  if (input.size() - body_begin < body_size) return std::nullopt;
  request.body = input.substr(body_begin, body_size);
  // What follows the body belongs to the next request and stays.
  input.erase(0, body_begin + body_size);
  return request;
}

std::string IncomingRequest::Header(const std::string& name) const {
  const auto found = headers.find(name);
  return found == headers.end() ? "" : found->second;
}

std::string IncomingRequest::Path() const {
  return Decoded(std::string_view(target).substr(0, target.find('?')));
}

std::vector<std::string> IncomingRequest::Segments() const {
  std::vector<std::string> segments;
  // Split before decoding, so that a coded slash does not divide: "/a%2Fb/c" gives "a/b" and "c".
  for (const std::string_view segment : Split(std::string_view(target).substr(0, target.find('?')), '/'))
    segments.push_back(Decoded(segment));
  // There is such an entry because ReadFirstLine() insists on a leading slash.
  segments.erase(segments.begin());  // what stands before the first slash: nothing
  return segments;
}

std::map<std::string, std::string> IncomingRequest::Query() const {
  std::map<std::string, std::string> query;
  const std::size_t begin = target.find('?');
  if (begin == target.npos) return query;
  for (const std::string_view entry : Split(std::string_view(target).substr(begin + 1), '&')) {
    const std::size_t end = std::min(entry.find('='), entry.size());
    // An entry without "=" gets an empty value: for "flag" both positions stop at 4. Of two
    // entries with the same name, the first is kept.
    query.emplace(Decoded(entry.substr(0, end), ' '), Decoded(entry.substr(std::min(end + 1, entry.size())), ' '));
  }
  return query;
}

}  // namespace OrvikGames::Tamsic
