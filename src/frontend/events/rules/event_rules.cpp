/*
 * Tells whether an event's battles carry special rules, opens the dialogs about them and finds how
 * they are scored. Both modifier screens are fed by a stream, in which card data from the
 * repository is mapped to a fresh screen model. The scoring is looked up first, and its result can
 * then be passed to the info screen.
 */
#include "frontend/events/rules/event_rules.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/message_popup_view_model.h"

#include "event_modifier_models.h"

namespace OrvikGames::Tamsic {
namespace {

bool HasRules(const DecksConfig& decks) {
  const std::optional<DeckConfig>& player = decks.player;
  return decks.card_level_overrides || (player && (player->points_limit || player->slots_limit || player->card_death));
}

// A campaign that names no template takes the default. An exploration is judged by its first stage
// alone and gets no default, even if that stage names none.
std::string ScoringTemplateOf(const LiveEvent& event, const std::string& default_template) {
  if (event.campaign) {
    return event.campaign->scoring_template.empty() ? default_template : event.campaign->scoring_template;
  }
  const Campaign* const first_stage = event.exploration ? CampaignOf(event, 0) : nullptr;
  return first_stage ? first_stage->scoring_template : "";
}

}  // namespace

bool EventRules::HasEventModifiers(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const {
  // A stage index makes sense for an exploration alone, so with another kind of event the answer
  // is no.
  if (!live_event || (stage_index && !live_event->exploration)) return false;
  const Campaign* const campaign = CampaignOf(*live_event, stage_index);
  return campaign && (!campaign->gameplay_modifiers.empty() || (campaign->decks && HasRules(*campaign->decks)));
}

void EventRules::ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event,
                                          std::optional<int> stage_index) const {
  if (!live_event) return;
  // The lambda copies the event pointer and the index, because card data may arrive after this
  // method has returned.
  const auto make = [=](const Shared<const CardData>& cards) {
    return std::make_shared<EventModifierScreenModel>(*live_event, stage_index, cards->traits);
  };
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::event_modifier_screen, repository_->CardData() | Map(make)));
}

void EventRules::ShowModifiersScreen(const std::optional<DecksConfig>& decks,
                                     const std::vector<std::string>& modifier_ids) const {
  const auto make = [=](const Shared<const CardData>& cards) {
    return std::make_shared<EventModifierScreenModel>(decks, modifier_ids, cards->traits);
  };
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::event_modifier_screen, repository_->CardData() | Map(make)));
}

std::optional<ClientScoring> EventRules::GetVictoryPointScores(const VictoryPoints& victory_points,
                                                               const LiveEvent& live_event) {
  const ClientScoring* const scoring =
      victory_points.client_scoring.Find(ScoringTemplateOf(live_event, victory_points.default_scoring_template));
  // A copy is returned, so the result does not depend on how long the victory points live.
  return scoring ? std::optional(*scoring) : std::nullopt;
}

void EventRules::ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) const {
  dialogs_->ShowDialog(MessageDialog("VICTORY_POINT_TITLE",
                                     scoring ? scoring->description : "VICTORY_POINT_DESCRIPTION",
                                     ContentSceneNames::victory_point_info_screen));
}

}  // namespace OrvikGames::Tamsic
