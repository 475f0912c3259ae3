// Who may come along to the selected quest, the best first. A tap chooses the guest, who is then
// TemporaryData::m_SelectSupportUser; a long press shows the card.
#pragma once

#include "game/deck/DeckValues.h"
#include "game/frame/SubScene.h"
#include "game/player/data/Quests.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace engine {
class Animator;
class Label;
}  // namespace engine

namespace game {

class UIOCommonSwitchButton;

class SupportUserList : public SubScene {
 public:
  enum class Result { CANCEL = 0, SELECT = 1 };

  Result m_Result = Result::CANCEL;
  int m_RecommendType = records::RecommendType::All;  // the attributes that come first

  Step Drive() override;
  void OnAfterFrame() override;
  bool IsFullScreen() const override { return false; }

 private:
  enum class MainExec { NONE, CLOSE, SELECT, HOLD, UPDATE, ADD_DIA, HEAL_STAMINA, RECCOMEND_EVENT };

  // A number that takes turns with what is added to it.
  struct Value {
    explicit Value(const engine::Node& node);
    void Set(int own, int plus);
    void Fade(float alpha) const;  // of the number

    Ref<engine::Label> number, plusText;
    int bonus = 0;
  };
  struct SupportUserScrollNode {
    explicit SupportUserScrollNode(engine::Node& node);

    Ref<engine::Node> m_Obj;
    std::shared_ptr<SupportUser> m_User;
    std::vector<Value> m_Values;  // melody, rhythm, harmony, total
  };

  void SetUp() override;
  bool HasBonusOrder() const;
  void CreateScroll();
  void FillNode(SupportUserScrollNode& node, const std::shared_ptr<SupportUser>& user);
  void FillPictures(const engine::Node& node, const SupportUser& user);
  void FillBadge(const engine::Node& node, const SupportUser& user) const;
  Step ExecStep();
  Step CardDetailStep();

  Ref<engine::Animator> m_HeaderAnim, m_WindowAnim;
  Ref<UIOCommonSwitchButton> m_EventBonusOrderButton;
  UIOScrollViewWrapper m_SupportUserScrollView;
  std::vector<SupportUserScrollNode> m_SupportUserNode;

  Row<MMainQuest::One> m_MainQuest;
  Row<MMainQuestArea::One> m_MainQuestArea;
  DeckConditions m_Conditions;
  std::vector<std::shared_ptr<SupportUser>> m_Users;  // as they are listed
  std::string m_SelectSupportUserID;
  double m_StartTime = 0;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
