#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IResourceLoaderService;
struct IdToIconMapping;
struct IdToWeakIconMapping;

// Shows on the image beside it what a table has for an id:
//
//   <image name="currencyIcon"><MappedSpriteImage idToIconMapping="tables/currencyIcons"/></image>
class MappedSpriteImage final : public Component {
 public:
  static void Describe(Fields<MappedSpriteImage>& fields);

  // The image stays as it is if no table has the id. The default, by its id in the container, is shown while a picture
  // is loaded.
  void SetSprite(const std::string& id, const std::string& default_sprite = {});

 private:
  void OnDisable() override { asset_.Clear(); }

  OptionalNeed<IResourceLoaderService> resource_service_{this};
  Shared<const IdToIconMapping> id_to_icon_mapping_;
  Shared<const IdToWeakIconMapping> id_to_weak_icon_mapping_;
  SubscriptionSlot asset_;
};

}  // namespace OrvikGames::Tamsic
