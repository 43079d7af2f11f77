/*
 * Shows the card collection as two lists, warlords and bodyguards, with search, sorting, faction
 * buttons and a way to the wildcards. Input goes out through the delegates of the model, and a new
 * model comes back through OnModelChanged, which refreshes everything. Once both lists are laid
 * out, the screen stops holding up those who wait for it and places a scroll target on the first
 * card that can be upgraded. A request for that target which comes too early is remembered and met
 * then.
 */
#include "card_collection_screen_view_model.h"

#include <utility>

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "frontend/contracts/i_wildcard_service.h"

#include "collection_filter_button.h"

namespace OrvikGames::Tamsic {
namespace {

struct Configuration {
  // Stays false unless the configuration sets it.
  bool wildcard_ftue_cta = false;

  static void Describe(Fields<Configuration>& fields) {
    fields("showWildcardFTUECTA", &Configuration::wildcard_ftue_cta);
  }
};

}  // namespace

void CardCollectionScreenViewModel::Describe(Fields<CardCollectionScreenViewModel>& fields) {
  using Self = CardCollectionScreenViewModel;
  fields("warlordsHeader", &Self::warlords_header_)("bodyguardsHeader", &Self::bodyguards_header_);
  fields("warlordsList", &Self::warlords_list_)("bodyguardsList", &Self::bodyguards_list_);
  fields("lists", &Self::lists_)("noResults", &Self::no_results_);
  fields("warlordNoResults", &Self::warlord_no_results_)("bodyguardNoResults", &Self::bodyguard_no_results_);
  fields("searchInput", &Self::search_input_);
  fields("sortButton", &Self::sort_button_)("filterOnMark", &Self::filter_on_mark_);
  fields("factionMapping", &Self::faction_mapping_);
  fields("scroller", &Self::scroller_)("scrollToTopButton", &Self::scroll_to_top_button_);
  fields("buttonVisibilityHeight", &Self::button_visibility_height_);
  fields("waitableScreen", &Self::waitable_screen_)("scrollTarget", &Self::scroll_target_);
  fields("upgradeScrollTargetDefinition", &Self::upgrade_scroll_target_definition_);
  fields("wildcardCollectionButton", &Self::wildcard_collection_button_);
  fields("wildcardCollectionButtonCta", &Self::wildcard_collection_button_cta_);
}

void CardCollectionScreenViewModel::OnInitialise() {
  // Hidden buttons are included because ShowFactions may show them later. The button for
  // Faction::Invalid is left out, so ShowFactions never hides it.
  for (CollectionFilterButton* const button : Object().FindAllBelow<CollectionFilterButton>(Hidden::Include)) {
    if (button->Faction() != Faction::Invalid) faction_buttons_.emplace_back(*button);
  }
  // Whoever is led to a card when the menu opens would not find it before the first cards are there.
  waitable_screen_->AddWaitBehaviour(*this);
}

void CardCollectionScreenViewModel::OnStart() {
  Forward(sort_button_->Clicked(), &CardCollectionScreenModel::on_sort_clicked);
  FollowSearch();
  FollowScrolling();
  FollowWildcards();
}

void CardCollectionScreenViewModel::FollowSearch() {
  const auto search = [this](const std::string& text) {
    // Text that the model already has is not sent, so the SetText in OnModelChanged cannot come
    // back as a new search. Before the first model there is nobody to tell.
    if (Model() && text != Model()->search_text) Model()->on_search_updated(text);
  };
  search_input_->Changed().Subscribe(search).AddTo(Lifetime());
}

void CardCollectionScreenViewModel::FollowScrolling() {
  const auto offer = [this] {
    const float depth = scroller_->ContentPosition().y;
    // The button needs a depth beyond the limit: with a limit of 500 it is hidden at 500 and shown
    // at 501.
    scroll_to_top_button_->Object().SetActive(depth > button_visibility_height_);
    if (depth > 0) is_upgrade_awaited_ = false;  // the player looks for something else
  };
  scroller_->Changed().Subscribe(offer).AddTo(Lifetime());
  scroll_to_top_button_->Clicked().Subscribe([this] { ScrollToTop(); }).AddTo(Lifetime());
}

void CardCollectionScreenViewModel::FollowWildcards() {
  const auto open = [this] { wildcards_->ShowWildcardCollectionScreen(); };
  wildcard_collection_button_->Clicked().Subscribe(open).AddTo(Lifetime());
  const auto show = [this](const FeatureConfiguration& configuration) {
    wildcard_collection_button_->Object().SetActive(configuration.is_enabled);
  };
  config_->GetConfig<FeatureConfiguration>("/wildcards").Subscribe(show).AddTo(Lifetime());
  const auto asks = [](bool is_full, const Configuration& configuration) {
    // Either reason is enough. CombineLatest first calls this when both sources have given a
    // value, and again whenever one of them changes.
    return is_full || configuration.wildcard_ftue_cta;
  };
  CombineLatest(wildcards_->GetWildcardCollectionCTAObservable(), config_->GetConfig<Configuration>("/frontend"), asks)
      .Subscribe([this](bool asks) { wildcard_collection_button_cta_->SetActive(asks); })
      .AddTo(Lifetime());
}

void CardCollectionScreenViewModel::OnModelChanged() {
  ShowHeaders();
  ShowFactions();
  filter_on_mark_->SetActive(Model()->filter_active);
  // Writing only a different text leaves the field alone while the player types what the model
  // already holds.
  if (search_input_->GetText() != Model()->search_text) search_input_->SetText(Model()->search_text);
  // What the player has asked for begins at its top. What a profile has changed leaves him where he is.
  if (shown_filter_ && shown_filter_ != Model()->filter) ScrollToTop();
  // Must follow the comparison above. That compares pointers, so a new filter object counts as
  // another filter even with equal content, while the first model never scrolls.
  shown_filter_ = Model()->filter;
  ShowCards();
}

void CardCollectionScreenViewModel::ShowCards() {
  const bool has_warlords = !Model()->warlords.empty(), has_bodyguards = !Model()->bodyguards.empty();
  lists_->SetActive(has_warlords || has_bodyguards);
  // Shown only if both lists are empty; each list also has a mark of its own for when it alone has
  // nothing.
  no_results_->SetActive(!has_warlords && !has_bodyguards);
  warlord_no_results_->SetActive(!has_warlords);
  bodyguard_no_results_->SetActive(!has_bodyguards);
  warlords_list_->SetModels({.models = Model()->warlords});
  bodyguards_list_->SetModels({.models = Model()->bodyguards});

  // Each new model makes the screen wait again, until finish is called.
  waitable_screen_->AddWaitBehaviour(*this);
  const auto finish = [this] {
    waitable_screen_->FinishBehaviour(*this);
    UpdateScrollTarget();
  };
  // Both lists must be done, since the place of an upgrade card is known only from a finished
  // layout.
  layout_.SubscribeTo(WhenAll({warlords_list_->LayoutDone(), bodyguards_list_->LayoutDone()}), finish);
}

void CardCollectionScreenViewModel::ShowHeaders() {
  const std::string faction = faction_mapping_ && Model()->current_faction != Faction::Invalid
                                  ? faction_mapping_->GetTextForFactionId(NameOf(Model()->current_faction))
                                  : "";
  // Empty without a mapping, without a chosen faction, or if the mapping has an empty text; the
  // headers then name no faction.
  if (faction.empty()) {
    warlords_header_->SetLocalisedText("WARLORDS");
    bodyguards_header_->SetLocalisedText("BODYGUARDS");
  } else {
    warlords_header_->SetLocalisedText("COLLECTION_WARLORD", {{"faction", faction}});
    bodyguards_header_->SetLocalisedText("COLLECTION_BODYGUARD", {{"faction", faction}});
  }
}

// Those of which the collection knows no card are not offered.
void CardCollectionScreenViewModel::ShowFactions() {
  for (const Ref<CollectionFilterButton>& button : faction_buttons_) {
    // The presence of the key decides, not the count, and the counts include filtered cards. A
    // filter therefore does not take buttons away.
    button->Object().SetActive(Model()->faction_counts.contains(button->Faction()));
  }
}

void CardCollectionScreenViewModel::ScrollToTop() {
  // Stopped first, or a scroll still under way could carry the content off the top again.
  scroller_->StopMovement();
  scroller_->SetContentPosition({scroller_->ContentPosition().x, 0});
}

// The lists have another number of columns then.
void CardCollectionScreenViewModel::OnResized() {
  AfterThisFrame().Subscribe([this] { UpdateScrollTarget(); }).AddTo(EnablePeriod());
}

// The player may be led to a card that only the next profile brings, as when the tutorial opens a pack.
std::optional<float> CardCollectionScreenViewModel::TurnTo(const ScrollTargetDefinition& place) {
  // The definition is compared by address, so an equal copy would not count. Waiting is needed
  // only while the target is unbound; no position is given here, as UpdateScrollTarget does the
  // scrolling later.
  is_upgrade_awaited_ = &place == upgrade_scroll_target_definition_.get() && !scroll_target_->Definition();
  return std::nullopt;
}

void CardCollectionScreenViewModel::UpdateScrollTarget() {
  // Unbound first, so that no old target remains when neither list has an upgrade card. A pending
  // request then stays for the next layout.
  scroll_target_->Unbind();
  // Warlords come first: a bodyguard is the target only if no warlord can be upgraded.
  for (const Ref<CollectionItemListViewModel>& list : {warlords_list_, bodyguards_list_}) {
    const auto place = list->FirstUpgradeItemPlace();
    if (!place) continue;
    scroll_target_->Object().SetParent(list->Object());
    // Anchors and pivot are at the top left, and y is negated because the inset counts downwards:
    // an inset of 120, 340 becomes the position 120, -340.
    scroll_target_->Object().SetPlacement({.anchor_min = {0, 1},
                                           .anchor_max = {0, 1},
                                           .pivot = {0, 1},
                                           .anchored_position = {place->inset.x, -place->inset.y},
                                           .size_delta = place->size});
    scroll_target_->Bind(upgrade_scroll_target_definition_);
    // The exchange clears the request as it reads it, so the player is moved once and not at every
    // later update. The target must be placed before its scroll position is asked for.
    if (std::exchange(is_upgrade_awaited_, false)) scroller_->ScrollTo(scroll_target_->GetScrollPosition());
    return;
  }
}

}  // namespace OrvikGames::Tamsic
