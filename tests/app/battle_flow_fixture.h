#pragma once

#include "foundation/audio/i_audio_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_battle_service.h"
#include "support/two_teams.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

template <class Record>
Shared<const Record> Share(Record record) {
  return std::make_shared<Record>(std::move(record));
}

inline void ChangeRecord(BattleState& state, const char* card, const std::function<void(Character& record)>& change) {
  Characters characters = *state.character_data;
  Character record = *characters[card];
  change(record);
  characters[card] = Share(record);
  state.character_data = Share(characters);
}

// By the sounds of the cards one can tell what is shown.
struct SoundLog final : IAudioService {
  void TriggerEvent(int event_id) override {
    for (const char* const event :
         {"battle_card_enter_common", "battle_card_enter_warlord", "battle_attack_melee", "battle_damage",
          "battle_heal", "battle_death_bodyguard", "battle_death_warlord", "battle_notification"}) {
      if (on_event && HashAudioEventId(event) == event_id) on_event(event);
    }
  }

  std::function<void(const char* event)> on_event;
};

// The real screen of a battle, to which the test plays the server.
class BattleFlowTest : public GameTest {
 protected:
  void SetUp() override { Enter({}); }

  void Enter(GameOptions options) {
    bindings_.Clear();
    LaunchIntoMenu(std::move(options));
    bindings_.Add(Replace<IBattleService>(battles_));
    bindings_.Add(Replace<IAudioService>(sounds_));
  }

  void TearDown() override {
    bindings_.Clear();
    client_.reset();
  }

  void Open(int start_index = -1) {
    const auto options = std::make_shared<BattleStartOptions>(deck_name_, FindMatchResponse{.version = "2"}, mode_,
                                                              false, false, start_index);
    client_->Get<IGameStateService>().StartBattle(options);
    client_->StepUntil([&] { return client_->Get<Scenes>().Find("Battle"); });
    client_->Get<Clock>().SetScale(Clock::max_scale);
    battles_.options.OnNext(options);
    client_->StepUntil([&] { return !battles_.TakeSent().empty(); });
  }

  // As far as the first state.
  void Begin() {
    Open();
    battles_.join_completed.OnNext({});
    state_.setup_finished = true;
    const Recording indices(battles_.index);
    Tell();
    // What it was, then that of the opening, and again when all has been shown.
    client_->StepUntil([&] { return indices.values.size() == 3; });
    client_->Get<Clock>().SetScale(Clock::max_scale);  // the battle begins at a speed of its own
  }

  // The next state, and what follows from it.
  void Tell() {
    ++state_.update_index;
    battles_.states.OnNext(std::make_shared<BattleState>(state_));
    client_->StepUntil([&] { return battles_.index.Value() == state_.update_index; });
    client_->Step(3);
    // The player is told that it is his turn before he can choose.
    client_->StepUntil([&] { return !client_->IsShown("yourTurnViewModel"); });
    client_->Step(3);
  }

  void Require(std::string id, int team = 0,
               std::vector<AttackType> attacks = {AttackType::Melee, AttackType::Ranged}) {
    state_.input_required = std::make_shared<InputRequired>(
        InputRequired{std::move(id), team, InputRequired::pick_move, ToJson(PickMoveInputPayload{std::move(attacks)})});
    Tell();
  }

  void End() {
    state_.battle_end = std::make_shared<BattleEndState>();
    Tell();
    client_->StepUntil([&] { return client_->IsShown("onwardsButton"); });
  }

  void RequireCards(std::string id, PickCardsInputPayload payload) {
    state_.input_required =
        std::make_shared<InputRequired>(InputRequired{std::move(id), 0, InputRequired::pick_cards, ToJson(payload)});
    Tell();
  }

  // Twice, as it takes.
  void Strike(const char* button) {
    client_->StepUntil([&] { return client_->IsUsable(button); });
    client_->Click(button);
    client_->StepFor(1s);
    client_->Click(button);
    client_->Step(3);
  }

  FakeBattleService battles_;
  SoundLog sounds_;
  Subscriptions bindings_;
  std::string deck_name_ = "deck_war";
  GameMode mode_ = GameMode::War;
  BattleState state_ = TwoTeams();
};

}  // namespace OrvikGames::Tamsic
