/*
 * Draws an image with a material that carries an adjustable multiplier.
 */
#include "ui/controls/faded_image.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void FadedImage::Describe(Fields<FadedImage>& fields) {
  fields.Inherit<Image>()("multiplier", &FadedImage::multiplier_);
}

void FadedImage::SetMultiplier(float multiplier) {
  // Only a real change discards the built material.
  if (Change(multiplier_, multiplier)) ForgetBuiltMaterial();
}

Shared<const Material> FadedImage::BuildMaterial(const Shared<const Material>& material) {
  // Zero means that the given material is used as it is.
  if (multiplier_ == 0) return material;
  // The multiplier goes into a copy, since others may share the original.
  const auto faded = material ? std::make_shared<Material>(*material) : std::make_shared<Material>();
  faded->Set("_Multiplier", multiplier_);
  return faded;
}

}  // namespace OrvikGames::Tamsic
