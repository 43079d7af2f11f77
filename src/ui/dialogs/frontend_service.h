/*
 * Declares the search for hosts and contents in the scene tree, which keeps no state of its own.
 */
#pragma once

#include "ui/dialogs/i_frontend_service.h"

namespace OrvikGames::Tamsic {

class FrontendService final : public IFrontendService {
 public:
  UiContentHost* FindContentHost(const std::vector<SceneObject*>& scene_roots, UiHostContentType type) const override;
  UiContentRoot* FindContentRoot(const std::vector<SceneObject*>& scene_roots, UiHostContentType type) const override;
  // Null if the host has no content with this id, or if the id is empty.
  UiContentRoot* GetLoadedContentInHostById(std::string_view content_scene_name,
                                            const UiContentHost& host) const override;
  std::vector<UiContentRoot*> GetContentRoots(const UiContentHost& host) const override;
};

}  // namespace OrvikGames::Tamsic
