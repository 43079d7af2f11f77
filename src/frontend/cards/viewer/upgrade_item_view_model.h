#pragma once

#include "engine/geometry/colour.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "upgrade_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class EventTrigger;
class Image;
struct IdToColourMapping;
struct IdToIconMapping;
struct IdToTextMapping;

// A level on the path of the upgrade screen. Pressing it leads there, pressing its trait explains that, and holding it
// tells what it raises.
class UpgradeItemViewModel final : public ViewModelOf<UpgradeItemModel> {
 public:
  class Pool;

  static void Describe(Fields<UpgradeItemViewModel>& fields);

  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // What the tables know it by.
  std::string RaisedValue() const;
  TooltipHandle Explain() const;

  Ref<Button> level_button_, trait_button_;
  Ref<EventTrigger> tooltip_button_;
  Ref<Image> icon_image_, highlight_image_, path_right_image_;
  Ref<DownloadedSprite> trait_sprite_;
  Ref<SceneObject> applied_object_, pulse_object_, cosmetic_object_, socket_object_;
  Shared<const IdToIconMapping> upgrade_icon_mapping_;
  Shared<const IdToTextMapping> upgrade_name_mapping_;
  Shared<const IdToColourMapping> state_colour_mapping_;
  Colour applied_colour_, locked_colour_, applied_path_colour_, locked_path_colour_;
};

class UpgradeItemViewModel::Pool final : public CustomComponentMemoryPool<UpgradeItemViewModel> {
  void OnDespawned(UpgradeItemViewModel& item) override { item.UnloadResources(); }
};

}  // namespace OrvikGames::Tamsic
