// The player's own profile: what others see of her, and how far she has come.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/InputField.h"
#include "game/friend/ProfileScene.h"
#include "game/server/calls/ProfileCalls.h"

namespace game {

class CardSelectScene;

class MyProfileWindow : public ProfileScene {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    MYPROFILE_TAB = 2,
    PLAYERPROFILE_TAB = 3,
    CHANGE_PLAYERNAME = 4,
    CHANGE_HEROINENAME = 5,
    CHANGE_SUPPORTCARD = 6,
    CHANGE_FAVORITECARD = 7,
    CHANGE_CLOSET = 8,
    CHANGE_ACHIEVEMENT = 9,
    NOTICE_PLAYERID_COPY = 10,
  };

  Step Drive() override;
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }

 private:
  // --- MyProfileWindow.cpp: its life, the commands, what it shows ---

  void SetUp() override;
  void BindButtons();
  Step InitMain();
  Step GuideStep();
  Step FadeWindow(const char* state);
  Step ExecStep();
  void ShowTab(bool isProfile);
  void StepMyProfile();
  void StepPlayerProfile();
  void NoticePlayIDCopy();
  void UpdateMyProfile();
  void UpdatetPlayprogress();
  void UpdateFavoriteCard();
  void UpdateEquipAvatarName();
  void CreateSDChara(bool hide);
  static ShownCard CardIn(int slot);

  // --- MyProfileChanges.cpp: names, cards, costume, titles ---

  Ref<engine::InputField> NameField(const Node& dialog, const char* path, const std::string& name, int limit);
  engine::StepOf<bool> CheckNames(Lines names);
  engine::StepOf<bool> IsAccepted(Step call);
  Step ChangePlayerNameDlg();
  Step ChangeHeroineNameDlg();
  Step ChangeSupportCard();
  Step ChangeFavoriteCard();
  engine::StepOf<Ref<CardSelectScene>> OpenPicker(int slot);
  Step ClosePicker(Ref<CardSelectScene> picker);
  Step ClosetStep();
  Step ChangeAchievement();

  MainExec m_MainExec = MainExec::NONE;
  std::optional<DBConnect::MyProfileData> MyProfile;
  int m_EquipAvatar = -1;  // that the figure wears

  Ref<engine::Animator> FadeAnimator, FavoriteCardAnim, FavoriteCardFrontAnim, CopyNoticDlgFadeAnimator;
  Ref<Node> MyProfileObj, PlayProgressObj;
  Ref<Node> m_Page;  // the layout of the profile that is in use
  Ref<engine::Image> BackgroundImg;
};

}  // namespace game
