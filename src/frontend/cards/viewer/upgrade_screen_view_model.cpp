/*
 * Draws the upgrade screen from its model: the card, its costs, its wildcards and the path of its
 * levels. News of the model come in through OnModelChanged, which redraws the screen, while a page
 * that the scroller brings to the middle comes in through Focus and changes only what depends on
 * the level. Both lead to FocusLevel, which writes the values of that level into the shared card
 * model. The focused and the current level outlast a redraw, so that it does not pull the player
 * away; Reopen empties them for another model.
 */
#include "upgrade_screen_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/config/i_config_service.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/init_flags.h"
#include "game/state/init_operators.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/progress_bar.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/lists/paginated_scroller.h"
#include "ui/mappings/id_mappings.h"

#include "card_3d_stand.h"
#include "upgrade_gains.h"

namespace OrvikGames::Tamsic {

void UpgradeScreenViewModel::Describe(Fields<UpgradeScreenViewModel>& fields) {
  using View = UpgradeScreenViewModel;
  fields.Inherit<CardNotes>()("card3dParent", &View::card_3d_parent_);
  fields("stateColourMapping", &View::state_colour_mapping_)("upgradesPanel", &View::upgrades_panel_);
  fields("upgradePathContainer", &View::upgrade_path_container_)("paginatedScroller", &View::paginated_scroller_);
  fields("upgradeText", &View::upgrade_text_)("previewLevelText", &View::preview_level_text_);
  fields("upgradeHighlight", &View::upgrade_highlight_)("costObjects", &View::cost_objects_);
  fields("cardAmountText", &View::card_amount_text_)("cardAmountProgress", &View::card_amount_progress_);
  fields("priceText", &View::price_text_)("priceProgress", &View::price_progress_)("xpText", &View::xp_text_);
  fields("upgradeButton", &View::upgrade_button_)("dismissButton", &View::dismiss_button_);
  fields("wildcardButton", &View::wildcard_button_)("wildcardPanel", &View::wildcard_panel_);
  fields("dismissUseWildcardPanel", &View::dismiss_use_wildcard_panel_);
  fields("useWildcardPanel", &View::use_wildcard_panel_)("celebration", &View::celebration_);
  fields("levelGains", &View::level_gains_)("gains", &View::gains_)("notOwnedText", &View::not_owned_text_);
}

void UpgradeScreenViewModel::Declare(ComponentRules& rules) {
  // The clip finds the method by this string, so the name here and the one in the clip have to
  // agree.
  rules.Operation("ShowUpgradedCard", &UpgradeScreenViewModel::ShowUpgradedCard);
}

// --- Its life

void UpgradeScreenViewModel::Configure() {
  Card3dStand::Configure(Object());
  BindTo(Object().GetContainer(), "UpgradeScreenPreview", Lifetime());
}

void UpgradeScreenViewModel::OnEnable() {
  wildcard_panel_->SetActive(false);
}

void UpgradeScreenViewModel::OnStart() {
  Forward(special_rule_button->Clicked(), &UpgradeScreenModel::on_special_rule_clicked);
  Forward(trait_button->Clicked(), &UpgradeScreenModel::on_trait_clicked);
  Forward(secondary_trait_button->Clicked(), &UpgradeScreenModel::on_secondary_trait_clicked);
  // Until both the card database and the store are initialised, a click does not reach the model.
  Forward(upgrade_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store),
          &UpgradeScreenModel::on_upgrade_clicked);
  dismiss_button_->Clicked().Subscribe([this] { Dismiss(); }).AddTo(Lifetime());

  const auto show_wildcards = [this](bool shown) { wildcard_panel_->SetActive(shown); };
  wildcard_button_->Clicked().Subscribe([=] { show_wildcards(true); }).AddTo(Lifetime());
  dismiss_use_wildcard_panel_->Clicked().Subscribe([=] { show_wildcards(false); }).AddTo(Lifetime());
  // ShowPanel reads wildcards_ to decide whether the wildcard button may appear at all.
  config_service_->Keep("/wildcards", wildcards_).AddTo(Lifetime());
  paginated_scroller_->FocusedChild()
      .Subscribe([this](const Ref<SceneObject>& page) { Focus(page); })
      .AddTo(Lifetime());
}

void UpgradeScreenViewModel::OnDestroy() {
  // The rows come from the pool and go back to it, rather than ending with the screen.
  for (const auto& item : items_.All()) item_pool_->QueueDespawn(item, /*immediate=*/true);
}

