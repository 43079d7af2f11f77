/*
 * Keeps the chat of one clan in step with the backend and publishes it as a model. Messages come
 * from the polling timer, from the feed of player changes, from older pages fetched on demand and
 * from the player's own writing. They all end in messages_, from which Publish builds a new
 * ClanChatModel, the invitation deadline and the unread count. newest_id_ marks how far fetching
 * has come, and OpenFor resets this state when the clan changes.
 */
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
#include "frontend/contracts/i_friendly_battles.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/plates/clan_officer.h"
#include "frontend/plates/name_plate_model.h"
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

// The player needs no invitation to fight himself.
bool IsShown(const Shared<ClanMessageModel>& model) {
  // Only invitations can be hidden: the player's own, and those of others once deleted. A deleted
  // text message stays in the list.
  return !(model->is_player || model->deleted) || !model->AsInvitation();
}

}  // namespace

void ClanChatService::OnInitialise() {
  // Switched off, not yet initialised and without a clan all give the empty id, so OpenFor has
  // just one closed state to deal with.
  const auto find_clan = [](bool is_enabled, const Shared<const PlayerProfile>& profile, InitFlags flags) {
    return is_enabled && HasAll(flags, InitFlags::Offset) ? profile->ClanId() : "";
  };
  // Comes before the subscription that opens the chat, so that reader_ is set before messages
  // arrive: TakeNews reads its id without a check.
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { TakeProfile(profile); })
      .AddTo(subscriptions_);
  (CombineLatest(IsSwitchedOn(*config_, "/clans/isEnabled"), repository_->PlayerProfile(), repository_->InitState(),
                 find_clan) |
   Distinct())
      .Subscribe([this](const std::string& clan_id) { OpenFor(clan_id); })
      .AddTo(subscriptions_);
  // SwitchMap drops the running interval for Never when polling is switched off. This stops only
  // the timer; the feed of changes and an opened chat still fetch.
  const auto tick = [](bool polls) { return polls ? Interval(ClanConstants::chat_polling_interval) : Never<Unit>(); };
  (IsSwitchedOn(*config_, "/clans/isPollingEnabled") | Distinct() | SwitchMap(tick))
      .Subscribe([this] { Poll(); })
      .AddTo(subscriptions_);
  player_changes_->PlayerChangeObservable()
      .Subscribe([this](const Shared<const PlayerChangeResponse>& change) { TakeChange(*change); })
      .AddTo(subscriptions_);
  battles_->HasDeck().Subscribe([this](bool has_deck) { TakeDeck(has_deck); }).AddTo(subscriptions_);
  // Set once, because the same older_messages_ object goes into every published chat.
  older_messages_->on_retry_clicked = [this] { FetchOlder(); };
}

void ClanChatService::Dispose() {
  // Goes before poll_, because it waits for the end of a fetch and could otherwise start another
  // one.
  next_poll_.Dispose();
  poll_.Dispose();
  older_.Dispose();
  waiting_.Dispose();
  sending_.Dispose();
  acceptance_.Dispose();
  subscriptions_.Dispose();
}

void ClanChatService::OpenFor(const std::string& clan_id) {
  clan_id_ = clan_id;
  is_open_.Set(!clan_id.empty());
  messages_.Clear();
  newest_id_.clear();
  // Until the new clan's first page is there, an empty chat then counts as Loading and not as
  // NoMessages.
  has_answer_ = older_messages_->has_failed = false;
  next_poll_.Clear();
  // Poll does nothing while a fetch is running, so the old clan's fetch must end before the call
  // below. next_poll_ is cleared first, or that end could set off a poll of its own.
  newest_.End();
  older_.Dispose();
  waiting_.Clear();
  sending_.Clear();
  // Takes the old clan's messages off the screen before the new ones are asked for.
  Publish();
  Poll();
}

void ClanChatService::TakeProfile(const Shared<const PlayerProfile>& profile) {
  // Compared before reader_ is replaced. The first test also covers the first profile, when there
  // is no reader_ to look into.
  const bool is_news = !reader_ || reader_->id != profile->id || IsClanOfficer(*reader_) != IsClanOfficer(*profile);
  reader_ = profile;
  if (!is_news) return;
  messages_.SetReader(*reader_);
  Publish();
}

void ClanChatService::TakeDeck(bool has_deck) {
  // Kept as well for invitations that arrive later, which get it in Bind.
  has_deck_ = has_deck;
  for (const Model& model : messages_.Models()) {
    if (auto* const invitation = model->AsInvitation()) invitation->deck_set = has_deck;
  }
  Publish();
}

