// Who and what moves in a film beyond its animation. Times are frames of the film, thirty a second, as in
// animations.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/skeleton/SkeletonFigure.h"

namespace film {

// On a skeleton: a small figure in its clothes. Each act brings its face, unless a later one is named.
//
//   <SkeletonGraphic skeleton="Skeleton/Mini"/>
//   <Actor wearer="0010000" acts="0 012_common_run, 75 012_common_surpris_01 once" faces="75
//   011_common_odoroki"/>
class Actor : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Dress();
  void ShowFace(const std::string& face);

  std::string m_Wearer;
  std::vector<std::string> m_Acts, m_Faces;
  std::string m_Act, m_Face;  // the present ones
};

// On a sound: when it is heard. Without one a sound begins with the film.
class Cue : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  int m_Frame = 0;
};

}  // namespace film
