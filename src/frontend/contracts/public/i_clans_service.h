#pragma once

#include <optional>
#include <string>

#include "api/records/clan_chat.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

struct ClanWidgetModel;
struct GetProfileSummaryResponse;
struct NamePlateModel;
struct PlayerProfile;
struct PlayerProfileClanModel;

// The pages of the clans' screen.
enum class ClansScreenTab { Invalid, Create, Search, Home };

// The player's clan, and what other features show of clans.
class IClansService {
 public:
  virtual ~IClansService() = default;

  // Until the card database has told the rules for clans: now, then at each change.
  virtual Observable<bool> GetIsLoadingObservable() const = 0;
  // Whether he belongs to a clan while there are clans at all: now, then at each change.
  virtual Observable<bool> PlayerHasClan() const = 0;

  // These have no value until the first answer. A channel without a message is an answer, too.
  virtual Observable<std::optional<GetChannelResponse>> Channel() const = 0;
  virtual Observable<std::optional<GetClanResponse>> PlayerClan() const = 0;

  // The badge of a clan, which leads to its page.
  virtual Shared<ClanWidgetModel> CreateClanWidgetModel(const ClanWidget& widget) = 0;
  // The name plate of a member or a guest, which leads to his profile.
  virtual Shared<NamePlateModel> CreateNamePlateModel(const GetNamePlateResponse& name_plate) = 0;
  // Of the profile that is open: now, then at each change. `invite_sent` is kept by whoever opened it, since an
  // invitation stays sent for as long as that lasts.
  virtual Observable<Shared<PlayerProfileClanModel>> CreatePlayerProfileClanModel(
      const Shared<const PlayerProfile>& viewer, const GetProfileSummaryResponse& profile, bool inbox_enabled,
      const BehaviourSubject<bool>& invite_sent) = 0;

  // Requests, which yield when the answer has come. Whoever waits for the player's clan hears an end in any case, since
  // a failure is reported here.
  virtual Observable<Unit> RefreshClanIcons() = 0;
  virtual Observable<Unit> RefreshClanDedications() = 0;
  virtual Observable<Unit> RefreshChannel() = 0;
  virtual Observable<Unit> RefreshPlayerClan(const std::string& clan_id) = 0;

  // Asks whether to leave this clan, which is the player's own, and runs the request if he agrees. Yields after that.
  virtual Observable<Unit> ShowLeaveClanConfirm(const Observable<Unit>& confirmed, const ClanWidget& player_clan) = 0;
  // The page on which the clans' screen opens next.
  virtual void SetClanTab(ClansScreenTab tab) = 0;
  virtual Observable<ClansScreenTab> ClanTab() const = 0;
};

}  // namespace OrvikGames::Tamsic
