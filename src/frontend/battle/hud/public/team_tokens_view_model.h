#pragma once

#include "foundation/views/view_model.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

class Button;
class IDialogService;
class LocalisedText;

// How likely a team is to win a token. Pressing it explains what these do.
class TeamTokensViewModel final : public ViewModelOf<TeamTokensModel> {
 public:
  static void Describe(Fields<TeamTokensViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void Explain() const;

  Need<IDialogService> dialog_service_{this};
  Ref<SceneObject> percent_display_base_;
  Ref<LocalisedText> percent_text_;
  Ref<Button> popup_button_;
};

// That explanation, with the numbers as they were when it was asked for.
class TokenDisplayPopupViewModel final : public ViewModelOf<TeamTokensModel> {
 public:
  static void Describe(Fields<TokenDisplayPopupViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, description_text_, current_tokens_text_, current_probability_text_;
};

}  // namespace OrvikGames::Tamsic
