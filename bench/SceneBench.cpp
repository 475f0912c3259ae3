/*
 * Measures the core of a scene under load: routines that wait, a tree built from a template, and
 * whole frames. Owner carries the routines, each of which waits for the next frame through nested
 * steps. Part gives the nodes of Screen() some fields to read from the template and a little work
 * in each update. The last benchmark puts both together and counts allocations.
 */
#include "bench/Bench.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Step.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace {

class Owner : public Component {
 public:
  int m_Sum = 0;
  // Three functions deep, as screens wait.
  Step Outer(int number) { co_await Middle(number); }
  Step Middle(int number) { co_await Inner(number); }
  // Never ends, so the number of waiting routines stays the same in every frame that is measured.
  Step Inner(int number) {
    for (;;) {
      co_await NextFrame();
      m_Sum += number;
    }
  }
};

class Part : public Component {
 public:
  // The names here are the attributes that the XML of Screen() may set on a <Part>.
  static void Describe(Description& description) {
    description.Field("text", &Part::m_Text);
    description.Field("color", &Part::m_Color);
    description.Field("other", &Part::m_Other);
    description.Field("width", &Part::m_Width);
  }
  void OnUpdate() override { m_Width += 1; }

  std::string m_Text;
  Color m_Color;
  Ref<Node> m_Other;
  float m_Width = 0;
};
ENGINE_COMPONENT(Part);

// As a screen is built: panels with rows of a few parts each.
TemplatePtr Screen() {
  // A row is five nodes, itself and four below it, so 100 rows make 500, and the screen is one
  // more. Four of the five carry a Part.
  std::string xml = "<node name='Screen' size='1334 750'>";
  for (int row = 0; row < 100; ++row) {
    xml += Format(
        "<node name='Row{0}' size='400 60' at='0 {0}'><Part other='Icon' text='a row of the list'/>", row);
    xml += "<node name='Icon' anchor='left center' size='40 40'><Part color='#FFCC00'/></node>";
    xml += "<node name='Name' inset='4'><Part text='the name that stands in it' width='3'/></node>";
    xml +=
        "<node name='Count' anchor='right top' size='40 20'><Part text='12'/></node><node "
        "name='Mark'/></node>";
  }
  return ReadTemplate(xml + "</node>", "bench");
}

}  // namespace

// After the hours that other benchmarks play, the routines would lie scattered in the gaps of the heap.
[[maybe_unused]] static const bool IS_EARLY = bench::RunFirst("routines_10000");
BENCH(routines_10000, "ms a frame", 0.1) {
  Ref<Owner> owner = Node::Create("owner")->Add<Owner>();
  for (int i = 0; i < 10'000; ++i) owner->StartRoutine(owner->Outer(i));
  // Only the clock and the routines move on here, not a whole frame, so nothing else of the scene
  // is in the time.
  return bench::Milliseconds([] {
    clock::BeginFrame(bench::FRAME);
    routines::Resume();
  });
}

BENCH(template_500_nodes, "ms", 0.5) {
  const TemplatePtr screen = Screen();
  Ref<Node> node;
  return bench::Milliseconds([&] { node = Instantiate(screen); },
                             [&] {
                               // Taking the tree down has a function of its own, apart from the
                               // building in the first one.
                               Destroy(node);
                               frame::Run(bench::FRAME);
                             });
}

BENCH(frame_allocations, "a frame", 0) {
  Instantiate(Screen());
  Ref<Owner> owner = Node::Create("owner")->Add<Owner>();
  for (int i = 0; i < 100; ++i) owner->StartRoutine(owner->Outer(i));
  return bench::MostAllocations([] { frame::Run(bench::FRAME); });
}
