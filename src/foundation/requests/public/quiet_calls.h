#pragma once

#include <set>
#include <string>

#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

// Lets calls that the player has not asked for take turns, since there are only so many connections to the backend: he
// must not wait for those that do not answer. Three are under way at once, and one to each service, so that a silent
// one does not hold up the others either.
class QuietCalls final {
 public:
  // Subscribes to the call as soon as it is its turn. Until it ends, it counts as under way.
  Observable<Unit> InTurn(const std::string& service, const Observable<Unit>& call) const;

 private:
  struct Line {
    std::set<std::string> under_way;
    BehaviourSubject<Unit> changes{Unit()};
  };

  // Calls may outlive this.
  const Shared<Line> line_ = std::make_shared<Line>();
};

}  // namespace OrvikGames::Tamsic
