#include "engine/space/space.h"

#include "engine/scene/component_type.h"
#include "engine/space/mesh_renderer.h"

namespace OrvikGames::Tamsic {

void AddSpace(ComponentTypes& types) {
  types.Add<MeshRenderer>();
}

}  // namespace OrvikGames::Tamsic
