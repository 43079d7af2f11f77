#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/draw/shaped_text.h"
#include "engine/layout/layout_element.h"
#include "engine/records/enum_names.h"
#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

struct Font;
struct TextPictures;

// Lines of text, placed within the rectangle of their object. With a least size, a text that is too long for that
// shrinks, and then ends in "…"; without one it reaches beyond.
class Text final : public Graphic, public ILayoutElement {
 public:
  enum class Align { Left, Centre, Right };
  enum class VerticalAlign { Top, Middle, Bottom };

  static constexpr float no_limit = std::numeric_limits<float>::infinity();

  static void Describe(Fields<Text>& fields);

  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);
  // Whether what text_markup.h tells of counts. It is for texts of the game, never for what players have written.
  bool HasMarkup() const { return has_markup_; }
  // Without its markup, and with pictures as their names: "12 [coins]".
  std::string ReadableText() const;

  void SetFont(Shared<const Font> font);
  float LeastSize() const { return least_size_; }
  void SetLeastSize(float size) { ChangeLayout(least_size_, size); }
  void SetWraps(bool wraps) { ChangeLayout(wraps_, wraps); }
  void SetAlign(Align align) { Change(align_, align); }
  void SetVerticalAlign(VerticalAlign align) { Change(vertical_align_, align); }
  void SetGradient(const CornerColours& gradient) { Change(gradient_, gradient); }

  // What any text would take up here, also on a template. An empty one takes nothing.
  float WidthOf(std::string_view text, float height = no_limit) const { return Measure(text, {no_limit, height}).x; }
  float HeightOf(std::string_view text, float width) const { return Measure(text, {width, no_limit}).y; }

  // As it is shown at the present size of its rectangle.
  const TextBlock& Block() const;
  // In the space of its object; at least one.
  std::vector<CaretPlace> CaretPlaces() const;

  void Draw(Painter& painter, Colour colour) override;

  // It asks for one line, and at the width that it then gets, for as many as it needs.
  void MeasureLayout(Axis axis) override;
  LayoutSizes SizesAlong(Axis axis) const override { return {.preferred = preferred_.*Along(axis)}; }

 private:
  void OnAnimated() override { MarkLayout(); }

  TextStyle Style() const;
  ShapedText Shape(std::string_view text) const;
  const ShapedText& Shaped() const;
  Vec2 Measure(std::string_view text, Vec2 room) const { return Shape(text).Measure(Style(), room); }
  void Reshape();
  Vec2 UpperLeftOf(const TextBlock& block) const;

  std::string text_;
  Shared<const Font> font_;
  Shared<const TextPictures> pictures_;
  float size_ = 36, least_size_ = 0, letter_spacing_ = 0, line_spacing_ = 0;
  Align align_ = Align::Centre;
  VerticalAlign vertical_align_ = VerticalAlign::Middle;
  bool wraps_ = true, has_markup_ = false;
  CornerColours gradient_;
  Vec2 preferred_;

  // Both are none while they are out of date.
  mutable std::optional<ShapedText> shaped_;
  mutable std::optional<std::pair<TextStyle, Vec2>> block_made_for_;
  mutable TextBlock block_;
  std::vector<Appearance> picture_appearances_;
};

void Describe(EnumNames<Text::Align>& names);
void Describe(EnumNames<Text::VerticalAlign>& names);

}  // namespace OrvikGames::Tamsic
