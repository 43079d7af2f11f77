/*
 * Declares the source of models for the screen before a battle. Create is the one way in; the
 * private methods are the steps by which it turns deck state, configuration and profile into a
 * model with working callbacks.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "engine/reactive/subject.h"

#include "deck_screen_models.h"
#include "deck_state.h"

namespace OrvikGames::Tamsic {

class Clock;
class DeckActions;
class IConfigService;
class IDeckEditService;
class IFtueService;

// What the player sees before he fights.
class DeckSummaryModels final : public HasNeeds {
 public:
  Observable<Shared<DecksSummaryModel>> Create(const DeckPurpose& purpose);

 private:
  struct Tutorial;

  Observable<Tutorial> TutorialState();
  Shared<DecksSummaryModel> Make(const DeckPurpose& purpose, const DeckRules& rules, const DeckState& state);
  void SetCallbacks(const DeckPurpose& purpose, DecksSummaryModel& model);
  void Teach(const Tutorial& tutorial, DecksSummaryModel& model);

  Need<DeckStates> states_{this};
  Need<DeckActions> actions_{this};
  Need<IDeckService> decks_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<ILiveEventService> live_events_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IFtueService> ftue_{this};
  Need<Clock> clock_{this};

  // Set when the player dismisses the tutorial, and kept here and not in the model because models
  // are replaced with each change.
  Property<bool> was_tutorial_read_{false};
};

}  // namespace OrvikGames::Tamsic
