#include "clan_form.h"

#include "api/records/card_data.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_forms.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

// What the backend says about a field that it refuses.
struct InputErrorParams {
  int type = 0;
  std::string reason;

  static void Describe(Fields<InputErrorParams>& fields) {
    fields("type", &InputErrorParams::type)("reason", &InputErrorParams::reason);
  }
};

Shared<ClanChoiceModel> ChoiceOf(const ClanDedication& choice, const std::string& chosen,
                                 const Observer<std::string>& choose) {
  return std::make_shared<ClanChoiceModel>(ClanChoiceModel{.id = choice.id,
                                                           .asset_id = choice.asset_id,
                                                           .title = choice.title,
                                                           .selected = choice.id == chosen,
                                                           .on_clicked = [=] { choose.OnNext(choice.id); }});
}

}  // namespace

struct ClanForm::Dedications {
  using ComparedByValue = void;

  bool is_enabled = false;
  int update_limit = 0;  // in seconds: how long one stands at least

  static void Describe(Fields<Dedications>& fields) {
    fields("isDedicationsEnabled", &Dedications::is_enabled)("dedicationsUpdateLimit", &Dedications::update_limit);
  }
};

ClanForm::ClanForm(const ClanForms& services, Clan clan, bool is_new, Submit submit)
    : services_(services),
      clan_(std::move(clan)),
      is_new_(is_new),
      submit_(std::move(submit)),
      icon_(clan_.display_info.icon),
      dedication_(clan_.display_info.dedication),
      confirmed_dedication_(clan_.display_info.dedication) {}

Observable<Shared<ClanSettingsModel>> ClanForm::Models() {
  const auto make = [this](const Shared<const CardData>& cards, const std::string& icon,
                           const ClanDedication& dedication, const InputError& error, const Dedications& rules) {
    return MakeModel(*cards, icon, dedication, error, rules);
  };
  return CombineLatest(services_.repository_->CardData(), icon_, services_.dedications_->Find(dedication_), error_,
                       services_.config_->GetConfig<Dedications>("/clans"), make);
}

Shared<ClanSettingsModel> ClanForm::MakeModel(const CardData& cards, const std::string& icon,
                                              const ClanDedication& dedication, const InputError& error,
                                              const Dedications& rules) {
  const ClanSettings& settings = cards.consts.clan_settings;
  const auto model = std::make_shared<ClanSettingsModel>();
  if (!std::exchange(has_started_, true)) model->start = Start();
  model->icon = icon;
  model->dedication = dedication;
  for (const LanguageDefinition& language : services_.languages_->language_definitions) {
    if (!language.hidden) model->languages.push_back(language.display_value);
  }
  if (is_new_) model->submit_price = PriceOf(settings.create_price.value_or(Amounts()));
  model->name_length = settings.name_length;
  model->description_length = settings.description_length;
  model->max_rank = static_cast<int>(cards.ranks.size());
  model->error_types = error.types;
  model->error_string = error.reason;
  model->show_dedication = rules.is_enabled;
  days_for_reset_ = rules.update_limit / (24 * 60 * 60);
  const Instant free_at = clan_.display_info.dedication_updated_at + std::chrono::seconds(rules.update_limit);
  if (!is_new_ && free_at > services_.clock_->Now()) model->dedication_countdown = free_at;
  model->on_submit_settings = [this](const ClanInfo& info) { return Send(info); };
  model->on_change_icon_clicked = [this] { ShowClanIconPicker(); };
  model->on_change_dedication_clicked = [this] { ShowClanDedicationPicker(); };
  return model;
}

ClanInfo ClanForm::Start() const {
  const std::string language = is_new_ ? services_.localisation_->CurrentLanguage()
                                       : services_.localisation_->GetLocalisationLanguage(clan_.language);
  return {.name = clan_.name,
          .description = clan_.display_info.description,
          .min_rank = is_new_ ? 0 : clan_.display_info.min_rank + 1,
          .type = is_new_ ? ClanType::Public : clan_.type,
          .language = services_.languages_->GetLanguageIndex(language),
          .region = clan_.display_info.region};
}

Clan ClanForm::ClanWith(const ClanInfo& info) const {
  const std::string language = services_.languages_->GetLanguageKey(info.language);
  return {.clan_id = clan_.clan_id,
          .name = info.name,
          .display_info = {.description = info.description,
                           .region = info.region,
                           .min_rank = info.min_rank - 1,
                           .icon = icon_.Value(),
                           .dedication = confirmed_dedication_},
          .type = info.type,
          .language = language.empty() ? "" : services_.localisation_->GetLocalisationCode(language)};
}

// What the backend refuses is marked in the form.
Observable<Unit> ClanForm::Send(const ClanInfo& info) {
  const auto mark = [this](const std::exception_ptr& error) {
    const ErrorDisplay display = ErrorDisplay::FromException(error);
    error_.OnNext({});
    if (display.code != "clan_input_invalid" || !display.params) std::rethrow_exception(error);
    InputError refused;
    for (const InputErrorParams& field : FromJsonText<std::vector<InputErrorParams>>(*display.params)) {
      refused.types |= field.type;
      if (refused.reason.empty()) refused.reason = field.reason;
    }
    if (refused.types == 0) std::rethrow_exception(error);
    error_.OnNext(refused);
  };
  return submit_(ClanWith(info)) | Do([this] { error_.OnNext({}); }) | Catch(mark) | UseErrorService(*services_.errors_);
}

void ClanForm::ShowClanIconPicker() {
  const auto make = [choose = icon_.AsObserver()](const Shared<const ClanIconsResponse>& icons,
                                                  const std::string& chosen) {
    const auto model = std::make_shared<ClanPickerModel>();
    for (const std::string& icon : icons->icons) model->choices.push_back(ChoiceOf({icon, icon}, chosen, choose));
    return model;
  };
  services_.dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_icon_picker,
                                          CombineLatest(services_.repository_->ClanIcons(), icon_, make)));
}

// Whoever leaves without confirming has the former one again.
void ClanForm::ShowClanDedicationPicker() {
  const auto make = [this](const Shared<const ClanDedicationsResponse>& all, const std::string& chosen) {
    const auto model = std::make_shared<ClanPickerModel>();
    for (const ClanDedication& each : all->dedications)
      model->choices.push_back(ChoiceOf(each, chosen, dedication_.AsObserver()));
    model->on_submit = [this] { return ConfirmDedication(); };
    return model;
  };
  const Shared<IDialog> picker = services_.dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::clan_dedication_dialog,
               CombineLatest(services_.repository_->ClanDedications(), dedication_, make)));
  const auto restore = [this] { dedication_.OnNext(confirmed_dedication_); };
  if (picker) picker_ = picker->Result().Subscribe(restore);
}

Observable<Unit> ClanForm::ConfirmDedication() {
  const std::string id = dedication_.Value();
  if (id == confirmed_dedication_) return Return(Unit());
  const ClanDedication chosen = PresentValue(services_.dedications_->Find(dedication_)).value();
  const auto model = std::make_shared<ClanDedicationConfirmModel>(ClanDedicationConfirmModel{chosen.title, days_for_reset_});
  const Shared<IDialog> question =
      services_.dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_dedication_confirm, Return(model)));
  if (!question) return Empty<Unit>();
  const auto is_ok = [](DialogResult result) { return result == DialogResult::Ok; };
  const auto keep = [this, id] { confirmed_dedication_ = id; };
  return question->Result() | Filter(is_ok) | ToUnit() | Do(keep);
}

}  // namespace OrvikGames::Tamsic
