/*
 * Turns taps on tabs and header buttons into requests that wait for the running screen, and keeps
 * the marks on the tabs. A tap handler stores its request in selectFooter_ or selectHeader_ and
 * raises a flag that holds off further taps; SceneChangeCheck or the Select methods read it, and
 * InitFooter and InitHeader clear it. The TABS table ties each tab's name to its button, jump
 * status and home step, and BindFooter builds footerButtonDict from it. Focus, filter and badge
 * are remembered per tab, and the filter overrules the other two on screen.
 */
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

// name is the key in footerButtonDict and the stem of the node's name, status is what
// SceneChangeCheck hands out, and step is the home step during which the tab is lit.
struct TabKind {
  const char* name;
  Common::FooterButton button;
  int status;
  Main::Step step;
};

// FOOTER_CHARA has no row, so no tab can select it or be lit for it.
constexpr TabKind TABS[] = {
    {Common::FooterName::HOME, Common::FooterButton::FOOTER_MYPAGE, Common::Status::JUMP_MYPAGE,
     Main::Step::MYPAGE},
    {Common::FooterName::CARD, Common::FooterButton::FOOTER_CARD, Common::Status::JUMP_CARD,
     Main::Step::DECK},
    {Common::FooterName::STORY, Common::FooterButton::FOOTER_STORY, Common::Status::JUMP_STORY,
     Main::Step::STORY_SELECT},
    {Common::FooterName::QUEST, Common::FooterButton::FOOTER_QUEST, Common::Status::JUMP_QUEST,
     Main::Step::QUEST},
    {Common::FooterName::GACHA, Common::FooterButton::FOOTER_GACHA, Common::Status::JUMP_GACHA,
     Main::Step::GACHA},
    {Common::FooterName::SHOP, Common::FooterButton::FOOTER_SHOP, Common::Status::JUMP_SHOPTOP,
     Main::Step::SHOPTOP},
    {Common::FooterName::MENU, Common::FooterButton::FOOTER_MENU, Common::Status::JUMP_MENU,
     Main::Step::MENU},
};

}  // namespace

// --- A tab ---

Common::ButtonParam::ButtonParam(Node& tab, FooterButton button, int jump)
    : footerButton(button),
      status(jump),
      m_Tab(&tab),
      m_Button(tab.Get<UIOCommonButton>()),
      m_ButtonOnObj(tab.Need("Button/Normal/OnButton")),
      m_ButtonOffObj(tab.Need("Button/Normal/OffButton")),
      m_FilterObj(tab.Need("Button/Normal/OffButton/Filter")),
      m_BadgeObj(tab.Need("Button/Badge")),
      m_PressCoverObj(tab.Need("Button/PressCover")) {
  // Also runs ActiveFocus and ActiveBadge with their initial false, so a new tab starts unlit and
  // without a badge.
  ActiveFilter(false);
  m_PressCoverObj->SetActive(false);
}

// Remembers the wish even when the filter forbids showing it. A focused tab under a filter gives
// lit = true && !true, which is false; once the filter goes, it lights up again without a new
// call. The filter node lies under OffButton, so keeping that one on is also what makes the filter
// visible.
void Common::ButtonParam::ActiveFocus(bool isActive) {
  m_IsButtonFocus = isActive;
  const bool lit = isActive && !m_IsFilterActive;
  m_ButtonOnObj->SetActive(lit);
  m_ButtonOffObj->SetActive(!lit);
}

void Common::ButtonParam::ActiveFilter(bool isActive) {
  // Must be set before the two calls at the end, which read it to show the remembered focus and
  // badge anew.
  m_IsFilterActive = isActive;
  m_FilterObj->SetActive(isActive);
  m_Button->SetDisable(isActive);
  ActiveFocus(m_IsButtonFocus);
  ActiveBadge(m_IsBadgeActive);
}

