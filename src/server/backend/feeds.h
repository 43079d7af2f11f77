#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// What has changed for each player who follows it, in order.
class Feeds {
 public:
  // The rule of the feed: the change at an offset, as soon as there is one.
  static Later NextChange(Call& call);

  // Adds what each of them may know of the difference.
  void Tell(const State& before, const State& after);

 private:
  struct Change {
    PlayerChangeType type;
    // Asked when the change is fetched, so that its offsets count from then. Gives null if it no longer matters.
    std::function<Json(const Call& call)> payload;
  };
  using Feed = std::vector<Change>;

  static void TellOfInbox(Feed& feed, NotificationInboxType type, const std::vector<Note>& before,
                          const std::vector<Note>& after);
  static void TellOfClan(Feed& feed, const Player& member, const State& before, const State& after);

  std::map<std::string, Feed> feeds_;
};

}  // namespace OrvikGames::Tamsic::Server
