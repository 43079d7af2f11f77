/*
 * Moves data between the clan dialogs' models and their controls. When a model arrives,
 * OnModelChanged writes its values into texts, pictures and boxes; clicks travel back through
 * delegates of the model, which are wired up once in OnStart. The settings form also keeps state
 * of its own: choices of type, region, language and rank are collected in entered_ as they change,
 * while name and description stay in their input fields until Submit joins them to it. Setting up
 * the form depends on order, since limits and choices have to be in place before the start values
 * are selected.
 */
#include "clan_settings_views.h"

#include <cmath>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "engine/controls/input_field.h"
#include "engine/controls/slider.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/split.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_countdown.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {
namespace {

// The choices of a box, by what each stands for. They stay while there are as many.
template <class Id>
void Fill(const Ref<DropDown>& box, const OrderedMap<Id, std::string>& choices, bool are_keys) {
  // A box that is not there is skipped. Equal counts leave the options as they are, so a model
  // that changes for some other reason doesn't rebuild them.
  if (!box || box->Options().size() == choices.size()) return;
  std::vector<DropDown::Option> options;
  // Localisation keys go into the second member of an option, texts that can be read as they are
  // into the first.
  for (const auto& [id, text] : choices)
    options.push_back(are_keys ? DropDown::Option{"", text} : DropDown::Option{text});
  box->SetOptions(std::move(options));
}

// The position of an id in the order of the choices. With en, de, fr, "fr" gives 2; an id that is
// not listed gives 0, so the box then shows the first choice.
template <class Id>
int IndexOf(const OrderedMap<Id, std::string>& choices, const Id& id) {
  int index = 0;
  for (const auto& [each, text] : choices) {
    if (each == id) return index;
    ++index;
  }
  return 0;
}

// The reverse of IndexOf: writes the id at this position. With en, de, fr and index 1, the test
// sees 1, 0, -1 and takes "de". A negative index, or one past the end, leaves the id as it was.
template <class Id>
void Take(const OrderedMap<Id, std::string>& choices, int index, Id& id) {
  for (const auto& [each, text] : choices) {
    if (index-- == 0) id = each;
  }
}

// Shared by the form and the confirmation, so that both word the price alike. Without a price the
// label is the plain one for creating.
void ShowFoundingPrice(const Ref<LocalisedText>& text, const std::optional<Price>& price) {
  if (!price) return text->SetLocalisedText("CLANS_TAB_CREATE");
  text->SetLocalisedText("CLANS_CREATE_FOR", {{"Number", price->amount}, {"Currency", price->currency_id}});
}

}  // namespace

// The strings are the names by which the content sets these members, so a renamed one has to
// change there too. The step of the rank and both mappings come in the same way as the controls.
void ClanSettingsViewModel::Describe(Fields<ClanSettingsViewModel>& fields) {
  using View = ClanSettingsViewModel;
  fields("nameField", &View::name_field_)("descriptionField", &View::description_field_);
  fields("iconImage", &View::icon_image_)("changeIconButton", &View::change_icon_button_);
  fields("missingIcon", &View::missing_icon_);
  fields("minRankText", &View::min_rank_text_)("minRankSlider", &View::min_rank_slider_);
  fields("typeDropdown", &View::type_dropdown_)("languageDropdown", &View::language_dropdown_);
  fields("regionDropdown", &View::region_dropdown_)("submitButton", &View::submit_button_);
  fields("submitText", &View::submit_text_)("errorText", &View::error_text_)("rankSteps", &View::rank_steps_);
  fields("typeMappings", &View::type_mappings_)("regionMappings", &View::region_mappings_);
  fields("nameErrorObject", &View::name_error_object_)("descriptionErrorObject", &View::description_error_object_);
  fields("iconErrorObject", &View::icon_error_object_)("minRankErrorObject", &View::min_rank_error_object_);
  fields("typeErrorObject", &View::type_error_object_)("languageErrorObject", &View::language_error_object_);
  fields("regionErrorObject", &View::region_error_object_)("dedicationObject", &View::dedication_object_);
  fields("dedicationImage", &View::dedication_image_)("dedicationCountdown", &View::dedication_countdown_);
  fields("changeDedicationButton", &View::change_dedication_button_);
}

