// What stands in front of what, and the masks that cut it.

#include <tuple>

#include "engine/base/Number.h"
#include "engine/host/Screen.h"
#include "engine/render/Batcher.h"
#include "engine/render/Layers.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// Keeps x, y and w and drops z, so a point is not yet divided: its place in the view is x / z and
// y / z of the result, whose z is the depth. Mask edges and cutting rely on this undivided form.
Vec3 InView(const Matrix& matrix, Vec3 point) {
  const Vec4 place = matrix * Vec4(point, 1);
  return {place.x, place.y, place.w};
}

}  // namespace

// Item stays out of the comparison because groups carry negative numbers there. Place is the index
// of an item, so parts with equal order and distance keep the order in which they were added.
bool Batcher::Rank::operator<(const Rank& other) const {
  return std::tie(order, distance, place) < std::tie(other.order, other.distance, other.place);
}

// Must come before AddPart, as it sets what that reads and empties what the last camera left.
// Scene and camera are kept as pointers and have to outlive the use of this batcher until the next
// call.
void Batcher::Begin(const SceneParts& scene, const Camera& camera, const PixelRect& view,
                    const PixelRect& target) {
  m_Scene = &scene;
  m_Camera = &camera;
  m_View = view;
  m_ToView = camera.Projection() * camera.ViewMatrix();
  const Matrix& place = camera.GetNode()->WorldMatrix();
  m_Eye = Vec3(place[3]);
  m_Forward = camera.GetNode()->WorldRotation() * Vec3(0, 0, 1);
  m_DesignScale = screen::DesignScale({target.width, target.height});
  m_Items.clear();
  m_Ranks.clear();
  // Grows but does not shrink, so the inner lists keep their memory. Lists beyond the groups of
  // this scene stay empty.
  m_GroupRanks.resize(std::max(m_GroupRanks.size(), scene.sortings.size()));
  for (std::vector<Rank>& ranks : m_GroupRanks) ranks.clear();
  m_GroupEntered.assign(scene.sortings.size(), 0);
  // One more than the scene has masks: the last is filled by IsCutByRect for the sprite mask.
  m_Masks.assign(scene.masks.size() + 1, {});
  m_Shapes.clear();
  m_SpriteShapes.clear();
  m_HasSpriteShapes = false;
  // Stencil 0 is the empty one, which means that nothing is cut by a stencil.
  m_Stencils.assign(1, {});
  m_BatchCount = 0;
}

// Sets the m_Part fields and then lets the renderable draw, which comes back through Add and reads
// them. A graphic in a canvas is skipped unless this is the camera of the canvas.
void Batcher::AddPart(std::size_t index) {
  const ScenePart& part = m_Scene->parts[index];
  const CanvasPart* canvas = part.canvas < 0 ? nullptr : &m_Scene->canvases[part.canvas];
  const bool liesInCanvas = part.graphic && canvas;
  if (liesInCanvas && canvas->camera != m_Camera) return;
  if (part.onlyMasks || !(m_Camera->Mask() & layers::Bit(part.node->Layer()))) return;

  m_Part = &part;
  m_PartAlpha =
      part.graphic && part.graphic->FollowsGroups() && part.group >= 0 ? m_Scene->groupAlpha[part.group] : 1;
  // A graphic in a canvas takes the order of the canvas alone; anything else adds its own. With a
  // canvas order of 2 and a sorting order of 3 a graphic gets 2 and another renderable below that
  // canvas 5.
  m_PartOrder = (canvas ? canvas->canvas->Order() : 0) + (liesInCanvas ? 0 : part.renderable->SortingOrder());
  const Node& plane = liesInCanvas ? *canvas->node : *part.node;
  // In thousandths and negated, so that what is farther sorts first: 5 units away gives -5000,
  // which comes before the -2000 of 2 units. Graphics of one canvas share its plane, which leaves
  // their order to the place.
  m_PartDistance = RoundToInt(-1000 * glm::dot(Vec3(plane.WorldMatrix()[3]) - m_Eye, m_Forward));
  const bool isCutByRect = IsCutByRect(part);
  // IsCutByRect has to run before this, since it fills the last mask that is chosen here. -1
  // stands for no mask.
  m_PartMask = isCutByRect                       ? static_cast<int>(m_Masks.size()) - 1
               : part.renderable->FollowsMasks() ? part.mask
                                                 : -1;
  m_PartStencil = isCutByRect ? 0 : StencilOf(part);
  // Zero turns snapping off in Add.
  m_SnapScale = liesInCanvas && part.renderable->SnapsToPixels() ? canvas->canvas->ScaleFactor() : 0;
  part.renderable->Draw(*this);
}