void UpgradeScreenViewModel::Dismiss() const {
  // Closing needs no model, so it comes before the check; the model hears of it afterwards.
  DialogContentRoot::Close(Object(), DialogResult::Abort);
  if (Model()) Model()->on_dismiss_clicked();
}

// --- Drawing

void UpgradeScreenViewModel::OnModelChanged() {
  // Compares the models by identity, not by content: the same model with new values keeps the
  // player's place on the path, a different one starts afresh.
  if (std::exchange(opened_, Model()) != Model()) Reopen();
  ShowLevel(Model()->character_model->num_upgrades, Model()->character_model->rarity);
  ShowTraits(Model()->warlord_trait_asset_id, Model()->primary_trait_asset_id, Model()->secondary_trait_asset_id);
  ShowCosts();
  ShowWildcards();
  upgrades_panel_->SetActive(Model()->ShowsPath());
  if (Model()->ShowsPath()) ShowUpgradePath();
  // Comes after the path, because FocusLevel has by then put the values of the focused level into
  // card_model.
  card_3d_parent_->Show(Model()->card_model);
  // The flag is cleared as it is read, so the next redraw does not celebrate again. This stays
  // last, since Celebrate replaces the card that was just shown with the old one.
  if (std::exchange(Model()->upgraded, false)) Celebrate();
}

// Another card, or the same once more. The last one may have been put away in the middle of its feast.
void UpgradeScreenViewModel::Reopen() {
  // Empty levels make ShowUpgradePath take the next level as new and jump to it without scrolling.
  focused_level_ = current_level_ = {};
  wildcard_panel_->SetActive(false);
  if (!celebration_ || !celebration_->DefaultClip()) return;
  celebration_->Stop();
  // Puts what the clip moves back to its first frame, so that the next card does not appear in a
  // half-played pose.
  celebration_->Sample(*celebration_->DefaultClip(), 0);
}

void UpgradeScreenViewModel::ShowCosts() const {
  const auto show = [this](const Ref<LocalisedText>& text, const Ref<ProgressBar>& bar, int held, int needed) {
    held = std::max(held, 0);
    text->SetUnlocalisedText(Format("{0} / {1}", texts_->Amount(held), texts_->Amount(needed)));
    // With 5 held of 20 the bar stands at 0.25; with 30 of 20 the ratio 1.5 is cut to 1. The
    // divisor is at least 1, so a need of 0 does not divide by zero, and the bar is then hidden
    // below.
    bar->SetProgress(std::min(static_cast<float>(held) / static_cast<float>(std::max(needed, 1)), 1.f));
    bar->Object().SetActive(needed > 0);
  };
  const CharacterModel& card = *Model()->character_model;
  show(card_amount_text_, card_amount_progress_, card.Owned(), card.CardsNeededToUpgrade());
  show(price_text_, price_progress_, Model()->player_coins, card.CoinsNeededToUpgrade());
  xp_text_->SetLocalisedText("OBJECTIVES_REWARD_XP", {{"Number", Model()->xp_reward}});
}

void UpgradeScreenViewModel::ShowWildcards() const {
  if (!use_wildcard_panel_) return;
  use_wildcard_panel_->SetModel(std::make_shared<UseWildcardPanelModel>(
      UseWildcardPanelModel{Model()->character_model, Model()->profile_wildcards}));
}

// --- The path

// The player may be looking at another level, and stays there until the card itself has come further.
void UpgradeScreenViewModel::ShowUpgradePath() {
  if (!upgrade_path_container_) return;
  items_.Show(*item_pool_, *upgrade_path_container_, Model()->upgrades);
  const int level = Model()->CurrentLevel();
  // If the card stays at level 2 while the player looks at 4, before equals level and the focus
  // remains at 4. Once the card comes to 3, the two differ and the focus moves to 3.
  const std::optional<int> before = std::exchange(current_level_, level);
  if (before != level) {
    // Set before scrolling, so that Focus ignores the scroller's report of this same page.
    focused_level_ = level;
    // The level is used as an index, so the path must have a row for it. With no level before, the
    // screen has just opened and jumps there at once.
    paginated_scroller_->ScrollTo(items_.All()[static_cast<std::size_t>(level)]->Object(), /*instant=*/!before);
  }
  FocusLevel(*focused_level_);
}

