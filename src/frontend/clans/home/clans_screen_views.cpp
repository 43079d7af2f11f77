/*
 * Draws the clans' page of the menu: the panel that fits the screen's state, the tabs, and the
 * search page, home page and text dialog behind them. Describe ties names to members, OnStart
 * wires the controls, and OnModelChanged repaints from the model. Clicks mostly go out through the
 * model's callbacks, and what they change comes back as another OnModelChanged. The screen's view
 * binds the page it turns to, and the home page in turn binds its chat, but only while it is
 * shown.
 */
#include "clans_screen_views.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/clans/chat/clan_message_models.h"
#include "ui/controls/i_tab_cta_provider.h"
#include "ui/keyboard/keyboard_input_helper.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/pull_to_refresh.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {
namespace {

// Binds the first view of such a model on or below the object.
template <class Model>
Subscription BindBelow(const Ref<SceneObject>& object, const Observable<Shared<Model>>& models) {
  // Hidden objects are searched too, so a view that is switched off at this moment is still found.
  // Without an object, or without such a view below it, the result is an empty Subscription, and
  // callers need no check of their own.
  IViewModel<Model>* const view = object ? object->FindBelow<IViewModel<Model>>(Hidden::Include) : nullptr;
  return view ? ViewModel::Bind(*view, models) : Subscription();
}

}  // namespace

void ClanSearchViewModel::Describe(Fields<ClanSearchViewModel>& fields) {
  using View = ClanSearchViewModel;
  fields("startObject", &View::start_object_)("noResultsObject", &View::no_results_object_);
  fields("loadingObject", &View::loading_object_)("failedObject", &View::failed_object_);
  fields("noResultsText", &View::no_results_text_)("headerText", &View::header_text_);
  fields("searchField", &View::search_field_)("searchButton", &View::search_button_);
  fields("retryButton", &View::retry_button_)("clansList", &View::clans_list_)("pull", &View::pull_);
}

void ClanSearchViewModel::OnStart() {
  // The model is looked up when a search comes in, not when the handlers are made, so one that was
  // bound later is the one that gets it. Without a model the text is dropped.
  const auto search = [this](const std::string& text) {
    if (const Shared<ClanSearchModel> model = Model()) model->on_search(text);
  };
  // A field that was emptied asks for what there was before.
  const auto begin_anew = [search](const std::string& text) {
    // Typing "or" and deleting it again reports "o", "or", "o" and "". The first three are passed
    // over here, and only the last starts a search.
    if (text.empty()) search("");
  };
  // The button has nothing to send but the field's text, so without a field it stays unwired as
  // well.
  if (search_field_) {
    search_field_->Submitted().Subscribe(search).AddTo(Lifetime());
    search_field_->Changed().Subscribe(begin_anew).AddTo(Lifetime());
    // search is copied into the handler, since the local one is gone as soon as OnStart returns.
    search_button_->Clicked().Subscribe([=, this] { search(search_field_->GetText()); }).AddTo(Lifetime());
  }
  Forward(retry_button_->Clicked(), &ClanSearchModel::on_retry);
  // The pull and the list are optional, and each is wired only where it exists.
  if (pull_) Forward(pull_->Pulled(), &ClanSearchModel::on_refresh);
  if (clans_list_) Forward(clans_list_->EndReached(), &ClanSearchModel::on_end_reached);
}

void ClanSearchViewModel::OnModelChanged() {
  using enum ClanSearchModel::LoadState;
  const ClanSearchModel& search = *Model();
  // Start, no results, loading and header are each compared with a different load state, so at
  // most one of these four is on.
  start_object_->SetActive(search.load_state == EmptyResults);
  no_results_object_->SetActive(search.load_state == NoResults);
  no_results_text_->SetLocalisedText(search.is_recommendation ? "CLANS_NONE_RECOMMENDED" : "CLANS_NOT_FOUND");
  loading_object_->SetActive(search.load_state == Loading);
  header_text_->Object().SetActive(search.load_state == Loaded);
  header_text_->SetLocalisedText(search.is_recommendation ? "CLANS_RECOMMENDED" : "CLANS_FOUND");
  // Failure is not read from the load state. A model that can be retried carries an on_retry
  // callback, and its presence alone brings up this object, whatever else is on.
  failed_object_->SetActive(static_cast<bool>(search.on_retry));
  // Set silently because an ordinary change to "" would reach begin_anew and ask for another
  // search in the middle of this repaint.
  if (search.clears_search) search_field_->SetTextSilently("");
  if (!clans_list_) return;
  clans_.Show(*clans_list_, search.clans);
  // A new search begins at the top, so the place reached in the earlier results is not carried
  // over. This comes after Show, so it applies to the clans just put in.
  if (search.load_state == Loading) clans_list_->ScrollTo(0);
}

