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

// The bans of the player's clan, as long as their list is open. They are searched here.
class ClanBanList {
 public:
  ClanBanList(IClansApi& clans, IErrorService& errors, IProfileService& profiles)
      : clans_(clans), errors_(errors), profiles_(profiles) {}

  // Fetches them anew. What was there before stays in sight until the answer has come, and also if there is none.
  Observable<Shared<ClanBanListModel>> CreateClanBanListModel();

 private:
  using Bans = std::vector<ClanBan>;
  using Plates = std::vector<Shared<NamePlateModel>>;

  void Fetch();
  Shared<const Plates> PlatesFor(const Bans& bans);
  Shared<ClanBanListModel> MakeModel(const Shared<const Plates>& bans, const std::string& query);

  IClansApi& clans_;
  IErrorService& errors_;
  IProfileService& profiles_;
  BehaviourSubject<Shared<const Plates>> bans_{nullptr};  // the newest first; null until there has been an answer
  BehaviourSubject<std::string> query_{""};
  SubscriptionSlot fetch_;
  Subscriptions profiles_shown_;
};

}  // namespace OrvikGames::Tamsic
