/*
 * Runs the form in which a clan is founded or edited. Card data, the chosen icon, the dedication
 * with its lock and the last refusal are combined into a stream of models, so a change in one of
 * them brings a new model. The pickers write to the icon and dedication subjects, while changes
 * made to the clan elsewhere come in through TakeChange. Sending merges what was entered with the
 * present state of the clan, hands it to the submit function and turns refused fields into marks
 * on the form.
 */
#include "clan_form.h"

#include "api/records/card_data.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/look_until.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_forms.h"
#include "frontend/contracts/i_clans_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/are_you_sure.h"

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

Shared<ClanChoiceModel> ChoiceOf(const ClanDedication& choice, AssetType asset_type, const std::string& chosen,
                                 const Observer<std::string>& choose) {
  // The click handler copies both the choice and the observer, so callers may pass temporaries. A
  // click only sends the id on; the picker then gets a new model in which that choice is selected.
  return std::make_shared<ClanChoiceModel>(ClanChoiceModel{.asset_id = choice.asset_id,
                                                           .asset_type = asset_type,
                                                           .title = choice.title,
                                                           .selected = choice.id == chosen,
                                                           .on_clicked = [=] { choose.OnNext(choice.id); }});
}

}  // namespace

struct ClanForm::DedicationRules {
  using ComparedByValue = void;

  bool is_enabled = false;
  int update_limit = 0;  // in seconds: how long one stands at least

  static void Describe(Fields<DedicationRules>& fields) {
    fields("isDedicationsEnabled", &DedicationRules::is_enabled);
    fields("dedicationsUpdateLimit", &DedicationRules::update_limit);
  }
};

// The dedication as the form shows it at one moment, put together by FollowDedication.
struct ClanForm::Dedication {
  ClanDedication chosen;
  bool is_enabled = false;
  std::optional<Instant> free_at;  // none if it can be changed
};

ClanForm::ClanForm(const ClanForms& services, const Clan& clan, Submit submit)
    : services_(services),
      clan_(clan),
      submit_(std::move(submit)),
      now_(clan),
      icon_(clan.display_info.icon),
      dedication_(clan.display_info.dedication),
      confirmed_dedication_(clan.display_info.dedication) {
  // shared_from_this() cannot be used in a constructor, so this is held bare. changes_ is declared
  // after the subjects and is therefore destroyed before them.
  const auto take = [this](const std::optional<GetClanResponse>& page) {
    if (page && page->clan && page->clan->clan_id == clan_.clan_id) TakeChange(*page->clan);
  };
  // The first value is passed over, so that only later pages count as changes to the clan the form
  // was given.
  changes_ = (services_.clans_->PlayerClan() | Skip(1)).Subscribe(take);
}

// A new dedication stands for a while, so it goes before the one that was chosen here.
void ClanForm::TakeChange(const Clan& clan) {
  // The former state is copied before now_ moves on, since the comparisons below need both.
  const ClanDisplayInfo before = now_.Value().display_info, &after = clan.display_info;
  now_.OnNext(clan);
  // The icon follows the clan only while the player has not picked another. If it was "a" and he
  // chose "b", a change to "c" leaves "b" in place.
  if (icon_.Value() == before.icon) icon_.OnNext(after.icon);
  if (after.dedication == before.dedication) return;
  // Both move together; otherwise closing the picker would bring back the dedication that has just
  // been replaced.
  confirmed_dedication_ = after.dedication;
  dedication_.OnNext(after.dedication);
}

Observable<Shared<ClanSettingsModel>> ClanForm::Models() {
  // The lambda holds the form, which therefore lives as long as its stream of models is in use.
  const auto make = [self = shared_from_this()](const Shared<const CardData>& cards, const std::string& icon,
                                                const Dedication& dedication, const InputError& error) {
    return self->MakeModel(*cards, icon, dedication, error);
  };
  return CombineLatest(services_.repository_->CardData(), icon_, FollowDedication(), error_, make);
}

Observable<ClanForm::DedicationRules> ClanForm::Rules() const {
  return services_.config_->GetConfig<DedicationRules>("/clans");
}

Observable<ClanForm::Dedication> ClanForm::FollowDedication() const {
  // With a limit of 86400 seconds, a dedication set on Monday at noon can be changed from Tuesday
  // at noon.
  const auto end_of_term = [](const Clan& clan, const DedicationRules& rules) {
    return clan.display_info.dedication_updated_at + std::chrono::seconds(rules.update_limit);
  };
  const auto wait = [&clock = *services_.clock_](Instant end) {
    // Gives the end of the term while it lies ahead, and nothing from that instant on, which the
    // model reads as free to change.
    const auto look = [=, &clock](Unit) { return clock.Now() < end ? std::optional(end) : std::nullopt; };
    return LookUntil(end, clock) | Map(look);
  };
  const auto make = [](const ClanDedication& chosen, const DedicationRules& rules,
                       const std::optional<Instant>& free_at) {
    return Dedication{chosen, rules.is_enabled, free_at};
  };
  // The first Distinct keeps a running wait when the clan changes but the end of its term does
  // not. SwitchMap gives up the wait for an outdated end, and the last Distinct lets through only
  // real changes out of the repeated looks at the clock.
  return CombineLatest(services_.dedications_->Find(dedication_), Rules(),
                       CombineLatest(now_, Rules(), end_of_term) | Distinct() | SwitchMap(wait) | Distinct(), make);
}

