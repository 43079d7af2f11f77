/*
 * Turns messages of the backend into models for the rows of the chat. The contents are JSON text:
 * its type is read first, and by that the matching function parses the text again in full and
 * builds its model. CreateNewMessageModel then adds what all kinds share, and gives null for what
 * cannot be shown. Renew and SetReader later change such a model in place.
 */
#include "clan_messages.h"

#include "engine/log/log.h"
#include "frontend/plates/clan_officer.h"
#include "frontend/plates/name_plate_model.h"

namespace OrvikGames::Tamsic {
namespace {

// What the contents of all messages have in common.
struct MessageKind {
  std::string type;

  static void Describe(Fields<MessageKind>& fields) { fields("type", &MessageKind::type); }
};

// Empty if the player is missing; the views put a common text in its place.
std::string NameOf(const std::optional<GetNamePlateResponse>& player) {
  return player ? player->display_name : "";
}

FriendlyPvPResultModel::Side SideOf(const std::vector<GetNamePlateResponse>& players, std::size_t index) {
  // A result may list fewer than two players. The missing side is left empty, and the row can
  // still be shown.
  if (index >= players.size()) return {};
  const auto& looks = players[index].customisation;
  return {players[index].id, players[index].display_name, looks ? looks->avatar : ""};
}

template <class Model>
Shared<Model> Make() {
  return std::make_shared<Model>();
}

Shared<ClanMessageModel> ActionModel(const char* key, const std::optional<GetNamePlateResponse>& player) {
  const auto model = Make<ClanActionMessageModel>();
  model->key = key;
  model->player_name = NameOf(player);
  return model;
}

Shared<ClanMessageModel> TextModel(const ClanMessage& message) {
  const auto model = Make<ClanTextMessageModel>();
  model->text = FromJsonText<TextMessage>(message.contents.message).message;
  if (const auto& member = message.contents.member) {
    model->player_widget = std::make_shared<NamePlateModel>(*member);
    // Stays unset for a member without a clan, and the row then shows that he has no power.
    if (member->clan) model->member_power = member->clan->Power();
  }
  return model;
}

Shared<ClanMessageModel> InvitationModel(const ClanMessage& message) {
  const auto model = Make<FriendlyPvPRequestModel>();
  auto invitation = FromJsonText<PvPRequestMessageContents>(message.contents.message);
  // Has to come before the deadline is read, and takes the message itself because the times depend
  // on it.
  invitation.CalculateTimes(message);
  model->war_id = invitation.war_id;
  model->deadline = invitation.invite_deadline;
  return model;
}

Shared<ClanMessageModel> ResultModel(const std::string& contents) {
  const auto model = Make<FriendlyPvPResultModel>();
  const auto result = FromJsonText<PvPResultMessageContents>(contents);
  model->first = SideOf(result.players, 0);
  model->second = SideOf(result.players, 1);
  // Index 0 means that the first player has won; any other index counts for the second.
  model->first_won = result.winning_team_index == 0;
  return model;
}

Shared<ClanMessageModel> RoleModel(const std::string& contents) {
  const auto change = FromJsonText<ClanRoleChangeMessageContents>(contents);
  // From power 1 to 2 is a promotion. Anything that does not rise, equal powers included, gets the
  // text for a demotion.
  const bool is_promotion = change.old_power < change.new_power;
  return ActionModel(is_promotion ? "CLAN_PROMOTED_MESSAGE" : "CLAN_DEMOTED_MESSAGE", change.target_player);
}

Shared<ClanMessageModel> ModelOf(const ClanMessage& message) {
  const std::string& contents = message.contents.message;
  // There is no default, so that compilers can warn of a type that is added and not handled. The
  // return below serves values outside the enum.
  switch (GetMessageType(message.contents)) {
    case ClanMessageType::Text:
      return TextModel(message);
    case ClanMessageType::BattleInvite:
      return InvitationModel(message);
    case ClanMessageType::BattleResult:
      return ResultModel(contents);
    case ClanMessageType::ClanJoined:
      return ActionModel("CLAN_JOINED_MESSAGE", FromJsonText<ClanJoinLeaveMessageContents>(contents).player);
    case ClanMessageType::ClanLeft:
      return ActionModel("CLAN_LEFT_MESSAGE", FromJsonText<ClanJoinLeaveMessageContents>(contents).player);
    case ClanMessageType::ClanBanCreated:
      return ActionModel("CLAN_BANNED_MESSAGE", FromJsonText<ClanBanMessageContents>(contents).banned_player);
    case ClanMessageType::ClanRoleChanged:
      return RoleModel(contents);
    case ClanMessageType::Invalid:
      return nullptr;
  }
  return nullptr;
}

template <class Model>
bool RenewAs(ClanMessageModel& model, const ClanMessageModel& news) {
  auto* const old = dynamic_cast<Model*>(&model);
  const auto* const same = dynamic_cast<const Model*>(&news);
  // Assigns the whole concrete type; through the base class only the common part would be copied.
  // Callbacks and the flags of SetReader are replaced as well.
  if (old && same) *old = *same;
  return old && same;
}

}  // namespace

ClanMessageType GetMessageType(const ClanMessageContents& contents) {
  // Contents that cannot be read and types that are not known both end up as Invalid, for which no
  // model is made.
  const auto kind = TryFromJsonText<MessageKind>(contents.message);
  return ParseJsonNameOrDefault(kind ? kind->type : "", ClanMessageType::Invalid);
}

Shared<ClanMessageModel> CreateNewMessageModel(const ClanMessage& message) {
  try {
    const Shared<ClanMessageModel> model = ModelOf(message);
    if (!model) return nullptr;
    // Set after ModelOf, so the functions for the single kinds need not care about these fields.
    model->message = message;
    model->deleted = message.deleted_at.has_value();
    model->display_name = NameOf(message.contents.member);
    // One unreadable message is logged and left out, and the rest of its page can still be shown.
    // Other exceptions pass through.
    return model;
  } catch (const JsonError& error) {
    Log::Warning("A message of the chat cannot be read: " + std::string(error.what()));
    return nullptr;
  }
}

bool IsConfirmed(const Shared<ClanMessageModel>& model) {
  // The backend gives the id, so one that the player has just written has none until it comes
  // back.
  return !model->message.message_id.empty();
}

// Tries one type after the other until both models match. If they are of different kinds, the old
// one stays as it is.
void Renew(ClanMessageModel& model, const ClanMessageModel& news) {
  (void)(RenewAs<ClanTextMessageModel>(model, news) || RenewAs<ClanActionMessageModel>(model, news) ||
         RenewAs<FriendlyPvPRequestModel>(model, news) || RenewAs<FriendlyPvPResultModel>(model, news));
}

void SetReader(ClanMessageModel& model, const PlayerProfile& reader) {
  // Has to run again after Renew, which overwrites this flag and may_moderate with those of the
  // fresh model.
  model.is_player = reader.id == model.message.contents.member_id;
  auto* const text = dynamic_cast<ClanTextMessageModel*>(&model);
  // Only text messages can be moderated, so other kinds have no such flag to set.
  if (text) text->may_moderate = IsClanOfficer(reader);
}

}  // namespace OrvikGames::Tamsic
