// Two components for the people who write templates. No code asks for them.
#include "engine/scene/Component.h"
#include "engine/ui/Layout.h"

namespace game {

// A note on a node.
class DebugInspectorText : public engine::Component {
 public:
  static void Describe(engine::Description& description) {
    description.Field("text", &DebugInspectorText::m_Text);
  }

 private:
  std::string m_Text;
};

// A plain grid, on which a change of the layout can be tried.
class GridLayoutGroupTest : public engine::GridLayout {};

ENGINE_COMPONENT(DebugInspectorText);
ENGINE_COMPONENT(GridLayoutGroupTest);

}  // namespace game
