// The header and footer that the screens of a scene share: title and back button, jewels and LP, seven tabs.
//
// A tap changes no screen. It is kept until the running screen asks (SubScene::ProcCommon); a tap on a tab
// even until the home scene has changed its screen, so that a second one is ignored.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "game/player/data/JumpStatus.h"
#include "game/util/Callbacks.h"

namespace engine {
class Image;
class Label;
class SkeletonGraphic;
}  // namespace engine

namespace game {

class UIOCommonButton;

class Common : public engine::Living {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Node = engine::Node;

  static constexpr int MAX_VALUE = 9999999;  // no larger number is shown

  enum class FooterButton {
    FOOTER_NONE = 0,
    FOOTER_MYPAGE = 1,
    FOOTER_STORY = 2,
    FOOTER_CHARA = 3,
    FOOTER_QUEST = 4,
    FOOTER_CARD = 5,
    FOOTER_GACHA = 6,
    FOOTER_MENU = 7,
    FOOTER_SHOP = 8,
  };
  enum class HeaderButton { HEADER_NONE = 0, HEADER_DIA_TAB = 1, HEADER_HEAL_STAMINA = 2, HEADER_BACK = 3 };

  using Status = JumpStatus;
  // What a button of the header asks of the running screen.
  struct LocalState {
    static constexpr int DEFAULT = 0, BACK = 1, DIA_SHOP = 2, HEAL_STAMINA = 5;
  };
  struct FooterName {
    static constexpr char HOME[] = "Home", CARD[] = "Card", STORY[] = "Story", QUEST[] = "Quest",
                          GACHA[] = "Gacha", SHOP[] = "Shop", MENU[] = "Menu";
  };

  // A tab of the footer. Under a filter it is closed: it shows neither focus nor badge.
  struct ButtonParam {
    ButtonParam() = default;
    ButtonParam(Node& tab, FooterButton button, int jump);
    void ActiveFocus(bool isActive);
    void ActiveFilter(bool isActive);
    void ActiveBadge(bool isActive);

    FooterButton footerButton = FooterButton::FOOTER_NONE;
    int status = Status::NONE;
    Ref<Node> m_Tab;
    Ref<UIOCommonButton> m_Button;
    Ref<Node> m_ButtonOnObj, m_ButtonOffObj;
    Ref<Node> m_FilterObj, m_BadgeObj, m_PressCoverObj;
    bool m_IsButtonFocus = false, m_IsFilterActive = false, m_IsBadgeActive = false;
  };

  // --- Common.cpp: the template, the title, which parts are shown ---

  explicit Common(Node* parent);
  ~Common() override;
  void Dispose();

  std::string SceneName;
  Ref<engine::CanvasGroup> CommonCanvasGroup;  // of the canvas around it; the scene sets it
  bool GachaPointFlag = true;
  bool isButtonActive = true;  // off while screens change
  bool m_IsActiveVisitIcon = true, m_IsActivePracticeIcon = true;
  std::vector<Ref<Node>> SafeRectTransforms;  // to keep inside the safe area

  void SetSceneName(std::string name, bool isTitleAnim);
  void SetSceneNameAndAnimIn(std::string name);
  void SetActiveTitle(bool isActive);
  void SetActiveTitleLabel(bool isActive);
  void SetActiveHeader(bool isActive);
  void SetActiveFooter(bool isActive);
  void SetCommonActive(bool isActive);  // only whether it takes input
  void SetCommonFilter(bool isActive);

  void ChangeHeaderShort();   // jewels and LP; so it begins
  void ChangeHeaderNormal();  // and money
  void ChangeHearderGacha();  // jewels by kind
  void ChangeHeaderPractice();

  void HeaderLeftAnimIN(bool force = false);
  void HeaderLeftAnimOUT(bool force = false);
  engine::Step HeaderLeftAnimOUT2(bool force = false);
  void HeaderLeftAnimDefaultIN();
  void HeaderLeftAnimDefaultOUT();
  engine::Step HeaderLeftAnimInEnd();
  void HeaderLeftAnimIn();
  void HeaderLeftAnimOut();
  void HeaderRightAnimIn();
  void HeaderRightAnimOut();

  void TiketDrawFlag(bool) {}  // the panel of tickets has a header of its own
  void SetTiketDraw(int) {}

  // --- CommonButtons.cpp: taps, and the marks on the tabs ---

  int localState = LocalState::DEFAULT;

