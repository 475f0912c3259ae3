/*
 * Builds the gacha screen, brings it in and clears it away again. SetUp finds the nodes and wires
 * the buttons, most of which only leave a command in gachaSelectExec_. StartDrive fetches the
 * subscription, gacha and item data while the canvas is transparent, then sets isNext, which
 * releases Wait_ and lets OnUpdate follow the banners. Drive runs the selection until it ends, and
 * EndDrive plays the blocks out. Release unloads the pictures and banners, and the shared asset
 * manager only when the game leaves the gacha step.
 */
#include "game/gacha/Gacha3.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/UserData.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/UIHelper.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"

namespace game {

using namespace recruit;

ENGINE_COMPONENT(Gacha3);

namespace {

constexpr float SLIDE_TIME = 0.3f;

}  // namespace

// --- The parts ---

void Gacha3::Describe(Description& description) {
  description.Field("banner", &Gacha3::CopyBaseGachaBana);
}

void Gacha3::SetUp() {
  RaiseCameras();
  m_GachaSvrAssetMgr = Root::Get()->m_GachaSvrAssetMgr;
  SceneCanvasGroup = Get<CanvasGroup>();
  blurCamera_ = Need("Camera/BlurCamera");
  blurCamera_->SetActive(false);
  WipeParentObject = Need("Wipe");
  WipeSpine = Need<SkeletonFigure>("Wipe/WipeSpine");
  // Slots count from 0 and the nodes from 1, so slot 0 is bgImg1.
  for (std::size_t slot = 0; slot < m_StillBg.size(); ++slot)
    m_StillBg[slot] = Need<Image>(Format("BgImgCanvas/Mask/bgImg{0}/Bg", slot + 1));

  const Ref<Node> mask = Need("UICanvas/RectMask");
  BindDialogs(*Need("DialogCanvas"));
  BindCaseParts(*mask);
  // Has to come after BindCaseParts, which creates the mainArea whose still button is wired here.
  BindCommands(*mask);
  BindTutorial();
}

void Gacha3::BindDialogs(const Node& canvas) {
  backGroundObj = canvas.Need("BackGround");
  gachaDialogBg = canvas.Need("GachaDialog");
  gachaHistory.emplace(*canvas.Need("HistoryDialog"), Pictures());
  // All of these windows lie below the one dialog background, so DialogActive can show or hide
  // them together with it.
  const auto window = [this](const char* name) -> Node& { return *gachaDialogBg->Need(name); };
  gachaLackJewel.emplace(window("GachaLackJewel"));
  gachaLackPaidJewel.emplace(window("GachaLackPaidJewel"));
  gachaSpendJewelCheck.emplace(window("GachaSpendJewelCheck"));
  gachaSpendPaidJewelCheck.emplace(window("GachaSpendPaidJewelCheck"));
  gachaSpendFriendPtCheck.emplace(window("GachaSpendFriendPtCheck"));
  gachaSpendTicketCheck.emplace(window("GachaSpendTicketCheck"));
  gachaSpendCountTicketCheck.emplace(window("GachaSpendTicketCheck_Count"));
  gachaPointSelectCheck.emplace(window("GachaPointSelectCheck"));
  m_GachaPointExchangeDialog.emplace(window("GachaPointExchange"));
  gachaTicketSelect.emplace(window("GachaTicketSelect_1"), Pictures());
}

void Gacha3::BindCaseParts(const Node& mask) {
  BannerScrollRectEx = mask.Need<ScrollRectEx>("SideArea/Safe/window_032/ScrollV/ScrollV/Scroll");
  BannerParent = BannerScrollRectEx->Need("Content");
  mainArea.emplace(*mask.Need("Gacha/GachaTop/MainArea"));
  logoRawImage_ = mask.Need<RawImage>("Gacha/GachaTop/MainArea/icon_001_bana_Gacha");
  withDateDescriptionRect_ = mask.Need("Base/Title/DescriptionBox/WithDate");
  withoutDateDescriptionRect_ = mask.Need("Base/Title/DescriptionBox/WithoutDate");
  paidDiaText_ = mask.Need<Label>("Base/Dia/DiaPaid");
  freeDiaText_ = mask.Need<Label>("Base/Dia/DiaFree");
  friendPointText_ = mask.Need<Label>("Base/FriendPoint/FriendPoint");

  const Ref<Node> buttons = mask.Need("Gacha/GachaTop/BtnArea");
  PtExchangeObj.emplace(*buttons->Need("PtExchange"));
  BirthdayExchangeObj.emplace(*buttons->Need("BirthdayPoint"));
  FriendPtObj.emplace(*buttons->Need("FriendPt"));
  for (int i = 0; i < NUM_OF_GACHA_GOODS_BUTTONS; ++i) {
    gachaButton.emplace_back(*buttons->Need(Format("Btn_Gacha_{0}", i + 1)), Pictures());
    // The handler keeps the index and not the button, so it does not depend on where the button is
    // stored as more are added.
    gachaButton.back().SetButton([this, i] { OnSelectGachaGoodsButton(i); });
  }
  // The order counts: FadesAnimWait waits for the first of these blocks.
  for (const char* block :
       {"Gacha/GachaTop/MainArea", "Gacha/GachaTop/BtnArea", "SideArea/Safe/window_032", "Base"})
    FadeAnim.push_back(mask.Need<Animator>(block));
}

void Gacha3::BindCommands(const Node& mask) {
  using enum GachaSelectExec;
  const Ref<Node> top = mask.Need("Gacha/GachaTop");
  BindButton(top, "MainArea/Btn_Detail/button_013_normal", gachaSelectExec_, DETAIL);
  BindButton(top, "MainArea/Btn_Omake/button_094_normal", gachaSelectExec_, BONUS_LIST);
  BindButton(top, "BtnArea/PtExchange/Btn_Pt/button_010_normal", gachaSelectExec_, POINT);
  BindButton(top, "BtnArea/BirthdayPoint/Point/Btn_RewardList/button_040_normal", gachaSelectExec_,
             BIRTHDAY_POINT);
  // Kept as a member, unlike the other buttons bound here, so that it can be reached after the
  // binding.
  provideButton_ = BindButton(top, "BtnArea/Btn_Provide/button_013_normal", gachaSelectExec_, RATIO);
  BindButton(&mask, "Base/Title/DetailButton", gachaSelectExec_, DETAIL);
  const Ref<Node> side = mask.Need("SideArea/Safe/window_032");
  BindButton(side, "Btn_CacheGacha/button_052_normal", gachaSelectExec_, HISTORY);
  BindButton(side, "TokuteishoutorihikiButton", gachaSelectExec_, TOKUTEISHOUTORIHIKI);
  // This button belongs to mainArea and not to a path below the mask, so it is wired by hand to
  // the same command variable.
  mainArea->Btn_Stil->SetOnClick([this] { gachaSelectExec_ = MOVIE; });
}

ShowPicture Gacha3::Pictures() {
  // The picture is cleared first, so an empty address leaves it blank. The function holds on to
  // the scene and reads its asset manager at each call, so it must not be used after the scene is
  // gone.
  return [this](RawImage* image, const std::string& address) {
    ClearPicture(image);
    if (!address.empty()) LoadAddressableTexture(m_GachaSvrAssetMgr, image, address);
  };
}

void Gacha3::DialogActive(bool isActive) {
  blurCamera_->SetActive(isActive);
  gachaDialogBg->SetActive(isActive);
}

void Gacha3::SetActiveThisScene(bool isActive) {
  for (const Ref<Node>& camera : Need("Camera")->Children()) {
    // The blur camera belongs to DialogActive. Switching it on with the others would blur the
    // screen with no dialog open.
    if (camera != blurCamera_) camera->SetActive(isActive);
  }
}

// Dialogs and the guide's darkness cover header and footer too.
void Gacha3::SetDepth() {
  Util::RaiseCameras({Need<Camera>("Camera/BlurCamera"), Need<Camera>("Camera/DialogCamera"),
                      Need<Camera>("Camera/TutorialCamera")});
}

void Gacha3::ResetWipeSpineParent() {
  if (!WipeSpine) return;
  // Puts the wipe figure back under its own parent and onto the default layer, in case it was
  // shown elsewhere. Both have to be restored, since the layer does not follow from the parent.
  WipeSpine->GetNode()->SetParent(WipeParentObject);
  Util::SetLayer(*WipeSpine->GetNode(), "Default");
}

// --- Coming and going ---

Step Gacha3::StartDrive() {
  UserData* user = UserData::Get();
  // Hides the screen before the first wait, so nobody sees it half filled. SlideIn_ fades the same
  // canvas group in.
  SceneCanvasGroup->SetAlpha(0);
  if (!user->nowSubscriptionList) user->nowSubscriptionList = std::make_shared<NowSubscriptionList>();
  // The subscription data is fetched only if it is not loaded yet, whereas the gacha list and the
  // items are asked for on each entry.
  if (!user->m_IsLoadSubscInfo()) co_await Connecting(user->nowSubscriptionList->Connect());
  co_await Connecting(GetGachaList({}, true));
  co_await GetItemList();

  CreateCommon();
  const int first = InitGachaSelect();
  JumpData::bannerParamInit();
  InitEvent();
  // From here on OnUpdate works with the banners and Wait_ returns, so everything they need must
  // have been set up above.
  isNext = true;
  // Started without waiting, so the change of music does not hold up the screen.
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::MENU));
  // Banner 0 needs no scrolling. For a later one the scroll position is set a frame afterwards,
  // and PreIndex takes over the index reached, so that it agrees with the view.
  if (first < 1) co_return;
  co_await NextFrame();
  BannerScrollRectEx->SetIndexPos(first);
  PreIndex = BannerScrollRectEx->GetIndex();
}