void Common::ButtonParam::ActiveBadge(bool isActive) {
  m_IsBadgeActive = isActive;
  m_BadgeObj->SetActive(isActive && !m_IsFilterActive);
}

// --- Taps ---

void Common::BindFooter() {
  const Ref<Node> footer = commonPrefabObj_->Need("Footer/BottomMiddle");
  for (const TabKind& kind : TABS) {
    // "Quest" leads to the node "QuestButton".
    const Ref<Node> tab = footer->Need(std::string(kind.name) + "Button");
    footerButtonDict[kind.name] = ButtonParam(*tab, kind.button, kind.status);
  }
  m_FooterSpine = Instantiate<SkeletonGraphic>(LoadTemplate("Prefab/Common/FooterSpine"), footer);
  // Invisible and standing still until TapFooter plays it.
  m_FooterSpine->SetAlpha(0);
  m_FooterSpine->SetTimeScale(0);

  m_VisitObj = footer->Need("QuestButton/Button/Visit");
  m_VisitObj->SetActive(false);
  m_PracticeObj = footer->Need("CardButton/Button/Practice");
  m_PracticeText = m_PracticeObj->Need<Label>("Text");
  m_PracticeObj->SetActive(false);
}

void Common::ButtonSet() {
  for (const TabKind& kind : TABS) {
    // The same handler serves the disabled button, because ActiveFilter disables it and
    // TapFooterButton still has to answer a closed tab with a sound. The lambda holds its own copy
    // of the name.
    const auto tap = [this, name = std::string(kind.name)] { TapFooterButton(name); };
    footerButtonDict[kind.name].m_Button->SetOnClick(tap).SetOnDisableClick(tap);
  }
  const auto jewels = [this] { TapHeaderButton(HeaderButton::HEADER_DIA_TAB); };
  const auto stamina = [this] { TapHeaderButton(HeaderButton::HEADER_HEAL_STAMINA); };
  SetTap("Header/TopRight/HeaderBaseObj/HeaderBase/AddDiaButton", jewels);
  SetTap("Header/TopRight/HeaderBaseObj/HeaderBase/AddStaminaButton", stamina);
  SetTap("Header/TopRight/HeaderBaseMemberObj/HeaderBase/AddDiaButton", jewels);
  SetTap("Header/TopRight/HeaderBaseMemberObj/HeaderBase/AddStaminaButton", stamina);
  // The member header has two halves with buttons of their own, and both are wired.
  SetTap("Header/TopRight/HeaderBaseMemberObj/HeaderBase_1/AddDiaButton", jewels);
  SetTap("Header/TopRight/HeaderBaseMemberObj/HeaderBase_1/AddStaminaButton", stamina);
  SetTap("Header/TopRight/HeaderBaseDiaShopObj/HeaderBaseDiaShop/AddDiaButton", jewels);
  SetTap("Header/TopRight/HeaderBasePracticeObj/HeaderBasePractice/AddStaminaButton", stamina);
  SetTap("Title/TopLeft/BackButtonObj/Base/BackButton", [this] { TapBack(); });
  isUpdateFlag = GageUpdateFlag = true;
}

void Common::SetTap(std::string_view path, SimpleFunc tap) {
  if (const Ref<UIOCommonButton> button = commonPrefabObj_->Need<UIOCommonButton>(path)) {
    button->SetOnClick(std::move(tap));
  }
}

// The first tap wins: until InitFooter clears the flag, further ones are dropped. The filter is
// checked before that, so a closed tab makes its sound even while another tap is waiting.
void Common::TapFooterButton(const std::string& name) {
  if (!isButtonActive) return;
  const ButtonParam& tab = Tab(name);
  if (tab.m_IsFilterActive) return PlaySe(Se::CHECK);
  if (selectedFooterFlag_ || std::ranges::find(skipScenes_, tab.status) != skipScenes_.end()) return;
  selectFooter_ = tab.footerButton;
  selectedFooterFlag_ = true;
  PlaySe(Se::CATEGORY_OK);
  // Only one flash runs at a time; TapFooter takes the name by value, since it goes on after this
  // handler has returned.
  m_TapFooter.Stop();
  m_TapFooter = Root::Get()->StartRoutine(TapFooter(name));
  JumpData::FocusTabID(-1);
}

