/*
 * Keeps the latest client reports of each path and turns moments into offsets from now.
 */
#include "call.h"

#include <chrono>

#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic::Server {

void Surroundings::Note(const std::string& path, ClientReport report) {
  constexpr std::size_t memory = 100;
  std::deque<ClientReport>& known = reports[path];
  known.push_back(std::move(report));
  // The 101st report of a path pushes out its oldest.
  if (known.size() > memory) known.pop_front();
}

int Call::OffsetOf(Instant moment) const {
  // 1.2 seconds ahead gives 2, and 1.2 seconds ago gives -1.
  return NearestInt(std::chrono::ceil<std::chrono::seconds>(moment - now).count());
}

}  // namespace OrvikGames::Tamsic::Server
