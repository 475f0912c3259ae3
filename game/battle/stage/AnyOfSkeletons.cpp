// Gives the figure on its node one of several looks by chance, so that a crowd of one kind is no row of
// twins.
#include "engine/skeleton/SkeletonFigure.h"
#include "game/util/Maths.h"

namespace game {

class AnyOfSkeletons : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("skeletons", &AnyOfSkeletons::m_Skeletons);
  }

  void OnCreated() override {
    const Ref<SkeletonFigure> figure = Get<SkeletonFigure>();
    if (figure && !m_Skeletons.empty())
      figure->SetData(m_Skeletons[Util::RandInt(0, static_cast<int>(m_Skeletons.size()) - 1)]);
  }

 private:
  std::vector<SkeletonDataPtr> m_Skeletons;
};

ENGINE_COMPONENT(AnyOfSkeletons);

}  // namespace game
