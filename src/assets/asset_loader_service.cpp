/*
 * Gives out sprites, meshes, textures, texts and materials as streams. GetAsset makes a file name
 * of id and type, and the container for that kind of asset shares and queues the requests. The
 * container asks downloads_ where the file is and calls back the matching Load method, which has
 * reader_ read the file and wraps the result. OnInitialise has to come first, since it makes the
 * reader and the containers; without a container a stream stays silent.
 */
#include "asset_loader_service.h"

#include <algorithm>

#include "assets/i_asset_download_service.h"
#include "engine/text/errors.h"
#include "foundation/logging/i_game_logger.h"

#include "ktx.h"
#include "obj_importer.h"

namespace OrvikGames::Tamsic {
namespace {

// The first four bytes of the PNG signature. The hex escape ends at the P, which is no hex digit.
constexpr std::string_view png_identifier = "\x89PNG";

// Goes by the first bytes and not by the file's name. A PNG gives a list of one, so that both
// formats fit the same Texture constructor. Runs on a worker, so it must not touch the service.
std::vector<Pixels> DecodePicture(std::string_view file) {
  if (file.starts_with(ktx_identifier)) return DecodeKtx(file);
  if (!file.starts_with(png_identifier)) throw UnsupportedFormat();
  try {
    std::vector<Pixels> levels;
    levels.push_back(DecodePng(file));
    return levels;
  } catch (const std::invalid_argument& error) {
    throw std::invalid_argument(Format("LoadImage failed to load texture. {0}", error.what()));
  }
}

template <class T, class... Args>
Shared<T> MakeNamed(const std::string& name, Args&&... args) {
  const auto asset = std::make_shared<T>(std::forward<Args>(args)...);
  asset->name = name;
  return asset;
}

template <class T>
Observable<Shared<const T>> GetAsset(const std::string& asset_id, AssetType type,
                                     const std::vector<AssetLocationConfig<T>>& configs,
                                     std::weak_ptr<AssetLoadRequestContainer> container) {
  // The first config of the type counts. With the format "icons/{0}.png", the id "crown" becomes
  // "icons/crown.png"; without a config the id is itself the file name, and there is no default.
  const auto config = std::ranges::find(configs, type, &AssetLocationConfig<T>::type);
  const std::string request_id = config == configs.end() ? asset_id : Format(config->location_format, asset_id);
  const Shared<const T> default_value = config == configs.end() ? nullptr : config->default_value;
  // Such as the avatar of somebody who has chosen none.
  if (asset_id.empty() && config != configs.end()) {
    // Otherwise the format would be filled with nothing, and a file such as "icons/.png" would be
    // asked for.
    return default_value ? Return(default_value) : Empty<Shared<const T>>();
  }
  // Two types that come to the same file name in one container share a request, which keeps the
  // default of whoever opened it. On leaving, each stream still yields its own.
  return StreamOfAsset(std::move(container), request_id, default_value);
}

}  // namespace

void AssetLoaderService::OnInitialise() {
  reader_.emplace(*http_, *workers_);

  const auto container = [this](AssetLoadRequestContainer::Kind kind) {
    kind.resolve_asset_path_action = [this](const std::string& id) { return downloads_->GetCachedFileInfo(id); };
    return std::make_shared<AssetLoadRequestContainer>(std::move(kind), *logger_);
  };
  // Fits a method of two parameters to load_action, which has three, by dropping the default. Only
  // LoadMaterial needs that, so it is bound directly below.
  const auto by = [this](auto load) {
    return [this, load](const std::string& path, const std::string& id, const Shared<const Asset>&) {
      return (this->*load)(path, id);
    };
  };
  using Self = AssetLoaderService;
  // Sprites load four at a time and once for each etag. The other kinds keep the defaults of Kind:
  // one at a time, and again whenever the file is announced.
  sprite_image_requests_ =
      container({.load_action = by(&Self::LoadSprite), .max_load_operations = 4, .loads_each_version_once = true});
  mesh_requests_ = container({.load_action = by(&Self::LoadMesh)});
  texture_requests_ = container({.load_action = by(&Self::LoadTexture)});
  text_asset_requests_ = container({.load_action = by(&Self::LoadTextAsset)});
  material_texture_requests_ = container({.load_action = std::bind_front(&Self::LoadMaterial, this)});
}

Observable<Shared<const Sprite>> AssetLoaderService::GetSprite(const std::string& asset_id, AssetType type) {
  return GetAsset(asset_id, type, options_->sprite_configs, sprite_image_requests_);
}

Observable<Shared<const Mesh>> AssetLoaderService::GetMesh(const std::string& asset_id, AssetType type) {
  return GetAsset(asset_id, type, options_->mesh_configs, mesh_requests_);
}

Observable<Shared<const Texture>> AssetLoaderService::GetTexture(const std::string& asset_id, AssetType type) {
  return GetAsset(asset_id, type, options_->texture_configs, texture_requests_);
}

Observable<Shared<const TextAsset>> AssetLoaderService::GetTextAsset(const std::string& asset_id, AssetType type) {
  return GetAsset(asset_id, type, options_->text_asset_configs, text_asset_requests_);
}

Observable<Shared<const Material>> AssetLoaderService::GetTextureMaterial(const std::string& asset_id, AssetType type) {
  return GetAsset(asset_id, type, options_->texture_material_asset_configs, material_texture_requests_);
}

// The streams hold their containers weakly, so these go now. UnloadAsset is not run for what is
// still in use, which is why its textures are not destroyed.
void AssetLoaderService::Dispose() {
  sprite_image_requests_ = mesh_requests_ = texture_requests_ = text_asset_requests_ = material_texture_requests_ = {};
}

Observable<LoadedAsset> AssetLoaderService::LoadTexture(const std::string& path, const std::string& id) {
  const auto make = [id](const Shared<std::vector<Pixels>>& levels) {
    const auto texture = MakeNamed<Texture>(id, std::move(*levels));
    // The same texture twice: first as the asset to show, then as what the container destroys on
    // unloading.
    return LoadedAsset{texture, texture};
  };
  const auto fail = [=, this](const std::exception_ptr& error) {
    // A file that can't be read is logged with its path, and any other error, such as one from
    // decoding, with the id.
    if (!ErrorAs<UnreadableFile>(error)) return Failure("Unable to load texture. Error: {0}", MessageOf(error), id);
    logger_->ErrorFormat("Unable to load texture. AssetPath: '{0}' Error: {1}", path, MessageOf(error));
    return Return(LoadedAsset());
  };
  return reader_->Read(path, &DecodePicture) | Map(make) | Catch(fail);
}

Observable<LoadedAsset> AssetLoaderService::LoadSprite(const std::string& path, const std::string& id) {
  return LoadTexture(path, id) | FlatMap([this, id](const LoadedAsset& loaded) {
           // LoadTexture has already logged the cause, so a sprite that fails leaves two entries.
           if (!loaded.texture) return Failure("Unable to load sprite. Error: {0}", "It has no texture.", id);
           return Return(LoadedAsset{MakeNamed<Sprite>(id, loaded.texture), loaded.texture});
         });
}

// Copies the default that the request was opened with, so that its other properties carry over and
// the shared original stays unchanged. The cast relies on GetTextureMaterial being the only user
// of this container.
Observable<LoadedAsset> AssetLoaderService::LoadMaterial(const std::string& path, const std::string& id,
                                                         const Shared<const Asset>& original) {
  return LoadTexture(path, id) | Map([id, original](const LoadedAsset& loaded) {
           if (!loaded.texture) return loaded;
           const auto material =
               MakeNamed<Material>(id, original ? static_cast<const Material&>(*original) : Material());
           material->main_texture = loaded.texture;
           return LoadedAsset{material, loaded.texture};
         });
}

Observable<LoadedAsset> AssetLoaderService::LoadMesh(const std::string& path, const std::string& id) {
  const auto fail = [this, id](const std::exception_ptr& error) {
    return Failure("Failed to load mesh. Error: {0}", MessageOf(error), id);
  };
  return ObjImporter::ImportFile(*reader_, path, id, /*flip_x=*/true) |
         Map([](const Shared<const Mesh>& mesh) { return LoadedAsset{mesh}; }) | Catch(fail);
}

Observable<LoadedAsset> AssetLoaderService::LoadTextAsset(const std::string& path, const std::string& id) {
  const auto make = [id](const Shared<std::string>& text) {
    return LoadedAsset{MakeNamed<TextAsset>(id, std::move(*text))};
  };
  const auto fail = [this, id](const std::exception_ptr& error) {
    return Failure("Unable to load text asset. Error: {0}", MessageOf(error), id);
  };
  return reader_->Read(path, &DecodeText) | Map(make) | Catch(fail);
}

// Yields an empty result instead of an error, so the container keeps showing what it has. For the
// problem "It has no texture." and the id "crown.png", LoadSprite's entry reads "Unable to load
// sprite. Error: It has no texture. ('crown.png')".
Observable<LoadedAsset> AssetLoaderService::Failure(std::string_view format, std::string_view problem,
                                                    const std::string& id) {
  logger_->ErrorFormat(format, Format("{0} ('{1}')", problem, id));
  return Return(LoadedAsset());
}

}  // namespace OrvikGames::Tamsic
