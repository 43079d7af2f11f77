/*
 * Builds the models of the clans' page and keeps them current. The screen and the home page each
 * have one model object, with callbacks into the services; whenever a source changes, update
 * writes into that same object and hands it on. The screen's model carries its three pages as
 * streams of their own, so a page can change without the screen. Two dialogs belong to the home
 * page: one changes the clan's notice, the other sends a chat message.
 */
#include "clans_screens.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/text/split.h"
#include "foundation/config/switches.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/battles/friendly_battles.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/clans/officers/clan_officers.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_forms.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "clan_search.h"

namespace OrvikGames::Tamsic {
namespace {

// The order of the checks decides: the switch outweighs loading, loading outweighs rank, and rank
// outweighs the clan, so a player below the rank sees Locked even as a member. With unlock_rank 4,
// rank 3 is locked and rank 4 is let in.
ClansScreenState StateOf(bool is_enabled, bool is_loading, int unlock_rank, const PlayerProfile& player) {
  using enum ClansScreenState;
  if (!is_enabled) return ComingSoon;
  if (is_loading) return Loading;
  if (player.rank < unlock_rank) return Locked;
  return player.ClanId().empty() ? NotInClan : InClan;
}

// What the player has chosen, if there is such a page for him.
ClansScreenTab TabFor(ClansScreenState state, ClansScreenTab chosen) {
  using enum ClansScreenTab;
  const bool has_clan = state == ClansScreenState::InClan;
  // Search is there for everyone, Home only with a clan and Create only without one. A player who
  // had chosen Create and then gets a clan lands on Home; one who had chosen Home and loses it
  // lands on Search.
  const bool is_there = chosen == Search || chosen == (has_clan ? Home : Create);
  return is_there ? chosen : has_clan ? Home : Search;
}

}  // namespace

// FollowBattles fills this by position, and four bools in the wrong order would still compile, so
// both places must change together.
struct ClansScreens::Battles {
  bool is_enabled, has_deck, has_modifiers, is_requesting;
};

struct ClansScreens::Dedications {
  bool is_enabled;
  ClanDedication chosen;
};

Observable<Shared<ClansScreenModel>> ClansScreens::CreateClansScreenModel() {
  const auto model = std::make_shared<ClansScreenModel>();
  model->create = forms_->CreateCreateClanModel();
  model->search = search_->CreateClanSearchModel();
  model->home = CreateClanHomeModel();
  model->on_tab_clicked = [this](ClansScreenTab tab) { clans_->SetClanTab(tab); };
  // The model is captured as a shared pointer and changed in place. Views therefore see the same
  // object again after an update, and can tell it from a new one by its address.
  const auto update = [model](bool is_enabled, bool is_loading, const Shared<const CardData>& cards,
                              const Shared<const PlayerProfile>& player, ClansScreenTab chosen) {
    const int unlock_rank = cards->consts.clan_settings.unlock_rank;
    model->state = StateOf(is_enabled, is_loading, unlock_rank, *player);
    model->tab = TabFor(model->state, chosen);
    // The rank that is shown is one higher than the one compared: an unlock_rank of 4 appears as
    // 5, while StateOf goes on comparing with 4.
    model->unlock_rank = unlock_rank + 1;
    return model;
  };
  // The sources must stand in the order of update's parameters. There is no first model until each
  // of them has given a value.
  return CombineLatest(IsSwitchedOn(*config_, "/clans/isEnabled"), clans_->GetIsLoadingObservable(),
                       repository_->CardData(), repository_->PlayerProfile(), clans_->ClanTab(), update);
}

Observable<Shared<ClanHomeModel>> ClansScreens::CreateClanHomeModel() {
  const auto model = std::make_shared<ClanHomeModel>();
  model->chat = chat_->CreateClanChatModel();
  model->on_send_message = [this](const std::string& text) { chat_->SendMessage(std::string(Trim(text))); };
  model->on_message_clicked = [this] { ShowMessageScreen(); };
  model->on_edit_deck_clicked = [this] { battles_->EditDeck(); };
  model->on_request_battle_clicked = [this] { battles_->Request(); };
  model->on_modifier_info_clicked = [this] { battles_->ShowModifiers(); };
  const auto update = [this, model](const std::optional<GetChannelResponse>& channel,
                                    const Shared<const CardData>& cards, const Shared<const PlayerProfile>& player,
                                    int notifications, const Dedications& dedications, const Battles& battles,
                                    bool can_write) {
    SetClan(*model, player->clan, notifications);
    SetNotice(*model, channel, cards->consts.clan_settings.message_length);
    model->dedications_enabled = dedications.is_enabled;
    model->dedication_asset_id = dedications.chosen.asset_id;
    // Made anew with each update and holding its own copy, so a click opens the dedication that
    // was shown last.
    model->on_clan_dedication_clicked = [this, chosen = dedications.chosen] {
      dedications_->ShowClanDedicationInfo(chosen);
    };
    model->friendly_pvp_enabled = battles.is_enabled;
    model->has_friendly_pvp_deck = battles.has_deck;
    model->has_friendly_pvp_modifiers = battles.has_modifiers;
    model->is_requesting = battles.is_requesting;
    model->can_write = can_write;
    return model;
  };
  return CombineLatest(clans_->Channel(), repository_->CardData(), repository_->PlayerProfile(), inbox_->TabCTAValue(),
                       FollowDedications(), FollowBattles(), chat_->IsOpen(), update);
}

void ClansScreens::SetClan(ClanHomeModel& model, const std::optional<PlayerClan>& clan, int notifications) const {
  // The model is reused, so leaving a clan has to wipe all four values; otherwise the widget,
  // badge and powers of the old clan would remain.
  model.widget = clan ? clans_->CreateClanWidgetModel(clan->clan) : nullptr;
  model.notification_count = clan ? notifications : 0;
  model.power = clan ? std::optional(clan->clan.Power()) : std::nullopt;
  model.min_notice_power = clan ? std::optional(clan->archetype.permissions.min_notice_power) : std::nullopt;
}

void ClansScreens::SetNotice(ClanHomeModel& model, const std::optional<GetChannelResponse>& channel, int length) {
  model.message_length = length;
  // An earlier notice is removed first. No response leaves the value unset, which the view shows
  // as loading; a response without a channel gives an empty notice; otherwise the channel's
  // message is taken.
  model.sticky_message.reset();
  if (channel) model.sticky_message = channel->channel ? channel->channel->message : "";
  // The callback keeps the text as it was at this update, and a click before there is one does
  // nothing.
  model.on_sticky_message_clicked = [this, text = model.sticky_message, length] {
    if (text) ShowStickyMessageScreen(*text, length);
  };
}

Observable<ClansScreens::Battles> ClansScreens::FollowBattles() const {
  const auto make = [](bool is_enabled, bool has_deck, bool has_modifiers, bool is_requesting) {
    return Battles{is_enabled, has_deck, has_modifiers, is_requesting};
  };
  return CombineLatest(IsSwitchedOn(*config_, "/friendlyPvp/isEnabled"), battles_->HasDeck(), battles_->HasModifiers(),
                       battles_->IsRequesting(), make);
}

Observable<ClansScreens::Dedications> ClansScreens::FollowDedications() const {
  const auto find_id = [](const std::optional<GetClanResponse>& clan) {
    // No answer and an answer without a clan both give an empty id, so Find has an id to work with
    // in either case.
    return clan && clan->clan ? clan->clan->display_info.dedication : "";
  };
  const auto make = [](bool is_enabled, const ClanDedication& chosen) { return Dedications{is_enabled, chosen}; };
  return CombineLatest(IsSwitchedOn(*config_, "/clans/isDedicationsEnabled"),
                       dedications_->Find(clans_->PlayerClan() | Map(find_id)), make);
}

void ClansScreens::ShowStickyMessageScreen(const std::string& text, int length) {
  const auto model = std::make_shared<ClanStickyMessageModel>(ClanStickyMessageModel{text, length, {}});
  const auto refresh = [this](Unit) { return clans_->RefreshChannel(); };
  model->on_set_message = [=, this](const std::string& message) {
    // The channel is fetched again only after the update has succeeded; without that the home page
    // would go on showing the old notice. The counter and the error service come last in the chain
    // and so cover both steps.
    return api_->Clans().UpdateChannel({{message}}) | FlatMap(refresh) | UseLoadingCounter(*loading_) |
           UseErrorService(*errors_);
  };
  // The right to change the notice can be lost while the dialog is open, and then it closes.
  officers_->CloseWithout(&ClanPermissions::min_notice_power,
                          dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_sticky_message_screen, Return(model))));
}

void ClansScreens::ShowMessageScreen() {
  if (!dialogs_->HasAvailableProcessors()) return;
  const auto model = std::make_shared<ClanStickyMessageModel>();
  model->on_set_message = [this](const std::string& text) {
    // The message is handed to the chat at once and the answer is ready immediately, so the dialog
    // does not wait to learn how the sending went.
    chat_->SendMessage(std::string(Trim(text)));
    return Return(Unit());
  };
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_message_screen, Return(model)));
}

}  // namespace OrvikGames::Tamsic
