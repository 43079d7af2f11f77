/*
 * Draws a sprite, a texture or a plain area into the rectangle of its object, whole or in part.
 * Image::Draw picks the sprite and the room, then calls DrawLayer once, or once for every layer
 * that the material yields. DrawLayer turns the fill amount into a part of the unit square, and
 * passes unfinished radial fills on to DrawRadial.
 */
#include "engine/ui/image.h"

#include <numbers>
#include <vector>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {
namespace {

Rect Fitted(const Sprite& sprite, const Rect& room) {
  const Vec2 factors = room.size / sprite.Size();
  const Vec2 size = sprite.Size() * std::min(factors.x, factors.y);
  // The smaller factor keeps all of the sprite inside, and its pivot shares out the rest: 100 x 50
  // in a room of 200 x 200 becomes 200 x 100, with 100 of height left over, half of it below if
  // the pivot is in the middle.
  return {room.min + (room.size - size) * sprite.Pivot(), size};
}

// Where a hand that has gone this share of the way round meets the edge of the unit square.
Vec2 EdgeAt(float turn, bool is_clockwise) {
  const float angle = turn * 2 * std::numbers::pi_v<float>;
  const Vec2 hand = {is_clockwise ? std::sin(angle) : -std::sin(angle), std::cos(angle)};
  // Dividing by the longer component stretches the hand from the circle to the square. Turn 0
  // gives (0.5, 1), the middle of the top; clockwise, 0.125 gives the corner (1, 1) and 0.25 gives
  // (1, 0.5).
  return Vec2{0.5f, 0.5f} + hand * (0.5f / std::max(std::abs(hand.x), std::abs(hand.y)));
}

}  // namespace

void Describe(EnumNames<Image::Kind>& names) {
  using enum Image::Kind;
  names(Simple, "Simple")(Sliced, "Sliced")(Solid, "Solid");
  names(FilledHorizontal, "FilledHorizontal")(FilledVertical, "FilledVertical")(FilledRadial, "FilledRadial");
}

void Image::Describe(Fields<Image>& fields) {
  fields.Inherit<Renderer>()("sprite", &Image::sprite_)("kind", &Image::kind_)("keepAspect", &Image::keeps_aspect_);
  fields("fillAmount", &Image::fill_amount_)("reversed", &Image::is_reversed_);
}

const Sprite* Image::ShownSprite() const {
  // An override without a texture is passed over in favour of the usual sprite.
  return override_sprite_ && override_sprite_->GetTexture() ? override_sprite_.get() : GetSprite().get();
}

void Image::SetFillAmount(float amount) {
  Change(fill_amount_, Clamp(amount, 0, 1));
}

void Image::Draw(Painter& painter, Colour colour) {
  const Sprite* const sprite = kind_ == Kind::Solid ? nullptr : ShownSprite();
  // The other kinds do without a sprite and become a plain area in their colour.
  if (!sprite && (kind_ == Kind::Simple || kind_ == Kind::Sliced)) return;
  const Rect& room = Object().GetRect();
  const Rect rect = sprite && keeps_aspect_ ? Fitted(*sprite, room) : room;
  if (!BuiltMaterial()) return DrawLayer(painter, sprite ? sprite->GetTexture() : nullptr, rect, colour, appearance_);
  for (Finish::Layer& layer : Layers(sprite ? sprite->SharedTexture() : nullptr, colour)) {
    DrawLayer(painter, layer.texture.get(), rect, layer.colour, layer.appearance);
  }
}

void Image::DrawLayer(Painter& painter, const Texture* texture, const Rect& rect, Colour colour,
                      Appearance& appearance) {
  // Clamped again, since the field can also be filled through Describe, which does not pass
  // SetFillAmount.
  const float amount = Clamp(fill_amount_, 0, 1);
  if (texture && kind_ == Kind::Sliced) {
    // Sliced pictures fill along the width and use the object's whole rectangle, whatever
    // keepAspect says. Reversed at 0.3, the part runs from 0.7 to 1.
    const Rect part = {{is_reversed_ ? 1 - amount : 0, 0}, {amount, 1}};
    return painter.Sliced(*texture, Object().GetRect(), colour, appearance, part);
  }
  // A full turn is the whole rectangle, so it takes the simpler way below.
  if (kind_ == Kind::FilledRadial && amount < 1) return DrawRadial(painter, texture, rect, colour, appearance);
  Rect part = {{0, 0}, {1, 1}};
  if (kind_ == Kind::FilledHorizontal || kind_ == Kind::FilledVertical) {
    const auto axis = kind_ == Kind::FilledVertical ? &Vec2::y : &Vec2::x;
    part.min.*axis = is_reversed_ ? 1 - amount : 0;
    part.size.*axis = amount;
  }
  const Material* const material = BuiltMaterial();
  const float top = material ? 1 - Clamp(material->Number("_MaskOffset"), 0, 1) : 1;
  // The material can cut off the top: an offset of 0.25 leaves what is below 0.75. A reversed
  // vertical fill of 0.2 starts at 0.8, above that cut, and the maximum turns its negative height
  // into 0.
  part.size.y = std::max(std::min(part.Max().y, top) - part.min.y, 0.f);
  if (texture) return painter.Picture(*texture, rect, colour, appearance, part);
  painter.Fill({rect.At(part.min), rect.size * part.size}, colour);
}

LayoutSizes Image::SizesAlong(Axis axis) const {
  const Sprite* const sprite = kind_ == Kind::Solid ? nullptr : ShownSprite();
  if (!sprite) return {};
  const auto& [left, top, right, bottom] = sprite->GetTexture()->GetBorders();
  // A sliced picture asks for no more than its borders, as what is between them can stretch.
  const Vec2 size = kind_ == Kind::Sliced ? Vec2{left + right, top + bottom} : sprite->Size();
  return {.preferred = size.*Along(axis)};
}

void Image::DrawRadial(Painter& painter, const Texture* texture, const Rect& rect, Colour colour,
                       Appearance& appearance) {
  constexpr float eighth = 0.125f;  // from the middle of a side to a corner
  const float amount = Clamp(fill_amount_, 0, 1);
  std::vector<Corner> corners;
  // Steps of an eighth end at the corners and the middles of the sides, so no triangle cuts across
  // a corner. An amount of 0.3 takes three: to 0.125, to 0.25 and to 0.3. With 0 the list stays
  // empty.
  for (float turn = 0; turn < amount; turn += eighth) {
    const Vec2 from = EdgeAt(turn, !is_reversed_), to = EdgeAt(std::min(turn + eighth, amount), !is_reversed_);
    for (const Vec2 uv : {Vec2{0.5f, 0.5f}, from, to}) corners.push_back({Vec3(rect.At(uv)), uv, colour});
  }
  painter.Triangles(texture, corners, appearance, rect.size);
}

void RawImage::Describe(Fields<RawImage>& fields) {
  fields.Inherit<Graphic>()("texture", &RawImage::texture_);
}

void RawImage::Draw(Painter& painter, Colour colour) {
  if (texture_) painter.Picture(*texture_, Object().GetRect(), colour, appearance_);
}

}  // namespace OrvikGames::Tamsic