void ClanChatService::TakeChange(const PlayerChangeResponse& change) {
  if (change.type != PlayerChangeType::MessageChanged || clan_id_.empty()) return;
  // Before the newest page is there, a single pushed message would pass for the whole chat, so a
  // fetch is asked for instead.
  if (!has_answer_) return PollAnew();
  ClanMessage message = FromJson<MessageChanged>(change.payload).message;
  message.CalculateTimes(clock_->Now());
  // newest_id_ stays where it is, so the next poll still brings whatever was written between it
  // and this message.
  messages_.Add(message);
  Publish();
}

void ClanChatService::Poll() {
  // A tick that falls into a running fetch is dropped. Whoever needs a fetch after that one calls
  // PollAnew.
  if (!clan_id_.empty() && !newest_.IsRunning())
    poll_.SubscribeTo(FetchMessages(/*skip_queue=*/false, /*refresh_existing=*/false));
}

void ClanChatService::PollAnew() {
  next_poll_.SubscribeTo(newest_.WaitForEnd(), [this] { Poll(); });
}

Observable<Unit> ClanChatService::FetchMessages(bool skip_queue, bool refresh_existing) {
  // Defer reads clan_id_ and newest_id_ on subscription, not when the stream is made.
  return newest_.Run(Defer([=, this] {
    if (clan_id_.empty()) return Return(Unit());
    // With an empty newest_id_ the latest chat_limit messages are asked for, going backward;
    // otherwise the ones after newest_id_, going forward.
    const bool is_newest_page = refresh_existing || newest_id_.empty();
    const ListMessagesRequest request =
        is_newest_page ? ListMessagesRequest{.direction = ClanChatSearchDirection::Backward, .limit = chat_limit}
                       : ListMessagesRequest{newest_id_, ClanChatSearchDirection::Forward, chat_limit};
    const auto take = [=, this](const ListMessagesResponse& page) {
      is_newest_page ? TakeNewestPage(page.messages) : TakeNews(page.messages, skip_queue);
    };
    // The next poll tries again.
    const auto ignore = [](const std::exception_ptr&) { return Return(Unit()); };
    // The time limit stands before Do, so an answer that comes too late is not taken in.
    // newest_id_ then stays, and the next poll asks for the same span.
    return List(request) | TimeLimit(ClanConstants::chat_polling_timeout) | Do(take) | ToUnit() | Catch(ignore);
  }));
}

// Without a clan, there is nothing to read.
Observable<ListMessagesResponse> ClanChatService::List(const ListMessagesRequest& request) const {
  // The refusal becomes an empty page, so the chat ends up at NoMessages and does not stay at
  // Loading.
  return api_->Clans().ListMessages(request) |
         InsteadOfRefusal({"player_not_in_clan", "clan_not_found"}, ListMessagesResponse());
}

void ClanChatService::TakeNewestPage(const Page& page) {
  has_answer_ = true;
  if (messages_.AddNewest(page, newest_id_)) {
    // What comes now would stand behind a gap.
    waiting_.Clear();
    older_.Dispose();
  }
  // Looks for the latest time and does not rely on the order of the page. An empty page has no
  // maximum to read, and leaves the old id standing.
  if (!page.empty()) newest_id_ = std::ranges::max_element(page, {}, &ClanMessage::created_at)->message_id;
  Publish();
}

// The first appears at once, the others as long after it as they were written.
void ClanChatService::TakeNews(Page page, bool skip_queue) {
  if (page.empty()) return;
  std::ranges::sort(page, {}, &ClanMessage::created_at);
  // False when the page ends with the id already known. Without this test, a full page that comes
  // back unchanged would be fetched over and over by the last line.
  const bool has_news = std::exchange(newest_id_, page.back().message_id) != page.back().message_id;
  for (const ClanMessage& message : page) {
    // Messages written at 0, 4 and 25 seconds appear after 0, 4 and 10 seconds.
    const Duration wait = std::min(message.created_at - page.front().created_at, longest_wait);
    // Holds its own copy of the message, as the page is gone when the timer fires.
    const auto add = [this, message] {
      if (messages_.IsListed(message.message_id)) return;  // more has been heard of it meanwhile
      messages_.Add(message);
      Publish();
    };
    const bool is_own = message.contents.member_id == reader_->id;
    skip_queue || is_own || wait <= 0s ? messages_.Add(message) : Timer(wait).Subscribe(add).AddTo(waiting_);
  }
  Publish();
  // A full page suggests that more is waiting. This runs inside the fetch, where a plain Poll
  // would be dropped, so it waits for the end.
  if (has_news && ClanMessageList::IsFull(page)) PollAnew();
}

