/*
 * Keeps the results of a draw, chooses the window for their number and waits until the player
 * leaves it. InitResult must come before SetThumbnailInfo, which writes only into places that
 * exist. Taps do not act by themselves: they leave their mark in result, isCardDetail_ and
 * selectedThumbIndex_, and the loop in CloseStep picks it up each frame.
 */
#include "game/gacha/effect/GachaResultDialog.h"

#include "game/card/list/CardDetail.h"
#include "game/master/MUtility.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(GachaResultDialog);

void GachaResultDialog::SetUp() {
  RaiseCameras();
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_EFCamera = Need<Camera>("Camera/EFCamera");
  m_UICanvas = Need("UICanvas");
  m_UICanvas->Need<Button>("FullScreenButton2")->SetOnClick([this] { onPushInstantlyShowThumnails(); });
  gachaResultSingle = BindWindow("GachaResultSingle", 1);
  gachaResult = BindWindow("GachaResult", PAGE);
  gachaResult_Count = BindWindow("GachaResult_Count", PAGE);
}

GachaResultDialog::Window GachaResultDialog::BindWindow(const char* name, int cells) {
  Window window;
  window.tf = m_UICanvas->Need(Format("RectMask/{0}", name));
  window.anim = window.tf->Need<Animator>("window_011");
  window.InfoText = window.anim->Need<Label>("txt_Info");
  for (int cell = 0; cell < cells; ++cell) {
    // The nodes are counted from 1, while the handler below keeps the index from 0. It is a place
    // within the window, not among the results; onPushThumbButton adds the page.
    const std::string path =
        cells == 1 ? "GachaResultIcon" : Format("GachaRsultIList/GachaResultIcon_{0}", cell + 1);
    window.gachaIcons.emplace_back(*window.anim->Need(path)).SetButton([this, cell] {
      onPushThumbButton(cell);
    });
  }
  for (const Ref<Node>& part : window.anim->GetNode()->Children()) {
    // Only children named this way are collected, and OpenWindow hides the collected ones until
    // the cells are there. A button under another name would be visible from the start.
    if (part->Name().starts_with("Btn_")) window.buttons.push_back(part->GetBelow<UIOCommonButton>());
  }
  window.tf->SetActive(false);
  return window;
}

void GachaResultDialog::SetActiveBackGround(bool isActive) {
  m_UICanvas->Need("BackGround")->SetActive(isActive);
}

void GachaResultDialog::InitResult(int resultCount_, bool isWithOmake_) {
  // Each place starts with the defaults of Entry, so a result that is never filled in appears as
  // an empty cell. A negative count is taken as none.
  m_Entries.assign(std::max(resultCount_, 0), {});
  isWithOmake = isWithOmake_;
  pageCount = 1;
}

void GachaResultDialog::SetThumbnailInfo(int index, int textureNo, bool itemFlag, bool isEnableNewMark,
                                         int cardID, bool, int itemId, int itemCnt, TexturePtr img, int mny,
                                         int bloomingVal) {
  if (index < 0 || index >= resultCount()) return;
  // Money has no picture number of its own to rely on, so any amount from 1 up gets the common
  // icon.
  if (mny >= 1) textureNo = MasterData::Texts().common_icon_money();
  m_Entries[index] = {textureNo, itemFlag, isEnableNewMark, cardID,        itemId,
                      itemCnt,   mny,      bloomingVal,     std::move(img)};
}

Step GachaResultDialog::Drive() {
  // With nothing to show it closes at once as NG. Otherwise the old answer is wiped, or CloseStep
  // would take it for a new tap.
  result = m_Entries.empty() ? Result::NG : Result::NONE;
  if (m_Entries.empty()) co_return;
  // Only exactly ten results get the window for ten. Numbers such as 7 or 23 go to the one with
  // pages, even if a single page is enough.
  co_await (resultCount() == 1 ? SingleStep() : resultCount() == PAGE ? TenStep() : MultiPageStep());
}

void GachaResultDialog::onPushThumbButton(int cell) {
  // On page 3 the cell 4 stands for result 24. On a last page that is not full, the cells beyond
  // the results are ignored.
  const int index = (pageCount - 1) * PAGE + cell;
  if (index >= resultCount()) return;
  if (isIgnoreCardDetail_) return PlaySe(Se::DISABLE);
  isCardDetail_ = true;
  selectedThumbIndex_ = index;
}

// --- Once all is shown ---

Step GachaResultDialog::CloseStep(Window* window) {
  // The skill levels are brought up to date first, and their dialogs come one by one before any
  // tap on this window is answered.
  const auto linkSkills = UserData::Get()->UpdateLinkSkillLv();
  for (const auto& [skill_id, levels] : linkSkills) co_await LinkSkillLvupDialog(skill_id, levels);

  while (!TakeBackKey()) {
    if (isCardDetail_) {
      // Items and money have no card number, so a tap on them opens nothing. The mark is taken
      // back either way, or the detail would open again in the next frame.
      if (const int card_id = m_Entries[selectedThumbIndex_].cardID; card_id >= 1)
        co_await CardDetailStep(card_id);
      isCardDetail_ = false;
      // A status set by now means that the caller has to go elsewhere, so the window closes
      // without an answer in result.
      if (m_CommonStatus > 0) break;
    }
    if (TakeResult()) break;
    co_await NextFrame();
  }
  co_await UIHelper::WaitAnimation(window->anim, "Out");
  window->tf->SetActive(false);
}

// In the tutorial the key works only for a draw of ten and then counts as NG. Elsewhere it closes
// the window and leaves result untouched.
bool GachaResultDialog::TakeBackKey() {
  if (!Util::IsPressEscape() || (IsTutorialMode && resultCount() != PAGE)) return false;
  PlaySe(IsTutorialMode ? Se::CANCEL : Se::CHOICE);
  if (IsTutorialMode) result = Result::NG;
  return true;
}

// The flag for the sound of OK does not mean the same everywhere: with ten results it swaps
// DECISION for CHOICE, with other numbers it silences the tap. Values other than OK and NG keep
// the window open.
bool GachaResultDialog::TakeResult() const {
  if (result == Result::NG) {
    PlaySe(Se::CHOICE);
  } else if (result != Result::OK) {
    return false;
  } else if (resultCount() == PAGE) {
    PlaySe(isIgnoreOkSoundEffect_ ? Se::CHOICE : Se::DECISION);
  } else if (!isIgnoreOkSoundEffect_) {
    PlaySe(Se::CHOICE);
  }
  return true;
}

Step GachaResultDialog::CardDetailStep(int card_id) {
  PlaySe(Se::CHOICE);
  const UserData* user = UserData::Get();
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  if (user->m_TutorialStep == Tutorial::Step::GACHA_2 ||
      user->m_TutorialStep == Tutorial::Step::PRE_GACHA_2) {
    detail->SetTutoGachaCardId(card_id, MaxBlooming(card_id));  // these cards are not the player's yet
  } else {
    detail->SetOwnedOrPlain(card_id);
  }
  co_await FollowSubScene(detail);
}

// The highest stage among the copies of this card on the first page. Copies that became items are
// left out, since their value is a marker and no stage: of 2, 4 and 99 the answer is 4. Without a
// match it is 0.
int GachaResultDialog::MaxBlooming(int card_id) const {
  int most = 0;
  for (int index = 0; index < std::min(resultCount(), PAGE); ++index) {
    const Entry& entry = m_Entries[index];
    if (entry.cardID == card_id && entry.bloomingVal < TURNED_INTO_ITEMS)
      most = std::max(most, entry.bloomingVal);
  }
  return most;
}

}  // namespace game
