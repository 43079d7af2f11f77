/*
 * Finds hosts and contents of the user interface in the scene tree. By type they are sought below
 * a list of scene roots, by id among the children of one host. Nothing is kept between calls, so
 * that an answer holds for the tree as it is at that moment.
 */
#include "frontend_service.h"

#include <algorithm>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {
namespace {

// Serves hosts and contents alike, with type_of as the getter to compare. Roots are searched in
// their order and the first match wins; null roots are skipped, and without a match the result is
// null.
template <class T>
T* FindOfType(const std::vector<SceneObject*>& roots, UiHostContentType (T::*type_of)() const, UiHostContentType type) {
  for (const SceneObject* const root : roots) {
    if (!root) continue;
    const std::vector<T*> all = root->FindAllBelow<T>(Hidden::Include);
    const auto found = std::ranges::find(all, type, type_of);
    if (found != all.end()) return *found;
  }
  return nullptr;
}

}  // namespace

void Describe(EnumNames<UiHostContentType>& names) {
  using enum UiHostContentType;
  names(Content, "Content")(Dialog, "Dialog")(None, "None");
}

void UiContentHost::Describe(Fields<UiContentHost>& fields) {
  fields("expectedContentType", &UiContentHost::expected_content_type_);
}

void UiContentRoot::Describe(Fields<UiContentRoot>& fields) {
  fields("offeredContentType", &UiContentRoot::offered_content_type_);
}

UiContentHost* FrontendService::FindContentHost(const std::vector<SceneObject*>& scene_roots,
                                                UiHostContentType type) const {
  return FindOfType(scene_roots, &UiContentHost::ExpectedContentType, type);
}

UiContentRoot* FrontendService::FindContentRoot(const std::vector<SceneObject*>& scene_roots,
                                                UiHostContentType type) const {
  return FindOfType(scene_roots, &UiContentRoot::OfferedContentType, type);
}

UiContentRoot* FrontendService::GetLoadedContentInHostById(std::string_view content_scene_name,
                                                           const UiContentHost& host) const {
  const std::vector<UiContentRoot*> roots = GetContentRoots(host);
  const auto found = std::ranges::find(roots, content_scene_name, &UiContentRoot::ContentId);
  // An empty name finds nothing, even if some content has an empty id.
  return found == roots.end() || content_scene_name.empty() ? nullptr : *found;
}

std::vector<UiContentRoot*> FrontendService::GetContentRoots(const UiContentHost& host) const {
  std::vector<UiContentRoot*> roots;
  // Each child gives one root at most. Hidden ones count, since contents wait in their host
  // switched off.
  for (const SceneObject* const child : host.Object().Children()) {
    if (UiContentRoot* const root = child->FindBelow<UiContentRoot>(Hidden::Include)) roots.push_back(root);
  }
  return roots;
}

}  // namespace OrvikGames::Tamsic
