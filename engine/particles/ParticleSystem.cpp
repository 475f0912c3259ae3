/*
 * Moves particles and draws each as one quad. While a system is shown it stands in a shared list
 * that the ADVANCE part of the frame steps: the living move, new ones are born, and the dead are
 * erased. Play or the showing itself starts the clock m_Time, which Emit carries from step to step
 * together with m_Owed. Prepare then builds the mesh that Draw hands to the draw list, so it has
 * to run first.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "engine/scene/ActiveList.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"

namespace engine {

struct ParticleFrame {
  static ActiveList<ParticleSystem>& Shown() {
    static auto& list = *new ActiveList<ParticleSystem>;  // outlives the scenes at the end of the process
    return list;
  }
  static void Step() {
    Shown().ForEach([](ParticleSystem& system) {
      // Advance has set m_ByHand for good; stepping such a system here as well would move it
      // twice.
      if (!system.m_ByHand) system.Step(clock::FrameSeconds());
    });
  }
};

namespace {

constexpr int MOST = 10000;        // particles of one system
constexpr float LONGEST = 60;      // seconds of one step; whatever was older is gone
constexpr float SHORTEST = 0.01f;  // seconds of a life and of a loop
constexpr const char* TEXTURE = "_MainTex";

void StepParticles() {
  ParticleFrame::Step();
}
ENGINE_IN_FRAME(ADVANCE, 20, StepParticles);

float Drawn(Vec2 range) {
  return random::Between(range.x, range.y);
}

Vec2 Towards(float degrees) {
  return {std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))};
}

}  // namespace

namespace detail {
template <>
struct FieldKind<LifeCurve> : PlainField<LifeCurve> {
  static bool Read(std::string_view text, FieldReader& reader, LifeCurve& stored) {
    if (LifeCurve::Parse(text, stored)) return true;
    reader.Expected("keys like \"0 0, 0.2 1, 1 0\"", text);
    return false;
  }
};
template <>
struct FieldKind<ColorCurve> : PlainField<ColorCurve> {
  static bool Read(std::string_view text, FieldReader& reader, ColorCurve& stored) {
    if (ColorCurve::Parse(text, stored)) return true;
    reader.Expected("keys like \"0 #FFFFFF, 1 #FFFFFF00\"", text);
    return false;
  }
};
}  // namespace detail

ENGINE_COMPONENT(ParticleSystem);

void ParticleSystem::Describe(Description& description) {
  using System = ParticleSystem;
  description.Extends<Renderable>();
  description.Field("picture", &System::m_Picture);
  description.Choice("blend", &System::m_Blend, {{"normal", Blend::NORMAL}, {"add", Blend::ADD}});
  description.Choice("space", &System::m_Space, {{"local", Space::LOCAL}, {"world", Space::WORLD}});
  description.Choice(
      "shape", &System::m_Shape,
      {{"point", Shape::POINT}, {"disc", Shape::DISC}, {"ring", Shape::RING}, {"box", Shape::BOX}});
  description.Field("shapeSize", &System::m_ShapeSize);
  description.Field("direction", &System::m_Direction);
  description.Field("spread", &System::m_Spread);
  description.Field("outward", &System::m_Outward);
  description.Field("delay", &System::m_Delay);
  description.Field("duration", &System::m_Duration);
  description.Field("loops", &System::m_Loops);
  description.Field("playsWhenShown", &System::m_PlaysWhenShown);
  description.Field("rate", &System::m_Rate);
  description.Field("bursts", &System::m_Bursts);
  description.Field("limit", &System::m_Limit);
  description.Field("life", &System::m_Life);
  description.Field("speed", &System::m_Speed);
  description.Field("size", &System::m_Size);
  description.Field("turn", &System::m_Turn);
  description.Field("spin", &System::m_Spin);
  description.Field("gravity", &System::m_Gravity);
  description.Field("drag", &System::m_Drag);
  description.Field("color", &System::m_StartColor);
  description.Field("sizeOverLife", &System::m_SizeOverLife);
  description.Field("colorOverLife", &System::m_ColorOverLife);
}

ParticleSystem::~ParticleSystem() {
  ParticleFrame::Shown().Remove(this);
}

// --- Playing

template <class Visit>
void ParticleSystem::ForAll(bool withChildren, Visit visit) {
  visit(*this);
  Ref<Node> node = GetNode();
  if (!withChildren || !node) return;
  for (const auto& child : node->OwnedChildren()) {
    for (const Ref<ParticleSystem>& system : child->GetAllBelow<ParticleSystem>()) visit(*system);
  }
}

void ParticleSystem::Play(bool withChildren) {
  ForAll(withChildren, [](ParticleSystem& system) {
    if (!system.IsOn()) {
      system.m_Wanted = true;
    } else if (!system.m_Playing) {
      system.Start();
    }
  });
}

void ParticleSystem::Stop(bool withChildren) {
  // m_Wanted goes too, or a Play made while the node was hidden would still start the system when
  // it is shown.
  ForAll(withChildren, [](ParticleSystem& system) { system.m_Playing = system.m_Wanted = false; });
}

void ParticleSystem::Clear(bool withChildren) {
  ForAll(withChildren, [](ParticleSystem& system) { system.m_Particles.clear(); });
}

void ParticleSystem::Rewind(bool withChildren) {
  ForAll(withChildren, [](ParticleSystem& system) {
    // With a delay of 2 the time begins at -2, and Emit bears nothing until it has passed 0.
    // m_Playing stays as it is, so a stopped system does not start.
    system.m_Time = -system.m_Delay;
    system.m_Owed = 0;
  });
}

bool ParticleSystem::HasStopped() const {
  bool stopped = true;
  const_cast<ParticleSystem*>(this)->ForAll(true, [&](const ParticleSystem& system) {
    stopped = stopped && !system.m_Playing && !system.m_Wanted && system.m_Particles.empty();
  });
  return stopped;
}

void ParticleSystem::Start() {
  m_Time = -m_Delay;
  m_Owed = 0;
  m_Playing = true;
  m_Wanted = false;
}

void ParticleSystem::OnCreated() {
  static const MaterialPtr PLAIN = Material::Create("Particle");
  if (!GetMaterial()) SetMaterial(PLAIN);
}

void ParticleSystem::OnActivated() {
  ParticleFrame::Shown().Add(this);
  if (m_PlaysWhenShown || m_Wanted) Start();
}

void ParticleSystem::OnDeactivated() {
  ParticleFrame::Shown().Remove(this);
  m_Particles.clear();
  m_Playing = false;
}

// --- Time

void ParticleSystem::Advance(float seconds) {
  m_ByHand = true;
  Step(seconds);
}

void ParticleSystem::Step(float seconds) {
  // Written so that NaN is turned away along with zero and negative time.
  if (!(seconds > 0)) return;
  seconds = std::min(seconds, LONGEST);
  // Before the births: Bear moves a newborn through its own age, and moving it here as well would
  // count that time twice.
  for (Particle& particle : m_Particles) Move(particle, seconds);
  if (m_Playing) Emit(seconds);
  // Last, so that a newborn whose age already exceeds its life goes before it is drawn.
  std::erase_if(m_Particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleSystem::Move(Particle& particle, float seconds) const {
  particle.age += seconds;
  particle.velocity += m_Gravity * seconds;
  // Without the floor a long step would turn the flight round: drag 3 over 0.5 s gives -0.5, which
  // counts as 0 and stops the particle.
  particle.velocity *= std::max(0.0f, 1 - m_Drag * seconds);
  particle.position += particle.velocity * seconds;
  particle.turn += particle.spin * seconds;
}

// Births are spread over the step, so that a stream has no gaps at a low frame rate.
void ParticleSystem::Emit(float seconds) {
  // With a duration of 0 each round below would take no time, and a looping system would never
  // leave the loop.
  float duration = std::max(m_Duration, SHORTEST);
  while (seconds > 0 && m_Playing) {
    float start = m_Time;
    // One round goes no further than the end of the loop. With a duration of 5, m_Time 4.9 and
    // 0.25 s to go, the first takes 0.1 and, after the return to 0, the second takes 0.15.
    float step = std::clamp(duration - m_Time, 0.0f, seconds);
    m_Time += step;
    seconds -= step;
    // A burst at 1 is not due in a step from 0.75 to 1 but in the next, from 1 to 1.25, so it
    // comes once. Keys at or past the duration come when the loop ends.
    for (const LifeKey& burst : m_Bursts.keys) {
      // The first moment belongs to the step that leaves it.
      bool due = burst.seconds >= start &&
                 (burst.seconds < m_Time || (burst.seconds >= duration && m_Time >= duration));
      if (!due || m_Time < 0) continue;
      // The age is the time since the burst in this round plus what later rounds still have to
      // cover.
      for (int i = std::min(ToInt(burst.value.x), MOST); i > 0; --i) Bear(m_Time - burst.seconds + seconds);
    }
    if (m_Time > 0 && m_Rate > 0) {
      float emitted = m_Time - std::max(start, 0.0f);
      // At rate 10, a round of 0.25 s with nothing owed earns 2.5: two are born, aged 0.15 and
      // 0.05, and 0.5 is kept for the next round.
      m_Owed = std::min(m_Owed + m_Rate * emitted, static_cast<float>(MOST));
      for (; m_Owed >= 1; m_Owed -= 1) Bear(std::min((m_Owed - 1) / m_Rate, emitted) + seconds);
    }
    if (m_Time < duration) continue;
    // Back to 0 and not to -m_Delay, so the delay is not repeated between loops.
    m_Time = 0;
    m_Playing = m_Loops;
  }
}

void ParticleSystem::Bear(float age) {
  // At the limit a birth is dropped, not put off: Emit takes it off m_Owed all the same.
  if (static_cast<int>(m_Particles.size()) >= std::min(m_Limit, MOST)) return;
  Particle particle;
  float around = random::Between(0.0f, 360.0f);
  // The root spreads them evenly over the area: a draw of 0.25 lands at half the radius, and the
  // disc within that holds a quarter of the area.
  if (m_Shape == Shape::DISC)
    particle.position = Towards(around) * m_ShapeSize.x * std::sqrt(random::Between(0.0f, 1.0f));
  if (m_Shape == Shape::RING) particle.position = Towards(around) * m_ShapeSize.x;
  if (m_Shape == Shape::BOX) {
    particle.position = m_ShapeSize * Vec2(random::Between(-0.5f, 0.5f), random::Between(-0.5f, 0.5f));
  }
  float direction = m_Outward ? around : m_Direction;
  if (m_Outward && m_Shape == Shape::BOX) {
    direction = glm::degrees(std::atan2(particle.position.y, particle.position.x));
  }
  direction += random::Between(-0.5f, 0.5f) * m_Spread;
  particle.velocity = Towards(direction) * Drawn(m_Speed);
  particle.size = Drawn(m_Size);
  particle.turn = Drawn(m_Turn);
  particle.spin = Drawn(m_Spin);
  // Prepare divides by the life, so it must not be 0.
  particle.life = std::max(Drawn(m_Life), SHORTEST);
  particle.startColor = m_StartColor;
  if (Ref<Node> node = GetNode(); node && m_Space == Space::WORLD) {
    // A last component of 1 lets the node's position count, 0 leaves the velocity only turned and
    // scaled. Gravity is not converted, so in WORLD it pulls along the axes of the world.
    const Matrix& toWorld = node->WorldMatrix();
    particle.position = Vec2(toWorld * Vec4(particle.position, 0, 1));
    particle.velocity = Vec2(toWorld * Vec4(particle.velocity, 0, 0));
  }
  Move(particle, age);
  m_Particles.push_back(particle);
}

// --- Drawing

void ParticleSystem::Prepare() {
  m_Mesh.Clear();
  TexturePtr own = GetMaterial() ? GetMaterial()->GetTexture(TEXTURE) : nullptr;
  // Leaves the mesh empty, and on that Draw returns before it reads m_Picture.
  if (!own && !(m_Picture && m_Picture->texture)) return;
  Rect area{0, 0, 1, 1};
  Vec2 shape(1);
  if (!own) {
    Vec2 whole(m_Picture->texture->Width(), m_Picture->texture->Height());
    area = {m_Picture->area.x / whole.x, m_Picture->area.y / whole.y, m_Picture->area.width / whole.x,
            m_Picture->area.height / whole.y};
    shape = m_Picture->area.Size() / std::max(m_Picture->Width(), m_Picture->Height());
  }
  // Those that stay behind are still drawn in the size that the hierarchy gives them.
  Vec2 scale = m_Space == Space::WORLD ? Vec2(GetNode()->WorldScale()) : Vec2(1);
  for (const Particle& particle : m_Particles) {
    float time = particle.age / particle.life;
    std::uint32_t color = (particle.startColor * m_ColorOverLife.At(time)).Packed();
    Vec2 half = shape * (particle.size * m_SizeOverLife.At(time) * 0.5f);
    Vec2 across = Towards(particle.turn), up(-across.y, across.x);
    auto corner = [&](float x, float y, float u, float v) {
      Vec2 point = particle.position + (across * (x * half.x) + up * (y * half.y)) * scale;
      return Vertex{{point, 0}, {u, v}, color};
    };
    m_Mesh.AddQuad(corner(-1, -1, area.x, area.y), corner(-1, 1, area.x, area.Max().y),
                   corner(1, 1, area.Max().x, area.Max().y), corner(1, -1, area.Max().x, area.y));
  }
}

void ParticleSystem::Draw(DrawList& list) {
  if (m_Mesh.vertices.empty()) return;
  TexturePtr own = GetMaterial() ? GetMaterial()->GetTexture(TEXTURE) : nullptr;
  Matrix toWorld = GetNode()->WorldMatrix();
  // The positions are in the world already, and the node's full matrix would move them a second
  // time. Its depth is all that is added.
  if (m_Space == Space::WORLD) toWorld = glm::translate(Matrix(1), Vec3(0, 0, GetNode()->Position().z));
  list.Add(m_Mesh, toWorld, own ? own : m_Picture->texture, GetMaterial(), WHITE, m_Blend);
}

}  // namespace engine
