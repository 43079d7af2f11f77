#pragma once

#include "engine/reactive/reactive.h"
#include "frontend/clans/chat/i_clan_chat_service.h"

namespace OrvikGames::Tamsic {

// A chat in which nobody writes.
struct FakeClanChat : IClanChatService {
  Observable<int> TabCTAValue() const override { return unread; }
  Observable<Unit> FetchMessages(bool, bool) override { return Return(Unit()); }
  Observable<Shared<ClanChatModel>> CreateClanChatModel() override { return {}; }
  void SendMessage(const std::string&) override {}
  Shared<ClanTextMessageModel> CreateMessageModel(const ClanMessage&) override { return nullptr; }
  void MarkDeleted(const std::string&, bool) override {}
  void SetInView(bool) override {}
  Observable<std::optional<Instant>> GetOpenPvPRequestDeadline() const override { return deadline; }

  BehaviourSubject<int> unread{0};
  BehaviourSubject<std::optional<Instant>> deadline{std::nullopt};
};

}  // namespace OrvikGames::Tamsic
