#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Sprite;
class Texture;

// Pictures of the content that are loaded only while somebody shows them, for tables that hold paths instead of assets.
// All who ask for the same one share it.
//
// Each stream carries the default, if there is one, then the picture; whoever leaves hears the default, or null, once
// more. It never fails: what goes wrong is logged. A default is named by the id under which the container has it.
class IResourceLoaderService {
 public:
  virtual ~IResourceLoaderService() = default;

  virtual Observable<Shared<const Sprite>> LoadSprite(const std::string& asset_path,
                                                      const std::string& default_sprite_id = {}) = 0;
  virtual Observable<Shared<const Texture>> LoadTexture(const std::string& asset_path,
                                                        const std::string& default_texture_id = {}) = 0;
};

}  // namespace OrvikGames::Tamsic