// Moves the origin to a whole pixel when the part stands upright and as large as its canvas has it.
void Batcher::SnapToPixels(Matrix& toView) const {
  const float depth = toView[3][3];
  const bool isUpright = toView[0][1] == 0 && toView[1][0] == 0 && toView[0][3] == 0 && toView[1][3] == 0;
  if (!isUpright || !(depth > 0)) return;
  const Vec2 half(static_cast<float>(m_View.width) * 0.5f, static_cast<float>(m_View.height) * 0.5f);
  // The left side is the width of one unit in pixels at this depth. When it differs from the
  // canvas scale by more than 0.2 percent, the part is scaled or seen from elsewhere and keeps its
  // exact place.
  if (std::abs(toView[0][0] / depth * half.x - m_SnapScale) > 0.002f * m_SnapScale) return;
  // Half pixels always go the same way, whatever the last digits say.
  const auto snapped = [&](float place, float size) {
    // With a half width of 400, a place of 0.00125 at depth 1 is pixel 400.5; adding 0.51 and
    // rounding down gives 401, which turns back into 0.0025.
    return (std::floor((place / depth + 1) * size + 0.51f) / size - 1) * depth;
  };
  toView[3][0] = snapped(toView[3][0], half.x);
  toView[3][1] = snapped(toView[3][1], half.y);
}

// While m_Captured is set, the triangles are copied into that mask shape and no item arises, so
// the mesh may be a local one. Otherwise the item keeps a pointer to the mesh, which must live
// until the items are batched.
void Batcher::Add(const Mesh& mesh, const Matrix& toWorld, const TexturePtr& texture,
                  const MaterialPtr& material, const Color& tint, Blend blend) {
  if (mesh.indices.empty() || (!texture && !material)) return;
  if (m_Captured) {
    const Matrix toView = m_ToView * toWorld;
    // Of several meshes in one shape, the texture of the last one remains.
    m_Captured->texture = texture;
    for (const std::uint16_t vertex : mesh.indices) {
      const Vertex& from = mesh.vertices[vertex];
      m_Captured->vertices.push_back({InView(toView, from.position), from.place, 0xFFFFFFFF, from.extra});
    }
    return;
  }
  Color full = tint;
  full.a *= m_PartAlpha;
  // Written this way round, it also drops an alpha that is not a number.
  if (!(full.a > 0)) return;
  const auto item = static_cast<std::int32_t>(m_Items.size());
  Matrix toView = m_ToView * toWorld;
  if (m_SnapScale > 0) SnapToPixels(toView);
  // A blend other than NORMAL given by the caller wins over that of the material.
  if (material && blend == Blend::NORMAL) blend = material->BlendMode();
  Item& added =
      m_Items.emplace_back(Item{&mesh, toView, texture, material, full, blend, m_PartMask, m_PartStencil});
  // Without its material the item can share batches with those that had none. It keeps the
  // material if there is no texture, because later steps count on one of the two. The queue below
  // still comes from the material.
  if (material && GraphicsDevice::IsPlain(*material)) {
    if (TexturePtr own = material->GetTexture("_MainTex")) added.texture = std::move(own);
    if (added.texture) added.material = nullptr;
  }
  const int queue = material ? material->Queue() : Material::BASE_QUEUE;
  // The order fills the upper half, so one step of it outweighs any queue: order 1 with queue 2000
  // gives 4294969296, well above order 0 with queue 3000.
  const Rank rank{(static_cast<std::int64_t>(m_PartOrder) << 32) + queue, m_PartDistance, item, item};
  if (m_Part->sorting < 0) {
    m_Ranks.push_back(rank);
    return;
  }
  m_GroupRanks[m_Part->sorting].push_back(rank);
  // The group enters the list above it at its first item.
  for (int group = m_Part->sorting; group >= 0 && !m_GroupEntered[group];) {
    // Marked at once, so later items do not enter the group again. The walk upwards can end at a
    // group already entered, because those above it were entered in the same walk.
    m_GroupEntered[group] = 1;
    const auto& sorting = m_Scene->sortings[group];
    const int canvasOrder = m_Part->canvas < 0 ? 0 : m_Scene->canvases[m_Part->canvas].canvas->Order();
    const std::int64_t order = canvasOrder + sorting.component->Order();
    const float distance = glm::dot(Vec3(sorting.node->WorldMatrix()[3]) - m_Eye, m_Forward);
    // Group 0 is stored as -1 and group 2 as -3, apart from the items, which start at 0. The place
    // is that of the first item, which settles ties with the neighbours of the group.
    const Rank whole{(order << 32) + Material::BASE_QUEUE, RoundToInt(-1000 * distance), -1 - group, item};
    (sorting.above < 0 ? m_Ranks : m_GroupRanks[sorting.above]).push_back(whole);
    group = sorting.above;
  }
}

