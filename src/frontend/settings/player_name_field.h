#pragma once

#include <exception>
#include <memory>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IAudioService;
class IDialog;
class IErrorService;
class IGameOptionsUiService;
class InputField;

// Makes the text field beside it that of the player's name, which is sent when he has finished writing. A name that was
// refused stays, to be corrected, until its dialog is closed.
class PlayerNameField final : public Component {
 public:
  static void Declare(ComponentRules& rules);

 private:
  void OnEnable() override;
  void OnStart() override;
  void SendNames();
  Observable<Unit> Send(const std::string& name);
  Observable<Unit> Refuse(const std::exception_ptr& error);
  std::string StoredName() const;

  Need<IAudioService> audio_{this};
  Need<IErrorService> errors_{this};
  Need<IGameOptionsUiService> options_{this};
  Need<GameStateRepository> repository_{this};
  // The one that it was last seen in, since dialogs share their content.
  std::weak_ptr<IDialog> dialog_;
};

}  // namespace OrvikGames::Tamsic
