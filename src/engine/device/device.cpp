/*
 * Collects what the program can learn about its Linux machine from the environment, system files
 * and system calls. The constructor does this once and stores the result. Facts() then copies it
 * and adds the offset from UTC, which it works out anew on each call.
 */
#include "engine/device/device.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <string_view>
#include <utility>

#include <sys/utsname.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {
namespace {

#ifdef NDEBUG
constexpr bool is_debug_build = false;
#else
constexpr bool is_debug_build = true;
#endif

// The size must match the number of entries. A spare slot would have an empty code and a null
// name, and an empty locale would find it.
constexpr std::array<std::pair<std::string_view, const char*>, 37> languages = {{
    {"ar", "Arabic"},     {"bg", "Bulgarian"},  {"ca", "Catalan"},   {"cs", "Czech"},    {"da", "Danish"},
    {"de", "German"},     {"el", "Greek"},      {"en", "English"},   {"es", "Spanish"},  {"et", "Estonian"},
    {"fi", "Finnish"},    {"fr", "French"},     {"he", "Hebrew"},    {"hi", "Hindi"},    {"hr", "Croatian"},
    {"hu", "Hungarian"},  {"id", "Indonesian"}, {"it", "Italian"},   {"ja", "Japanese"}, {"ko", "Korean"},
    {"lt", "Lithuanian"}, {"lv", "Latvian"},    {"nb", "Norwegian"}, {"nl", "Dutch"},    {"no", "Norwegian"},
    {"pl", "Polish"},     {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},  {"sk", "Slovak"},
    {"sl", "Slovenian"},  {"sv", "Swedish"},    {"th", "Thai"},      {"tr", "Turkish"},  {"uk", "Ukrainian"},
    {"vi", "Vietnamese"}, {"zh", "Chinese"},
}};

// The locale is written like "de_AT.UTF-8". What is not in the list, such as "C", counts as English.
std::string Language() {
  std::string_view locale;
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* const value = std::getenv(variable);
    // An earlier variable wins, but one that is set to nothing is passed over.
    if (locale.empty() && value) locale = value;
  }
  // Cuts "pt_BR.UTF-8" to "pt". Without a separator the position is npos, and the whole locale is
  // the code.
  const std::string_view code = locale.substr(0, locale.find_first_of("_.@"));
  const auto language =
      std::find_if(languages.begin(), languages.end(), [&](const auto& l) { return l.first == code; });
  return language == languages.end() ? "English" : language->second;
}

std::string FirstLine(const char* path) {
  std::ifstream file(path);
  std::string line;
  std::getline(file, line);
  return line.c_str();  // the device tree ends its texts with a zero
}

std::string Model(const utsname& kernel) {
  // A missing file reads as an empty line, so the next path is tried, and at last the processor
  // type, such as "x86_64".
  for (const char* path : {"/sys/class/dmi/id/product_name", "/proc/device-tree/model"}) {
    if (const std::string model = FirstLine(path); !model.empty()) return model;
  }
  return kernel.machine;
}

std::string System(const utsname& kernel) {
  constexpr std::string_view key = "PRETTY_NAME=";
  std::ifstream file("/etc/os-release");
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(key)) continue;
    std::string name = line.substr(key.size());
    std::erase(name, '"');
    return name;
  }
  return std::string(kernel.sysname) + ' ' + kernel.release;
}

}  // namespace

LocalDevice::LocalDevice(AppFacts app) {
  utsname kernel{};
  uname(&kernel);
  // Widened before multiplying, lest a 32-bit long overflow: 4194304 pages of 4096 bytes are
  // 17179869184 bytes, and the shift by 20 below makes 16384 megabytes of them.
  const long long memory = static_cast<long long>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE);
  facts_ = {.app = std::move(app),
            .is_debug_build = is_debug_build,
            .language = Language(),
            .utc_offset = {},
            .model = Model(kernel),
            .memory_megabytes = static_cast<int>(memory >> 20),
            .system = System(kernel),
            .platform = kernel.sysname};
}

DeviceFacts LocalDevice::Facts() const {
  DeviceFacts facts = facts_;
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  tzset();  // localtime_r alone would stay in the time zone of its first call
  localtime_r(&now, &local);
  // From seconds east of UTC: 19800 gives 330 minutes, and -18000 gives -300.
  facts.utc_offset = std::chrono::minutes(local.tm_gmtoff / 60);
  return facts;
}

}  // namespace OrvikGames::Tamsic
