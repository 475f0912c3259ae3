/*
 * Tells the player what was won, either in a window for one reward with its picture or in a list
 * of several. One of the Set functions must be called before Drive: through Choose it picks the
 * window, stores it in m_Window and wires its button. Drive then opens that window and waits for
 * the button or Escape before closing it.
 */
#include "game/story/select/StoryRewardDialog.h"

#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// An unknown item gives an empty name, and the window still opens.
std::string NameOf(int item_id) {
  const auto item = MasterData::Find(&MasterData::mItem, item_id);
  return item ? item->name : std::string();
}

}  // namespace

ENGINE_COMPONENT(StoryRewardDialog);

void StoryRewardDialog::SetUp() {
  DialogScene::SetUp();
  m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
  m_Single = Need("UICanvas/Safe/SingleGet_Reward1");
  m_All = Need("UICanvas/Safe/AllGet_Reward1");
}

// Everything after this works on m_Window, so it has to run before any label is filled.
void StoryRewardDialog::Choose(const Ref<Node>& window, const char* button) {
  window->SetActive(true);
  m_Window = window->Need<Animator>("window_001");
  m_Window->Need<UIOCommonButton>(button)->SetOnClick([this] { m_IsTaken = true; });
}

Ref<RawImage> StoryRewardDialog::Icon() const {
  return m_Single->Need<RawImage>("window_001/Icon/icon_000_present");
}

void StoryRewardDialog::ShowSingle(const std::string& name, int number) {
  Choose(m_Single, "Btn_OK/button_036_normal");
  m_Window->Need<Label>("txt_Info")->SetText(name + "\n已獲得。");
  // A number of 0 hides the count and its label; SetAvatar uses this, since a costume is not
  // counted.
  const bool isCounted = number > 0;
  m_Window->Need("Icon/label_069_normal")->SetActive(isCounted);
  m_Window->Need<Label>("Icon/txt_ItemNum_1")
      ->SetText(isCounted ? Format(STR_TABLE::SYS_FMT_PIECEL(), number) : std::string());
}

void StoryRewardDialog::Set(int jewels) {
  ShowSingle(MasterData::Texts().unit_text_dia(), jewels);
  LoadAddressableDiaIcon(m_SvrAssetMgr, Icon());
}

void StoryRewardDialog::Set(int item_id, int num) {
  ShowSingle(NameOf(item_id), num);
  LoadAddressableItemIcon(m_SvrAssetMgr, Icon(), item_id);
}

void StoryRewardDialog::SetAvatar(int avatar_id) {
  ShowSingle(MasterData::GetAvatarName(avatar_id), 0);
  LoadAddressableAvatar(m_SvrAssetMgr, Icon(), avatar_id);
}

void StoryRewardDialog::Set(const OrderedMap<int, int>& items) {
  // A single entry gets the window with the picture. An empty map goes on to the list and shows no
  // rows.
  if (items.Count() == 1) return Set(items.begin()->first, items.begin()->second);
  Choose(m_All, "Btn_OK/button_001_normal");
  // The rewards are copied into a member because the row callback looks them up by line, and may
  // do so after the caller's map is gone.
  m_Rewards.clear();
  for (const auto& [item_id, number] : items) m_Rewards.push_back({item_id, number});
  m_Scroll.Show(m_Window->Need("ScrollV/ScrollV"), m_Rows, m_Rewards.size(),
                [this](const RewardRow& row, int line) {
                  const auto& [item_id, number] = m_Rewards[line];
                  row.Show(m_SvrAssetMgr, ItemType::ITEM, item_id, NameOf(item_id), std::to_string(number));
                });
}

Step StoryRewardDialog::Drive() {
  PlaySe(Se::OPEN);
  co_await Open(m_Window);
  while (!m_IsTaken && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CHOICE);
  co_await Close(m_Window);
}

void StoryRewardDialog::Release() {
  // Relies on SetUp having made the asset manager.
  DialogScene::Release();
  m_SvrAssetMgr->Release();
}

}  // namespace game
