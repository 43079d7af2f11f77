#include "clan_chat_service.h"

#include <algorithm>

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_changes.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/text/guid.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/switches.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "frontend/clans/battles/friendly_battles.h"
#include "frontend/social/profile/i_profile_service.h"
#include "frontend/social/profile/name_plate_model.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"

#include "clan_message_contexts.h"
#include "clan_messages.h"

namespace OrvikGames::Tamsic {
namespace {

using ClanConstants::chat_limit;

// Messages that were polled together appear one after the other, but none waits for longer than this.
constexpr Duration longest_wait = 10s;

// What the feed of changes tells of a message.
struct MessageChanged {
  ClanMessage message;

  static void Describe(Fields<MessageChanged>& fields) { fields("message", &MessageChanged::message); }
};

bool IsFull(const std::vector<ClanMessage>& page) {
  return std::ssize(page) >= chat_limit;
}

// The player needs no invitation to fight himself.
bool IsShown(const ClanMessageModel& model) {
  const bool is_invitation = dynamic_cast<const FriendlyPvPRequestModel*>(&model) != nullptr;
  return !is_invitation || !(model.is_player || model.deleted);
}

// Not heard back from the backend yet.
bool IsUnconfirmed(const Shared<ClanMessageModel>& model) {
  return model->message.message_id.empty();
}

}  // namespace

void ClanChatService::OnInitialise() {
  const auto find_clan = [](bool is_enabled, const Shared<const PlayerProfile>& profile, InitFlags flags) {
    return is_enabled && HasAll(flags, InitFlags::Offset) ? profile->ClanId() : "";
  };
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { TakeProfile(profile); })
      .AddTo(subscriptions_);
  (CombineLatest(IsSwitchedOn(*config_, "/clans/isEnabled"), repository_->PlayerProfile(), repository_->InitState(),
                 find_clan) |
   Distinct())
      .Subscribe([this](const std::string& clan_id) { OpenFor(clan_id); })
      .AddTo(subscriptions_);
  const auto tick = [](bool polls) { return polls ? Interval(ClanConstants::chat_polling_interval) : Never<Unit>(); };
  (IsSwitchedOn(*config_, "/clans/isPollingEnabled") | Distinct() | SwitchMap(tick))
      .Subscribe([this] { Poll(); })
      .AddTo(subscriptions_);
  player_changes_->PlayerChangeObservable()
      .Subscribe([this](const Shared<const PlayerChangeResponse>& change) { TakeChange(*change); })
      .AddTo(subscriptions_);
  const auto take_deck = [this](bool has_deck) {
    has_deck_ = has_deck;
    for (const Model& model : messages_) Bind(model);
    Publish();
  };
  battles_->HasDeck().Subscribe(take_deck).AddTo(subscriptions_);
}

void ClanChatService::Dispose() {
  poll_.Dispose();
  older_.Dispose();
  waiting_.Dispose();
  sending_.Dispose();
  acceptance_.Dispose();
  subscriptions_.Dispose();
}

void ClanChatService::OpenFor(const std::string& clan_id) {
  clan_id_ = clan_id;
  messages_.clear();
  known_.clear();
  newest_id_.clear();
  has_answer_ = has_older_ = false;
  newest_.End();
  older_.Clear();
  waiting_.Clear();
  sending_.Clear();
  Publish();
  Poll();
}

void ClanChatService::TakeProfile(const Shared<const PlayerProfile>& profile) {
  const auto role = [](const PlayerProfile& reader) {
    return reader.clan ? std::optional(reader.clan->clan.Power()) : std::nullopt;
  };
  const bool is_news = !reader_ || role(*reader_) != role(*profile);
  reader_ = profile;
  if (!is_news) return;
  for (const Model& model : messages_) SetReader(*model, *reader_);
  Publish();
}

void ClanChatService::TakeChange(const PlayerChangeResponse& change) {
  if (change.type != PlayerChangeType::MessageChanged || !has_answer_) return;
  ClanMessage message = FromJson<MessageChanged>(change.payload).message;
  message.CalculateTimes(clock_->Now());
  const bool is_from_before = !messages_.empty() && message.created_at < messages_.back()->message.created_at;
  // An older page brings it when the player gets there.
  if (is_from_before && !known_.contains(message.message_id)) return;
  Add(message);
  Publish();
}

void ClanChatService::Poll() {
  if (!clan_id_.empty() && !newest_.IsRunning())
    poll_.Set(FetchMessages(/*skip_queue=*/false, /*refresh_existing=*/false).Subscribe());
}

