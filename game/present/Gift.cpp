/*
 * Runs the present box from loading to closing. Button handlers note a command in topExec_, and
 * the loop in TopStep carries it out through ExecStep, so that a request or a window is finished
 * before the next command starts. PickGift has to come first, because the box list is built from
 * the giftItem of UserData, whereas the history is requested anew each time it is shown. Both
 * lists end in ShowList, and the index of a row is its position in the vector as last arranged.
 */
#include "game/present/Gift.h"

#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/GiftItem.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(Gift);

void Gift::SetUp() {
  DialogScene::SetUp();
  giftNode.emplace(*Need("Canvas/UIOTopLayer/PresentBox5/window_001"));
  giftNode->SetSortButton(SortAD >= 0);
  BindButtons();

  m_DialogLayer = Need("Canvas/UIODialogLayer");
  GiftSingleGet.emplace(*m_DialogLayer->Need("SingleGet6"));
  GiftAllGet = m_DialogLayer->Need("AllGet8");
  GiftNoGet = m_DialogLayer->Need("NoGet");
  m_SortLayer = Need("Canvas/SortLayer");
  pBFilter2 = m_SortLayer->Need("PBFilter2");

  m_TutoCanvas = Need("TutoCanvas/TutoCanvas");
  m_TutoMask = m_TutoCanvas->Need("Mask");
  m_TutoPointer = m_TutoCanvas->Need("tuto_push");
  // At this step the guide's canvas is on before the list exists; BeginGuideStep then either adds
  // the pointer or switches the canvas off.
  ShowGuide(UserData::Get()->m_TutorialStep == Tutorial::Step::GET_GIFT_SELECT_INIT);
}

void Gift::BindButtons() {
  const Ref<Node> buttons = giftNode->Window->Need("ButtonMove");
  BindButton(buttons, "Btn_Cancel/button_038_normal", topExec_, TopExec::BACK);
  // Both sort buttons give the same command, since SORT turns the order around whichever of them
  // was pressed.
  BindButton(buttons, "Btn_StoL/button_004_normal", topExec_, TopExec::SORT);
  BindButton(buttons, "Btn_LtoS/button_003_normal", topExec_, TopExec::SORT);
  BindButton(buttons, "Btn_Filter/button_005_normal", topExec_, TopExec::FILTER);
  giftNode->HistoryTab->SetOnClick([this] { topExec_ = TopExec::TRACE; });
  giftNode->BoxTab->SetOnClick([this] { topExec_ = TopExec::TOP; });
  giftNode->AllButton->SetOnClick([this] { AskFor(ALL_GIFTS); }).SetOnDisableClick([this] {
    topExec_ = TopExec::RECIEVE_ERROR;
  });
}

// The index is a position in giftBoxListInfos_, not the id of a gift. It is stored because
// ReceiveStep runs later, from the loop.
void Gift::AskFor(int index) {
  receiveGiftIndex_ = index;
  topExec_ = index == ALL_GIFTS ? TopExec::RECIEVE : TopExec::ONE_RECIEVE;
}

Step Gift::Drive() {
  co_await PickGift();
  co_await TopStep();
}

Step Gift::PickGift() {
  UserData::Get()->giftItem.Clear();
  UserData::Get()->LoadGiftListDB(co_await Checked(DBConnect::Get()->GetGiftList()));
}

Step Gift::TopStep() {
  giftNode->Window->SetActive(true);
  RebuildGiftList();
  PlaySe(Se::MENU);
  co_await Open(giftNode->Anim);
  co_await BeginGuideStep();
  // A continue still passes through NextFrame in the loop's head, so an idle round waits for the
  // next frame.
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) {
      // During the guide Escape does not close the box. Otherwise it replaces a command that was
      // tapped but not yet carried out.
      if (m_IsGuided) {
        co_await AppExitDialogStep();
      } else {
        topExec_ = TopExec::BACK;
      }
    }
    if (topExec_ == TopExec::BACK) break;
    if (topExec_ == TopExec::NONE) continue;
    co_await ExecStep();
    // Reset after the step, so taps made while it ran are dropped.
    topExec_ = TopExec::NONE;
    // This way out skips the closing sound and animation.
    if (m_CommonStatus >= 1) co_return;
  }
  PlaySe(Se::CANCEL);
  co_await Close(giftNode->Anim);
}

