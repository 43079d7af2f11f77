/*
 * Looks up clan dedications by id in the list that the repository streams, and shows the info
 * dialog for one of them.
 */
#include "frontend/clans/settings/clan_dedications.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "clan_settings_models.h"

namespace OrvikGames::Tamsic {

Observable<ClanDedication> ClanDedications::Find(const Observable<std::string>& ids) const {
  const auto find = [](const Shared<const ClanDedicationsResponse>& all, const std::string& id) {
    const auto found = std::ranges::find(all->dedications, id, &ClanDedication::id);
    // An id that is not in the list gives a default dedication, not an error.
    return found == all->dedications.end() ? ClanDedication() : *found;
  };
  // The search runs again when the list or the id changes; Distinct holds back a result equal to
  // the one before, as after a refresh that left this dedication alone.
  return CombineLatest(repository_->ClanDedications(), ids, find) | Distinct();
}

void ClanDedications::ShowClanDedicationInfo(const ClanDedication& dedication) const {
  const auto model = std::make_shared<ClanDedicationInfoDialogModel>(ClanDedicationInfoDialogModel{dedication});
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_dedication_info_dialog, Return(model)));
}

}  // namespace OrvikGames::Tamsic