// Turns the page into a level by its position among the rows. A page that is none of them gives
// the end of the list and is ignored, as is the level already in focus.
void UpgradeScreenViewModel::Focus(const Ref<SceneObject>& page) {
  const auto& items = items_.All();
  const auto item = std::ranges::find(items, page, [](const auto& each) { return Ref(each->Object()); });
  const auto level = static_cast<int>(item - items.begin());
  if (item != items.end() && level != focused_level_ && Model()) FocusLevel(level);
}

void UpgradeScreenViewModel::FocusLevel(int level) {
  focused_level_ = level;
  const UpgradeStateType state = Model()->PanelFor(level).state_type;
  for (std::size_t index = 0; index < items_.All().size(); ++index) {
    const Ref<UpgradeItemViewModel>& item = items_.All()[index];
    const UpgradeStateType shown = static_cast<int>(index) == level ? state : UpgradeStateType::None;
    // Only the focused row carries a state. A row is given its model again only if its state has
    // changed, which on a move from one level to another spares the rows that are neither.
    if (std::exchange(item->Model()->state_type, shown) != shown) item->SetModel(item->Model());
  }
  ShowPanel(level);
  Card3DModel& card = *Model()->card_model;
  // Changes the shared card model in place, so a later Show of it has the values of this level.
  // Both lists need an entry for the level.
  card.stats = card.upgrade_stats[static_cast<std::size_t>(level)];
  card.cosmetic = card.upgrade_cosmetic[static_cast<std::size_t>(level)];
  card_3d_parent_->Card()->OverrideUpgradedPoints(level);
}

void UpgradeScreenViewModel::ShowPanel(int level) const {
  const UpgradePanelModel panel = Model()->PanelFor(level);
  upgrade_text_->SetLocalisedText(panel.text);
  // Levels count from 0 in the code and from 1 for the player: level 0 reads as 1.
  preview_level_text_->SetLocalisedText("LEVEL_NUMBER", {{"Level", level + 1}});
  if (state_colour_mapping_) {
    upgrade_highlight_->SetColour(state_colour_mapping_->GetColourForId(NameOf(panel.state_type)));
  }
  cost_objects_->SetActive(panel.shows_costs);
  // The gains take turns with the costs: exactly one of the two is visible.
  level_gains_->Object().SetActive(!panel.shows_costs);
  ShowGains(level_gains_, level);
  not_owned_text_->SetActive(level == 0 && Model()->character_model->quantity <= 0);
  upgrade_button_->SetInteractable(panel.can_upgrade);
  wildcard_button_->Object().SetActive(wildcards_.is_enabled && panel.shows_wildcards);
}

// --- The feast

// The card turns as it was, and comes back as it has become.
void UpgradeScreenViewModel::Celebrate() {
  // A copy, because card_model has to keep its present values for ShowUpgradedCard to bring back.
  const auto before = std::make_shared<Card3DModel>(*Model()->card_model);
  // The level just left: a card that is now at 3 turns as it was at 2. It does not go below 0.
  const auto level = static_cast<std::size_t>(std::max(Model()->UpgradeLevel() - 1, 0));
  before->stats = before->upgrade_stats[level];
  before->cosmetic = before->upgrade_cosmetic[level];
  // Makes the base equal to the current value, so that the old card has no difference between the
  // two in these four stats.
  for (StatInfo StatInfos::*const stat :
       {&StatInfos::wounds, &StatInfos::melee, &StatInfos::ranged, &StatInfos::psychic}) {
    (before->stats.*stat).base_value = (before->stats.*stat).current;
  }
  before->play_upgrade_anim = true;
  card_3d_parent_->Show(before);
  wildcard_panel_->SetActive(false);
  ShowGains(gains_, Model()->UpgradeLevel());
  celebration_->Play();
}

// Ends the show of the old copy that Celebrate put up. The clip may call this when there is no
// model.
void UpgradeScreenViewModel::ShowUpgradedCard() {
  if (Model()) card_3d_parent_->Show(Model()->card_model);
}

// Compares a level with the one before it: for 3, entries 2 and 3. Level 0 has none before it and
// is compared with itself, so nothing differs.
void UpgradeScreenViewModel::ShowGains(const Ref<UpgradeGains>& gains, int level) const {
  const std::vector<StatInfos>& stats = Model()->card_model->upgrade_stats;
  const auto after = static_cast<std::size_t>(level);
  gains->Show(stats[after > 0 ? after - 1 : 0], stats[after]);
}

}  // namespace OrvikGames::Tamsic