Shared<ClanSettingsModel> ClanForm::MakeModel(const CardData& cards, const std::string& icon,
                                              const Dedication& dedication, const InputError& error) {
  const auto model = std::make_shared<ClanSettingsModel>();
  // The exchange gives back the old flag and sets it, so the first model carries the start values
  // and later ones do not, until BeginAnew lowers the flag.
  if (!std::exchange(has_started_, true)) model->start = Start();
  SetRules(*model, cards);
  model->icon = icon;
  model->show_dedication = dedication.is_enabled;
  model->dedication = dedication.chosen;
  model->dedication_countdown = dedication.free_at;
  model->error_types = error.types;
  model->error_string = error.reason;
  // The handlers share ownership of the form, so it stays alive while a model can still call it.
  model->on_submit_settings = [self = shared_from_this()](const ClanInfo& info) { return self->Send(info); };
  model->on_change_icon_clicked = [self = shared_from_this()] { self->ShowClanIconPicker(); };
  model->on_change_dedication_clicked = [self = shared_from_this()] { self->ShowClanDedicationPicker(); };
  return model;
}

void ClanForm::SetRules(ClanSettingsModel& model, const CardData& cards) const {
  const ClanSettings& settings = cards.consts.clan_settings;
  // An empty id marks a clan that is yet to be founded, and only that has a price. Without a
  // configured price, it is made from empty amounts.
  if (clan_.clan_id.empty()) model.submit_price = PriceOf(settings.create_price.value_or(Amounts()));
  model.name_length = settings.name_length;
  model.description_length = settings.description_length;
  model.max_rank = static_cast<int>(cards.ranks.size());
  for (const LanguageDefinition& language : services_.languages_->language_definitions) {
    const std::string code = services_.localisation_->GetLocalisationCode(language.language_key);
    // Hidden languages and those without a code are left out of the choice.
    if (!language.hidden && !code.empty()) model.languages[code] = language.display_value;
  }
}

ClanInfo ClanForm::Start() const {
  // Taken from clan_, the clan as it was when the form opened, and not from now_: ClanWith
  // compares with these values to see what the player has touched. The rank is stored from zero
  // with -1 for none, and shown one higher, so -1 becomes 0 and 4 becomes 5.
  return {.name = clan_.name,
          .description = clan_.display_info.description,
          .min_rank = clan_.display_info.min_rank + 1,
          .type = clan_.type,
          .language = clan_.language,
          .region = clan_.display_info.region};
}

// What the player has left alone stays as it is by now.
Clan ClanForm::ClanWith(const ClanInfo& info) const {
  const ClanInfo start = Start();
  const Clan now = now_.Value();
  // An entry equal to its start value gives way to the present one. If the form opened with a
  // shown rank of 1 and another officer has since stored 4, an untouched 1 becomes 5 and goes out
  // as 4; an entered 3 goes out as 2. A field that was changed and then set back counts as
  // untouched.
  const auto pick = [](const auto& entered, const auto& before, const auto& present) {
    return entered == before ? present : entered;
  };
  // Icon and dedication do not come from the entered info but from the form itself, and the
  // dedication is the confirmed one, not one that is merely selected in an open picker. Owner and
  // archetype are left unset here; ConfirmAndCreate fills them in for a new clan.
  return {.clan_id = clan_.clan_id,
          .name = pick(info.name, start.name, now.name),
          .display_info = {.description = pick(info.description, start.description, now.display_info.description),
                           .region = pick(info.region, start.region, now.display_info.region),
                           .min_rank = pick(info.min_rank, start.min_rank, now.display_info.min_rank + 1) - 1,
                           .icon = icon_.Value(),
                           .dedication = confirmed_dedication_},
          .type = pick(info.type, start.type, now.type),
          .language = pick(info.language, start.language, now.language)};
}

// What the backend refuses is marked in the form, until the next try.
Observable<Unit> ClanForm::Send(const ClanInfo& info) {
  // Clears the marks of the last try before the next answer can set new ones.
  error_.OnNext({});
  const auto mark = [self = shared_from_this()](const std::exception_ptr& error) {
    const std::optional<InputError> refused = RefusedFields(error);
    // An error that is not about fields is thrown again, so that it travels on to the error
    // service.
    if (!refused) std::rethrow_exception(error);
    self->error_.OnNext(*refused);
  };
  const auto finish = [self = shared_from_this()] { self->BeginAnew(); };
  // The order matters: finish runs when the submission yields, not when it fails, and mark takes
  // out refused fields before the error service would see them.
  return submit_(ClanWith(info)) | Do(finish) | Catch(mark) | UseErrorService(*services_.errors_);
}

