#pragma once

#include "engine/records/record.h"
#include "foundation/requests/i_loading_counter.h"
#include "frontend/cards/decks/deck_service.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

struct FakeLoadingCounter final : ILoadingCounter {
  Observable<bool> IsLoading() const override { return is_loading; }
  Subscription Start() override {
    is_loading.Set(true);
    return Subscription([this] { is_loading.Set(false); });
  }

  Property<bool> is_loading;
};

// The real deck service on a backend that the test plays. The warlords "W" and "V" and the bodyguards "a" to "f" belong
// to the player.
class DeckTest : public GameStateTest {
 protected:
  DeckTest() {
    Bind<ILoadingCounter>(loading_);
    backend_.cards.emplace();
    backend_.gacha_slots.emplace();
    backend_.events.emplace();
    backend_.timestamp_offsets.emplace();
    for (const char* const id : {"W", "V", "a", "b", "c", "d", "e", "f"}) AddCard({.id = id, .points = 10});
    CardData data = {.consts = {.base_deck_points = 40, .max_deck_size = 5}, .ranks = {{.points = 60, .slots = 4}}};
    data.characters = *backend_.cards;
    repository.SetCardData(std::make_shared<const CardData>(std::move(data)));
    // As the menu does it, once it has shown what is new.
    repository.LatestPlayerProfile()
        .Subscribe([this](const Shared<const PlayerProfile>& profile) { repository.SetPlayerProfile(profile); })
        .AddTo(bound);
  }

  void AddCard(Character card) {
    card.warlord = std::isupper(static_cast<unsigned char>(card.id[0]));
    card.quantity = 1;
    (*backend_.cards)[card.id] = std::make_shared<const Character>(card);
  }

  // Each tab is a warlord and his bodyguards: "Wab" for "W" with "a" and "b".
  void Store(const std::string& deck_id, const std::vector<std::string>& tabs) {
    std::vector<Deck>& decks = backend_.decks[deck_id].decks;
    decks.clear();
    for (const std::string& tab : tabs) decks.push_back(TabOf(tab));
  }
  static Deck TabOf(const std::string& text) {
    Deck tab = {.warlord = text.substr(0, 1)};
    for (const char id : text.substr(std::min<std::size_t>(1, text.size()))) tab.bodyguards.emplace_back(1, id);
    return tab;
  }

  // A profile that was asked for so long ago.
  void ReceiveProfile(Duration age = 0s) {
    const auto response = std::make_shared<const PlayerProfileResponse>(backend_);
    auto profile = std::make_shared<PlayerProfile>(
        PlayerProfile::FromRaw(ProfileType::Fetched, response, MainLoop::Current().Clock().Now()));
    profile->fetched_at = MainLoop::Current().Clock().Now() - age;
    repository.QueuePlayerProfile(profile);
    Pass();
  }

  // The present state of a deck, in the same letters; what is still to be saved has a star.
  std::vector<std::string> TabsOf(const std::string& deck_id) {
    std::vector<std::string> tabs;
    const Recording decks(service_->GetDeckObservable(deck_id));
    for (const Shared<DeckModel>& tab : decks.values.at(0)->decks) {
      std::string& text = tabs.emplace_back(tab->warlord);
      for (const std::string& id : tab->bodyguards) text += id;
      if (tab->has_changes) text += '*';
    }
    return tabs;
  }

  // The bodies of the saves that have been sent since the last call.
  std::vector<std::string> TakeSaves() {
    std::vector<std::string> bodies;
    for (; taken < http.sent.size(); ++taken) {
      if (http.sent[taken].request.address.find("/me/decks/") != std::string::npos)
        bodies.push_back(http.sent[taken].request.body);
    }
    return bodies;
  }

  // The backend takes the save, then tells the profile that it has now.
  void AcceptSave() {
    Last().Answer("{}");
    Pass(50ms);
    Pass();
    Last().Answer(ToJsonText(backend_));
    Pass();
  }

  // It begins with a profile.
  void Begin() {
    service_ = services.Create<DeckService>();
    service_->SetCurrentDeckId("deck_war");
    ReceiveProfile();
    TakeRequests();
  }

  FakeLoadingCounter loading_;
  PlayerProfileResponse backend_;
  Shared<DeckService> service_;
};

}  // namespace OrvikGames::Tamsic
