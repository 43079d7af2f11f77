/*
 * Declares the two support dialogs and the issue types they work with. The centre prepares a
 * request, and the creation dialog completes it with the type the player has picked.
 */
#pragma once

#include "engine/records/enum_names.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class DropDown;
class GameStateRepository;
class IAudioService;
class IDialogService;
class IGameConfig;
class IGameLogger;
class IHelpDesk;

// The order is part of the contract: a dropdown index is cast straight to this type. Undefined
// must stay first, as index 0 stands for no choice.
enum class SupportIssueType { Undefined, Account, Payment, Bug, Abuse, Gameplay, Feedback };

void Describe(EnumNames<SupportIssueType>& names);

// Leads to answers, to the player's requests, and to a new one.
class SupportCenterUIHandler final : public Component {
 public:
  static void Describe(Fields<SupportCenterUIHandler>& fields);

 private:
  void OnStart() override;
  void CreateTicket();

  Need<IHelpDesk> help_desk_{this};
  Need<IDialogService> dialogs_{this};
  Need<const GameStateRepository> repository_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Ref<Button> faq_button_, create_ticket_button_, my_tickets_button_;
};

// Asks first what it is about.
class SupportTicketCreationUIHandler final : public Component {
 public:
  static void Describe(Fields<SupportTicketCreationUIHandler>& fields);

 private:
  // Runs at each opening and clears the former choice, whereas OnStart() connects the button just
  // once.
  void OnEnable() override;
  void OnStart() override;
  void Select(int index);
  void CreateTicket();

  Need<IHelpDesk> help_desk_{this};
  Need<IAudioService> audio_{this};
  Need<IGameLogger> logger_{this};
  Ref<DropDown> issue_type_dropdown_;
  Ref<Button> create_ticket_button_;
  // Written only by Select(), which sets the button's state along with it, so the two agree.
  SupportIssueType selected_issue_type_ = SupportIssueType::Undefined;
};

}  // namespace OrvikGames::Tamsic
