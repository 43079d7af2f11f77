/*
 * Holds pictures in one of three forms and renders them to pixels at the size asked for. A texture
 * has either ready pixels in one or more levels, the text of an SVG, or another texture with a
 * function that recolours it. Render() tells them apart in the order original, pixels, drawing,
 * and large drawings are split among threads. Sizes and borders are known from loading on, before
 * anything is rendered.
 */
#include "engine/draw/texture.h"

#include <algorithm>
#include <future>
#include <optional>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/geometry/numbers.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

// A drawing that fills the screen would hold up several frames, so it is rendered in bands, side by side.
constexpr int least_band_area = 128 << 10, most_bands = 8;

// Neither this count nor the one in NewId() has a lock, so calls that change them must not overlap
// on several threads.
std::uint64_t destroyed_count = 0;

// Looks into the opening <svg> tag alone. The space before the name keeps "width" from being found
// in "stroke-width".
std::optional<Numbers> RootAttribute(std::string_view svg, std::string_view name) {
  svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
  svg = svg.substr(0, svg.find('>'));
  const std::string opening = Format(" {0}=\"", name);
  const std::size_t at = svg.find(opening);
  if (at == svg.npos) return std::nullopt;
  svg.remove_prefix(at + opening.size());
  return Numbers::Parse(svg.substr(0, svg.find('"')));
}

}  // namespace

Shared<Texture> Texture::Load(const AssetFile& file) {
  return file.name.ends_with(".svg") ? FromSvg(file.Read()) : std::make_shared<Texture>(DecodePng(file.Read()));
}

Texture::Texture(Pixels pixels) {
  Pixels::CheckSize(pixels.width, pixels.height);
  size_ = Vec2::Of(pixels.width, pixels.height);
  levels_.push_back(std::move(pixels));
}

// Takes the size from the first level, and throws std::out_of_range if there is none. The first is
// moved out by the other constructor, the rest here.
Texture::Texture(std::vector<Pixels> levels) : Texture(std::move(levels.at(0))) {
  std::move(levels.begin() + 1, levels.end(), std::back_inserter(levels_));
}

Shared<Texture> Texture::FromSvg(std::string text) {
  // Plain numbers are expected: Numbers refuses "24px" with an exception of its own.
  const auto width = RootAttribute(text, "width"), height = RootAttribute(text, "height");
  const Shared<Texture> texture(new Texture());
  if (width && height) texture->size_ = {width->As<float>(), height->As<float>()};
  if (texture->size_.x <= 0 || texture->size_.y <= 0) {
    throw std::invalid_argument("Expected an <svg> with a width and a height.");
  }
  if (const auto borders = RootAttribute(text, "data-borders")) texture->borders_ = borders->As<Borders>();
  texture->svg_ = std::move(text);
  return texture;
}

// Nothing is rendered yet: the new texture keeps the original alive and recolours its pixels at
// every Render(). This one must already be owned by a shared pointer.
Shared<const Texture> Texture::Recoloured(std::function<Pixel(Pixel)> recolour) const {
  const Shared<Texture> texture(new Texture());
  texture->name = name;
  texture->size_ = size_;
  texture->borders_ = borders_;
  texture->original_ = shared_from_this();
  texture->recolour_ = std::move(recolour);
  return texture;
}

void Texture::Destroy() {
  // Unlike clear(), this and the swap below also give the memory back. Size, name and borders
  // stay.
  std::exchange(levels_, {});
  std::string().swap(svg_);
  ++destroyed_count;
}

std::uint64_t Texture::DestroyedCount() {
  return destroyed_count;
}

std::uint64_t Texture::NewId() {
  static std::uint64_t last = 0;
  return ++last;
}

Pixels Texture::Render(int width, int height) const {
  if (original_) {
    Pixels pixels = original_->Render(width, height);
    std::ranges::transform(pixels.values, pixels.values.begin(), recolour_);
    return pixels;
  }
  if (svg_.empty()) {
    // Searched from the back: of levels 256, 128 and 64 wide, a request for 100 shrinks the one of
    // 128. The size must fit into some level.
    const auto is_large_enough = [&](const Pixels& level) { return level.width >= width && level.height >= height; };
    return std::find_if(levels_.rbegin(), levels_.rend(), is_large_enough)->Shrunk(width, height);
  }
  // Under a new root element, which stretches it to the pixels and shows these rows of them.
  const std::string_view drawing = std::string_view(svg_).substr(svg_.find("<svg"));
  Pixels whole = Pixels::ToBeWritten(width, height);
  const auto draw_rows = [&](int top, int end) {
    // A drawing 50 units high on 200 rows has 0.25 units per row, so rows 100 to 200 show the
    // units from 25 to 50.
    const double units_per_row = static_cast<double>(size_.y) / height;
    DrawSvg(Format(R"(<svg width="{0}" height="{1}" viewBox="0 {2} {3} {4}" preserveAspectRatio="none">{5})", width,
                   end - top, top * units_per_row, size_.x, (end - top) * units_per_row,
                   drawing.substr(drawing.find('>') + 1)),
            {&whole.At(0, top), static_cast<std::size_t>(end - top) * width});
  };
  // 1000 x 700 pixels make 700000 / 131072, so 5 bands; 1920 x 1080 would make 15 and get 8.
  const int band_count = std::clamp(width * height / least_band_area, 1, most_bands);
  std::vector<std::future<void>> others;
  for (int band = 1; band < band_count; ++band) {
    // The end of a band is computed just as the start of the next, so rounding leaves no gap and
    // no overlap, and the threads write to separate rows without a lock.
    others.push_back(
        std::async(std::launch::async, draw_rows, height * band / band_count, height * (band + 1) / band_count));
  }
  draw_rows(0, height / band_count);
  // Passes on an exception from a band. Should one be thrown earlier, the destructors of these
  // futures still wait, before the pixels are gone.
  for (std::future<void>& band : others) band.get();
  return whole;
}

Shared<Sprite> Sprite::Load(const AssetFile& file) {
  // The sprite's name without its last extension names the texture: "a.png.x" leads to "a.png".
  return std::make_shared<Sprite>(file.assets.Get<Texture>(file.name.substr(0, file.name.rfind('.'))));
}

}  // namespace OrvikGames::Tamsic