// The handlers capture this, so their subscriptions are tied to the view's lifetime. They ask for
// Model() when they run, not here, and thus follow a model that is replaced later.
void ClanSettingsViewModel::OnStart() {
  Forward(change_icon_button_->Clicked(), &ClanSettingsModel::on_change_icon_clicked);
  Forward(change_dedication_button_->Clicked(), &ClanSettingsModel::on_change_dedication_clicked);
  name_field_->Changed().Subscribe([this] { UpdateSubmitButton(); }).AddTo(Lifetime());
  min_rank_slider_->Changed().Subscribe([this](float value) { SetMinRank(value); }).AddTo(Lifetime());
  const auto take_type = [this](int index) { Take(type_mappings_->mappings, index, entered_.type); };
  // The handler dereferences the mapping, so without one it is not subscribed and the type stays
  // as Begin set it.
  if (type_mappings_) type_dropdown_->Changed().Subscribe(take_type).AddTo(Lifetime());
  const auto take_region = [this](int index) { Take(region_mappings_->mappings, index, entered_.region); };
  if (region_mappings_) region_dropdown_->Changed().Subscribe(take_region).AddTo(Lifetime());
  const auto take_language = [this](int index) {
    // Languages come with the model rather than from a mapping, and there may be no model at the
    // time of the change.
    if (Model()) Take(Model()->languages, index, entered_.language);
  };
  language_dropdown_->Changed().Subscribe(take_language).AddTo(Lifetime());
  submit_button_->Clicked().Subscribe([this] { Submit(); }).AddTo(Lifetime());
}

void ClanSettingsViewModel::OnModelChanged() {
  const ClanSettingsModel& form = *Model();
  // Limits, maximum and options come before Begin, whose texts, rank and indices rely on them.
  name_field_->SetCharacterLimit(form.name_length);
  description_field_->SetCharacterLimit(form.description_length);
  min_rank_slider_->SetMaximum(static_cast<float>(form.max_rank));
  if (type_mappings_) Fill(type_dropdown_, type_mappings_->mappings, /*are_keys=*/true);
  if (region_mappings_) Fill(region_dropdown_, region_mappings_->mappings, /*are_keys=*/true);
  Fill(language_dropdown_, form.languages, /*are_keys=*/false);
  // A start value refills the whole form. A model without one updates icon, errors and dedication
  // and leaves what the player has entered.
  if (form.start) Begin(*form.start);
  icon_image_->SetAsset(form.icon, AssetType::ClanIcon, /*hide_if_empty_or_null=*/true);
  missing_icon_->SetActive(form.icon.empty());
  // Without a price the button keeps the text it has, instead of getting the label for creating.
  if (form.submit_price) ShowFoundingPrice(submit_text_, form.submit_price);
  ShowErrors();
  ShowDedication();
  UpdateSubmitButton();
}

// Shows the start values in the controls first and copies them to entered_ afterwards. If setting
// a box raises its change handler, an unlisted id would be replaced by the first choice; the later
// copy puts it back.
void ClanSettingsViewModel::Begin(const ClanInfo& start) {
  name_field_->SetText(start.name);
  description_field_->SetText(start.description);
  min_rank_slider_->SetValue(static_cast<float>(start.min_rank));
  if (type_mappings_) type_dropdown_->SetIndex(IndexOf(type_mappings_->mappings, start.type));
  if (region_mappings_) region_dropdown_->SetIndex(IndexOf(region_mappings_->mappings, start.region));
  language_dropdown_->SetIndex(IndexOf(Model()->languages, start.language));
  // A language or region that is not on offer stays, unless another one is chosen.
  entered_ = start;
  // Has to follow the copy, which would otherwise undo the rounding to a step. It also fills the
  // rank's text when the slider has not moved.
  SetMinRank(static_cast<float>(start.min_rank));
}

