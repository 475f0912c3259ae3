/*
 * Runs the menu hub: a button or a pending jump leaves a request in m_MainExec, and MainStep
 * answers it, mostly by opening a window in place of the buttons. StartDrive fetches the menu's
 * status while the screen is transparent, Drive fades in and runs the loop, and EndDrive sends the
 * buttons away. A window reports back through m_CommonStatus, where a value above 0 ends the loop,
 * and the wish for the title travels in m_GoTitle. JumpData, which outlives a single window,
 * decides what opens first and whether it does so without the usual animation.
 */
#include "game/menu/MenuTop.h"

#include <type_traits>

#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/FriendWindow.h"
#include "game/friend/MyProfileWindow.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/menu/HelpWindow.h"
#include "game/menu/OptionMenu.h"
#include "game/menu/QuestionDeskWindow.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/ItemListWindow.h"
#include "game/server/DBConnect.h"
#include "game/title/DataShiftWindow.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Fades.h"

namespace game {

ENGINE_COMPONENT(MenuTop);

namespace {

constexpr float SLIDE_TIME = 0.3f;

bool IsBagWaiting() {
  return JumpData::BannerCheck(JumpData::LUCKY_BAG);
}

bool IsFriendJump() {
  const int transition = JumpData::MissionPoint();
  return transition == MMission::Transition::FRIEND || transition == MMission::Transition::FRIEND_TAB;
}

}  // namespace

// --- The parts ---

void MenuTop::Describe(Description& description) {
  description.Method("Apper", &MenuTop::Apper);
}

void MenuTop::SetUp() {
  RaiseCameras();
  SceneCanvasGroup = Need<CanvasGroup>("UICanvas");
  m_Anim = Need<Animator>("UICanvas/SafeArea/Window/menutop");
  const Ref<Node> menu = m_Anim->GetNode();
  m_ProfileButton = BindButton(menu, "Btn_Profile/button_066_normal", m_MainExec, MainExec::PROFILE);
  m_FriendButton = BindButton(menu, "Btn_Friend/button_067_normal", m_MainExec, MainExec::FRIEND);
  m_GalleryButton = BindButton(menu, "Btn_Gallery/button_068_normal", m_MainExec, MainExec::GALLERY);
  m_ItemButton = BindButton(menu, "Btn_Item/button_069_normal", m_MainExec, MainExec::ITEM);
  m_HelpButton = BindButton(menu, "Btn_Help/button_070_normal", m_MainExec, MainExec::HELP);
  m_OptionButton = BindButton(menu, "Btn_Option/button_071_normal", m_MainExec, MainExec::OPTION);
  m_DataButton = BindButton(menu, "Btn_Data/button_072_normal", m_MainExec, MainExec::DATA);
  m_DeskButton = BindButton(menu, "Btn_Desk/button_073_normal", m_MainExec, MainExec::DESK);
  m_TitleButton = BindButton(menu, "Btn_Title/button_074_normal", m_MainExec, MainExec::TITLE);
  m_ProfielNewIconObj = menu->Need("Btn_Profile/icon_001_new");
  m_FriendNewIconObj = menu->Need("Btn_Friend/icon_001_new");
  m_ItemNewIconObj = menu->Need("Btn_Item/icon_001_new");
  // Hidden until ShowMarks can go by the status that StartDrive loads.
  for (const Ref<Node>& mark : {m_ProfielNewIconObj, m_FriendNewIconObj, m_ItemNewIconObj}) {
    mark->SetActive(false);
  }
}

void MenuTop::InitMain() {
  ShowMarks();
  m_MainExec = MainExec::NONE;
}

// Reads the user data afresh on each call. The main loop calls it every turn, so a mark goes out
// soon after a window has dealt with its cause.
void MenuTop::ShowMarks() {
  const UserData& user = *UserData::Get();
  m_ProfielNewIconObj->SetActive(user.isNewAchievement());
  m_FriendNewIconObj->SetActive(user.isNewFriend());
  m_ItemNewIconObj->SetActive(user.isDisplayLuckyBagBadge());
}

void MenuTop::SetTitle() {
  m_Common->SetSceneName(STR_TABLE::MENUTOP_TXT_NAME(), true);
  m_Common->HeaderLeftAnimIN();
  m_Common->InitSelect();
}

void MenuTop::Apper() {
  m_Anim->Play("Appear");
}

// --- Beside the footer ---

Step MenuTop::StartDrive() {
  SceneCanvasGroup->SetAlpha(0);
  m_Common->HeaderLeftAnimDefaultOUT();
  // Has to come before InitMain, whose marks are drawn from this status.
  UserData::Get()->LoadMenuStatusDB(co_await Checked(DBConnect::Get()->GetMenuStatus()));
  InitMain();
  // Started as a routine of its own, so the change of music does not hold up the start of the
  // scene.
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::MENU));
}