// A waiting request, back included, blocks jewels and stamina until a screen has taken it.
void Common::TapHeaderButton(HeaderButton button) {
  if (!isButtonActive || selectedHeaderFlag_) return;
  selectHeader_ = button;
  selectedHeaderFlag_ = true;
  PlaySe(Se::CATEGORY_OK);
}

// Takes the place of another request of the header; its sound comes when a screen serves it.
void Common::TapBack() {
  constexpr double DOUBLE_CLICK = 0.5;  // seconds; it leads one step back, too
  const double now = clock::GameSeconds();
  // After a press at 10.0 one at 10.3 is dropped, as 0.3 < 0.5, and one at 10.6 counts, because
  // dropped presses do not move m_LastBack. Its start value of -1 lets a press at second 0
  // through. A waiting tab tap keeps the back button out.
  if (now - m_LastBack < DOUBLE_CLICK || !isButtonActive || selectedFooterFlag_) return;
  m_LastBack = now;
  selectHeader_ = HeaderButton::HEADER_BACK;
  selectedHeaderFlag_ = true;
}

Step Common::TapFooter(std::string name) {
  // Clears the other covers too: a flash stopped by a newer tap never reaches its last line and
  // would leave its cover on.
  footerButtonDict.ForEach(
      [&](const std::string& key, ButtonParam& tab) { tab.m_PressCoverObj->SetActive(key == name); });
  const Ref<Node> cover = Tab(name).m_PressCoverObj;
  // The figure and the tabs have the same parent, so the tab's local position can be used as it
  // is.
  m_FooterSpine->GetNode()->SetLocalPosition(Tab(name).m_Tab->LocalPosition());
  m_FooterSpine->Reset();
  m_FooterSpine->Set(0, name == FooterName::QUEST ? "spi_footer_B" : "spi_footer_A", false);
  m_FooterSpine->SetAlpha(1);
  m_FooterSpine->SetTimeScale(1);
  co_await Seconds(1);
  cover->SetActive(false);
}

// --- What the running screen asks ---

void Common::SceneChangeCheck(int& status) {
  // A tab goes before a header request, which then stays waiting. The tab's request is only read
  // here and remains until InitFooter, while the Select calls below use theirs up. With nothing
  // waiting, status and localState keep their values.
  for (const TabKind& kind : TABS) {
    if (kind.button != selectFooter_) continue;
    status = kind.status;
    return;
  }
  if (SelectHealStamina()) {
    localState = LocalState::HEAL_STAMINA;
  } else if (SelectDiaTab()) {
    localState = LocalState::DIA_SHOP;
  } else if (SelectBack()) {
    localState = LocalState::BACK;
  }
}

bool Common::SelectDiaTab() {
  if (selectHeader_ != HeaderButton::HEADER_DIA_TAB) return false;
  InitHeader();
  return true;
}

bool Common::SelectHealStamina() {
  if (selectHeader_ != HeaderButton::HEADER_HEAL_STAMINA) return false;
  InitHeader();
  return true;
}

bool Common::SelectBack() {
  if (selectHeader_ != HeaderButton::HEADER_BACK) return false;
  InitHeader();
  // The sound comes once; further back steps are silent until InitPushState. SetPushState silences
  // it beforehand.
  if (!std::exchange(bPushBackButton, true)) PlaySe(Se::CANCEL);
  return true;
}

void Common::InitSelect() {
  InitFooter();
  InitHeader();
}

// Also lets the back button work again, as TapBack refuses while a tab is chosen.
void Common::InitFooter() {
  selectFooter_ = FooterButton::FOOTER_NONE;
  selectedFooterFlag_ = false;
}

