/*
 * Plays the clip of a pack that flies from the place of the press to the middle. The clip drives
 * way_, from which the picture's position follows; Play() waits until the clip has ended or the
 * hurry button has stopped it.
 */
#include "pack_opening.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {

void PackOpening::Describe(Fields<PackOpening>& fields) {
  fields("packImage", &PackOpening::pack_image_)("animation", &PackOpening::animation_);
  fields("hurryButton", &PackOpening::hurry_button_)("way", &PackOpening::way_);
}

void PackOpening::OnStart() {
  hurry_button_->Clicked().Subscribe([this] { animation_->Stop(); }).AddTo(Lifetime());
}

Routine PackOpening::Play(PressedPack::Press pack) {
  const Shared<const Clip> clip = animation_->DefaultClip();
  const Canvas* const canvas = Object().FindAbove<Canvas>();
  if (!clip || !canvas) co_return;
  // Cleared first, or a pack without a position would start where the last one did.
  start_ = {};
  if (pack.position) start_ = canvas->ScreenToLocal(Object(), *pack.position).value_or(start_);
  pack_image_->SetAsset(pack.picture, AssetType::ShopPackImage);
  // Runs however the routine ends, even if it is dropped halfway, and leaves the objects as in the
  // clip's last moment.
  const Subscription end([this, clip] {
    animation_->Stop();
    animation_->Sample(*clip, clip->length);
  });
  animation_->PlayClip(clip);
  co_await Until([this] { return !animation_->IsPlaying(); });
}

void PackOpening::OnAnimated() {
  // From a start at (200, -400), a way_ of 0.25 gives (150, -300), and 1 gives the middle.
  pack_image_->Object().SetLocalPosition(Vec3(start_ * (1 - way_), 0));
}

}  // namespace OrvikGames::Tamsic
