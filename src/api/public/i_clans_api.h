/*
 * Declares the calls with which the game manages a clan, its members, its bans and its chat. Each
 * returns an Observable that yields the answer or fails. Most changes yield only a Unit, without
 * the new state, which GetClan, ListBans, GetChannel and ListMessages can then read.
 */
#pragma once

#include <string>

#include "api/records/clan_chat.h"
#include "api/records/clans.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Clans and their chat. Answers arrive with their times calculated.
class IClansApi {
 public:
  virtual ~IClansApi() = default;

  virtual Observable<CreateClanResponse> CreateClan(const CreateClanRequest& body) = 0;
  // Takes no clan id, so the backend has to go by the player of the session.
  virtual Observable<Unit> LeaveClan() = 0;
  virtual Observable<Unit> UpdateClan(const UpdateClanRequest& body) = 0;
  // Its answer always holds a clan.
  virtual Observable<GetClanResponse> GetClan(const std::string& clan_id) = 0;
  virtual Observable<ListClansResponse> RecommendedClans(const RecommendedClansRequest& body) = 0;
  virtual Observable<ListClansResponse> SearchForClan(const SearchForClansRequest& body) = 0;
  virtual Observable<Unit> PromoteMember(const PromoteMemberRequest& body) = 0;
  virtual Observable<Unit> CreateBan(const CreateBanRequest& body) = 0;
  virtual Observable<Unit> DeleteBan(const std::string& player_id) = 0;
  virtual Observable<ListBansResponse> ListBans(const ListBansRequest& body) = 0;
  virtual Observable<Unit> UpdateChannel(const UpdateChannelRequest& body) = 0;
  // Takes no channel id either: there is one channel to ask for, that of the player's own clan.
  virtual Observable<GetChannelResponse> GetChannel() = 0;
  // A call is sent for each subscriber, so subscribing twice to one result posts the message
  // twice. The same holds for the other changes.
  virtual Observable<Unit> CreateMessage(const CreateMessageRequest& body) = 0;
  virtual Observable<Unit> RestoreMessage(const std::string& message_id) = 0;
  virtual Observable<Unit> DeleteMessage(const std::string& message_id) = 0;
  virtual Observable<Unit> UpdateMessage(const UpdateMessageRequest& body) = 0;
  virtual Observable<ListMessagesResponse> ListMessages(const ListMessagesRequest& body) = 0;
  virtual Observable<Unit> ReportMessage(const std::string& message_id) = 0;
  virtual Observable<Unit> InviteMember(const std::string& player_id) = 0;
  virtual Observable<JoinClanResponse> JoinClan(const std::string& clan_id, const JoinClanRequest& body) = 0;
  virtual Observable<ClanIconsResponse> GetClanIcons() = 0;
  virtual Observable<ClanDedicationsResponse> GetClanDedications() = 0;
};

}  // namespace OrvikGames::Tamsic
