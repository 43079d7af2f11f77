#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/device/lifecycle.h"
#include "engine/random/random.h"
#include "engine/ui/canvas.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/cards/decks/i_deck_service.h"
#include "frontend/cards/viewer/i_card_viewer_service.h"
#include "frontend/cards/wildcards/i_wildcard_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::Not;

Vec2 PlaceOf(const SceneObject& object) {
  return object.FindAbove<Canvas>()->WorldToScreen(object.WorldPosition()).value_or(Vec2());
}

// Whatever goes wrong among the player's cards, he can go on, and keeps what is his.
class CardsTroubleTest : public GameTest {
 protected:
  std::vector<std::string> Bodyguards() const {
    return (*PresentValue(client_->Get<IDeckService>().GetDeckObservable(DeckType::war)))->decks.at(0)->bodyguards;
  }
  void OpenEditor() {
    client_->Get<IDeckEditService>().ShowEditDeckScreen({});
    client_->StepUntil([&] { return client_->IsShown("EditDeck"); });
    client_->StepFor(1s);
  }
  // With nothing before it.
  bool IsInMenu() const {
    return Shows("To war") && !Shows("Continue") && !client_->IsShown("loadingScreen") &&
           client_->Get<IDialogService>().GetDialogStackSceneNames().empty();
  }
  void Press(std::string_view control) {
    client_->Click(control);
    client_->StepFor(500ms);
  }
};

TEST_F(CardsTroubleTest, ACardThatIsNoMoreCanBeTakenOutOfADeck) {
  LaunchIntoMenu();
  const std::vector<std::string> others = Bodyguards();
  const auto profile = std::make_shared<PlayerProfile>(*Profile());
  profile->decks.Find(DeckType::war)->decks.at(0).bodyguards.push_back("CHAR_FORGOTTEN");
  client_->Get<GameStateRepository>().QueuePlayerProfile(profile);
  client_->StepFor(500ms);
  OpenEditor();
  for (const auto* tile : client_->Find("bodyguardsInDeck").FindAllBelow<CollectionItemViewModel>()) {
    if (tile->Card() && tile->Card()->id == "CHAR_FORGOTTEN") client_->ClickAt(PlaceOf(tile->Object()));
  }
  client_->StepFor(500ms);
  Press("removeButton");
  EXPECT_EQ(Bodyguards(), others);
  Press("EditDeck/dismissButton");
}

// The system ends programs in the background as it likes.
TEST_F(CardsTroubleTest, ADeckThatIsBeingEditedOutlivesTheGame) {
  const std::function<void()> ends[] = {
      [&] { client_->SetPaused(true); },
      [&] {
        client_->Get<Lifecycle>().Quit();
        client_->StepUntil([&] { return client_->Get<Lifecycle>().HasEnded(); }, 5s);
      },
  };
  for (const auto& end : ends) {
    LaunchIntoMenu();
    const std::string removed = Bodyguards().at(0);
    OpenEditor();
    client_->Get<IDeckService>().DeleteBodyguard(removed, "", -1);
    client_->Step(3);
    end();
    client_->StepFor(500ms);
    LaunchIntoMenu();
    EXPECT_THAT(Bodyguards(), Not(Contains(removed)));
  }
}

void FillWith(int number, const std::string& name, PlayerProfile& profile) {
  for (auto& [id, card] : profile.cards) {
    auto changed = std::make_shared<Character>(*card);
    changed->name = name;
    for (int Character::*const value :
         {&Character::num_upgrades, &Character::num_spent, &Character::quantity, &Character::points, &Character::tier,
          &Character::melee, &Character::ranged, &Character::psychic, &Character::wounds, &Character::initiative}) {
      (*changed).*value = number;
    }
    for (CharacterUpgrade& upgrade : changed->upgrades) upgrade.card_cost = upgrade.coin_cost = number;
    card = changed;
  }
  for (auto& [id, balance] : profile.wildcards) balance = {number, number};
  for (auto& [id, balance] : profile.wallet) balance = number;
  for (auto& [id, decks] : profile.decks) decks.current_deck_tab = number;
}

TEST_F(CardsTroubleTest, NoProfileKeepsThePlayerOut) {
  LaunchIntoMenu();
  const Shared<const PlayerProfile> usual = Profile();
  const Shared<CharacterModel> card = PresentValue(client_->Get<ICollectionService>().Items())->at(0);
  const std::function<void()> screens[] = {
      [&] { client_->Get<IDeckEditService>().ShowDeckSummary({}); },
      [&] { client_->Get<IDeckEditService>().ShowEditDeckScreen({}); },
      [&] { client_->Get<ICardViewerService>().ShowUpgradeScreen(card, /*preview=*/false); },
      [&] { client_->Get<IWildcardService>().ShowWildcardCollectionScreen(); },
      [&] { client_->Get<IWildcardService>().ShowWildcardSpendSequence("COMMON", card, false); },
  };
  const std::pair<const char*, std::function<void(PlayerProfile&)>> profiles[] = {
      {"nothing",
       [](auto& profile) {
         profile.cards = {};
         profile.decks = {};
         profile.wildcards = {};
       }},
      {"too much", [](auto& profile) { FillWith(100'000'000, std::string(500, 'W'), profile); }},
      {"less than nothing", [](auto& profile) { FillWith(-100'000'000, "", profile); }},
      {"strange decks",
       [](auto& profile) {
         for (auto& [id, decks] : profile.decks) {
           decks = {99, std::vector<Deck>(9, {std::string(300, 'W'), "NOBODY", {"NOBODY", "", "NOBODY"}})};
         }
       }},
  };
  for (const auto& [content, change] : profiles) {
    SCOPED_TRACE(content);
    const auto profile = std::make_shared<PlayerProfile>(*usual);
    change(*profile);
    for (const auto& show : screens) {
      client_->Get<GameStateRepository>().QueuePlayerProfile(profile);
      show();
      client_->StepFor(300ms);
      EXPECT_FALSE(client_->Get<IDialogService>().GetDialogStackSceneNames().empty());
      client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
      client_->StepFor(100ms);
    }
  }
}

