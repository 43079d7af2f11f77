/*
 * Declares the views of the clans' page: the screen with its panels and tabs, the search page, the
 * home page, and a dialog for a single text. Their references are filled by way of Describe, and
 * their look is drawn from the model in OnModelChanged. Beyond that they keep little: the tab now
 * shown, the unsent draft, and the bindings of page and chat. Those let a repeated update pass
 * without binding anything twice.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "ui/lists/pooled_list.h"

#include "clans_screen_models.h"

namespace OrvikGames::Tamsic {

class GridLayoutGroupOptimised;
class InputField;
class KeyboardInputHelper;
class PullToRefresh;
class RequestButton;

class ClanSearchViewModel final : public ViewModelOf<ClanSearchModel> {
 public:
  static void Describe(Fields<ClanSearchViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> start_object_, no_results_object_, loading_object_, failed_object_;
  Ref<LocalisedText> no_results_text_, header_text_;
  Ref<InputField> search_field_;
  Ref<Button> search_button_, retry_button_;
  Ref<GridLayoutGroupOptimised> clans_list_;
  Ref<PullToRefresh> pull_;
  PooledList<ClanWidgetViewModel::Pool> clans_{this};
};

class ClanHomeViewModel final : public ViewModelOf<ClanHomeModel> {
 public:
  static void Describe(Fields<ClanHomeViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // Tried from here as well as from OnModelChanged, since the page may be shown before or after
  // its model arrives.
  void OnEnable() override { BindChat(); }
  void OnDisable() override;
  // While the page is shown, and only once, since each time the chat asks for news.
  void BindChat();
  // The three Show methods read the model without a check, so they may be called only once there
  // is one, as OnModelChanged does.
  void ShowNotice() const;
  void ShowDedication() const;
  void ShowBattles() const;
  void Write();
  void SetDraft(const std::string& text);

  Ref<KeyboardInputHelper> keyboard_input_helper_;
  Ref<SceneObject> chat_view_;
  Ref<ClanWidgetViewModel> widget_;
  Ref<SceneObject> new_messages_cta_;
  Ref<LocalisedText> new_messages_label_, sticky_message_text_, draft_text_;
  Ref<SceneObject> edit_sticky_message_object_, notice_sign_, no_dedication_icon_;
  Ref<Button> sticky_message_button_, clan_dedication_button_, message_button_;
  Ref<DownloadedSprite> dedication_icon_, sticky_message_icon_;
  Ref<Button> friendly_battle_button_, edit_deck_button_, request_battle_button_, modifier_info_button_;
  Ref<SceneObject> friendly_battle_dialog_, request_battle_tooltip_;

  std::string draft_;  // what was not sent is still there the next time
  // The model whose chat is bound, null while the page is hidden. Comparing it with Model() tells
  // a new model from an update of the same one.
  Shared<ClanHomeModel> bound_;
  // Filled and cleared together with bound_.
  SubscriptionSlot chat_;
};

// One field and one button; the model decides what setting the text does.
class ClanStickyMessageViewModel final : public ViewModelOf<ClanStickyMessageModel> {
 public:
  static void Describe(Fields<ClanStickyMessageViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<InputField> message_field_;
  Ref<RequestButton> set_button_;
};

// The page of the menu that belongs to the clans.
class ClansScreenViewModel final : public ViewModelOf<ClansScreenModel> {
 public:
  static void Describe(Fields<ClansScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void TurnTo(ClansScreenTab tab);

  Ref<SceneObject> coming_soon_panel_, clans_panel_, locked_panel_, loading_panel_;
  Ref<SceneObject> create_page_, search_page_, home_page_;
  Ref<Button> create_tab_, search_tab_, home_tab_;
  Ref<SceneObject> create_tab_active_, search_tab_active_, home_tab_active_;
  Ref<LocalisedText> search_tab_text_, unlock_text_;
  // Invalid is no page, so the first turn to a real tab counts as a change.
  ClansScreenTab shown_tab_ = ClansScreenTab::Invalid;
  SubscriptionSlot page_;
};

}  // namespace OrvikGames::Tamsic
