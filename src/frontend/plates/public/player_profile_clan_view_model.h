/*
 * Declares the view that joins a PlayerProfileClanModel to the clan badge and four action buttons
 * of a profile. The model decides what is allowed; the view only shows it.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "frontend/plates/player_profile_clan_model.h"

namespace OrvikGames::Tamsic {

class Button;
class ClanWidgetViewModel;
class LocalisedText;

// The part of a profile that is about clans: content/clans/profileSection.xml.
class PlayerProfileClanViewModel final : public ViewModelOf<PlayerProfileClanModel> {
 public:
  static void Describe(Fields<PlayerProfileClanViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // Without a model no right can be judged, so the container is switched off.
  void OnModelMissing() override { clan_container_->SetActive(false); }

  Ref<SceneObject> clan_container_, clan_buttons_;
  Ref<ClanWidgetViewModel> clan_widget_;
  Ref<Button> change_role_button_, invite_button_, unban_button_, ban_button_;
  Ref<LocalisedText> invite_button_text_;
};

}  // namespace OrvikGames::Tamsic
