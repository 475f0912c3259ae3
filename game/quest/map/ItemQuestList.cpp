/*
 * Lists the quests that drop one item and lets the player go to them. Set must come before Drive,
 * since the item, the amount and the mode decide which form is opened. A click on a row merely
 * stores the node and a result; the loop in Drive picks these up, and QuestDetailStep runs the
 * detail screen. A retry is carried into the next round by nextSelectResult_.
 */
#include "game/quest/map/ItemQuestList.h"

#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/QuestData.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MMainQuestDrop.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/quest/map/QuestMapScene.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ItemQuestList);

namespace {

// Of a local node and its daily copy only today's counts; a hard road and an event only while they are open.
bool CanBeFound(const Row<MMainQuestArea::One>& node) {
  const UserData& user = *UserData::Get();
  const Row<MMainQuest::One> stage = node ? Stages().Get(node->stage_id) : nullptr;
  if (!stage) return false;
  // The two flags must agree: on a pickup day the copy marked is_pickup is listed, on other days
  // the node without the mark.
  if (stage->type == QuestType::Local && node->is_pickup != user.IsPickupStage(stage->stage_id)) return false;
  if (stage->hard_base_stage > 0 && !user.IsOpenHardStage(stage->stage_id)) return false;
  if (stage->event_id > 0 &&
      !OrEmpty(MasterData::Get()->mEventSchedule).GetOpenRun(stage->event_id, Util::JapaneseDate()))
    return false;
  const Row<MCampaign::One> campaign = MasterData::Find(&MasterData::mCampaign, stage->campaign_id);
  // An ID below 1 means that the stage belongs to no campaign. An ID without a row counts as
  // closed.
  return stage->campaign_id < 1 || (campaign && campaign->IsNowWithinLoginDate());
}

}  // namespace

// --- The window ---

void ItemQuestList::Describe(Description& description) {
  description.Field("node", &ItemQuestList::r_QuestNode);
}

// onQuestEnd is called without a check after a quest, so it must not be empty.
void ItemQuestList::Set(int itemID, int useNum, bool isItemInfo, SimpleFunc onQuestEnd) {
  itemID_ = itemID;
  itemUseNum_ = useNum;
  isItemInfo_ = isItemInfo;
  onQuestEnd_ = std::move(onQuestEnd);
}

void ItemQuestList::InitMain() {
  const Ref<Node> form = Need(isItemInfo_ ? "UICanvas/Safe/localItemDetail" : "UICanvas/Safe/QuestList");
  form->SetActive(true);
  dialogAnim_ = form->Need<Animator>("window_011");
  BindButton(form, "window_011/Btn_Cancel/button_036_normal", selectResult_, SELECT_RESULT::SELECT_BACK);
  CreateScroll();
  if (isItemInfo_) SetItemInfo();
}

// While the list is open a new day may begin, and an event or a campaign may end.
void ItemQuestList::CreateScroll() {
  const Ref<Node> content = dialogAnim_->Need("ScrollV/ScrollV/Scroll/Content");
  // The old rows go first, so this can be called again whenever the player's state may have
  // changed.
  for (const Ref<Node>& row : content->Children()) Destroy(row);
  for (const auto& [quest_id, drops] : OrEmpty(MasterData::Get()->mMainQuestDrop).Get_ItemID(itemID_)) {
    if (const Area node = Nodes().Get(quest_id); CanBeFound(node)) AddQuestNode(*content, node);
  }
}

void ItemQuestList::AddQuestNode(Node& content, const Area& node) {
  const bool isOpen = UserData::Get()->IsAreaOpened(node->stage_id, node->area_id);
  // The lock is tested first, so a node that is both locked and played out is reported as locked.
  const SELECT_RESULT result = !isOpen              ? SELECT_RESULT::ERROR_QUEST_LOCKED
                               : IsPlayedOut(*node) ? SELECT_RESULT::ERROR_QUEST_LIMITED
                                                    : SELECT_RESULT::SELECT_QUEST;
  const Ref<Node> row = Instantiate(r_QuestNode, &content)->Need("window_013_a");
  row->Need<Label>("txt_QuestName")->SetText(node->name);
  row->Need<Label>("txt_LP")->SetText(Format("LP{0}", QuestFare(*node).Of(1)));
  row->Need("Lock")->SetActive(!isOpen);
  // Node and result are captured by value. The result is fixed when the row is made, so it can
  // grow stale until CreateScroll runs again.
  row->Get<UIOCommonButton>()->SetDragDistance(true).SetOnClick([this, node, result] {
    selectedNode_ = node;
    selectResult_ = result;
  });
}

void ItemQuestList::SetItemInfo() {
  if (const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, itemID_)) {
    dialogAnim_->Need<Label>("txt_ItemName")->SetText(item->name);
    dialogAnim_->Need<Label>("txt_ItemInfo")->SetText(ReplaceAll(item->info2, "|", "\n"));
    LoadAddressableItemIcon(Root::Get()->m_CardSvrAssetMgr, dialogAnim_->Need<RawImage>("ItemIcon"), itemID_);
  }
  SetItemNum();
}