// Sorts the top list and each group by itself, then flattens them into m_Ordered. No two ranks of
// a list share a place, so the result does not depend on std::sort being unstable.
void Batcher::Order() {
  const auto sort = [](std::vector<Rank>& ranks) {
    if (!std::is_sorted(ranks.begin(), ranks.end())) std::sort(ranks.begin(), ranks.end());
  };
  sort(m_Ranks);
  for (std::vector<Rank>& ranks : m_GroupRanks) sort(ranks);
  m_Ordered.clear();
  AppendOrdered(m_Ranks);
}

// Puts the whole content of a group where its rank stands, so nothing from outside gets between
// its items. A rank of -3 leads back to group 2.
void Batcher::AppendOrdered(const std::vector<Rank>& ranks) {
  for (const Rank& rank : ranks) {
    if (rank.item >= 0)
      m_Ordered.push_back(rank.item);
    else
      AppendOrdered(m_GroupRanks[-1 - rank.item]);
  }
}

// --- Masks ---

const Batcher::ResolvedMask& Batcher::Resolve(int mask) {
  // Worked out at the first request after Begin and then reused. A mask starts as a copy of the
  // one above it, so its edges and shapes hold those of the whole chain, and a hidden parent hides
  // it too.
  ResolvedMask& resolved = m_Masks[mask];
  if (resolved.isKnown) return resolved;
  const MaskScope& scope = m_Scene->masks[mask];
  if (scope.above >= 0) resolved = Resolve(scope.above);
  resolved.isKnown = true;
  if (scope.rect) {
    Rect area = scope.node->Area();
    const Vec4& insets = scope.rect->Insets();
    // The first two insets move the low corner and the last two take from the far sides: a width
    // of 100 with 10 and 20 leaves 70, starting 10 further in.
    area = {area.x + insets.x, area.y + insets.y, area.width - insets.x - insets.z,
            area.height - insets.y - insets.w};
    if (!(area.width > 0 && area.height > 0)) {
      resolved.hidesAll = true;
      return resolved;
    }
    const Matrix toView = m_ToView * scope.node->WorldMatrix();
    const Vec2 low = area.Min(), high = area.Max();
    const Vec3 corners[] = {InView(toView, {low, 0}), InView(toView, {low.x, high.y, 0}),
                            InView(toView, {high, 0}), InView(toView, {high.x, low.y, 0})};
    if (!AddEdges(resolved, corners, InView(toView, {area.Center(), 0}))) return resolved;
  }
  if (scope.picture) ResolvePicture(scope, resolved);
  return resolved;
}

// False when it is seen from its side.
bool Batcher::AddEdges(ResolvedMask& resolved, const Vec3 (&corners)[4], Vec3 inside) {
  // The cross product of two undivided points is zero for whatever lies on the line through them.
  // For (-1, -1, 1) and (-1, 1, 1) it is (-2, 0, -2); with (0, 0, 1) inside it becomes (1, 0, 1),
  // which is not negative where x / w is at least -1.
  for (int i = 0; i < 4; ++i) {
    const Vec3 edge = glm::cross(corners[i], corners[(i + 1) % 4]);
    const float length = glm::length(Vec2(edge));
    if (!(length > 0)) {
      resolved.hidesAll = true;
      return false;
    }
    resolved.edges.push_back(edge / (glm::dot(edge, inside) < 0 ? -length : length));
  }
  return true;
}