Step MenuTop::Drive() {
  co_await FadeIn();
  m_Common->ChangeHeaderNormal();
  co_await NextFrame();
  // When EnterStep is about to open a window, the menu's title is left out; WindowStep sets it
  // once the player comes back to the buttons.
  if (!IsBagWaiting() && !IsFriendJump()) SetTitle();
  co_await MainStep();
}

// Buttons that have made way for a window stay away.
Step MenuTop::EndDrive() {
  if (m_CommonStatus == Common::Status::JUMP_MISSION) {
    co_await NextFrame();
    co_return;
  }
  m_Common->HeaderLeftAnimOUT();
  m_Anim->Play("Out");
  co_await UIHelper::WaitAnimation(m_Anim);
}

Step MenuTop::SlideIn_() {
  return Util::UIFadeInAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step MenuTop::SlideOut_() {
  return Util::UIFadeOutAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step MenuTop::Wait_() {
  co_await NextFrame();
}

Step MenuTop::FadeIn() {
  return Root::Get()->FadeIn();
}

Step MenuTop::FadeOut() {
  return Root::Get()->FadeOut();
}

// --- What the player asks for ---

Step MenuTop::MainStep() {
  co_await EnterStep();
  for (;;) {
    ShowMarks();
    // ADD_DIA, HEAL_STAMINA and CLOSE belong to no button of this scene, so m_MainExec is examined
    // after this call and not before.
    TakeCommonRequest(m_MainExec);
    if (m_MainExec == MainExec::CLOSE) co_return;
    if (m_MainExec != MainExec::NONE) {
      // A friend jump stays in JumpData because FriendWindow is opened with it, and an empty
      // Mission is kept here instead. Any other pending jump is put aside while the window runs.
      const JumpData::Mission jump = IsFriendJump() ? JumpData::Mission() : JumpData::PutAside();
      co_await ExecStep(m_MainExec);
      // Only for a player who stays in the menu. If the window has set a status of 1 or more, the
      // jump kept above is not brought back.
      if (m_CommonStatus < 1) JumpData::TakeUp(jump);
      if (m_GoTitle) {
        co_await FadeOut();
        co_return;
      }
      m_MainExec = MainExec::NONE;
    }
    // Tested right after the request, so a window that leads elsewhere ends the loop without
    // another frame of the menu.
    if (m_CommonStatus > 0) co_return;
    co_await NextFrame();
  }
}

// The order of the cases matters: a waiting bag goes before a friend jump. Both only leave a
// request, which the first turn of MainStep's loop carries out, and the buttons are not played in.
// A plain visit or a jump to the menu itself waits for the buttons to come in, while other
// transitions have them appear without waiting.
Step MenuTop::EnterStep() {
  const int transition = JumpData::MissionPoint();
  if (IsBagWaiting()) {
    m_MainExec = MainExec::ITEM;
  } else if (IsFriendJump()) {
    m_MainExec = MainExec::FRIEND;
  } else if (transition == MMission::Transition::NONE || transition == MMission::Transition::MENU) {
    m_Common->HeaderLeftAnimIN(true);
    co_await UIHelper::WaitAnimation(m_Anim, "In");
    // A jump to the menu gets the animation but not the guide.
    if (transition == MMission::Transition::NONE) co_await OneTimeGuideStep();
  } else {
    Apper();
  }
}

Step MenuTop::OneTimeGuideStep() {
  // A reference into the user data, so the value passed on after the guide is the current one and
  // not that from before the wait.
  int& step = UserData::Get()->m_OneTimeMenuStepStep;
  if (step != Tutorial::OneTimeStep::START) co_return;
  co_await HowToPlayStep(Tutorial::HowTo::MENU, true);
  co_await SetTutorialStep(Tutorial::MENU, UserData::CheckOneTimeTutorialNext(step));
}

// Not a coroutine itself: it hands back the Step of the chosen action, and MainStep awaits it.
Step MenuTop::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::PROFILE:
      return WindowStep<MyProfileWindow>();
    case MainExec::FRIEND:
      return WindowStep<FriendWindow>(JumpData::IsValidMission());
    case MainExec::GALLERY:
      return GalleryStep();
    case MainExec::ITEM:
      return WindowStep<ItemListWindow>(IsBagWaiting());
    case MainExec::HELP:
      return WindowStep<HelpWindow>();
    case MainExec::OPTION:
      return WindowStep<OptionMenu>();
    case MainExec::DATA:
      return WindowStep<DataShiftWindow>();
    case MainExec::DESK:
      return WindowStep<QuestionDeskWindow>();
    case MainExec::TITLE:
      return GoTitleStep();
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  // An empty Step for NONE and CLOSE, both of which MainStep sorts out before it calls.
  return {};
}

Step MenuTop::GoTitleStep() {
  PlaySe(Se::CATEGORY_OK);
  // Agreeing only sets the flag. MainStep finds it once this step is over, fades out and leaves
  // the loop.
  co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::MENUTOP_CONTENT_CHECK()},
                           [this] { m_GoTitle = true; });
}

