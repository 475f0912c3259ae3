/*
 * Brings the shop screen on, runs it and takes it off again. StartDrive loads and places
 * everything, Drive moves the parts in and binds the buttons, MainStep runs the stay, and EndDrive
 * saves the flags and moves the parts out. Buttons do no work themselves: they leave a value in
 * shopScene, and MainStep runs ExecStep for it. The clerk goes along with the other parts but
 * decides herself whether she shows.
 */
#include "game/shop/top/ShopTop.h"

#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/top/ShopClerk.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/Fades.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ShopTop);

namespace {

constexpr float SLIDE_TIME = 0.3f;

struct Places {
  float list, tabs;
};
// Without the clerk the list and the tabs lie further left: the list at -215 instead of 48, the
// tabs at -255 instead of 9.
constexpr Places BESIDE_CLERK{48, 9}, ALONE{-215, -255};

}  // namespace

// Both are defaulted here, where ShopClerk is a complete type, as deleting her through m_Clerk
// requires.
ShopTop::ShopTop() = default;
ShopTop::~ShopTop() = default;

void ShopTop::SetUp() {
  RaiseCameras();
  ShopIconAsset = Root::Get()->m_ShopIconSvrAssetMgr;
  SceneCanvasGroup = Need<CanvasGroup>("MainCanvas");
  m_TabAnim = Need<Animator>("MainCanvas/Tabs/tab_1/MoveAnim");
  m_ListAnim = Need<Animator>("MainCanvas/Lists/DevItem/DevItem");
  m_TokushoAnim = Need<Animator>("MainCanvas/Btn_tokusho");
  m_List = m_ListAnim->Need<ScrollArea>("ScrollV/ScrollV/Scroll");
  m_PassList = m_ListAnim->Need<ScrollArea>("MonthlyPass/ScrollV/ScrollV/Scroll");
  shopTab.emplace(*m_TabAnim->GetNode());
  m_Clerk = std::make_unique<ShopClerk>(*SceneCanvasGroup->GetNode(), OwnLoader());
}

void ShopTop::Release() {
  m_Clerk->Release();
  SubScene::Release();
}

void ShopTop::OnAfterFrame() {
  SubScene::OnAfterFrame();
  // m_Clerk is empty until SetUp has made her.
  if (m_Clerk) m_Clerk->Update();
}

// --- Coming ---

Step ShopTop::StartDrive() {
  m_ShopCheckFlagSet = UserData::Get()->GetShopCheckFlagSet();
  // Hidden while the parts are placed and the goods are fetched.
  SceneCanvasGroup->SetAlpha(0);
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::MENU));
  CreateCommon();
  co_await m_Clerk->Load();
  const Places places = ShopClerk::IsPresent() ? BESIDE_CLERK : ALONE;
  Need("MainCanvas/Lists/DevItem")->SetAnchoredX(places.list);
  Need("MainCanvas/Tabs/tab_1")->SetAnchoredX(places.tabs);
  Need("MainCanvas/ShopCharaStill")->SetActive(ShopClerk::IsPresent());
  Need("MainCanvas/Away")->SetActive(!ShopClerk::IsPresent());
  // Settles shopType before the goods are fetched and the shop is filled.
  InitTop();
  co_await Connecting(FetchGemLineUp());  // the home screen may have asked yesterday
  co_await GetItemPaymentList();
  co_await FetchPostersOnce();
  InitShop(true);
}

void ShopTop::CreateCommon() {
  m_Common->SetSceneName(STR_TABLE::SHOP_TEXT_NAME(), false);
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->InitSelect();
  m_Common->ChangeHearderGacha();
}

void ShopTop::InitTop() {
  const int tabs = static_cast<int>(shopTab->TabButton.size());
  // The handler keeps its own copy of tab; by reference, every button would see the loop's
  // variable after its end.
  for (int tab = 0; tab < tabs; ++tab)
    shopTab->TabButton[tab]->SetOnClick([this, tab] { OnTab(ShopType{tab}); });
  // Banners count the tabs from 1, and none leads to the last.
  const int wanted = JumpData::Get()->banner_jump_param - 1;
  // A parameter of 3 opens the tab with index 2. A parameter of 0 gives -1, which means no banner,
  // and shopType stays as it was.
  if (wanted >= 0) {
    if (wanted < tabs && ShopType{wanted} != ShopType::SUBSCRIPTION_2) shopType = ShopType{wanted};
    // Cleared even if the tab was refused, so that the banner does not act again on a later visit.
    JumpData::bannerParamInit();
  }
  shopTab->SetTab(shopType);
}

