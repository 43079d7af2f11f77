#pragma once

#include <vector>

#include "ui/lists/pooled_list.h"

#include "clan_message_views.h"

namespace OrvikGames::Tamsic {

class LayoutGroupPooler;

// The chat of a clan: content/clans/chat.xml. The newest message stands at its lower end.
class ClanChatViewModel final : public ViewModelOf<ClanChatModel> {
 public:
  static void Describe(Fields<ClanChatViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowJumps();
  std::vector<int>::const_iterator InvitationsFrom(int index) const;

  Ref<SceneObject> no_messages_object_, loading_object_;
  Ref<LayoutGroupPooler> messages_list_;
  Ref<Button> newest_button_, battle_up_button_, battle_down_button_;
  Ref<LocalisedText> battle_up_button_label_, battle_down_button_label_;
  MixedList<ClanMessageModel, ClanMessageViewModel::Pool, ClanActionMessageViewModel::Pool,
            FriendlyPvPRequestViewModel::Pool, FriendlyPvPResultViewModel::Pool, ClanOlderMessagesViewModel::Pool>
      messages_{this};
  std::vector<int> invitations_;  // where they stand, the newest first
};

}  // namespace OrvikGames::Tamsic
