/*
 * Lists the prizes of one box of an event and lets the player page through the others. SetEvent
 * supplies the event and the number of boxes, so it belongs before Drive. m_SheetNum is the box
 * the player has reached, m_CurrentNum the one on view. A pager button changes only the latter and
 * calls UpdateListContents, which refills the rows and binds the pager again. The last box stands
 * for all that follow it.
 */
#include "game/gacha/box/BoxGachaRewardDialog.h"

#include "game/gacha/box/BoxPrize.h"
#include "game/gacha/data/MBoxGachaGroup.h"
#include "game/master/StrTable.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(BoxGachaRewardDialog);

void BoxGachaRewardDialog::SetUp() {
  DialogScene::SetUp();
  m_WindowAnim = Need<Animator>("UICanvas/BingoRewardList/window_001");
  m_WindowAnim->Need<Label>("label/txt_Title")->SetText(STR_TABLE::EVENT_DIALOG_BOX_GACHA_LIST());
}

void BoxGachaRewardDialog::SetEvent(const Row<MEventSchedule::One>& eventSchedule) {
  m_EventId = eventSchedule->event_id;
  // At least 1, because the clamps below need an upper bound that is not under their lower one.
  if (const auto group = MasterData::Get()->mBoxGachaGroup->Get_FromEvent(m_EventId))
    m_SheetMax = std::max(group->box_max, 1);
}

Step BoxGachaRewardDialog::Drive() {
  m_SheetNum = UserData::Get()->m_BoxGachaEventState.sheetnum;
  // A player at box 12 of an event with 10 opens the list on box 10.
  m_CurrentNum = std::clamp(m_SheetNum, 1, m_SheetMax);
  m_WindowAnim->Need<Label>("PageNum/txt_LastPage")->SetText(Format("{0}～", m_SheetMax));
  m_WindowAnim->Need<Label>("txt_Info")
      ->SetText(Format("※第{0}箱以後，\n可獲得的獎勵皆為共通。", m_SheetMax));
  UpdateListContents();
  co_await Open(m_WindowAnim);
  co_await WaitForOk(m_WindowAnim->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await Close(m_WindowAnim);
}

void BoxGachaRewardDialog::UpdateListContents() {
  if (const auto& drops = MasterData::Get()->mBoxGachaDrop)
    m_BoxGachaDrops = drops->GetList(m_EventId, m_CurrentNum);
  UpdatePager();
  ScrollView.Show(
      m_WindowAnim->Need("ScrollV/ScrollV"), Nodes, m_BoxGachaDrops.size(),
      [this](const RewardNode& row, int item) { OnNodeUpdate(*row.parts, m_BoxGachaDrops[item]); });
}

void BoxGachaRewardDialog::UpdatePager() {
  constexpr int JUMP = 3;
  const Ref<Node> pager = m_WindowAnim->Need("PageNum");
  const int before = m_CurrentNum - 1, after = m_SheetMax - m_CurrentNum;  // boxes
  // The target box is fixed when the button is bound, so the pager has to be rebuilt after every
  // change of box. Targets may lie outside the range: a jump back from box 2 aims at -1 and lands
  // on 1.
  const auto leadTo = [&](const std::string& path, int box, const std::string& caption, bool isShown) {
    const Ref<UIOCommonButton> button = pager->Need<UIOCommonButton>(path);
    button->GetNode()->SetActive(isShown);
    button->Get<Caption>()->SetText(caption);
    button->SetOnClick([this, box] {
      PlaySe(Se::TAB);
      m_CurrentNum = std::clamp(box, 1, m_SheetMax);
      UpdateListContents();
    });
  };
  leadTo("PreviousButton", m_CurrentNum - JUMP, STR_TABLE::SYS_TXT_PREV(), before > 0);
  leadTo("NextButton", m_CurrentNum + JUMP, STR_TABLE::SYS_TXT_NEXT(), after > 0);
  for (int page = 1; page <= 3; ++page) {
    // The current box is in the middle: at box 5 the pages are 4, 5 and 6. At box 1 the first
    // would be 0 and is hidden.
    const int box = m_CurrentNum + page - 2;
    leadTo(Format("Pages/Page{0}", page), box, Format(box < m_SheetMax ? "{0}" : "{0}～", box),
           box >= 1 && box <= m_SheetMax);
  }
  // The first box gets its own label once it is no longer among the three pages, and the dots
  // appear only if a box is left out between: at box 3 there is the label alone, at box 4 both.
  pager->Need("txt_FirstPage")->SetActive(before > 1);
  pager->Need("Point_previous")->SetActive(before > 2);
  pager->Need("txt_LastPage")->SetActive(after > 1);
  pager->Need("Point_next")->SetActive(after > 2);
  m_WindowAnim->Need("txt_Info")->SetActive(after <= 0);
}

void BoxGachaRewardDialog::OnNodeUpdate(const Node& row, const Row<MBoxGachaDropOne>& drop) {
  const BoxPrize prize(drop);
  const Ref<RawImage> icon = row.Need<RawImage>("Icon/icon_000_present");
  // Rows are filled again for each box, so without clearing, an unknown prize could keep the
  // picture of the one before.
  prize.IsKnown() ? LoadAddressableTexture(OwnLoader(), icon, prize.icon) : ClearPicture(icon);
  row.Need("Icon/rarity")->SetActive(prize.rarity > 0);
  // Rarity 1 is picture 0; without a rarity the node is already hidden.
  row.Need<ImageControl>("Icon/rarity")->Change(prize.rarity - 1);
  const bool isUnknownItem = prize.kind == ItemType::ITEM && !prize.IsKnown();
  // An item missing from the data is shown by its id.
  row.Need<Label>("txt_ItemTitle")->SetText(isUnknownItem ? std::to_string(prize.id) : prize.name);
  row.Need<Label>("txt_ItemNum")->SetText(prize.count > 0 ? Format("×{0}", prize.count) : "");
  row.Need<Label>("txt_ItemBody")->SetText(RemainText(*drop));
  row.Need("parts_Special")->SetActive(drop->required_items_flag > 0);
}

std::string BoxGachaRewardDialog::RemainText(const MBoxGachaDropOne& drop) const {
  const bool isToCome = m_SheetNum < m_CurrentNum;
  // Boxes already finished show no remainder. With 10 boxes and the player at 12, box 10 still
  // counts as the current one, since 12 is cut to 10.
  if (!isToCome && std::min(m_SheetNum, m_SheetMax) != m_CurrentNum) return "";
  // A box not yet reached is full, so its stock comes from the master data; the current one uses
  // the player's own count.
  const int left =
      isToCome ? drop.item_max : UserData::Get()->m_BoxGachaEventState.RemainCount(drop.prize_id);
  return Format(STR_TABLE::EVENT_BOX_GACHA_REMAIN(), left, drop.item_max);
}

}  // namespace game
