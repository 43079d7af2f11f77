/*
 * Registers the clan chat with the game: a single chat service handed out under its interface, the
 * message contexts, the view models, and one pool for each kind of chat row.
 */
#include "frontend/clans/chat/install.h"

#include "engine/scene/installation.h"

#include "clan_chat_service.h"
#include "clan_chat_view_model.h"
#include "clan_message_contexts.h"

namespace OrvikGames::Tamsic {

void InstallClanChat(Installation& game) {
  game.Single<ClanChatService>().As<IClanChatService>();
  game.Single<ClanMessageContexts>();
  game.Components<ClanActionMessageViewModel, ClanChatViewModel, ClanMessageContextViewModel, ClanMessageViewModel,
                  ClanOlderMessagesViewModel, FriendlyPvPRequestViewModel, FriendlyPvPResultViewModel>();
  const PoolSettings rows = {.initial_size = 15};
  BindPool<ClanMessageViewModel::Pool>(game, "clans/message", rows);
  BindPool<ClanActionMessageViewModel::Pool>(game, "clans/actionMessage", rows);
  // One is enough, since this row only stands behind the oldest message.
  BindPool<ClanOlderMessagesViewModel::Pool>(game, "clans/olderMessages", {.initial_size = 1});
  BindPool<FriendlyPvPRequestViewModel::Pool>(game, "clans/battleInvitation", {.initial_size = 2});
  BindPool<FriendlyPvPResultViewModel::Pool>(game, "clans/battleResult", {.initial_size = 2});
}

}  // namespace OrvikGames::Tamsic
