#pragma once

#include <string_view>
#include <vector>

#include "ui/dialogs/ui_content.h"

namespace OrvikGames::Tamsic {

// Finds contents and their hosts, hidden or not. What is not there is null.
class IFrontendService {
 public:
  virtual ~IFrontendService() = default;

  // The first of this type on or below one of the objects.
  virtual UiContentHost* FindContentHost(const std::vector<SceneObject*>& scene_roots,
                                         UiHostContentType type) const = 0;
  virtual UiContentRoot* FindContentRoot(const std::vector<SceneObject*>& scene_roots,
                                         UiHostContentType type) const = 0;

  virtual UiContentRoot* GetLoadedContentInHostById(std::string_view content_scene_name,
                                                    const UiContentHost& host) const = 0;
  // One for each child of the host that has any.
  virtual std::vector<UiContentRoot*> GetContentRoots(const UiContentHost& host) const = 0;
};

}  // namespace OrvikGames::Tamsic