void ItemQuestList::SetItemNum() {
  const int spare = UserData::Get()->HaveItemNum(itemID_) - itemUseNum_;
  // With 3 in hand and 5 needed this shows -2; with enough it is empty.
  dialogAnim_->Need<Label>("txt_ItemlackNum")->SetText(spare < 0 ? Format("{0}", spare) : "");
}

bool ItemQuestList::IsFinished() const {
  // The item info form does not end by itself, however many the player has.
  return !isItemInfo_ && UserData::Get()->HaveItemNum(itemID_) >= itemUseNum_;
}

void ItemQuestList::SetShown(bool isShown) {
  m_UICamera->SetEnabled(isShown);
  Need<Canvas>("UICanvas")->SetEnabled(isShown);
}

// Not a coroutine itself: the sound plays at the call, and the caller awaits the opening step.
Step ItemQuestList::DialogInAnim() {
  PlaySe(Se::MENU);
  return Open(dialogAnim_);
}

// --- What the player asks for ---

Step ItemQuestList::Drive() {
  const std::string heading = MasterData::Texts().common_confirmation();
  // The rows depend on the player's quest data, so these are fetched before InitMain builds the
  // list.
  co_await FetchQuestData();
  InitMain();
  co_await DialogInAnim();
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) selectResult_ = SELECT_RESULT::SELECT_BACK;
    if (selectResult_ == SELECT_RESULT::SELECT_NONE) continue;
    if (selectResult_ == SELECT_RESULT::SELECT_BACK) break;
    const Area node = selectedNode_;
    // The row may have been made before the runs were renewed. When the fetch returns true, the
    // list is rebuilt and the node asked again; if it can be played now, the click goes on to the
    // detail instead of the error.
    if (selectResult_ == SELECT_RESULT::ERROR_QUEST_LIMITED && co_await FetchQuestData()) {
      CreateScroll();
      if (!IsPlayedOut(*node)) selectResult_ = SELECT_RESULT::SELECT_QUEST;
    }
    if (selectResult_ == SELECT_RESULT::SELECT_QUEST) {
      if (!m_IsRetry) PlaySe(Se::CHOICE);
      co_await QuestDetailStep(node);
      // Having enough of the item ends the list, but not while the player has asked for a retry.
      if (m_CommonStatus > 0 || (!m_IsRetry && IsFinished())) co_return;
    } else {
      PlaySe(Se::CANCEL);
      const bool isLocked = selectResult_ == SELECT_RESULT::ERROR_QUEST_LOCKED;
      co_await NormalDialogStep(heading,
                                isLocked ? LockedNodeText(node->stage_id, node->area_id) : PlayedOutText());
    }
    // Normally this clears the choice. After a retry it becomes SELECT_QUEST, and the next round
    // opens the detail for the same selectedNode_ without a click.
    selectResult_ = std::exchange(nextSelectResult_, SELECT_RESULT::SELECT_NONE);
  }
  PlaySe(Se::CHOICE);
  if (!IsFinished()) co_await Close(dialogAnim_);
}

Step ItemQuestList::QuestDetailStep(Area node) {
  m_BlurCamera->SetEnabled(false);
  SetShown(false);
  // No node is handed to the detail itself, so the stage and area are stored before it is created.
  UserData::Get()->m_SelectStage = node->stage_id;
  UserData::Get()->m_SelectArea = node->area_id;
  const Ref<QuestDetail> detail = CreateSubScene<QuestDetail>();
  detail->bItemQuest = true;
  detail->m_StartFunc = [this] {
    if (m_CardScene) m_CardScene->ShowSeparateBg(false);
  };
  co_await detail->Drive();
  // The results are copied out before the detail is released.
  const FormationEdit::Result start = detail->m_QuestStartResult;
  m_IsRetry = detail->m_QuestResult == QuestDetail::QuestResult::RETRY;
  m_CommonStatus = detail->m_CommonStatus;
  ReleaseSubScene(detail);
  // A status above 0 leaves the list hidden and the music as it is, since Drive ends right after
  // this.
  if (m_CommonStatus > 0) co_return;

  nextSelectResult_ = m_IsRetry ? SELECT_RESULT::SELECT_QUEST : SELECT_RESULT::SELECT_NONE;
  Sound::Get()->PlayBgm(Sound::Address::MYPAGE);
  if (m_CardScene) {
    m_CardScene->ShowSeparateBg(true);
    m_CardScene->UpdatePanelState();
  }
  onQuestEnd_();
  // The quest may have used up runs or opened nodes, so the rows are made anew.
  CreateScroll();
  if (isItemInfo_) SetItemNum();
  m_BlurCamera->SetEnabled(true);
  co_await StoryUnlockDialog();
  // The window is put into its Out state before the canvas is shown again, so it does not flash up
  // ahead of DialogInAnim. After a retry, or with enough of the item, it stays out.
  dialogAnim_->Play("Out", 1);
  SetShown(true);
  co_await Root::Get()->FadeIn();
  if (m_IsRetry) co_return;
  if (!IsFinished()) co_await DialogInAnim();
  // Backing out of the detail does not count; the quest must have been started or skipped.
  if (start == FormationEdit::Result::START || start == FormationEdit::Result::SKIP)
    co_await AskForReviewAfterQuest();
}

}  // namespace game
