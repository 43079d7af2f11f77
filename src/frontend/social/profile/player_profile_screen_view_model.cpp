/*
 * Shows a player's profile in its dialog. OnModelChanged decides by load state: a failed model
 * closes the dialog, a loading one leaves just the spinner, and a loaded one goes to ShowTabs,
 * which hands the inbox over to InboxTabs. ShowProfile fills in the page only if the inbox is not
 * seen. Clicks go the other way, to the delegates of the model.
 */
#include "player_profile_screen_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/name_plate_view_model.h"
#include "frontend/plates/player_profile_clan_view_model.h"
#include "frontend/social/inbox/inbox_tabs.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void PlayerProfileScreenViewModel::Describe(Fields<PlayerProfileScreenViewModel>& fields) {
  using View = PlayerProfileScreenViewModel;
  fields("loadingSpinner", &View::loading_spinner_)("contentContainer", &View::content_container_);
  fields("namePlate", &View::name_plate_)("rankLabel", &View::rank_label_)("rankIcon", &View::rank_icon_);
  fields("honourRankTitle", &View::honour_rank_title_)("honourRankLabel", &View::honour_rank_label_);
  fields("honourRankIcon", &View::honour_rank_icon_)("trophyTotalLabel", &View::trophy_total_label_);
  fields("trophyTotalButton", &View::trophy_total_button_)("editProfileButton", &View::edit_profile_button_);
  fields("newCustomisationsCTA", &View::new_customisations_cta_)("battlesWonLabel", &View::battles_won_label_);
  fields("rankedBattlesWonLabel", &View::ranked_battles_won_label_);
  fields("campaignBattlesWonLabel", &View::campaign_battles_won_label_);
  fields("bodyguardKillsLabel", &View::bodyguard_kills_label_);
  fields("cardsDiscoveredLabel", &View::cards_discovered_label_);
  fields("favouriteWarlordLabel", &View::favourite_warlord_label_)("clanViewModel", &View::clan_view_model_);
  fields("profilePanel", &View::profile_panel_);
}

// OnStart and ShowTabs use the InboxTabs of this object without a check for null, and rely on this
// rule.
void PlayerProfileScreenViewModel::Declare(ComponentRules& rules) {
  rules.Needs<InboxTabs>();
}

void PlayerProfileScreenViewModel::OnStart() {
  const auto turn = [this](bool to_inbox) {
    // The model is looked up at each turn and not captured, as a later one may have replaced it,
    // and there may be none yet. No tab is changed here: the page follows when a model with
    // another current_tab arrives.
    if (const Shared<PlayerProfileScreenModel> model = Model())
      model->on_tab_clicked(to_inbox ? ProfileTab::Inbox : ProfileTab::Profile);
  };
  Forward(trophy_total_button_->Clicked(), &PlayerProfileScreenModel::on_trophy_total_clicked);
  Forward(edit_profile_button_->Clicked(), &PlayerProfileScreenModel::on_edit_profile_clicked);
  Object().GetComponent<InboxTabs>()->Turned().Subscribe(turn).AddTo(Lifetime());
}

// Ends the bindings of plate and clan, so that they do not go on updating a dialog that is no
// longer shown. The next ShowProfile makes them anew.
void PlayerProfileScreenViewModel::OnDisable() {
  plates_.Clear();
  clans_.Clear();
}

void PlayerProfileScreenViewModel::UnloadResources() const {
  // The panel may be absent from a layout, and then there is nothing to unload.
  if (profile_panel_) DownloadedAsset::UnloadAllBelow(*profile_panel_);
}

void PlayerProfileScreenViewModel::OnModelChanged() {
  using enum PlayerProfileScreenModel::LoadState;
  const auto state = Model()->load_state;
  // Comes first, because a failed model has nothing to show and the steps below would leave both
  // spinner and content hidden.
  if (state == Failed) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  loading_spinner_->SetActive(state == Loading);
  content_container_->SetActive(state == Loaded);
  // While it loads, the rest of the model may still hold its defaults, such as rank 0, which would
  // be drawn as rank 1.
  if (state == Loading) return;
  // ShowTabs runs for each loaded model, also one without an inbox, since the tabs have to be set
  // either way. If the inbox is seen, the page keeps its old content until a model arrives that
  // shows it.
  if (!ShowTabs()) ShowProfile();
}

bool PlayerProfileScreenViewModel::ShowTabs() const {
  const PlayerProfileScreenModel& model = *Model();
  return Object().GetComponent<InboxTabs>()->Show({.has_inbox = model.has_inbox,
                                                   .is_inbox_chosen = model.current_tab == ProfileTab::Inbox,
                                                   .notification_count = model.notification_count,
                                                   .inbox = model.inbox});
}

void PlayerProfileScreenViewModel::ShowProfile() {
  const PlayerProfileScreenModel& model = *Model();
  // The plate and the clan panel are optional in a layout. The labels, icons and buttons below are
  // used unchecked and have to be there.
  if (name_plate_) plates_.Set([&] { return ViewModel::Bind(*name_plate_, model.name_plate); });
  if (clan_view_model_) clans_.Set([&] { return ViewModel::Bind(*clan_view_model_, model.clan); });
  ShowRank();
  // No value and zero differ: without trophies the button is hidden, while a player with 0
  // trophies sees it with a 0. The label is written in both cases, so no number of an earlier
  // model remains.
  trophy_total_button_->Object().SetActive(model.trophies.has_value());
  trophy_total_label_->SetAmount(model.trophies.value_or(0));
  edit_profile_button_->Object().SetActive(model.is_player);
  new_customisations_cta_->SetActive(model.new_customisations);
  ShowStatistics();
}

// One of the two icons is active at a time, but the labels of both are filled in. The ordinary
// rank counts from 0, so 4 is shown as 5; the honour rank is shown as it comes.
void PlayerProfileScreenViewModel::ShowRank() const {
  const PlayerProfileScreenModel& model = *Model();
  rank_icon_->SetActive(!model.honour_rank);
  rank_label_->SetAmount(model.rank + 1);
  honour_rank_icon_->SetActive(model.honour_rank);
  honour_rank_title_->SetKeyOrText(model.honour_rank_title);
  honour_rank_label_->SetAmount(model.basic_stats.honour_rank);
}

void PlayerProfileScreenViewModel::ShowStatistics() const {
  const ProfileBasicStats& stats = Model()->basic_stats;
  battles_won_label_->SetAmount(stats.total_battles_won);
  ranked_battles_won_label_->SetAmount(stats.ranked_battles_won);
  campaign_battles_won_label_->SetAmount(stats.campaign_battles_won);
  bodyguard_kills_label_->SetAmount(stats.bodyguards_killed);
  // Only numbers and a slash, as in "12/80", so there is nothing to translate.
  cards_discovered_label_->SetUnlocalisedText(Format("{0}/{1}", stats.cards_discovered, stats.cards_total));
  const std::string& warlord = stats.favourite_warlord;
  // The name serves as the key and also as its own fallback, so a warlord without a translation
  // appears under the raw name. An empty name, for a player who has no favourite, gives "-".
  favourite_warlord_label_->SetLocalisedText(warlord, {}, warlord.empty() ? "-" : warlord,
                                             /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
}

}  // namespace OrvikGames::Tamsic