void ClanSettingsViewModel::ShowErrors() const {
  using enum ClanInputError;
  const ClanSettingsModel& form = *Model();
  // The pairs refer to the members instead of copying them. A new input error with a mark of its
  // own needs a row here.
  const std::pair<const Ref<SceneObject>&, ClanInputError> marks[] = {
      {name_error_object_, Name},    {description_error_object_, Description},
      {icon_error_object_, Icon},    {min_rank_error_object_, MinRank},
      {type_error_object_, Type},    {language_error_object_, Language},
      {region_error_object_, Region}};
  // Marks are switched both ways, so one from an earlier model disappears once its error is gone.
  for (const auto& [mark, field] : marks) mark->SetActive(form.HasError(field));
  error_text_->Object().SetActive(!form.error_string.empty());
  error_text_->SetKeyOrText(form.error_string);
}

void ClanSettingsViewModel::ShowDedication() const {
  const ClanSettingsModel& form = *Model();
  dedication_object_->SetActive(form.show_dedication);
  dedication_image_->SetAsset(form.dedication.asset_id, AssetType::DedicationIcon, /*hide_if_empty_or_null=*/true);
  dedication_countdown_->Object().SetActive(form.dedication_countdown.has_value());
  if (form.dedication_countdown) dedication_countdown_->SetDeadline(*form.dedication_countdown);
  // While a countdown runs the dedication can't be changed: the countdown is visible exactly when
  // the button is locked.
  change_dedication_button_->SetInteractable(!form.dedication_countdown);
}

// Rounds to a whole rank, keeps it between 0 and the model's maximum, then cuts it down to a
// multiple of the step. With steps of 100, 249.6 becomes 250 and then 200; a maximum of 250
// likewise allows no more than 200. Without a model the result is 0.
void ClanSettingsViewModel::SetMinRank(float value) {
  // At least 1, because the step is a divisor below.
  const int steps = std::max(rank_steps_, 1);
  const int rank = std::clamp(static_cast<int>(std::nearbyint(value)), 0, Model() ? Model()->max_rank : 0);
  entered_.min_rank = rank / steps * steps;
  min_rank_text_->SetAmount(entered_.min_rank);
}

void ClanSettingsViewModel::UpdateSubmitButton() {
  // A name of nothing but blanks counts as empty. Trimming serves this test alone; Submit passes
  // the name on as typed.
  submit_button_->SetInteractable(!Trim(name_field_->GetText()).empty());
}

void ClanSettingsViewModel::Submit() {
  // Holding the model here keeps it alive through the call, even if the view is given another one
  // meanwhile.
  const Shared<ClanSettingsModel> form = Model();
  if (!form) return;
  entered_.name = name_field_->GetText();
  entered_.description = description_field_->GetText();
  submit_button_->Send(form->on_submit_settings(entered_), DialogResult::Ok);
}

void CreateClanConfirmViewModel::Describe(Fields<CreateClanConfirmViewModel>& fields) {
  using View = CreateClanConfirmViewModel;
  fields("nameText", &View::name_text_)("submitPrice", &View::submit_price_)("submitButton", &View::submit_button_);
}

void CreateClanConfirmViewModel::OnStart() {
  const auto create = [this] {
    // What to do is asked of the model at the click; the button sends the request that it returns.
    if (Model()) submit_button_->Send(Model()->on_confirm_create(), DialogResult::Ok);
  };
  submit_button_->Clicked().Subscribe(create).AddTo(Lifetime());
}

void CreateClanConfirmViewModel::OnModelChanged() {
  // The name was chosen by a player, so it is shown as it stands and never looked up as a key.
  name_text_->SetUnlocalisedText(Model()->name);
  ShowFoundingPrice(submit_price_, Model()->submit_price);
}

