#pragma once

#include "assets/i_resource_loader_service.h"
#include "engine/container/need.h"

#include "asset_load_request_container.h"

namespace OrvikGames::Tamsic {

class Assets;
class Container;
class Workers;

class ResourceLoaderService final : public IResourceLoaderService, public IDisposable, public HasNeeds {
 public:
  Observable<Shared<const Sprite>> LoadSprite(const std::string& asset_path,
                                              const std::string& default_sprite_id) override;
  Observable<Shared<const Texture>> LoadTexture(const std::string& asset_path,
                                                const std::string& default_texture_id) override;

  // Nothing is loaded any more. Who has a picture can keep it.
  void Dispose() override { sprite_requests_ = texture_requests_ = {}; }

 private:
  void OnInitialise() override;
  template <class T>
  Observable<Shared<const T>> Load(const Shared<AssetLoadRequestContainer>& requests, const std::string& asset_path,
                                   const std::string& default_id);
  // Yields nothing that can be shown if there is no such picture, which it logs.
  Observable<Shared<Texture>> Read(const std::string& asset_path);

  Need<Assets> assets_{this};
  Need<Container> container_{this};
  Need<IGameLogger> logger_{this};
  Need<Workers> workers_{this};
  Shared<AssetLoadRequestContainer> sprite_requests_, texture_requests_;
};

}  // namespace OrvikGames::Tamsic