void Batcher::ResolvePicture(const MaskScope& scope, ResolvedMask& resolved) {
  const Ref<Graphic> picture = scope.node->Get<Graphic>();
  if (!picture || !picture->Enabled()) return;
  // A deque does not move its elements when it grows at the end, so pointers to earlier shapes
  // stay valid.
  StencilShape& shape = m_Shapes.emplace_back();
  m_Captured = &shape;
  picture->Draw(*this);
  if (shape.vertices.empty()) {  // without a picture its rectangle counts
    Mesh mesh;
    mesh.AddRect(scope.node->Area(), {0, 0, 1, 1}, 0xFFFFFFFF);
    // Add refuses a mesh that has neither texture nor material, so the rectangle needs this one.
    static const MaterialPtr plain = Material::Create("Plain");
    Add(mesh, scope.node->WorldMatrix(), nullptr, plain, WHITE, Blend::NORMAL);
  }
  m_Captured = nullptr;
  resolved.shapes.push_back(&shape);
}

void Batcher::CaptureSpriteMasks() {
  if (m_HasSpriteShapes) return;
  // Set before the search, so a scene without sprite masks is not searched again for each part.
  m_HasSpriteShapes = true;
  for (const auto& mask : m_Scene->spriteMasks) {
    const PicturePtr& picture = mask.component->GetPicture();
    if (!picture || !(m_Camera->Mask() & layers::Bit(mask.node->Layer()))) continue;
    Mesh mesh;
    AddSpriteMesh(mesh, *picture, false);
    StencilShape& shape = m_Shapes.emplace_back();
    shape.threshold = mask.component->Threshold();
    m_Captured = &shape;
    Add(mesh, mask.node->WorldMatrix(), picture->texture, nullptr, WHITE, Blend::NORMAL);
    m_Captured = nullptr;
    m_SpriteShapes.push_back(&shape);
  }
}

// Inside of a single sprite mask without clear parts. Without a graphics card a stencil costs more than it
// cuts off.
bool Batcher::IsCutByRect(const ScenePart& part) {
  // An item has room for one mask index, so a part that also follows the scene's masks cannot take
  // the sprite mask this way.
  if (part.renderable->GetMaskInteraction() != MaskInteraction::INSIDE || part.renderable->FollowsMasks())
    return false;
  CaptureSpriteMasks();
  if (m_SpriteShapes.size() != 1) return false;
  const StencilShape& shape = *m_SpriteShapes.front();
  const std::vector<CardVertex>& corners = shape.vertices;
  // Six corners are the two triangles of one rectangle. The count is tested first, because a shape
  // that received no mesh has had no texture set.
  if (corners.size() != 6 || !TextureAccess::Of(*shape.texture).isOpaque) return false;
  if (!std::ranges::all_of(corners, [](const CardVertex& corner) { return corner.position.z > 0; }))
    return false;
  ResolvedMask& resolved = m_Masks.back();
  // The edges are added for the first part alone; later ones find them in place.
  if (!std::exchange(resolved.isKnown, true)) {
    // The triangles run 0 1 2 and 0 2 3, so the fourth corner stands at 5. The sum of two opposite
    // corners, each divided by its depth, lies on the line of sight to the middle; its length does
    // not matter for the sign.
    AddEdges(resolved, {corners[0].position, corners[1].position, corners[2].position, corners[5].position},
             corners[0].position / corners[0].position.z + corners[2].position / corners[2].position.z);
  }
  return true;
}

// Equal stencils share one index, so batches can compare them as plain numbers.
int Batcher::StencilOf(const ScenePart& part) {
  Stencil stencil;
  const MaskInteraction interaction = part.renderable->GetMaskInteraction();
  const bool isMasked = part.mask >= 0 && part.renderable->FollowsMasks();
  if (isMasked) stencil.chain = Resolve(part.mask).shapes;
  if (interaction != MaskInteraction::NONE) {
    CaptureSpriteMasks();
    stencil.cover = m_SpriteShapes;
    stencil.side = interaction == MaskInteraction::INSIDE ? Stencil::Side::INSIDE : Stencil::Side::OUTSIDE;
  }
  if (stencil.IsEmpty()) return 0;
  const auto place = std::find(m_Stencils.begin(), m_Stencils.end(), stencil);
  if (place != m_Stencils.end()) return static_cast<int>(place - m_Stencils.begin());
  m_Stencils.push_back(std::move(stencil));
  return static_cast<int>(m_Stencils.size()) - 1;
}

}  // namespace engine
