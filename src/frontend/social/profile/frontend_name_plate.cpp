/*
 * Turns the plate of the customisation service into one that leads to the player's profile.
 * CreateModel combines that plate, the profile configuration and the badge text from CallToAction,
 * and makes a new model when one of them changes.
 */
#include "frontend_name_plate.h"

#include <map>

#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

struct ProfilesConfiguration {
  using ComparedByValue = void;

  // Both start as false, so the profile stays closed until the configuration opens it.
  bool is_enabled = false, profile_view_unlocked = false;

  static void Describe(Fields<ProfilesConfiguration>& fields) {
    fields("isEnabled", &ProfilesConfiguration::is_enabled);
    fields("profileViewUnlocked", &ProfilesConfiguration::profile_view_unlocked);
  }
};

}  // namespace

Observable<Shared<NamePlateModel>> FrontendNamePlate::CreateModel() {
  const auto show_profile = [this] {
    // The player's id is read at the click and not when the model is made. The subscription is
    // kept so that Dispose can end it.
    profiles_->ShowPlayerProfile(repository_->PlayerID()).Subscribe().AddTo(subscriptions_);
  };
  const auto make = [=](const Shared<NamePlateModel>& plate, const ProfilesConfiguration& profiles,
                        const std::string& cta_text) {
    // Works on a copy, because the plate that came in is shared with whoever else holds it.
    const auto model = std::make_shared<NamePlateModel>(*plate);
    // With profiles enabled but the view locked, the model gets its click handler all the same,
    // and it is this flag that keeps the button hidden.
    model->profile_view_unlocked = profiles.is_enabled && profiles.profile_view_unlocked;
    model->cta_text = cta_text;
    if (profiles.is_enabled) model->on_view_profile_clicked = show_profile;
    return model;
  };
  return CombineLatest(customisations_->CreateNameplateModel(), config_->GetConfig<ProfilesConfiguration>("/profiles"),
                       CallToAction(), make);
}

Observable<std::string> FrontendNamePlate::CallToAction() const {
  const auto write = [](const std::map<CustomisationType, int>& news, int entries) -> std::string {
    // Inbox entries go before new customisations: with 3 entries the badge has their count, with
    // none but some news it has "!", and with neither the text is empty, which hides the badge.
    return entries > 0 ? CountOnBadge(entries) : news.empty() ? "" : "!";
  };
  // A change that leaves the text as it was, such as a second new avatar after the first, does not
  // make a new plate.
  return CombineLatest(customisations_->NewCustomisationsCount(), inbox_->TabCTAValue(), write) | Distinct();
}

}  // namespace OrvikGames::Tamsic
