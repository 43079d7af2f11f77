/*
 * Turns a string into placed lines in two cached steps: shaping the letters with the font, then
 * setting them for a style and a rectangle. Block repeats the second step when either has changed,
 * while a new text or font drops both through Reshape. Drawing and caret places share UpperLeftOf,
 * so that a caret stands where the letters are.
 */
#include "engine/ui/text.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/font.h"
#include "engine/ui/text_markup.h"

namespace OrvikGames::Tamsic {
namespace {

// The three alignments of an axis as 0, a half and 1.
template <class Align>
float ShareOf(Align align) {
  // This relies on the order in which the enums list their values.
  return static_cast<float>(align) / 2;
}

}  // namespace

void Describe(EnumNames<Text::Align>& names) {
  names(Text::Align::Left, "Left")(Text::Align::Centre, "Centre")(Text::Align::Right, "Right");
}

void Describe(EnumNames<Text::VerticalAlign>& names) {
  using enum Text::VerticalAlign;
  names(Top, "Top")(Middle, "Middle")(Bottom, "Bottom");
}

void Text::Describe(Fields<Text>& fields) {
  fields.Inherit<Graphic>()("text", &Text::text_)("font", &Text::font_)("size", &Text::size_)("wrap", &Text::wraps_);
  fields("align", &Text::align_)("verticalAlign", &Text::vertical_align_)("leastSize", &Text::least_size_);
  fields("letterSpacing", &Text::letter_spacing_)("lineSpacing", &Text::line_spacing_)("gradient", &Text::gradient_);
  fields("markup", &Text::has_markup_)("pictures", &Text::pictures_);
}

void Text::SetText(std::string_view text) {
  if (ChangeLayout(text_, text)) Reshape();
}

void Text::SetFont(Shared<const Font> font) {
  if (ChangeLayout(font_, std::move(font))) Reshape();
}

std::string Text::ReadableText() const {
  if (!has_markup_) return text_;
  StyledText styled = ReadMarkup(text_, pictures_.get());
  for (auto picture = styled.pictures.rbegin(); picture != styled.pictures.rend(); ++picture) {
    styled.letters.replace(picture->letter, picture->stand_in.size(), '[' + picture->name + ']');
  }
  return std::move(styled.letters);
}

TextStyle Text::Style() const {
  return {size_, least_size_, letter_spacing_, line_spacing_, ShareOf(align_), wraps_};
}

ShapedText Text::Shape(std::string_view text) const {
  if (!font_ || !font_->typeface) return {};
  return {*font_->typeface, has_markup_ ? ReadMarkup(text, pictures_.get()) : StyledText{std::string(text)}};
}

const ShapedText& Text::Shaped() const {
  if (!shaped_) shaped_ = Shape(text_);
  return *shaped_;
}

void Text::Reshape() {
  // The block is compared by style and size alone, so without the second reset a new text in the
  // same rectangle would show the old lines.
  shaped_.reset();
  block_made_for_.reset();
}

const TextBlock& Text::Block() const {
  const std::pair wanted = {Style(), Object().GetRect().size};
  if (block_made_for_ != wanted) {
    block_ = Shaped().Set(wanted.first, wanted.second);
    block_made_for_ = wanted;
  }
  return block_;
}

Vec2 Text::UpperLeftOf(const TextBlock& block) const {
  // The vertical enum counts from the top, but y grows upwards, so its share is turned round: Top
  // gives 1.
  const Vec2 share = {ShareOf(align_), 1 - ShareOf(vertical_align_)};
  // In a rectangle 100 high, a block of 20 in the middle starts at 50 - 10 + 20 = 60, its upper
  // edge.
  return Object().GetRect().At(share) - block.size * share + Vec2{0, block.size.y};
}

std::vector<CaretPlace> Text::CaretPlaces() const {
  // Where nothing is written yet, the first letter will be as high as a space.
  const ShapedText shaped = text_.empty() ? Shape(" ") : Shaped();
  const Vec2 room = Object().GetRect().size, corner = UpperLeftOf(shaped.Set(Style(), room));
  std::vector<CaretPlace> places = shaped.CaretPlaces(Style(), room);
  // An empty text keeps just the place before the space that was shaped for it; if there are no
  // places, a default one is added.
  if (text_.empty() || places.empty()) places.resize(1);
  for (CaretPlace& place : places) place.rect.min = place.rect.min + corner;
  return places;
}

void Text::Draw(Painter& painter, Colour colour) {
  const TextBlock& block = Block();
  const Vec2 upper_left = UpperLeftOf(block);
  painter.Write(block, upper_left, colour, appearance_, gradient_);
  picture_appearances_.resize(block.pictures.size());
  for (std::size_t i = 0; i < block.pictures.size(); ++i) {
    const auto& [sprite, place, takes_colour] = block.pictures[i];
    // A picture with colours of its own is tinted white, but still fades with the text.
    const Colour tint = takes_colour ? colour : Colour().WithAlpha(colour.alpha);
    if (!sprite->GetTexture()) continue;
    painter.Picture(*sprite->GetTexture(), {upper_left + place.min, place.size}, tint, picture_appearances_[i]);
  }
}

void Text::MeasureLayout(Axis axis) {
  // The height depends on the width that the rectangle has by now, so the horizontal axis must be
  // laid out before the vertical one.
  const float width = axis == Axis::Horizontal ? no_limit : Object().GetRect().size.x;
  preferred_.*Along(axis) = Shaped().Measure(Style(), {width, no_limit}).*Along(axis);
}

}  // namespace OrvikGames::Tamsic
