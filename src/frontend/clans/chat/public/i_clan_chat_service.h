#pragma once

#include <optional>
#include <string>

#include "engine/time/time.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

struct ClanChatModel;
struct ClanMessage;
struct ClanTextMessageModel;

// The chat of the player's clan. Its call to action is the number of unread messages.
class IClanChatService : public ITabCTAProvider {
 public:
  // Ends when the newest messages have been taken in, or that has failed. They appear at once if the queue is skipped,
  // and else one after the other, as they were written.
  virtual Observable<Unit> FetchMessages(bool skip_queue, bool refresh_existing) = 0;
  // Now, then at each change.
  virtual Observable<Shared<ClanChatModel>> CreateClanChatModel() = 0;
  // Whether it is known whose chat it is: now, then at each change. What is written before that is not sent.
  virtual Observable<bool> IsOpen() const = 0;
  // It stands in the chat at once, and tells how far it has come.
  virtual void SendMessage(const std::string& text) = 0;
  // A message that is shown elsewhere, such as one that was reported: now, then at each change. Null for what is no
  // text.
  virtual Observable<Shared<ClanTextMessageModel>> CreateMessageModel(const ClanMessage& message) = 0;
  // Somebody has deleted it, or brought it back.
  virtual void MarkDeleted(const std::string& message_id, bool is_deleted) = 0;

  // While the player sees the chat, nothing in it is unread.
  virtual void SetInView(bool is_in_view) = 0;
  // Until when the player's own invitation to a battle stands, if there is one.
  virtual Observable<std::optional<Instant>> GetOpenPvPRequestDeadline() const = 0;
};

}  // namespace OrvikGames::Tamsic
