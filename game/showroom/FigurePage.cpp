// The whole cast on the stage, and the motions that they know.
#include "engine/scene/Description.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Controls.h"

namespace game {

// On a small figure of the cast.
class Player : public Component {
 public:
  static void Describe(Description& description) { description.Field("instrument", &Player::m_Instrument); }

  // Names end with what a motion is for; whoever lacks it goes on with what he does.
  void Act(const std::string& motion) {
    const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
    const std::string name = motion == "play" ? "032_common_" + m_Instrument + "_R" : "012_common_" + motion;
    if (figure->HasMotion(name)) figure->Set(0, name, true);
  }
  // Once, then on with what was played before.
  void Cheer() {
    const Ref<SkeletonGraphic> figure = Get<SkeletonGraphic>();
    const SkeletonEntryPtr before = figure->Current(0);
    if (!before || !before->Loops() || !figure->HasMotion("012_common_happy_01")) return;
    figure->Set(0, "012_common_happy_01", false);
    figure->Queue(0, before->Motion(), true);
  }

 private:
  std::string m_Instrument;
};
ENGINE_COMPONENT(Player);

class FigurePage : public Component {
 public:
  static void Describe(Description& description) { description.Method("OnMotion", &FigurePage::OnMotion); }

  void OnCreated() override {
    for (const Ref<Player>& player : GetNode()->GetAllBelow<Player>()) {
      player->GetNode()->Parent()->Get<Button>()->SetOnClick([player] { player->Cheer(); });
    }
  }

  void OnMotion(int motion) {
    static constexpr const char* MOTIONS[] = {"idle", "walk", "run",     "happy_02",
                                              "bow",  "sit",  "talk_01", "play"};
    for (const Ref<Player>& player : GetNode()->GetAllBelow<Player>()) player->Act(MOTIONS[motion]);
  }
};
ENGINE_COMPONENT(FigurePage);

}  // namespace game