Observable<Unit> ClanChatService::FetchMessages(bool skip_queue, bool refresh_existing) {
  return newest_.Run(Defer([=, this] {
    if (clan_id_.empty()) return Return(Unit());
    const bool is_newest_page = refresh_existing || newest_id_.empty();
    const ListMessagesRequest request =
        is_newest_page ? ListMessagesRequest{.direction = ClanChatSearchDirection::Backward, .limit = chat_limit}
                       : ListMessagesRequest{newest_id_, ClanChatSearchDirection::Forward, chat_limit};
    const auto take = [=, this](const ListMessagesResponse& page) {
      is_newest_page ? TakeNewestPage(page.messages) : TakeNews(page.messages, skip_queue);
    };
    // The next poll tries again.
    const auto ignore = [](const std::exception_ptr&) { return Return(Unit()); };
    return api_->Clans().ListMessages(request) | TimeLimit(ClanConstants::chat_polling_timeout) | Do(take) | ToUnit() |
           Catch(ignore);
  }));
}

// If nothing in a full page is known, more was missed than it holds, and what was there would stand behind a gap.
void ClanChatService::TakeNewestPage(const Messages& page) {
  const bool knows_any =
      std::ranges::any_of(page, [this](const ClanMessage& message) { return known_.contains(message.message_id); });
  if (!knows_any) {
    std::erase_if(messages_, [](const Model& model) { return !IsUnconfirmed(model); });
    has_older_ = IsFull(page);
  }
  has_answer_ = true;
  for (const ClanMessage& message : page) Add(message);
  Publish();
}

void ClanChatService::TakeNews(Messages page, bool skip_queue) {
  if (page.empty()) return;
  std::ranges::sort(page, {}, &ClanMessage::created_at);
  newest_id_ = page.back().message_id;
  for (const ClanMessage& message : page) {
    const Duration wait = std::min(message.created_at - page.front().created_at, longest_wait);
    const auto add = [this, message] {
      Add(message);
      Publish();
    };
    skip_queue || wait <= 0s ? Add(message) : Timer(wait).Subscribe(add).AddTo(waiting_);
  }
  Publish();
}

void ClanChatService::FetchOlder() {
  if (messages_.empty()) return;
  has_older_ = false;  // until the answer says otherwise
  const auto take = [this](const ListMessagesResponse& page) {
    has_older_ = IsFull(page.messages);
    for (const ClanMessage& message : page.messages) Add(message);
    Publish();
  };
  older_.Set((api_->Clans().ListMessages(
                  {messages_.back()->message.message_id, ClanChatSearchDirection::Backward, chat_limit}) |
              UseErrorService(*errors_))
                 .Subscribe(take));
}

void ClanChatService::Add(const ClanMessage& message) {
  const Model model = FindOrMake(message);
  if (!model) return;
  known_[message.message_id] = model;
  std::erase(messages_, model);
  const auto time = [](const Model& each) { return each->message.created_at; };
  messages_.insert(std::ranges::upper_bound(messages_, message.created_at, std::greater(), time), model);
  if (messages_.front() == model) newest_id_ = message.message_id;
}

ClanChatService::Model ClanChatService::FindOrMake(const ClanMessage& message) {
  const auto is_it = [&](const Model& each) {
    return IsUnconfirmed(each) && each->message.contents.client_id == message.contents.client_id;
  };
  const auto known = known_.find(message.message_id);
  const auto own = std::ranges::find_if(messages_, is_it);
  Model model = known != known_.end() ? known->second : own != messages_.end() ? *own : nullptr;
  if (model) {
    UpdateMessageModel(*model, message);
  } else {
    model = CreateNewMessageModel(message);
  }
  if (!model) return nullptr;
  if (auto* const text = dynamic_cast<ClanTextMessageModel*>(model.get())) text->state = ClanMessageState::Success;
  Bind(model);
  return model;
}

void ClanChatService::Bind(const Model& model) {
  if (reader_) SetReader(*model, *reader_);
  // The model owns these callbacks, which so may know it.
  if (auto* const text = dynamic_cast<ClanTextMessageModel*>(model.get())) {
    const std::weak_ptr weak = std::dynamic_pointer_cast<ClanTextMessageModel>(model);
    text->on_message_clicked = [this, weak] {
      const auto message = weak.lock();
      if (!message) return;
      message->state == ClanMessageState::Fail ? Send(message) : contexts_->ShowClanMessageContextScreen(message);
    };
    if (text->player_widget)
      text->player_widget->on_view_profile_clicked = [this, id = model->message.contents.member_id] {
        profiles_->ShowPlayerProfile(id).Subscribe().AddTo(subscriptions_);
      };
  } else if (auto* const invitation = dynamic_cast<FriendlyPvPRequestModel*>(model.get())) {
    const std::weak_ptr weak = std::dynamic_pointer_cast<FriendlyPvPRequestModel>(model);
    invitation->deck_set = has_deck_;
    invitation->on_accept_clicked = [this, weak] { Join(weak.lock()); };
  }
}

