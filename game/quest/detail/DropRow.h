// The six places for what a node may drop. More drops take turns, a page at a time: a place that has one on
// the next page too keeps its frame, any other fades as a whole.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "game/quest/data/MMainQuestDrop.h"

namespace engine {
class Graphic;
}

namespace game {

class RewardIcon;
class SvrAssetManager;

float BSplineCurve(float x);  // eases from 0 to 1

class DropRow {
 public:
  using Drops = std::vector<Row<MMainQuestDrop::One>>;
  static constexpr int SLOTS = 6;

  DropRow() = default;
  explicit DropRow(const engine::Node& row);

  // Ends only when there is at most one page. The row must outlive it.
  engine::Step DropItemFadeLoop(std::shared_ptr<SvrAssetManager> loader, Drops drops, float loopTime,
                                float fadeTime);

 private:
  struct DropItemIcon {
    explicit DropItemIcon(engine::Node& slot);
    void SetAlpha(float alpha);
    void SetTextAndIconAlpha(float alpha);

    engine::Ref<RewardIcon> m_Icon;
    engine::Ref<engine::Graphic> m_Frame, m_Image, m_Text;
  };

  const MMainQuestDrop::One* DropAt(int slot) const;
  void SetUpPage(const std::shared_ptr<SvrAssetManager>& loader);
  engine::Step FadeIn(float seconds);
  engine::Step FadeOut(float seconds);

  std::vector<DropItemIcon> m_Slots;
  Drops m_Drops;
  int m_Page = 0;
};

}  // namespace game
