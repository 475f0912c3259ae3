/*
 * Lists the members in groups, one for each school and one for the picked-up members, and waits
 * until the player picks one, goes back or asks for another screen. InitMain decides who is listed
 * and builds a node for each group; SetSchoolData then puts the groups in the player's order, and
 * does so again after the sort window. Buttons only set m_MainExec; the loop in Drive carries the
 * request out through ExecStep and clears it, so that a press does its work once.
 */
#include "game/character/MemberList.h"

#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MPickUpMember.h"
#include "game/master/data/MSchoolTable.h"
#include "game/player/CharaStatus.h"
#include "game/player/FreePracticeData.h"
#include "game/player/LocalSave.h"
#include "game/player/OpendStory.h"
#include "game/player/UserData.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(MemberList);

namespace {

constexpr int IN_ROW = 3;
constexpr float BASE_POS_Y = -60, BASE_POS_HIGH = -140;  // of a group's first row, and from one to the next
constexpr Vec2 NAME_PLACE{-105.9f, -21.3f}, OTHER_NAME_PLACE{-97, -49};
constexpr float OPEN_WAIT = 0.1f;

bool IsBirthdayMode() {
  return UserData::Get()->player_bd.isPlayerBDMode;
}

}  // namespace

void MemberList::SetUp() {
  LocalSave::LoadMemberListNumber();
  RaiseCameras();
  m_Window = Need<Animator>("UICanvas/Safe/MemberTop/window_011");
  m_Content = m_Window->Need("ScrollV/ScrollV/Scroll/Content");
  BindButton(m_Window->GetNode(), "Btn_Sort", m_MainExec, MainExec::SORT_WINDOW);
  m_Title = STR_TABLE::MMBRLIST_TXT_NAME();
}

// --- Who is listed ---

bool MemberList::CheckCharaOpen(int chara_id) {
  return UserData::Get()->GetCharaStartus(chara_id) != nullptr;
}

bool MemberList::CheckCharaImplemented(const MCharaOne& chara) {
  return IsBirthdayMode() ? chara.IsImplementation() : chara.IsDetailImplementation();
}

bool MemberList::IsListed(const MCharaOne& chara) const {
  // The allowed ids bind in each mode. After them the first mode that fits decides alone: story
  // mode, then birthday mode, then the plain list with its upper limit of ids.
  if (m_AllowedCharaIDs && std::ranges::count(*m_AllowedCharaIDs, chara.chara_id) == 0) return false;
  if (IsStoryMode) return CheckCharaImplemented(chara) || CheckCharaOpen(chara.chara_id);
  if (IsBirthdayMode()) return chara.birth_story_id != 0 && CheckCharaImplemented(chara);
  return chara.chara_id <= MasterData::Texts().main_chara_id_limit() && CheckCharaImplemented(chara);
}

void MemberList::InitMain() {
  const MasterData& tables = *MasterData::Get();
  // The one group made here keeps the default SchoolID, PICK_UP. Its members go in while it is
  // still the last group, which is why back() finds it. They do not pass IsListed; a row in mChara
  // is enough.
  m_CharaInfoList.assign(1, {});
  for (const auto& pick : tables.mPickUpMember->Rows()) {
    if (tables.mChara->Get(pick->chara_id)) m_CharaInfoList.back().CharaIDList.push_back(pick->chara_id);
  }
  for (const auto& school : tables.mSchoolTable->GetSortIDList()) {
    CharaListInfo& group = m_CharaInfoList.emplace_back();
    group.SchoolID = school->id;
    group.Name = school->name;
    for (const auto& chara : tables.mChara->GetSortIDList()) {
      if (chara->school_id == school->id && IsListed(*chara)) group.CharaIDList.push_back(chara->chara_id);
    }
  }
  // Empty groups go before CreateGroup, so that no heading without members is built.
  std::erase_if(m_CharaInfoList, [](const CharaListInfo& group) { return group.CharaIDList.empty(); });
  for (CharaListInfo& group : m_CharaInfoList) CreateGroup(group);
  SetSchoolData();
  m_MainExec = MainExec::NONE;
}

