#include <fstream>
#include <string>

#include <boost/json.hpp>
#include <malloc.h>
#include <sys/resource.h>

#include "support/compare.h"
#include "support/many_cards.h"

namespace OrvikGames::Tamsic {
namespace {

double MegabytesOf(const std::string& figure) {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word && word != figure;) continue;
  double kilobytes = 0;
  status >> kilobytes;
  return kilobytes / 1024;
}

long PageFaults() {
  rusage usage = {};
  getrusage(RUSAGE_SELF, &usage);
  return usage.ru_minflt;
}

// As the system sees it: what is reserved but never touched costs nothing. Each fresh page costs a fault, on virtual
// machines several microseconds.
template <class Read>
void ReportMemory(benchmark::State& state, const std::string& name, Read read) {
  malloc_trim(0);
  std::ofstream("/proc/self/clear_refs") << 5;  // forgets the peak so far
  const double before = MegabytesOf("VmRSS:");
  const long faults_before = PageFaults();
  const auto result = read();
  state.counters[name + "faults"] = static_cast<double>(PageFaults() - faults_before);
  state.counters[name + "peak_mb"] = MegabytesOf("VmHWM:") - before;
  malloc_trim(0);
  state.counters[name + "kept_mb"] = MegabytesOf("VmRSS:") - before;
}

// Reading the database into its records should take less time than a good library needs to merely parse the text.
void CardDatabaseAgainstBareParse(benchmark::State& state) {
  const std::string text = ToJsonText(ManyCards(4000));
  const auto read = [&] { return FromJsonText<CardData>(text); };
  const auto parse = [&] { return boost::json::parse(text); };
  Compare(
      state, [&] { benchmark::DoNotOptimize(read()); }, [&] { benchmark::DoNotOptimize(parse()); }, [] {});
  ReportMemory(state, "", read);
  ReportMemory(state, "floor_", parse);
  state.counters["text_mb"] = static_cast<double>(text.size()) / 1e6;
}
BENCHMARK(CardDatabaseAgainstBareParse)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
