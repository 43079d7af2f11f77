/*
 * Puts the sprite for an id on the Image of the same object. SetSprite tries the table of ready
 * icons first, then the table of asset paths, whose sprite arrives through the subscription held
 * in asset_.
 */
#include "ui/controls/mapped_sprite_image.h"

#include "assets/i_resource_loader_service.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void MappedSpriteImage::Describe(Fields<MappedSpriteImage>& fields) {
  fields("idToIconMapping", &MappedSpriteImage::id_to_icon_mapping_);
  fields("idToWeakIconMapping", &MappedSpriteImage::id_to_weak_icon_mapping_);
}

void MappedSpriteImage::SetSprite(const std::string& id, const std::string& default_sprite) {
  const Ref<Image> image = Object().GetComponent<Image>();
  // Drops a load that is still under way, so that its sprite cannot later replace the one for this
  // id.
  asset_.Clear();
  const auto icon = id_to_icon_mapping_ ? id_to_icon_mapping_->GetIconForObjectiveId(id, /*fallback=*/false) : nullptr;
  if (icon) return image->SetSprite(icon);
  // Without the optional service, only the ready icons can be shown.
  if (!id_to_weak_icon_mapping_ || !resource_service_) return;
  const std::string path =
      DataFor(id_to_weak_icon_mapping_->id_to_weak_icons, id, &IdToWeakIconMapping::IdToWeakIcon::asset_path, {});
  if (path.empty()) return;
  asset_.SubscribeTo(resource_service_->LoadSprite(path, default_sprite),
                     [image](const Shared<const Sprite>& sprite) { image->SetSprite(sprite); });
}

}  // namespace OrvikGames::Tamsic
