/*
 * Builds the shared header and footer from their template and controls which parts of them are
 * visible. The constructor goes through InitLoad, which binds the nodes first and sets the
 * starting state afterwards; nearly everything else relies on those bound nodes. Four header
 * variants share one place, and ShowHeader switches between them and fits the title to the room
 * left. The title has two nested animators, an outer one for fading and an inner one for its in
 * and out states.
 */
#include "game/frame/Common.h"

#include "engine/scene/Template.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Label.h"
#include "game/frame/Root.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr float TITLE_WIDTH = 440;
constexpr float TITLE_BESIDE_LONG_HEADER = 220;  // the one with money besides

// Invisible, and touches go through.
void SetShown(CanvasGroup& group, bool isShown) {
  group.SetAlpha(isShown ? 1 : 0);
  group.SetTakesInput(isShown);
  group.SetCatchesTouches(isShown);
}

// Only a forced call passes the explicit 0; otherwise Play gets the state alone.
void PlayTitle(const Ref<Animator>& animator, std::string_view state, bool force) {
  if (force) {
    animator->Play(state, 0);
  } else {
    animator->Play(state);
  }
}

}  // namespace

Common::Common(Node* parent) {
  InitLoad(parent);
}

Common::~Common() {
  Dispose();
}

// The flash of a tapped tab runs on Root, not on this object, so it has to be stopped before the
// nodes it touches are destroyed.
void Common::Dispose() {
  m_TapFooter.Stop();
  Util::DestroyGameObject(commonPrefabObj_);
}

// The order matters: the template must exist before parts are looked up in it, and BindFooter must
// fill footerButtonDict before ButtonSet attaches taps and the last three calls set the marks.
void Common::InitLoad(Node* parent) {
  commonPrefabObj_ = Instantiate(LoadTemplate("Prefab/Common/Common"), parent);
  BindHeader();
  SafeRectTransforms = {commonPrefabObj_->Need("Header/TopRight"), commonPrefabObj_->Need("Title/TopLeft"),
                        commonPrefabObj_->Need("Footer/BottomMiddle")};
  m_FilterObj = commonPrefabObj_->Need("Filter");
  m_FilterObj->SetActive(false);
  BindFooter();
  ButtonSet();
  setFooterScene();
  SetFooterBadgeAllOff();
  SetFooterFilterAllOff();
}

void Common::BindHeader() {
  const Ref<Node> title = commonPrefabObj_->Need("Title/TopLeft");
  TopLeftCGp_ = title->Get<CanvasGroup>();
  TitleBaseCGp_ = title->Need<CanvasGroup>("TitleBaseObj");
  // The outer animator, which HeaderLeftAnimIn and HeaderLeftAnimOut use. HeaderLeftAnim, one
  // level deeper, plays the states of the methods ending in IN and OUT.
  headerLeftTitleAnim_ = title->Need<Animator>("TitleBaseObj");
  HeaderLeftAnim = title->Need<Animator>("TitleBaseObj/TitleBase");
  m_HeaderTitleText = title->Need<Label>("TitleBaseObj/TitleBase/TextMask/Text");
  headerLeftBackAnim_ = title->Need<Animator>("BackButtonObj");

  const Ref<Node> header = commonPrefabObj_->Need("Header/TopRight");
  commonHeaderNormalRect_ = header->Need("HeaderBaseObj");
  // Sits on the short header, so HeaderRightAnimIn and HeaderRightAnimOut do not animate the other
  // three variants.
  headerRightAnim_ = commonHeaderNormalRect_->Get<Animator>();
  commonHeaderMemberRect_ = header->Need("HeaderBaseMemberObj");
  commonHeaderDiaShopRect_ = header->Need("HeaderBaseDiaShopObj");
  commonHeaderPracticeRect_ = header->Need("HeaderBasePracticeObj");
  m_DiaShopCoinText = commonHeaderDiaShopRect_->Need<Label>("HeaderBaseDiaShop/Dia_1");
  m_DiaShopPaymentText = commonHeaderDiaShopRect_->Need<Label>("HeaderBaseDiaShop/Dia_2");
  m_DiaShopMcText = commonHeaderDiaShopRect_->Need<Label>("HeaderBaseDiaShop/Dia_3");
  // Comes last because ShowHeader needs the header nodes and the title label bound above.
  ChangeHeaderShort();
}

// --- Which parts are shown ---

void Common::SetActiveTitle(bool isActive) {
  // Goes through the canvas group, so the node stays active while hidden; header and footer below
  // are switched off as nodes.
  SetShown(*TopLeftCGp_, isActive);
}

