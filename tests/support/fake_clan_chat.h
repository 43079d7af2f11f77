/*
 * Plays an empty clan chat that is open and fetches at once. The unread count, the message model
 * and the request deadline come from fields that the test sets, while deletions, restorations and
 * changes of view are added to lists in the order of the calls.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/clans/chat/i_clan_chat_service.h"

namespace OrvikGames::Tamsic {

// Has no messages, and notes which it is told are deleted.
struct FakeClanChat : IClanChatService {
  Observable<int> TabCTAValue() const override { return unread; }
  Observable<Unit> FetchMessages(bool, bool) override { return Return(Unit()); }
  Observable<Shared<ClanChatModel>> CreateClanChatModel() override { return {}; }
  Observable<bool> IsOpen() const override { return Return(true); }
  void SendMessage(const std::string&) override {}
  Observable<Shared<ClanTextMessageModel>> CreateMessageModel(const ClanMessage&) override { return message; }
  // The flag chooses which list gets the id, and neither list is ever cleaned. A message "m1" that
  // is deleted and then restored stands in both.
  void MarkDeleted(const std::string& message_id, bool is_deleted) override {
    (is_deleted ? deleted : restored).push_back(message_id);
  }
  void SetInView(bool is_in_view) override { in_view.push_back(is_in_view); }
  Observable<std::optional<Instant>> GetOpenPvPRequestDeadline() const override { return deadline; }

  BehaviourSubject<int> unread{0};
  Observable<Shared<ClanTextMessageModel>> message;
  std::vector<std::string> deleted, restored;
  std::vector<bool> in_view;
  Property<std::optional<Instant>> deadline;
};

}  // namespace OrvikGames::Tamsic
