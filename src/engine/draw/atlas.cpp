#include "atlas.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

// In software many textures cost no more than few, but each is cleared before it is filled, which takes as long as to
// draw all of it. So pages are small there.
constexpr int page_height_in_software = 256;
// What is larger than this share of a page has a texture of its own.
constexpr int greatest_share = 8;
// That share of a page on a graphics card, where pages are largest. A picture of a greater area counts as large.
constexpr float large_area = 2048 * 2048 / 8.f;
// Of pictures that have a texture of their own, but are not large: those seen last are kept for when they come back.
constexpr float spare_area = 3 * 2048 * 2048;
// Room for what came and went, before a page is given up.
constexpr std::size_t spare_pages = 3;
// A page of which a greater share is still seen is worth keeping.
constexpr float greatest_loss = 1 / 8.f;

// Glyphs and small icons are too many, and take too little room, to look for an old place for each.
constexpr float least_tile_area = 96 * 96;

// With its outermost pixels repeated around it, so that smoothing never reaches into a neighbour.
Pixels Framed(const Pixels& pixels) {
  Pixels framed = Pixels::ToBeWritten(pixels.width + 2, pixels.height + 2);
  for (int y = 0; y < framed.height; ++y) {
    const Pixel* const row = &pixels.At(0, std::clamp(y - 1, 0, pixels.height - 1));
    framed.At(0, y) = row[0];
    *std::copy_n(row, pixels.width, &framed.At(1, y)) = row[pixels.width - 1];
  }
  return framed;
}

void Upload(SDL_Texture* texture, int left, int top, const Pixels& pixels) {
  const SDL_Rect area = {left, top, pixels.width, pixels.height};
  SDL_UpdateTexture(texture, &area, pixels.values.data(), pixels.width * static_cast<int>(sizeof(Pixel)));
}

}  // namespace

Atlas::Atlas(SDL_Renderer& renderer) : renderer_(renderer) {
  SDL_RendererInfo info = {};
  SDL_GetRendererInfo(&renderer, &info);
  if (info.flags & SDL_RENDERER_SOFTWARE) {
    access_ = SDL_TEXTUREACCESS_STREAMING;
    page_height_ = page_height_in_software;
  }
  const int limit = std::min(info.max_texture_width, info.max_texture_height);
  if (limit > 0) greatest_size_ = std::min(greatest_size_, limit);
}

const Atlas::Place* Atlas::Find(const Key& key) {
  const auto entry = entries_.find(key);
  if (entry == entries_.end()) return nullptr;
  entry->second.last_frame = frame_;
  return &entry->second.place;
}

Atlas::Place& Atlas::Add(const Key& key, const Pixels& pixels) {
  Entry entry;
  if (!pixels.values.empty()) {
    std::optional<Entry> abandoned = TakeAbandoned(Vec2::Of(pixels.width, pixels.height));
    entry = abandoned ? std::move(*abandoned) : NewEntry(pixels.width, pixels.height);
    const int left = static_cast<int>(entry.place.pixels.min.x), top = static_cast<int>(entry.place.pixels.min.y);
    entry.own_texture ? Upload(entry.place.texture, left, top, pixels)
                      : Upload(entry.place.texture, left - 1, top - 1, Framed(pixels));
  }
  entry.last_frame = frame_;
  return entries_.emplace(key, std::move(entry)).first->second.place;
}

Atlas::Entry Atlas::NewEntry(int width, int height) {
  const bool fits = width + 2 <= page_width && height + 2 <= page_height_;
  if (fits && width * height <= page_width * page_height_ / greatest_share) return {NewPlace(width, height)};
  Owned texture = NewTexture(width, height);
  ++own_textures_;
  const Vec2 size = Vec2::Of(width, height);
  return {{texture.get(), {{}, size}, size, {}}, std::move(texture)};
}

// The tiles of a list are all of one size. If those that come take the places of those that have gone, the pages never
// fill up, and no frame has to render all of them anew.
std::optional<Atlas::Entry> Atlas::TakeAbandoned(Vec2 size) {
  if (size.x * size.y < least_tile_area) return std::nullopt;
  const auto abandoned = std::ranges::find_if(
      entries_, [&](const auto& e) { return e.second.place.pixels.size == size && !IsRecent(e.second); });
  if (abandoned == entries_.end()) return std::nullopt;
  ++loss_count_;
  return std::move(entries_.extract(abandoned).mapped());
}

