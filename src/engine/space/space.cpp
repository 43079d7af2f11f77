/*
 * Registers the collider, the mesh renderer and the ribbon as component types in a single call.
 */
#include "engine/space/space.h"

#include "engine/scene/component_type.h"
#include "engine/space/collider.h"
#include "engine/space/mesh_renderer.h"
#include "engine/space/ribbon.h"

namespace OrvikGames::Tamsic {

void AddSpace(ComponentTypes& types) {
  types.Add<Collider, MeshRenderer, Ribbon>();
}

}  // namespace OrvikGames::Tamsic
