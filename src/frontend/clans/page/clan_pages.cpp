/*
 * Opens the clan screen as a floating dialog that may be stacked more than once, and keeps one
 * page request at a time.
 */
#include "frontend/clans/page/clan_pages.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

#include "clan_page.h"
#include "clan_page_view_model.h"

namespace OrvikGames::Tamsic {

void ClanPages::ShowClanScreen(const std::string& clan_id) {
  const auto page = std::make_shared<ClanPage>(*this, clan_id);
  // The lambda shares ownership of the page, so the page lives while the dialog can ask for its
  // models.
  ShowDialogParameters parameters = DialogOf(ContentSceneNames::clan_screen, Defer([page] { return page->Models(); }));
  parameters.allow_duplicates_in_stack = parameters.floating_dialog = true;
  parameters.finished = &UnloadResources<ClanPageViewModel>;
  page->SetDialog(dialogs_->ShowDialog(std::move(parameters)));
}

void ClanPages::SendOne(const Observable<Unit>& request) {
  // A request that comes while another is under way is dropped, not queued.
  if (request_.IsDisposed()) request_ = request.Subscribe();
}

}  // namespace OrvikGames::Tamsic
