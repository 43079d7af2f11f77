#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/reactive/subject.h"

#include "clan_settings_models.h"

namespace OrvikGames::Tamsic {

class ClanForms;
struct CardData;

// One opening of the form. Icon and dedication are chosen in dialogs of their own, and kept here.
class ClanForm final : public std::enable_shared_from_this<ClanForm> {
 public:
  // Yields once there is such a clan.
  using Submit = std::function<Observable<Unit>(const Clan& clan)>;

  // It begins with this clan, which has no id yet if it is to be founded.
  ClanForm(const ClanForms& services, const Clan& clan, Submit submit);

  Observable<Shared<ClanSettingsModel>> Models();

 private:
  struct InputError {
    int types = 0;
    std::string reason;
  };
  struct DedicationRules;
  struct Dedication;

  static std::optional<InputError> RefusedFields(const std::exception_ptr& error);

  // Another officer may change the clan meanwhile.
  void TakeChange(const Clan& clan);
  Observable<DedicationRules> Rules() const;
  Observable<Dedication> FollowDedication() const;
  Shared<ClanSettingsModel> MakeModel(const CardData& cards, const std::string& icon, const Dedication& dedication,
                                      const InputError& error);
  void SetRules(ClanSettingsModel& model, const CardData& cards) const;
  ClanInfo Start() const;
  Clan ClanWith(const ClanInfo& info) const;
  Observable<Unit> Send(const ClanInfo& info);
  void BeginAnew();

  void ShowClanIconPicker();
  void ShowClanDedicationPicker();
  Observable<Unit> ConfirmDedication();
  void Fetch(const Observable<Unit>& choices);

  const ClanForms& services_;
  const Clan clan_;
  const Submit submit_;

  bool has_started_ = false;
  BehaviourSubject<Clan> now_;
  BehaviourSubject<std::string> icon_, dedication_;
  BehaviourSubject<InputError> error_{InputError()};
  std::string confirmed_dedication_;
  Subscription changes_, picker_, choices_;
};

}  // namespace OrvikGames::Tamsic
