#pragma once

#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"

// In place of screens of the main menu.
namespace OrvikGames::Tamsic {

class ButtonToggle;
class GameStateRepository;
class IDeckEditService;
class IGameConfig;

// Has the two switches for sound, and the way into a battle.
class BareBattleScreen final : public Component {
 public:
  static void Describe(Fields<BareBattleScreen>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnStart() override;

  void Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting);
  void ShowDeck();

  Need<IGameConfig> game_config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDeckEditService> deck_edit_service_{this};

  Ref<ButtonToggle> music_toggle_, sfx_toggle_;
};

}  // namespace OrvikGames::Tamsic
