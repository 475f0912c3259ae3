// The nodes at which an item drops. Each can be played from here, without leaving the card that needs the
// item.
//
//   list->Set(item_id, needed, true, [this] { UpdateCounts(); });
//   list->SetCardScene({this, *this});
//   co_await list->Drive();   // then read m_CommonStatus
#pragma once

#include "engine/scene/Template.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/ui/DialogScene.h"

namespace game {

class ItemQuestList : public DialogScene {
 public:
  enum class SELECT_RESULT {
    SELECT_NONE = 0,
    SELECT_BACK = 1,
    SELECT_QUEST = 2,
    ERROR_QUEST_LOCKED = 3,
    ERROR_QUEST_LIMITED = 4,
  };
  // The card's screen behind the list.
  class Host {
   public:
    virtual ~Host() = default;
    virtual void ShowSeparateBg(bool isShown) = 0;  // hidden during a performance
    virtual void UpdatePanelState() = 0;
  };

  Ref<Host> m_CardScene;

  static void Describe(engine::Description& description);
  // With `isItemInfo` the item is described above the list; without, the list ends once there is enough of
  // it.
  void Set(int itemID, int useNum, bool isItemInfo, SimpleFunc onQuestEnd);
  void SetCardScene(Ref<Host> scene) { m_CardScene = std::move(scene); }
  Step Drive() override;

 private:
  using Area = Row<MMainQuestArea::One>;

  void InitMain();
  void CreateScroll();
  void AddQuestNode(engine::Node& content, const Area& node);
  void SetItemInfo();
  void SetItemNum();
  bool IsFinished() const;
  void SetShown(bool isShown);
  Step DialogInAnim();
  Step QuestDetailStep(Area node);

  engine::TemplatePtr r_QuestNode;
  Ref<engine::Animator> dialogAnim_;  // of the window on show
  SELECT_RESULT selectResult_ = SELECT_RESULT::SELECT_NONE, nextSelectResult_ = SELECT_RESULT::SELECT_NONE;
  bool m_IsRetry = false, isItemInfo_ = false;
  int itemID_ = 0, itemUseNum_ = 0;
  SimpleFunc onQuestEnd_;
  Area selectedNode_;
};

}  // namespace game
