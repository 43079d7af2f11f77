/*
 * Declares the rows for actions, older messages, invitations and results of battles. Each view
 * takes one type of model and brings its own pool, and the list of ClanChatViewModel names these
 * pools to build a chat of mixed rows. Describe ties the members to named fields, OnStart binds
 * the buttons, and OnModelChanged fills the row.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/clans/chat/clan_message_models.h"
#include "frontend/clans/chat/clan_message_view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class DownloadedSprite;
class LocalisedText;

// The rows of the chat, one class for each kind. What players write is in clan_message_view_model.h.

class ClanActionMessageViewModel final : public ViewModelOf<ClanActionMessageModel> {
 public:
  // A type of its own rather than an alias, so that each kind of row has a distinct pool type.
  class Pool final : public CustomComponentMemoryPool<ClanActionMessageViewModel> {};

  static void Describe(Fields<ClanActionMessageViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> message_text_;
};

// Shows that older messages are loading, or offers another try after a failure.
class ClanOlderMessagesViewModel final : public ViewModelOf<ClanOlderMessagesModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ClanOlderMessagesViewModel> {};

  static void Describe(Fields<ClanOlderMessagesViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> loading_object_;
  Ref<Button> retry_button_;
};

class FriendlyPvPRequestViewModel final : public ViewModelOf<FriendlyPvPRequestModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<FriendlyPvPRequestViewModel> {};

  static void Describe(Fields<FriendlyPvPRequestViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  // Compared with the deadline to decide whether the invitation can still be accepted.
  Need<const Clock> clock_{this};
  Ref<LocalisedText> looking_for_battle_label_;
  Ref<LocalisedTimestamp> time_remaining_;
  Ref<Button> accept_button_;
  Ref<SceneObject> set_deck_prompt_;
  // Holds the watch on the deadline of the current invitation, which is set up again with each
  // change of the model.
  SubscriptionSlot watch_;
};

// The first player of the model is shown as player one, the second as player two.
class FriendlyPvPResultViewModel final : public ViewModelOf<FriendlyPvPResultModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<FriendlyPvPResultViewModel> {};

  static void Describe(Fields<FriendlyPvPResultViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> winner_label_, player_one_label_, player_two_label_;
  Ref<SceneObject> player_one_win_effects_, player_two_win_effects_;
  Ref<DownloadedSprite> player_one_avatar_, player_two_avatar_;
  Ref<Button> player_one_button_, player_two_button_;
};

}  // namespace OrvikGames::Tamsic
