/*
 * Lets tests play through live events from the menu to the last award. Enter launches the game and
 * opens a page; Take changes the server's world and brings the client up to date;
 * WinCampaignBattle fights a match that the other side concedes; SeeAwards goes through whatever
 * was won. Nearly all of them step the client until something is shown or has ended, so they must
 * be called in the order in which a player would meet the screens.
 */
#pragma once

#include <algorithm>
#include <array>

#include "api/i_live_events_api.h"
#include "api/i_tamsic_api.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// Live events, from the tabs of the menu to the last award, while the world goes on.
class LiveEventsWalkTest : public GameTest {
 protected:
  void Enter(const char* player, const char* page, Vec2 window = {540, 960}, const char* config = "{}") {
    // The default config is an empty document and adds nothing to the override before it.
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})", config}}, .player = player});
    client_->SetWindowSize(window);
    client_->StepFor(3s);
    DeclineOffer();
    client_->Click(page);
    client_->StepFor(2s);
  }
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }
  void AwaitDialog(const char* dialog) {
    Await([&] { return client_->IsShown(dialog); });
    client_->StepFor(1s);
  }
  void Close(const char* dialog) {
    client_->Back();
    Await([&] { return !client_->IsShown(dialog); });
    client_->StepFor(1s);
  }
  // All that was won, one thing after the other, and the reports about it.
  void SeeAwards() {
    static constexpr std::array dialogs = {"CampaignReport", "SeasonRewards", "Gacha"};
    const auto is_shown = [&] {
      return std::ranges::any_of(dialogs, [&](const char* dialog) { return client_->IsShown(dialog); });
    };
    Await(is_shown);
    // Ends after three seconds in a row without any of the dialogs. If one appears after two quiet
    // seconds, the count falls back to 0, so awards that come one after the other with short gaps
    // are all closed.
    for (int quiet_seconds = 0; quiet_seconds < 3; client_->StepFor(1s)) {
      quiet_seconds = is_shown() ? 0 : quiet_seconds + 1;
      if (is_shown()) client_->Back();
    }
    DeclineOffer();
  }
  // On the screen, against somebody who gives up at once.
  void WinCampaignBattle(const char* event_id) {
    const Recording matches(client_->Get<ITamsicApi>().LiveEvents().StartMatch(event_id, {}));
    client_->StepUntil([&] { return matches.HasEnded(); }, 30s);
    const FindMatchResponse& match = matches.values.at(0);
    // The concession is noted under the join token before the battle starts, so it is there when
    // the battle asks for moves.
    Server().NoteMove(match.join_token, {.kind = BattleMove::Kind::Concede, .team = 1});
    client_->Get<IGameStateService>().StartBattle(
        std::make_shared<BattleStartOptions>(event_id, match, GameMode::Campaign, false, false));
    // Both warlords have a word to say.
    while (!client_->IsShown("onwardsButton")) {
      if (client_->IsShown("WarlordIntro/continueButton")) client_->Click("WarlordIntro/continueButton");
      client_->StepFor(1s);
    }
  }
  void Take(Shortcut shortcut) {
    Server().Take(shortcut);
    client_->SetFocused(false);
    client_->SetFocused(true);
    const Recording events(client_->Get<LiveEventState>().RefreshLiveEvents());
    const Recording profile(client_->Get<GameStateRepository>().RefreshPlayerProfile());
    // The events must have ended, but for the profile a first value is enough. Both are asked for
    // after the server has taken the shortcut, so that the answers can contain its effect.
    Await([&] { return events.HasEnded() && !profile.values.empty(); });
    client_->StepFor(4s);
    DeclineOffer();
  }
};

}  // namespace OrvikGames::Tamsic
