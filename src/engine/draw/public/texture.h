#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/geometry/vectors.h"
#include "engine/lifetime/counted.h"
#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {

// A picture that can be drawn: pixels, or an SVG drawing that is sharp at any size. It is made on the main thread, from
// what any thread has decoded, and goes to the screen in the size in which it is shown.
class Texture final : public Asset, public Counted<Texture>, public std::enable_shared_from_this<Texture> {
 public:
  static constexpr std::string_view endings[] = {".svg", ".png"};
  static Shared<Texture> Load(const AssetFile& file);

  explicit Texture(Pixels pixels);
  // A mip chain, the largest level first.
  explicit Texture(std::vector<Pixels> levels);
  // Of the root element only `width` and `height` count, which are in the drawing's units. Throws
  // std::invalid_argument.
  static Shared<Texture> FromSvg(std::string text);

  // The same picture in other colours, for as long as it is there.
  Shared<const Texture> Recoloured(std::function<Pixel(Pixel)> recolour) const;

  Vec2 Size() const { return size_; }
  // What the drawing says in `data-borders`: the parts that do not stretch when it is sliced.
  const Borders& GetBorders() const { return borders_; }

  // Frees the picture at once, whoever still holds the texture. From then on it reads as absent.
  void Destroy();
  bool IsDestroyed() const { return original_ ? original_->IsDestroyed() : levels_.empty() && svg_.empty(); }
  // Grows with each Destroy(), since that changes the screen behind the back of those who show the texture.
  static std::uint64_t DestroyedCount();

  // No other texture ever has the same.
  std::uint64_t Id() const { return id_; }
  bool IsDrawing() const { return original_ ? original_->IsDrawing() : !svg_.empty(); }
  // In exactly this size. Only a drawing can grow.
  Pixels Render(int width, int height) const;

 private:
  Texture() = default;
  void OnDropped() override { Destroy(); }
  static std::uint64_t NewId();

  const std::uint64_t id_ = NewId();
  Vec2 size_;
  Borders borders_;
  std::vector<Pixels> levels_;
  std::string svg_;
  Shared<const Texture> original_;
  std::function<Pixel(Pixel)> recolour_;
};

// A texture as images show it.
class Sprite final : public Asset {
 public:
  static constexpr auto& endings = Texture::endings;
  static Shared<Sprite> Load(const AssetFile& file);

  explicit Sprite(Shared<const Texture> texture, Vec2 pivot = {0.5f, 0.5f})
      : texture_(std::move(texture)), pivot_(pivot) {}

  // Null once it is destroyed.
  const Texture* GetTexture() const { return texture_ && !texture_->IsDestroyed() ? texture_.get() : nullptr; }
  const Shared<const Texture>& SharedTexture() const { return texture_; }
  Vec2 Size() const { return texture_ ? texture_->Size() : Vec2(); }
  // Where it lies in a rectangle that has other proportions, if it keeps its own.
  Vec2 Pivot() const { return pivot_; }

 private:
  const Shared<const Texture> texture_;
  const Vec2 pivot_;
};

}  // namespace OrvikGames::Tamsic