Step Gift::ExecStep() {
  switch (topExec_) {
    case TopExec::TRACE:
    case TopExec::TOP:
      PlaySe(Se::TAB);
      GiftGetFlag = topExec_ == TopExec::TRACE;
      co_await RebuildShownList();
      break;
    case TopExec::RECIEVE:
    case TopExec::ONE_RECIEVE:
      co_await ReceiveStep();
      break;
    case TopExec::FILTER:
      PlaySe(Se::START);
      co_await FilterStep();
      co_await RebuildShownList();
      break;
    case TopExec::SORT:
      PlaySe(Se::START);
      SortAD = -SortAD;
      giftNode->SetSortButton(SortAD >= 0);
      co_await RebuildShownList();
      break;
    case TopExec::RECIEVE_ERROR:
      PlaySe(Se::CANCEL);
      co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::PBOX_CONTENT_ERROR());
      break;
    case TopExec::NONE:
    case TopExec::BACK:
      break;
  }
}

// --- The two lists ---

Step Gift::RebuildShownList() {
  // The history's Step is handed to the caller to await; the box list comes from memory and is
  // complete on return.
  if (GiftGetFlag) return RebuildTraceGiftList();
  RebuildGiftList();
  return {};
}

void Gift::RebuildGiftList() {
  const UserData& user = *UserData::Get();
  // One moment for the whole list, so that the time left is measured alike in each row.
  JapaneseTime = Util::JapaneseDate();
  giftBoxListInfos_.clear();
  for (const auto& [slot, gift] : user.giftItem) giftBoxListInfos_.push_back(CreateGiftInfo(slot, *gift));
  const int step = user.m_TutorialStep;
  // Only the list with which the box opens puts the guide's present first.
  const bool isGuidesList = giftNode->Rows.empty() && (step == Tutorial::Step::GET_GIFT_SELECT_INIT ||
                                                       step == Tutorial::Step::GET_GIFT_SELECT);
  isGuidesList ? ArrangeForGuide(giftBoxListInfos_) : Arrange(giftBoxListInfos_);
  ShowList(false);
}

Step Gift::RebuildTraceGiftList() {
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetReceivedGiftList());
  const JSON2Array history = reply.getJSON2Array("receivedList");
  // The old entries are cleared only after the reply has come, so the rows on screen keep their
  // data while the request runs.
  traceListInfos_.clear();
  for (int i = 0; i < history.size(); ++i) {
    const JSON2Object one = history.getJSON2Object(i);
    const GiftItem gift(one.getInt("type"), one.getInt("itid"), one.getInt("itqty"), one.getString("cmt"),
                        Date(one.getLong("lmdt")), Date(one.getLong("rcvdt")));
    // The place in the reply, counted from 1, serves as the id by which Arrange sorts.
    traceListInfos_.push_back(CreateGiftInfo(i + 1, gift));
  }
  Arrange(traceListInfos_);
  ShowList(true);
}

void Gift::Arrange(std::vector<GiftInfo>& gifts) const {
  std::erase_if(gifts, [this](const GiftInfo& gift) { return !m_Filter.Passes(gift); });
  // With SortAD at -1 the ids 3, 7, 5 get the keys -3, -7, -5 and come out as 7, 5, 3. The product
  // is made in 64 bits, as negating the smallest int would overflow.
  std::ranges::sort(gifts, {}, [this](const GiftInfo& gift) { return std::int64_t{SortAD} * gift.id; });
}

void Gift::ShowList(bool isHistory) {
  const std::vector<GiftInfo>& gifts = isHistory ? traceListInfos_ : giftBoxListInfos_;
  giftNode->ChangeGiftBox(isHistory, static_cast<int>(gifts.size()), m_Filter.LeavesOut());
  // The callback outlives this call; its reference stays valid because it leads to a member vector
  // and not to a local one.
  giftNode->ScrollV.Show(giftNode->Window->Need("window_014/ScrollV/ScrollV"), giftNode->Rows, gifts.size(),
                         [this, &gifts, isHistory](GiftNodeOne& row, int index) {
                           FillRow(row, gifts[index]);
                           // A history row gets no receive handler here, since AskFor takes
                           // positions in the box list.
                           if (isHistory) return;
                           row.GiftGetButton->SetOnClick([this, index] { AskFor(index); });
                           NoteGuidesRow(row, index);
                         });
}

// CreateTutorialObj uses this too, for the guide's copy of a row, so it must not rely on the row
// being part of the scroll list.
void Gift::FillRow(GiftNodeOne& row, const GiftInfo& gift) {
  row.SetGetMode(giftNode->AcquiredType);
  row.SetItemString(gift);
  row.SetGiftNum(gift.number);
  gift.LoadTexture(m_Reserve, *OwnLoader(), *row.GiftIconImage, *row.GiftIconRarity);
  if (giftNode->AcquiredType) {
    row.GiftGetTime->SetText(gift.getTime.ToString());
  } else {
    row.SetRemainingTime(gift, JapaneseTime);
  }
}

}  // namespace game
