#include "clan_chat_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {

void ClanChatViewModel::Describe(Fields<ClanChatViewModel>& fields) {
  using View = ClanChatViewModel;
  fields("noMessagesObject", &View::no_messages_object_)("loadingObject", &View::loading_object_);
  fields("messagesList", &View::messages_list_)("newestButton", &View::newest_button_);
  fields("battleUpButton", &View::battle_up_button_)("battleDownButton", &View::battle_down_button_);
}

void ClanChatViewModel::OnStart() {
  if (!messages_list_) return;
  Forward(messages_list_->EndReached(), &ClanChatModel::on_end_reached);
  messages_list_->VisibleItemsChanged().Subscribe([this] { ShowJumps(); }).AddTo(Lifetime());
  newest_button_->Clicked().Subscribe([this] { messages_list_->ScrollTo(0); }).AddTo(Lifetime());
  const auto up = [this] { JumpToInvitation(messages_list_->VisibleItems().end, 1); };
  const auto down = [this] { JumpToInvitation(messages_list_->VisibleItems().first - 1, -1); };
  battle_up_button_->Clicked().Subscribe(up).AddTo(Lifetime());
  battle_down_button_->Clicked().Subscribe(down).AddTo(Lifetime());
}

void ClanChatViewModel::OnModelChanged() {
  using enum ClanChatModel::LoadState;
  const ClanChatModel& chat = *Model();
  no_messages_object_->SetActive(chat.load_state == NoMessages);
  loading_object_->SetActive(chat.load_state == Loading);
  if (!messages_list_) return;
  messages_.Show(*messages_list_, chat.messages);
  if (chat.shows_newest) messages_list_->ScrollTo(0);
  ShowJumps();
}

// The ways to what is out of sight: the newest message, and open invitations to a battle.
void ClanChatViewModel::ShowJumps() {
  const ItemRange seen = messages_list_->VisibleItems();
  const int count = static_cast<int>(messages_.Models().size());
  const auto has_invitation = [&](int first, int end) {
    for (int i = first; i < end; ++i) {
      if (IsInvitation(i)) return true;
    }
    return false;
  };
  newest_button_->Object().SetActive(messages_list_->FirstInSight() > 2);
  battle_up_button_->Object().SetActive(has_invitation(seen.end, count));
  battle_down_button_->Object().SetActive(has_invitation(0, std::min(seen.first, count)));
}

void ClanChatViewModel::JumpToInvitation(int from, int step) {
  for (int i = from; i >= 0 && i < std::ssize(messages_.Models()); i += step) {
    if (IsInvitation(i)) return messages_list_->ScrollTo(i);
  }
}

bool ClanChatViewModel::IsInvitation(int index) const {
  return dynamic_cast<const FriendlyPvPRequestModel*>(messages_.Models()[index].get()) != nullptr;
}

}  // namespace OrvikGames::Tamsic
