/*
 * Fills the rows of the chat from their models. OnStart binds the buttons once, and the handlers
 * read the model at the time of the press; OnModelChanged sets the row anew from the model it has
 * now. Players without a name are shown under a common localised text. An invitation also depends
 * on the clock, since it can be accepted only before its deadline.
 */
#include "clan_message_views.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/helpers/look_until.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "frontend/plates/name_plate_model.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {
namespace {

// The key of the text that stands in for a missing name.
constexpr char somebody[] = "CAMPAIGNS_PLAYER";
constexpr float pending_alpha = 0.6f;

// What a player is called is set as plain text and never looked up as a key; only the substitute
// is localised.
void ShowName(const Ref<LocalisedText>& text, const std::string& name) {
  name.empty() ? text->SetLocalisedText(somebody) : text->SetUnlocalisedText(name);
}

// The same choice as in ShowName, for a name that is put into a localised sentence.
LocalisedValue NameOrSomebody(const std::string& name) {
  return name.empty() ? LocalisedValue(TextKey(somebody)) : LocalisedValue(name);
}

}  // namespace

void ClanMessageViewModel::Describe(Fields<ClanMessageViewModel>& fields) {
  using View = ClanMessageViewModel;
  fields("notDeletedObject", &View::not_deleted_object_)("deletedObject", &View::deleted_object_);
  fields("ownSpace", &View::own_space_)("ownFrame", &View::own_frame_);
  fields("othersSpace", &View::others_space_)("othersFrame", &View::others_frame_);
  fields("pendingObject", &View::pending_object_)("failedObject", &View::failed_object_);
  fields("pendingFadeGroup", &View::pending_fade_group_);
  fields("playerColour", &View::player_colour_)("memberColour", &View::member_colour_);
  fields("nameText", &View::name_text_)("messageText", &View::message_text_)("powerText", &View::power_text_);
  fields("timeText", &View::time_text_)("avatar", &View::avatar_)("messageButton", &View::message_button_);
  fields("profileButton", &View::profile_button_)("powerMappings", &View::power_mappings_);
}

void ClanMessageViewModel::OnStart() {
  Forward(message_button_->Clicked(), &ClanTextMessageModel::on_message_clicked);
  const auto show_profile = [this] {
    // There is no plate if the message came without its member. The local pointer keeps the plate
    // alive while its callback runs.
    const Shared<NamePlateModel> plate = Model() ? Model()->player_widget : nullptr;
    if (plate) plate->on_view_profile_clicked();
  };
  profile_button_->Clicked().Subscribe(show_profile).AddTo(Lifetime());
}

void ClanMessageViewModel::OnModelChanged() {
  const ClanTextMessageModel& message = *Model();
  Object().SetActive(true);
  // Moderators still see the contents of a deleted message, together with the sign that it is
  // deleted. For others only the sign is left.
  not_deleted_object_->SetActive(!message.deleted || message.may_moderate);
  deleted_object_->SetActive(message.deleted);
  message_text_->SetUnlocalisedText(message.text);
  time_text_->SetTimestamp(message.message.created_at);
  ShowAuthor();
  ShowState();
}

void ClanMessageViewModel::ShowAuthor() const {
  const ClanTextMessageModel& message = *Model();
  ShowName(name_text_, message.display_name);
  if (name_text_) name_text_->TextComponent().SetColour(message.is_player ? player_colour_ : member_colour_);
  // The role is unknown if the member came without a clan; the text for no power is shown then.
  const bool has_role = message.member_power && power_mappings_;
  power_text_->SetLocalisedText(has_role ? power_mappings_->GetDataForId(*message.member_power) : "CLAN_NO_POWER");
  if (message.player_widget) avatar_->SetAsset(message.player_widget->avatar_id, AssetType::ProfileAvatar);
  // Exactly one of the two sides is active, so a row that showed the player's own message before
  // turns over completely.
  for (const auto& own : {own_space_, own_frame_}) own->SetActive(message.is_player);
  for (const auto& others : {others_space_, others_frame_}) others->SetActive(!message.is_player);
}

void ClanMessageViewModel::ShowState() const {
  using enum ClanMessageState;
  const ClanMessageState state = Model()->state;
  // A message on its way is faded. Once sent it has full strength but keeps the pending sign, a
  // failed one has only the failed sign, and in any other state neither is shown.
  pending_fade_group_->SetAlpha(state == Sending ? pending_alpha : 1);
  pending_object_->SetActive(state == Sending || state == Sent);
  failed_object_->SetActive(state == Fail);
}

void ClanOlderMessagesViewModel::Describe(Fields<ClanOlderMessagesViewModel>& fields) {
  fields("loadingObject", &ClanOlderMessagesViewModel::loading_object_);
  fields("retryButton", &ClanOlderMessagesViewModel::retry_button_);
}

void ClanOlderMessagesViewModel::OnStart() {
  Forward(retry_button_->Clicked(), &ClanOlderMessagesModel::on_retry_clicked);
}

