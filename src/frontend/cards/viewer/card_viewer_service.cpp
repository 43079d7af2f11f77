/*
 * Builds the models of the card, battle, trait and upgrade dialogs and shows them through the
 * dialog service. Most models are streams that start from the card data, so a dialog is drawn
 * again when its sources change. The handlers for presses are put into the models here and lead
 * back into this service, mostly to ExplainTrait and ExplainStat. Work that outlasts a dialog,
 * such as marking a card as seen or finishing an upgrade, is held in subscriptions_.
 */
#include "card_viewer_service.h"

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/container/container.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/models/card_model.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "battle_card_viewer_model.h"
#include "card_3d_stand.h"
#include "card_viewer_model.h"
#include "trait_display_model.h"
#include "upgrade_screen_model.h"

namespace OrvikGames::Tamsic {
namespace {

// For the celebration to end.
constexpr Duration pause_before_popup = 3s;

// A dialog with a card that can be turned.
template <class Model>
ShowDialogParameters CardDialogOf(const char* content_scene_name, const Observable<Shared<Model>>& models) {
  // The two hooks belong together: the first borrows the card that the view draws on, the second
  // returns it to the pool.
  ShowDialogParameters parameters = DialogOf(content_scene_name, models);
  parameters.configure = Card3dStand::Configure;
  parameters.finished = Card3dStand::Finish;
  return parameters;
}

}  // namespace

// Both helpers are members and not made by the container, so their own needs have to be filled
// before a dialog uses them.
void CardViewerService::OnInitialise() {
  container_->Inject(upgrade_requests_);
  container_->Inject(upgrade_tutorial_);
}

// --- One card

void CardViewerService::ExplainStats(const Shared<Card3DModel>& card) {
  card->on_melee_tooltip = ExplainStat(card, &StatInfos::melee);
  card->on_ranged_tooltip = ExplainStat(card, &StatInfos::ranged);
  card->on_psychic_tooltip = ExplainStat(card, &StatInfos::psychic);
}

// Makes the handler for one value, chosen by a pointer to a member of StatInfos. The value is read
// at the press and not now.
TooltipClicked CardViewerService::ExplainStat(const Shared<Card3DModel>& card, StatInfo StatInfos::*stat) {
  // The handler is stored in the card itself, so a shared pointer would keep the card alive for
  // good.
  return [this, owner = std::weak_ptr(card), stat](SceneObject& target, const LocalisedValues& values) {
    const Shared<Card3DModel> shown = owner.lock();
    if (!shown) return TooltipHandle();
    // The first match wins. A value above 0 is explained as such; at 0 the text depends on what
    // readies the card. With ranged 0, a valid ready and ready_buff set, it is TOOLTIP_STAT_BUFF.
    const char* const text = (shown->stats.*stat).current > 0      ? "TOOLTIP_STAT"
                             : shown->ready == AttackType::Invalid ? "TOOLTIP_STAT_NONE"
                             : shown->ready_buff                   ? "TOOLTIP_STAT_BUFF"
                                                                   : "TOOLTIP_STAT_DEBUFF";
    return tooltip_service_->ShowTooltip({.text = text, .loc_params = values, .target = target});
  };
}

// The model is made once, so this dialog does not follow later changes of the profile, unlike the
// upgrade screen.
Shared<IDialog> CardViewerService::ShowCardViewer(const Shared<CharacterModel>& character) {
  return ShowAndMarkSeen(CardDialogOf(ContentSceneNames::card_viewer_content, Return(MakeCardViewerModel(*character))),
                         *character);
}

Shared<CardViewerModel> CardViewerService::MakeCardViewerModel(const CharacterModel& character) {
  const auto model = std::make_shared<CardViewerModel>(character);
  ExplainStats(model->card_model);
  return model;
}

// The backend calls a card new until the player has looked at it.
Shared<IDialog> CardViewerService::ShowAndMarkSeen(ShowDialogParameters parameters, const CharacterModel& character) {
  const Shared<IDialog> dialog = dialog_service_->ShowDialog(std::move(parameters));
  // No dialog means that nobody has looked at the card, so nothing is reported. An absent mark
  // counts as seen.
  if (!dialog || character.seen.value_or(true)) return dialog;
  // Runs once the dialog has its result. The id is copied, because the character is only a
  // reference and may be gone by then.
  const auto tell = [this, id = character.id](DialogResult) { return api_->CharactersSeen({id}); };
  // Fetches the profile again after the report. If either call fails, the error is dropped and the
  // player notices nothing.
  const auto refresh = [this](Unit) { return game_state_repository_->RefreshPlayerProfile(); };
  (dialog->Result() | FlatMap(tell) | FlatMap(refresh))
      .Subscribe([](Unit) {}, [](const std::exception_ptr&) {})
      .AddTo(subscriptions_);
  return dialog;
}

// --- A card in a battle

Shared<IDialog> CardViewerService::ShowBattleCardViewer(const Shared<CharacterModel>& character,
                                                        const Shared<const CardModel>& card_state) {
  // Shown directly and not through ShowAndMarkSeen: a look during a battle does not count as
  // having seen the card.
  return dialog_service_->ShowDialog(
      CardDialogOf(ContentSceneNames::battle_card_viewer_content, GetBattleCardViewerModel(character, card_state)));
}

Observable<Shared<BattleCardViewerModel>> CardViewerService::GetBattleCardViewerModel(
    const Shared<CharacterModel>& character, const Shared<const CardModel>& card_state) {
  const auto show = [=, this](const Shared<const CardData>& cards) {
    const auto model = std::make_shared<BattleCardViewerModel>(*character, *card_state, cards->traits);
    ExplainStats(model->card_model);
    model->status_effect_summaries = SummariseStatusEffects(*card_state, *cards);
    // The handlers hold the character and the card data, but not the model they are stored in,
    // which would then never be freed. The traits are looked up at the press.
    model->on_special_rule_clicked = [=, this] { ExplainTrait(character->warlord_trait); };
    model->on_primary_trait_clicked = [=, this] { ExplainTrait(character->PrimaryAchievedTrait(cards->traits)); };
    model->on_secondary_trait_clicked = [=, this] { ExplainTrait(character->SecondaryAchievedTrait(cards->traits)); };
    return model;
  };
  return game_state_repository_->CardData() | Map(show);
}

// Those of which the card database knows nothing are left out.
std::vector<Shared<StatusEffectSummaryModel>> CardViewerService::SummariseStatusEffects(const CardModel& card_state,
                                                                                        const CardData& cards) {
  std::vector<Shared<StatusEffectSummaryModel>> summaries;
  for (const auto& [id, values] : card_state.status_effects) {
    const StatusEffectData* const data = cards.status_effects.Find(id);
    // Of three effects with one unknown, two summaries remain, in the order of the card's state.
    if (!data) continue;
    // The screen's model is built now and the press only shows it, so the closure holds no
    // references to the arguments of this method.
    const auto explain = [this, explained = std::make_shared<StatusEffectScreenModel>(*data, values, *texts_)] {
      dialog_service_->ShowDialog(DialogOf(ContentSceneNames::status_effect_screen, Return(explained)));
    };
    summaries.push_back(
        std::make_shared<StatusEffectSummaryModel>(StatusEffectSummaryModel{data->asset_id, values.counter, explain}));
  }
  return summaries;
}

// --- Traits

Shared<IDialog> CardViewerService::ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) {
  // The traits are copied, since the card data may arrive after the caller's list is gone.
  const auto explain = [traits, battle, texts = &*texts_](const Shared<const CardData>& cards) {
    return std::make_shared<TraitDisplayModel>(traits, cards->traits, battle, *texts);
  };
  return dialog_service_->ShowDialog(
      DialogOf(ContentSceneNames::trait_details, game_state_repository_->CardData() | Map(explain)));
}

