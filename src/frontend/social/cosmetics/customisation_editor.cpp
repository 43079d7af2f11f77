/*
 * Builds the model of the screen where the player changes cosmetics, and keeps it up to date. The
 * catalogue, the switches and the open tab decide which tabs and items there are, and a change of
 * these makes a new model through MakeModel(). Counts, profile and worn cosmetics are only written
 * into the model that exists. Between builds the editor remembers the item models, the items
 * reported as seen and those still marked as new, so the calls depend on what came before.
 */
#include "customisation_editor.h"

#include <algorithm>
#include <tuple>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "game/state/game_state_repository.h"

#include "customisation_service.h"
#include "customisation_switches.h"
#include "edit_customisation_screen_model.h"

namespace OrvikGames::Tamsic {
namespace {

using Counts = std::map<CustomisationType, int>;

void Count(const EditCustomisationScreenModel& model, const Counts& counts) {
  for (const Shared<CustomisationTabModel>& tab : model.tabs) {
    // A type without an entry gets 0, which also clears a number left from an earlier round.
    const auto count = counts.find(tab->type);
    tab->new_customisations = count == counts.end() ? 0 : count->second;
  }
}

void Dress(EditCustomisationScreenModel& model, const PlayerProfile& player, const PlayerCustomisations& worn) {
  model.worn = worn;
  model.name_plate = std::make_shared<NamePlateModel>(player, worn);
  model.warlord = ICustomisationService::FramedBy(CustomisationType::WarlordFrame, player, worn);
  // Equipped and framed are set on every item each time, because MakeItems() hands on old item
  // models that may still carry the former choice.
  const std::string id = WornOf(worn, model.current_tab);
  const std::string framed = ICustomisationService::FramedBy(model.current_tab, player, worn);
  for (const Shared<CustomisationItemModel>& item : model.items) {
    item->equipped = item->id == id;
    item->framed = framed;
  }
}

}  // namespace

Observable<Shared<EditCustomisationScreenModel>> CustomisationEditor::CreateEditCustomisationScreenModel() {
  const auto make = [this](const Shared<const GetCustomisationResponse>& catalogue,
                           const CustomisationSwitches& enabled,
                           CustomisationType tab) { return MakeModel(*catalogue, enabled, tab); };
  const auto models =
      CombineLatest(repository_.Customisations(), config_.GetConfig<CustomisationSwitches>("/customisation"),
                    service_.CurrentEditTab(), make);
  const auto dress = [](const Shared<EditCustomisationScreenModel>& model, const Counts& counts,
                        const Shared<const PlayerProfile>& player, const PlayerCustomisations& worn) {
    Count(*model, counts);
    Dress(*model, *player, worn);
    return model;
  };
  // The outer of two stages: when only a count, the profile or the worn set changes, the same
  // model is changed in place and yielded again, without going through the catalogue.
  return CombineLatest(models, service_.NewCustomisationsCount(), repository_.PlayerProfile(),
                       service_.CurrentCustomisations(), dress);
}

Shared<EditCustomisationScreenModel> CustomisationEditor::MakeModel(const GetCustomisationResponse& catalogue,
                                                                    const CustomisationSwitches& enabled,
                                                                    CustomisationType tab) {
  std::map<CustomisationType, Items> items;
  for (const CustomisationItem& item : catalogue.customisation) {
    const auto type = ParseOrDefault(item.type, CustomisationType::Invalid);
    // These are pointers into the catalogue, good only during this call; what the models need is
    // copied in MakeItems().
    if (enabled.Allow(type)) items[type].push_back(&item);
  }
  const auto model = std::make_shared<EditCustomisationScreenModel>();
  // With nothing to offer, the model has no tabs and no items, and the code below can count on a
  // first entry.
  if (items.empty()) return model;

  // The one that was open last may be gone.
  const auto& [shown, choice] = items.contains(tab) ? *items.find(tab) : *items.begin();
  model->current_tab = shown;
  for (const auto& [type, _] : items) {
    const auto open = [&service = service_, type = type] { service.CurrentEditTab().Set(type); };
    model->tabs.push_back(std::make_shared<CustomisationTabModel>(
        CustomisationTabModel{.type = type, .selected = type == shown, .on_clicked = open}));
  }
  // Has to come before MakeItems(), which reads shown_as_new_ to mark the items.
  ReportNewItems(shown, choice);
  MakeItems(shown, choice);
  model->items = items_;
  return model;
}

void CustomisationEditor::ReportNewItems(CustomisationType tab, const Items& items) {
  // The marks last as long as the tab stays open, even once the catalogue calls the items seen. A
  // change of tab drops them.
  if (std::exchange(shown_tab_, tab) != tab) shown_as_new_.clear();
  std::vector<CustomisationItemId> news;
  for (const CustomisationItem* const item : items) {
    // The order of the tests matters: a locked item never gets into reported_, so it can still be
    // reported once it is unlocked. An item already there is passed over, even if the next
    // catalogue still has it as unseen.
    if (!item->unlocked || item->seen || !reported_.emplace(tab, item->id).second) continue;
    shown_as_new_.insert(item->id);
    news.push_back({item->id, item->type});
  }
  if (!news.empty()) service_.MarkAsSeen(news);
}

// An item that has stayed as it was keeps its model: the catalogue is long, and comes anew with each change.
void CustomisationEditor::MakeItems(CustomisationType tab, Items items) {
  // Unlocked items come first, and each group keeps the order of the catalogue: locked A, unlocked
  // B, locked C, unlocked D become B, D, A, C.
  std::ranges::stable_partition(
      items, &CustomisationItem::unlocked, [](const auto* item) -> auto& { return *item; });
  const Delegate<const std::string&, CustomisationType, bool> try_on =
      [&service = service_](const std::string& id, CustomisationType type, bool) {
        service.PreviewCustomisation(id, type);
      };
  // Old models are matched by position. A shorter list drops those at the end, and a longer one
  // adds null entries, which the loop fills.
  items_.resize(items.size());
  for (std::size_t i = 0; i < items.size(); ++i) {
    const auto& [id, unlocked] = std::tie(items[i]->id, items[i]->unlocked);
    const bool is_new = !shown_as_new_.empty() && shown_as_new_.contains(id);
    Shared<CustomisationItemModel>& model = items_[i];
    // Only what the catalogue and the marks decide is compared; Dress() sets the rest afterwards.
    // If an item is unlocked and moves forward, the places whose item has changed get new models.
    if (model &&
        std::tie(model->type, model->unlocked, model->is_new, model->id) == std::tie(tab, unlocked, is_new, id))
      continue;
    model = std::make_shared<CustomisationItemModel>(
        CustomisationItemModel{.id = id, .type = tab, .unlocked = unlocked, .is_new = is_new, .on_clicked = try_on});
  }
}

}  // namespace OrvikGames::Tamsic
