#pragma once

#include <optional>
#include <vector>

#include "foundation/views/view_model.h"

#include "battle_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class ConfigurableButton;
class PaginatedScroller;
class WarButtonViewModel;

// The screen of battles: content/home/screen.xml.
class BattleScreenViewModel final : public ViewModelOf<BattleScreenModel> {
 public:
  static void Describe(Fields<BattleScreenViewModel>& fields);

 private:
  // A way to the mode that the screen begins with, put off until that is known.
  struct Start {
    BattleModeScroll scroll;
    BattleMode from;
  };

  void OnStart() override;
  void OnModelChanged() override;
  template <class Summary>
  void ShowPage(BattleMode mode, Shared<Summary> BattleScreenModel::*summary);
  void ShowWarButton();

  void Scroll(const BattleModeScroll& scroll);
  BattleMode ModeInView() const;

  Ref<PaginatedScroller> battle_mode_scroller_;
  // In the order of the modes. Each shows its own summary.
  std::vector<Ref<SceneObject>> pages_;
  Ref<Button> previous_screen_, next_screen_, news_button_, war_button_;
  Ref<WarButtonViewModel> war_button_view_model_;
  // Either of them, as the configuration says. Beside the pass, a pack that is full has no room for its name.
  Ref<SceneObject> battlepass_, kill_pack_, kill_pack_name_;

  Shared<BattleScreenModel> shown_;
  bool follows_scrolls_ = false;
  std::optional<Start> start_;
};

}  // namespace OrvikGames::Tamsic