void ClanChatService::SendMessage(const std::string& text) {
  if (clan_id_.empty() || !reader_ || text.empty()) return;
  ClanMessage message = {.contents = {.member = GetNamePlateResponse::Of(*reader_),
                                      .client_id = NewGuid(),
                                      .member_id = reader_->id,
                                      .message = ToText(ToJson(TextMessage{.message = text}))},
                         .created_at = clock_->Now()};
  const Model model = CreateNewMessageModel(message);
  Bind(model);
  messages_.insert(messages_.begin(), model);
  Send(std::dynamic_pointer_cast<ClanTextMessageModel>(model));
}

// It counts as arrived when it comes back from the backend.
void ClanChatService::Send(const Shared<ClanTextMessageModel>& message) {
  const auto set_state = [this, message](ClanMessageState state) {
    if (message->state != ClanMessageState::Success) message->state = state;
    Publish();
  };
  message->state = ClanMessageState::Sending;
  Publish(/*shows_newest=*/true);
  const auto wait = [=, this] {
    set_state(ClanMessageState::Sent);
    Poll();
  };
  api_->Clans()
      .CreateMessage({message->message.contents.client_id, message->text})
      .Subscribe(wait, [=](const std::exception_ptr&) { set_state(ClanMessageState::Fail); })
      .AddTo(sending_);
}

void ClanChatService::Join(const Shared<FriendlyPvPRequestModel>& invitation) {
  if (!invitation || !acceptance_.IsDisposed()) return;
  const auto take = [this, invitation] { MarkDeleted(invitation->message.message_id, true); };
  acceptance_ = battles_->Join(invitation->war_id).Subscribe(take);
}

Shared<ClanTextMessageModel> ClanChatService::CreateMessageModel(const ClanMessage& message) {
  const Model model = FindOrMake(message);
  if (model) known_[message.message_id] = model;
  return std::dynamic_pointer_cast<ClanTextMessageModel>(model);
}

void ClanChatService::MarkDeleted(const std::string& message_id, bool is_deleted) {
  const auto known = known_.find(message_id);
  if (known == known_.end()) return;
  known->second->deleted = is_deleted;
  Publish();
}

Observable<Shared<ClanChatModel>> ClanChatService::CreateClanChatModel() {
  return Defer([this] {
    Poll();
    return Observable<Shared<ClanChatModel>>(chat_);
  });
}

void ClanChatService::Publish(bool shows_newest) {
  using enum ClanChatModel::LoadState;
  const auto chat = std::make_shared<ClanChatModel>();
  std::ranges::copy_if(messages_, std::back_inserter(chat->messages), [](const Model& model) { return IsShown(*model); });
  chat->load_state = !chat->messages.empty() ? Loaded : has_answer_ ? NoMessages : Loading;
  chat->shows_newest = shows_newest;
  if (has_older_) chat->on_end_reached = [this] { FetchOlder(); };
  chat_.OnNext(chat);

  std::optional<Instant> deadline;
  for (const Model& model : messages_) {
    const auto* const own = dynamic_cast<const FriendlyPvPRequestModel*>(model.get());
    if (own && own->is_player && !own->deleted) deadline = std::max(deadline, own->deadline);
  }
  deadline_.Set(deadline);
  CountUnread();
}

void ClanChatService::SetInView(bool is_in_view) {
  is_in_view_ = is_in_view;
  CountUnread();
}

void ClanChatService::CountUnread() {
  const auto is_unread = [seen = game_config_->Current().last_seen_message_timestamp](const Model& model) {
    return !model->is_player && !model->deleted && (!seen || model->message.created_at > *seen);
  };
  const auto count = std::ranges::count_if(messages_, is_unread);
  if (is_in_view_ && count > 0) {
    game_config_->Change().last_seen_message_timestamp = clock_->Now();
    game_config_->Save();
  }
  unread_.Set(is_in_view_ ? 0 : static_cast<int>(count));
}

}  // namespace OrvikGames::Tamsic
