/*
 * Draws a mesh without a depth test of its own, by sorting the triangles that face the viewer and
 * softening their outline. Draw has FindCorners rebuild corners_ for the current projection, with
 * AddRim adding the faded edges, and hands the list on to be painted.
 */
#include "engine/space/mesh_renderer.h"

#include <algorithm>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void MeshRenderer::Describe(Fields<MeshRenderer>& fields) {
  fields.Inherit<Renderer>()("mesh", &MeshRenderer::mesh_);
}

Cuboid MeshRenderer::Bounds() const {
  return (mesh_ ? mesh_->Bounds() : Cuboid()).Through(Object().ToWorld());
}

void MeshRenderer::FindCorners(const Projection& projection) {
  facing_.clear();
  is_facing_.resize(mesh_->triangles.size() / 3);
  for (std::size_t i = 0; i < is_facing_.size(); ++i) {
    const auto seen = [&](std::size_t side) { return projection.matrix.Point(CornerAt(i, side).position); };
    const Vec3 a = seen(0), b = seen(1), c = seen(2);
    // The sign tells on which side of the triangle the origin of the projected space lies. Corners
    // (1,0,1), (0,1,1), (0,0,1) give 1 and are dropped; with the first two swapped they give -1
    // and stay. Edge-on gives 0 and is dropped.
    is_facing_[i] = Dot(Cross(a, b), c) < 0;
    // Negated so that an ascending sort puts the farthest first: sums of 30 and 12 become -30 and
    // -12.
    if (is_facing_[i]) facing_.emplace_back(-(a.z + b.z + c.z), i);
  }
  std::ranges::sort(facing_);

  corners_.clear();
  for (const auto& [nearness, triangle] : facing_) {
    for (std::size_t side = 0; side < 3; ++side) corners_.push_back(CornerAt(triangle, side));
    for (std::size_t side = 0; side < 3; ++side) {
      const int neighbour = mesh_->Neighbour(triangle, side);
      // An edge is on the outline if no triangle, or one that faces away, lies beyond it. This
      // needs is_facing_ complete, hence the separate loop.
      if (neighbour < 0 || !is_facing_[neighbour]) AddRim(triangle, side, projection);
    }
  }
}

Corner MeshRenderer::CornerAt(std::size_t triangle, std::size_t side) const {
  // The remainder lets callers pass side + 1 and side + 2: after side 2 comes corner 0.
  const int index = mesh_->triangles[triangle * 3 + side % 3];
  return {mesh_->positions[index], mesh_->uvs.empty() ? Vec2() : mesh_->uvs[index]};
}

// What ends at a whole pixel looks torn. So the outline fades away over one more.
void MeshRenderer::AddRim(std::size_t triangle, std::size_t side, const Projection& projection) {
  Corner from = CornerAt(triangle, side), to = CornerAt(triangle, side + 1);
  const Vec3 along = (to.position - from.position).Unit(),
             inwards = CornerAt(triangle, side + 2).position - from.position;
  // Square to the edge, in the triangle's plane, away from the third corner: for an edge from
  // (0,0,0) to (2,0,0) and a third corner (1,3,0) it is (0,-1,0).
  const Vec3 outwards = (along * Dot(inwards, along) - inwards).Unit();
  const auto middle = Lerp(from.position, to.position, 0.5f);
  const auto here = projection.ToScreen(middle), beyond = projection.ToScreen(middle + outwards);
  if (!here || !beyond) return;
  const float pixels = (*beyond - *here).Length();
  // Written so that NaN fails too. It also keeps the division below from throwing the rim far out.
  if (!(pixels > 1e-3f)) return;
  // Right at its edge a texture begins anew.
  const Vec2 within = CornerAt(triangle, side + 2).uv;
  for (Corner* const corner : {&from, &to}) corner->uv = Lerp(corner->uv, within, 0.01f);
  const auto faded = [&](const Corner& corner) {
    // If one unit outwards covers 50 pixels, the rim is 0.02 units wide, which is one pixel.
    return Corner{corner.position + outwards * (1 / pixels), corner.uv, Colour().WithAlpha(0)};
  };
  corners_.insert(corners_.end(), {from, faded(from), faded(to), from, faded(to), to});
}

void MeshRenderer::Draw(Painter& painter, Colour colour) {
  if (!mesh_) return;
  FindCorners(painter.GetProjection());
  DrawTriangles(painter, corners_, colour, [&](const Texture& texture) { return mesh_->SizeOf(texture.Size()); });
}

}  // namespace OrvikGames::Tamsic
