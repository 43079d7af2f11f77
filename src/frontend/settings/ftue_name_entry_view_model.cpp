#include "ftue_name_entry_view_model.h"

#include "api/records/player_profile.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void FTUENameEntryViewModel::Describe(Fields<FTUENameEntryViewModel>& fields) {
  using View = FTUENameEntryViewModel;
  fields("playerNameInputField", &View::player_name_input_field_)("onwardsButton", &View::onwards_button_);
}

void FTUENameEntryViewModel::OnEnable() {
  player_name_input_field_->Select();
}

void FTUENameEntryViewModel::OnStart() {
  onwards_button_->Clicked()
      .Subscribe([this] { DialogContentRoot::Close(Object(), DialogResult::Abort); })
      .AddTo(Lifetime());
  repository_->LatestPlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { Follow(*profile); })
      .AddTo(Lifetime());
}

void FTUENameEntryViewModel::Follow(const PlayerProfile& profile) {
  const std::string name = profile.display_name.value_or("");
  onwards_button_->SetInteractable(!name.empty());
  player_name_input_field_->SetText(name);
}

}  // namespace OrvikGames::Tamsic
