#pragma once

#include <string>

#include "engine/reactive/subject.h"

#include "clan_settings_models.h"

namespace OrvikGames::Tamsic {

class ClanForms;
struct CardData;

// One opening of the form. Icon and dedication are chosen in dialogs of their own, and kept here.
class ClanForm {
 public:
  using Submit = std::function<Observable<Unit>(const Clan& clan)>;

  // Of a clan that is to be changed, or of a new one.
  ClanForm(const ClanForms& services, Clan clan, bool is_new, Submit submit);

  Observable<Shared<ClanSettingsModel>> Models();

 private:
  struct InputError {
    int types = 0;
    std::string reason;
  };
  struct Dedications;

  Shared<ClanSettingsModel> MakeModel(const CardData& cards, const std::string& icon, const ClanDedication& dedication,
                                      const InputError& error, const Dedications& rules);
  ClanInfo Start() const;
  Clan ClanWith(const ClanInfo& info) const;
  Observable<Unit> Send(const ClanInfo& info);
  void ShowClanIconPicker();
  void ShowClanDedicationPicker();
  Observable<Unit> ConfirmDedication();

  const ClanForms& services_;
  const Clan clan_;
  const bool is_new_;
  const Submit submit_;

  bool has_started_ = false;
  BehaviourSubject<std::string> icon_, dedication_;
  BehaviourSubject<InputError> error_{InputError()};
  std::string confirmed_dedication_;
  int days_for_reset_ = 0;
  Subscription picker_;
};

}  // namespace OrvikGames::Tamsic
