#include "frontend/clans/settings/clan_forms.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "game/state/game_state_repository.h"
#include "game/state/player_requests.h"
#include "ui/dialogs/dialog_content_root.h"

#include "clan_form.h"

namespace OrvikGames::Tamsic {

Observable<ClanDedication> ClanDedications::Find(const Observable<std::string>& ids) const {
  const auto find = [](const Shared<const ClanDedicationsResponse>& all, const std::string& id) {
    const auto found = std::ranges::find(all->dedications, id, &ClanDedication::id);
    return found == all->dedications.end() ? ClanDedication() : *found;
  };
  return CombineLatest(repository_->ClanDedications(), ids, find) | Distinct();
}

void ClanDedications::ShowClanDedicationInfo(const ClanDedication& dedication) const {
  const auto model = std::make_shared<ClanDedicationInfoDialogModel>(ClanDedicationInfoDialogModel{dedication});
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_dedication_info_dialog, Return(model)));
}

// The player pays for it, so it is asked for once, and after a failure a new profile comes first.
Observable<Shared<ClanSettingsModel>> ClanForms::CreateCreateClanModel() {
  const auto confirm = [this](const Clan& wanted) {
    const ClanSettings settings = PresentValue(repository_->CardData()).value()->consts.clan_settings;
    Clan clan = wanted;
    clan.archetype_id = settings.archetype_id;
    const auto model = std::make_shared<CreateClanConfirmModel>();
    model->name = clan.name;
    model->submit_price = PriceOf(settings.create_price.value_or(Amounts()));
    // What it says about the form is shown there, and the question goes.
    const auto refusal = std::make_shared<std::exception_ptr>();
    const auto pass_on = [refusal](const std::exception_ptr& error) {
      if (!IsRefusal(error, {"clan_input_invalid"})) std::rethrow_exception(error);
      *refusal = error;
      return Return(Unit());
    };
    model->on_confirm_create = [=, this] {
      return requests_->Send(api_->Clans().CreateClan({clan}) | ToUnit() | Catch(pass_on));
    };
    const auto tell = [refusal](DialogResult result) {
      return *refusal ? Fail<Unit>(*refusal) : result == DialogResult::Ok ? Return(Unit()) : Empty<Unit>();
    };
    const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::create_clan_confirm, Return(model)));
    return dialog ? dialog->Result() | FlatMap(tell) : Empty<Unit>();
  };
  const auto form = std::make_shared<ClanForm>(*this, Clan(), /*is_new=*/true, confirm);
  return Defer([form] { return form->Models(); });
}

void ClanForms::ShowEditClanScreen(const Clan& clan) {
  const auto refresh = [this](Unit) { return repository_->RefreshPlayerProfile(); };
  const auto update = [=, this](const Clan& changed) { return api_->Clans().UpdateClan({changed}) | FlatMap(refresh); };
  const auto form = std::make_shared<ClanForm>(*this, clan, /*is_new=*/false, update);
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::edit_clan, Defer([form] { return form->Models(); })));
}

}  // namespace OrvikGames::Tamsic
