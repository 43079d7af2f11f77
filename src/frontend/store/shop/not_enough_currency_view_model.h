#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "engine/container/named.h"
#include "engine/records/record.h"
#include "engine/scene/component_type.h"
#include "foundation/requests/i_error_handler.h"

namespace OrvikGames::Tamsic {

class Button;
class GameStateRepository;
class GridLayoutGroup;
class IDialogService;
class IStoreService;
class ITabProvider;
class ItemRowContainerViewModel;
class LocalisedText;
class ShopScreenViewModel;
struct ErrorCodeMapping;
struct IdToScrollTargetMapping;
struct IdToTextMapping;
struct MainScreenDefinition;
struct ScrollTargetDefinition;
struct StoreItemModel;

// Says which currency is short, offers packs that make up for it, and leads to the shop. It shows the current error of
// the dialog handler, and closes by itself once the player has enough.
class NotEnoughCurrencyViewModel final : public Component {
 public:
  static void Describe(Fields<NotEnoughCurrencyViewModel>& fields);

 private:
  using Items = std::vector<Shared<const StoreItemModel>>;

  // The parameters of the error.
  struct PurchaseRequestParams {
    std::string item_id, currency_type;
    int balance = 0, required = 0;

    static void Describe(Fields<PurchaseRequestParams>& fields);
  };

  void OnStart() override;
  void Show(const ErrorDisplay& error);
  void ShowText();
  void ShowOffers();
  // The smallest packs that are enough, or else the largest one.
  Items FindOffers() const;
  void SizeRow(std::size_t count);
  void CloseIfAffordable(const Amounts& wallet);
  void GoToShop();

  Need<IErrorHandler, ErrorHandlerType::Dialog> error_handler_{this};
  Need<const ErrorCodeMapping> error_code_mapping_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IStoreService> store_service_{this};
  // These two are there only in the main menu.
  OptionalNeed<ITabProvider> tab_provider_{this};
  OptionalNeed<ShopScreenViewModel> shop_screen_view_model_{this};

  Ref<LocalisedText> title_label_, missing_label_, instance_id_label_;
  Ref<SceneObject> instance_id_panel_;
  Ref<Button> shop_button_;
  Ref<ItemRowContainerViewModel> item_container_;
  // The row is the wider, and its cells are the closer together, the more there are.
  Ref<SceneObject> dynamic_width_rect_;
  Ref<GridLayoutGroup> dynamic_spacing_grid_layout_;
  float min_dynamic_width_ = 0, max_dynamic_width_ = 0, min_dynamic_spacing_ = 0, max_dynamic_spacing_ = 0;
  int max_packs_ = 3;
  Shared<const IdToTextMapping> not_enough_currency_mapping_;
  Shared<const IdToScrollTargetMapping> currency_to_scroll_target_mapping_;
  Shared<const MainScreenDefinition> shop_screen_definition_;
  std::string subtab_id_;

  std::optional<ErrorDisplay> shown_;
  std::optional<PurchaseRequestParams> params_;
  // Where the shop sells what is short; null if it does not.
  Shared<const ScrollTargetDefinition> current_scroll_target_;
  Items visible_items_;
};

}  // namespace OrvikGames::Tamsic
