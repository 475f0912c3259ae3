/*
 * Leads the player to one particular card in the box during the tutorial. ArrangeForGuide puts it
 * first, NoteGuidesRow remembers its row while the list is drawn, and BeginGuideStep has a copy of
 * that row laid on the tutorial canvas, where a tap asks for the present as usual. The tutorial
 * step in UserData ties this together: NoteGuidesRow, BeginGuideStep and EndGuide test it before
 * they act.
 */
#include "engine/scene/Template.h"
#include "game/frame/Common.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/Gift.h"

namespace game {

namespace {

constexpr Vec2 ROW_POINTER{271, 88};

int GuideStep() {
  return UserData::Get()->m_TutorialStep;
}

// The Type has to be tested too, since val_ holds an item's ID for items and could be the same
// number.
bool IsGuidesPresent(const GiftInfo& gift) {
  return gift.Type == GiftInfo::GiftTypeCard && gift.val_ == Tutorial::TUTORIAL_GIFT_CARD;
}

}  // namespace

void Gift::ShowGuide(bool isShown) {
  m_TutoCanvas->SetActive(isShown);
  m_TutoPointer->SetActive(false);
}

void Gift::PointAt(Vec2 place) {
  ShowGuide(true);
  // Has to follow ShowGuide, which hides the pointer.
  m_TutoPointer->SetActive(true);
  m_TutoPointer->SetLocalPosition({place, m_TutoPointer->LocalPosition().z});
}

void Gift::ArrangeForGuide(std::vector<GiftInfo>& gifts) const {
  // False sorts before true, so the guide's card leads. The others follow by Type, and equal ones
  // keep their order.
  std::ranges::stable_sort(gifts, {},
                           [](const GiftInfo& gift) { return std::pair(!IsGuidesPresent(gift), gift.Type); });
}

void Gift::NoteGuidesRow(const GiftNodeOne& row, int index) {
  if (GuideStep() != Tutorial::Step::GET_GIFT_SELECT_INIT || !IsGuidesPresent(giftBoxListInfos_[index]))
    return;
  UserData::Get()->TutorialNext();
  m_GuidesRow = row.Obj;
  m_GuidesIndex = index;
}

// Without the guide's present there is nothing to point at, and the box works as always.
Step Gift::BeginGuideStep() {
  m_IsGuided = GuideStep() == Tutorial::Step::GET_GIFT_SELECT && m_GuidesRow;
  if (!m_IsGuided) co_return ShowGuide(false);
  co_await NextFrame();
  CreateTutorialObj();
}

void Gift::CreateTutorialObj() {
  m_GuidesRowCopy = Clone(m_GuidesRow, m_GuidesRow->Parent());
  const float width = m_GuidesRow->Width();
  m_GuidesRowCopy->SetParent(m_TutoCanvas->Need("Copy"));
  // A new parent can change scale, width and place, so they are set again after the move, the last
  // two from the row in the list.
  m_GuidesRowCopy->SetLocalScale(1);
  m_GuidesRowCopy->SetWidth(width);
  m_GuidesRowCopy->SetPosition(m_GuidesRow->Position());
  GiftNodeOne copy(*m_GuidesRowCopy);
  FillRow(copy, giftBoxListInfos_[m_GuidesIndex]);
  // The copy needs a handler of its own, and no scroll rect, as it stands outside the list.
  copy.GiftGetButton->SetOnClick([this] { AskFor(m_GuidesIndex); }).SetScrollRect(nullptr);
  m_GuidesRow->SetActive(false);
  PointAt(ROW_POINTER);
  UserData::Get()->TutorialNext();
}

void Gift::TakeGuidesRowBack() {
  if (m_GuidesRow) m_GuidesRow->SetActive(true);
  Destroy(m_GuidesRowCopy);
  ShowGuide(false);
}

// The new card is wanted at the next stop.
void Gift::EndGuide() {
  const int step = GuideStep();
  if (step < Tutorial::Step::GET_GIFT_DIALOG || step > Tutorial::Step::GET_GIFT_END) return;
  UserData& user = *UserData::Get();
  ShowGuide(false);
  // Put on the last step first, so that TutorialNext goes on from the same point wherever in the
  // range the guide stood.
  user.m_TutorialStep = Tutorial::Step::GET_GIFT_END;
  user.TutorialNext();
  m_CommonStatus = Common::Status::JUMP_QUEST;
  // Hidden directly, as TopStep plays no closing animation when it leaves because of
  // m_CommonStatus.
  giftNode->Window->SetActive(false);
}

}  // namespace game
