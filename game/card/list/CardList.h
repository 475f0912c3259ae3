// The player's cards, or some card ids, to choose one.
//
//   const Ref<CardList> list = CreateSubScene<CardList>();
//   list->SetSelectFunc([&](int slot) { chosen = slot; }).AddDeckRangeAllDecks();
//   co_await list->Drive();
#pragma once

#include <string>

#include "game/card/data/MCardPowerup.h"
#include "game/card/list/CardListScene.h"
#include "game/card/list/Node_card.h"
#include "game/title/TutorialBlack.h"

namespace game {

class HaveCard;
struct CardSortLimits;
struct MCardOne;

class CardList : public CardListScene<CardList> {
 public:
  using D_EventCardFunc = CardBonus;
  using OnCardTypeSelect = engine::Callable<void(int type)>;
  using Powerups = engine::OrderedMap<int, PowerupOne>;     // by card id
  enum class CallMode { NONE = 0, MEMBER_MINICHARA_ = 1 };  // marks the cards that walk about the hub

  bool IsGiftMode = false;        // only cards whose trust can grow may be chosen
  bool IsNotFirstMode = false;    // for the formation: no rules about characters, nothing put in front
  bool IsListSelectMode = false;  // shows the ids of SetCardIdList, and hands one of them back
  bool IsShowBonusMode = false;   // the values include campaigns and free practice
  bool isPointExchangeFlag = false, isTicketExchangeFlag = false;  // a notice instead of count and order
  std::string txt_ScoutName;
  bool isSpecialAttackCautionFlag = false;
  std::string txt_SpecialAttackCaution;
  std::vector<int> CharasId;     // whose cards are left out
  int draw_chara_id = 0;         // only this character's cards
  bool sort_other_draw = false;  // leaves out the characters that count as "other"
  CallMode callMode = CallMode::NONE;
  OnCardTypeSelect m_OnTypeSelect;
  D_EventCardFunc m_EventCardFunc, m_DropBonusCardFunc, m_CoinUpCardFunc;
  Powerups m_CardPowerupDict;
  std::vector<CardTypeSlot> m_UntouchableSlot;  // no card of their characters can be chosen

  CardList& SetTypeSelectFunc(OnCardTypeSelect func) { return m_OnTypeSelect = std::move(func), *this; }
  CardList& AddDeckRangeAllDecks();
  void SetEventCardFunc(D_EventCardFunc func) { m_EventCardFunc = std::move(func); }
  void SetDropBonusCardFunc(D_EventCardFunc func) { m_DropBonusCardFunc = std::move(func); }
  void SetCoinUpCardFunc(D_EventCardFunc func) { m_CoinUpCardFunc = std::move(func); }
  void SetPowerupCampaign(Powerups powerups) { m_CardPowerupDict = std::move(powerups); }
  void SetDrawChara(int chara_id) { draw_chara_id = chara_id; }
  void SetCharas(std::vector<int> charas) { CharasId = std::move(charas); }
  void SetCallMode(CallMode mode) { callMode = mode; }
  void SetPointExchangeFlag(bool flag) { isPointExchangeFlag = flag; }
  void SetTicketExchangeFlag(bool flag) { isTicketExchangeFlag = flag; }
  void SetInfoText(std::string name) { txt_ScoutName = std::move(name); }
  void SetSpecialAttackCautionFlag(bool flag) { isSpecialAttackCautionFlag = flag; }
  void SetSpecialAttackText(std::string text) { txt_SpecialAttackCaution = std::move(text); }
  void InitUntouchableSlot() { m_UntouchableSlot.clear(); }
  void SetUntouchableSlot(const std::vector<int>& slots, const std::vector<int>& types);
  bool UntouchableCheck(int slot, int type) const;
  bool CheckCard(int chara_id) const { return std::ranges::count(CharasId, chara_id) == 0; }

  void OnAfterFrame() override;

 private:
  using Values = std::array<int, 3>;  // melody, rhythm, harmony

  // --- CardList.cpp ---
  bool IsIdList() const override { return IsListSelectMode; }
  int FirstSlot() const override { return IsNotFirstMode || IsListSelectMode ? 0 : m_ExchangeSlot; }
  CardSortLimits Limits() const;
  static bool IsOther(int chara_id);
  bool IsListed(const HaveCard& card) const;
  void InitCardStep() override;
  void UpdateCardList() override;
  void ShowRows() override;
  void OnOpened() override;
  const char* SortSound() const override;
  void FlipOrder() override;
  Step SortStep() override;
  Step CardDetailStep() override;
  Step DecidedStep() override;
  Step RefusalStep() override;

  // --- CardListNodes.cpp ---
  void DrawEntry(NodeCardOne& node, const CardTypeSlot& entry);
  void DrawNewCard(NodeCardOne& node, const CardTypeSlot& entry, const MCardOne& card);
  void DrawOwnedCard(NodeCardOne& node, const CardTypeSlot& entry, const HaveCard& card);
  void DrawCard(NodeCardOne& node, const CardTypeSlot& entry, const MCardOne& card, int image_no);
  void DrawValues(NodeCardOne& node, int card_id, const Values& values, Values bonus) const;
  bool ShowsPractice() const;
  void OnTap(const CardTypeSlot& entry, int card_id);
  void TouchCard(const CardTypeSlot& entry, CardExec exec);

  std::vector<Node_card> node_Card;
  double startTime_ = 0;
  TutorialBlack m_Cover;
  Ref<engine::Node> m_PointedCard;
};

}  // namespace game
