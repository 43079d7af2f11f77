#pragma once

#include "engine/reactive/reactive.h"
#include "engine/rpc/channel.h"
#include "engine/text/errors.h"
#include "server/battle/battle.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {

// Players who also fight. The server makes its own moves when it is asked.
class BattleFixture : public ServerFixture {
 protected:
  // As the client of the match's player. Returns what the server has against it.
  std::string Send(const FindMatchResponse& match, BattleRequest request, Generation generation = Generation::Second) {
    request.generation = generation;
    request.join_token = match.join_token;
    channel_.emplace(match.server, match.grpc_port.value(), Channel::Security::None);
    const bool is_join = request.kind == BattleRequest::Join;
    const Recording answer((is_join ? channel_->Open(MethodOf(request), Encode(request))->Next() | ToUnit()
                                    : channel_->Call(MethodOf(request), Encode(request)) | ToUnit()) |
                           ObserveOnMainThread());
    Until([&] { return answer.HasEnded(); });
    return answer.error ? MessageOf(answer.error) : "";
  }

  // Makes one move for whoever is asked. The server must know of the match.
  void PlayOn(const FindMatchResponse& match, Generation generation = Generation::Second) {
    const BattleRecord record = RecordOf(match);
    const Battle battle(record.setup, record.moves);
    const InputRequired& prompt = *battle.Now().input_required;
    if (prompt.team_index != record.team) return server_->Battles().StopThinking();
    const BattleMove move = Advise(battle.Now(), prompt);
    const auto kind = move.kind == BattleMove::Kind::Attack ? BattleRequest::Move : BattleRequest::PickCards;
    EXPECT_EQ(
        Send(match, {.kind = kind, .attack = move.attack, .cards = move.cards, .prompt_id = prompt.id}, generation),
        "");
  }

 private:
  std::optional<Channel> channel_;
};

}  // namespace OrvikGames::Tamsic
