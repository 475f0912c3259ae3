/*
 * Opens an event story in exchange for items. ItemOpenStep checks the story, the held item and the
 * story before it, and asks the player. If items are to be spent it asks again through
 * StoryReleaseInquiryDialog, then sends the request, updates the local data and goes straight on
 * to reading. That second question uses one dialog object and a blur camera, which InitDialog has
 * to prepare beforehand.
 */
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/ReleaseInquiryDialog.h"
#include "game/story/select/StorySelect.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr int OLD_RELEASE_ITEM = 10001;  // opened every story before duet events came

std::string NameOf(const MStorySubEventDataOne& story) {
  return Format("{0} {1}", story.storyMainTitle_, story.storySubTitle_);
}

}  // namespace

void StorySelect::InitDialog() {
  // Blur lies over the foremost camera and the dialog over the blur: with a largest depth of 5
  // they get 6 and 7.
  const float front = Util::LargestCameraDepth();
  m_BlurCamera->SetDepth(front + 1);
  m_DLGCamera->SetDepth(front + 2);
  Background = Need("DLGCanvas/Background");
  Background->SetActive(false);
  ReleaseInquiryDlg = std::make_unique<ReleaseInquiryDialog>(*Need("DLGCanvas/ConfirmStoryReleaseDialog"));
}

void StorySelect::TermDialog() {
  if (ReleaseInquiryDlg) ReleaseInquiryDlg->Release();
}

// The story before it must have been read, and the item must suffice. What is missing is told by a tap on the
// button that does not work.
Step StorySelect::ItemOpenStep(int story_id) {
  const MasterData& master = *MasterData::Get();
  const MUtility& texts = MasterData::Texts();
  const UserData& user = *UserData::Get();
  const Row<MStorySubEventDataOne> story = master.mStorySubEventData->Get(StoryType::EVENT, story_id);
  if (!story) co_return;
  const std::string name = NameOf(*story);
  // While duet events are sealed one fixed item is used, otherwise the story itself names it.
  const int item_id = Tutorial::SealDuetEvent() ? OLD_RELEASE_ITEM : story->ReleaseItemId(texts.story_key());
  const Row<MItem::One> item = master.mItem->Get(item_id);
  // Past this check item is known to exist, and the code below uses it without asking again.
  if (Tutorial::SealUseItemOpenStory() || !story->IsItemOpen(Util::JapaneseDate()) || !item) {
    co_await OpenDialogStep({name, STR_TABLE::STORY_EVENT_CANNOT_RELEASE()});
    co_return;
  }
  const int need = story->item_need_num;
  const bool isShort = user.HaveItemNum(item_id) < need;
  const int parent_id = story->parentEventID_;
  // No parent, a story that names itself as parent, and a parent already read all count as read.
  // Without the second case such a story would wait for itself.
  const bool isParentRead =
      parent_id < 1 || parent_id == story_id || user.IsReadStory(StoryType::EVENT, parent_id);
  const Row<MStorySubEventDataOne> parent = master.mStorySubEventData->Get(StoryType::EVENT, parent_id);

  bool isAsked = false;
  // The same callback serves the first and the second question.
  const SimpleFunc ask = [&isAsked] { isAsked = true; };
  // A free story is not short of items, since 0 held is not below a need of 0. Only the parent can
  // hold it back.
  if (need < 1) {
    co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), Format(texts.confirm_story_release2(), name)},
                             ask, !isParentRead, ask);
  } else {
    const std::string condition =
        isParentRead ? Format(texts.condition_story_release(), item->name, need)
                     : Format(texts.condition_story_release2(), parent ? parent->storyMainTitle_ : "",
                              parent ? parent->storySubTitle_ : "", item->name, need);
    // Only isShort is passed here. An unread parent changes the text, and the check after the tap
    // stops the release.
    co_await ReleaseDialogStep({name, condition}, isShort, ask);
  }
  if (!isAsked) co_return;
  // A tap on the button that does not work sets isAsked too, so the conditions are tested before
  // anything is spent. The unread parent is named first if both are missing.
  if (!isParentRead || isShort) {
    co_await SimpleDialogStep(
        {STR_TABLE::SYS_HEADING_CHECK(),
         isParentRead ? Format(texts.impossible_story_release2(), item->name)
                      : Format(texts.impossible_story_release(), parent ? NameOf(*parent) : "")});
    co_return;
  }
  if (need > 0) {
    // Still true from the first question. Without the reset, a cancel in the second one would pass
    // as a yes.
    isAsked = false;
    co_await StoryReleaseInquiryDialog(item, story, ask);
    if (!isAsked) co_return;
  }

  const JSON2Object opened = co_await Checked(
      Connecting(DBConnect::Get()->SendsOpenStory(item_id, need, StoryType::EVENT, story_id)));
  UserData::Get()->DropItem(item_id, need, false);  // a reply may leave out what is left
  if (const auto reply = DBConnect::GetOpenStory(opened)) {
    // The server's counts overwrite the local subtraction, so this has to follow it.
    for (const auto& left : reply->Items) UserData::Get()->SetItem(left.id, left.qty);
  }
  // The story is added before the repaint, so that its row is drawn as open.
  UserData::Get()->AddStory(StoryType::EVENT, story_id);
  if (StoryEpisode.ScrollV) StoryEpisode.ScrollV->Repaint();
  co_await SimpleDialogStep(
      {texts.topic_complete_story_release(), Format(texts.complete_story_release(), name)});
  // StoryStep plays selectStory_ and not story_id, so both have to mean the same story here. The
  // decision sound is left out.
  co_await StoryStep(false);
}