void ClanOlderMessagesViewModel::OnModelChanged() {
  // Either the loading sign or the button to try again is visible, never both.
  loading_object_->SetActive(!Model()->has_failed);
  retry_button_->Object().SetActive(Model()->has_failed);
}

void ClanActionMessageViewModel::Describe(Fields<ClanActionMessageViewModel>& fields) {
  fields("messageText", &ClanActionMessageViewModel::message_text_);
}

void ClanActionMessageViewModel::OnModelChanged() {
  // The key holds the sentence, and the name goes into its placeholder "Player".
  message_text_->SetLocalisedText(Model()->key, {{"Player", NameOrSomebody(Model()->player_name)}});
}

void FriendlyPvPRequestViewModel::Describe(Fields<FriendlyPvPRequestViewModel>& fields) {
  using View = FriendlyPvPRequestViewModel;
  fields("lookingForBattleLabel", &View::looking_for_battle_label_)("timeRemaining", &View::time_remaining_);
  fields("acceptButton", &View::accept_button_)("setDeckPrompt", &View::set_deck_prompt_);
}

void FriendlyPvPRequestViewModel::OnStart() {
  Forward(accept_button_->Clicked(), &FriendlyPvPRequestModel::on_accept_clicked);
}

void FriendlyPvPRequestViewModel::OnModelChanged() {
  const FriendlyPvPRequestModel& invitation = *Model();
  looking_for_battle_label_->SetLocalisedText("LOOKING_FRIENDLY_BATTLE",
                                              {{"Opponent", NameOrSomebody(invitation.display_name)}});
  // Without a deck the prompt appears, and the button below stays disabled however much time is
  // left.
  set_deck_prompt_->SetActive(!invitation.deck_set);
  // An invitation without a deadline counts as long expired: no time lies before the least
  // instant, so it cannot be accepted.
  const Instant deadline = invitation.deadline.value_or(Instant::Least());
  time_remaining_->SetTimestamp(deadline);
  // Deadline and deck are captured by value, so each change of the model has to subscribe again
  // with the new ones.
  const auto look = [this, deadline, has_deck = invitation.deck_set] {
    // The deadline itself is already too late: with one at 12:00:00, the last press counts just
    // before it.
    accept_button_->SetInteractable(has_deck && clock_->Now() < deadline);
  };
  watch_.SubscribeTo(LookUntil(deadline, *clock_), look);
}

void FriendlyPvPResultViewModel::Describe(Fields<FriendlyPvPResultViewModel>& fields) {
  using View = FriendlyPvPResultViewModel;
  fields("winnerLabel", &View::winner_label_);
  fields("playerOneLabel", &View::player_one_label_)("playerTwoLabel", &View::player_two_label_);
  fields("playerOneWinEffects", &View::player_one_win_effects_)("playerTwoWinEffects", &View::player_two_win_effects_);
  fields("playerOneAvatar", &View::player_one_avatar_)("playerTwoAvatar", &View::player_two_avatar_);
  fields("playerOneButton", &View::player_one_button_)("playerTwoButton", &View::player_two_button_);
}

void FriendlyPvPResultViewModel::OnStart() {
  // Takes which side to open as a pointer to member, so that both buttons share one handler and
  // find their player in the current model.
  const auto open = [this](FriendlyPvPResultModel::Side FriendlyPvPResultModel::*side) {
    return [this, side] {
      // The local pointer keeps the result alive during the callback, even if the row gets another
      // model meanwhile.
      if (const Shared<FriendlyPvPResultModel> result = Model()) ((*result).*side).on_clicked();
    };
  };
  player_one_button_->Clicked().Subscribe(open(&FriendlyPvPResultModel::first)).AddTo(Lifetime());
  player_two_button_->Clicked().Subscribe(open(&FriendlyPvPResultModel::second)).AddTo(Lifetime());
}

void FriendlyPvPResultViewModel::OnModelChanged() {
  const FriendlyPvPResultModel& result = *Model();
  // There is no draw: if the first has not won, the second is named as the winner.
  const std::string& winner = result.first_won ? result.first.name : result.second.name;
  winner_label_->SetLocalisedText("FRIENDLY_BATTLE_WON", {{"Player", NameOrSomebody(winner)}});
  ShowName(player_one_label_, result.first.name);
  ShowName(player_two_label_, result.second.name);
  // Both are set each time, so that no effect remains from a result the row showed before.
  player_one_win_effects_->SetActive(result.first_won);
  player_two_win_effects_->SetActive(!result.first_won);
  // The avatar id is empty for a player who is missing or came without a customisation.
  player_one_avatar_->SetAsset(result.first.avatar_id, AssetType::ProfileAvatar);
  player_two_avatar_->SetAsset(result.second.avatar_id, AssetType::ProfileAvatar);
}

}  // namespace OrvikGames::Tamsic
