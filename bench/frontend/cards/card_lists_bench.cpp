#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/cards/collection/card_collection_models.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/decks/edit_deck_models.h"
#include "game/state/game_state_repository.h"
#include "support/compare.h"
#include "support/many_cards.h"
#include "support/small_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The models of the collection and of the deck editor, both open, for a player who owns all cards. The menu, which
// hears of a profile too, has gone.
class OpenLists {
 public:
  explicit OpenLists(int card_count) {
    Scenes& scenes = *menu_.GetEngine().Services().Resolve<Scenes>();
    scenes.Unload("GameMain");
    menu_.RunFrame();
    Container& services = scenes.Find("Entry")->GetContainer();
    collection_ = services.Resolve<ICollectionService>();
    repository_ = services.Resolve<GameStateRepository>();
    Follow(collection_model_, collection_->CreateCollectionScreenModel());
    collection_->CreateCardsOwnedModel().Subscribe().AddTo(listening_);
    Follow(editor_model_, services.Resolve<EditDeckModels>()->Create({}, deck_filter_));
    profile_ = *PresentValue(repository_->LatestPlayerProfile());
    GiveCards(card_count);
  }

  void SearchCollection() {
    collection_model_->on_search_updated(NextSearch());
    Settle();
  }
  void SearchDeckEditor() {
    editor_model_->on_search_updated(NextSearch());
    Settle();
  }
  void FilterCollection() {
    const FilterDefinition filter = {.sort_type = SortType::Wounds, .wounds = {.min = 1 + ++turn_ % 2}};
    collection_->SetFilter(std::make_shared<FilterDefinition>(filter));
    Settle();
  }
  // Of one card there is another copy.
  void ReceiveProfile() {
    const auto profile = std::make_shared<PlayerProfile>(*profile_);
    auto& card = profile->cards.begin()[++turn_ % std::ssize(profile->cards)].GetValue();
    const auto changed = std::make_shared<Character>(*card);
    ++changed->quantity;
    card = changed;
    Deliver(profile);
  }

  void SortIds() const {
    std::vector<std::string> ids;
    for (const auto& [id, card] : profile_->cards) ids.push_back(id);
    std::ranges::sort(ids, std::greater());
    benchmark::DoNotOptimize(ids);
  }
  void MakeModels() const {
    CharacterModels models;
    for (const auto& [id, card] : profile_->cards) models.push_back(std::make_shared<CharacterModel>(card));
    benchmark::DoNotOptimize(models);
  }

 private:
  template <class Model>
  void Follow(Shared<Model>& kept, const Observable<Shared<Model>>& models) {
    models.Subscribe([&kept](const Shared<Model>& model) { kept = model; }).AddTo(listening_);
  }

  void GiveCards(int count) {
    const auto profile = std::make_shared<PlayerProfile>(*profile_);
    profile->cards = {};
    for (const auto& [id, card] : ManyCards(count).characters) {
      const auto own = std::make_shared<Character>(*card->WithTextKeys());
      own->quantity = 50;
      profile->cards[id] = own;
    }
    Deliver(profile);
  }
  void Deliver(const Shared<const PlayerProfile>& profile) {
    profile_ = profile;
    repository_->QueuePlayerProfile(profile);
    repository_->RawPlayerProfile().Clear();  // for which nobody is left
    repository_->SetPlayerProfile(profile);
    Settle();
  }

  // Letters that most names have.
  std::string NextSearch() { return ++turn_ % 2 ? "e" : "a"; }
  // Until all lists have followed.
  void Settle() {
    menu_.RunFrame();
    menu_.RunFrame();
  }

  SmallMenu menu_;
  Shared<ICollectionService> collection_;
  Shared<GameStateRepository> repository_;
  const BehaviourSubject<DeckFilter> deck_filter_{DeckFilter::IncludeAllies};
  Shared<CardCollectionScreenModel> collection_model_;
  Shared<EditDecksModel> editor_model_;
  Shared<const PlayerProfile> profile_;
  int turn_ = 0;
  Subscriptions listening_;
};

// Against copying and sorting the ids of all cards.
void CompareToIds(benchmark::State& state, void (OpenLists::*change)(), const Terms& terms = {}) {
  OpenLists lists(static_cast<int>(state.range()));
  Compare(
      state, [&] { (lists.*change)(); }, [&] { lists.SortIds(); }, [] {}, terms);
}

// It reads the texts of the cards, too: of thousands, in a tenth of a frame.
constexpr Terms search = {.aim = 6};

void SearchInCollection(benchmark::State& state) {
  CompareToIds(state, &OpenLists::SearchCollection, search);
}
BENCHMARK(SearchInCollection)->Arg(400)->Arg(4000)->Unit(benchmark::kMillisecond);

void FilterOnCollection(benchmark::State& state) {
  CompareToIds(state, &OpenLists::FilterCollection);
}
BENCHMARK(FilterOnCollection)->Arg(400)->Arg(4000)->Unit(benchmark::kMillisecond);

void SearchInDeckEditor(benchmark::State& state) {
  CompareToIds(state, &OpenLists::SearchDeckEditor, search);
}
BENCHMARK(SearchInDeckEditor)->Arg(400)->Arg(4000)->Unit(benchmark::kMillisecond);

// Against making the models of all cards once for each of the two lists.
void ProfileIntoCardLists(benchmark::State& state) {
  OpenLists lists(static_cast<int>(state.range()));
  // Two frames are part of it, which count where there are few cards.
  Compare(
      state, [&] { lists.ReceiveProfile(); },
      [&] {
        lists.MakeModels();
        lists.MakeModels();
      },
      [] {}, {.aim = 3});
}
BENCHMARK(ProfileIntoCardLists)->Arg(400)->Arg(4000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
