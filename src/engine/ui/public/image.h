#pragma once

#include <utility>

#include "engine/draw/texture.h"
#include "engine/layout/layout_element.h"
#include "engine/records/enum_names.h"
#include "engine/ui/renderer.h"

namespace OrvikGames::Tamsic {

// A sprite, tinted by its colour. Without one, what is solid or filled is plain, and the rest shows nothing.
class Image : public Renderer, public ILayoutElement {
 public:
  enum class Kind {
    Simple,
    Sliced,  // a share of it is a shorter one, with all its corners
    Solid,   // just its colour
    // A share of it: from the left, from the bottom, or clockwise from the top; reversed, the other way.
    FilledHorizontal,
    FilledVertical,
    FilledRadial,
  };

  static void Describe(Fields<Image>& fields);

  // None if its texture was destroyed.
  Shared<const Sprite> GetSprite() const { return sprite_ && sprite_->GetTexture() ? sprite_ : nullptr; }
  void SetSprite(Shared<const Sprite> sprite) {
    if (ChangeLayout(sprite_, std::move(sprite))) ForgetBuiltMaterial();
  }
  // Shown in place of the sprite for as long as it is set.
  void SetOverrideSprite(Shared<const Sprite> sprite) { ChangeLayout(override_sprite_, std::move(sprite)); }
  const Sprite* ShownSprite() const;

  float FillAmount() const { return fill_amount_; }
  // From 0 to 1; what is no number counts as 0.
  void SetFillAmount(float amount);
  void SetKeepsAspect(bool keeps) { Change(keeps_aspect_, keeps); }

  void Draw(Painter& painter, Colour colour) override;

  // It asks for the size of its sprite; a sliced one, for room for its borders.
  LayoutSizes SizesAlong(Axis axis) const override;

 private:
  // `rect` is for what is not sliced.
  void DrawLayer(Painter& painter, const Texture* texture, const Rect& rect, Colour colour, Appearance& appearance);
  void DrawRadial(Painter& painter, const Texture* texture, const Rect& rect, Colour colour, Appearance& appearance);

  Shared<const Sprite> sprite_, override_sprite_;
  Kind kind_ = Kind::Simple;
  float fill_amount_ = 1;
  bool is_reversed_ = false, keeps_aspect_ = false;
};

void Describe(EnumNames<Image::Kind>& names);

// A texture as it is, stretched over the rectangle.
class RawImage final : public Graphic {
 public:
  static void Describe(Fields<RawImage>& fields);

  // None if it was destroyed.
  Shared<const Texture> GetTexture() const { return texture_ && !texture_->IsDestroyed() ? texture_ : nullptr; }
  void SetTexture(Shared<const Texture> texture) { Change(texture_, std::move(texture)); }

  void Draw(Painter& painter, Colour colour) override;

 private:
  Shared<const Texture> texture_;
};

}  // namespace OrvikGames::Tamsic
