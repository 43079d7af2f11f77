/*
 * Drives the screens that reveal what a pack brings, with award events made by hand, and leaves
 * screenshots in /tmp/shots/film. Each test launches into the menu, starts the reveal as a routine
 * and then moves it on by clicks and by stepping the client. One test films the motion as numbered
 * frames. The other stops at four stages and takes each in two languages and three window sizes,
 * where it also expects no cramped texts.
 */
#include "api/records/player_events.h"
#include "frontend/store/packs/i_gacha_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "game/state/game_state_repository.h"
#include "api/records/card_data.h"
#include "foundation/helpers/stream_helpers.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {
class Film : public GameTest {
 protected:
  // Only a live card of the right rarity uses up a skip, because skip-- stands last in the
  // condition. With skip = 2 the third such card is returned, and with too few of them the id is
  // empty.
  std::string CardOf(Rarity rarity, int skip = 0) {
    const auto cards = *PresentValue(client_->Get<GameStateRepository>().CardData());
    for (const auto& [id, card] : cards->characters) if (card->rarity == rarity && card->is_live && skip-- == 0) return id;
    return "";
  }
  // The event is copied into shared ownership, since the routine goes on after the caller's own
  // event is gone.
  void Reveal(const AwardItemsEvent& event) {
    client_->Get<IRoutineRunner>().StartRoutine(client_->Get<IGachaService>().RevealGachaPackContents(std::make_shared<AwardItemsEvent>(event)));
  }
  AwardItemsEvent Pack(int n) {
    AwardItemsEvent e;
    const Rarity r[] = {Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Common, Rarity::Legendary, Rarity::Common, Rarity::Rare, Rarity::Common, Rarity::Common};
    // The index is also the skip, so entries of one rarity become different cards: entries 0 and 3
    // are the first and the fourth Common. Quantities run 1, 2, 3 and previous quantities 0, 1,
    // over and over.
    for (int i = 0; i < n; ++i) e.awarded_items.push_back({.id = CardOf(r[i % 9], i), .quantity = 1 + i % 3, .previous_quantity = i % 2});
    return e;
  }
  // Frame i is taken from + i * every steps after the act. The "deal" frames thus fall on steps 1,
  // 5, 9 and so on up to 45. Two digits keep the files in order up to 99.
  void Shoot(const char* name, int from, int count, int every, const std::function<void()>& act) {
    act();
    client_->Step(from);
    for (int i = 0; i < count; ++i) {
      client_->Screenshot(Format("/tmp/shots/film/{0}-{1}{2}.png", name, i / 10, i % 10));
      client_->Step(every);
    }
  }
};
TEST_F(Film, Pack) {
  LaunchIntoMenu();
  client_->SetWindowSize({405, 810});
  client_->Step(2);
  Shoot("deal", 1, 12, 4, [&] { Reveal(Pack(9)); });
  client_->StepFor(1s);
  Shoot("open", 1, 30, 6, [&] { client_->Click("dismissButton"); });
  client_->StepFor(2s);
  Shoot("end", 1, 2, 6, [&] { client_->Click("dismissButton"); });
}
TEST_F(Film, Kinds) {
  LaunchIntoMenu();
  AwardItemsEvent e;
  e.awarded_currency = {{"CN", 2500}, {"GM", 30}};
  e.awarded_items = {{.id = CardOf(Rarity::Epic), .quantity = 3, .previous_quantity = 1, .dedication_quantity = 1}};
  e.dedication = "DEDICATION_VHARN";
  e.awarded_wildcards = {{"EPIC_VHARN", 3, 30, 30}, {"RARE", 2, 12, 30}};
  e.awarded_customisations = {{"AVATAR_VHARN", "avatar"}, {"BANNER_VHARN", "banner"}, {"BORDER_GOLD", "border"}, {"TITLE_STRATEGIST", "title"}, {"SLEEVE_LEATHER", "cardSleeve"}, {"FRAME_BRONZE", "warlordFrame"}};
  Reveal(e);
  client_->StepFor(2s);
  const auto shots = [&](const char* name) {
    for (const char* const language : {"English", "German"}) {
      client_->SetLanguage(language);
      for (const Vec2 size : {Vec2{540, 1080}, Vec2{810, 1080}, Vec2{1440, 810}}) {
        client_->SetWindowSize(size);
        client_->Step(3);
        client_->Screenshot(Format("/tmp/shots/film/{0}-{1}-{2}.png", name, language, size.x));
        // An expectation does not stop the test, so the remaining pictures are still taken.
        EXPECT_THAT(client_->CrampedTexts(), testing::IsEmpty()) << name << ' ' << language << ' ' << size.x;
      }
    }
  };
  shots("down");
  client_->Click("dismissButton");
  client_->StepFor(8s);
  shots("up");
  client_->Click("dismissButton");
  client_->StepFor(2s);
  shots("page2");
  client_->Click("skipButton");
  client_->StepFor(1s);
  shots("summary");
  // These measures are only printed, and nothing is expected of them.
  for (const char* n : {"summaryGrid", "summaryGrid/stage", "summaryGrid/stage/card"}) {
    const SceneObject& o = *client_->Find("Gacha").Find(n);
    const Vec3 w = o.WorldPosition();
    std::cout << n << " rect " << o.GetRect().size.x << "x" << o.GetRect().size.y << " scale " << o.GetPlacement().scale.x << " depth " << o.GetPlacement().depth << " world " << w.x << "," << w.y << "," << w.z << " parent " << o.Parent()->GetRect().size.x << " pscale " << o.Parent()->GetPlacement().scale.x << " pdepth " << o.Parent()->GetPlacement().depth << std::endl;
  }
  client_->Click("dismissButton");
  client_->StepFor(1s);
  // The last round of shots left the language at German, hence the German text.
  EXPECT_TRUE(Shows("In den Kampf"));
}
}  // namespace
}  // namespace OrvikGames::Tamsic
