/*
 * Opens the profile dialog and makes the models for name plates, for the versus sequence and for
 * the turn of another player. The dialog's content is left to PlayerProfileScreens, which gets one
 * OpenProfile for each call. Name plates and turns are fetched from the profiles API, while the
 * versus sequence takes names and looks from the battle state it is given.
 */
#include "profile_service.h"

#include <map>

#include "api/i_profiles_api.h"
#include "api/i_tamsic_api.h"
#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/battle_state.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/config/switches.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/sequences/banners.h"
#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "ui/dialogs/dialog_content_root.h"

#include "player_profile_screen_view_model.h"
#include "player_profile_screens.h"

namespace OrvikGames::Tamsic {
namespace {

// Gives a copy, or an empty team if there is no battle context or no team at that index.
TeamData TeamOf(const BattleState& state, int team_index) {
  const TeamData* const data = state.battle_context ? At(state.battle_context->team_data, team_index) : nullptr;
  return data ? *data : TeamData();
}

}  // namespace

Observable<Unit> ProfileService::ShowPlayerProfile(const std::string& player_id) {
  const auto opened = std::make_shared<OpenProfile>(player_id);
  // Each subscription makes a new stream of models over the same OpenProfile, so the chosen tab
  // and the last summary are kept from one to the next.
  const auto models = Defer([=, this] { return screens_->CreatePlayerProfileScreenModel(opened); });
  ShowDialogParameters parameters = DialogOf(ContentSceneNames::player_profile, models);
  // One profile may lie above another in the stack, each with an OpenProfile of its own.
  parameters.allow_duplicates_in_stack = parameters.floating_dialog = true;
  parameters.finished = &UnloadResources<PlayerProfileScreenViewModel>;
  const Shared<IDialog> dialog = dialogs_->ShowDialog(std::move(parameters));
  // Without a dialog it yields at once, so that whoever waits for the closing is not held up.
  return dialog ? dialog->Result() | ToUnit() : Return(Unit());
}

Observable<Shared<VersusSequenceModel>> ProfileService::CreateVersusSequenceModel(
    Shared<const BattleState> battle_state) {
  // The state and both team indices are taken once, at the call. The state must not be null, as it
  // is dereferenced for each model.
  const auto make = [state = std::move(battle_state), player = battles_->PlayerTeamIndex(),
                     enemy = battles_->EnemyTeamIndex()](bool has_sleeves) {
    const auto model = std::make_shared<VersusSequenceModel>(*state, player, enemy);
    const auto dress = [&](int team_index, Shared<NamePlateModel>& name_plate, DeckInfo& deck) {
      const TeamData team = TeamOf(*state, team_index);
      name_plate = std::make_shared<NamePlateModel>(team.name, team.customisations, team.custom_title);
      // Without sleeves or customisations the deck keeps the card back that the model came with.
      if (has_sleeves && team.customisations) deck.card_back_asset_id = team.customisations->card_sleeve;
    };
    dress(player, model->player_name_plate_model, model->player_deck);
    dress(enemy, model->enemy_name_plate_model, model->enemy_deck);
    return model;
  };
  return IsSwitchedOn(*config_, "/customisation/cardSleevesEnabled") | Map(make);
}

Observable<Shared<NamePlateModel>> ProfileService::CreateNamePlateModel(const std::string& player_id, bool show_ctas) {
  const auto make = [show_ctas](const GetNamePlateResponse& plate, const std::map<CustomisationType, int>& news,
                                int notifications) {
    const auto model = std::make_shared<NamePlateModel>(plate);
    // Notifications go before news: 3 of them give "3" whatever else is new, none with new
    // customisations give "!", and none of either leaves the badge without text.
    if (show_ctas) model->cta_text = notifications > 0 ? ToText(notifications) : news.empty() ? "" : "!";
    return model;
  };
  return CombineLatest(api_->Profiles().GetNamePlate(player_id), customisations_->NewCustomisationsCount(),
                       inbox_->TabCTAValue(), make);
}

Observable<Shared<YourTurnModel>> ProfileService::CreateYourTurnModel(const std::string& player_id) {
  const auto make = [](const GetNamePlateResponse& plate) {
    // Only the customisation is filled in; the other fields of the team keep their defaults.
    return std::make_shared<YourTurnModel>(TeamData{.customisations = plate.customisation}, /*is_player=*/false);
  };
  return api_->Profiles().GetNamePlate(player_id) | Map(make);
}

}  // namespace OrvikGames::Tamsic
