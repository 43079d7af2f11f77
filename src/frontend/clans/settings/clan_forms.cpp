/*
 * Opens the form for a new clan or an existing one, and supplies the function that submits it. A
 * new clan goes through a confirmation dialog, is created from there, and counts as founded once
 * the player's profile names a clan. An edited clan is updated directly, after which the profile
 * is awaited. The forms keep a reference to this service, so it must outlive them.
 */
#include "frontend/clans/settings/clan_forms.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "clan_form.h"

namespace OrvikGames::Tamsic {

Observable<Shared<ClanSettingsModel>> ClanForms::CreateCreateClanModel() {
  const std::string language = localisation_->GetLocalisationCode(localisation_->CurrentLanguage());
  // There is no id, which tells the form that the clan is new; a minimum rank of -1 is shown as 0,
  // for none.
  const Clan clan = {.display_info = {.min_rank = -1}, .type = ClanType::Public, .language = language};
  const auto create = [this](const Clan& wanted) { return ConfirmAndCreate(wanted); };
  const auto form = std::make_shared<ClanForm>(*this, clan, create);
  // The form is made outside Defer, so a second subscription finds the same form with its choices.
  return Defer([form] { return form->Models(); });
}

// The question goes with the answer, whatever that is. A refusal of what was entered belongs to the form.
Observable<Unit> ClanForms::ConfirmAndCreate(Clan clan) {
  const ClanSettings settings = PresentValue(repository_->CardData()).value()->consts.clan_settings;
  clan.archetype_id = settings.archetype_id;
  clan.owner = repository_->PlayerID();
  // What the form will hear once the dialog has closed. It stays empty if the player backs out or
  // already has a clan, so the form neither finishes nor shows an error.
  const auto outcome = std::make_shared<Observable<Unit>>(Empty<Unit>());
  const auto succeed = [outcome] { *outcome = Return(Unit()); };
  const auto pass_on = [outcome](const std::exception_ptr& error) {
    // Other errors are thrown again and stay with the request of the dialog.
    if (!IsRefusal(error, {"clan_input_invalid"})) std::rethrow_exception(error);
    *outcome = Fail<Unit>(error);
  };
  const auto create = [=, this] {
    // Perhaps a clan has let him in while he was asked.
    if (HasClan()) return Return(Unit());
    // Yields one unit whether the clan was created or its input refused, since Return steps in
    // when the handled refusal yields nothing. Other errors still come through.
    return Concat(requests_->Send(Create(clan) | Do(succeed) | Catch(pass_on)), Return(Unit())) | First();
  };
  const auto model = std::make_shared<CreateClanConfirmModel>(
      CreateClanConfirmModel{clan.name, PriceOf(settings.create_price.value_or(Amounts())), create});
  const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::create_clan_confirm, Return(model)));
  // The outcome is read when the result arrives, not when this line runs, because the creation
  // replaces it in between.
  return dialog ? dialog->Result() | FlatMap([outcome](DialogResult) { return *outcome; }) : Empty<Unit>();
}

// It is there once the profile says so. If that takes longer, the form waits; a server that names no clan has failed.
Observable<Unit> ClanForms::Create(const Clan& clan) const {
  const auto look = [this](const CreateClanResponse& founded) {
    // If the server named a clan but the profile shows none yet, this gives false and Filter waits
    // for a later profile. With neither, waiting could go on for ever, hence the exception.
    const auto is_there = [this, is_named = !founded.clan_id.empty()](Unit) {
      if (!HasClan() && !is_named) throw RequestException("The server has founded no clan.", "internal_error");
      return HasClan();
    };
    return requests_->AwaitProfile() | Filter(is_there);
  };
  return api_->Clans().CreateClan({clan}) | FlatMap(look) | UseLoadingCounter(*loading_);
}

bool ClanForms::HasClan() const {
  // A profile that has not arrived counts as having no clan.
  const auto player = PresentValue(repository_->LatestPlayerProfile());
  return player && !(*player)->ClanId().empty();
}

Shared<IDialog> ClanForms::ShowEditClanScreen(const Clan& clan) {
  // The update yields only after the awaited profile, and the loading counter covers both steps.
  const auto refresh = [this](Unit) { return repository_->AwaitPlayerProfile(); };
  const auto update = [=, this](const Clan& changed) {
    return api_->Clans().UpdateClan({changed}) | FlatMap(refresh) | UseLoadingCounter(*loading_);
  };
  const auto form = std::make_shared<ClanForm>(*this, clan, update);
  return dialogs_->ShowDialog(DialogOf(ContentSceneNames::edit_clan, Defer([form] { return form->Models(); })));
}

}  // namespace OrvikGames::Tamsic
