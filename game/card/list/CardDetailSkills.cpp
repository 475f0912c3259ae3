// The card's own skills, and the list from which it takes a skill item.
#include "game/assets/Sound.h"
#include "game/card/data/MActiveSkill.h"
#include "game/card/list/CardDetail.h"
#include "game/card/list/SkillItems.h"
#include "game/concert/data/MConcertSkill.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// An entry with this id takes the item off. It has no row in the skill table, so lookups with it
// find nothing.
constexpr int NO_ITEM = 0;

}  // namespace

void CardDetail::UpdateSkillEquip() {
  const MasterData& tables = *MasterData::Get();
  const Ref<Node> page = m_Window->Need("Skill/Window");
  // Generic because the three tables have different row types. A missing skill only switches on
  // "None"; the rest of the row is not redrawn.
  const auto show = [&](const char* path, const auto& skill, int level) {
    const Ref<Node> row = page->Need(path);
    row->Need("None")->SetActive(!skill);
    if (skill)
      ShowSkill(*row, *skill, Format("{0} {1}{2}", skill->name, MasterData::Texts().lv_name(), level));
  };
  // Works on a HaveCard and on a SupportUser alike, as both have these fields under the same
  // names. The returned id of the worn item spares a second choice between them.
  const auto showAll = [&](const auto& card) {
    show("LiveSkill", tables.mActiveSkill->Get(m_CardMaster->active_skill), card.m_ActiveSkillLv);
    show("PassiveSkill", tables.mPassiveSkill->Get(m_CardMaster->passive_skill), card.m_PassiveSkillLv);
    show("ConcertSkill", tables.mConcertSkill->Get(m_CardMaster->concert_skill), card.m_ConcertSkillLv);
    return card.m_EquipSkill;
  };
  // Without m_Card this is a guest's card, so m_SupportUser must be set by then.
  const Row<MPassiveSkillOne> item =
      tables.mPassiveSkill->Get(m_Card ? showAll(*m_Card) : showAll(*m_SupportUser));

  const bool canChange = IsOwned() && !m_BattleDetail;
  const Ref<UIOCommonButton> slot = BindButton(page, "EquipSkill", m_MainExec, MainExec::EQUIP_SKILL_CHANGE);
  // An empty slot is drawn disabled, yet it must still open the list, or a card without an item
  // could never get one. Whether the slot can be touched at all is decided by SetEnabled below.
  slot->SetOnDisableClick([this] { m_MainExec = MainExec::EQUIP_SKILL_CHANGE; });
  slot->SetDisable(!item);
  slot->SetEnabled(canChange);
  slot->Need("Change")->SetActive(canChange);
  if (item) ShowSkill(*slot->Need("Button/Normal"), *item, item->name);
}

// --- The list

Step CardDetail::EquipSkillStep() {
  // The list and the detail window take turns on the screen: one plays its way out and is switched
  // off before the other comes in. The same happens in reverse at the end, whatever was chosen.
  const Ref<Animator> list = Need<Animator>("UICanvas/SkillWindow");
  BindButton(list->GetNode(), "Btn_OK/button_036_normal", m_ExuipSkillExec, ExuipSkillExec::CLOSE);
  PlaySe(Se::CHOICE);
  co_await UIHelper::WaitAnimation(m_Window, "Out");
  m_Window->GetNode()->SetActive(false);
  list->GetNode()->SetActive(true);
  list->Need("txt_noSkill")->SetActive(UserData::Get()->m_HaveSkillItem.IsEmpty());
  CreateEquipSkillScroll();
  // Filling the list keeps its old scroll position, which suits a refresh but not a new opening,
  // so the position is set afterwards.
  m_EquipSkillScrollView.SetNormalizedPosition(1);
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(list, "In");

  // Forgets taps made while the list was coming in, including an old SELECT from the last visit.
  m_ExuipSkillExec = ExuipSkillExec::NONE;
  while (m_ExuipSkillExec == ExuipSkillExec::NONE && !Util::IsPressEscape()) co_await NextFrame();
  if (m_ExuipSkillExec == ExuipSkillExec::SELECT) {
    co_await EquipSkill(m_SelectSkillItemID);
  } else {
    PlaySe(Se::CHOICE);
  }

  co_await UIHelper::WaitAnimation(list, "Out");
  list->GetNode()->SetActive(false);
  m_Window->GetNode()->SetActive(true);
  // Both pages are redrawn even after a plain close. It has to happen before "In" plays, so the
  // window returns with its new content.
  UpdateCardStatus();
  UpdateSkillEquip();
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(m_Window, "In");
}

CardDetail::EquipSkillScrollNode::EquipSkillScrollNode(Node& row)
    : m_Skill{row.Need<UIOCommonButton>("Skill1"), row.Need<UIOCommonButton>("Skill2")} {
  for (const Ref<UIOCommonButton>& entry : m_Skill) entry->SetDragDistance(true);
}

