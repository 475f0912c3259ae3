// Many small pictures that are born, fly and fade. One component is one source; sources below its node belong
// to the effect, and the calls that say so reach them too.
//
//   <ParticleSystem picture="Effect/petal" rate="12" life="1.5 2.5" speed="40 80" direction="270" spread="30"
//                   sizeOverLife="0 0, 0.1 1, 1 0.6" colorOverLife="0 #FFFFFF, 1 #FFFFFF00"/>
//
// docs/particles.md lists the fields. Lengths are units of the node's own space, so its scale acts on all of
// them.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/particles/LifeCurve.h"
#include "engine/render/Renderable.h"

namespace engine {

struct Particle {
  Vec3 position{0}, velocity{0};
  float turn = 0, spin = 0;  // degrees, and degrees a second
  float size = 1;
  Color startColor;  // may be read and written while it lives
  float age = 0, life = 1;
};

class ParticleSystem : public Renderable {
 public:
  enum class Shape { POINT, CIRCLE, RING, BOX, LINE };
  enum class Space { LOCAL, WORLD };  // whether living particles go along with the node

  static void Describe(Description& description);

  // A system that plays goes on; one that has stopped starts again. On a hidden node it takes effect when the
  // node is shown. Systems start anew whenever they are shown, unless the template says otherwise. Nothing is
  // born before the frame's particle step.
  void Play(bool withChildren = true);
  void Stop(bool withChildren = true);  // living particles finish
  void Clear(bool withChildren = true);
  void Rewind();  // to time 0; it keeps playing if it did
  bool Loops() const { return m_Loops; }
  void SetLoops(bool loops) { m_Loops = loops; }

  bool IsPlaying() const { return m_Playing; }  // births still to come
  // No births to come and nothing alive, here and in the children. Never by itself while it loops.
  bool HasStopped() const;

  // By hand, without its children. From the first such call the system follows only these calls.
  void Advance(float seconds);

  int Count() const { return static_cast<int>(m_Particles.size()); }
  std::span<Particle> Particles() { return m_Particles; }

  const PicturePtr& GetPicture() const { return m_Picture; }
  void SetPicture(PicturePtr picture) { m_Picture = std::move(picture); }
  const Color& StartColor() const { return m_StartColor; }  // of those born from now on
  void SetStartColor(const Color& color) { m_StartColor = color; }
  float Rate() const { return m_Rate; }
  void SetRate(float perSecond) { m_Rate = perSecond; }

  void OnActivated() override;
  void OnDeactivated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  friend struct ParticleFrame;
  void Step(float seconds);
  void Bear(float age);
  void Restart();

  // What the template says.
  PicturePtr m_Picture;
  Shape m_Shape = Shape::POINT;
  Space m_Space = Space::LOCAL;
  Vec2 m_ShapeSize{0};  // the radius, or width and height
  float m_Duration = 5, m_Delay = 0;
  bool m_Loops = true, m_PlaysWhenShown = true;
  bool m_Prewarmed = false;
  float m_Rate = 10;
  LifeCurve m_Bursts;  // seconds and how many at once
  int m_Limit = 1000;
  Vec2 m_Life{1, 1}, m_Speed{1, 1}, m_Size{1, 1}, m_Turn{0, 0}, m_Spin{0, 0};  // least and most
  float m_Direction = 90,
        m_Spread = 0;  // degrees; away from the middle for CIRCLE and RING with a spread of 360
  Vec2 m_Gravity{0};
  float m_Drag = 0;
  Color m_StartColor;
  LifeCurve m_SizeOverLife;
  ColorCurve m_ColorOverLife;
  Blend m_Blend = Blend::NORMAL;

  std::vector<Particle> m_Particles;
  double m_Time = 0;
  float m_Owed = 0;  // the part of a particle that the rate has earned
  bool m_Playing = false;
  bool m_ByHand = false;
  Mesh m_Mesh;
};

}  // namespace engine
