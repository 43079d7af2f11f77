/*
 * Reports to the backend which new offers the player has had in view, then reloads the store so
 * that it reflects this. Ids are gathered over a time window, but only while the shop is the
 * screen in sight, the menu is at rest and the configuration allows it. The set of marked ids
 * keeps an offer from being reported twice; a failed request takes its ids out again.
 */
#include "shop_cta_controller.h"

#include <algorithm>

#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/backend_settings.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/requests/request_operators.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/store/shop/i_store_service.h"
#include "game/state/game_state_repository.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {
namespace {

struct Configuration {
  using ComparedByValue = void;

  bool is_store_cta_enabled = false;
  int store_cta_batch_time = 0;  // in milliseconds

  static void Describe(Fields<Configuration>& fields) {
    fields("isStoreCTAEnabled", &Configuration::is_store_cta_enabled);
    fields("storeCTABatchTime", &Configuration::store_cta_batch_time);
  }

  // Zero or a negative setting falls back to one second; 250 gives 250 ms.
  Duration Window() const { return std::chrono::milliseconds(store_cta_batch_time > 0 ? store_cta_batch_time : 1000); }
};

}  // namespace

void ShopCTAController::Describe(Fields<ShopCTAController>& fields) {
  fields("shopScreenDefinition", &ShopCTAController::shop_screen_definition_);
}

void ShopCTAController::OnStart() {
  using Batch = std::vector<std::vector<std::string>>;
  const auto collect = [this](const std::optional<Duration>& window) {
    // A change of window drops the running buffer with what it holds. Those ids are not in the
    // marked set yet, so they can still be reported when they come into view again.
    return window ? store_->StoreCTAsToClear() | Buffer(*window) : Never<Batch>();
  };
  (Window() | SwitchMap(collect)).Subscribe([this](const Batch& batch) { MarkAsSeen(batch); }).AddTo(Lifetime());
}

Observable<std::optional<Duration>> ShopCTAController::Window() const {
  const auto find = [this](const Configuration& config, bool is_at_rest,
                           const Shared<const MainScreenDefinition>& screen) -> std::optional<Duration> {
    if (!config.is_store_cta_enabled || !is_at_rest || screen != shop_screen_definition_) return {};
    return config.Window();
  };
  // Without Distinct, a change of input that leaves the result the same would restart the buffer
  // and lose its ids.
  return CombineLatest(config_->GetConfig<Configuration>("/frontend"), menu_->IsAtRest(),
                       ScreenInSight(*screens_, *tabs_), find) |
         Distinct();
}

void ShopCTAController::MarkAsSeen(const std::vector<std::vector<std::string>>& batch) {
  std::vector<std::string> ids;
  std::string line;
  for (const std::vector<std::string>& in_view : batch) {
    for (const std::string& id : in_view) {
      // Inserted before the request is sent, so that a later batch does not send the same id while
      // the answer is pending. With "a" marked before, the lists {a, b} and {b, c} yield b, c.
      if (!items_marked_as_seen_.insert(id).second) continue;
      ids.push_back(id);
      line += (line.empty() ? "" : ", ") + id;
    }
  }
  // A window in which nothing new was seen sends no request.
  if (ids.empty()) return;
  Log::Info("Marking items as seen: " + line);
  // They count as new again, and are reported the next time.
  const auto forget = [=, this](const std::exception_ptr&) {
    for (const std::string& id : ids) items_marked_as_seen_.erase(id);
  };
  api_->Store().MarkItemsAsSeen(ids).Subscribe([=, this] { Refresh(ids); }, forget).AddTo(Lifetime());
}

// Runs only after the marking has succeeded. The video configuration is reloaded only if a marked
// id is one of its placements. First limits that check to a single configuration, so one that
// arrives later, even through this reload, does not set off another.
void ShopCTAController::Refresh(const std::vector<std::string>& marked) {
  (store_->RefreshStoreItems() | RetryQuietly()).Subscribe().AddTo(Lifetime());
  const auto has_video = [marked](const Shared<const AdConfigResponse>& config) {
    return std::ranges::any_of(config->placements, [&](const AdPlacement& placement) {
      return std::ranges::count(marked, placement.placement_id) > 0;
    });
  };
  (repository_->AdConfig() | First() | Filter(has_video) |
   FlatMap([this](const auto&) { return videos_->RefreshAdConfig() | RetryQuietly(); }))
      .Subscribe()
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