// Schools that the player's order does not know stay at 0, before those that it does.
void MemberList::SetSchoolData() {
  const std::vector<int>& order = UserData::Get()->member_school_id;
  for (CharaListInfo& group : m_CharaInfoList) {
    const auto place = std::ranges::find(order, group.SchoolID);
    // With an order of {3, 1} school 3 gets 1 and school 1 gets 2. The + 1 keeps 0 free for
    // schools that the order lacks, and PICK_UP gets -1 to stand before those.
    if (place != order.end()) group.Index = static_cast<int>(place - order.begin()) + 1;
    if (group.SchoolID == PICK_UP) group.Index = -1;
  }
  // Stable, so that groups with the same Index keep the order in which they stood.
  std::ranges::stable_sort(m_CharaInfoList, {}, &CharaListInfo::Index);
  // Moving each group to the back in turn leaves the nodes in the order of the list, and nothing
  // has to be rebuilt.
  for (const CharaListInfo& group : m_CharaInfoList) group.Obj->SetIndex(m_Content->ChildCount());
}

// --- What it shows ---

void MemberList::CreateGroup(CharaListInfo& group) {
  // Rounded up: 7 members take (7 + 2) / 3 = 3 rows.
  const int count = static_cast<int>(group.CharaIDList.size()), rows = (count + IN_ROW - 1) / IN_ROW;
  const Ref<Node> obj = group.Obj =
      Instantiate(LoadTemplate("uioTool/Prefab/Member1/Node_MemberTopLine2"), m_Content);
  // Both constants are negative, so three rows come to a height of 60 + 3 * 140 = 480.
  obj->Get<LayoutElement>()->SetMinimumSize({-1, -BASE_POS_Y - static_cast<float>(rows) * BASE_POS_HIGH});
  const bool isPickUp = group.SchoolID == PICK_UP;
  obj->Need("PickUp")->SetActive(isPickUp);
  obj->Need("School")->SetActive(!isPickUp);
  obj->Need<Label>("School/txt_SchoolName")->SetText(group.Name);
  obj->Need<ImageControl>("School/icon_000_ScoolDummy")->Change(group.SchoolID);

  for (int row = 0; row < rows; ++row) {
    const Ref<Node> line =
        Instantiate(LoadTemplate("uioTool/Prefab/Member1/Node_MemberTopLine1"), obj->Need("Node"));
    line->SetAnchoredY(BASE_POS_Y + static_cast<float>(row) * BASE_POS_HIGH);
    for (int column = 0; column < IN_ROW; ++column) {
      const int place = row * IN_ROW + column;
      const Ref<Node> node = line->Need(Format("Node_MemberTop0_{0}", column + 1));
      // With 7 members the third row shows only its first node, as places 7 and 8 are past the
      // end.
      node->SetActive(place < count);
      if (place < count) FillNode(*node, group.CharaIDList[place]);
    }
  }
}

void MemberList::FillNode(Node& node, int chara_id) {
  const Row<MChara::One> chara = MasterData::Get()->mChara->Get(chara_id);
  // IsAllMember lets a member without a record be picked, too; the mark for something new still
  // asks for the record.
  const bool isOn = CheckCharaOpen(chara_id) || IsAllMember;
  const auto& on = IsFreePractice ? Address::CharaListOnFreePractice : Address::CharaListOnTrust;
  LoadAddressableTexture(OwnLoader(), node.Need<RawImage>("CharaImage/Banner"),
                         isOn ? on(chara_id) : Address::CharaListOff(chara_id));
  const Ref<Label> name = node.Need<Label>("CharaName");
  name->SetText(chara->name);
  name->SetAlpha(isOn ? 1 : 0.6f);
  name->GetNode()->SetAnchoredPosition(chara->sort_other ? OTHER_NAME_PLACE : NAME_PLACE);
  node.Need("Status")->SetActive(isOn && !chara->sort_other);
  SetStatus(*node.Need("Status"), chara_id);
  node.Need("isNew")->SetActive(CheckCharaOpen(chara_id) && IsNew(chara_id));
  // isOn is fixed when the node is filled. A member who is off leaves selectedCharaID as it was
  // and leads to the notice.
  node.Need<UIOCommonButton>("CharaImage")->SetDragDistance(true).SetOnClick([this, chara_id, isOn] {
    if (isOn) selectedCharaID = chara_id;
    m_MainExec = isOn ? MainExec::CHARA_SELECT : MainExec::DIALOG;
  });
}

