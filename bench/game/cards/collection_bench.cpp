#include <algorithm>
#include <vector>

#include "game/cards/character_model.h"
#include "support/compare.h"
#include "support/many_cards.h"

namespace OrvikGames::Tamsic {
namespace {

// What the collection does with each new profile. The floor is a mere copy of the records, which the models do without.
void CollectionSortedByWoundsAgainstCopyingItsCards(benchmark::State& state) {
  const Characters cards = ManyCards(static_cast<int>(state.range())).characters;
  const auto build_and_sort = [&] {
    std::vector<Shared<CharacterModel>> models;
    for (const auto& [id, card] : cards) models.push_back(std::make_shared<CharacterModel>(card));
    std::ranges::stable_sort(models, std::greater(), &CharacterModel::Wounds);
    benchmark::DoNotOptimize(models);
  };
  const auto copy = [&] {
    std::vector<Shared<Character>> copies;
    for (const auto& [id, card] : cards) copies.push_back(std::make_shared<Character>(*card));
    benchmark::DoNotOptimize(copies);
  };
  Compare(state, build_and_sort, copy, [] {});
}
BENCHMARK(CollectionSortedByWoundsAgainstCopyingItsCards)->Arg(400)->Arg(4000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
