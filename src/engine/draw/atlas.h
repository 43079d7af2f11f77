#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include <SDL_render.h>

#include "engine/geometry/vectors.h"
#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {

// Keeps what has been rendered for the screen in a few large textures, so that most of a frame goes out in one call.
class Atlas final {
 public:
  // A picture or a glyph in one size.
  struct Key {
    std::uint64_t source;
    std::uint32_t size, variant;
    // Where these are a part of the pixels: the colour, and the size that a sliced picture was stretched to.
    std::uint32_t tint = 0, stretched = 0;

    bool operator==(const Key&) const = default;
  };
  struct Place {
    SDL_Texture* texture = nullptr;  // none for a blank glyph
    // In the pixels of the texture, from its upper-left corner.
    Rect pixels;
    Vec2 texture_size;
    Vec2 glyph_offset;
  };

  explicit Atlas(SDL_Renderer& renderer);

  bool IsInSoftware() const { return access_ == SDL_TEXTUREACCESS_STREAMING; }
  int GreatestSize() const { return greatest_size_; }
  int TextureCount() const { return static_cast<int>(pages_.size() + own_textures_); }

  // How often a place was lost or given to another picture. While that stays the same, so does what a place shows.
  int LossCount() const { return loss_count_; }

  // These stay valid until the next BeginFrame() or Clear().
  const Place* Find(const Key& key);
  Place& Add(const Key& key, const Pixels& pixels);

  // Makes room by forgetting what the last frame did without.
  void BeginFrame();
  // Forgets all but large pictures, which take longest to render, and stay for as long as they are drawn.
  void ClearPages();
  void Clear();

 private:
  static constexpr int page_width = 2048;

  struct Free {
    void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
  };
  using Owned = std::unique_ptr<SDL_Texture, Free>;

  struct Entry {
    Place place;
    Owned own_texture;  // for what is too large to share a page
    float Area() const { return place.pixels.size.x * place.pixels.size.y; }
    std::uint64_t last_frame = 0;  // in which it was drawn
  };
  struct Hash {
    std::size_t operator()(const Key& key) const {
      std::uint64_t hash = key.source;
      for (const std::uint32_t part : {key.size, key.variant, key.tint, key.stretched})
        hash = hash * 0x100'0000'01B3 + part;
      return hash;
    }
  };
  // A row of pictures of about one height.
  struct Shelf {
    SDL_Texture* page;
    int top, height, used_width;
  };

  Owned NewTexture(int width, int height) const;
  // Drawn in this frame or the one before.
  bool IsRecent(const Entry& entry) const { return entry.last_frame + 1 >= frame_; }
  Entry NewEntry(int width, int height);
  std::optional<Entry> TakeAbandoned(Vec2 size);
  void DropAbandoned();
  void GiveUpPage();
  Place NewPlace(int width, int height);
  Shelf& ShelfFor(int width, int height);

  SDL_Renderer& renderer_;
  SDL_TextureAccess access_ = SDL_TEXTUREACCESS_STATIC;
  int greatest_size_ = Pixels::greatest_size;
  int page_height_ = page_width;
  std::unordered_map<Key, Entry, Hash> entries_;
  std::vector<Owned> pages_;
  std::vector<Shelf> shelves_;
  int used_height_ = 0;  // of the last page
  std::size_t own_textures_ = 0;
  int loss_count_ = 0;
  std::uint64_t frame_ = 0;
  // How many pages are needed at once, as far as that is known; 0 until the first frame after they were last cleared.
  std::size_t needed_pages_ = 0;
};

}  // namespace OrvikGames::Tamsic
