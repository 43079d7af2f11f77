/*
 * Shows the special rules of battles: levels that override those of cards, limits for decks,
 * lasting death and a list of modifiers. The screen hides each panel whose rule is absent. It
 * fills the list with pooled rows, and each row takes its words and banner from its own model.
 */
#include "event_modifier_view_models.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

// Hides the whole object of a label without text.
void ShowUnlessEmpty(const Ref<LocalisedText>& label, const std::string& text) {
  label->Object().SetActive(!text.empty());
  label->SetUnlocalisedText(text);
}

}  // namespace

void GameplayModifierViewModel::Pool::OnDespawned(GameplayModifierViewModel& row) {
  // Lets go of the banner when the row returns to the pool.
  row.background_->UnloadResources();
}

void GameplayModifierViewModel::Describe(Fields<GameplayModifierViewModel>& fields) {
  fields("title", &GameplayModifierViewModel::title_)("lore", &GameplayModifierViewModel::lore_);
  fields("description", &GameplayModifierViewModel::description_)("background",
                                                                  &GameplayModifierViewModel::background_);
}

void GameplayModifierViewModel::OnModelChanged() {
  // Bound by position, so these names must follow the order of the fields in
  // GameplayModifierModel. All are strings, and a different order would still compile.
  const auto& [title, lore, desc, asset_id] = *Model();
  // The words come ready from the card database, so they are set as they are and not looked up as
  // keys. Unlike the other two labels, the title stays active even when empty.
  title_->SetUnlocalisedText(title);
  ShowUnlessEmpty(lore_, lore);
  ShowUnlessEmpty(description_, desc);
  background_->SetAsset(asset_id, AssetType::GameplayModifierBanner, /*hide_if_empty_or_null=*/true);
}

void EventModifierScreenViewModel::Describe(Fields<EventModifierScreenViewModel>& fields) {
  using View = EventModifierScreenViewModel;
  fields("levelOverridePanel", &View::level_override_panel_)("levelOverrideCommon", &View::level_override_common_);
  fields("levelOverrideRare", &View::level_override_rare_)("levelOverrideEpic", &View::level_override_epic_);
  fields("levelOverrideLegendary", &View::level_override_legendary_)("deckLimitsPanel", &View::deck_limits_panel_);
  fields("deckLimitsLabel", &View::deck_limits_label_)("persistentDeath", &View::persistent_death_);
  fields("gameplayModifierContainer", &View::gameplay_modifier_container_);
}

void EventModifierScreenViewModel::OnModelChanged() {
  ShowLevels();
  ShowLimits();
  persistent_death_->SetActive(Model()->persistent_death);
  if (gameplay_modifier_container_) {
    gameplay_modifiers_.Show(*gameplay_modifier_pool_, *gameplay_modifier_container_, Model()->modifiers);
  }
}

void EventModifierScreenViewModel::ShowLevels() const {
  const std::optional<CardLevelOverrides>& levels = Model()->card_level_overrides;
  level_override_panel_->SetActive(levels.has_value());
  // The labels keep their old numbers, which nobody sees while the panel is hidden.
  if (!levels) return;
  const auto show = [](const Ref<LocalisedText>& label, int level) {
    // Levels count from 0 in the model and from 1 on the screen, so 8 is shown as 9. Only the
    // number is set, the wording is not chosen here.
    label->SetLocalisedParams({{"Level", level + 1}});
  };
  show(level_override_common_, levels->common);
  show(level_override_rare_, levels->rare);
  show(level_override_epic_, levels->epic);
  show(level_override_legendary_, levels->legendary);
}

// The slots of a deck include that of the warlord.
void EventModifierScreenViewModel::ShowLimits() const {
  const std::optional<int>&points = Model()->deck_points_override, &slots = Model()->deck_slots_override;
  deck_limits_panel_->SetActive(points || slots);
  // Matters only when a single limit is set. With both, the next statement takes the text for a
  // whole deck.
  const char* const either = slots ? "EVENT_RULES_SLOTS" : "EVENT_RULES_POINTS";
  // The warlord's slot is taken off: 30 points and 9 slots show as 30 and 8. A missing slot limit
  // counts as 1, which gives 0 and not -1. With neither limit a text is still set, but the panel
  // is hidden.
  deck_limits_label_->SetLocalisedText(points && slots ? "EVENT_RULES_DECK" : either,
                                       {{"Points", points.value_or(0)}, {"Slots", slots.value_or(1) - 1}});
}

}  // namespace OrvikGames::Tamsic
