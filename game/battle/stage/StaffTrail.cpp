// A band of music that winds along a curve. An animation moves its head and its tail, and the children of its
// node ride on it.
//
//   <StaffTrail picture="art/stage/attack-staff" points="0 0, 2 2, 4 0" width="0.6" riders="0.1, 0.3"/>
#include "engine/render/Renderable.h"
#include "game/util/Maths.h"

namespace game {

class StaffTrail : public Renderable {
 public:
  static void Describe(Description& description);
  void OnAfterFrame() override;
  void Draw(DrawList& list) override;

 private:
  static constexpr int SEGMENTS = 48;

  Vec2 PointAt(float share) const;
  Vec2 DirectionAt(float share) const;
  float GrowthAt(float share) const { return std::lerp(m_StartScale, 1.f, share); }
  void BuildMesh(float tail, float head);
  void PlaceRiders();

  PicturePtr m_Picture;
  Color m_Color;
  std::vector<Vec2> m_Points;  // the curve passes through them
  float m_Width = 1;
  float m_StartScale = 1;        // of band and riders where it begins; they grow as they come nearer
  float m_Head = 0, m_Tail = 0;  // shares of the curve; both may run past its ends
  std::vector<float> m_Riders;   // how far behind the head each child is
  bool m_TurnsRiders = false;
  Mesh m_Mesh;
};

ENGINE_COMPONENT(StaffTrail);

void StaffTrail::Describe(Description& description) {
  description.Extends<Renderable>();
  description.Field("picture", &StaffTrail::m_Picture);
  description.Field("color", &StaffTrail::m_Color);
  description.Field("points", &StaffTrail::m_Points);
  description.Field("width", &StaffTrail::m_Width);
  description.Field("startScale", &StaffTrail::m_StartScale);
  description.Field("head", &StaffTrail::m_Head);
  description.Field("tail", &StaffTrail::m_Tail);
  description.Field("riders", &StaffTrail::m_Riders);
  description.Field("turnsRiders", &StaffTrail::m_TurnsRiders);
}

// Each stretch leaves a point in the direction from the one before it to the one after it.
Vec2 StaffTrail::PointAt(float share) const {
  const int last = static_cast<int>(m_Points.size()) - 1;
  const float place = std::clamp(share, 0.f, 1.f) * static_cast<float>(last);
  const int first = std::min(FloorToInt(place), last - 1);
  const float t = place - static_cast<float>(first);
  const Vec2 from = m_Points[first], to = m_Points[first + 1];
  const Vec2 leave = first > 0 ? (to - m_Points[first - 1]) * 0.5f : to - from;
  const Vec2 arrive = first + 1 < last ? (m_Points[first + 2] - from) * 0.5f : to - from;
  return from + t * (leave + t * (3.f * (to - from) - 2.f * leave - arrive +
                                  t * (leave + arrive - 2.f * (to - from))));
}

Vec2 StaffTrail::DirectionAt(float share) const {
  constexpr float NEAR = 0.005f;
  const Vec2 way = PointAt(share + NEAR) - PointAt(share - NEAR);
  return way == Vec2(0) ? Vec2(1, 0) : glm::normalize(way);
}

void StaffTrail::OnAfterFrame() {
  m_Mesh.Clear();
  if (m_Points.size() < 2) return;
  const float tail = std::max(m_Tail, 0.f), head = std::min(m_Head, 1.f);
  if (tail < head) BuildMesh(tail, head);
  PlaceRiders();
}

void StaffTrail::BuildMesh(float tail, float head) {
  const auto edge = [&](int segment, float side) {
    const float along = static_cast<float>(segment) / SEGMENTS, share = std::lerp(tail, head, along);
    const Vec2 direction = DirectionAt(share);
    const Vec2 across = Vec2(-direction.y, direction.x) * m_Width * GrowthAt(share);
    return Vertex{Vec3(PointAt(share) + across * (side - 0.5f), 0), {along, side}, WHITE.Packed()};
  };
  for (int segment = 0; segment < SEGMENTS; ++segment)
    m_Mesh.AddQuad(edge(segment, 0), edge(segment, 1), edge(segment + 1, 1), edge(segment + 1, 0));
}

void StaffTrail::PlaceRiders() {
  constexpr float POP = 0.05f;  // of the curve, in which a rider appears and vanishes
  for (int index = 0; index < std::min<int>(std::ssize(m_Riders), GetNode()->ChildCount()); ++index) {
    const Ref<Node> rider = GetNode()->Child(index);
    const float share = m_Head - m_Riders[index];
    const float presence = std::clamp(std::min(share, 1 - share) / POP, 0.f, 1.f);
    rider->SetLocalPosition(Vec3(PointAt(share), 0));
    rider->SetLocalScale(presence * GrowthAt(share));
    if (m_TurnsRiders) rider->SetLocalAngles({0, 0, Util::Between2PointDegree(Vec2(0), DirectionAt(share))});
  }
}

void StaffTrail::Draw(DrawList& list) {
  if (m_Picture && !m_Mesh.indices.empty())
    list.Add(m_Mesh, GetNode()->WorldMatrix(), m_Picture->texture, m_Material, m_Color);
}

}  // namespace game
