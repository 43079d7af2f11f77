#pragma once

#include <filesystem>
#include <map>

#include "battle/connection/i_battle_service.h"
#include "engine/device/lifecycle.h"
#include "engine/records/record.h"
#include "foundation/files/i_file_io.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "foundation/texts/i_localisation_service.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/decks/deck_actions.h"
#include "frontend/cards/decks/deck_edit_service.h"
#include "frontend/cards/decks/deck_service.h"
#include "frontend/cards/decks/deck_summary_models.h"
#include "frontend/cards/decks/edit_deck_models.h"
#include "frontend/cards/decks/kept_decks.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/settings/persistent_store.h"
#include "support/fake_battle_service.h"
#include "support/fake_collection.h"
#include "support/fake_dialogs.h"
#include "support/fake_live_events.h"
#include "support/fake_scene_loader.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

// Cards are called by their ids.
struct NoTexts final : ILocalisationService {
  Observable<std::string> GetString(const std::string&) const override { return Return(std::string()); }
  std::string GetStringValue(const std::string&) const override { return {}; }
};

struct Campaigns final : FakeLiveEvents {
  Observable<Shared<const LiveEventCampaignSaveData>> GetCampaignSaveData(const std::string&) override {
    return progress;
  }

  BehaviourSubject<Shared<const LiveEventCampaignSaveData>> progress{nullptr};
};

struct FakeTutorial final : IFtueService {
  void CompleteFtueStage(const std::string& stage, bool stage_skipped) override {
    completed.push_back(stage + (stage_skipped ? " skipped" : ""));
  }

  std::vector<std::string> completed;
};

// Notes what happens to the loading screen, and keeps its button.
struct LoadingScreen final : FakeSceneLoader, IRoutineRunner {
  Routine StartLoadingScene(std::string scene, bool, CancelAction cancel_action, std::string, std::string) override {
    steps.push_back("load " + scene);
    cancel = std::move(cancel_action);
    return {};
  }
  Routine CancelLoadingScene(std::string scene) override {
    steps.push_back("unload " + scene);
    return {};
  }
  RoutineHandle StartRoutine(Routine) override { return {}; }

  std::vector<std::string> steps;
  CancelAction cancel;
};

// Holds the files as they were saved last. A save takes as long as the test lets it.
struct MemoryFiles final : IFileIo {
  Observable<Unit> Save(AnyValue data, std::filesystem::path file) override {
    texts[file] = ToText(data.ToJson());
    return saved;
  }
  using IFileIo::Load;
  Observable<Shared<void>> Load(const ValueType& type, Shared<void> value, std::filesystem::path file) override {
    if (const auto text = texts.find(file); text != texts.end()) type.Read(Json::Parse(text->second), value.get());
    return Return(value);
  }

  std::map<std::filesystem::path, std::string> texts;
  Observable<Unit> saved = Return(Unit());
};

// The real deck services on a backend that the test plays. The warlords "W" and "V" and the bodyguards "a" to "f"
// belong to the player.
class DeckTest : public GameStateTest {
 protected:
  DeckTest() {
    Bind<IBattleService>(battles_);
    Bind<ICollectionService>(collection_);
    Bind<IDialogService>(dialogs_);
    Bind<IFileIo>(files_);
    Bind<IFtueService>(tutorial_);
    Bind<ILiveEventService>(campaigns_);
    Bind<ILoadingCounter>(loading_);
    Bind<ILocalisationService>(no_texts_);
    Bind<IRoutineRunner>(loading_screen_);
    Bind<ISceneLoader>(loading_screen_);
    Bind<Lifecycle>(lifecycle_);
    Bind<PersistentStore>(store_);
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
    profile->fetched_at = MainLoop::Current().Clock().Source().Elapsed() - age;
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
    service_ = decks_.Resolve<IDeckService>();
    service_->SetCurrentDeckId("deck_war");
    ReceiveProfile();
    Pass(1s);
    TakeRequests();
  }

  FakeBattleService battles_;
  FakeCollection collection_;
  FakeDialogs dialogs_;
  MemoryFiles files_;
  PersistentStore store_;
  FakeTutorial tutorial_;
  Campaigns campaigns_;
  LoadingCounter loading_;
  NoTexts no_texts_;
  LoadingScreen loading_screen_;
  Lifecycle lifecycle_;
  // For a game of its own.
  static Bindings Decks() {
    Bindings decks;
    decks.Single<CardTexts>();
    decks.Single<DeckActions>();
    decks.Single<DeckEditService>().As<IDeckEditService>();
    decks.Single<DeckService>().As<IDeckService>();
    decks.Single<DeckStates>();
    decks.Single<DeckSummaryModels>();
    decks.Single<EditDeckModels>();
    decks.Single<KeptDecks>();
    return decks;
  }

  Container decks_{services, Decks()};
  Shared<IDeckService> service_;
  PlayerProfileResponse backend_;
};

}  // namespace OrvikGames::Tamsic
