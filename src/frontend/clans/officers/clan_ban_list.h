#pragma once

#include <string>
#include <vector>

#include "api/records/clans.h"
#include "engine/reactive/subject.h"

#include "officer_models.h"

namespace OrvikGames::Tamsic {

class IClansApi;
class IErrorService;
class IProfileService;

// The bans of the player's clan, as long as their list is open. They are fetched once, and searched here.
class ClanBanList {
 public:
  ClanBanList(IClansApi& clans, IErrorService& errors, IProfileService& profiles)
      : clans_(clans), errors_(errors), profiles_(profiles) {}

  // Fetches them anew.
  Observable<Shared<ClanBanListModel>> CreateClanBanListModel();

 private:
  using Bans = std::vector<ClanBan>;

  void Fetch();
  Observable<Bans> PagesAfter(Bans so_far) const;
  Shared<ClanBanListModel> MakeModel(const std::optional<Bans>& bans, const std::string& query);

  IClansApi& clans_;
  IErrorService& errors_;
  IProfileService& profiles_;
  BehaviourSubject<std::optional<Bans>> bans_{std::nullopt};
  BehaviourSubject<std::string> query_{""};
  SubscriptionSlot fetch_;
  Subscriptions profiles_shown_;
};

}  // namespace OrvikGames::Tamsic
