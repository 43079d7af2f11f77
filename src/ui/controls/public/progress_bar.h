#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Image;
class Sprite;

// How far something has come, from 0 to 1. Its image says how it fills: see Image::Kind.
class ProgressBar final : public Component {
 public:
  static void Describe(Fields<ProgressBar>& fields);

  float Progress() const { return progress_; }
  void SetProgress(float progress);

 private:
  void OnStart() override { Draw(); }
  void OnAnimated() override { Draw(); }
  void Draw();

  Ref<Image> fill_image_;
  float progress_ = 0;
  // So much of the bar is filled as soon as there is any progress.
  float min_fill_amount_ = 0;
  Shared<const Sprite> progress_sprite_, complete_sprite_;
};

}  // namespace OrvikGames::Tamsic
