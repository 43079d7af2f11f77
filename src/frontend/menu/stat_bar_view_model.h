#pragma once

#include <string_view>

#include "engine/scene/links.h"

#include "stat_bar_definition.h"

namespace OrvikGames::Tamsic {

class CountupText;
class Image;
class LocalisedText;
struct CountupProgressData;

// One number of the top bar, with its icons.
class StatBarViewModel final : public Component {
 public:
  static void Describe(Fields<StatBarViewModel>& fields);

  void SetStatBarDefinition(Shared<const StatBarDefinition> definition);
  void SetCountupProgress(const CountupProgressData& data);
  void SetIconOverlayText(std::string_view text);
  // Counts from what is shown. Returns how many seconds that takes.
  float SetProgress(int progress, int total);

 private:
  void OnStart() override { ApplyDefinition(); }
  void ApplyDefinition();

  Shared<const StatBarDefinition> bar_definition_;
  Ref<CountupText> countup_text_;
  Ref<LocalisedText> icon_overlay_text_;
  Ref<SceneObject> icon_overlay_image_;
  Ref<Image> left_bitmap_, right_bitmap_, background_;
  // Called when it begins to count.
  WiredCalls on_progress_;
};

}  // namespace OrvikGames::Tamsic