void MemberList::SetStatus(Node& status, int chara_id) const {
  const std::shared_ptr<CharaStatus> record = UserData::Get()->GetCharaStartus(chara_id);
  // The practice level takes the place of trust only where a record exists. Without one the trust
  // labels show 0 for both values.
  const bool isPractice = IsFreePractice && record;
  status.Need("Trust")->SetActive(!isPractice);
  status.Need("txt_Value")->SetActive(isPractice);
  int level = 0, exp = 0, most = 0;
  FreePracticeData::Get()->GetCharaStatus(chara_id, level, exp, most);
  status.Need<Label>("txt_Value")->SetText(MasterData::Texts().free_practice9() + std::to_string(level));
  status.Need<Label>("Trust/txt_CurrentValue")->SetText(std::to_string(record ? record->m_TrustLv() : 0));
  status.Need<Label>("Trust/txt_MaxValue")->SetText(std::to_string(record ? record->GetMaxTrustLv() : 0));
}

bool MemberList::IsNew(int chara_id) const {
  const UserData* user = UserData::Get();
  // Birthday mode has its own read mark. Otherwise a negative ChapterReadInfo means unread. The
  // chapter is the character's id for CHARA; for CARD it is a card's id, and one unread card is
  // enough.
  if (IsBirthdayMode()) return !user->player_bd.IsRead(chara_id);
  const auto hasUnread = [&](int chapter) {
    return user->GetOpenStory(StoryType_)->ChapterReadInfo(chapter) < 0;
  };
  if (StoryType_ == StoryType::CHARA) return hasUnread(chara_id);
  return StoryType_ == StoryType::CARD &&
         std::ranges::any_of(MasterData::Get()->mCard->GetCardIdList(chara_id), hasUnread);
}

// --- What the player asks for ---

Step MemberList::Drive() {
  m_Common->SetSceneName(m_Title, true);
  UserData::Get()->LoadCardSort();
  if (m_IsChangeBGM) Sound::Get()->PlayBgm(Sound::Address::MYPAGE);
  m_Common->HeaderLeftAnimIN();
  co_await m_Common->HeaderLeftAnimInEnd();

  InitMain();
  co_await Seconds(OPEN_WAIT);
  co_await UIHelper::WaitAnimation(m_Window, "In");
  for (;; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec, MainExec::RETURN, MainExec::ADD_DIA, MainExec::HEAL_STAMINA);
    // Noted before ExecStep, since the request is cleared before the test that leaves the loop.
    const bool isLast = m_MainExec == MainExec::RETURN || m_MainExec == MainExec::CHARA_SELECT;
    co_await ExecStep();
    m_MainExec = MainExec::NONE;
    // A status above 0 ends the list as well, and the caller reads from StatusValue where to go.
    StatusValue = m_CommonStatus;
    if (isLast || StatusValue > 0) break;
  }
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(m_Window, "Out");
}

Step MemberList::Uncover() {
  return UIHelper::WaitAnimation(Get<Animator>(), "Out");
}

// Not a coroutine: sounds and values are set at the call, and an empty Step is returned where
// there is nothing to wait for.
Step MemberList::ExecStep() {
  switch (m_MainExec) {
    case MainExec::CHARA_SELECT:
      PlaySe(Se::CHOICE);
      break;
    case MainExec::RETURN:
      // A status that already names another screen goes before the way back.
      if (m_CommonStatus < 1) LocalStateValue = m_CommonLocalState;
      break;
    case MainExec::DIALOG:
      PlaySe(Se::CANCEL);
      return NoCardDialogStep();
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::SORT_WINDOW:
      return SortStep();
    case MainExec::NONE:
      break;
  }
  return {};
}

}  // namespace game
