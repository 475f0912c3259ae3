/*
 * Adds up the rewards when they are set, then shows them as rows of a scroll view until the button
 * or the escape key closes the dialog. SetUp must have run before a title or an info text is set,
 * since both look for their label below m_Animator. The rows read m_Rewards by index when they are
 * filled, so the list has to stay as it is while the dialog is open.
 */
#include "game/ui/RewardListDialog.h"

#include <map>

#include "game/assets/ItemLooks.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(RewardListDialog);

void RewardListDialog::SetUp() {
  DialogScene::SetUp();
  m_Animator = Need<Animator>("UICanvas/BG/RewardList");
  m_Animator->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    // Presses during the closing animation make no second sound.
    if (!m_IsClosed) PlaySe(Se::CANCEL);
    m_IsClosed = true;
  });
}

void RewardListDialog::SetTitle(std::string_view title) {
  m_Animator->Need<Label>("label/txt_Title")->SetText(ReplaceAll(std::string(title), "|", "\n"));
}

void RewardListDialog::SetInfo(std::string_view info) {
  m_Animator->Need<Label>("txt_Info")->SetText(ReplaceAll(std::string(info), "|", "\n"));
}

RewardListDialog::Rewards RewardListDialog::SummarizeList(const Rewards& rewards) {
  std::map<std::pair<int, int>, int> totals;
  // Item 3001 given twice, with 2 and 3, becomes one entry of 5. The map sorts by type and then by
  // id, so the order in which the rewards came is lost.
  for (const Reward& reward : rewards) totals[{reward.Type, reward.Id}] += reward.Num;
  Rewards list;
  for (const auto& [thing, num] : totals) list.push_back({thing.first, thing.second, num});
  return list;
}

Step RewardListDialog::Drive() {
  if (m_Rewards.empty()) co_return;
  m_ScrollV.Show(m_Animator->Need("ScrollV/ScrollV"), m_Rows, m_Rewards.size(),
                 [this](RewardRow& row, int item) {
                   const auto& [type, id, num] = m_Rewards[item];
                   row.Show(OwnLoader(), type, id, ItemType::GetItemName(type, id),
                            num > 0 ? Format(MasterData::Texts().bonus_magnification(), num) : "");
                 });
  PlaySe(Se::MENU);
  co_await Open(m_Animator);
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  co_await Close(m_Animator);
}

}  // namespace game
