#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Button;
class GameStateRepository;
class IGameConfig;
class IGameLogger;
class IPlatformStoreService;
class ITamsicApi;
class IUILocationService;

// Asks whether the player wants to rate the game in the store, and remembers the answer.
class RateAppViewModel final : public Component {
 public:
  static void Describe(Fields<RateAppViewModel>& fields);

 private:
  void OnEnable() override { has_answered_ = false; }
  void OnStart() override;
  void SubscribeTo(const Ref<Button>& button, std::string_view missing, void (RateAppViewModel::*answer)());

  void AnswerYes();
  void AnswerNo();
  void AskLater();
  void Answer(RateGameAnswer answer, const std::string& outcome);

  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<IPlatformStoreService> platform_store_{this};
  Need<ITamsicApi> tamsic_api_{this};
  Need<IUILocationService> ui_location_{this};
  Need<GameStateRepository> repository_{this};

  Ref<Button> yes_button_, no_button_, asklater_button_;
  int player_rank_ = 0;
  bool has_answered_ = false;  // until the dialog is gone, it can be pressed again
};

}  // namespace OrvikGames::Tamsic
