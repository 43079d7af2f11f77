/*
 * Gives a floor for drawing in software, by filling the places of an engine's pictures through SDL
 * alone. The constructor collects the pictures once and turns them into triangles, and Fill draws
 * that fixed list each time. Later changes on the screen are not followed.
 */
#pragma once

#include <vector>

#include <SDL.h>

#include "engine/draw/screen.h"
#include "engine/runtime/engine.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

// The pictures that an engine shows now, as two triangles each of one colour: the least that SDL must do to fill the
// same places in software.
class BarePictures {
 public:
  explicit BarePictures(Engine& engine) {
    const Vec2 size = engine.Services().Resolve<const Screen>()->size;
    surface_ = SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(size.x), static_cast<int>(size.y), 32,
                                              SDL_PIXELFORMAT_RGB888);
    renderer_ = SDL_CreateSoftwareRenderer(surface_);
    for (const Canvases::Shown& shown : engine.Services().Resolve<Canvases>()->Collect()) {
      if (shown.graphic->As<Image>()) Add(shown, size.y);
    }
  }
  // A copy would free the same surface and renderer twice.
  BarePictures(const BarePictures&) = delete;
  ~BarePictures() {
    // The renderer draws on the surface, so it goes first.
    SDL_DestroyRenderer(renderer_);
    SDL_FreeSurface(surface_);
  }

  void Fill() {
    SDL_RenderClear(renderer_);
    // Without indices each three vertices in a row make a triangle.
    SDL_RenderGeometry(renderer_, nullptr, triangles_.data(), static_cast<int>(triangles_.size()), nullptr, 0);
    SDL_RenderPresent(renderer_);
  }

 private:
  void Add(const Canvases::Shown& shown, float screen_height) {
    const Rect& rect = shown.graphic->Object().GetRect();
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{0, 0}, Vec2{1, 1}, Vec2{1, 0}}) {
      const Vec2 point = shown.projection.ToScreen(Vec3(rect.At(corner))).value();
      // SDL counts y from the top, the projection from the bottom: at a height of 720, 20 becomes
      // 700.
      triangles_.push_back({{point.x, screen_height - point.y}, {40, 60, 90, 255}, {}});
    }
  }

  SDL_Surface* surface_;
  SDL_Renderer* renderer_;
  std::vector<SDL_Vertex> triangles_;
};

}  // namespace OrvikGames::Tamsic