void ClanChatService::FetchOlder() {
  const std::string oldest_id = messages_.OldestId();
  // Reaching the end again while a page is on its way starts no second request.
  if (oldest_id.empty() || !older_.IsDisposed()) return;
  const auto take = [this](const ListMessagesResponse& page) {
    messages_.AddOlder(page.messages);
    Publish();
  };
  const auto set_failed = [this](bool has_failed) {
    // Publishes only if the flag really changes, so an ordinary fetch causes no extra chat model
    // before its page arrives.
    if (std::exchange(older_messages_->has_failed, has_failed) != has_failed) Publish();
  };
  set_failed(false);
  // DoOnError stands before UseErrorService, so the flag is set whatever the service makes of the
  // error.
  older_ = (List({oldest_id, ClanChatSearchDirection::Backward, chat_limit}) |
            DoOnError([=](const std::exception_ptr&) { set_failed(true); }) | UseErrorService(*errors_))
               .Subscribe(take);
}

void ClanChatService::Bind(const Model& model) {
  if (reader_) SetReader(*model, *reader_);
  // The model owns these callbacks, which so may know it.
  if (const auto text = std::dynamic_pointer_cast<ClanTextMessageModel>(model)) {
    // A shared pointer here would keep the message alive for ever through its own callback. Once
    // it is gone, lock() gives null, which OnMessageClicked and Join check for.
    text->on_message_clicked = [this, weak = std::weak_ptr(text)] { OnMessageClicked(weak.lock()); };
    if (!text->player_widget) return;
    text->player_widget->on_view_profile_clicked = ProfileOpener(model->message.contents.member_id);
  } else if (const auto invitation = std::dynamic_pointer_cast<FriendlyPvPRequestModel>(model)) {
    invitation->deck_set = has_deck_;
    invitation->on_accept_clicked = [this, weak = std::weak_ptr(invitation)] { Join(weak.lock()); };
  } else if (const auto result = std::dynamic_pointer_cast<FriendlyPvPResultModel>(model)) {
    for (FriendlyPvPResultModel::Side* const side : {&result->first, &result->second}) {
      if (!side->player_id.empty()) side->on_clicked = ProfileOpener(side->player_id);
    }
  }
}

Delegate<> ClanChatService::ProfileOpener(const std::string& player_id) {
  return [=, this] { profiles_->ShowPlayerProfile(player_id).Subscribe().AddTo(subscriptions_); };
}

// About one that is still on its way, nothing can be done.
void ClanChatService::OnMessageClicked(const Shared<ClanTextMessageModel>& message) {
  if (!message) return;
  if (message->state == ClanMessageState::Fail) return Send(message);
  // A deleted message reacts only for a reader who may moderate.
  const bool is_hidden = message->deleted && !message->may_moderate;
  if (IsConfirmed(message) && !is_hidden) contexts_->ShowClanMessageContextScreen(message);
}

void ClanChatService::SendMessage(const std::string& text) {
  if (clan_id_.empty() || !reader_ || text.empty()) return;
  // The client_id is made once here, so sending again after a failure carries the same one.
  const auto model = std::dynamic_pointer_cast<ClanTextMessageModel>(
      CreateNewMessageModel({.contents = {.member = GetNamePlateResponse::Of(*reader_),
                                          .client_id = NewGuid(),
                                          .member_id = reader_->id,
                                          .message = ToText(ToJson(TextMessage{.message = text}))}}));
  // messages_ did not make this model, so its callbacks, the one for sending again among them, are
  // set here.
  Bind(model);
  Send(model);
}

// It counts as arrived when it comes back from the backend.
void ClanChatService::Send(const Shared<ClanTextMessageModel>& message) {
  messages_.Write(message, clock_->Now());
  const auto set_state = [this, message](ClanMessageState state) {
    // Success is final. The message may come back by a poll before CreateMessage answers, and a
    // late Sent or Fail must not undo that.
    if (message->state != ClanMessageState::Success) message->state = state;
    Publish();
  };
  message->state = ClanMessageState::Sending;
  Publish(/*shows_newest=*/true);
  const auto wait = [=, this] {
    set_state(ClanMessageState::Sent);
    PollAnew();
  };
  api_->Clans()
      .CreateMessage({message->message.contents.client_id, message->text})
      .Subscribe(wait, [=](const std::exception_ptr&) { set_state(ClanMessageState::Fail); })
      .AddTo(sending_);
}

