#pragma once

#include <functional>
#include <string>
#include <vector>

#include "api/records/in_app_messages.h"
#include "engine/reactive/observable.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component.h"
#include "foundation/scenes/scene_init_manager.h"

#include "deep_links.h"
#include "featured_item.h"
#include "profile_events.h"

namespace OrvikGames::Tamsic {

class Clock;
class IAccountService;
class IGameConfig;
class IMessageService;
class ISceneLoader;
enum class MessageFeedbackType;
struct PlayerProfile;

// While the menu is open, this works through each new profile: it shows the player what has happened, one thing after
// the other, and hands the profile on to the screens. When there is nothing left of that, it shows the messages of the
// publisher, and then offers one thing at most.
class FrontendEventPump final : public Component, public IActivationBehaviour, public ICleanupBehaviour {
 public:
  void Activation() override;
  // What this interrupts is shown anew when the next menu comes.
  Routine Cleanup() override;

 private:
  void OnInitialise() override;
  void FollowWhatToOffer();
  void FollowMessages();

  Routine HandleEvents();
  Routine HandleProfile(Shared<const PlayerProfile> profile);
  Routine HandleNewEvent(Shared<const PlayerProfile> profile, Shared<const Event> event);
  Subscription EndWhenNothingIsShown(const RoutineHandle& showing) const;
  std::vector<std::string>& HandledEvents(const PlayerProfile& profile);
  void ClearHandledEvents(const PlayerProfile& profile);

  Routine UseQuietMoment();
  Routine HandleNextMessage();
  Routine HandleMessage(InAppMessage message);
  void SendFeedback(const InAppMessage& message, MessageFeedbackType feedback);
  void OfferOneThing();
  void Request(const std::function<Observable<Unit>()>& send);

  Need<Container> container_{this};
  Need<GameStateRepository> repository_{this};
  Need<IAccountService> accounts_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IGachaService> gacha_{this};
  Need<IFrontendController> menu_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<ILiveEventService> live_events_{this};
  Need<IMessageService> messages_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<const Clock> clock_{this};

  DeepLinks deep_links_;
  FeaturedItem featured_item_;
  ProfileEvents profile_events_;

  std::vector<InAppMessage> in_app_messages_;
  bool is_menu_at_rest_ = false, may_offer_ = false, ask_account_login_ = false;
  std::vector<std::string> handled_events_;  // of a profile without an id

  Subscriptions running_;
  RoutineRunner routines_{this};
};

}  // namespace OrvikGames::Tamsic
