#pragma once

#include <filesystem>

#include "assets/i_asset_download_service.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/component.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "frontend/clans/i_clan_chat_service.h"
#include "frontend/clans/i_clans_service.h"
#include "frontend/menu/i_local_notifications_service.h"
#include "frontend/social/i_notifications_service.h"
#include "platform/i_metrics_service.h"
#include "platform/i_rewarded_ad_service.h"
#include "startup/state/i_player_changes_service.h"

// In place of the services that the game does not have yet, so that everything else is wired as it will stay. Each goes
// when the real one comes.
//
// A request yields one value and ends. A standing stream holds a harmless value and stays open, since one that ended
// would hold up whoever combines it.

namespace OrvikGames::Tamsic::StandIn {

class PlayerChangesService final : public IPlayerChangesService {
 public:
  void Dispose() override {}
};

class AssetCache final : public IAssetCache {
 public:
  explicit AssetCache(const std::filesystem::path& /*folder*/) {}
  void Inject() {}
  void Initialise() override {}
};

using FileAssetCache = AssetCache;
using WebRequestAssetCache = AssetCache;

class AssetDownloadService final : public IAssetDownloadService {
 public:
  void Inject() {}
  void Initialise(std::vector<Shared<IAssetCache>>, IConfigService&) override {}
};

// Logs, and shows nothing.
class ErrorService final : public IErrorService {
 public:
  void Initialise(IGameLogger& logger) { logger_ = &logger; }

  Observable<Unit> ReportException(const std::exception_ptr& exception) override {
    logger_->Exception(exception);
    return Return(Unit());
  }
  void AddContextLog(std::string_view log, const std::optional<Pairs>& kvs) override {
    std::string line = Format("{0} KVs:", log);
    for (const auto& [key, value] : kvs.value_or(Pairs())) line += Format(" key:{0} value:{1}", key, value);
    logger_->Info(line);
  }

 private:
  IGameLogger* logger_ = nullptr;
};

class LocalNotificationsService final : public ILocalNotificationsService {
 public:
  std::string NotificationAppOpenedFrom() override { return {}; }
};

class ClansService final : public IClansService {};
class ClanChatService final : public IClanChatService {};

class NotificationsService final : public INotificationsService {
 public:
  void Configure(IClansService&, IClanChatService&) override {}
};

class PollingManager final : public Component {};

class RewardedAdService final : public IRewardedAdService {
 public:
  Observable<bool> AdPlaying() const override { return Never<bool>() | StartWith(false); }
};

class MetricsService final : public IMetricsService {
 public:
  void StopTimer(Metric) override {}
};

class AttributionReporterService final : public IDisposable {
 public:
  void Dispose() override {}
};

class CheatMenuTapListener final : public IDisposable {
 public:
  void Dispose() override {}
};

}  // namespace OrvikGames::Tamsic::StandIn