void Common::SetActiveTitleLabel(bool isActive) {
  SetShown(*TitleBaseCGp_, isActive);
}

void Common::SetActiveHeader(bool isActive) {
  commonPrefabObj_->Need("Header")->SetActive(isActive);
}

void Common::SetActiveFooter(bool isActive) {
  commonPrefabObj_->Need("Footer")->SetActive(isActive);
}

void Common::SetCommonActive(bool isActive) {
  // Does nothing until the scene has set CommonCanvasGroup.
  if (CommonCanvasGroup) CommonCanvasGroup->SetTakesInput(isActive);
}

void Common::SetCommonFilter(bool isActive) {
  m_FilterObj->SetActive(isActive);
}

// Turns on the one variant that is passed and turns off the others. Beside the member header the
// title gets a width of 220, beside the rest 440.
void Common::ShowHeader(const Node* shown) {
  for (const Ref<Node>& header : {commonHeaderNormalRect_, commonHeaderMemberRect_, commonHeaderDiaShopRect_,
                                  commonHeaderPracticeRect_}) {
    if (header) header->SetActive(header == shown);
  }
  const bool isLong = shown == commonHeaderMemberRect_;
  m_HeaderTitleText->GetNode()->SetWidth(isLong ? TITLE_BESIDE_LONG_HEADER : TITLE_WIDTH);
  // Set again after the width has changed, so that the scaling is worked out for the new room.
  TextExtensions::SetScaledText(*m_HeaderTitleText, SceneName);
}

void Common::ChangeHeaderShort() {
  ShowHeader(commonHeaderNormalRect_);
}

void Common::ChangeHeaderNormal() {
  ShowHeader(commonHeaderMemberRect_);
}

void Common::ChangeHearderGacha() {
  ShowHeader(commonHeaderDiaShopRect_);
}

void Common::ChangeHeaderPractice() {
  ShowHeader(commonHeaderPracticeRect_);
}

// --- The title ---

void Common::SetSceneName(std::string name, bool isTitleAnim) {
  // Kept as well as shown, because ShowHeader writes the title anew at each change of the header.
  SceneName = std::move(name);
  TextExtensions::SetScaledText(*m_HeaderTitleText, SceneName);
  if (isTitleAnim) HeaderLeftAnimDefaultIN();
}

void Common::SetSceneNameAndAnimIn(std::string name) {
  // Passes false so that the default state is not started just before the forced "In".
  SetSceneName(std::move(name), false);
  HeaderLeftAnimIN(true);
}

void Common::HeaderLeftAnimIN(bool force) {
  // Coming in needs the outer animator to be on; going out, below, only needs it to exist.
  if (headerLeftTitleAnim_ && headerLeftTitleAnim_->IsOn()) PlayTitle(HeaderLeftAnim, "In", force);
}

void Common::HeaderLeftAnimOUT(bool force) {
  if (headerLeftTitleAnim_) PlayTitle(HeaderLeftAnim, "Out", force);
}

// Like HeaderLeftAnimOUT, but ends only when the animation has; without a title animator it ends
// at once.
Step Common::HeaderLeftAnimOUT2(bool force) {
  if (!headerLeftTitleAnim_) co_return;
  HeaderLeftAnimOUT(force);
  co_await UIHelper::WaitAnimation(HeaderLeftAnim);
}

void Common::HeaderLeftAnimDefaultIN() {
  if (headerLeftTitleAnim_ && headerLeftTitleAnim_->IsOn()) HeaderLeftAnim->Play("CommonTitleInDefault");
}

void Common::HeaderLeftAnimDefaultOUT() {
  if (headerLeftTitleAnim_) HeaderLeftAnim->Play("CommonTitleOutDefault");
}

Step Common::HeaderLeftAnimInEnd() {
  return UIHelper::WaitAnimation(HeaderLeftAnim);
}

// Fades title and back button together, unlike HeaderLeftAnimIN, which moves the inner title
// alone.
void Common::HeaderLeftAnimIn() {
  headerLeftTitleAnim_->Play("CommonHeaderLeftTitle_FadeIn");
  headerLeftBackAnim_->Play("CommonHeaderLeftBack_FadeIn");
}

void Common::HeaderLeftAnimOut() {
  headerLeftTitleAnim_->Play("CommonHeaderLeftTitle_FadeOut");
  headerLeftBackAnim_->Play("CommonHeaderLeftBack_FadeOut");
}

void Common::HeaderRightAnimIn() {
  headerRightAnim_->Play("CommonHeaderRight_FadeIn");
}

void Common::HeaderRightAnimOut() {
  headerRightAnim_->Play("CommonHeaderRight_FadeOut");
}

}  // namespace game