// It stays where it was scrolled to.
void CardDetail::CreateEquipSkillScroll() {
  // Read before the rows are filled again, and put back at the end.
  const float position = m_EquipSkillScrollView.NormalizedPosition();
  m_EquipSkillID = SkillItems::Sorted();
  // The entry for taking off is offered only when the card wears something. It goes to the front,
  // ahead of the sorted items.
  if (m_Card->m_EquipSkill > 0) m_EquipSkillID.insert(m_EquipSkillID.begin(), NO_ITEM);
  m_EquipSkillScrollView.Show(Need("UICanvas/SkillWindow/Scroll"), m_EquipSkillNode,
                              (m_EquipSkillID.size() + 1) / 2, [this](EquipSkillScrollNode& row, int number) {
                                // Two items share a row, and the row count is rounded up. Five ids
                                // make (5 + 1) / 2 = 3 rows; the last starts at index 4, and its
                                // second button, index 5, is hidden.
                                int index = number * 2;
                                for (const Ref<UIOCommonButton>& entry : row.m_Skill) {
                                  entry->GetNode()->SetActive(index < std::ssize(m_EquipSkillID));
                                  if (index < std::ssize(m_EquipSkillID))
                                    DrawSkillItem(*entry, m_EquipSkillID[index]);
                                  ++index;
                                }
                              });
  m_EquipSkillScrollView.SetNormalizedPosition(position);
}

void CardDetail::DrawSkillItem(UIOCommonButton& entry, int item_id) {
  const auto choose = [this, item_id] {
    m_SelectSkillItemID = item_id;
    m_ExuipSkillExec = ExuipSkillExec::SELECT;
  };
  // Set anew at each drawing, because a button may show another item after a refresh. The disabled
  // click needs the handler too, since the entry for taking off is drawn disabled but can be
  // chosen.
  entry.SetOnClick(choose).SetOnDisableClick(choose);
  if (entry.m_IsDisable != (item_id == NO_ITEM)) entry.SetDisable(item_id == NO_ITEM);
  const Row<MPassiveSkillOne> skill = MasterData::Get()->mPassiveSkill->Get(item_id);
  const Ref<Node> face = entry.GetNormalObj();
  const int spare = UserData::Get()->HaveSkillItemNum(item_id);
  // A wearer is looked up only when no spare piece is left. If spares exist, or nobody wears it,
  // the name carries the count instead, such as "×2" for two spares.
  const std::shared_ptr<HaveCard> wearer = skill && spare < 1 ? SkillItems::FirstWearer(item_id) : nullptr;
  face->Need<Label>("SkillCategory")->SetText(MasterData::Texts().passive_skill());
  face->Need("Cardicon")->SetActive(wearer != nullptr);
  // The entry for taking off ends here, with an empty skill and no name, which also clears the
  // icon of an earlier item.
  if (!skill) return ShowSkill(*face, {}, "");
  if (!wearer) return ShowSkill(*face, *skill, Format("{0}×{1}", skill->name, spare));
  ShowSkill(*face, *skill, Format("{0} {1}", skill->name, STR_TABLE::CRDDTL_SKILL_EQUIP()));
  LoadAddressableCardIcon(Loader(), face->Need<RawImage>("Cardicon/card_icon"), wearer->card_id,
                          wearer->imageNo);
  // This control counts from one lower than the rarity: rarity 3 selects picture 2.
  face->Need<ImageControl>("Cardicon/rarity")->Change(wearer->master->rarity - 1);
}

Step CardDetail::EquipSkill(int item_id) {
  // Picking what the card already wears, or no item when it wears none, changes nothing and sends
  // nothing.
  if (item_id == m_Card->m_EquipSkill) co_return PlaySe(Se::CANCEL);
  Sound::Get()->LoadAndPlaySe(Loader(),
                              item_id == NO_ITEM ? Sound::Se::SKILL_UNEQUIP : Sound::Se::SKILL_EQUIP, false);
  const std::vector<SkillItems::Move> moves = SkillItems::MovesToEquip(*m_Card, item_id);
  // No moves means the item cannot be equipped. After the dialog the loop below has nothing to do,
  // and the list is merely refreshed.
  if (moves.empty()) co_await ConnectErrorDialogStep();
  // One choice can take several moves, for instance when more than one slot is affected. They go
  // out one by one in the given order, and the player's data follows after each, so it keeps step
  // with the server.
  for (const SkillItems::Move& move : moves) {
    co_await Checked(Connecting(DBConnect::Get()->EquipSkill(move.slot, move.item_id)));
    UserData::Get()->EquipSkillItem(move.slot, move.item_id);
  }
  // Spare counts, wearers and the entry for taking off may have changed, and the list is still
  // visible until it plays "Out".
  CreateEquipSkillScroll();
}

}  // namespace game
