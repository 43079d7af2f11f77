#pragma once

#include <memory>
#include <string>

#include "engine/reactive/subject.h"

#include "clan_page_model.h"

namespace OrvikGames::Tamsic {

class ClanPages;
class IDialog;
struct JoinClanResponse;
struct PlayerChangeResponse;
struct PlayerProfile;

// One opening of a clan's page: what it remembers while other dialogs come and go above it.
class ClanPage : public std::enable_shared_from_this<ClanPage> {
 public:
  ClanPage(ClanPages& services, std::string clan_id) : services_(services), clan_id_(std::move(clan_id)) {}

  // Asks for the clan each time that somebody subscribes, and follows its changes.
  Observable<Shared<ClanPageModel>> Models();
  void SetDialog(const Shared<IDialog>& dialog) { dialog_ = dialog; }

 private:
  using Profile = Shared<const PlayerProfile>;
  struct Settings;

  Observable<Settings> FollowSettings() const;
  Subscription FollowChanges();
  Subscription FollowPlayer();
  Observable<Unit> Fetch();
  void TakeChange(const PlayerChangeResponse& change);
  Shared<ClanPageModel> MakeModel(const GetClanResponse& page, const Profile& player, const Settings& settings);
  void ShowMembers(ClanPageModel& model, const GetClanResponse& page) const;
  void OfferActions(ClanPageModel& model, const Profile& player);
  void OfferToMember(ClanPageModel& model, const ClanWidget& clan);
  void OfferToOutsider(ClanPageModel& model, const Profile& player);

  // Or asks to, where an officer decides.
  void Join();
  void MoveFrom(const ClanWidget& old_clan);
  void Leave(const ClanWidget& clan);
  Observable<Unit> SendJoin();
  Observable<Unit> TakeJoined(const JoinClanResponse& answer);
  void Close() const;

  ClanPages& services_;
  const std::string clan_id_;
  std::weak_ptr<IDialog> dialog_;

  BehaviourSubject<std::optional<GetClanResponse>> page_{std::nullopt};
  BehaviourSubject<bool> has_failed_{false};
  BehaviourSubject<ClanScreenTab> tab_{ClanScreenTab::Profile};
  BehaviourSubject<bool> join_request_sent_{false};
};

}  // namespace OrvikGames::Tamsic
