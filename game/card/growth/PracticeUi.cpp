/*
 * Lets the player choose how many of each practice item to spend and shows what that costs. The
 * counts live in m_Choice; a press goes through ItemButtonProc, which reads the player's stock,
 * money and card afresh, asks m_Choice how far the count may move and has setStatus redraw the
 * rows. The callback given to SetItemButton runs after that. Row n of itemDev and entry n of
 * m_Choice.items must stand for the same item, since one index serves both.
 */
#include "game/card/growth/PracticeUi.h"

#include "game/assets/data/Address.h"
#include "game/master/data/MItem.h"

namespace game::growth {

PracticeUi::ItemDev::ItemDev(Node& row, int id)
    : item_id(id),
      tf(&row),
      window(row.Get<Animator>()),
      icon(row.Need<RawImage>("Icon")),
      txt_AfterItemNum(row.Need<Label>("txt_AfterItemNum")),
      txt_HoldItemNum(row.Need<Label>("txt_HoldItemNum")),
      txt_ItemNum(row.Need<Label>("ItemNum/txt_ItemNum")),
      plusButton(row.Need<UIOCommonButton>("btn_ItemPlus/button_034_normal")),
      minusButton(row.Need<UIOCommonButton>("btn_ItemMinus/button_035_normal")),
      maxButton(row.Need<UIOCommonButton>("btn_ItemMax/button_059_normal")) {}

void PracticeUi::ItemDev::setStatus(const LessonChoice::Item& item, bool isMaxSelected) {
  const int count = item.UseItemNum;
  ShowHeld(*txt_HoldItemNum, *txt_AfterItemNum, item.held, count);
  txt_ItemNum->SetText(std::to_string(count));
  txt_ItemNum->SetFontSize(count > MOST_SHOWN ? 18 : 22);
  minusButton->SetDisable(count < 1);
  plusButton->SetDisable(isMaxSelected);
  maxButton->SetDisable(isMaxSelected);
  // The old count picks the animation: from 0 to 2 plays "Light", from 2 to 3 "Hop", from 3 to 0
  // "Dark", and from 3 to 2 nothing.
  const int before = std::exchange(shown, count);
  if (count > before) window->Play(before > 0 ? "Hop" : "Light", 0);
  if (count == 0 && before > 0) window->Play("Dark", 0);
}

PracticeUi::PracticeUi(Node& tf_, Loader svrAsset)
    : ObjBase(tf_),
      StartBt(tf_.Need<UIOCommonButton>("PersonalPractice/btn_Start/button_001_normal")),
      Reset(tf_.Need<UIOCommonButton>("PersonalPractice/Btn_Reset/button_036_normal")),
      NeedBp(*tf_.Need("PersonalPractice/NeedBP")) {
  svrAssetManager = std::move(svrAsset);
  for (const int id : LessonChoice::ITEM_IDS)
    itemDev.emplace_back(*tf_.Need(Format("PersonalPractice/ItemDev/UpItem{0}", itemDev.size() + 1)), id);
}

void PracticeUi::Init(ReserveFuncGroup& reserve, SvrAssetManager& mgr) {
  for (const ItemDev& row : itemDev) mgr.LoadTexture(reserve, Address::ItemIcon(row.item_id), row.icon);
  ResetStatus();
  IsPlusButton = IsDisableMinusButton = IsDisablePlusButton = false;
}

void PracticeUi::SetItemButton(SimpleFunc func, bool TutoMode) {
  m_OnPress = std::move(func);
  const auto bind = [this](UIOCommonButton& button, int index, int add, bool works) {
    const auto press = [this, index, add, works] {
      if (!works) return;
      const bool hasChanged = ItemButtonProc(index, add);
      // Plus alone writes this flag; max passes a far larger number and minus a negative one.
      // m_OnPress follows even when the count stayed the same.
      if (add == 1) IsPlusButton = hasChanged;
      m_OnPress();
    };
    // Max shares the refusal flag of plus. The handlers refer to this object, so it must not move
    // or go while the buttons can be pressed.
    bool& refused = add < 0 ? IsDisableMinusButton : IsDisablePlusButton;
    button.SetOnClick(press).SetOnHold(press, false, 1).SetOnDisableClick([&refused] { refused = true; });
  };
  for (int index = 0; index < LessonChoice::KINDS; ++index) {
    bind(*itemDev[index].plusButton, index, 1, !TutoMode || index == 0);
    bind(*itemDev[index].minusButton, index, -1, !TutoMode);
    bind(*itemDev[index].maxButton, index, std::numeric_limits<int>::max(), !TutoMode);
  }
}

void PracticeUi::ReadPlayer() {
  const UserData& user = *UserData::Get();
  for (int index = 0; index < LessonChoice::KINDS; ++index) {
    const Row<MItem::One> row = MasterData::Get()->mItem->Get(itemDev[index].item_id);
    LessonChoice::Item& item = m_Choice.items[index];
    item.held = user.HaveItemNum(itemDev[index].item_id);
    item.compose_exp = row ? row->compose_exp : 0;
    item.compose_cost = row ? row->compose_cost : 0;
  }
  m_Choice.money = user.money;
  m_Choice.rate = Pupil::CoinRate(CardMode::PRACTICE);
  // What the card still lacks to its highest level. From level 3 to 5, with steps of 100 and 150
  // and 40 already earned, that is 250 - 40 = 210; without a card it stays 0.
  m_Choice.missingExp = 0;
  if (const std::shared_ptr<HaveCard> card = Pupil::Card()) {
    for (int level = card->Level; level < card->MaxLevel(); ++level) {
      const int need = card->GetNextExp(level);
      if (need < 1) break;  // the level cannot be left
      m_Choice.missingExp += need;
    }
    m_Choice.missingExp -= card->Exp;
  }
}

bool PracticeUi::ItemButtonProc(int index, int add) {
  ReadPlayer();
  int& count = m_Choice.items[index].UseItemNum;
  // A decrease stops at 0: with 3 chosen, -1 takes one away, and with none chosen the step is 0
  // and nothing changes. An increase is whatever Room grants, so max can ask for the largest int.
  const int step = add < 1 ? -std::min(-add, count) : m_Choice.Room(index, add);
  if (step == 0) return false;
  LoadAndPlaySe(Se::ADD_ITEM_BUTTON);
  count += step;
  setStatus();
  return true;
}

void PracticeUi::setStatus() {
  ReadPlayer();
  // Stock or money may have changed since the last draw, so the counts are trimmed to the fresh
  // figures before Room and the cost are worked out from them.
  m_Choice.Trim();
  for (int index = 0; index < LessonChoice::KINDS; ++index)
    itemDev[index].setStatus(m_Choice.items[index], m_Choice.Room(index, 1) == 0);
  NeedBp.Show(GetItemCost());
  NeedBp.UpdateCampaign();
}

void PracticeUi::ResetStatus() {
  SetUseNumOnlyClear();
  setStatus();
}

void PracticeUi::SetUseNumOnlyClear() {
  for (LessonChoice::Item& item : m_Choice.items) item.UseItemNum = 0;
}

void PracticeUi::SetDisableStartBt(bool isDisable) {
  StartBt->SetDisable(isDisable);
  Reset->SetDisable(isDisable);
}

}  // namespace game::growth