// Shows the trait the card has, or else the next one with the level that unlocks it. With "a"
// achieved and "b" next only "a" is shown; with none achieved, "b" and its level; with neither,
// nothing opens.
void CardViewerService::ExplainTrait(const std::string& achieved, const std::string& next, int next_level) {
  if (!achieved.empty()) ShowTraitDisplayScreen({{.id = achieved}}, /*battle=*/false);
  if (achieved.empty() && !next.empty()) ShowTraitDisplayScreen({{.id = next, .unlock = next_level}}, /*battle=*/false);
}

// --- Upgrades

Shared<IDialog> CardViewerService::ShowUpgradeScreen(const Shared<CharacterModel>& character, bool preview) {
  return ShowAndMarkSeen(CardDialogOf(ContentSceneNames::upgrade_screen, GetUpgradeScreenModel(character, preview)),
                         *character);
}

// One screen object serves the whole stream: each change updates it and yields the same pointer
// again. The view therefore cannot tell changes apart by comparing pointers.
Observable<Shared<UpgradeScreenModel>> CardViewerService::GetUpgradeScreenModel(const Shared<CharacterModel>& character,
                                                                                bool preview) {
  const auto screen = std::make_shared<UpgradeScreenModel>();
  const auto upgraded = std::make_shared<UpgradeScreens>();
  screen->preview_mode = preview;
  // Weak, as the screen owns this handler. The subject is shared with the stream below, which
  // yields what Upgrade sends into it.
  screen->on_upgrade_clicked = [this, shown = std::weak_ptr(screen), upgraded] { Upgrade(shown.lock(), upgraded); };
  if (!preview) screen->on_dismiss_clicked = [this] { upgrade_tutorial_.ExplainGoals(); };

  const auto coins = [](const Shared<const PlayerProfile>& profile) {
    return profile->GetCurrency(CurrencyIds::coins);
  };
  // Called once all four sources have yielded, then at each change of one of them. Distinct keeps
  // a new profile with the same coins from causing a redraw by itself.
  const auto show = [this, screen](const auto& card, const auto& cards, int held, const auto& wildcards) {
    screen->player_coins = held;
    screen->profile_wildcards = wildcards;
    ShowCard(*screen, card, cards);
    return screen;
  };
  return Merge(CombineLatest(CardOnScreen(character), game_state_repository_->CardData(),
                             game_state_repository_->LatestPlayerProfile() | Map(coins) | Distinct(),
                             wildcard_service_->CurrentWildcardData(), show),
               *upgraded);
}