void ClanChatService::Join(const Shared<FriendlyPvPRequestModel>& invitation) {
  if (!invitation || !acceptance_.IsDisposed()) return;
  // Marks only the local model, so that IsShown hides the invitation at once, without waiting for
  // the backend to report it.
  const auto take = [this, invitation] { MarkDeleted(invitation->message.message_id, true); };
  acceptance_ = battles_->Join(invitation->war_id).Subscribe(take);
}

Observable<Shared<ClanTextMessageModel>> ClanChatService::CreateMessageModel(const ClanMessage& message) {
  const auto model = std::dynamic_pointer_cast<ClanTextMessageModel>(messages_.Learn(message));
  // Each emission carries the same model; chat_ only signals that something in it may have
  // changed. It is null if the message is no text message.
  return chat_ | Map([model](const Shared<ClanChatModel>&) { return model; });
}

void ClanChatService::MarkDeleted(const std::string& message_id, bool is_deleted) {
  const Model model = messages_.Find(message_id);
  if (!model) return;
  model->deleted = is_deleted;
  Publish();
}

Observable<Shared<ClanChatModel>> ClanChatService::CreateClanChatModel() {
  // Each subscription polls, so a chat that has just been opened need not wait for the next tick.
  return Defer([this] {
    Poll();
    return Observable<Shared<ClanChatModel>>(chat_);
  });
}

void ClanChatService::Publish(bool shows_newest) {
  const auto chat = std::make_shared<ClanChatModel>();
  std::ranges::copy_if(messages_.Models(), std::back_inserter(chat->messages), &IsShown);
  if (messages_.HasOlder()) chat->messages.push_back(older_messages_);
  using enum ClanChatModel::LoadState;
  // Counts only what is shown: if the player's own invitation is all there is, the state is
  // NoMessages after the first answer.
  chat->load_state = !chat->messages.empty() ? Loaded : has_answer_ ? NoMessages : Loading;
  chat->shows_newest = shows_newest;
  // After a failure the end of the list no longer triggers a fetch, so scrolling there does not
  // repeat it; only the retry click does.
  if (messages_.HasOlder() && !older_messages_->has_failed) chat->on_end_reached = [this] { FetchOlder(); };
  chat->on_newest_clicked = [this] {
    poll_.SubscribeTo(FetchMessages(/*skip_queue=*/true, /*refresh_existing=*/true));
  };
  chat_.OnNext(chat);
  // Deadline and unread count come from the same list, so whoever changes messages_ only has to
  // call Publish.
  deadline_.Set(FindDeadline());
  CountUnread();
}

std::optional<Instant> ClanChatService::FindDeadline() const {
  std::optional<Instant> deadline;
  for (const Model& model : messages_.Models()) {
    const auto* const own = model->is_player && !model->deleted ? model->AsInvitation() : nullptr;
    // An empty optional is less than any value, so the first invitation always replaces it. Of two
    // ending at 12:00 and 12:05, the later one stays.
    if (own) deadline = std::max(deadline, own->deadline);
  }
  return deadline;
}

void ClanChatService::SetInView(bool is_in_view) {
  is_in_view_ = is_in_view;
  CountUnread();
}

void ClanChatService::CountUnread() {
  // Without a stored time, every message of others that is not deleted counts as unread.
  const auto is_unread = [seen = game_config_->Current().last_seen_message_timestamp](const Model& model) {
    return !model->is_player && !model->deleted && (!seen || model->message.created_at > *seen);
  };
  const auto count = std::ranges::count_if(messages_.Models(), is_unread);
  // Saves only when there was something unread, so publishing a chat already read does not write
  // the config again.
  if (is_in_view_ && count > 0) {
    // The newest message may be ahead of the local clock. With the clock at 12:00:00 and a message
    // of 12:00:03, 12:00:03 is stored; otherwise that message would count as unread again.
    game_config_->Change().last_seen_message_timestamp =
        std::max(clock_->Now(), messages_.Models().front()->message.created_at);
    game_config_->Save();
  }
  unread_.Set(is_in_view_ ? 0 : static_cast<int>(count));
}

}  // namespace OrvikGames::Tamsic
