/*
 * Shows the chat of a clan, with buttons that lead to what is out of sight. A change of the model
 * refills the list and the places of the invitations, then sets the buttons by what is visible;
 * scrolling repeats only that last step. Index 0 is the newest message, so a higher index lies
 * further up.
 */
#include "clan_chat_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {

void ClanChatViewModel::Describe(Fields<ClanChatViewModel>& fields) {
  using View = ClanChatViewModel;
  fields("noMessagesObject", &View::no_messages_object_)("loadingObject", &View::loading_object_);
  fields("messagesList", &View::messages_list_)("newestButton", &View::newest_button_);
  fields("battleUpButton", &View::battle_up_button_)("battleUpButtonLabel", &View::battle_up_button_label_);
  fields("battleDownButton", &View::battle_down_button_)("battleDownButtonLabel", &View::battle_down_button_label_);
}

void ClanChatViewModel::OnStart() {
  if (!messages_list_) return;
  Forward(messages_list_->EndReached(), &ClanChatModel::on_end_reached);
  Forward(newest_button_->Clicked(), &ClanChatModel::on_newest_clicked);
  messages_list_->VisibleItemsChanged().Subscribe([this] { ShowJumps(); }).AddTo(Lifetime());
  newest_button_->Clicked().Subscribe([this] { messages_list_->ScrollTo(0); }).AddTo(Lifetime());
  // ShowJumps hides this button while no invitation lies at or above the end of the visible range,
  // so there is one to dereference here.
  const auto up = [this] { messages_list_->ScrollTo(*InvitationsFrom(messages_list_->VisibleItems().end)); };
  const auto down = [this] {
    // The last invitation before the visible range, which is the nearest one below. It exists for
    // as long as the button is shown.
    messages_list_->ScrollTo(*std::prev(InvitationsFrom(messages_list_->VisibleItems().first)));
  };
  battle_up_button_->Clicked().Subscribe(up).AddTo(Lifetime());
  battle_down_button_->Clicked().Subscribe(down).AddTo(Lifetime());
}

void ClanChatViewModel::OnModelChanged() {
  using enum ClanChatModel::LoadState;
  const ClanChatModel& chat = *Model();
  no_messages_object_->SetActive(chat.load_state == NoMessages);
  loading_object_->SetActive(chat.load_state == Loading);
  // These are indices into chat.messages and go stale with it. Filling them in rising order keeps
  // them sorted, as the binary search needs.
  invitations_.clear();
  for (int i = 0; i < std::ssize(chat.messages); ++i) {
    if (chat.messages[i]->AsInvitation()) invitations_.push_back(i);
  }
  if (!messages_list_) return;
  // Comes before the scrolling and ShowJumps, which both work on the rows of the list.
  messages_.Show(*messages_list_, chat.messages);
  if (chat.shows_newest) messages_list_->ScrollTo(0);
  ShowJumps();
}

// The ways to what is out of sight: the newest message, and open invitations to a battle.
void ClanChatViewModel::ShowJumps() {
  const auto show = [](const Ref<Button>& button, const Ref<LocalisedText>& label, auto count) {
    button->Object().SetActive(count > 0);
    label->SetAmount(static_cast<int>(count));
  };
  const ItemRange seen = messages_list_->VisibleItems();
  // With invitations at 2, 7 and 12 and rows 5 to 9 visible, end is 10: one lies above (12) and
  // one below (2).
  show(battle_up_button_, battle_up_button_label_, invitations_.end() - InvitationsFrom(seen.end));
  show(battle_down_button_, battle_down_button_label_, InvitationsFrom(seen.first) - invitations_.begin());
  newest_button_->Object().SetActive(messages_list_->FirstInSight() > 0);
}

// The first that stands at this place or above.
std::vector<int>::const_iterator ClanChatViewModel::InvitationsFrom(int index) const {
  return std::ranges::lower_bound(invitations_, index);
}

}  // namespace OrvikGames::Tamsic