void ClanHomeViewModel::Describe(Fields<ClanHomeViewModel>& fields) {
  using View = ClanHomeViewModel;
  fields("keyboardInputHelper", &View::keyboard_input_helper_)("chatView", &View::chat_view_);
  fields("widget", &View::widget_)("newMessagesCTA", &View::new_messages_cta_);
  fields("newMessagesLabel", &View::new_messages_label_)("stickyMessageText", &View::sticky_message_text_);
  fields("noticeSign", &View::notice_sign_)("stickyMessageIcon", &View::sticky_message_icon_);
  fields("noDedicationIcon", &View::no_dedication_icon_)("draftText", &View::draft_text_);
  fields("editStickyMessageObject", &View::edit_sticky_message_object_);
  fields("stickyMessageButton", &View::sticky_message_button_)("messageButton", &View::message_button_);
  fields("clanDedicationButton", &View::clan_dedication_button_)("dedicationIcon", &View::dedication_icon_);
  fields("friendlyBattleButton", &View::friendly_battle_button_);
  fields("friendlyBattleDialog", &View::friendly_battle_dialog_)("editDeckButton", &View::edit_deck_button_);
  fields("requestBattleButton", &View::request_battle_button_);
  fields("requestBattleTooltip", &View::request_battle_tooltip_);
  fields("modifierInfoButton", &View::modifier_info_button_);
}

void ClanHomeViewModel::OnStart() {
  Forward(sticky_message_button_->Clicked(), &ClanHomeModel::on_sticky_message_clicked);
  Forward(clan_dedication_button_->Clicked(), &ClanHomeModel::on_clan_dedication_clicked);
  Forward(edit_deck_button_->Clicked(), &ClanHomeModel::on_edit_deck_clicked);
  Forward(request_battle_button_->Clicked(), &ClanHomeModel::on_request_battle_clicked);
  Forward(modifier_info_button_->Clicked(), &ClanHomeModel::on_modifier_info_clicked);
  message_button_->Clicked().Subscribe([this] { Write(); }).AddTo(Lifetime());
  // The dialog's own active state is what gets flipped, so there is no separate flag that could
  // fall out of step when hide closes it.
  const auto toggle = [this] { friendly_battle_dialog_->SetActive(!friendly_battle_dialog_->IsActive()); };
  const auto hide = [this] { friendly_battle_dialog_->SetActive(false); };
  friendly_battle_button_->Clicked().Subscribe(toggle).AddTo(Lifetime());
  // These two buttons have two subscribers each: the click is forwarded to the model above, and
  // here it also puts the dialog away.
  edit_deck_button_->Clicked().Subscribe(hide).AddTo(Lifetime());
  request_battle_button_->Clicked().Subscribe(hide).AddTo(Lifetime());
}

void ClanHomeViewModel::OnDisable() {
  // Both must go together. If bound_ kept its value, BindChat would take the chat for bound when
  // the page is shown again and leave it empty.
  chat_.Clear();
  bound_ = nullptr;
}

void ClanHomeViewModel::BindChat() {
  // OnEnable and OnModelChanged both end up here, and whichever comes second does the binding. The
  // last check matters most in daily use: the home model is updated in place, so most calls come
  // with the same pointer and must not bind again.
  if (!Model() || !IsActiveAndEnabled() || bound_ == Model()) return;
  // Set before the slot is filled, because the function below reads the chat from bound_.
  bound_ = Model();
  chat_.Set([this] { return BindBelow(chat_view_, bound_->chat); });
}

void ClanHomeViewModel::OnModelChanged() {
  const ClanHomeModel& home = *Model();
  widget_->SetModel(home.widget);
  new_messages_cta_->SetActive(home.notification_count > 0);
  new_messages_label_->SetUnlocalisedText(CountOnBadge(home.notification_count));
  message_button_->SetInteractable(home.can_write);
  ShowNotice();
  ShowDedication();
  ShowBattles();
  BindChat();
}