// Both rows must exist. TapOkFunc is called before the closing animation, and the caller continues
// only after the dialog is gone.
Step StorySelect::StoryReleaseInquiryDialog(Row<MItem::One> item, Row<MStorySubEventDataOne> story,
                                            SimpleFunc TapOkFunc) {
  using Answer = ReleaseInquiryDialog::Answer;
  ReleaseInquiryDialog& dialog = *ReleaseInquiryDlg;
  const int held = UserData::Get()->HaveItemNum(item->item_id);
  const auto amount = [](int number) {
    return ReplaceAll(Format(STR_TABLE::SYS_FMT_DIGIT(), number), "，", ",");
  };
  Background->SetActive(true);
  dialog.ReleaseInfoText->SetText(ReplaceAll(Format(MasterData::Texts().confirm_story_release(), item->name,
                                                    story->item_need_num, NameOf(*story), held),
                                             "|", "\n"));
  dialog.BeforeItemNumText->SetText(amount(held));
  // Never shown below zero: 12 held and 5 needed give 12 before and 7 after.
  dialog.AfterItemNumText->SetText(amount(std::max(held - story->item_need_num, 0)));
  LoadAddressableItemIcon(dialog.SvrAssetMgr, dialog.ItemIcon, item->item_id);

  // The same dialog object serves each opening, so it is reset before it is shown and before the
  // loop below waits for a Result.
  dialog.Reset();
  dialog.DialogObj->SetActive(true);
  PlaySe(Se::MENU);
  m_BlurCamera->SetEnabled(true);
  co_await dialog.InAnim();
  while (dialog.Result == Answer::NONE && !Util::IsPressEscape()) co_await NextFrame();
  // Leaving with escape keeps Result at NONE, which counts as a cancel.
  const bool isOk = dialog.Result == Answer::OK;
  PlaySe(isOk ? Se::CHOICE : Se::CANCEL);
  if (isOk) TapOkFunc();
  co_await dialog.OutAnim();
  Background->SetActive(false);
  dialog.DialogObj->SetActive(false);
  m_BlurCamera->SetEnabled(false);
}

}  // namespace game