void Common::InitHeader() {
  selectHeader_ = HeaderButton::HEADER_NONE;
  selectedHeaderFlag_ = false;
}

// --- The marks on the tabs ---

Common::ButtonParam& Common::Tab(std::string_view name) {
  // The name must be one from TABS: the lookup would create an empty tab, with no nodes behind it,
  // for another.
  return footerButtonDict[std::string(name)];
}

void Common::SetFooterButtonOn(std::string_view name) {
  Tab(name).ActiveFocus(true);
}

void Common::SetFooterButtonAllOff() {
  footerButtonDict.ForEach([](const auto&, ButtonParam& tab) { tab.ActiveFocus(false); });
}

void Common::SetFooterBadgeOn(std::string_view name) {
  Tab(name).ActiveBadge(true);
}

void Common::SetFooterBadgeOff(std::string_view name) {
  Tab(name).ActiveBadge(false);
}

void Common::SetFooterBadgeAllOff() {
  footerButtonDict.ForEach([](const auto&, ButtonParam& tab) { tab.ActiveBadge(false); });
}

void Common::SetFooterFilterOn(std::string_view name) {
  Tab(name).ActiveFilter(true);
}

void Common::SetFooterFilterOff(std::string_view name) {
  Tab(name).ActiveFilter(false);
}

void Common::SetFooterFilterAllOff() {
  // Opens the shop tab too, whatever UpdateOperationFilter has decided before.
  footerButtonDict.ForEach([](const auto&, ButtonParam& tab) { tab.ActiveFilter(false); });
}

// Lights no tab when the running step has no row in TABS; the missions count as part of the home
// page. A forced focus stays untouched until ResetForceFooterSelect, which relights nothing
// itself.
void Common::setFooterScene() {
  if (bFooterOverridden) return;
  SetFooterButtonAllOff();
  const Main::Step step = Main::step_ == Main::Step::MISSION ? Main::Step::MYPAGE : Main::step_;
  for (const TabKind& kind : TABS) {
    if (kind.step == step) SetFooterButtonOn(kind.name);
  }
}

void Common::SetForceFooterSelect(std::string_view name) {
  if (!footerButtonDict.Contains(name)) return;
  // Set before the early return, so that a tab that is already lit is held as well.
  bFooterOverridden = true;
  if (Tab(name).m_IsButtonFocus) return;
  SetFooterButtonAllOff();
  SetFooterButtonOn(name);
}

// Moves the focus without holding it: the next setFooterScene replaces it unless a forced focus is
// on. A button without a row leaves all tabs unlit.
void Common::SetChangeSpotTag(FooterButton button) {
  SetFooterButtonAllOff();
  for (const TabKind& kind : TABS) {
    if (kind.button == button) SetFooterButtonOn(kind.name);
  }
}

void Common::UpdateOperationFilter() {
  Tab(FooterName::SHOP).ActiveFilter(!UserData::Get()->IsShopOpened());
}

// The copy is not in footerButtonDict, so later changes of focus, filter or badge do not reach it.
// Size and position are set by hand because the layout no longer does so.
Ref<Node> Common::CopyFooterButton(std::string_view name) {
  const Ref<Node> tab = Tab(name).m_Tab, copy = Clone(tab);
  copy->GetOrAdd<LayoutElement>()->SetIgnoresLayout(true);  // the other tabs keep their places
  copy->SetWidth(tab->Width());
  copy->SetHeight(tab->Height());
  copy->SetPosition(tab->Position());
  return copy;
}

// A hidden tab keeps its room, or its neighbours would close up.
void Common::SetActiveFooterButton(std::string_view name, bool isActive) {
  const Ref<CanvasGroup> group = Tab(name).m_Tab->GetOrAdd<CanvasGroup>();
  group->SetAlpha(isActive ? 1 : 0);
  group->SetCatchesTouches(isActive);
}

}  // namespace game
