// The player's birthday: a cake, and a story with whoever the player spends it with.
//
// The first time in a year it is the member in front of the home screen; later the player picks one after the
// other, until she leaves their list. m_CommonStatus then tells where she wants to go.
#pragma once

#include "game/frame/SubScene.h"
#include "game/mission/login/BirthdayCard.h"

namespace game {

class StoryBg;

class PlayerBirthday : public SubScene {
 public:
  enum class MainExec { NONE = 0, SHOW_HAPPY = 1, SELECT = 2, CLOSE = 3 };

  bool m_First = false;  // of this year

  void SetFirstFlag(bool isFirst) { m_First = isFirst; }
  void SetStep(MainExec exec) { m_MainExec = exec; }

  Step Drive() override { return MainStep(); }
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 private:
  void SetUp() override;
  Step MainStep();
  engine::StepOf<bool> MemberSelect();
  int SetChara() const;
  Step CelebrateStep();
  Step ShowHappyBirthday(int chara_id);
  Step LoadBirthDayBackGround(int chara_id);
  Step CharaCommentStep(int chara_id);

  MainExec m_MainExec = MainExec::NONE;
  int m_SelectCharaID = 1;
  bool IsSkipAnim = false;

  BirthdayCard m_Card;
  Ref<engine::Node> m_Effect;
  Ref<engine::RawImage> m_SchoolBGImage;
  Ref<StoryBg> m_StoryBg;
};

}  // namespace game