// One that fights at a level of its own is shown as it fights, and not as the player has it.
Observable<Shared<CharacterModel>> CardViewerService::CardOnScreen(const Shared<CharacterModel>& character) const {
  if (character->hide_upgrade_progress) return Return(character);
  const auto own = collection_service_->GetCharacterModelObservable(character->id);
  // If the collection has the card at hand, that one comes first. Otherwise the given card fills
  // in, so that the screen need not wait for the collection.
  return PresentValue(own) ? own : own | StartWith(character);
}

void CardViewerService::ShowCard(UpgradeScreenModel& screen, const Shared<CharacterModel>& card,
                                 const Shared<const CardData>& cards) {
  // Must go first: the loop below needs the upgrades, and ExplainTraits reads the character from
  // the screen.
  screen.SetCharacterValues(card, *cards);
  // A new card model at each change, so its tooltips have to be attached again.
  screen.card_model = std::make_shared<Card3DModel>(*card, /*tint_wounds=*/true);
  ExplainStats(screen.card_model);
  for (const Shared<UpgradeItemModel>& item : screen.upgrades) {
    // Copies the id and not the item, which would otherwise own itself through its handler.
    item->on_clicked = [this, id = item->trait_id] { ExplainTrait(id); };
    item->on_tooltip_clicked = [this](SceneObject& target, const LocalisedValues& values) {
      return tooltip_service_->ShowTooltip({.text = "TOOLTIP_STAT_UPGRADE", .loc_params = values, .target = target});
    };
  }
  ExplainTraits(screen, cards);
}

void CardViewerService::ExplainTraits(UpgradeScreenModel& screen, const Shared<const CardData>& cards) {
  // Taken out of the screen, so that the handlers hold the card and not the screen that stores
  // them. ShowCard calls this again for each new card, which replaces the old handlers.
  const Shared<CharacterModel> card = screen.character_model;
  screen.on_special_rule_clicked = [this, card] { ExplainTrait(card->warlord_trait); };
  screen.on_trait_clicked = [this, card, cards] {
    ExplainTrait(card->PrimaryAchievedTrait(cards->traits), card->PrimaryNextTrait(cards->traits),
                 card->PrimaryNextTraitLevel(cards->traits));
  };
  screen.on_secondary_trait_clicked = [this, card, cards] {
    ExplainTrait(card->SecondaryAchievedTrait(cards->traits), card->SecondaryNextTrait(cards->traits),
                 card->SecondaryNextTraitLevel(cards->traits));
  };
}

// It goes on when the screen is left.
void CardViewerService::Upgrade(const Shared<UpgradeScreenModel>& screen, const Shared<UpgradeScreens>& screens) {
  // Holds the screen and the subject by shared pointers, so both live until the request is
  // through, even if the dialog is closed. The celebration comes before the delay: the screen
  // changes at once, and the tutorial follows three seconds later.
  const auto celebrate = [screen, screens](Unit) {
    screen->upgraded = true;
    screens->OnNext(screen);
  };
  (upgrade_requests_.Upgrade(screen->character_model->id) | Do(celebrate) | Delay(pause_before_popup))
      .Subscribe([this] { upgrade_tutorial_.ExplainTraits(); })
      .AddTo(subscriptions_);
}

// --- Previews

Observable<Shared<CharacterModel>> CardViewerService::FirstCard() const {
  // Waits for a collection with cards, as front needs at least one. First ends the stream there,
  // so later changes of the profile do not start a preview again.
  return collection_service_->Items() | Filter([](const CharacterModels& cards) { return !cards.empty(); }) | First() |
         Map([](const CharacterModels& cards) { return cards.front(); });
}

Observable<Shared<CardViewerModel>> CardViewerService::PreviewCardViewer() {
  return FirstCard() | Map([this](const Shared<CharacterModel>& card) { return MakeCardViewerModel(*card); });
}

// Makes up a battle state in which nothing has happened yet: each present value equals its base,
// so a card with 3 wounds shows 3 of 3.
Observable<Shared<BattleCardViewerModel>> CardViewerService::PreviewBattleCardViewer() {
  const auto show = [this](const Shared<CharacterModel>& card) {
    const auto state = std::make_shared<CardModel>();
    state->upgrade_level = card->num_upgrades;
    state->wounds = state->base_wounds = card->Wounds();
    state->melee = state->base_melee = card->MeleeAttackPoints();
    state->ranged = state->base_ranged = card->RangedAttackPoints();
    state->psychic = state->base_psychic = card->PsychicAttackPoints();
    return GetBattleCardViewerModel(card, state);
  };
  return FirstCard() | FlatMap(show);
}

// Previews the dialog itself, so the screen's own preview mode stays off and the dismiss handler
// is set.
Observable<Shared<UpgradeScreenModel>> CardViewerService::PreviewUpgradeScreen() {
  return FirstCard() |
         FlatMap([this](const Shared<CharacterModel>& card) { return GetUpgradeScreenModel(card, /*preview=*/false); });
}

}  // namespace OrvikGames::Tamsic
