#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class ILoadingCounter;

// The one that the screens of a feature draw.
enum class DrawnProfile {
  Latest,  // LatestPlayerProfile(): each at once, whatever the menu still has to play
  OfMenu,  // PlayerProfile(): each once the menu has played what it brings
};

// Whatever the player pays for or claims goes through here, one thing at a time: the next can be asked for once the
// screens show what came of the last. After a failure, too, a new profile comes first, since perhaps only the answer
// was lost. So neither a second press nor a bad network counts twice.
//
// Nobody is held for long if that profile does not come. But until it has, a press only asks for it again, and the
// player reads it if that fails.
//
// Each feature has its own, and says which profile its screens draw:
//
//   Need<PlayerRequests, DrawnProfile::Latest> requests_{this};
class PlayerRequests final : public IDisposable, public HasNeeds {
 public:
  explicit PlayerRequests(DrawnProfile drawn) : drawn_(drawn) {}

  // What most features need. Sends it at once, whether or not anybody subscribes. The request ends with AwaitProfile().
  // If it fails, the player is told why, and the stream just ends, as it does without a request while another is under
  // way, or while nobody knows what came of the last.
  Observable<Unit> Send(const Observable<Unit>& request);

  // For things that wait for each other, as in a shop. Each is sent for whoever subscribes, once its turn has come, and
  // goes on when he leaves. Who wants the same thing meanwhile hears only the end. A failure comes after the new
  // profile, which may tell that all went well, and is the caller's to report.
  Observable<Unit> SendInTurn(const std::string& thing, const Observable<Unit>& request);
  // Once the player has heard that it has failed: whoever asks for the same thing again does not mean the last try.
  void Forget(const std::string& thing);

  // What follows a payment: yields when the new profile tells of it, but after ten seconds in any case.
  Observable<Unit> AwaitProfile();

  // Whether the next has to wait: now, then at each change.
  Observable<bool> IsUnderWay() const { return is_under_way_; }
  // Whether the profile that tells what came of the last is still to come: now, then at each change.
  Observable<bool> IsProfileDue() const { return is_profile_due_; }

  void Dispose() override { requests_.Dispose(); }

 private:
  Observable<Unit> Begin(const std::string& thing, const Observable<Unit>& request);
  Observable<Unit> Explain(const std::exception_ptr& error);
  void GoOnWhenShown();

  Need<GameStateRepository> repository_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};

  const DrawnProfile drawn_;
  Property<bool> is_under_way_, is_profile_due_;
  std::string thing_;  // that was asked for last, if it was one of several
  SubscriptionSlot profile_, screen_;
  Subscriptions requests_;
};

}  // namespace OrvikGames::Tamsic
