// Many small pictures that are born, fly and fade. One component is one source; sources below its node belong
// to the same effect, and most calls reach them too.
//
//   <ParticleSystem picture="art/effect/petal" rate="12" life="1.5 2.5" speed="40 80" direction="270" spread="30"
//                   sizeOverLife="0 0, 0.1 1, 1 0.6" colorOverLife="0 #FFFFFF, 1 #FFFFFF00"/>
//
// docs/particles.md lists the fields. Lengths are in units of the node's own space, so its scale acts on all
// of them.
#pragma once

#include <span>
#include <vector>

#include "engine/particles/LifeCurve.h"
#include "engine/render/Renderable.h"

namespace engine {

struct Particle {
  Vec2 position{0}, velocity{0};  // in the space that the system moves them in
  float turn = 0, spin = 0;       // degrees, and degrees a second
  float size = 1;
  float age = 0, life = 1;
  Color startColor;  // may be changed while it lives
};

class ParticleSystem : public Renderable {
 public:
  enum class Shape { POINT, DISC, RING, BOX };
  enum class Space { LOCAL, WORLD };  // in WORLD, living particles stay behind when the node moves

  static void Describe(Description& description);
  ~ParticleSystem() override;

  // A playing system goes on undisturbed; one that has stopped starts again. On a hidden node it takes effect
  // when that is shown. Systems also start anew whenever they are shown, unless the template says otherwise.
  // Nothing is born before the frame's particle step.
  void Play(bool withChildren = true);
  void Stop(bool withChildren = true);  // living particles finish
  void Clear(bool withChildren = true);
  void Rewind(bool withChildren = true);  // to its beginning; what lives stays
  bool Loops() const { return m_Loops; }
  void SetLoops(bool loops) { m_Loops = loops; }

  // Nothing lives and nothing is to come, here and in the children. Never true by itself for one that loops.
  bool HasStopped() const;

  // By hand, without the children. From the first such call on the system follows only these calls.
  void Advance(float seconds);

  std::span<Particle> Particles() { return m_Particles; }  // the oldest first

  const PicturePtr& GetPicture() const { return m_Picture; }
  void SetPicture(PicturePtr picture) { m_Picture = std::move(picture); }
  const Color& StartColor() const { return m_StartColor; }  // of those born from now on
  void SetStartColor(const Color& color) { m_StartColor = color; }
  float Rate() const { return m_Rate; }
  void SetRate(float perSecond) { m_Rate = perSecond; }

  void OnCreated() override;
  void OnActivated() override;
  void OnDeactivated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  friend struct ParticleFrame;

  template <class Visit>
  void ForAll(bool withChildren, Visit visit);
  void Start();
  void Step(float seconds);
  void Emit(float seconds);
  void Bear(float age);
  void Move(Particle& particle, float seconds) const;

  // What the template says. Pairs are the least and the most, drawn anew for each particle.
  PicturePtr m_Picture;
  Blend m_Blend = Blend::NORMAL;
  Space m_Space = Space::LOCAL;
  Shape m_Shape = Shape::POINT;
  Vec2 m_ShapeSize{0};  // the radius first; width and height of a box
  float m_Direction = 90, m_Spread = 0;
  bool m_Outward = false;
  float m_Delay = 0, m_Duration = 5;
  bool m_Loops = true, m_PlaysWhenShown = true;
  float m_Rate = 10;
  LifeCurve m_Bursts;  // seconds after the start, and how many at once
  int m_Limit = 1000;
  Vec2 m_Life{1}, m_Speed{1}, m_Size{1}, m_Turn{0}, m_Spin{0};
  Vec2 m_Gravity{0};
  float m_Drag = 0;
  Color m_StartColor;
  LifeCurve m_SizeOverLife;
  ColorCurve m_ColorOverLife;

  std::vector<Particle> m_Particles;
  float m_Time = 0;  // since the start, or since the last loop began; below 0 during the delay
  float m_Owed = 0;  // the part of a particle that the rate has earned
  bool m_Playing = false;
  bool m_Wanted = false;  // to be played when it is shown
  bool m_ByHand = false;
  Mesh m_Mesh;
};

}  // namespace engine
