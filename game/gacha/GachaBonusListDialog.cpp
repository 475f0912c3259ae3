/*
 * Lists the step-by-step bonuses of one gacha case in a scroll view and marks those the player has
 * reached. SetGachaCase collects the rows and has to run before Drive, which stops with an error
 * on an empty list. Drive builds the scroll view, opens the window and waits for OK. The scroll
 * view calls SetNode for a row, and ShowReward picks the icon and the words for it.
 */
#include "game/gacha/GachaBonusListDialog.h"

#include "engine/animation/Animator.h"
#include "engine/base/Text.h"
#include "engine/ui/Label.h"
#include "game/card/data/MCard.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/UserData.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(GachaBonusListDialog);

bool GachaBonusListDialog::Bonus::IsLast() const {
  return MasterData::Get()->mGachaOmake->IsLastStep(*row, *MasterData::Get()->mGachaGoods);
}

// With a stored step of 3 for these goods, the rows of order 1, 2 and 3 count as reached and order
// 4 does not.
bool GachaBonusListDialog::Bonus::IsReached() const {
  return UserData::Get()->GetGachaOmakeStep(goods_id) >= row->step_order;
}

GachaBonusListDialog::BonusNode::BonusNode(Node& row)
    : m_Icon(row.Need<RawImage>("window_005_a/Icon/icon_000_present")),
      m_Rarity(m_Icon->Need<ImageControl>("Rarity")),
      m_Get(row.Need("window_005_a/Icon/icon_itemGet")),
      m_NumText(row.Need<Label>("window_005_a/txt_ItemNum")),
      m_DetailText(row.Need<Label>("window_005_a/txt_Detail")),
      m_NameText(row.Need<Label>("window_005_a/txt_ItemTitle")) {}

void GachaBonusListDialog::SetUp() {
  DialogScene::SetUp();
  m_WindowAnim = Need<Animator>("UICanvas/BonusList");
  m_WindowAnim->Need<Label>("label/txt_Title")->SetText(MasterData::Texts().omake_list());
  m_WindowAnim->Need<Label>("txt_Info")->SetText(MasterData::Texts().scout_omake());
}

// Each call replaces the former list. Rows of several goods follow one another in one flat list,
// which is why a Bonus carries its own goods_id.
int GachaBonusListDialog::SetGachaCase(int gachaCaseId) {
  const MasterData& tables = *MasterData::Get();
  m_GachaOmakeList.clear();
  for (const auto& goods : tables.mGachaGoods->GetList(gachaCaseId)) {
    if (!goods->IsValid()) continue;
    for (const auto& row : tables.mGachaOmake->Get(goods->goods_id, *tables.mGachaGoods))
      m_GachaOmakeList.push_back({goods->goods_id, row});
  }
  return static_cast<int>(m_GachaOmakeList.size());
}

