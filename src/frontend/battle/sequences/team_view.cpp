/*
 * Fills one team's side of the versus screen, then steps it card by card. LayoutTeamView comes
 * first and hides all the cards; PlayNextTeamCardAnim and UpdateAnimTotal then follow for each
 * stage. The stage is kept by the caller, which has to pass the same deck throughout.
 */
#include "team_view.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/battle/visuals/versus_sequence_card.h"
#include "frontend/plates/name_plate_view_model.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void TeamView::Describe(Fields<TeamView>& fields) {
  fields("namePlate", &TeamView::name_plate_)("warlordImage", &TeamView::warlord_image_);
  fields("trophyLayout", &TeamView::trophy_layout_)("trophyCount", &TeamView::trophy_count_);
  fields("trophyFactionIcon", &TeamView::trophy_faction_icon_);
  fields("factionIconMapping", &TeamView::faction_icon_mapping_);
  fields("initiativeText", &TeamView::initiative_text_)("initiativeAnimation", &TeamView::initiative_animation_);
  fields("initiativeCards", &TeamView::initiative_cards_);
}

void TeamView::LayoutTeamView(const Shared<NamePlateModel>& name_plate, const DeckInfo& deck, bool hide_trophies) {
  name_plate_->SetModel(name_plate);
  // Tests whether there is a count, not its value, so a count of 0 is still shown.
  trophy_layout_->SetActive(deck.trophy_count && !hide_trophies);
  if (deck.trophy_count) trophy_count_->SetAmount(*deck.trophy_count);
  trophy_faction_icon_->Object().SetActive(deck.faction != Faction::Invalid);
  if (faction_icon_mapping_) {
    trophy_faction_icon_->SetSprite(faction_icon_mapping_->GetIconForObjectiveId(NameOf(deck.faction)));
  }
  warlord_image_->SetAsset(deck.warlord.id, AssetType::CharacterImage);
  initiative_text_->SetUnlocalisedText(ToText(deck.warlord.initiative));
  for (const Ref<VersusSequenceCard>& card : initiative_cards_) {
    card->SetCardBackAsset(deck.card_back_asset_id);
    card->Object().SetActive(false);
  }
}

bool TeamView::PlayNextTeamCardAnim(const DeckInfo& deck, int stage) {
  // Stage 1 uses index 0, so a stage must be at least 1. With 5 bodyguards and 4 card objects,
  // stage 4 shows the last card and stage 5 returns false.
  if (stage > std::min(std::ssize(deck.bodyguards), std::ssize(initiative_cards_))) return false;
  const Ref<VersusSequenceCard>& card = initiative_cards_[stage - 1];
  card->Object().SetActive(true);
  card->PlayIntroAnimation();
  return true;
}

// Shows the average, not the sum, rounded down. A warlord with 10 and bodyguards with 7 and 6 give
// 23 / 3 = 7 at stage 2. The warlord is counted at each stage, so the divisor is at least 1.
void TeamView::UpdateAnimTotal(const DeckInfo& deck, int stage) {
  const auto counted = std::min<std::ptrdiff_t>(stage, std::ssize(deck.bodyguards));
  std::int64_t total = deck.warlord.initiative;
  for (std::ptrdiff_t index = 0; index < counted; ++index) total += deck.bodyguards[index].initiative;
  initiative_text_->SetUnlocalisedText(ToText(total / (counted + 1)));
  // A stage past the last bodyguard leaves the number as it was, so nothing is played for it.
  if (stage <= std::ssize(deck.bodyguards)) initiative_animation_->Play();
}

}  // namespace OrvikGames::Tamsic