void ShopTop::InitButton() {
  BindButton(m_TokushoAnim->GetNode(), "button_036_normal", shopScene, ShopScene::TOKUTEI);
  const Ref<UIOCommonButton> pass =
      BindButton(m_ListAnim->GetNode(), "MonthlyPass/Btn_MonthlyPass/button_036_normal", shopScene,
                 ShopScene::MONTHlY_PASS, Se::DECISION);
  pass->Need<Caption>("")->SetText(MasterData::Texts().monthly_pass());
  m_Clerk->ListenToTaps();
}

Step ShopTop::MoveParts(std::string state) {
  // All parts start together. The waits below follow one another but overlap in time, so together
  // they last about as long as the longer animation; that of the tabs stands for all three parts.
  for (const Ref<Animator>& part : {m_ListAnim, m_TokushoAnim, m_TabAnim}) part->Play(state, 0);
  co_await m_Clerk->Move(state);
  co_await UIHelper::WaitAnimation(m_TabAnim);
}

Step ShopTop::Drive() {
  co_await Root::Get()->FadeIn();
  m_Common->SetSceneNameAndAnimIn(STR_TABLE::SHOP_TEXT_NAME());
  co_await MoveParts("In");
  co_await TutoDialog();
  // Bound only after the entrance and the tutorial, so that these buttons cannot set shopScene
  // during either.
  InitButton();
  // Coming from the shop itself, the player gets small talk instead of a second welcome.
  m_Clerk->Say(Main::pre_step_ == Main::Step::SHOPTOP ? ShopClerk::ShopCommon : ShopClerk::ShopIn);
  co_await MainStep();
}

Step ShopTop::TutoDialog() {
  int& step = UserData::Get()->m_OneTimeShopTopStep;
  if (step != Tutorial::OneTimeStep::START) co_return;
  co_await HowToPlayStep(Tutorial::HowTo::SHOP_TOP, true);
  // The next step is set only after the explanation has run to its end.
  co_await SetTutorialStep(Tutorial::SHOP_TOP, UserData::CheckOneTimeTutorialNext(step));
}

// --- Staying ---

Step ShopTop::MainStep() {
  for (bool isReturn = false; !isReturn && m_CommonStatus < 1;) {
    // ProcCommon can itself change m_CommonStatus, so it is tested again after the call.
    if (ProcCommon() && m_CommonStatus < 1) {
      isReturn = m_CommonLocalState == Common::LocalState::BACK;
      // Wishes from the common header become values of shopScene and so take the same way as the
      // shop's own buttons.
      if (m_CommonLocalState == Common::LocalState::DIA_SHOP) shopScene = ShopScene::ADD_DIA;
      if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) shopScene = ShopScene::HEAL_STAMINA;
    }
    if (shopScene != ShopScene::NONE) {
      if (Util::IsPressEscape()) co_return PlaySe(Se::CANCEL);
      co_await FollowTheDay();
      co_await ExecStep();
      // Takes a scene that was queued during ExecStep and empties the slot, so that it runs once,
      // in the next round. With nothing queued, shopScene is NONE again.
      shopScene = std::exchange(m_NextScene, ShopScene::NONE);
    }
    // Skipped on the way out, so leaving costs no extra frame.
    if (!isReturn && m_CommonStatus < 1) co_await NextFrame();
  }
}

// --- Going ---

Step ShopTop::EndDrive() {
  // Saves the set that StartDrive fetched, with what the stay has added. It stands before the
  // early return below so that a jump keeps the flags too.
  UserData::Get()->AddShopCheckFlag(std::vector(m_ShopCheckFlagSet.begin(), m_ShopCheckFlagSet.end()));
  m_Common->HeaderLeftAnimOUT();
  // A jump from the shop to the shop is no farewell: the clerk says nothing and the parts stay in
  // place.
  if (m_CommonStatus == Common::Status::JUMP_SHOPTOP) co_return;
  m_Clerk->Say(ShopClerk::ShopEnd);
  co_await MoveParts("Out");
}

// Hands on the fade itself as the step, so it runs when the caller awaits it. The canvas group
// holds the whole main canvas, and list, tabs and clerk fade as one.
Step ShopTop::SlideIn_() {
  return Util::UIFadeInAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step ShopTop::SlideOut_() {
  return Util::UIFadeOutAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step ShopTop::Wait_() {
  co_await NextFrame();
}

}  // namespace game