  void SceneChangeCheck(int& status);
  bool SelectMypage() const { return selectFooter_ == FooterButton::FOOTER_MYPAGE; }
  bool SelectStory() const { return selectFooter_ == FooterButton::FOOTER_STORY; }
  bool SelectQuest() const { return selectFooter_ == FooterButton::FOOTER_QUEST; }
  bool SelectCard() const { return selectFooter_ == FooterButton::FOOTER_CARD; }
  bool SelectGacha() const { return selectFooter_ == FooterButton::FOOTER_GACHA; }
  bool SelectMenu() const { return selectFooter_ == FooterButton::FOOTER_MENU; }
  bool SelectShop() const { return selectFooter_ == FooterButton::FOOTER_SHOP; }
  // True once for each tap.
  bool SelectDiaTab();
  bool SelectHealStamina();
  bool SelectBack();
  void InitSelect();
  void InitFooter();
  void InitHeader();
  void InitPushState() { bPushBackButton = false; }
  void SetPushState() { bPushBackButton = true; }
  void ResetLocalState() { localState = LocalState::DEFAULT; }
  void setSkipScenes(int status) { skipScenes_ = {status}; }  // whose tabs ignore taps
  void skipScenesClear() { skipScenes_.clear(); }

  // Tabs are named as in FooterName.
  void SetFooterButtonOn(std::string_view name);
  void SetFooterButtonAllOff();
  void SetFooterBadgeOn(std::string_view name);
  void SetFooterBadgeOff(std::string_view name);
  void SetFooterBadgeAllOff();
  void SetFooterFilterOn(std::string_view name);
  void SetFooterFilterOff(std::string_view name);
  void SetFooterFilterAllOff();
  void setFooterScene();  // lights the tab of the running home step
  void SetForceFooterSelect(std::string_view name);
  void ResetForceFooterSelect() { bFooterOverridden = false; }
  void SetChangeSpotTag(FooterButton button);
  void UpdateOperationFilter();
  Ref<Node> CopyFooterButton(std::string_view name);  // for the guide to point at
  void SetActiveFooterButton(std::string_view name, bool isActive);

  // --- CommonValues.cpp: the numbers and marks, from the player's state ---

  void SetUpdate(bool update) { isUpdateFlag = update; }
  void GageUpdate(bool update) { GageUpdateFlag = update; }
  void UpdateUserData();
  void UpdateStamina();
  void UpdateVisitIcon();
  void UpdatePracticeIcon();

  // What draw screens show of jewels, friend points and tickets.
  class GachaPoint {
   public:
    explicit GachaPoint(Node* panel);
    void SetDraw(int Coin, int Mc, int payment, int fp);
    void SetTiketDraw(int Tiket);
    void SetGachaDiaButton(SimpleFunc func);
    void SetGachaDiaButtonActive(bool isActive);
    void SetDiaGacha(bool isDia);  // else friend points
    void TiketDrawFlag(bool isActive);

   private:
    Ref<Node> diaObj, TiketObj, DiaButtonObj;
    Ref<engine::Label> dia, Classification, fp, Tiket;
    Ref<UIOCommonButton> DiaButton;
  };

 private:
  void InitLoad(Node* parent);
  void BindHeader();
  void ShowHeader(const Node* shown);
  void BindFooter();
  void ButtonSet();
  void SetTap(std::string_view path, SimpleFunc tap);
  void TapFooterButton(const std::string& name);
  void TapHeaderButton(HeaderButton button);
  void TapBack();
  engine::Step TapFooter(std::string name);  // the flash on the tab
  ButtonParam& Tab(std::string_view name);
  void UpdateBadges();
  void SetFooterBadge(std::string_view name, bool isOn);
  void ShowStamina(const std::string& amount, float share);

  Ref<Node> commonPrefabObj_;
  Ref<engine::Label> m_HeaderTitleText;
  Ref<engine::CanvasGroup> TitleBaseCGp_, TopLeftCGp_;
  Ref<engine::Animator> HeaderLeftAnim, headerLeftTitleAnim_, headerLeftBackAnim_, headerRightAnim_;
  Ref<Node> commonHeaderNormalRect_, commonHeaderMemberRect_, commonHeaderDiaShopRect_,
      commonHeaderPracticeRect_;
  Ref<Node> commonHeaderMemberBaseTf;  // the half of the member header that is shown
  Ref<engine::Label> m_DiaShopCoinText, m_DiaShopPaymentText, m_DiaShopMcText;
  Ref<Node> m_FilterObj;
  Ref<engine::SkeletonGraphic> m_FooterSpine;
  engine::Routine m_TapFooter;
  Ref<Node> m_VisitObj, m_PracticeObj;
  Ref<engine::Label> m_PracticeText;

  FooterButton selectFooter_ = FooterButton::FOOTER_NONE;
  bool selectedFooterFlag_ = false;
  bool bFooterOverridden = false;  // a focus that no change of the step touches
  HeaderButton selectHeader_ = HeaderButton::HEADER_NONE;
  bool selectedHeaderFlag_ = false;
  double m_LastBack = -1;        // when the back button was last pressed
  bool bPushBackButton = false;  // the back button has made its sound
  std::vector<int> skipScenes_;
  engine::OrderedMap<std::string, ButtonParam> footerButtonDict;
  bool isUpdateFlag = false, GageUpdateFlag = false;
};

}  // namespace game
