/*
 * Turns each operation on clans, their members, bans and messages into one HTTP call with the
 * player's session. Ids in a path go through ApiPath, which escapes them, and records travel as
 * the body. Where no answer type is named, the backend merely acknowledges, and a failure arrives
 * as an error of the observable. Answers that hold offsets in time are passed through WithTimes
 * before the caller sees them.
 */
#pragma once

#include "api/i_clans_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class ClansApi final : public IClansApi, public EndpointGroup {
 public:
  Observable<CreateClanResponse> CreateClan(const CreateClanRequest& body) override {
    return Post<CreateClanResponse>("/casual-clans/v2/create-clan", body);
  }
  // Names neither clan nor player, so the session alone tells the backend who leaves.
  Observable<Unit> LeaveClan() override { return Post("/casual-clans/v2/leave-clan"); }
  Observable<Unit> UpdateClan(const UpdateClanRequest& body) override {
    return Post("/casual-clans/v2/update-clan", body);
  }
  Observable<GetClanResponse> GetClan(const std::string& clan_id) override {
    // The offsets count from the arrival of the answer. Were they converted later, each moment
    // would come out too late.
    return Get<GetClanResponse>(ApiPath("/casual-clans/v2/clan/{0}", clan_id)) | WithTimes();
  }
  Observable<ListClansResponse> RecommendedClans(const RecommendedClansRequest& body) override {
    // A POST although it only reads, because the criteria are a record and need a body.
    return Post<ListClansResponse>("/casual-clans/v2/recommended-clans", body);
  }
  Observable<ListClansResponse> SearchForClan(const SearchForClansRequest& body) override {
    return Post<ListClansResponse>("/casual-clans/v2/search-for-clan", body);
  }
  Observable<Unit> PromoteMember(const PromoteMemberRequest& body) override {
    return Post("/casual-clans/v2/promote-member", body);
  }
  Observable<Unit> CreateBan(const CreateBanRequest& body) override {
    return Post("/casual-clans/v2/create-ban", body);
  }
  Observable<Unit> DeleteBan(const std::string& player_id) override {
    // Escaping keeps the id one segment: "a/b" becomes "a%2Fb" and cannot lead to another
    // endpoint.
    return Delete(ApiPath("/casual-clans/v2/{0}/delete-ban", player_id));
  }
  Observable<ListBansResponse> ListBans(const ListBansRequest& body) override {
    return Post<ListBansResponse>("/casual-clans/v2/list-bans", body) | WithTimes();
  }
  Observable<Unit> UpdateChannel(const UpdateChannelRequest& body) override {
    return Post("/casual-clans/v2/update-channel", body);
  }
  Observable<GetChannelResponse> GetChannel() override { return Get<GetChannelResponse>("/casual-clans/v2/channel"); }
  Observable<Unit> CreateMessage(const CreateMessageRequest& body) override {
    return Post("/casual-clans/v2/create-message", body);
  }
  Observable<Unit> RestoreMessage(const std::string& message_id) override {
    // The id in the path says it all, so the body stays empty.
    return Post(ApiPath("/casual-clans/v2/{0}/restore-message", message_id));
  }
  Observable<Unit> DeleteMessage(const std::string& message_id) override {
    return Delete(ApiPath("/casual-clans/v2/{0}/delete-message", message_id));
  }
  Observable<Unit> UpdateMessage(const UpdateMessageRequest& body) override {
    // The path holds no id here, so the record has to say which message is meant.
    return Post("/casual-clans/v2/update-message", body);
  }
  Observable<ListMessagesResponse> ListMessages(const ListMessagesRequest& body) override {
    return Post<ListMessagesResponse>("/casual-clans/v2/list-messages", body) | WithTimes();
  }
  Observable<Unit> ReportMessage(const std::string& message_id) override {
    return Post(ApiPath("/casual-clans/v2/{0}/report-message", message_id));
  }
  Observable<Unit> InviteMember(const std::string& player_id) override {
    // The id is that of the player invited; the clan is not named in the call.
    return Post(ApiPath("/casual-clans/v2/{0}/invite-member", player_id));
  }
  Observable<JoinClanResponse> JoinClan(const std::string& clan_id, const JoinClanRequest& body) override {
    // The one call here with both an id in its path and a record as its body.
    return Post<JoinClanResponse>(ApiPath("/casual-clans/v2/{0}/join", clan_id), body);
  }
  Observable<ClanIconsResponse> GetClanIcons() override { return Get<ClanIconsResponse>("/casual-clans/v2/icons"); }
  Observable<ClanDedicationsResponse> GetClanDedications() override {
    return Get<ClanDedicationsResponse>("/casual-clans/v2/dedications");
  }
};

}  // namespace OrvikGames::Tamsic
