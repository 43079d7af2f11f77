/*
 * Follows the language of the interface and keeps its texts at hand. Each change of language leads
 * through Load and Read to a new text set in texts_, from which both getters answer. While there
 * is no set, because it is still loading, damaged or not offered, every key gives an empty string.
 */
#include "localisation_service.h"

#include "assets/i_base_asset_loader_service.h"
#include "assets/text_asset.h"
#include "engine/reactive/reactive.h"
#include "engine/records/record.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {
namespace {

// The assets are named by these. There may be one for a language that the interface does not have.
constexpr std::pair<std::string_view, const char*> text_sets[] = {
    {"English", "EN"}, {"French", "FR"}, {"German", "DE"},  {"Italian", "IT"},
    {"Spanish", "ES"}, {"Polish", "PL"}, {"Russian", "RU"}, {"Japanese", "JA"},
};

// A missing key looks the same to the caller as a missing set: both give an empty string.
std::string TextIn(const Shared<const TextSet>& texts, std::string_view key) {
  return texts ? texts->ValueOr(key, {}) : std::string();
}

}  // namespace

// SwitchMap leaves the stream of the previous language when the next one comes, so a late download
// cannot replace the newer texts.
void LocalisationService::OnInitialise() {
  (localisation_->OnLanguageChanged() | SwitchMap([this](const std::string& language) { return Load(language); }))
      .Subscribe([this](const Shared<const TextSet>& texts) { texts_.OnNext(texts); })
      .AddTo(subscriptions_);
}

// Yields again with every new set, so a label that subscribes changes with the language. That
// includes the empty string in between.
Observable<std::string> LocalisationService::GetString(const std::string& key) const {
  return texts_ | Map([key](const Shared<const TextSet>& texts) { return TextIn(texts, key); });
}

std::string LocalisationService::GetStringValue(const std::string& key) const {
  return TextIn(texts_.Value(), key);
}

// Those of the last language go at once, for the loader never says that it has none of this one.
Observable<Shared<const TextSet>> LocalisationService::Load(std::string_view language) const {
  const auto set = std::ranges::find(text_sets, language, [](const auto& entry) { return entry.first; });
  // A language without an entry gets an empty set pointer, which also removes the texts of the one
  // before.
  if (set == std::end(text_sets)) return Return(Shared<const TextSet>());
  return assets_->GetTextAsset(set->second, AssetType::LocalisationSet) |
         Map([this](const Shared<const TextAsset>& asset) { return Read(asset); }) | StartWith(Shared<const TextSet>());
}

Shared<const TextSet> LocalisationService::Read(const Shared<const TextAsset>& asset) const {
  if (!asset) return nullptr;
  try {
    return std::make_shared<const TextSet>(FromJsonText<TextSet>(asset->text));
  } catch (const std::exception& error) {
    logger_->ErrorFormat("LocalisationService.Read: '{0}' is damaged. {1}", asset->name, error.what());
    return nullptr;
  }
}

}  // namespace OrvikGames::Tamsic