// Whoever leaves the clan that he has founded finds an empty form for the next one.
void ClanForm::BeginAnew() {
  // An edited clan keeps its form as it is.
  if (!clan_.clan_id.empty()) return;
  // The flag must be lowered before the subjects fire, since the models they bring about look at
  // it to decide whether to carry start values.
  has_started_ = false;
  confirmed_dedication_.clear();
  dedication_.OnNext("");
  icon_.OnNext("");
}

std::optional<ClanForm::InputError> ClanForm::RefusedFields(const std::exception_ptr& error) {
  // Nothing is returned for other errors, and below for details that cannot be read or name no
  // field; Send then treats the error as a general one.
  if (!IsRefusal(error, {"clan_input_invalid"})) return std::nullopt;
  const std::string params = ErrorDisplay::FromException(error).params.value_or("");
  const auto fields = TryFromJsonText<std::vector<InputErrorParams>>(params);
  if (!fields || fields->empty()) return std::nullopt;
  InputError refused = {.reason = fields->front().reason};
  // Field types are bits and add up: a refused name (1) and minimum rank (8) give 9, in which
  // HasError finds both. The reason shown is that of the first field alone.
  for (const InputErrorParams& field : *fields) refused.types |= field.type;
  return refused;
}

void ClanForm::ShowClanIconPicker() {
  // A click goes straight to icon_ and needs no confirmation. As icon_ is also a source of the
  // picker's models, the selection moves at once.
  const auto make = [choose = icon_.AsObserver()](const Shared<const ClanIconsResponse>& icons,
                                                  const std::string& chosen) {
    const auto model = std::make_shared<ClanPickerModel>();
    for (const std::string& icon : icons->icons)
      model->choices.push_back(ChoiceOf({icon, icon}, AssetType::ClanIcon, chosen, choose));
    return model;
  };
  const auto icons = services_.repository_->ClanIcons();
  services_.dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_icon_picker, CombineLatest(icons, icon_, make)));
  // The dialog is opened first and fills when the icons arrive. The repository must already hold a
  // list, even an empty one, since its value is taken without a check.
  if (PresentValue(icons).value()->icons.empty()) Fetch(services_.clans_->RefreshClanIcons());
}

// Whoever leaves without confirming has the former one again.
void ClanForm::ShowClanDedicationPicker() {
  const auto make = [self = shared_from_this()](const Shared<const ClanDedicationsResponse>& all,
                                                const std::string& chosen) {
    const auto model = std::make_shared<ClanPickerModel>();
    // Clicking moves dedication_ but not confirmed_dedication_, so the form behind shows the
    // choice before it is settled.
    for (const ClanDedication& each : all->dedications)
      model->choices.push_back(ChoiceOf(each, AssetType::DedicationIcon, chosen, self->dedication_.AsObserver()));
    model->on_submit = [self] { return self->ConfirmDedication(); };
    return model;
  };
  const auto all = services_.repository_->ClanDedications();
  const Shared<IDialog> picker = services_.dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::clan_dedication_dialog, CombineLatest(all, dedication_, make)));
  // This runs however the picker ends. With "a" confirmed and "b" clicked, leaving brings back
  // "a"; after confirming, confirmed_dedication_ is already "b" and the same line keeps it. The
  // form is held bare here, because a shared pointer inside its own subscription would make it own
  // itself.
  const auto restore = [this] { dedication_.OnNext(confirmed_dedication_); };
  if (picker) picker_ = picker->Result().Subscribe(restore);
  if (PresentValue(all).value()->dedications.empty()) Fetch(services_.clans_->RefreshClanDedications());
}

// Once for each opening, since there may be none at all.
void ClanForm::Fetch(const Observable<Unit>& choices) {
  // Both pickers share this one subscription, which holds the latest fetch.
  choices_ = (choices | UseLoadingCounter(*services_.loading_) | UseErrorService(*services_.errors_)).Subscribe();
}

Observable<Unit> ClanForm::ConfirmDedication() {
  // Copied now, so that what is kept is the dedication the question was about.
  const std::string id = dedication_.Value();
  // Nothing new was chosen, so the player is not asked.
  if (id == confirmed_dedication_) return Return(Unit());
  // Whole days, rounded down: 604800 seconds give 7, 129600 give 1, and less than a day gives 0,
  // as do rules that have not arrived.
  const int days = PresentValue(Rules()).value_or(DedicationRules()).update_limit / (24 * 60 * 60);
  const std::string title = PresentValue(services_.dedications_->Find(dedication_)).value().title;
  const auto model = std::make_shared<ClanDedicationConfirmModel>(ClanDedicationConfirmModel{title, days});
  const Shared<IDialog> question =
      services_.dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_dedication_confirm, Return(model)));
  // Confirming only keeps the id in the form; it reaches the server when the form is sent.
  const auto keep = [self = shared_from_this(), id] { self->confirmed_dedication_ = id; };
  return Confirmation(question) | Do(keep);
}

}  // namespace OrvikGames::Tamsic
