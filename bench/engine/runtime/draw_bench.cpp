/*
 * Measures the engine's software drawing against bare SDL copies of the same pixels, once for a
 * page of 60 cards that is drawn anew and once for a page that stays as it is. For the cards, the
 * engine first draws each graphic of one card alone, and the captured pixels become ready
 * textures. The floor then copies those textures to all 60 places. Textures belong to the
 * BareScreen that made them, so it has to live as long as they are used.
 */
#include <algorithm>
#include <string>
#include <vector>

#include <SDL.h>

#include "engine/scene/stage.h"
#include "engine/ui/image.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int width = 1080, height = 1920, columns = 10, rows = 6;
// A cell is 1080 / 10 = 108 wide and 1920 / 6 = 320 high, so a plate of 104 by 312 leaves a gap to
// its neighbours.
constexpr int card_width = width / columns, card_height = height / rows;

std::string Page() {
  std::string page = "<image name='ground' anchor='fill' kind='Solid' active='false'/>";
  for (int i = 0; i < columns * rows; ++i) {
    // The minus sign moves a card down from the top left: card 13 is in column 3 of row 1, so its
    // position is "324 -320".
    page += Format(R"(
      <plate name="card" anchor="top left" position="{0} -{1}" size="104 312" colour="$dusk">
        <image anchor="top" y="-4" size="96 200" sprite="art/backdrop"/>
        <outline sprite="art/shapes/frame" colour="$gold"/>
        <label y="-76" width="96" size="20" text="Aurelan Herald"/>
        <image y="-126" size="40 40" sprite="art/shapes/gem" colour="$ember"/>
        <heading y="-126" width="40" size="20" colour="$night" text="12"/>
      </plate>)",
                   i % columns * card_width, i / columns * card_height);
  }
  return page;
}

// SDL's software renderer with nothing of ours between: pictures that are ready in size and colour, copied one to one.
class BareScreen {
 public:
  struct Picture {
    SDL_Texture* texture;
    SDL_Rect place;
  };

  // Destroying the renderer also frees its textures, which is why no Picture frees its own. The
  // surface goes last, since the renderer draws into it.
  ~BareScreen() {
    SDL_DestroyRenderer(renderer_);
    SDL_FreeSurface(surface_);
  }

  Picture Take(const Pixels& pixels, const SDL_Rect& part, SDL_BlendMode blend) const {
    SDL_Texture* const texture =
        SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_BGRA32, SDL_TEXTUREACCESS_STATIC, part.w, part.h);
    // The pitch is that of the whole source row, four bytes a pixel, so that SDL steps from one
    // row of the part to the next within the larger picture.
    SDL_UpdateTexture(texture, nullptr, &pixels.At(part.x, part.y), pixels.width * 4);
    SDL_SetTextureBlendMode(texture, blend);
    return {texture, part};
  }
  void Clear() const { SDL_RenderClear(renderer_); }
  void Copy(const Picture& picture, int right = 0, int down = 0) const {
    const SDL_Rect place = {picture.place.x + right, picture.place.y + down, picture.place.w, picture.place.h};
    SDL_RenderCopy(renderer_, picture.texture, nullptr, &place);
  }
  void Present() const { SDL_RenderPresent(renderer_); }

 private:
  // Members are initialised in the order of their declaration, so the surface has to stand before
  // the renderer that is created on it.
  SDL_Surface* const surface_ = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
  SDL_Renderer* const renderer_ = SDL_CreateSoftwareRenderer(surface_);
};

// What each graphic of the first card puts on the screen, told from how it looks over black and over white.
std::vector<BareScreen::Picture> LayersOfACard(Engine& engine, const SceneObject& top, const BareScreen& screen) {
  const auto graphics = top.Find("card")->FindAllBelow<Graphic>();
  const auto capture = [&](bool over_white) {
    top.Find("ground")->SetActive(over_white);
    engine.RunFrame();
    return engine.Capture();
  };
  std::vector<BareScreen::Picture> layers;
  for (const Graphic* const alone : graphics) {
    for (Graphic* const graphic : graphics) graphic->SetEnabled(graphic == alone);
    // White comes first and black second, which also leaves the ground switched off again, as the
    // page declares it.
    const Pixels light = capture(true), dark = capture(false);
    Pixels layer(card_width, card_height);
    std::vector<SDL_Point> seen;
    for (int y = 0; y < card_height; ++y) {
      for (int x = 0; x < card_width; ++x) {
        const Pixel pixel = dark.At(x, y);
        // Over black a pixel shows colour times alpha, and over white the uncovered share of 255
        // is added. With green at 155 over white and 100 over black, alpha is 255 - 55 = 200, and
        // the full green is 100 * 255 / 200 = 127.
        const int alpha = 255 - (light.At(x, y).green - pixel.green);
        // Untouched pixels would divide by zero below, and would widen the bounds that are taken
        // from the seen points.
        if (alpha <= 0) continue;
        layer.At(x, y) = Pixel::Of(pixel.red * 255 / alpha, pixel.green * 255 / alpha, pixel.blue * 255 / alpha, alpha);
        seen.push_back({x, y});
      }
    }
    SDL_Rect bounds = {};
    // Only the smallest rectangle around the seen pixels becomes a texture, so that the floor
    // doesn't copy empty margins.
    SDL_EnclosePoints(seen.data(), static_cast<int>(seen.size()), nullptr, &bounds);
    layers.push_back(screen.Take(layer, bounds, SDL_BLENDMODE_BLEND));
  }
  // DrawCards measures whole cards next, so each graphic that was switched off has to come back.
  for (Graphic* const graphic : graphics) graphic->SetEnabled(true);
  return layers;
}

// A whole frame that draws 60 cards with pictures and texts, against the same pixels copied by bare SDL calls.
void DrawCards(benchmark::State& state) {
  BenchStage stage(Page());
  Engine& engine = stage.GetEngine();
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  const BareScreen bare;
  const auto layers = LayersOfACard(engine, top, bare);
  const auto draw = [&] { DrawAnew(engine, *top.Find("card")); };
  const auto copy = [&] {
    bare.Clear();
    for (int i = 0; i < columns * rows; ++i) {
      for (const auto& layer : layers) bare.Copy(layer, i % columns * card_width, i / columns * card_height);
    }
    bare.Present();
  };
  // Some frames ahead of the measurement keep the work of the first ones out of it.
  for (int i = 0; i < 5; ++i) draw();
  Compare(state, draw, copy, [] {});
  state.counters["calls"] = engine.DrawStatistics().calls;
}
BENCHMARK(DrawCards);

// A frame of the same page in which nothing has changed, against presenting the last picture again.
void IdleFrame(benchmark::State& state) {
  BenchStage stage(Page());
  Engine& engine = stage.GetEngine();
  stage.GetScenes().LoadAtOnce("Bench");
  engine.RunFrame();
  const BareScreen bare;
  // The picture covers the whole screen and is copied without blending, so the floor needs no
  // Clear before it.
  const auto last = bare.Take(engine.Capture(), {0, 0, width, height}, SDL_BLENDMODE_NONE);
  const auto present = [&] {
    bare.Copy(last);
    bare.Present();
  };
  Compare(
      state, [&] { engine.RunFrame(); }, present, [] {});
}
BENCHMARK(IdleFrame);

}  // namespace
}  // namespace OrvikGames::Tamsic
