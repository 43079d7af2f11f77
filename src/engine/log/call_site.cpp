#include "call_site.h"

#include <cstdint>

#include <backtrace.h>

#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {
namespace {

void Ignore(void*, const char*, int) {}

int AddLine(void* text, std::uintptr_t, const char* file, int line, const char* function) {
  if (!function) return 0;
  auto& lines = *static_cast<std::string*>(text);
  if (!lines.empty()) lines += '\n';
  lines += Demangle(function) + " (" + (file ? file : "?") + ':' + std::to_string(line) + ')';
  return 0;
}

void SetName(void* text, std::uintptr_t, const char* symbol, std::uintptr_t, std::uintptr_t) {
  if (symbol) *static_cast<std::string*>(text) = Demangle(symbol);
}

}  // namespace

std::string CallSite(const void* address) {
  // Holds the program's debug information once it has been read, and is never freed.
  static backtrace_state* const state = backtrace_create_state(nullptr, true, Ignore, nullptr);
  const auto place = reinterpret_cast<std::uintptr_t>(address);
  std::string text;
  backtrace_pcinfo(state, place, AddLine, Ignore, &text);
  // Libraries often come without debug information, but with names.
  if (text.empty()) backtrace_syminfo(state, place, SetName, Ignore, &text);
  return text.empty() ? "?" : text;
}

}  // namespace OrvikGames::Tamsic
