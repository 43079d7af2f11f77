/*
 * Holds the player's name and its greatest length as properties, which OnInitialise() keeps filled
 * from the repository, so that screens can read them without knowing the profile. A new name goes
 * to the backend, and the property follows only through the next profile.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/settings/i_game_options_ui_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITamsicApi;

class GameOptionsUiService final : public IGameOptionsUiService, public IDisposable, public HasNeeds {
 public:
  Observable<Shared<const Tamsic::ServerInfo>> ServerInfo() const override;
  Observable<std::string> PlayerName() const override { return player_name_; }
  Observable<int> PlayerNameLength() const override { return player_name_length_; }
  Observable<Unit> SetPlayerName(const std::string& name) override;

  // The subscriptions write to this object's properties, so they have to end with it.
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};

  Property<std::string> player_name_;
  Property<int> player_name_length_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
