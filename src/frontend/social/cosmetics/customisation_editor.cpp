#include "customisation_editor.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "game/state/game_state_repository.h"

#include "customisation_service.h"
#include "edit_customisation_screen_model.h"

namespace OrvikGames::Tamsic {

// Those types that the configuration can switch off.
struct CustomisationEditor::Sleeves {
  using ComparedByValue = void;

  bool Allow(CustomisationType type) const {
    using enum CustomisationType;
    return type == CardSleeve ? card_sleeves_enabled : type == WarlordFrame ? warlord_frames_enabled : type != Invalid;
  }

  bool card_sleeves_enabled = false, warlord_frames_enabled = false;

  static void Describe(Fields<Sleeves>& fields) {
    fields("cardSleevesEnabled", &Sleeves::card_sleeves_enabled);
    fields("warlordFramesEnabled", &Sleeves::warlord_frames_enabled);
  }
};

Observable<Shared<EditCustomisationScreenModel>> CustomisationEditor::CreateEditCustomisationScreenModel() {
  const auto make = [this](const Catalogue& catalogue, const Sleeves& enabled, CustomisationType tab) {
    return MakeModel(catalogue, enabled, tab);
  };
  using Counts = std::map<CustomisationType, int>;
  const auto mark = [](const Shared<EditCustomisationScreenModel>& model, const Counts& counts,
                       const PlayerCustomisations& worn) {
    for (const auto& tab : model->tabs) {
      const auto count = counts.find(tab->type);
      tab->new_customisations = count == counts.end() ? 0 : count->second;
    }
    const std::string id = WornOf(worn, model->current_tab);
    for (const auto& item : model->items) item->equipped = item->id == id;
    return model;
  };
  return CombineLatest(CombineLatest(repository_.Customisations(), config_.GetConfig<Sleeves>("/customisation"),
                                     service_.CurrentEditTab(), make),
                       service_.NewCustomisationsCount(), service_.CurrentCustomisations(), mark);
}

Shared<EditCustomisationScreenModel> CustomisationEditor::MakeModel(const Catalogue& catalogue, const Sleeves& enabled,
                                                                    CustomisationType tab) {
  std::set<CustomisationType> types;
  for (const CustomisationItem& item : catalogue->customisation) {
    const auto type = ParseOrDefault(item.type, CustomisationType::Invalid);
    if (enabled.Allow(type)) types.insert(type);
  }
  const auto model = std::make_shared<EditCustomisationScreenModel>();
  model->name_plate = service_.CreateNameplateModel();
  // The one that was open last may be gone.
  model->current_tab = types.contains(tab) || types.empty() ? tab : *types.begin();
  for (const CustomisationType type : types) {
    const auto open = [&service = service_, type] { service.CurrentEditTab().Set(type); };
    model->tabs.push_back(std::make_shared<CustomisationTabModel>(
        CustomisationTabModel{.type = type, .selected = type == model->current_tab, .on_clicked = open}));
  }
  ReportNewItems(*catalogue, model->current_tab);
  model->items = MakeItems(*catalogue, model->current_tab);
  return model;
}

CustomisationEditor::Items CustomisationEditor::MakeItems(const GetCustomisationResponse& catalogue,
                                                          CustomisationType tab) {
  const Delegate<const std::string&, CustomisationType, bool> try_on =
      [&service = service_](const std::string& id, CustomisationType type, bool) {
        service.PreviewCustomisation(id, type);
      };
  Items items;
  for (const CustomisationItem& item : catalogue.customisation) {
    if (ParseOrDefault(item.type, CustomisationType::Invalid) != tab) continue;
    items.push_back(
        std::make_shared<CustomisationItemModel>(CustomisationItemModel{.id = item.id,
                                                                        .type = tab,
                                                                        .unlocked = item.unlocked,
                                                                        .is_new = shown_as_new_.contains(item.id),
                                                                        .on_clicked = try_on}));
  }
  std::ranges::stable_partition(
      items, &CustomisationItemModel::unlocked, [](const auto& item) -> auto& { return *item; });
  return items;
}

void CustomisationEditor::ReportNewItems(const GetCustomisationResponse& catalogue, CustomisationType tab) {
  if (std::exchange(shown_tab_, tab) != tab) shown_as_new_.clear();
  std::vector<CustomisationItemId> news;
  for (const CustomisationItem& item : catalogue.customisation) {
    const bool is_news = item.unlocked && !item.seen && ParseOrDefault(item.type, CustomisationType::Invalid) == tab;
    if (!is_news || !reported_.emplace(item.type, item.id).second) continue;
    shown_as_new_.insert(item.id);
    news.push_back({item.id, item.type});
  }
  if (!news.empty()) service_.MarkAsSeen(news);
}

}  // namespace OrvikGames::Tamsic