Atlas::Place Atlas::NewPlace(int width, int height) {
  Shelf& shelf = ShelfFor(width + 2, height + 2);
  const Rect pixels = {Vec2::Of(shelf.used_width + 1, shelf.top + 1), Vec2::Of(width, height)};
  shelf.used_width += width + 2;
  return {shelf.page, pixels, Vec2::Of(page_width, page_height_), {}};
}

Atlas::Shelf& Atlas::ShelfFor(int width, int height) {
  const auto fits = [&](const Shelf& shelf) {
    return height <= shelf.height && shelf.height <= height + height / 2 + 8 && shelf.used_width + width <= page_width;
  };
  if (const auto shelf = std::ranges::find_if(shelves_, fits); shelf != shelves_.end()) return *shelf;
  const int shelf_height = (height + 7) / 8 * 8;
  if (pages_.empty() || used_height_ + shelf_height > page_height_) {
    pages_.push_back(NewTexture(page_width, page_height_));
    used_height_ = 0;
  }
  used_height_ += shelf_height;
  return shelves_.emplace_back(Shelf{pages_.back().get(), used_height_ - shelf_height, shelf_height, 0});
}

Atlas::Owned Atlas::NewTexture(int width, int height) const {
  Owned texture(SDL_CreateTexture(&renderer_, SDL_PIXELFORMAT_BGRA32, access_, width, height));
  if (!texture) throw std::runtime_error(Format("No texture of {0} x {1}: {2}", width, height, SDL_GetError()));
  SDL_SetTextureBlendMode(texture.get(), SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
  return texture;
}

void Atlas::BeginFrame() {
  ++frame_;
  if (needed_pages_ == 0) needed_pages_ = pages_.size();
  if (pages_.size() > needed_pages_ + spare_pages) GiveUpPage();
  DropAbandoned();
}

void Atlas::DropAbandoned() {
  if (own_textures_ == 0) return;
  std::vector<std::unordered_map<Key, Entry, Hash>::iterator> abandoned;
  for (auto entry = entries_.begin(); entry != entries_.end(); ++entry) {
    if (entry->second.own_texture && !IsRecent(entry->second)) abandoned.push_back(entry);
  }
  std::ranges::sort(abandoned, std::greater(), [](const auto& entry) { return entry->second.last_frame; });
  float room = spare_area;
  for (const auto& entry : abandoned) {
    const float area = entry->second.Area();
    if (area <= large_area && (room -= area) >= 0) continue;
    entries_.erase(entry);
    --own_textures_;
    ++loss_count_;
  }
}

// The one of which least is still seen, since that has to be rendered anew. The last page is still being filled.
void Atlas::GiveUpPage() {
  std::unordered_map<SDL_Texture*, float> seen;
  for (const auto& [key, entry] : entries_) {
    if (IsRecent(entry)) seen[entry.place.texture] += entry.Area();
  }
  const auto page = std::ranges::min_element(pages_.begin(), pages_.end() - 1, {},
                                             [&](const Owned& each) { return seen[each.get()]; });
  SDL_Texture* const texture = page->get();
  if (seen[texture] > greatest_loss * static_cast<float>(page_width * page_height_)) {
    ++needed_pages_;
    return;
  }
  std::erase_if(entries_, [&](const auto& e) { return e.second.place.texture == texture; });
  std::erase_if(shelves_, [&](const Shelf& shelf) { return shelf.page == texture; });
  pages_.erase(page);
  ++loss_count_;
}

void Atlas::ClearPages() {
  const auto is_small = [](const auto& e) { return e.second.Area() <= large_area; };
  own_textures_ -= std::ranges::count_if(entries_, [&](const auto& e) { return e.second.own_texture && is_small(e); });
  std::erase_if(entries_, is_small);
  shelves_.clear();
  pages_.clear();
  needed_pages_ = 0;
  ++loss_count_;
}

void Atlas::Clear() {
  ClearPages();
  entries_.clear();
  own_textures_ = 0;
}

}  // namespace OrvikGames::Tamsic
