/*
 * Writes the value of a track at a given time to a node or one of its components. The constructor
 * finds the part by its path, and Write looks again whenever the node is not there, then picks a
 * key or blends between two and hands the numbers down. WriteNumbers covers angles, scale, looks
 * and component fields and passes the rest to WritePlace. An object keeps a reference to its
 * track, which must outlive it.
 */
#include "engine/animation/Target.h"

#include "engine/animation/Keys.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/render/Renderable.h"
#include "engine/scene/Description.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace engine {

AnimationTarget::AnimationTarget(const AnimationTrack& track, const Node& top) : m_Track(track) {
  if (track.field == Animated::PICTURE) {
    // Loaded once for the life of the target, in the order of the keys, so that a key's index also
    // finds its picture.
    for (const AnimationKey& key : track.keys) m_Pictures.push_back(LoadPicture(key.picture));
  }
  Resolve(top);
}

void AnimationTarget::Resolve(const Node& top) {
  m_Node = top.Find(m_Track.part);
  if (!m_Node) {
    LogOnce(LogLevel::WARNING, Format("{0} has no part {1} to animate", top.Path(), m_Track.part));
  } else if (m_Track.field == Animated::OWN) {
    for (const auto& component : m_Node->Components()) {
      // The first component of that class wins when the node has several.
      if (!m_Component && ComponentClass::NameOf(*component) == m_Track.component)
        m_Component = component.get();
    }
    const ComponentClass* kind = ComponentClass::Find(m_Track.component);
    m_Field = kind ? kind->Described().FindField(m_Track.own) : nullptr;
    if (!m_Component || !m_Field) {
      LogOnce(LogLevel::WARNING,
              Format("{0} has no {1}.{2} to animate", m_Node->Path(), m_Track.component, m_Track.own));
    }
  }
}

void AnimationTarget::Write(const Node& top, float seconds) {
  // Lists are destroyed and rebuilt with the same names while a clip plays.
  if (!m_Node) Resolve(top);
  if (!m_Node) return;
  std::size_t next = NextKey(m_Track.keys, seconds);
  // The key at or before the time, or the first one when the time lies before it. With keys at 0
  // and 1 seconds, 0.5 gives index 0 and 1.0 gives index 1.
  std::size_t last = next == 0 ? 0 : next - 1;
  switch (m_Track.field) {
    case Animated::ACTIVE:
      return m_Node->SetActive(m_Track.keys[last].value.x > 0);
    case Animated::PICTURE:
      return WritePicture(m_Pictures[last]);
    default:
      return WriteNumbers(ValueAt(m_Track.keys, seconds));
  }
}

void AnimationTarget::WriteNumbers(const Vec4& value) {
  switch (m_Track.field) {
    case Animated::TURN:
      // Only z is keyed here; the other two angles are read back so that they survive the write.
      return m_Node->SetLocalAngles({m_Node->LocalAngles().x, m_Node->LocalAngles().y, value.x});
    case Animated::ANGLES:
      return m_Node->SetLocalAngles(Vec3(value));
    case Animated::SCALE:
      return m_Node->SetLocalScale(Vec3(value));
    case Animated::SCALE_X:
      return m_Node->SetLocalScale({value.x, m_Node->LocalScale().y, m_Node->LocalScale().z});
    case Animated::SCALE_Y:
      return m_Node->SetLocalScale({m_Node->LocalScale().x, value.x, m_Node->LocalScale().z});
    case Animated::ALPHA:
      return WriteAlpha(value.x);
    case Animated::COLOR:
      return WriteColor({value.x, value.y, value.z, value.w});
    case Animated::OWN:
      return WriteOwn(value);
    default:
      return WritePlace(value);
  }
}

void AnimationTarget::WritePlace(const Vec4& value) {
  Node& node = *m_Node;
  bool isRect = node.HasRect();
  switch (m_Track.field) {
    case Animated::X:
      return isRect ? node.SetAnchoredX(value.x) : node.SetLocalX(value.x);
    case Animated::Y:
      return isRect ? node.SetAnchoredY(value.x) : node.SetLocalY(value.x);
    case Animated::Z:
      return node.SetLocalZ(value.x);
    case Animated::POSITION:
      // Two written numbers leave the node's own z alone, three replace it.
      if (!isRect)
        return node.SetLocalPosition(
            {value.x, value.y, m_Track.numbers > 2 ? value.z : node.LocalPosition().z});
      node.SetAnchoredPosition({value.x, value.y});
      if (m_Track.numbers > 2) node.SetLocalZ(value.z);
      return;
    case Animated::WIDTH:
      // Without a rectangle there is no width to set, and the track does nothing.
      return isRect ? node.SetWidth(value.x) : void();
    case Animated::HEIGHT:
      return isRect ? node.SetHeight(value.x) : void();
    case Animated::SIZE:
      if (isRect) node.SetWidth(value.x), node.SetHeight(value.y);
      return;
    default:
      return;
  }
}

void AnimationTarget::WriteAlpha(float alpha) {
  // The first of these that the node has takes the value, and the others stay as they are.
  if (Ref<CanvasGroup> group = m_Node->Get<CanvasGroup>()) return group->SetAlpha(alpha);
  if (Ref<Graphic> graphic = m_Node->Get<Graphic>()) return graphic->SetAlpha(alpha);
  // A sprite's alpha is part of its colour, so red, green and blue are carried over.
  if (Ref<Sprite> sprite = m_Node->Get<Sprite>())
    return sprite->SetColor(sprite->GetColor().WithAlpha(alpha));
  if (Ref<SkeletonFigure> figure = m_Node->Get<SkeletonFigure>()) figure->SetAlpha(alpha);
}

void AnimationTarget::WriteColor(const Color& color) {
  if (Ref<Graphic> graphic = m_Node->Get<Graphic>()) return graphic->SetColor(color);
  if (Ref<Sprite> sprite = m_Node->Get<Sprite>()) return sprite->SetColor(color);
  if (Ref<SkeletonFigure> figure = m_Node->Get<SkeletonFigure>()) figure->SetTint(color);
}

void AnimationTarget::WriteOwn(const Vec4& value) {
  if (!m_Component || !m_Field) return;
  // The type is learned from the field's present value, and the number is converted to it before
  // Set. A bool is on above 0, and an int is rounded, so 1.7 becomes 2. Fields of other types are
  // left alone.
  const std::type_info& kind = m_Field->Get(*m_Component, {}).type();
  if (kind == typeid(float)) return m_Field->Set(*m_Component, value.x, {});
  if (kind == typeid(bool)) return m_Field->Set(*m_Component, value.x > 0, {});
  if (kind == typeid(int)) return m_Field->Set(*m_Component, RoundToInt(value.x), {});
  if (kind == typeid(Vec2)) return m_Field->Set(*m_Component, Vec2(value), {});
  if (kind == typeid(Vec3)) return m_Field->Set(*m_Component, Vec3(value), {});
  if (kind == typeid(Vec4)) m_Field->Set(*m_Component, value, {});
}

void AnimationTarget::WritePicture(const PicturePtr& picture) {
  if (Ref<Image> image = m_Node->Get<Image>()) return image->SetPicture(picture);
  if (Ref<Sprite> sprite = m_Node->Get<Sprite>()) sprite->SetPicture(picture);
}

}  // namespace engine
