#include "ftue_name_entry_view_model.h"

#include <utility>

#include "api/records/player_profile.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/split.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void FTUENameEntryViewModel::Describe(Fields<FTUENameEntryViewModel>& fields) {
  using View = FTUENameEntryViewModel;
  fields("playerNameInputField", &View::player_name_input_field_)("onwardsButton", &View::onwards_button_);
}

void FTUENameEntryViewModel::OnEnable() {
  has_name_ = true;  // only one that comes from now on leads on
  const auto can_go_on = [this](const std::string& text) { onwards_button_->SetInteractable(!Trim(text).empty()); };
  (player_name_input_field_->Changed() | StartWith(player_name_input_field_->GetText()))
      .Subscribe(can_go_on)
      .AddTo(EnablePeriod());
  repository_->LatestPlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { Follow(*profile); })
      .AddTo(EnablePeriod());
  const auto go_on = [this] {
    if (has_name_) GoOn();
  };
  onwards_button_->Clicked().Subscribe(go_on).AddTo(EnablePeriod());
  player_name_input_field_->Select();
}

// The press on the button has ended the writing, and so sent the name. Its answer leads on, or else the player would
// have to press twice.
void FTUENameEntryViewModel::Follow(const PlayerProfile& profile) {
  const std::string name = profile.display_name.value_or("");
  player_name_input_field_->SetText(name);
  const bool had_name = std::exchange(has_name_, !name.empty());
  if (has_name_ && !had_name) GoOn();
}

void FTUENameEntryViewModel::GoOn() {
  DialogContentRoot::Close(Object(), DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
