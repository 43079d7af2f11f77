#include "engine/ui/text.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/font.h"

namespace OrvikGames::Tamsic {
namespace {

// The three alignments of an axis as 0, a half and 1.
template <class Align>
float ShareOf(Align align) {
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
  fields("align", &Text::align_)("verticalAlign", &Text::vertical_align_);
  fields("letterSpacing", &Text::letter_spacing_)("lineSpacing", &Text::line_spacing_);
}

void Text::SetText(std::string_view text) {
  if (Change(text_, text)) block_style_.reset();
}

void Text::SetFont(Shared<const Font> font) {
  if (Change(font_, std::move(font))) block_style_.reset();
}

const TextBlock& Text::Block() const {
  const TextStyle style = {size_, letter_spacing_, line_spacing_, ShareOf(align_),
                           wraps_ ? std::optional(Object().GetRect().size.x) : std::nullopt};
  if (block_style_ != style) {
    block_ = font_ && font_->typeface ? TextBlock::Of(*font_->typeface, text_, style) : TextBlock();
    block_style_ = style;
  }
  return block_;
}

void Text::Draw(Painter& painter, Colour colour) {
  const TextBlock& block = Block();
  const Vec2 share = {ShareOf(align_), 1 - ShareOf(vertical_align_)};
  const Vec2 lower_left = Object().GetRect().At(share) - block.size * share;
  painter.Write(block, lower_left + Vec2{0, block.size.y}, colour, appearance_);
}

}  // namespace OrvikGames::Tamsic