void ClanHomeViewModel::ShowNotice() const {
  const ClanHomeModel& home = *Model();
  // The notice has three states: nullopt while it is awaited, empty, or a text. Only a notice that
  // has arrived can be edited. nullopt also differs from "", so while loading the button is shown
  // to everyone. Once "" has arrived, it stays for a player who may edit and goes for one who may
  // not.
  const bool can_edit = home.sticky_message && home.CanEditNotice();
  // An empty one is only there for who can change that.
  sticky_message_button_->Object().SetActive(can_edit || home.sticky_message != "");
  edit_sticky_message_object_->SetActive(can_edit);
  // Being seen and being clickable are separate: a player without the right can still read the
  // notice, and a running request blocks the click even for one who has it.
  sticky_message_button_->SetInteractable(can_edit && !home.is_requesting);
  // Has to come before the lines below, which dereference the optional.
  if (!home.sticky_message) return sticky_message_text_->SetLocalisedText("CLANS_NOTICE_LOADING");
  if (can_edit && home.sticky_message->empty()) {
    sticky_message_text_->SetLocalisedText("CLANS_EDIT_STICKY_MESSAGE");
  } else {
    sticky_message_text_->SetUnlocalisedText(*home.sticky_message);
  }
}

// Beside the notice it lends its seal.
void ClanHomeViewModel::ShowDedication() const {
  const ClanHomeModel& home = *Model();
  const std::string& dedication = home.dedication_asset_id;
  // With dedications on and an id set, the stamp is shown and the sign goes. With dedications on
  // but no id, the sign stays. With dedications off, the sign stays even if an id is set.
  const bool has_seal = home.dedications_enabled && !dedication.empty();
  clan_dedication_button_->Object().SetActive(home.dedications_enabled);
  no_dedication_icon_->SetActive(dedication.empty());
  dedication_icon_->SetAsset(dedication, AssetType::DedicationIcon, /*hide_if_empty_or_null=*/true);
  notice_sign_->SetActive(!has_seal);
  // Sign and stamp follow the same flag in opposite directions, so one takes the other's place.
  // The empty id is what hides the stamp.
  sticky_message_icon_->SetAsset(has_seal ? dedication : "", AssetType::DedicationStamp,
                                 /*hide_if_empty_or_null=*/true);
}

void ClanHomeViewModel::ShowBattles() const {
  const ClanHomeModel& home = *Model();
  friendly_battle_button_->Object().SetActive(home.friendly_pvp_enabled);
  // A running request only blocks the button; whether it is there at all depends on the switch
  // above.
  friendly_battle_button_->SetInteractable(!home.is_requesting);
  // The tooltip is the exact reverse of the button, so a button that is off for want of a deck
  // always has it beside it.
  request_battle_button_->SetInteractable(home.has_friendly_pvp_deck);
  request_battle_tooltip_->SetActive(!home.has_friendly_pvp_deck);
  modifier_info_button_->Object().SetActive(home.has_friendly_pvp_modifiers);
}

void ClanHomeViewModel::Write() {
  if (!Model() || !keyboard_input_helper_) return;
  // Text counts as sent only if it was submitted and writing is still allowed when it arrives,
  // which may differ from when the keyboard was opened. In any other case, such as a keyboard that
  // was closed without submitting, the text is kept as the draft.
  const auto take = [this](const KeyboardText& written) {
    const bool is_sent = written.submit && Model()->can_write;
    SetDraft(is_sent ? "" : written.text);
    if (is_sent) Model()->on_send_message(written.text);
  };
  keyboard_input_helper_->StartKeyboardInput(draft_, Model()->message_length).Subscribe(take).AddTo(Lifetime());
}

void ClanHomeViewModel::SetDraft(const std::string& text) {
  // Draft and label change together here, and nothing else assigns draft_. An empty draft shows
  // the localised prompt. The player's own words are set unlocalised, so they are not taken for a
  // text key.
  draft_ = text;
  text.empty() ? draft_text_->SetLocalisedText("CLANS_WRITE") : draft_text_->SetUnlocalisedText(text);
}

void ClanStickyMessageViewModel::Describe(Fields<ClanStickyMessageViewModel>& fields) {
  fields("messageField", &ClanStickyMessageViewModel::message_field_);
  fields("setButton", &ClanStickyMessageViewModel::set_button_);
}

void ClanStickyMessageViewModel::OnStart() {
  const auto set = [this] {
    // The field is read at the click. What becomes of the text is up to on_set_message: the
    // notice's model updates the channel, the message's model writes to the chat. Either way a
    // request comes back, and the button is given it to send.
    if (Model()) set_button_->Send(Model()->on_set_message(message_field_->GetText()), DialogResult::Abort);
  };
  set_button_->Clicked().Subscribe(set).AddTo(Lifetime());
}

