#pragma once

#include "api/records/player_profile.h"
#include "engine/runtime/engine.h"
#include "game/state/game_state_repository.h"
#include "support/quiet_game.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// The game with its main menu open, which is given one profile after the other.
class OpenMenu {
 public:
  OpenMenu() {
    RunUntil([this] { engine.RunFrame(); }, [this] { return HasMenu(scenes_); });
    engine.Run(30);  // until all is there that comes by itself
    repository_ = scenes_.Find("Entry")->GetContainer().Resolve<GameStateRepository>();
    repository_->PlayerProfile()
        .Subscribe([&](const auto& profile) { payload_ = ToJson(profile->response); })
        .Dispose();
  }

  // As the feed brings it.
  Shared<PlayerProfile> Read() {
    payload_["wallet"]["CN"] = ++coins_;
    const auto response = FromJson<Shared<const PlayerProfileResponse>>(payload_);
    latest_ =
        std::make_shared<PlayerProfile>(PlayerProfile::FromRaw(ProfileType::Fetched, response, {}, latest_.get()));
    return latest_;
  }
  // Through the repository to all who read it.
  void Deliver() { Deliver(Read()); }
  void Deliver(const Shared<const PlayerProfile>& profile) {
    repository_->QueuePlayerProfile(profile);
    repository_->SetPlayerProfile(repository_->RawPlayerProfile().Pop());
  }

  GameStateRepository& Repository() const { return *repository_; }
  // Of whatever the menu knows.
  template <class Service>
  Service& Get() const {
    return *scenes_.Find("GameMain")->GetContainer().Resolve<Service>();
  }

 private:
  const TemporaryFolder home_;

 public:
  Engine engine{QuietGame(), {.headless = true, .data_folder = home_.Path()}};

 private:
  const Scenes& scenes_ = *engine.Services().Resolve<Scenes>();
  Shared<GameStateRepository> repository_;
  Json payload_;
  Shared<PlayerProfile> latest_;
  int coins_ = 0;
};

}  // namespace OrvikGames::Tamsic
