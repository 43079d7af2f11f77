#include "frontend/events/rules/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/rules/event_rules.h"

#include "event_modifier_view_models.h"

namespace OrvikGames::Tamsic {

void InstallEventRules(Installation& game) {
  game.Single<EventRules>();
  game.Components<EventModifierScreenViewModel, GameplayModifierViewModel>();
  BindPool<GameplayModifierViewModel::Pool>(game, "events/rules/modifier");
}

}  // namespace OrvikGames::Tamsic
