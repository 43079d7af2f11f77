/*
 * Gets the bytes of an asset from a path or an address, and turns text into UTF-8. Both ways of
 * reading report failure as UnreadableFile, which lets callers tell it from an error in decoding.
 */
#include "asset_reader.h"

#include <system_error>

#include "engine/storage/files.h"
#include "engine/text/errors.h"
#include "engine/text/format.h"
#include "engine/text/utf8.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace std::string_view_literals;

struct WideEncoding {
  std::string_view mark;  // as long as one of its units
  bool is_big_endian;
};

// The longer marks come first, because FF FE 00 00 also begins with FF FE. The sv suffix keeps the
// zero bytes, at which a plain literal would be cut off.
constexpr WideEncoding wide_encodings[] = {
    {"\xFF\xFE\0\0"sv, false}, {"\0\0\xFE\xFF"sv, true}, {"\xFF\xFE", false}, {"\xFE\xFF", true}};

std::string DecodeWide(std::string_view bytes, const WideEncoding& encoding) {
  const std::size_t width = encoding.mark.size(), count = bytes.size() / width;
  // Gives 0 past the end, so the last unit can look for a second half without reading beyond the
  // bytes.
  const auto unit_at = [&](std::size_t index) {
    char32_t unit = 0;
    for (std::size_t byte = 0; byte < width && index < count; ++byte) {
      unit = unit << 8 |
             static_cast<unsigned char>(bytes[index * width + (encoding.is_big_endian ? byte : width - 1 - byte)]);
    }
    return unit;
  };
  std::string text;
  for (std::size_t index = 1; index < count; ++index) {
    const char32_t unit = unit_at(index);
    // Two UTF-16 surrogates make one letter: D83D and DE00 leave 3D and 200, and 10000 + F400 +
    // 200 is 1F600, all in hex. The second is skipped by ++index.
    const bool is_pair = unit >> 10 == 0x36 && unit_at(index + 1) >> 10 == 0x37;
    AppendLetter(text, is_pair ? 0x1'0000 + ((unit & 0x3FF) << 10 | (unit_at(++index) & 0x3FF)) : unit);
  }
  return text;
}

}  // namespace

bool IsAddress(std::string_view location) {
  return location.starts_with("jar:") || location.starts_with("file:") || location.starts_with("http:") ||
         location.starts_with("https:");
}

std::string ReadAssetFile(const std::string& path) try {
  std::optional<std::string> bytes = ReadFile(path);
  // Passes the handler below, since UnreadableFile is no system_error.
  if (!bytes) throw UnreadableFile(Format("There is no file '{0}'.", path));
  return std::move(*bytes);
} catch (const std::system_error& error) {
  throw UnreadableFile(error.what());
}

std::string DecodeText(std::string_view bytes) {
  for (const WideEncoding& encoding : wide_encodings) {
    if (bytes.starts_with(encoding.mark)) return DecodeWide(bytes, encoding);
  }
  return std::string(bytes.substr(bytes.starts_with("\xEF\xBB\xBF") ? 3 : 0));
}

Observable<Shared<const HttpResponse>> AssetReader::Fetch(const std::string& address) const {
  return http_.Send({.address = address}) |
         Catch([](const std::exception_ptr& error) { throw UnreadableFile(MessageOf(error)); });
}

}  // namespace OrvikGames::Tamsic
