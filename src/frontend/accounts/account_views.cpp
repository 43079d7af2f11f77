/*
 * Connects the account screens to their models. In each view, Describe ties names to the controls
 * and OnStart passes clicks on to the model's delegates; where there is something to show,
 * OnModelChanged fills it in. The retrieval view has a second input, a switch in the
 * configuration, which can arrive before or after the model. Both paths therefore end in
 * ShowLogin, which needs a model.
 */
#include "account_views.h"

#include "engine/controls/button.h"
#include "engine/draw/texture.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/config/switches.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void AccountRetrievalViewModel::Describe(Fields<AccountRetrievalViewModel>& fields) {
  using View = AccountRetrievalViewModel;
  fields("serviceText", &View::service_text_)("serviceIcon", &View::service_icon_);
  fields("loginButton", &View::login_button_)("newPlayerButton", &View::new_player_button_);
  fields("privacyPolicyButton", &View::privacy_policy_button_)("termsButton", &View::terms_button_);
  fields("loginText", &View::login_text_)("busy", &View::busy_);
  fields("signInOffer", &View::sign_in_offer_)("codeOffer", &View::code_offer_);
  fields("checkRemoteConfig", &View::check_remote_config_);
}

void AccountRetrievalViewModel::OnStart() {
  const auto forward = [this](const Ref<Button>& button, Delegate<> AccountRetrievalModel::*callback) {
    // A layout may do without a button here, but ShowLogin uses the login button unchecked, so
    // that one must exist.
    if (button) Forward(button->Clicked(), callback);
  };
  forward(login_button_, &AccountRetrievalModel::login_clicked);
  forward(new_player_button_, &AccountRetrievalModel::new_player_clicked);
  forward(privacy_policy_button_, &AccountRetrievalModel::privacy_policy_clicked);
  forward(terms_button_, &AccountRetrievalModel::terms_of_service_clicked);
  const auto follow = [this](bool is_enabled) {
    is_linking_enabled_ = is_enabled;
    // Before the first model there is nothing to draw. The value is kept, and OnModelChanged
    // applies it later.
    if (Model()) ShowLogin();
  };
  // Without the check there is no subscription, and ShowLogin ignores the switch.
  if (check_remote_config_) IsSwitchedOn(*config_, "/accountLinking/isEnabled").Subscribe(follow).AddTo(Lifetime());
}

void AccountRetrievalViewModel::OnModelChanged() {
  // Exactly one of the two offers is visible, so both are set each time, in case a new model
  // differs from the last.
  sign_in_offer_->SetActive(!Model()->takes_code);
  code_offer_->SetActive(Model()->takes_code);
  if (Model()->logged_in) {
    // That the sign-in leads to another account is told only to a player who is signed in; until
    // then the text invites him to do so.
    service_text_->SetLocalisedText(Model()->leads_elsewhere ? "ACCOUNT_LEADS_ELSEWHERE" : "PLATFORM_CONNECTED");
  } else {
    service_text_->SetLocalisedText("ACCOUNT_RETRIEVE_TITLE", {{"Service", Model()->service_name}});
  }
  if (service_icon_) service_icon_->SetSprite(Model()->service_icon);
  busy_->SetActive(Model()->is_searching);
  ShowLogin();
}

void AccountRetrievalViewModel::ShowLogin() {
  const AccountRetrievalModel& offer = *Model();
  // With show_login true and the switch off, the button is hidden if the view checks the switch,
  // and shown if it does not.
  login_button_->Object().SetActive(offer.show_login && (is_linking_enabled_ || !check_remote_config_));
  // At a first start a signed-in player can press again to repeat the search, so only a running
  // search blocks the button. Later, being signed in leaves nothing to press for: finds_account
  // false and logged_in true disable it.
  login_button_->SetInteractable(offer.finds_account ? !offer.is_searching : !offer.logged_in);
  login_text_->SetLocalisedText(offer.finds_account && offer.logged_in ? "ACCOUNT_RESTORE_ENTER" : "ACCOUNT_SIGN_IN");
}

void AccountInfoViewModel::Describe(Fields<AccountInfoViewModel>& fields) {
  using View = AccountInfoViewModel;
  fields("titleText", &View::title_text_)("displayNameText", &View::display_name_text_);
  fields("profileIdText", &View::profile_id_text_)("rankText", &View::rank_text_);
  fields("selectButton", &View::select_button_)("selectText", &View::select_text_);
}

void AccountInfoViewModel::OnStart() {
  Forward(select_button_->Clicked(), &AccountInfoModel::account_info_clicked);
}

void AccountInfoViewModel::OnModelChanged() {
  const AccountInfoModel& account = *Model();
  // The title doubles as the mark of the present account, since the choice model leaves it empty
  // for the others.
  const bool is_present = !account.title.empty();
  title_text_->Object().SetActive(is_present);
  if (is_present) title_text_->SetLocalisedText(account.title);
  select_text_->SetLocalisedText(is_present ? "ACCOUNT_KEEP" : "ACCOUNT_SELECT");
  // Names and ids are the player's data and not keys, so they bypass the translation.
  display_name_text_->SetUnlocalisedText(account.display_name);
  profile_id_text_->SetUnlocalisedText(account.profile_id);
  // Players count their ranks from 1.
  rank_text_->SetLocalisedParams({{"Tier", account.rank + 1}});
}

void AccountChoiceViewModel::Describe(Fields<AccountChoiceViewModel>& fields) {
  fields("accountsLayout", &AccountChoiceViewModel::accounts_layout_);
  fields("explanationText", &AccountChoiceViewModel::explanation_text_);
}

void AccountChoiceViewModel::OnModelChanged() {
  explanation_text_->SetLocalisedText(Model()->explanation);
  // The rows are shown from a pool, inside the layout that the scene provides.
  rows_.Show(*pool_, *accounts_layout_, Model()->accounts);
}

void AdTrackingPermissionViewModel::Describe(Fields<AdTrackingPermissionViewModel>& fields) {
  fields("proceedButton", &AdTrackingPermissionViewModel::proceed_button_);
}

void AdTrackingPermissionViewModel::OnStart() {
  Forward(proceed_button_->Clicked(), &AdTrackingPermissionModel::proceed_clicked);
}

}  // namespace OrvikGames::Tamsic
