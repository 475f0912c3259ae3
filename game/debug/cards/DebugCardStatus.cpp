/*
 * Supplies the texts, buttons and information lines of this editor, and raises a level through a
 * lesson paid with items. TopUpLevel leads to GrowCard, which works out the items, gives the
 * player what they cost and then spends them, in that order.
 */
#include "game/debug/cards/DebugCardStatus.h"

#include "game/debug/cards/Supplies.h"
#include "game/player/HaveCard.h"

namespace game {

ENGINE_COMPONENT(DebugCardStatus);

const CardEditor::Texts& DebugCardStatus::Words() const {
  // Static, because the caller receives a reference to it.
  static constexpr Texts WORDS{
      .got = "獲得了\n卡片「{0}」",
      .sent = "把禮物贈與了\n卡片「{0}」",
      .giftComment = GIFT_COMMENT,
      .notOwned = "尚未持有",
      .reset = "已將卡片「{0}」\n的數值初始化",
      .grown = "卡片「{0}」\n的覺醒・天賦・等級已全部解放",
      .bloomChanged = "卡片「{0}」\n的覺醒階段已變更",
      .panelsChanged = "卡片「{0}」\n的天賦解放狀態已變更",
      .levelChanged = "卡片「{0}」\n的等級已變更",
      .notReached = "卡片「{0}」\n無法達到指定的狀態",
      .panels = {"獲得技能", "被動技能\n等級提升", "表演技能\n等級提升", "演奏會技能\n等級提升",
                 "獲得技能道具", "技能裝備欄追加", "旋律\n+{0}", "節奏\n+{0}", "和聲\n+{0}", "等級上限\n+{0}",
                 "親密度等級\n上限提升", "角色間羈絆等級\n上限提升", "故事解放", "影片解放", "立繪更換",
                 "對話活動"}};
  return WORDS;
}

void DebugCardStatus::SetUp() {
  CardEditor::SetUp();
  BindCommands({{"EditBloomButton", MainExec::EDIT_BLOOM},
                {"EditPanelButton", MainExec::EDIT_PANEL},
                {"EditLevelButton", MainExec::EDIT_LEVEL},
                {"LoadImageButton", MainExec::LOAD_IMAGE},
                {"AutoLoadButton", MainExec::AUTO_LOAD}});
}

void DebugCardStatus::UpdateCardInformation() {
  const std::shared_ptr<HaveCard> card = Copy();
  const std::string owned = card ? Format("持有({0}凸 天賦{1}/{2} Lv.{3})", card->limitOver,
                                          card->m_UnlockSkillPanelNum, card->m_AllSkillPanelNum, card->Level)
                                 : InRed("未持有");
  SetLine("Number/Text", NumberLine());
  SetLine("Implementation/Text", Format("實裝日期：{0} {1}", ReleaseText(Card()->implementation), owned));
}

Step DebugCardStatus::GrowCard(int exp, bool isOver) {
  constexpr int itemIDs[] = {2004, 2003, 2002, 2001}, PLAIN_SUCCESS = 1;
  std::vector<Row<MItem::One>> items;
  for (const int id : itemIDs) items.push_back(MasterData::Find(&MasterData::mItem, id));
  const cardtools::Lesson lesson = cardtools::LessonFor(exp, isOver, items);
  // Nothing to feed means no server call at all.
  if (lesson.items.IsEmpty()) co_return;
  // The rate is in per cent and is multiplied in before the division, or a rate below 100 would
  // round to 0: a price of 2000 at rate 50 costs 50 * 2000 / 100 = 1000.
  const int money = cardtools::CoinRate(records::TRAINING_TYPE::PRACTICE, *Copy()) * lesson.money / 100;
  // Adds the full cost on top of what is held, so the lesson leaves the player's own stock as it
  // was.
  co_await cardtools::Supply(money, lesson.items);
  co_await cardtools::SendLesson(Copy()->slot_, lesson.items, lesson.exp, money, PLAIN_SUCCESS);
  // SendLesson takes over only money and items from the reply, not the card's new level.
  co_await UpdateUserData();
}

}  // namespace game
