#pragma once

#include <optional>

#include "engine/lifetime/delegate.h"
#include "engine/time/time.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedTimestamp;

// The player has invited his clan to a battle.
struct BattleRequestModel {
  bool is_open = false;
  std::optional<Instant> deadline;  // none until the invitation stands in the chat
  Delegate<> on_cancel_clicked;
};

// Waits in front of whatever screen of the menu is there, and is the only way on.
class BattleRequestViewModel final : public ViewModelOf<BattleRequestModel> {
 public:
  static void Describe(Fields<BattleRequestViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> request_dialog_;
  Ref<LocalisedTimestamp> request_countdown_;
  Ref<Button> request_cancel_button_;
};

}  // namespace OrvikGames::Tamsic