template <class T>
Step MenuTop::WindowStep(bool isJump) {
  // On a jump the window opens without sound or delay: EnterStep has not played the buttons in, so
  // there is no exit to wait for.
  if (isJump) {
    m_Anim->Play("Out", 1);
  } else {
    PlaySe(Se::CATEGORY_OK);
    m_Common->HeaderLeftAnimOUT();
    co_await UIHelper::WaitAnimation(m_Anim, "Out");
  }
  Ref<T> window = CreateSubScene<T>();
  co_await window->Drive();
  // The condition is settled at compile time, so other windows need no m_isTitleBack. This and the
  // status below are read before ReleaseSubScene gives the window up.
  if constexpr (std::is_same_v<T, OptionMenu>) m_GoTitle = window->m_isTitleBack;
  // On the way to the title, m_CommonStatus keeps the value it had and the window's own is
  // ignored.
  if (!m_GoTitle) m_CommonStatus = window->m_CommonStatus;
  ReleaseSubScene(window);
  // Whoever is leaving does not see the buttons return; otherwise the title and marks are set
  // before the buttons come in.
  if (m_GoTitle || m_CommonStatus > 0) co_return;
  SetTitle();
  ShowMarks();
  co_await UIHelper::WaitAnimation(m_Anim, "In");
}

// The gallery governs its header by itself, whatever follows it.
Step MenuTop::GalleryStep() {
  // Both icons are switched off before the gallery opens, and the header is switched on again only
  // after WindowStep has ended.
  m_Common->m_IsActiveVisitIcon = m_Common->m_IsActivePracticeIcon = false;
  co_await WindowStep<GalleryScene>();
  m_Common->SetActiveHeader(true);
}

}  // namespace game
