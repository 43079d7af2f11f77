/*
 * Builds the stream of models for the player's own name plate. CreateModel joins the profile, the
 * settings under /profiles and the text from CallToAction, and makes a fresh model when one of the
 * three brings a new value. CombineLatest waits for a first value from its sources, so no plate
 * appears until the customisation news and the inbox count behind CallToAction have arrived too.
 */
#include "frontend_name_plate.h"

#include <map>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/config/i_config_service.h"
#include "frontend/social/i_customisation_service.h"
#include "frontend/social/i_notifications_service.h"
#include "frontend/social/i_profile_service.h"
#include "frontend/social/name_plate_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

struct ProfilesConfiguration {
  using ComparedByValue = void;

  bool is_enabled = false, profile_view_unlocked = false;

  static void Describe(Fields<ProfilesConfiguration>& fields) {
    fields("isEnabled", &ProfilesConfiguration::is_enabled);
    fields("profileViewUnlocked", &ProfilesConfiguration::profile_view_unlocked);
  }
};

// All that the plate shows of a profile.
struct Identity {
  explicit Identity(const Shared<const PlayerProfile>& profile) : profile(profile) {}

  // Distinct compares with this, so a new profile with the same name and customisation makes no
  // new model.
  bool operator==(const Identity& other) const {
    return profile->display_name == other.profile->display_name &&
           profile->customisation == other.profile->customisation;
  }

  Shared<const PlayerProfile> profile;
};

}  // namespace

Observable<Shared<NamePlateModel>> FrontendNamePlate::CreateModel() {
  const auto identify = [](const Shared<const PlayerProfile>& profile) { return Identity(profile); };
  const auto show_profile = [this] {
    // The id is read at the click, not when the model is made.
    profiles_->ShowPlayerProfile(repository_->PlayerID()).Subscribe().AddTo(subscriptions_);
  };
  const auto make = [=](const Identity& player, const ProfilesConfiguration& profiles, const std::string& cta_text) {
    const auto model = std::make_shared<NamePlateModel>(*player.profile);
    model->profile_view_unlocked = profiles.is_enabled && profiles.profile_view_unlocked;
    model->cta_text = cta_text;
    if (profiles.is_enabled) model->on_view_profile_clicked = show_profile;
    return model;
  };
  return CombineLatest(repository_->PlayerProfile() | Map(identify) | Distinct(),
                       config_->GetConfig<ProfilesConfiguration>("/profiles"), CallToAction(), make);
}

Observable<std::string> FrontendNamePlate::CallToAction() const {
  // Inbox entries go before customisations: 100 gives "99+", 7 gives "7", and 0 gives "!" if there
  // are new customisations. Distinct then swallows a step from 120 to 130, as both read "99+".
  const auto write = [](const std::map<CustomisationType, int>& news, int entries) -> std::string {
    if (entries >= 100) return "99+";
    if (entries > 0) return ToText(entries);
    return news.empty() ? "" : "!";
  };
  return CombineLatest(customisations_->NewCustomisationsCount(), inbox_->TabCTAValue(), write) | Distinct();
}

}  // namespace OrvikGames::Tamsic
