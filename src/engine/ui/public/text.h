#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/text_block.h"
#include "engine/records/enum_names.h"
#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

struct Font;

// Lines of text, placed within the rectangle of their object. What does not fit reaches beyond it.
class Text final : public Graphic {
 public:
  enum class Align { Left, Centre, Right };
  enum class VerticalAlign { Top, Middle, Bottom };

  static void Describe(Fields<Text>& fields);

  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);
  void SetFont(Shared<const Font> font);
  void SetSize(float size) { Change(size_, size); }
  void SetWraps(bool wraps) { Change(wraps_, wraps); }
  void SetAlign(Align align) { Change(align_, align); }
  void SetVerticalAlign(VerticalAlign align) { Change(vertical_align_, align); }

  // As it is shown at the present width.
  const TextBlock& Block() const;

  void Draw(Painter& painter, Colour colour) override;

 private:
  std::string text_;
  Shared<const Font> font_;
  float size_ = 36, letter_spacing_ = 0, line_spacing_ = 0;
  Align align_ = Align::Centre;
  VerticalAlign vertical_align_ = VerticalAlign::Middle;
  bool wraps_ = true;

  mutable TextBlock block_;
  mutable std::optional<TextStyle> block_style_;  // none while the block is out of date
};

void Describe(EnumNames<Text::Align>& names);
void Describe(EnumNames<Text::VerticalAlign>& names);

}  // namespace OrvikGames::Tamsic
