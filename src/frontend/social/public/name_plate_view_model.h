/*
 * Declares the view that turns a NamePlateModel into texts, pictures and a profile button with its
 * badge. It does its work in two overridden hooks, one at the start and one at each change of the
 * model.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "frontend/social/name_plate_model.h"

namespace OrvikGames::Tamsic {

class Button;
class CustomisationDescriptionText;
class DownloadedSprite;
class LocalisedText;

// Draws a name plate. A template may leave out any of its parts.
class NamePlateViewModel final : public ViewModelOf<NamePlateModel> {
 public:
  static void Describe(Fields<NamePlateViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowWay();

  // As parts may be left out, a Ref here can be empty, and code that uses one has to allow for
  // that.
  Ref<LocalisedText> player_name_;
  Ref<SceneObject> player_name_container_;
  Ref<CustomisationDescriptionText> player_title_;
  Ref<SceneObject> player_title_container_;
  Ref<DownloadedSprite> avatar_, border_, banner_;
  Ref<Button> profile_button_;
  Ref<SceneObject> profile_badge_;
  Ref<LocalisedText> profile_badge_text_;
};

}  // namespace OrvikGames::Tamsic
