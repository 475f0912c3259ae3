// The members by their schools, to pick one of them. Header and footer stay the caller's.
//
//   const Ref<MemberList> list = CreateSubScene<MemberList>();
//   list->IsAllMember = true;
//   co_await list->Drive();
//   m_CommonStatus = list->StatusValue;
//   Use(list->GetSelectedCharaID());
#pragma once

#include <optional>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/ParallelScene.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class SchoolOrder;
struct MCharaOne;

class MemberList : public ParallelScene {
 public:
  bool IsAllMember = false;     // also those of whom the player has no card can be picked
  bool IsStoryMode = false;     // lists whoever the player has a card of, released or not
  bool IsFreePractice = false;  // shows practice levels instead of trust
  int StoryType_ = -1;          // whose unread stories mark a member as new
  std::optional<std::vector<int>> m_AllowedCharaIDs;  // nobody else is listed

  int StatusValue = 0;      // a Common::Status: where the player wants to go
  int LocalStateValue = 0;  // Common::LocalState::BACK when the player went back
  int selectedCharaID = 0;  // 0 for nobody

  void SetTitle(std::string title) { m_Title = std::move(title); }
  void SetIsChangeBGM(bool isChange) { m_IsChangeBGM = isChange; }
  int GetSelectedCharaID() const { return selectedCharaID; }

  Step Drive() override;
  Step Uncover();  // before its release: the screen behind it, once that is ready
  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return true; }
  Step EndDrive() override { return {}; }
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override { return {}; }
  Step SlideOut_() override { return {}; }
  Step Wait_() override { co_await engine::NextFrame(); }

 private:
  enum class MainExec {
    NONE = 0,
    RETURN = 1,
    CHARA_SELECT = 2,
    DIALOG = 3,
    ADD_DIA = 4,
    HEAL_STAMINA = 5,
    SORT_WINDOW = 6
  };
  enum class SortScene { NONE = 0, SAVE = 1, CANCEL = 2, CHANGE = 3, INIT = 6 };
  static constexpr int PICK_UP = -1;  // in place of a school

  struct CharaListInfo {
    int SchoolID = PICK_UP;
    std::string Name;
    std::vector<int> CharaIDList;
    int Index = 0;  // in the player's order
    Ref<engine::Node> Obj;
  };

  // --- MemberList.cpp ---

  void SetUp() override;
  void InitMain();
  bool IsListed(const MCharaOne& chara) const;
  void SetSchoolData();
  void CreateGroup(CharaListInfo& group);
  void FillNode(engine::Node& node, int chara_id);
  void SetStatus(engine::Node& status, int chara_id) const;
  bool IsNew(int chara_id) const;
  static bool CheckCharaOpen(int chara_id);
  static bool CheckCharaImplemented(const MCharaOne& chara);
  Step ExecStep();

  // --- MemberListWindows.cpp: the notice about a stranger, and the order of the schools ---

  Step OpenWindow(Ref<engine::Animator> window);
  Step CloseWindow(Ref<engine::Animator> window);
  Step NoCardDialogStep();
  Step SortStep();
  static void Repaint(const std::vector<Ref<engine::Node>>& slots, const SchoolOrder& order);

  std::string m_Title;
  bool m_IsChangeBGM = true;
  MainExec m_MainExec = MainExec::NONE;
  SortScene sortScene = SortScene::NONE;
  std::vector<CharaListInfo> m_CharaInfoList;
  Ref<engine::Animator> m_Window;
  Ref<engine::Node> m_Content;
};

}  // namespace game