Step GachaBonusListDialog::Drive() {
  if (m_GachaOmakeList.empty()) co_return Util::Err("m_GachaOmakeList is Empty.");
  co_await CreateScroll();
  co_await Open(m_WindowAnim);
  co_await WaitForOk(m_WindowAnim->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await Close(m_WindowAnim);
}

// The bonus that the player had last stands at the top, above the next one.
Step GachaBonusListDialog::CreateScroll() {
  m_WindowAnim->SetSpeed(0);  // unseen until the list is in place
  m_RewardScrollView.Show(m_WindowAnim->Need("ScrollV/ScrollV"), m_Nodes, m_GachaOmakeList.size(),
                          [this](BonusNode& node, int item) { SetNode(node, m_GachaOmakeList[item]); });
  // The frame in between gives the scroll view time to lay itself out before the state of its bar
  // is read. An inactive bar means that there is nothing to scroll, so the list is clamped.
  co_await NextFrame();
  m_WindowAnim->SetSpeed(1);
  const bool scrolls = m_WindowAnim->Need("ScrollV/ScrollV/Bar")->Active();
  m_RewardScrollView.GetScrollRect()->SetMovement(scrolls ? ScrollArea::Movement::ELASTIC
                                                          : ScrollArea::Movement::CLAMPED);
  // The first row that is the last step, or that lies after the top row and is not reached,
  // decides the position, and the row before it goes on top. With five steps and two reached, item
  // 2 stops the loop and the list starts at item 1. With none reached, item 1 stops it and the
  // list starts at item 0.
  for (int item = 0; item < std::ssize(m_GachaOmakeList); ++item) {
    const Bonus& bonus = m_GachaOmakeList[item];
    if (bonus.IsLast() || (item > 0 && !bonus.IsReached()))
      co_return m_RewardScrollView.SetPosition(std::max(0, item - 1));
  }
}

void GachaBonusListDialog::SetNode(BonusNode& node, const Bonus& bonus) {
  // Only a card sets a rarity, and a title that is not found loads no icon, so both are reset
  // first. Otherwise the node would keep what it showed before.
  node.m_Rarity->Change(0);
  ClearPicture(node.m_Icon);
  const Words words = ShowReward(node, *bonus.row);
  TextExtensions::SetScaledText(*node.m_NumText, words.number);
  node.m_NameText->SetText(Util::NoBreakSpace(words.name));
  node.m_DetailText->SetText(ReplaceAll(Util::NoBreakSpace(bonus.row->comment), "|", "\n"));
  // The last step repeats, so it never gets the mark, even when the player's step has reached it.
  node.m_Get->SetActive(!bonus.IsLast() && bonus.IsReached());
}

// The first kind that is set wins: a row with both money and dia shows the money alone. Cards,
// avatars and titles leave the number empty.
GachaBonusListDialog::Words GachaBonusListDialog::ShowReward(BonusNode& node,
                                                             const MGachaOmake::One& reward) {
  const MUtility& texts = MasterData::Texts();
  const auto nameOf = [](const auto& row) { return row ? row->name : std::string(); };
  if (reward.money >= 1) {
    LoadAddressableMoneyIcon(OwnLoader(), node.m_Icon);
    return {texts.unit_text_money(), Util::CommaString(reward.money)};
  }
  if (reward.dia >= 1) {
    LoadAddressableDiaIcon(OwnLoader(), node.m_Icon);
    return {texts.unit_text_dia(), Util::CommaString(reward.dia)};
  }
  if (reward.fp >= 1) {
    LoadAddressableFpIcon(OwnLoader(), node.m_Icon);
    return {texts.unit_text_friend_point(), Util::CommaString(reward.fp)};
  }
  // An item needs both an id and an amount; with an amount of 0 the row falls through to the kinds
  // below.
  if (reward.item_id >= 1 && reward.item_num >= 1) {
    LoadAddressableItemIcon(OwnLoader(), node.m_Icon, reward.item_id);
    return {nameOf(MasterData::Find(&MasterData::mItem, reward.item_id)),
            Format(STR_TABLE::SYS_FMT_PIECEL(), Util::CommaString(reward.item_num))};
  }
  if (reward.card_id >= 1) {
    const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, reward.card_id);
    LoadAddressableCardIcon(OwnLoader(), node.m_Icon, reward.card_id, 1);
    if (card) node.m_Rarity->Change(card->rarity);
    return {nameOf(card)};
  }
  if (reward.avatar_id >= 1) {
    LoadAddressableAvatar(OwnLoader(), node.m_Icon, reward.avatar_id);
    return {MasterData::GetAvatarName(reward.avatar_id)};
  }
  // This is the last resort for a row with nothing else set. If the title is not found, the name
  // is empty and the icon stays cleared.
  const Row<MAchievement::One> title = MasterData::Find(&MasterData::mAchievement, reward.achievement_id);
  if (title) LoadAddressableAchievementRankIcon(OwnLoader(), node.m_Icon, title->rank_id);
  return {nameOf(title)};
}

}  // namespace game
