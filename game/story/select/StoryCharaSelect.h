// The player picks one of several people, who stand there as small figures. A finger that stays on somebody
// opens the profile.
//
//   Ref<StoryCharaSelect> picker = CreateSubScene<StoryCharaSelect>();
//   picker->SetData("誰一起上屋頂？", "梯子還可以站一個人", {3, 6, 7});
//   co_await picker->Drive();
//   Follow(picker->GetSelectCharaID());
//
// In an event for two the player gives them presents instead, and reads the stories that this opens.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/base/OrderedMap.h"
#include "game/frame/SubScene.h"
#include "game/util/Table.h"

namespace game {

class SpineControl;
struct MEventDuetOne;
struct MEventDuetStoryOne;

class StoryCharaSelect : public SubScene {
 public:
  enum class MainExec {
    NONE = 0,
    BACK = 1,
    SELECT = 2,
    PROFILE = 3,
    HOW_TO_PLAY = 4,
    CLOSE = 5,
    OK = 6,
    CANCEL = 7
  };
  enum class StoryExec { NONE = 0, STORY = 1, CANCEL = 2 };

  // --- StoryCharaSelect.cpp: the screen, its people, and the choice among them ---

  void SetData(std::string title, std::string info, std::vector<int> charas);
  void SetDuetData(std::string title, std::string info, Row<MEventDuetOne> duet);
  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;

  // It lies over a story, with nothing of the header but the way back.
  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return true; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

  int GetSelectCharaID() const { return selectCharaID_; }

  int selectCharaID_ = 0;                   // touched last; 0 for nobody
  StoryExec m_StoryExec = StoryExec::NONE;  // whether the player wants to read the last story for two

 protected:
  void SetUp() override;

 private:
  using Figure = std::shared_ptr<SpineControl>;
  struct One {
    Ref<engine::Node> one;
    Figure figure;
  };
  struct Partner {
    int state = 0;   // how far the character has come: the episode read last
    int motion = 1;  // by which one recognises who has read everything
  };

  void ShowWords(const std::string& title);
  static std::string NameOf(int chara_id);
  void CreateScroll(const std::vector<int>& charas, int fixed_rows);
  void PlaceRows(const std::vector<Ref<engine::Node>>& rows) const;
  void Enter(int chara_id, engine::Node& row, float x);
  void HideBeyondList();
  bool IsBack();
  Step Serve(MainExec exec);

  // --- StoryCharaPanels.cpp: who is it, and is it to be this one ---

  Ref<engine::Node> ShowPanel(const char* name);
  Step ClosePanel(Ref<engine::Node> panel);
  Figure Portrait(engine::Node& panel, float size) const;
  Step DialogStep();
  Step ProfileStep();
  void FillProfile(engine::Node& panel) const;

  // --- StoryCharaDuet.cpp: presents in an event for two ---

  Step StartDuet();
  Step UpdateCharaDict();
  void UpdateItemNum();
  void UpdateCharaPosition(bool isMoving);
  Step CharaMotionStep();
  Step PlaySpineChara(int chara_id);
  Step SelectItemStep();
  Step GiveStep(int state);
  Step FadeCharaSpine(float from, float to);
  bool HasToldAll(int chara_id, int state) const;
  Row<MEventDuetStoryOne> LastStory(int chara_id) const;
  void Stand(std::size_t place, bool isMoving);

  AssetLoader svrAssetManager_;
  std::vector<One> nodeOneList_;
  std::string infoStr_;
  std::vector<int> charaIDList_;
  Row<MEventDuetOne> duetOne;  // none for a plain choice
  engine::OrderedMap<int, Partner> charaIDDict_;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
