#pragma once

#include <optional>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct ClanTextMessageModel;
struct ClanWidgetModel;
struct NamePlateModel;

// An entry of an inbox: who has done something, and to what. The parts that do not belong to its kind are null.
struct NotificationItemModel {
  NotificationMetadataType type = NotificationMetadataType::Invalid;
  Instant created_at;
  Shared<NamePlateModel> player_widget;
  Shared<ClanWidgetModel> clan_widget;
  Shared<NamePlateModel> ban;
  Observable<Shared<ClanTextMessageModel>> message;  // the one that was reported; empty for others
  // Does what it asks for; none if it only tells something.
  Delegate<> on_process_notification;
  Delegate<> on_dismiss_notification;
};

using NotificationItemModels = std::vector<Shared<NotificationItemModel>>;

struct NotificationInboxModel {
  enum class LoadingState { Loading, NoResults, Loaded };

  LoadingState load_state = LoadingState::Loading;
  NotificationItemModels items;  // the newest first
  Delegate<> on_refresh;
};

}  // namespace OrvikGames::Tamsic
