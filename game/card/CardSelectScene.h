// The player's cards over the whole screen, to pick one of them. The pick is left in selectPracticeCardSlot_.
#pragma once

#include <array>
#include <optional>
#include <set>

#include "game/card/list/Node_AssistCard.h"
#include "game/card/list/Node_card.h"
#include "game/card/list/UiCardList.h"
#include "game/frame/ParallelScene.h"
#include "game/player/SortFilterBase.h"
#include "game/title/TutorialBlack.h"

namespace game {

class HaveCard;
struct CardSortLimits;

class CardSelectScene : public ParallelScene {
 public:
  enum class TAB { CHARA = 0, ASSIST = 1 };
  using OnSelect = engine::Callable<void(int)>;

  std::string TitleName;
  int storyType = -1;          // whose unread stories mark a card
  bool bCommonAction = false;  // outside the growth hub: any pick ends it
  bool BackDrawFlag = false;   // over its opener, blurred
  bool bHideCharaSort = false;
  int draw_card_id = 0, draw_chara_id = 0;  // only such cards; the first counts before the second
  bool IsShowBonusMode = false;             // the values include campaigns and free practice
  records::TRAINING_TYPE trainingType = records::TRAINING_TYPE::NONE;
  bool bCoinDownMode = false;  // marks cards for which that training is cheaper

  void SetTitle(std::string title) { TitleName = std::move(title); }
  void SetInitTabIsAssist(bool isAssist) { m_Tab = isAssist ? TAB::ASSIST : TAB::CHARA; }
  void SetDisplayTab(bool hasTab) { m_HasTab = hasTab; }
  void SetDrawCard(int card_id) { draw_card_id = card_id; }
  void SetDrawChara(int chara_id) { draw_chara_id = chara_id; }
  void SetEventCardFunc(CardBonus func) { m_EventCardFunc = std::move(func); }
  void SetDropBonusCardFunc(CardBonus func) { m_DropBonusCardFunc = std::move(func); }
  void SetCoinUpCardFunc(CardBonus func) { m_CoinUpCardFunc = std::move(func); }
  CardSelectScene& SetSelectFunc(OnSelect func) { return m_OnCardSelect = std::move(func), *this; }
  CardSelectScene& SetTypeSelectFunc(OnSelect func) { return m_OnTypeSelect = std::move(func), *this; }
  CardSelectScene& ExchangeSlot(int slot) { return m_ExchangeSlot = slot, *this; }  // first after a flip
  CardSelectScene& ResetDeckRange() { return m_DeckRange.clear(), *this; }
  CardSelectScene& AddDeckRange(const std::vector<int>& slots);
  CardSelectScene& AddDeckRangeAllDecks();

  float GetNormalize() { return Window().Scroll.NormalizedPosition(); }
  void SetNormalize(float position) { Window().Scroll.SetNormalizedPosition(position); }
  void Repaint() { Window().Repaint(); }
  Step PlayVoice(std::string voice_id);

  Step Drive() override;
  void OnAfterFrame() override;
  Step EndDrive() override { return Wait_(); }
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override { return {}; }
  Step SlideOut_() override { return {}; }
  Step Wait_() override { co_await engine::NextFrame(); }

 private:
  enum class CardExec {
    NONE = 0,
    BACK = 1,
    SELECT = 2,
    SORT = 3,
    SORT_ORDER = 4,
    DECIDE_CARD = 5,
    DECIDE_ASSIST = 6,
    DETAIL_CARD = 7,
    DETAIL_ASSIST = 8,
    ADD_DIA = 9,
    HEAL_STAMINA = 10,
    TAB_CHARA = 11,
    TAB_ASSIST = 12,
  };

  // --- CardSelectScene.cpp: its life, the commands, the guide ---

  void SetUp() override;
  Step OpenStep();
  Step ExecStep();
  Step DecideStep(bool isAssist);
  Step SortStep();
  template <class Detail, class Prepare>
  Step DetailStep(Prepare prepare);
  Step TabStep(TAB tab);
  Step GuideStep();
  Step PointStep(int message, int card_id);
  Step GrantPanelPriceStep();

  // --- CardSelectLists.cpp: which cards, and how each shows ---

  UiCardList& Window() { return *m_Windows[static_cast<int>(m_Tab)]; }
  std::vector<int>& Slots() { return m_Slots[static_cast<int>(m_Tab)]; }
  CardSortLimits Limits() const;
  bool IsListed(const HaveCard& card) const;
  void UpdateList();
  void PutGuidesCardFirst();
  void FlipOrder();
  void ShowList();
  void FillCard(NodeCardOne& node, int slot);
  void FillAssistCard(NodeAssistCardOne& node, int slot);

  TAB m_Tab = TAB::CHARA;
  bool m_HasTab = false;
  int m_ExchangeSlot = 0;
  CardBonus m_EventCardFunc, m_DropBonusCardFunc, m_CoinUpCardFunc;
  OnSelect m_OnCardSelect, m_OnTypeSelect;
  std::vector<int> m_DeckRange, m_DeckRangeAssist;

  CardExec m_CardExec = CardExec::NONE;
  std::array<std::optional<UiCardList>, 2> m_Windows;
  std::array<std::vector<int>, 2> m_Slots;
  std::vector<Node_card> node_Card;
  std::vector<Node_AssistCard> node_AssistCard;
  double m_StartTime = 0;  // values take turns with their bonuses from then on
  std::set<std::string> playedVoiceID;

  bool m_IsGuided = false;
  TutorialBlack m_Cover;
  Ref<engine::Node> m_PointedCard;
};

}  // namespace game
