// The reader picks one of several people, who stand there as small figures.
//
//   Ref<StoryCharaSelect> picker = CreateSubScene<StoryCharaSelect>();
//   picker->SetData("誰一起上屋頂？", "梯子還可以站一個人", {3, 6, 7});
//   co_await picker->Drive();
//   Follow(picker->selectCharaID_);
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/frame/SubScene.h"

namespace game {

class SpineControl;

class StoryCharaSelect : public SubScene {
 public:
  void SetData(std::string title, std::string info, std::vector<int> charas);
  Step Drive() override;
  void Release() override;
  bool IsFullScreen() const override { return false; }

  int selectCharaID_ = 0;  // 0 when there is nobody to choose

 protected:
  void SetUp() override;

 private:
  struct Candidate {
    int chara;
    std::string name;
    std::shared_ptr<SpineControl> figure;
  };
  void Enter(int chara);
  Step Cheer(std::shared_ptr<SpineControl> figure);

  std::vector<Candidate> m_Candidates;
  int m_Tapped = -1;
};

}  // namespace game
