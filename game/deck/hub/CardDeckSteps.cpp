/*
 * Opens the screens that lie beyond the hub and restores the hub after them. A step quiets the
 * walkers, drives a sub scene to its end and takes over its common status; above zero the hub is
 * being left, and the rebuilding is skipped. GrowthStep, SkillGrowStep and the profile part of
 * MemberStep all lead into CardTopSubStep, with SelectCardSlot and SelectChara carrying the choice
 * in. The walkers are released while a screen covers them and built anew before it is taken away.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "engine/base/Number.h"
#include "game/card/growth/CardTopSub.h"
#include "game/character/MemberList.h"
#include "game/deck/FormationEdit.h"
#include "game/deck/hub/HubJumps.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/practice/FreePractice.h"

namespace game {

using InScene = CardTopSub::InScene;

Step CardDeckMenu::DeckStep() {
  CutShowShort();
  ReleaseEffectChara();
  Hold(true);
  PlaySe(Se::CATEGORY_OK);
  ReleaseSDChara();
  const Ref<FormationEdit> editor = CreateSubScene<FormationEdit>();
  editor->m_EditMode = FormationEdit::EditMode::CARD_MENU;
  co_await editor->Drive();
  m_CommonStatus = editor->m_CommonStatus;
  // Leaving the hub altogether: neither the release of the editor nor the new walkers are wanted.
  if (m_CommonStatus > 0) co_return;
  ReleaseSubScene(editor);
  InitSDChara();
  ShowTitle(false);
  Hold(false);
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
}

// --- Growth ---

// A mission may name the card; else the player picks one.
Step CardDeckMenu::GrowthStep(int page, int inScene, int cardTransition) {
  CutShowShort();
  Hold(true);
  // A mission goes straight to the page: inScene is not used, and SelectCardSlot is passed on as
  // it stands.
  if (JumpData::MissionPoint() == cardTransition) {
    co_await CardTopSubStep(page, InScene::NONE);
  } else {
    // After a direct jump no button was pressed, so none sounds.
    if (!IsDirectJump()) PlaySe(Se::CATEGORY_OK);
    // Forgets the card of an earlier visit, so that the picker starts without one.
    SelectCardSlot = -1;
    if (UserData::Get()->m_TutorialStep == Tutorial::Step::PRACTICE_START) UserData::Get()->TutorialNext();
    EndPointing();
    co_await CardTopSubStep(CardTopSub::CARDLIST, inScene);
  }
  Hold(false);
}

Step CardDeckMenu::SkillGrowStep() {
  if (Tutorial::SealSkillRoad()) {
    PlaySe(Se::CANCEL);
    // Asked before the jump is reset, since the answer is about that jump.
    const bool isCovered = IsDirectJump();
    JumpData::bannerParamInit();
    // After a jump the hub is still covered, and the notice below would have nothing behind it.
    if (isCovered) co_await ComeBackStep();
    co_await HeaderStep(
        SimpleDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR0()}));
    co_return;
  }
  // The page opens directly only if the banner is of this kind, its parameter reads as a number
  // and the player owns that card. Failing any of these, the player picks.
  const std::optional<int> card = ReadInt(JumpData::Get()->banner_jump_param_str);
  if (JumpData::BannerCheck(HubJumps::SKILL_ROAD) && card && UserData::Get()->GetHaveCard_id_check(*card)) {
    co_await CardTopSubStep(CardTopSub::SKILL_ROAD, InScene::NONE);
  } else {
    JumpData::Get()->banner_jump_param_str.clear();  // else the page would look for that card
    co_await GrowthStep(CardTopSub::SKILL_ROAD, InScene::SKILL_ROAD, MMission::Transition::SKILL_ROAD_CARD);
  }
}

Step CardDeckMenu::CardTopSubStep(int page, int inScene) {
  const bool isProfile = page == CardTopSub::MEMBER;
  // A direct jump arrives with the screen already covered, so there is nothing to fade.
  if (!IsDirectJump()) {
    // The profile is reached from the member list and not from the hub's buttons, so the hub's own
    // fade is left out.
    if (!isProfile) co_await FadeOut();
    co_await Root::Get()->FadeOut();
  }
  ReleaseSDChara();
  const Ref<CardTopSub> growth = CreateSubScene<CardTopSub>();
  growth->m_InScene = inScene;
  growth->SetPreScene(page, 0);
  growth->SelectCardSlot = SelectCardSlot;
  growth->SelectChara = SelectChara;
  co_await growth->Drive();
  // The jump is used up even when the hub is being left; otherwise later checks would still find
  // it.
  JumpData::bannerParamInit();
  m_CommonStatus = growth->m_CommonStatus;
  SelectCardSlot = growth->SelectCardSlot;
  if (m_CommonStatus > 0) co_return;

  co_await Root::Get()->FadeOut();  // only the picker has not done so
  ReleaseSubScene(growth);
  UpdateCampaign();
  if (!isProfile) {
    co_await ComeBackStep();
    co_return;
  }
  // Back to the member list: MemberStep covers the hub again in its next round, so title and
  // buttons are not brought back here.
  InitSDChara();
  SetSDCharaPos();
  m_Common->HeaderLeftAnimOUT();
  co_await Root::Get()->FadeIn();
}

// From a screen that has covered the hub.
Step CardDeckMenu::ComeBackStep() {
  // The walkers are built and placed while the screen is still covered, so that nobody sees them
  // appear.
  InitSDChara();
  SetSDCharaPos();
  co_await Root::Get()->FadeIn();
  ShowTitle(true);
  co_await ShowButtonsStep();
}

// --- Members and free practice ---

// List and profile take turns until the player leaves the list.
Step CardDeckMenu::MemberStep() {
  CutShowShort();
  PlaySe(Se::CATEGORY_OK);
  co_await m_Common->HeaderLeftAnimOUT2();
  do {
    // Repeated in each round, because InitSDChara, which runs on the way back from a profile,
    // clears bHoldCharaAciton.
    Hold(true);
    const Ref<MemberList> list = CreateSubScene<MemberList>();
    list->IsAllMember = true;
    co_await list->Drive();
    m_CommonStatus = list->StatusValue;
    SelectChara = list->GetSelectedCharaID();
    if (m_CommonStatus > 0) co_return;
    // Below 1 means that the list was left without a choice. The walkers then have to stand before
    // the list uncovers them; with a choice, CardTopSubStep builds them later.
    if (SelectChara < 1) InitSDChara();
    co_await (SelectChara < 1 ? list->Uncover() : Root::Get()->FadeOut());
    ReleaseSubScene(list);
    if (SelectChara > 0) co_await CardTopSubStep(CardTopSub::MEMBER, InScene::MEMBER);
    if (m_CommonStatus > 0) co_return;
  } while (SelectChara > 0);
  m_Common->InitHeader();  // a double click leads one step back
  ShowTitle(true);
  Hold(false);
}

Step CardDeckMenu::FreePracticeStep() {
  PlaySe(Se::CATEGORY_OK);
  // Cleared before the fade, so that no balloon is left hanging.
  m_Balloon->Clear();
  co_await FadeOut();
  co_await Root::Get()->FadeOut();
  ReleaseEffectChara();
  ReleaseSDChara();
  co_await FollowSubScene(CreateSubScene<FreePractice>());
  // Done whatever the status, whereas the hub itself returns only when no status is set.
  m_Common->ChangeHeaderNormal();
  if (m_CommonStatus == 0) co_await ComeBackStep();
}

}  // namespace game
