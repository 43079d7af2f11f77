/*
 * Loads pictures from the game's content while somebody shows them. A public call goes through the
 * template Load to a request container, which calls Read for the path. Read finds the file, has a
 * worker decode it and makes a texture, which the container's own function passes on or wraps in a
 * sprite. Failures are logged and become null, so they do not reach the subscriber as errors.
 */
#include "resource_loader_service.h"

#include "assets/i_asset_cache.h"
#include "engine/container/container.h"
#include "engine/content/assets.h"
#include "engine/draw/texture.h"
#include "engine/reactive/reactive.h"
#include "engine/tasks/workers.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

// What takes long, away from the main thread: decoding the pixels, or reading the text of a drawing.
struct Picture {
  // Filled only for an SVG; for other files pixels is set instead, and MakeTexture goes by that.
  std::string drawing;
  std::optional<Pixels> pixels;

  static Picture Load(const AssetFile& file) {
    std::string bytes = file.Read();
    return file.name.ends_with(".svg") ? Picture{std::move(bytes), {}} : Picture{{}, DecodePng(bytes)};
  }
  Shared<Texture> MakeTexture() const {
    return pixels ? std::make_shared<Texture>(*pixels) : Texture::FromSvg(drawing);
  }
};

}  // namespace

void ResourceLoaderService::OnInitialise() {
  const auto container = [this](auto make) {
    // A path of the content stands for itself and has an empty tag, so there is no version to
    // compare.
    const auto resolve = [](const std::string& path) { return Return(CachedFileInfo{path, {}}); };
    const auto load = [this, make](const std::string& path, const std::string&, const Shared<const Asset>&) {
      // Null from Read becomes an empty LoadedAsset, so make is called only with a texture.
      return Read(path) | Map([make](const Shared<Texture>& t) { return t ? LoadedAsset{make(t), t} : LoadedAsset(); });
    };
    return std::make_shared<AssetLoadRequestContainer>(AssetLoadRequestContainer::Kind{resolve, load}, *logger_);
  };
  // Textures and sprites have a container each, since the same path leads to a different object in
  // each.
  texture_requests_ = container([](const Shared<Texture>& texture) { return texture; });
  sprite_requests_ = container([](const Shared<Texture>& texture) {
    const auto sprite = std::make_shared<Sprite>(texture);
    // Read has named the texture after its path by now, and the sprite takes that name over.
    sprite->name = texture->name;
    return sprite;
  });
}

Observable<Shared<const Sprite>> ResourceLoaderService::LoadSprite(const std::string& asset_path,
                                                                   const std::string& default_sprite_id) {
  return Load<Sprite>(sprite_requests_, asset_path, default_sprite_id);
}

Observable<Shared<const Texture>> ResourceLoaderService::LoadTexture(const std::string& asset_path,
                                                                     const std::string& default_texture_id) {
  return Load<Texture>(texture_requests_, asset_path, default_texture_id);
}

template <class T>
Observable<Shared<const T>> ResourceLoaderService::Load(const Shared<AssetLoadRequestContainer>& requests,
                                                        const std::string& asset_path, const std::string& default_id) {
  // An empty id means that there is no default. The container is asked for it even if the path
  // then turns out to be empty.
  const Shared<const T> default_value = default_id.empty() ? nullptr : container_->Resolve<const T>(default_id);
  if (!asset_path.empty()) return StreamOfAsset(requests, asset_path, default_value);
  logger_->Error("Unable to process the asset load request. Invalid parameters.");
  // Without a path there is nothing to load, so the stream yields the default alone, which may be
  // null.
  return Return(default_value);
}

Observable<Shared<Texture>> ResourceLoaderService::Read(const std::string& asset_path) {
  const auto fail = [this, asset_path](const std::exception_ptr& error) {
    logger_->ErrorFormat("Unable to load asset {0}. {1}", asset_path, error);
    return Return(Shared<Texture>());
  };
  const auto file = assets_->FindFile(asset_path, Texture::endings);
  if (!file) {
    logger_->ErrorFormat("Unable to load asset {0}. Asset loader returned null.", asset_path);
    // The null comes a frame later, not during the call.
    return Return(Shared<Texture>()) | DelayFrames(1);
  }
  const auto make = [asset_path](const Picture& picture) {
    const Shared<Texture> texture = picture.MakeTexture();
    texture->name = asset_path;
    return texture;
  };
  // Only reading and decoding are given to the worker; the texture is made in the step after it.
  // Catch stands last so that it covers both, and the file is captured by value because the worker
  // may run after this method has returned.
  return workers_->Run([file] { return Picture::Load(*file); }) | Map(make) | Catch(fail);
}

}  // namespace OrvikGames::Tamsic
