/*
 * Declares the view of the profile dialog, which takes one model at a time and shows it as
 * loading, as the page or as the inbox. The tabs belong to an InboxTabs on the same object, so
 * ShowTabs has to be asked before ShowProfile is called.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "player_profile_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;
class NamePlateViewModel;
class PlayerProfileClanViewModel;

// The content of the dialog "PlayerProfile".
class PlayerProfileScreenViewModel final : public ViewModelOf<PlayerProfileScreenModel> {
 public:
  static void Describe(Fields<PlayerProfileScreenViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Lets go of the downloaded pictures.
  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnDisable() override;
  void OnModelChanged() override;
  // For a loaded model whose inbox is not seen; it calls ShowRank and ShowStatistics itself.
  void ShowProfile();
  void ShowRank() const;
  void ShowStatistics() const;
  // Says whether the inbox is seen instead of the profile.
  bool ShowTabs() const;

  Ref<SceneObject> loading_spinner_, content_container_, profile_panel_;
  Ref<NamePlateViewModel> name_plate_;
  Ref<LocalisedText> rank_label_, honour_rank_title_, honour_rank_label_;
  Ref<SceneObject> rank_icon_, honour_rank_icon_;
  Ref<LocalisedText> trophy_total_label_;
  Ref<Button> trophy_total_button_, edit_profile_button_;
  Ref<SceneObject> new_customisations_cta_;
  Ref<LocalisedText> battles_won_label_, ranked_battles_won_label_, campaign_battles_won_label_, bodyguard_kills_label_;
  Ref<LocalisedText> cards_discovered_label_, favourite_warlord_label_;
  Ref<PlayerProfileClanViewModel> clan_view_model_;

  // Plate and clan are observables within the model. Each slot holds the binding to the present
  // one until ShowProfile sets the next or OnDisable clears it.
  SubscriptionSlot plates_, clans_;
};

}  // namespace OrvikGames::Tamsic
