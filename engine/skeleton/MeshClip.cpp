/*
 * Takes each quad as a polygon of four corners, cuts it at one bound and then at the other, and
 * puts what is left into a new mesh as a fan of triangles.
 */
#include "engine/skeleton/MeshClip.h"

namespace engine {
namespace {

using Shape = std::vector<Vertex>;

Vertex Between(const Vertex& a, const Vertex& b, float part) {
  Vertex vertex = a;  // the colour of a slot is the same at all corners
  vertex.position = a.position + (b.position - a.position) * part;
  vertex.place = a.place + (b.place - a.place) * part;
  return vertex;
}

// Keeps the side on which `side` is not negative.
template <class Side>
Shape Cut(const Shape& shape, Side side) {
  Shape kept;
  for (std::size_t i = 0; i < shape.size(); ++i) {
    const Vertex& here = shape[i];
    const Vertex& next = shape[(i + 1) % shape.size()];
    float a = side(here), b = side(next);
    if (a >= 0) kept.push_back(here);
    // The edge crosses the bound, so a corner is added there: 3 and -1 give 3 / 4 of the way. The
    // signs differ, so the divisor is not 0.
    if ((a >= 0) != (b >= 0)) kept.push_back(Between(here, next, a / (a - b)));
  }
  return kept;
}

}  // namespace

void ClipAcross(Mesh& mesh, const Matrix& toWorld, float least, float most) {
  auto across = [&](const Vertex& vertex) { return (toWorld * Vec4(vertex.position, 1)).x; };
  Mesh clipped;
  // Four vertices in a row are a quad; the old indices are not used.
  for (std::size_t i = 0; i + 4 <= mesh.vertices.size(); i += 4) {
    Shape shape(mesh.vertices.begin() + i, mesh.vertices.begin() + i + 4);
    shape = Cut(shape, [&](const Vertex& vertex) { return across(vertex) - least; });
    shape = Cut(shape, [&](const Vertex& vertex) { return most - across(vertex); });
    auto first = static_cast<std::uint16_t>(clipped.vertices.size());
    clipped.vertices.insert(clipped.vertices.end(), shape.begin(), shape.end());
    // Five corners give 0 1 2, 0 2 3 and 0 3 4. Fewer than three give no triangle.
    for (std::uint16_t corner = 2; corner < shape.size(); ++corner) {
      for (int index : {0 + first, first + corner - 1, first + corner}) {
        clipped.indices.push_back(static_cast<std::uint16_t>(index));
      }
    }
  }
  mesh = std::move(clipped);
}

}  // namespace engine
