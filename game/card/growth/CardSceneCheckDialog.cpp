/*
 * Shows one of three windows for what the player is short of, and runs as a coroutine until it is
 * closed or no longer needed. SetParam has to come before Drive, because Init picks the window
 * from its values. A tap on a row merely stores an index, which the loop in Drive takes up to run
 * the quest list. After that list, the counts in UserData decide whether the dialog opens again.
 */
#include "game/card/growth/CardSceneCheckDialog.h"

#include "game/card/growth/CardScene.h"
#include "game/master/data/MItem.h"
#include "game/quest/map/ItemQuestList.h"
#include "game/ui/TextExtensions.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(CardSceneCheckDialog);

CardSceneCheckDialog::Items::Items(Node& node)
    : ItemName(node.Need<Label>("txt_ItemName")),
      ItemNum(node.Need<Label>("txt_ItemNum")),
      ItemIcon(node.Need<RawImage>("icon_004_present")),
      ItemBtn(node.Get<UIOCommonButton>()),
      Arrow(node.Need("Arrow")) {
  ItemBtn->SetDragDistance(true);
}

void CardSceneCheckDialog::SetUp() {
  DialogScene::SetUp();
  // Which window will be shown is settled later, in Init, so the OK button is bound in all of
  // them.
  for (const Ref<Node>& window : Need("UICanvas")->Children())
    BindButton(window, "Btn_OK/button_036_normal", m_IsClosed, true);
}

void CardSceneCheckDialog::SetParam(std::vector<int> ItemIDs, std::vector<int> SubItemNum, int money,
                                    bool isOpenQuestList) {
  ItemList = std::move(ItemIDs);
  ItemNumList = std::move(SubItemNum);
  // A shorter list of numbers is filled up with 0, so that one index serves both lists.
  ItemNumList.resize(ItemList.size());
  SubMoney = money;
  IsOpenQuestList = isOpenQuestList;
}

void CardSceneCheckDialog::SetCardScene(CardScene* scene) {
  m_CardScene = scene;
}

void CardSceneCheckDialog::Init() {
  // No items means the coin window, whatever the sum. Items with 800 coins give cardItemlack, the
  // same items with 0 coins cardItemlack_1.
  const char* window = ItemList.empty() ? "cardcoinlack" : SubMoney >= 1 ? "cardItemlack" : "cardItemlack_1";
  dialog = Need("UICanvas")->Need<Animator>(window);
  dialog->GetNode()->SetActive(true);
  if (const Ref<Node> coin = dialog->Find("coin")) {
    TextExtensions::SetScaledText(*coin->Need<Label>("txt_coinNum_1"),
                                  Util::CommaString(UserData::Get()->money));
    TextExtensions::SetScaledText(*coin->Need<Label>("txt_coinNum_3"), Util::CommaString(SubMoney));
  }
  if (ItemList.empty()) return;
  ScrollV.Show(dialog->Need("ScrollV/ScrollV"), LackList, ItemList.size(),
               [this](const Items& row, int index) { ShowItem(row, index); });
}

void CardSceneCheckDialog::ShowItem(const Items& row, int index) {
  const Row<MItem::One> item = MasterData::Get()->mItem->Get(ItemList[index]);
  if (!item) return;
  row.ItemName->SetText(item->name);
  row.ItemNum->SetText(Format("<color=#c40300>{0}</color>/{1}", UserData::Get()->HaveItemNum(item->item_id),
                              ItemNumList[index]));
  LoadAddressableItemIcon(OwnLoader(), row.ItemIcon, item->item_id);
  row.Arrow->SetActive(IsOpenQuestList);
  row.ItemBtn->SetOnClick([this, index] { m_Selected = IsOpenQuestList ? index : -1; });
}

bool CardSceneCheckDialog::LacksItems() const {
  // Looks at the items alone: coins play no part in whether the dialog opens again.
  for (std::size_t i = 0; i < ItemList.size(); ++i) {
    if (UserData::Get()->HaveItemNum(ItemList[i]) < ItemNumList[i]) return true;
  }
  return false;
}

Step CardSceneCheckDialog::Drive() {
  Init();
  PlaySe(Se::MENU);
  co_await Open(dialog);
  while (!m_IsClosed && !Util::IsPressEscape()) {
    if (m_Selected >= 0) {
      co_await ItemQuestListStep(m_Selected);
      // Leaves without Close, as ItemQuestListStep has kept the canvas hidden by the same test.
      if (m_CommonStatus >= 1 || !LacksItems()) co_return;
      m_funcUpdate();
      Init();
      PlaySe(Se::MENU);
      co_await Open(dialog);
      // Reset after the opening, so that a tap made while the window was still opening is dropped.
      m_Selected = -1;
    }
    co_await NextFrame();
  }
  PlaySe(Se::CHOICE);
  co_await Close(dialog);
}

Step CardSceneCheckDialog::ItemQuestListStep(int index) {
  PlaySe(Se::CHOICE);
  for (const char* part : {"Camera", "UICanvas"}) Need(part)->SetActive(false);
  const Ref<ItemQuestList> list = CreateSubScene<ItemQuestList>();
  list->Set(ItemList[index], ItemNumList[index], false, m_funcUpdate);
  if (m_CardScene) list->SetCardScene({dynamic_cast<CardScene*>(m_CardScene.Get()), *m_CardScene});
  co_await FollowSubScene(list);
  for (const char* part : {"Camera", "UICanvas"}) Need(part)->SetActive(m_CommonStatus < 1 && LacksItems());
}

}  // namespace game
