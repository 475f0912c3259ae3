// Tells what a story has brought: jewels, items or a costume.
//
//   dialog->Set(items);   // or a number of jewels, or SetAvatar
//   co_await dialog->Drive();
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class SvrAssetManager;

class StoryRewardDialog : public DialogScene {
 public:
  void Set(int jewels);
  void Set(int item_id, int num);
  void Set(const engine::OrderedMap<int, int>& items);  // quantities by item; a single one gets its picture
  void SetAvatar(int avatar_id);
  Step Drive() override;
  void Release() override;

 protected:
  void SetUp() override;

 private:
  struct Reward {
    int item_id = 0, number = 0;
  };
  void ShowSingle(const std::string& name, int number);
  Ref<engine::RawImage> Icon() const;
  void Choose(const Ref<engine::Node>& window, const char* button);

  std::shared_ptr<SvrAssetManager> m_SvrAssetMgr;
  Ref<engine::Node> m_Single, m_All;  // the windows; one of them is shown
  Ref<engine::Animator> m_Window;
  UIOScrollViewWrapper m_Scroll;
  std::vector<Reward> m_Rewards;
  std::vector<RewardRow> m_Rows;
  bool m_IsTaken = false;
};

}  // namespace game
