#pragma once

#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/views/view_model.h"
#include "game/state/game_state_repository.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// For packs, from what brings them to the cards that come out of them.
class PacksWalkTest : public GameTest {
 protected:
  // Without a battle pass, skulls fill a pack of their own.
  void Enter(const std::string& player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false},
                                              "liveEvents":{"battlepass":{"isEnabled":false}}})"}},
                    .player = player});
    client_->SetWindowSize({540, 960});
    client_->StepFor(2s);
    DeclineOffer();
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
  }

  void WinBattle() { Win(client_->Get<ITamsicApi>().MatchMaking().FindMatch({.deck_name = "deck_war"})); }

  // As a player does who does not give up: he reads the bad news, and presses again.
  void Press(const char* control, const std::function<bool()>& until) {
    for (int seconds = 0; !until(); ++seconds) {
      if (seconds == 60) throw DriverError(Format("Pressing '{0}' leads nowhere.", control));
      try {
        client_->Click(client_->IsShown("Continue") ? "Continue" : control);
      } catch (const DriverError&) {
        // It is covered while the client waits for an answer.
      }
      client_->StepFor(1s);
    }
  }

  void SeeAllCards() {
    Await([&] { return client_->IsShown("Gacha"); });
    Press("dismissButton", [&] { return !client_->IsShown("Gacha"); });
  }

  // One that comes again and again. It is bought once although an answer goes wrong, and then has to be waited for.
  void Take(const char* pack, Fault::Kind trouble) {
    const Subscription fault = SwitchOn({.kind = trouble, .path = "/buy", .times = 1});
    Press(pack, [&] { return client_->IsShown("Gacha"); });
    SeeAllCards();
    client_->StepFor(3s);
    client_->TakeErrors();
    EXPECT_FALSE(client_->IsUsable(pack));
    EXPECT_TRUE(client_->IsShown(Format("{0}/countdown", pack)));
  }

  // In long strides.
  void Wait(Duration span) { client_->Step(static_cast<int>(span / 500ms), 500ms); }
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }

  // What the screens show.
  Shared<const PlayerProfile> Profile() const {
    return *PresentValue(client_->Get<GameStateRepository>().PlayerProfile());
  }
  int Gems() const { return Profile()->GetCurrency("GM"); }
  int Cards() const {
    int copies = 0;
    for (const auto& [id, card] : Profile()->cards) copies += card->quantity;
    return copies;
  }
  std::string PackIn(std::size_t slot) const {
    const std::optional<GachaSlot>& found = Profile()->gacha_slots.at(slot);
    return found ? found->pack_id : "";
  }
  int PriceOn(const char* label) const { return std::stoi(client_->TextOf(label)); }

  // Whether it can be pressed, and what it shows of its parts.
  std::string LookOf(const std::string& pack) const {
    std::string look = client_->IsUsable(pack) ? "usable" : "idle";
    for (const char* const part :
         {"emptySign", "lock", "countdown", "action", "priceObject", "highlight", "progressBar", "readySign", "away"}) {
      if (client_->IsShown(Format("{0}/{1}", pack, part))) look += Format(" {0}", part);
    }
    return look;
  }

  // One after the other, in place of what the service tells.
  template <class Model>
  void Expect(const char* pack, const std::vector<std::pair<Model, std::string>>& cases) {
    auto* const view = client_->Find(pack).FindBelow<IViewModel<Model>>();
    int number = 0;
    for (const auto& [model, look] : cases) {
      view->SetModel(std::make_shared<Model>(model));
      client_->StepFor(500ms);
      EXPECT_EQ(LookOf(pack), look) << pack << ", case " << number;
      ++number;
    }
  }
};

}  // namespace OrvikGames::Tamsic
