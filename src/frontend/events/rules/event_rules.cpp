#include "frontend/events/rules/event_rules.h"

#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/message_popup_view_model.h"

#include "event_modifier_models.h"

namespace OrvikGames::Tamsic {
namespace {

// Null if there is none.
const Campaign* CampaignOf(const LiveEvent& event, std::optional<int> stage_index) {
  if (!stage_index || !event.exploration) return event.campaign.get();
  const ExplorationStage* const stage = At(event.exploration->stages, *stage_index);
  return stage ? stage->campaign.get() : nullptr;
}

const SeasonArena* ArenaOf(const LiveEvent& event, std::optional<int> arena_index) {
  return event.season && arena_index ? At(event.season->arenas, *arena_index) : nullptr;
}

bool HasRules(const DecksConfig& decks) {
  const std::optional<DeckConfig>& player = decks.player;
  return decks.card_level_overrides || (player && (player->points_limit || player->slots_limit || player->card_death));
}

void AddModifiers(const std::vector<std::string>& ids, const TraitTable& traits, EventModifierScreenModel& model) {
  for (const std::string& id : ids) {
    const TraitData* const trait = traits.Find(id);
    model.modifiers.push_back(std::make_shared<GameplayModifierModel>(
        trait ? GameplayModifierModel{trait->title, trait->description, trait->battle_description, trait->asset_id}
              : GameplayModifierModel()));
  }
}

Shared<EventModifierScreenModel> MakeModel(const LiveEvent& event, std::optional<int> stage_index,
                                           const TraitTable& traits) {
  const auto model = std::make_shared<EventModifierScreenModel>();
  const Campaign* const campaign = CampaignOf(event, stage_index);
  if (campaign && campaign->decks) {
    model->card_level_overrides = campaign->decks->card_level_overrides;
    if (const std::optional<DeckConfig>& player = campaign->decks->player) {
      model->deck_points_override = player->points_limit;
      model->deck_slots_override = player->slots_limit;
      model->persistent_death = player->card_death;
    }
  }
  if (campaign) AddModifiers(campaign->gameplay_modifiers, traits, *model);
  if (const SeasonArena* const arena = ArenaOf(event, stage_index)) {
    AddModifiers(arena->gameplay_modifiers, traits, *model);
  }
  return model;
}

std::string ScoringTemplateOf(const LiveEvent& event, const std::string& default_template) {
  if (event.campaign) {
    return event.campaign->scoring_template.empty() ? default_template : event.campaign->scoring_template;
  }
  const Campaign* const first_stage = event.exploration ? CampaignOf(event, 0) : nullptr;
  return first_stage ? first_stage->scoring_template : "";
}

}  // namespace

bool EventRules::HasEventModifiers(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const {
  if (!live_event || (stage_index && !live_event->exploration)) return false;
  const Campaign* const campaign = CampaignOf(*live_event, stage_index);
  return campaign && (!campaign->gameplay_modifiers.empty() || (campaign->decks && HasRules(*campaign->decks)));
}

void EventRules::ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event,
                                          std::optional<int> stage_index) const {
  if (!live_event) return;
  const auto make = [=](const Shared<const CardData>& cards) {
    return MakeModel(*live_event, stage_index, cards->traits);
  };
  dialogs_->ShowDialog(DialogOf<EventModifierScreenModel>(ContentSceneNames::event_modifier_screen,
                                                          repository_->CardData() | Map(make)));
}

std::optional<ClientScoring> EventRules::GetVictoryPointScores(const VictoryPoints& victory_points,
                                                               const LiveEvent& live_event) {
  const ClientScoring* const scoring =
      victory_points.client_scoring.Find(ScoringTemplateOf(live_event, victory_points.default_scoring_template));
  return scoring ? std::optional(*scoring) : std::nullopt;
}

void EventRules::ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) const {
  const auto explain = [text = scoring ? scoring->description : "VICTORY_POINT_DESCRIPTION"](SceneObject& content) {
    auto* const view = content.FindBelow<MessagePopupViewModel>(Hidden::Include);
    if (view) view->SetMessage("VICTORY_POINT_TITLE", text);
  };
  dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::victory_point_info_screen,
                        .focus = explain,
                        .blur_background = true,
                        .fade_background = true});
}

}  // namespace OrvikGames::Tamsic
