/*
 * Keeps the game's metadata as finished text in static memory, which a signal handler writes to a
 * file together with the signal and the call stack. ReportTo() sets the path before it installs
 * the handler. Metadata may be set before or after that, and each change rewrites the whole text.
 */
#include "engine/device/crash_reporter.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <climits>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/log/log.h"
#include "engine/storage/files.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::array fatal_signals = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT};

// All that the handler needs lies ready, since it may call next to nothing.
char report_file[PATH_MAX];
char report_text[CrashReporter::capacity];
std::atomic<std::size_t> report_length = 0;
// Its own stack, for a crash that comes from using up the ordinary one.
char handler_stack[64 << 10];

void WriteReport(int signal) {
  const int file = open(report_file, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file >= 0) {
    const std::string_view lines[] = {"signal: SIG", sigabbrev_np(signal), "\n", {report_text, report_length}, "\n"};
    for (const std::string_view line : lines) std::ignore = write(file, line.data(), line.size());
    std::array<void*, 64> calls;
    backtrace_symbols_fd(calls.data(), backtrace(calls.data(), calls.size()), file);
    close(file);
  }
  // SA_RESETHAND has brought back the default action, and the signal stays blocked while its
  // handler runs, so this one strikes on return and ends the process.
  raise(signal);
}

}  // namespace

void CrashReporter::SetUserMetadata(std::string_view key, std::string_view value) {
  Metadata metadata = metadata_;
  metadata[key] = value;
  std::string text;
  for (const auto& [name, content] : metadata) text += Format("{0}: {1}\n", name, content);
  // An entry takes three bytes besides its key and value: "level" and "3" become "level: 3" and a
  // line break, 9 bytes. Exactly 65536 bytes still fit, since the length is kept apart and no zero
  // ends the text.
  if (text.size() > capacity) throw std::length_error("The crash report has no more room.");
  metadata_ = std::move(metadata);
  std::ranges::copy(text, report_text);
  report_length = text.size();
}

void CrashReporter::CrashApp(std::string_view message) {
  Log::Error(message);
  Log::Guard([&] { SetUserMetadata("message", message); });
  std::abort();
}

Subscription CrashReporter::ReportTo(const std::filesystem::path& file) {
  Log::Guard([&] { MakeFolder(file.parent_path()); });
  report_file[file.native().copy(report_file, sizeof report_file - 1)] = '\0';
  void* call = nullptr;
  backtrace(&call, 1);  // its first call loads a library

  const stack_t stack = {.ss_sp = handler_stack, .ss_flags = 0, .ss_size = sizeof handler_stack};
  stack_t old_stack;
  sigaltstack(&stack, &old_stack);
  struct sigaction action = {};
  action.sa_handler = &WriteReport;
  action.sa_flags = SA_ONSTACK | static_cast<int>(SA_RESETHAND);
  std::array<struct sigaction, fatal_signals.size()> old_actions;
  for (std::size_t i = 0; i < fatal_signals.size(); ++i) sigaction(fatal_signals[i], &action, &old_actions[i]);
  // The handlers go first, so that WriteReport() is not left without its stack. sigaltstack()
  // concerns only the calling thread, so the result must end on the thread that called ReportTo().
  return Subscription([=] {
    for (std::size_t i = 0; i < fatal_signals.size(); ++i) sigaction(fatal_signals[i], &old_actions[i], nullptr);
    sigaltstack(&old_stack, nullptr);
  });
}

}  // namespace OrvikGames::Tamsic