void ClanStickyMessageViewModel::OnModelChanged() {
  // The limit goes first, so the text is put in under the limit that belongs to it.
  message_field_->SetCharacterLimit(Model()->sticky_message_length);
  message_field_->SetText(Model()->sticky_message);
}

void ClansScreenViewModel::Describe(Fields<ClansScreenViewModel>& fields) {
  using View = ClansScreenViewModel;
  fields("comingSoonPanel", &View::coming_soon_panel_)("clansPanel", &View::clans_panel_);
  fields("lockedPanel", &View::locked_panel_)("loadingPanel", &View::loading_panel_);
  fields("createPage", &View::create_page_)("searchPage", &View::search_page_)("homePage", &View::home_page_);
  fields("createTab", &View::create_tab_)("searchTab", &View::search_tab_)("homeTab", &View::home_tab_);
  fields("createTabActive", &View::create_tab_active_)("searchTabActive", &View::search_tab_active_);
  fields("homeTabActive", &View::home_tab_active_)("searchTabText", &View::search_tab_text_);
  fields("unlockText", &View::unlock_text_);
}

void ClansScreenViewModel::OnStart() {
  // Makes one handler for each tab. A click does not turn the page itself: it tells the model, and
  // TurnTo runs once the chosen tab has come back in the model.
  const auto turn_to = [this](ClansScreenTab tab) {
    return [this, tab] {
      if (const Shared<ClansScreenModel> model = Model()) model->on_tab_clicked(tab);
    };
  };
  create_tab_->Clicked().Subscribe(turn_to(ClansScreenTab::Create)).AddTo(Lifetime());
  search_tab_->Clicked().Subscribe(turn_to(ClansScreenTab::Search)).AddTo(Lifetime());
  home_tab_->Clicked().Subscribe(turn_to(ClansScreenTab::Home)).AddTo(Lifetime());
}

void ClansScreenViewModel::OnModelChanged() {
  using enum ClansScreenState;
  const ClansScreenModel& screen = *Model();
  const bool has_clan = screen.state == InClan, is_open = has_clan || screen.state == NotInClan;
  coming_soon_panel_->SetActive(screen.state == ComingSoon);
  loading_panel_->SetActive(screen.state == Loading);
  locked_panel_->SetActive(screen.state == Locked);
  unlock_text_->SetLocalisedParams({{"Rank", screen.unlock_rank}});
  clans_panel_->SetActive(is_open);
  // Create and home exclude each other: a player without a clan has the first, a member the
  // second. The search tab stays for both and only changes its label.
  create_tab_->Object().SetActive(!has_clan);
  home_tab_->Object().SetActive(has_clan);
  search_tab_text_->SetLocalisedText(has_clan ? "CLANS_TAB_SEARCH" : "CLANS_TAB_JOIN");
  // Invalid matches none of the three pages, so a screen that is loading, locked or not yet open
  // hides them all and lets go of the page that was bound.
  TurnTo(is_open ? screen.tab : ClansScreenTab::Invalid);
}

void ClansScreenViewModel::TurnTo(ClansScreenTab tab) {
  using enum ClansScreenTab;
  // Holds references to the members, not copies, which is enough since the table is used only
  // within this call.
  const std::tuple<ClansScreenTab, const Ref<SceneObject>&, const Ref<SceneObject>&> pages[] = {
      {Create, create_page_, create_tab_active_},
      {Search, search_page_, search_tab_active_},
      {Home, home_page_, home_tab_active_}};
  for (const auto& [each, page, mark] : pages) {
    page->SetActive(each == tab);
    mark->SetActive(each == tab);
  }
  // exchange stores the new tab and returns the old one. Going from Search to Home returns Search,
  // so the new page is bound. The next update with Home returns Home and stops here. Without this,
  // every update of the screen would bind the page again.
  if (std::exchange(shown_tab_, tab) == tab) return;
  const ClansScreenModel& screen = *Model();
  // The pages have been switched on and off by now, so the view is bound on a page that is already
  // active. The slot holds a single binding, and the new page takes the place of the one before.
  page_.Set([&] {
    return tab == Create   ? BindBelow(create_page_, screen.create)
           : tab == Search ? BindBelow(search_page_, screen.search)
           : tab == Home   ? BindBelow(home_page_, screen.home)
                           : Subscription();
  });
}

}  // namespace OrvikGames::Tamsic
