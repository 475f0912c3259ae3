// The player's cards, or some card ids, to choose one.
//
//   const Ref<CardList> list = CreateSubScene<CardList>();
//   list->SetSelectFunc([&](int slot) { chosen = slot; }).AddDeckRangeAllDecks();
//   co_await list->Drive();
#pragma once

#include <string>

#include "game/card/data/MCardPowerup.h"
#include "game/card/list/CardListScene.h"

namespace game {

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
};

}  // namespace game
