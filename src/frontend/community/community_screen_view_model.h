/*
 * Declares the view of the community screen, which holds three buttons and no state beyond them;
 * flags and click handlers live in the model.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "community_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;

class CommunityScreenViewModel final : public ViewModelOf<CommunityScreenModel> {
 public:
  static void Describe(Fields<CommunityScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<Button> discord_button_, facebook_button_, twitch_button_;
};

}  // namespace OrvikGames::Tamsic