// Presses whatever can be pressed on the card screens, while the network comes and goes.
class WildFingers {
 public:
  WildFingers(Driver& client, std::function<Subscription(Fault)> switch_on, int seed)
      : client_(client), switch_on_(std::move(switch_on)), random_(seed) {}

  void Play(int deeds) {
    for (int i = 0; i < deeds; ++i) {
      if (client_.IsShown("playerTeam")) client_.Get<IBattleService>().Disconnect();
      if (Dialogs().empty() && !client_.IsShown("loadingScreen")) OpenScreen();
      DoSomething();
      client_.Step(random_.Whole(0, 3) > 0 ? random_.Whole(0, 6) : 30);
    }
    fault_.Set(Subscription());
  }

 private:
  std::vector<std::string> Dialogs() const { return client_.Get<IDialogService>().GetDialogStackSceneNames(); }

  void OpenScreen() {
    CharacterModels cards = *PresentValue(client_.Get<ICollectionService>().Items());
    std::erase_if(cards, [](const auto& card) { return card->quantity == 0 || card->CardsNeededToUpgrade() == 0; });
    const Shared<CharacterModel> card = random_.Pick(cards);
    auto& decks = client_.Get<IDeckEditService>();
    auto& viewer = client_.Get<ICardViewerService>();
    const std::function<void()> ways[] = {[&] { decks.ShowDeckSummary({}); }, [&] { decks.ShowEditDeckScreen({}); },
                                          [&] { viewer.ShowUpgradeScreen(card, false); },
                                          [&] { viewer.ShowCardViewer(card); },
                                          [&] { client_.Get<IWildcardService>().ShowWildcardCollectionScreen(); }};
    random_.Pick(ways)();
  }

  void DoSomething() {
    Input& input = client_.Get<Input>();
    const int deed = random_.Whole(0, 20);
    if (deed < 11) return PressButton();
    if (deed == 11) return client_.Back();
    if (deed == 12) return input.PressPointer(Place());
    if (deed == 13) return input.MovePointer(Place());
    if (deed == 14) return input.ReleasePointer(Place());
    if (deed == 15) return client_.SetWindowSize(random_.Whole(0, 2) ? Vec2{270, 480} : Vec2{640, 360});
    if (deed == 16) return client_.SetLanguage(random_.Whole(0, 2) ? "English" : "German");
    if (deed == 17) return Refresh();
    fault_.Set(deed == 18 ? Subscription() : switch_on_({.kind = random_.Pick(kinds), .path = "/v", .delay = 2s}));
  }

  void Refresh() { client_.Get<GameStateRepository>().RefreshPlayerProfile(); }
  Vec2 Place() { return Vec2::Of(random_.Whole(0, 270), random_.Whole(0, 480)); }

  // One that the finger can reach, and often one that has consequences.
  void PressButton() {
    std::vector<Button*> buttons = client_.Get<Stage>().FindAll<Button>();
    const auto is_harmless = [](const Button* button) {
      const std::string_view serious[] = {"selectButton", "removeButton", "upgradeButton",
                                          "spendButton",  "useButton",    "selectedWildcardUseButton"};
      return std::ranges::count(serious, button->Object().Name()) == 0;
    };
    const bool has_serious = !std::ranges::all_of(buttons, is_harmless);
    if (has_serious && random_.Whole(0, 2) > 0) std::erase_if(buttons, is_harmless);
    if (buttons.empty()) return;
    for (int tries = 0; tries < 30; ++tries) {
      const SceneObject& button = random_.Pick(buttons)->Object();
      const Vec2 place = PlaceOf(button);
      const SceneObject* const hit = client_.Get<Input>().HitAt(place);
      if (!hit || !hit->IsWithin(button)) continue;
      for (int press = random_.Whole(1, 2); press > 0; --press) client_.ClickAt(place);
      return;
    }
  }

  static constexpr Fault::Kind kinds[] = {Fault::Slow,   Fault::LateAnswer, Fault::Refused,
                                          Fault::CutOff, Fault::ErrorPage,  Fault::Nonsense};
  Driver& client_;
  const std::function<Subscription(Fault)> switch_on_;
  Random random_;
  SubscriptionSlot fault_;
};

TEST_F(CardsTroubleTest, WildFingersAndABadNetworkBreakNothing) {
  for (const int seed : {1, 2}) {
    SCOPED_TRACE(seed);
    LaunchIntoMenu();
    for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
    WildFingers(
        *client_, [&](Fault fault) { return SwitchOn(std::move(fault)); }, seed)
        .Play(50);
    client_->Get<Input>().CancelPointer();
    client_->SetLanguage("English");
    for (int press = 0; press < 40 && !IsInMenu(); ++press) {
      if (client_->IsShown("playerTeam")) client_->Get<IBattleService>().Disconnect();
      client_->Back();
      client_->StepFor(700ms);
    }
    EXPECT_TRUE(IsInMenu());

    const std::vector<std::string> bodyguards = Bodyguards();
    client_->SetPaused(true);
    client_->StepFor(500ms);
    LaunchIntoMenu();
    EXPECT_EQ(Bodyguards(), bodyguards);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