void Gacha3::CreateCommon() {
  m_Common->SetSceneName(STR_TABLE::GACHA_TEXT_NAME(), true);
  m_Common->HeaderLeftAnimIN();
  m_Common->SetActiveHeader(true);
  m_Common->InitSelect();
  m_Common->ChangeHearderGacha();
  m_Common->SetUpdate(true);
}

Step Gacha3::Drive() {
  co_await NextFrame();
  SetDepth();
  co_await GachaSelectStep();
  // The selection may end while something is still reserved, so the scene waits until nothing is
  // left before it goes on to EndDrive.
  co_await Until([this] { return !m_Reserve.Any(); });
}

Step Gacha3::EndDrive() {
  return FadesAnimWait("Out");
}

Step Gacha3::FadesAnimWait(std::string animName) {
  // All blocks start together, but only the first is waited for. An animation that runs longer in
  // another block would be cut short.
  for (const Ref<Animator>& block : FadeAnim) block->Play(animName, 0);
  return UIHelper::WaitAnimation(FadeAnim.front());
}

Step Gacha3::SlideIn_() {
  return Util::UIFadeInAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step Gacha3::SlideOut_() {
  return Util::UIFadeOutAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step Gacha3::Wait_() {
  co_await Until([this] { return isNext; });
}

void Gacha3::OnUpdate() {
  // Until StartDrive has built the banners there is nothing to follow.
  if (!isNext) return;
  FollowBanners();
  UpdateBackgrounds();
}

void Gacha3::OnAfterFrame() {
  isInit = true;
  SubScene::OnAfterFrame();
}

void Gacha3::Release() {
  SubScene::Release();
  UnLoadCardImg();
  ReleaseScrollGachaBanners();
  // The manager comes from Root and not from this scene, so it keeps its assets as long as the
  // game stays in the gacha step.
  if (Main::step_ != Main::Step::GACHA) m_GachaSvrAssetMgr->Release();
}

}  // namespace game
