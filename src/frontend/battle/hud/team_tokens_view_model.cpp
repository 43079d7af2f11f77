/*
 * Shows a team's token probability on the HUD and explains it in a popup. TeamTokensViewModel
 * redraws the percentage when its model changes, and a click on its button passes a copy of that
 * model to the dialog. TokenDisplayPopupViewModel fills the popup's texts from a model of the same
 * type.
 */
#include "frontend/battle/hud/team_tokens_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void TeamTokensViewModel::Describe(Fields<TeamTokensViewModel>& fields) {
  using Self = TeamTokensViewModel;
  fields("percentDisplayBase", &Self::percent_display_base_)("percentText", &Self::percent_text_);
  fields("popupButton", &Self::popup_button_);
}

void TeamTokensViewModel::OnStart() {
  popup_button_->Clicked().Subscribe([this] { Explain(); }).AddTo(Lifetime());
}

void TeamTokensViewModel::OnModelChanged() {
  // At 0 the display is hidden. The number is printed as it stands, so it must already be in
  // percent: 25 shows as 25%.
  percent_display_base_->SetActive(Model()->current_token_probability > 0);
  percent_text_->SetUnlocalisedText(Format("{0}%", Model()->current_token_probability));
}

void TeamTokensViewModel::Explain() const {
  // The button can be pressed before a model has been set, and then nothing opens.
  if (!Model()) return;
  // The popup gets its own copy, taken at the moment of the click.
  dialog_service_->ShowDialog({.content_scene_name = ContentSceneNames::token_display_popup,
                               .focus = ShowsModel(std::make_shared<TeamTokensModel>(*Model())),
                               .blur_background = true,
                               .fade_background = true});
}

void TokenDisplayPopupViewModel::Describe(Fields<TokenDisplayPopupViewModel>& fields) {
  using Self = TokenDisplayPopupViewModel;
  fields("titleText", &Self::title_text_)("descriptionText", &Self::description_text_);
  fields("currentTokensText", &Self::current_tokens_text_);
  fields("currentProbabilityText", &Self::current_probability_text_);
}

void TokenDisplayPopupViewModel::OnModelChanged() {
  const TeamTokensModel& tokens = *Model();
  title_text_->SetUnlocalisedText(tokens.title);
  description_text_->SetUnlocalisedText(tokens.description);
  // With 3 tokens of at most 5 this reads 3/5.
  current_tokens_text_->SetUnlocalisedText(Format("{0}/{1}", tokens.current_tokens, tokens.max_tokens));
  current_probability_text_->SetUnlocalisedText(Format("{0}%", tokens.current_token_probability));
}

}  // namespace OrvikGames::Tamsic
