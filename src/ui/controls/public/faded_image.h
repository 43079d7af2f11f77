#pragma once

#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

// An image that can fade away from 0 to 1, whatever its colour and its material: for what has been claimed.
class FadedImage final : public Image {
 public:
  static void Describe(Fields<FadedImage>& fields);

  float Multiplier() const { return multiplier_; }
  void SetMultiplier(float multiplier);

 private:
  Shared<const Material> BuildMaterial(const Shared<const Material>& material) override;

  float multiplier_ = 0;
};

}  // namespace OrvikGames::Tamsic
