/*
 * Supplies the objectives button with its badge and click action, opens the screen, and reports
 * objectives as seen while that is open. The badge joins the free pack, the video pack and the
 * service's own badge. FollowVideoPack and Open share the video pack's flags: the first raises the
 * news, the second lowers it once the dialog is there.
 */
#include "objectives_button.h"

#include <functional>

#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/store/packs/gacha_models.h"
#include "ui/dialogs/dialog_content_root.h"

#include "game_objectives_service.h"
#include "objectives_models.h"

namespace OrvikGames::Tamsic {

void ObjectivesButton::OnInitialise() {
  const auto state = [](const Shared<FreePackModel>& pack) { return pack->state; };
  (packs_->CreateAdFreePackModel() | Map(state) | Distinct())
      .Subscribe([this](FreePackState state) { FollowVideoPack(state); })
      .AddTo(subscriptions_);
}

// Videos come and go in between.
void ObjectivesButton::FollowVideoPack(FreePackState state) {
  // Only Locked forgets that the pack was seen: Open, seen, Locked, Open is news twice, but a
  // return to Open from another state is not.
  if (state == FreePackState::Locked) was_video_pack_seen_ = false;
  is_video_pack_news_.Set(state == FreePackState::Open && !was_video_pack_seen_);
}

Observable<Shared<ObjectivesButtonModel>> ObjectivesButton::CreateObjectivesButtonModel() {
  const auto is_due = [](const Shared<FreePackModel>& pack) {
    return pack->enabled && pack->state == FreePackState::Open;
  };
  const auto has_any = [](bool has_free_pack, bool has_video_pack, bool has_objectives) {
    return has_free_pack || has_video_pack || has_objectives;
  };
  const auto make = [this](bool badge) {
    return std::make_shared<ObjectivesButtonModel>(
        ObjectivesButtonModel{.objectives_badge = badge, .on_objectives_clicked = [this] { Open(); }});
  };
  return CombineLatest(packs_->CreateFreePackModel() | Map(is_due) | Distinct(), is_video_pack_news_,
                       objectives_->ObjectiveBadgeText(), has_any) |
         Distinct() | Map(make);
}

void ObjectivesButton::Open() {
  ShowDialogParameters screen = DialogOf(ContentSceneNames::objectives, objectives_->GetObjectiveScreenViewModel());
  screen.floating_dialog = true;
  const Shared<IDialog> dialog = dialogs_->ShowDialog(screen);
  // Without a dialog the player has seen nothing, so the badge and the unseen flags stay.
  if (!dialog) return;
  MarkSeenWhileOpen(*dialog);
  // Has to read the news before the next line clears it. A second visit, with no news left, keeps
  // the earlier true.
  was_video_pack_seen_ |= is_video_pack_news_.Value();
  is_video_pack_news_.Set(false);
}

// What comes while the player looks on is no news to him either.
void ObjectivesButton::MarkSeenWhileOpen(const IDialog& screen) {
  const auto mark = [this] { marking_.SubscribeTo(objectives_->MarkObjectivesSeen() | RetryQuietly()); };
  mark();
  // The first answer is skipped because the call above covers it. The filter ignores the change
  // back to false that marking brings about.
  looking_on_.SubscribeTo(objectives_->HasUnseen() | Skip(1) | Filter(std::identity()), mark);
  closing_.SubscribeTo(screen.Result(), [this] { looking_on_.Clear(); });
}

}  // namespace OrvikGames::Tamsic
