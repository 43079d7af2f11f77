/*
 * Keeps one inbox, the player's or the clan's, up to date and carries out the answers to its
 * entries. Reader tells whose inbox is open, and OpenFor starts afresh when that changes. Fetches
 * and the feed of changes both write to entries_, and Publish turns these into the sorted list in
 * items_, from which the models and the tab's count are made. An empty optional in items_ means
 * that the list is not known yet, unlike a list with nothing in it. Dismiss and
 * ProcessNotification share answer_, so one answer runs at a time.
 */
#include "notifications_service.h"

#include <algorithm>

#include "api/i_notifications_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_changes.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/switches.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/all_pages.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/plates/clan_officer.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"

#include "notification_items.h"

namespace OrvikGames::Tamsic {
namespace {

// The 33rd removal pushes out the oldest id.
constexpr std::size_t removed_limit = 32;
constexpr char gone[] = "notification_not_found";
// It has a name since g++ 12 warns of a temporary one.
const std::optional<NotificationItemModels> unknown;

// What the feed of changes tells of an inbox.
struct NotificationChanged {
  std::string inbox;
  Notification notification;

  static void Describe(Fields<NotificationChanged>& fields) {
    fields("namespace", &NotificationChanged::inbox)("notification", &NotificationChanged::notification);
  }
};

// The cast keeps the number, so both enums have to agree on the types below Invalid. Null means
// that the type cannot be processed, and MakeItem then sets no callback for it.
Json PayloadFor(NotificationMetadataType type) {
  const auto payload = static_cast<NotificationPayloadType>(type);
  return payload < NotificationPayloadType::Invalid ? ToJson(NotificationPayload{payload}) : Json();
}

}  // namespace

void NotificationsService::OnInitialise() {
  (Reader() | Distinct()).Subscribe([this](const std::string& reader) { OpenFor(reader); }).AddTo(subscriptions_);
  // SwitchMap drops the former interval when the switch turns, so polling stops as soon as it is
  // switched off.
  const auto tick = [](bool polls) {
    return polls ? Interval(NotificationConstants::notification_polling_interval) : Never<Unit>();
  };
  (IsSwitchedOn(*config_, "/notifications/isPollingEnabled") | Distinct() | SwitchMap(tick))
      .Subscribe([this] { Poll(); })
      .AddTo(subscriptions_);
  player_changes_->PlayerChangeObservable()
      .Subscribe([this](const Shared<const PlayerChangeResponse>& change) { TakeChange(*change); })
      .AddTo(subscriptions_);
}

void NotificationsService::Dispose() {
  own_fetch_.Dispose();
  answer_.Dispose();
  subscriptions_.Dispose();
}

// An empty string means that no inbox is open: the switch is off, the state lacks the Offset flag,
// or the clan's inbox is asked for by someone who is no officer. Poll, TakeChange and the refresh
// then do nothing.
Observable<std::string> NotificationsService::Reader() const {
  const auto find = [this](bool is_enabled, const Shared<const PlayerProfile>& profile, InitFlags flags) {
    if (!is_enabled || !HasAll(flags, InitFlags::Offset)) return std::string();
    if (type_ == NotificationInboxType::Player) return repository_->PlayerID();
    return IsClanOfficer(*profile) ? profile->ClanId() : "";
  };
  return CombineLatest(IsSwitchedOn(*config_, "/notifications/isEnabled"), repository_->PlayerProfile(),
                       repository_->InitState(), find);
}

void NotificationsService::OpenFor(const std::string& reader) {
  reader_ = reader;
  entries_.clear();
  items_.OnNext(unknown);
  // Poll starts nothing beside a running fetch, so the one for the former reader has to end first.
  fetch_.End();
  Poll();
}

void NotificationsService::Poll() {
  if (!reader_.empty() && !fetch_.IsRunning()) own_fetch_.SubscribeTo(Fetch(/*replaces_all=*/false));
}

// Showing the list as unknown does not touch entries_, so they can come back if the fetch fails.
void NotificationsService::Renew() {
  items_.OnNext(unknown);
  own_fetch_.SubscribeTo(Fetch(/*replaces_all=*/true));
}

Observable<Unit> NotificationsService::CheckPermissionsAndRefreshNotifications() {
  return reader_.empty() ? Return(Unit()) : Fetch(/*replaces_all=*/false);
}

Observable<Unit> NotificationsService::Fetch(bool replaces_all) {
  // Defer puts off the look at the ids until the fetch starts. Without replaces_all the set is
  // empty, and entries are only added.
  return fetch_.Run(Defer([=, this] {
    // What the feed brings meanwhile stays, whatever the answer knows of it.
    const auto take = [=, this, old = replaces_all ? Ids() : Names()](const Notifications& notifications) {
      // Say A and B were there at the start, the feed then brought C, and the answer holds B. A
      // and B go, B is added again, and C stays.
      std::erase_if(entries_, [&](const Entry& entry) { return old.contains(entry.notification.notification_id); });
      // Add has to stand first, since the others would cut it short. A renewal is published even
      // without news, because entries may have gone and the list was set to unknown.
      if (Add(notifications) || replaces_all || !items_.Value()) Publish();
    };
    const auto give_up = [=, this](const std::exception_ptr& error) {
      // These refusals just say that there is no clan inbox to read. Other errors are reported
      // only for a renewal, not for quiet polling.
      const bool is_answer = IsRefusal(error, {"player_not_in_clan", "clan_not_found"});
      if (replaces_all && !is_answer) errors_->ReportException(error);
      if (!items_.Value()) Publish();  // what was there before
      // The failure ends here, so whoever waits for the refresh sees it finish normally.
      return Return(Unit());
    };
    return FetchAll() | TimeLimit(NotificationConstants::notification_polling_timeout) | Do(take) | ToUnit() |
           Catch(give_up);
  }));
}

Observable<NotificationsService::Notifications> NotificationsService::FetchAll() const {
  // Asks for the page that follows the given id; AllPages takes that id from the notifications it
  // has.
  const auto page_after = [this](const std::string& notification_id) {
    return api_->Notifications().ListNotifications(type_, notification_id, NotificationConstants::notifications_limit) |
           Map(&ListNotificationsResponse::notifications);
  };
  return AllPages(page_after, &Notification::notification_id);
}

void NotificationsService::TakeChange(const PlayerChangeResponse& change) {
  const bool is_new = change.type == PlayerChangeType::NotificationCreated;
  // The type is checked before the payload is read, as other changes carry payloads of another
  // form.
  if (reader_.empty() || !(is_new || change.type == PlayerChangeType::NotificationDeleted)) return;
  auto [inbox, notification] = FromJson<NotificationChanged>(change.payload);
  // The feed tells of both inboxes, and a name that cannot be read becomes Invalid, which matches
  // neither.
  if (ParseJsonNameOrDefault(inbox, NotificationInboxType::Invalid) != type_) return;
  if (!is_new) return Remove(notification.notification_id);
  // This comes before Add, which builds the item once and does not build it again.
  notification.Parse(clock_->Now());
  if (Add({notification})) Publish();
}

NotificationsService::Names NotificationsService::Ids() const {
  Names ids;
  for (const Entry& entry : entries_) ids.insert(entry.notification.notification_id);
  return ids;
}

bool NotificationsService::Add(const Notifications& notifications) {
  Names known = Ids();
  // An answer that was under way during a removal may still hold the entry; the remembered id
  // keeps it from coming back.
  known.insert(removed_.begin(), removed_.end());
  bool has_news = false;
  for (const Notification& notification : notifications) {
    // Inserting as it goes also catches an id that comes twice in the same batch.
    if (!known.insert(notification.notification_id).second) continue;
    // The item may be null. The entry is kept all the same, so that its id is known, but Publish
    // leaves it out.
    entries_.push_back({notification, MakeItem(notification)});
    has_news = true;
  }
  return has_news;
}

// The id must not be a reference into entries_, as erasing would destroy it while it is still
// needed; the callers pass copies.
void NotificationsService::Remove(const std::string& notification_id) {
  const auto is_it = [&](const Entry& entry) { return entry.notification.notification_id == notification_id; };
  // The feed and an answer may both tell of the same removal. The second finds nothing and
  // publishes nothing.
  if (std::erase_if(entries_, is_it) == 0) return;
  removed_.push_back(notification_id);
  if (removed_.size() > removed_limit) removed_.pop_front();
  Publish();
}

void NotificationsService::Publish() {
  NotificationItemModels items;
  for (const Entry& entry : entries_) {
    if (entry.item) items.push_back(entry.item);
  }
  // Newest first; entries of the same time keep the order in which they came.
  std::ranges::stable_sort(items, std::greater(), [](const auto& item) { return item->created_at; });
  // This stands before the new list goes out, so that taps_ has begun by the time rows can move
  // under the finger.
  taps_.Begin();
  items_.OnNext(std::move(items));
}

Shared<NotificationItemModel> NotificationsService::MakeItem(const Notification& notification) {
  const Shared<NotificationItemModel> item = ItemOf(notification, *clans_, *clan_chat_);
  if (!item) return nullptr;
  // The id is copied, since the entry may be gone by the time of the tap. A tap that taps_ takes
  // for itself does not reach the answer.
  const auto on_tap = [this, id = notification.notification_id](auto answer) {
    return [=, this] {
      if (!taps_.TakesTap()) (this->*answer)(id);
    };
  };
  if (!PayloadFor(item->type).IsNull()) {
    item->on_process_notification = on_tap(&NotificationsService::ProcessNotification);
  }
  item->on_dismiss_notification = on_tap(&NotificationsService::Dismiss);
  return item;
}

void NotificationsService::Dismiss(const std::string& notification_id) {
  if (!answer_.IsDisposed()) return;
  // An entry that the server no longer knows counts as dismissed, so it is removed here as well.
  answer_ = (api_->Notifications().DismissNotification(type_, notification_id) | InsteadOfRefusal({gone}, Unit()) |
             UseLoadingCounter(*loading_) | UseErrorService(*errors_))
                .Subscribe([this, notification_id] { Remove(notification_id); });
}

void NotificationsService::ProcessNotification(const std::string& notification_id) {
  const auto entry = std::ranges::find(
      entries_, notification_id, [](const Entry& each) -> auto& { return each.notification.notification_id; });
  // An entry with an item has metadata, which Process relies on.
  if (entry == entries_.end() || !entry->item || !answer_.IsDisposed()) return;
  const Observable<Unit> operation = Process(entry->notification);
  const auto profile = PresentValue(repository_->PlayerProfile());
  const bool has_clan = profile && !(*profile)->ClanId().empty();
  // Someone who already has a clan is asked about leaving it first, and the operation is handed to
  // that dialog. Otherwise it runs at once. The entry is read before the subscription, which may
  // erase it.
  answer_ = entry->item->type == NotificationMetadataType::ClanInvite && has_clan
                ? clans_->ShowLeaveClanConfirm(operation, (*profile)->clan->clan).Subscribe()
                : (operation | UseLoadingCounter(*loading_) | UseErrorService(*errors_)).Subscribe();
}

Observable<Unit> NotificationsService::Process(const Notification& notification) {
  const auto remove = [this, id = notification.notification_id] { Remove(id); };
  // If the server says that the entry is gone, it is removed here too, but the error still goes on
  // to the subscriber.
  const auto remove_if_gone = [remove](const std::exception_ptr& error) {
    if (IsRefusal(error, {gone})) remove();
  };
  // Holding the metadata keeps it alive, because remove erases the entry before this runs.
  const auto finish = [this, about = notification.metadata](Unit) { return FinishProcess(*about); };
  // Both inboxes are told this type.
  const ProcessNotificationRequest request = {PayloadFor(notification.metadata->type), NotificationInboxType::Player};
  // The entry goes as soon as the server agrees, whether or not the steps after it succeed.
  return api_->Notifications().ProcessNotification(type_, notification.notification_id, request) |
         DoOnError(remove_if_gone) | Do(remove) | FlatMap(finish);
}

Observable<Unit> NotificationsService::FinishProcess(const NotificationMetadata& about) {
  const auto* const report = dynamic_cast<const ClanReportMessageNotification*>(&about);
  // The reported message is marked in the chat without waiting for the chat to tell of it.
  if (report) clan_chat_->MarkDeleted(report->message.message_id, true);
  const auto* const invitation = dynamic_cast<const ClanInviteNotification*>(&about);
  return invitation ? GoToClan(*invitation) : Return(Unit());
}

Observable<Unit> NotificationsService::GoToClan(const ClanInviteNotification& invitation) {
  // The screen opens once both refreshes are done, so that it does not show the player without the
  // new clan. An invitation without a clan waits for the profile alone.
  std::vector<AnyObservable> refreshes = {repository_->AwaitPlayerProfile()};
  if (invitation.clan) refreshes.push_back(clans_->RefreshPlayerClan(invitation.clan->clan_id));
  const auto go = [this] {
    if (tab_provider_) GoToScreen(*tab_provider_, *dialogs_, MenuSceneName::guild_screen);
  };
  return WhenAll(refreshes) | Do(go);
}

// An empty clan_id takes the first entry of the type. With a clan_id only invitations to that clan
// match. The search follows the order of arrival, not the order on the screen.
std::optional<std::string> NotificationsService::GetPendingNotificationId(NotificationMetadataType type,
                                                                          const std::string& clan_id) const {
  const auto is_it = [&](const Entry& entry) {
    if (!entry.item || entry.item->type != type) return false;
    const auto* const invitation = dynamic_cast<const ClanInviteNotification*>(entry.notification.metadata.get());
    return clan_id.empty() || (invitation && invitation->clan && invitation->clan->clan_id == clan_id);
  };
  const auto found = std::ranges::find_if(entries_, is_it);
  return found == entries_.end() ? std::nullopt : std::optional(found->notification.notification_id);
}

Observable<int> NotificationsService::TabCTAValue() const {
  const auto count = [](const std::optional<NotificationItemModels>& items) {
    // A list that is not yet known counts as 0, so the badge goes away during a renewal.
    return items ? static_cast<int>(items->size()) : 0;
  };
  return items_ | Map(count) | Distinct();
}

Observable<Shared<NotificationInboxModel>> NotificationsService::CreateNotificationInboxModel() {
  const auto make = [this](const std::optional<NotificationItemModels>& items) {
    const auto model = std::make_shared<NotificationInboxModel>();
    // Until the list is known, the model keeps its initial state and has no refresh callback.
    if (!items) return model;
    using enum NotificationInboxModel::LoadingState;
    model->load_state = items->empty() ? NoResults : Loaded;
    model->items = *items;
    model->on_refresh = [this] { Renew(); };
    return model;
  };
  // Defer makes each subscription poll, so opening the inbox asks for news while the list already
  // known is shown.
  return Defer([=, this] {
    Poll();
    return items_ | Map(make);
  });
}

}  // namespace OrvikGames::Tamsic
