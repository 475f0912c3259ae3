// The base of the dialogs that list what has just been opened. A tap on a story plays it at once; where an
// earlier one has not been read yet, that one comes first.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/player/data/Releases.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class SvrAssetManager;

class OpenedStories : public DialogScene {
 public:
  using UnlockData = records::UnlockData;
  using Story = std::pair<int, int>;  // its StoryType and id

  void Release() override;
  void SetActiveThisScene(bool) override {}

 protected:
  enum class MainExec { NONE = 0, CLOSE = 1, SELECT = 2 };

  void SetUp() override;
  Step MainStep();  // until the player closes it, or has read all that it offers
  int SearchReadbleStory(int type, int target) const;  // the first to read on the way to the wanted one

  // A story that was chosen earlier starts by itself, behind the cover that lies over everything.
  void Resume(Story story);
  // Gives true when the story is to be played later; the dialog then ends under a black cover.
  virtual bool Keeps(Story story) { return false; }
  virtual void HasRead(Story story);

  std::vector<Story> UnlockStoryPairs;  // not read through this dialog yet
  std::vector<UnlockData> Items;

 private:
  Step PlayStoryStep(Story wanted);
  void CreateScroll();
  void ShowRow(int node, int row, engine::Node& obj);
  void ShowStory(const UnlockData& item, engine::Node& face);

  std::shared_ptr<SvrAssetManager> SvrAssetMgr;
  Ref<engine::Animator> m_Window;
  UIOScrollViewWrapper m_Scroll;
  MainExec m_MainExec = MainExec::NONE;
  Story m_Select{};
  bool m_IsResumed = false, m_IsKept = false;
};

}  // namespace game
