// What a skip has brought, run by run and in all, from TemporaryData::m_QuestSkipReward. Then come the
// dialogs that follow a performance.
#pragma once

#include "engine/scene/Template.h"
#include "game/frame/SubScene.h"
#include "game/player/QuestReward.h"
#include "game/quest/data/MMainQuestArea.h"

namespace engine {
class Animator;
class CanvasGroup;
class ScrollArea;
}  // namespace engine

namespace game {

class SpineControl;

class QuestSkip : public SubScene {
 public:
  enum class Result { NORMAL, RETRY };

  static void Describe(engine::Description& description);

  Result m_Result = Result::NORMAL;
  SimpleFunc m_CloseFunc;  // unless the player wants more, or leaves for the shop
  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }

  Step Drive() override;
  void Release() override;
  bool IsFullScreen() const override { return false; }
  void OnAfterFrame() override;

 private:
  static constexpr int ITEM_COUNT = 6;   // in a row
  static constexpr int WAIT_LIMIT = 13;  // so many rewards of a run show one by one

  // --- QuestSkip.cpp ---

  void SetUp() override;
  void InitMain();
  void CreateFigure();
  Step EventRewardStep(QuestReward total);
  Step RankUpStep();
  Step ShopOfferStep();
  Step CampaignLinkStep();
  Step CloseStep();

  // --- QuestSkipList.cpp ---

  engine::StepOf<QuestReward> ResultStep();  // gives the total
  Step AddNode(std::string label, QuestReward reward, int times);
  void FillHeader(const engine::Node& node, const std::string& label, const QuestReward& reward, int times);
  Step Wait(float seconds);

  engine::TemplatePtr m_ScrollNodeObj, m_RewardItemObj;
  Ref<engine::Node> m_Window, m_ForeButton, m_ScrollContentRect;
  Ref<engine::Animator> m_WindowAnim;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  Ref<engine::ScrollArea> m_ScrollRect;
  std::shared_ptr<SpineControl> m_SpineChara;

  Row<MMainQuestArea::One> m_MainQuestArea;
  bool m_IsSkipResult = false;  // the player does not want to watch the runs come
  bool m_IsClosed = false;
};

}  // namespace game