void ClanChoiceViewModel::Pool::OnDespawned(ClanChoiceViewModel& choice) {
  // A choice waiting in the pool would otherwise hold on to its picture. OnModelChanged sets the
  // picture anew when the choice is used again.
  choice.image_->UnloadResources();
}

void ClanChoiceViewModel::Describe(Fields<ClanChoiceViewModel>& fields) {
  using View = ClanChoiceViewModel;
  fields("image", &View::image_)("selectedObject", &View::selected_object_)("title", &View::title_);
  fields("choiceButton", &View::choice_button_);
}

void ClanChoiceViewModel::OnStart() {
  Forward(choice_button_->Clicked(), &ClanChoiceModel::on_clicked);
}

// Choices are reused, so mark and title are set in both directions; nothing may remain from the
// model shown before.
void ClanChoiceViewModel::OnModelChanged() {
  const ClanChoiceModel& choice = *Model();
  image_->SetAsset(choice.asset_id, choice.asset_type);
  selected_object_->SetActive(choice.selected);
  title_->Object().SetActive(!choice.title.empty());
  title_->SetKeyOrText(choice.title);
}

void ClanPickerViewModel::Describe(Fields<ClanPickerViewModel>& fields) {
  fields("choices", &ClanPickerViewModel::choices_container_)("submitButton", &ClanPickerViewModel::submit_button_);
}

void ClanPickerViewModel::OnStart() {
  const auto submit = [this] {
    // A picker may come without on_submit; a click on the button then sends nothing.
    if (Model() && Model()->on_submit) submit_button_->Send(Model()->on_submit(), DialogResult::Ok);
  };
  submit_button_->Clicked().Subscribe(submit).AddTo(Lifetime());
}

void ClanPickerViewModel::OnModelChanged() {
  if (choices_container_) choices_.Show(*choices_container_, Model()->choices);
}

void ClanDedicationConfirmViewModel::Describe(Fields<ClanDedicationConfirmViewModel>& fields) {
  using View = ClanDedicationConfirmViewModel;
  fields("nameText", &View::name_text_)("warningText", &View::warning_text_);
}

void ClanDedicationConfirmViewModel::OnModelChanged() {
  name_text_->SetKeyOrText(Model()->dedication_title);
  // Fills in the number alone; the key is not set here, so the text must already have one.
  warning_text_->SetLocalisedParams({{"Days", Model()->days_for_reset}});
  // With 0 days there is nothing to warn of, and the text is hidden.
  warning_text_->Object().SetActive(Model()->days_for_reset > 0);
}

void ClanDedicationInfoDialogViewModel::Describe(Fields<ClanDedicationInfoDialogViewModel>& fields) {
  using View = ClanDedicationInfoDialogViewModel;
  fields("dedicationIcon", &View::dedication_icon_)("dedicationBanner", &View::dedication_banner_);
  fields("dedicationOverviewText", &View::dedication_overview_text_)("factionTitle", &View::faction_title_);
}

void ClanDedicationInfoDialogViewModel::OnModelChanged() {
  const ClanDedication& dedication = Model()->dedication;
  // Both pictures are drawn from one asset id, as two asset types. An empty id hides them
  // together.
  for (const Ref<DownloadedSprite>& picture : {dedication_icon_, dedication_banner_})
    picture->Object().SetActive(!dedication.asset_id.empty());
  dedication_icon_->SetAsset(dedication.asset_id, AssetType::DedicationIcon);
  dedication_banner_->SetAsset(dedication.asset_id, AssetType::DedicationBanner);
  // The title, not the asset id, decides whether the text speaks of a chosen faction or of none.
  dedication_overview_text_->SetLocalisedText(dedication.title.empty()
                                                  ? "CLANS_NO_FACTION_OVERVIEW_ALT_DESCRIPTION"
                                                  : "CLANS_FACTION_CHOICE_OVERVIEW_ALT_DESCRIPTION");
  faction_title_->Object().SetActive(!dedication.title.empty());
  faction_title_->SetKeyOrText(dedication.title);
}

}  // namespace OrvikGames::Tamsic
