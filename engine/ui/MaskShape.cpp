/*
 * Tells whether a point lies on what a graphic draws, by letting it draw into a list that tests
 * triangles instead of rendering them. CoversPoint hands a Probe to the picture; for a triangle
 * around the point, the Probe interpolates the texture place and compares the alpha there with the
 * stencil threshold. The alpha comes from a cache that all calls share.
 */
#include "engine/ui/MaskShape.h"

#include "engine/render/GraphicsDevice.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// The alpha of a mask's texture. It is read once, since most textures lie on the graphics card alone.
struct Shape {
  std::weak_ptr<Texture> texture;
  int width, height;
  std::vector<std::uint8_t> alpha;  // rows from the top

  bool Covers(Vec2 place) const {
    if (alpha.empty()) return true;
    const int x = std::clamp(static_cast<int>(place.x * static_cast<float>(width)), 0, width - 1);
    // Places count from the bottom, rows from the top: with height 4, y = 1 gives row 0, and y = 0
    // gives 4, clamped to 3.
    const int y = std::clamp(static_cast<int>((1 - place.y) * static_cast<float>(height)), 0, height - 1);
    return static_cast<float>(alpha[static_cast<std::size_t>(y) * width + x]) >=
           StencilShape{}.threshold * 255;
  }
};

// The reference holds only until the next call, which may erase or move entries.
const Shape& ShapeOf(const TexturePtr& texture) {
  static std::vector<Shape>& shapes = *new std::vector<Shape>;
  std::erase_if(shapes, [](const Shape& shape) { return shape.texture.expired(); });
  for (const Shape& shape : shapes) {
    if (shape.texture.lock() == texture) return shape;
  }
  const Pixels pixels = texture->Read();
  Shape& shape = shapes.emplace_back(Shape{texture, pixels.width, pixels.height, {}});
  for (std::size_t i = 3; i < pixels.bytes.size(); i += 4) shape.alpha.push_back(pixels.bytes[i]);
  return shape;
}

// Takes the picture as it would be drawn, and looks at one point of it.
class Probe final : public DrawList {
 public:
  explicit Probe(Vec2 point) : m_Point(point) {}

  bool isEmpty = true, covers = false;

  void Add(const Mesh& mesh, const Matrix&, const TexturePtr& texture, const MaterialPtr&, const Color&,
           Blend) override {
    for (std::size_t i = 0; i + 2 < mesh.indices.size() && !covers; i += 3) {
      isEmpty = false;
      covers = Covers(mesh.vertices[mesh.indices[i]], mesh.vertices[mesh.indices[i + 1]],
                      mesh.vertices[mesh.indices[i + 2]], texture);
    }
  }

 private:
  static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

  bool Covers(const Vertex& a, const Vertex& b, const Vertex& c, const TexturePtr& texture) const {
    const Vec2 first = Vec2(b.position - a.position), second = Vec2(c.position - a.position);
    const Vec2 way = m_Point - Vec2(a.position);
    const float area = Cross(first, second);
    const float toB = Cross(way, second) / area, toC = Cross(first, way) / area;
    // Dividing by the signed area makes either winding pass. A triangle without area yields
    // infinity or NaN, which this negated test rejects.
    if (!(toB >= 0 && toC >= 0 && toB + toC <= 1)) return false;
    // Films and camera pictures change all the time: they count as whole.
    if (!texture || TextureAccess::Of(*texture).isTarget || TextureAccess::Of(*texture).rewritten)
      return true;
    return ShapeOf(texture).Covers(a.place + toB * (b.place - a.place) + toC * (c.place - a.place));
  }

  Vec2 m_Point;
};

}  // namespace

bool CoversPoint(Graphic& picture, Vec2 point) {
  Probe probe(point);
  picture.Prepare();
  picture.Draw(probe);
  // Without a single triangle the node's rectangle decides; triangles that miss the point mean
  // false.
  return probe.isEmpty ? picture.GetNode()->Area().Contains(point) : probe.covers;
}

}  // namespace engine
