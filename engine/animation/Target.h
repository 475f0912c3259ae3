// Where the values of a track go.
#pragma once

#include <vector>

#include "engine/animation/Track.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

class DescribedField;

class AnimationTarget {
 public:
  // Missing parts are logged once; they may appear later.
  AnimationTarget(const AnimationTrack& track, const Node& top);

  void Write(const Node& top, float seconds);

 private:
  void Resolve(const Node& top);
  void WriteNumbers(const Vec4& value);
  void WritePlace(const Vec4& value);
  void WriteAlpha(float alpha);
  void WriteColor(const Color& color);
  void WritePicture(const PicturePtr& picture);
  void WriteOwn(const Vec4& value);

  const AnimationTrack& m_Track;
  std::vector<PicturePtr> m_Pictures;  // of the keys
  Ref<Node> m_Node;
  Ref<Component> m_Component;  // the two of OWN
  const DescribedField* m_Field = nullptr;
};

}  // namespace engine
