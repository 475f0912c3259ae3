// The draws on offer: a list of cases at the side, and for the one on show its backgrounds, its texts and up
// to four buttons. GachaId says which case opens first.
//
// The server draws and tells the new amounts; only in the first run the cards are drawn here. The screen
// keeps nothing from one visit to the next, so it answers a list that is out of date by opening anew.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/frame/ParallelScene.h"
#include "game/gacha/effect/BloomingDialogList.h"
#include "game/gacha/parts/GachaButton.h"
#include "game/gacha/parts/GachaLists.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/gacha/rules/GachaPrizes.h"
#include "game/ui/SlideArea.h"

namespace engine {
class SkeletonFigure;
}

namespace game {

class DrawGachaEffect;
class GachaResultDialog;
class ScrollRectEx;

class Gacha3 : public ParallelScene {
 public:
  using DailyScout = recruit::DailyScout;
  using gachaDialogBase = recruit::gachaDialogBase;

  // --- Gacha3.cpp: the parts, coming and going ---

  static void Describe(engine::Description& description);
  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return true; }
  Step EndDrive() override;
  void Release() override;
  void SetActiveThisScene(bool isActive) override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;
  void OnUpdate() override;
  void OnAfterFrame() override;

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;
  using Goods = MGachaGoods::One;
  using Ticket = recruit::GachaTicketSelect::TicketItemList;
  template <class T>
  using StepOf = engine::StepOf<T>;

  enum class GachaSelectExec {
    NONE = 0,
    BACK = 1,
    ADD_DIA = 2,
    HISTORY = 3,
    DETAIL = 4,
    BONUS_LIST = 5,
    RATIO = 6,
    TOKUTEISHOUTORIHIKI = 8,
    PLAY_TICKET = 9,
    PLAY = 10,
    MOVIE = 11,
    POINT = 12,
    BIRTHDAY_POINT = 13,
    RIGHT_BG_IMAGE = 15,
    LEFT_BG_IMAGE = 16,
  };
  enum class BuckScroll { NONE = 1, LEFT, RIGHT, LEFT_START, RIGHT_START };
  enum class GachaResult { FAILED, SUCCESSED };

  void BindDialogs(const Node& canvas);
  void BindCaseParts(const Node& mask);
  void BindCommands(const Node& mask);
  void CreateCommon();
  void SetDepth();
  void DialogActive(bool isActive);
  Step FadesAnimWait(std::string animName);
  void ResetWipeSpineParent();
  recruit::ShowPicture Pictures();

  AssetLoader m_GachaSvrAssetMgr;  // the root's: it outlasts the screen when that opens anew
  Ref<Node> blurCamera_, backGroundObj, gachaDialogBg, WipeParentObject;
  Ref<engine::SkeletonFigure> WipeSpine;
  Ref<engine::CanvasGroup> SceneCanvasGroup;
  std::vector<Ref<engine::Animator>> FadeAnim;
  bool isNext = false;  // ready to be seen

  // --- Gacha3Cases.cpp: the list, its banners, the texts of the case on show ---

  int InitGachaSelect();  // these three give the banner of the case to open on, or -1
  int UpdateGachaIDAndGoods(int InitGachaId = -1);
  int CreateBannerObject();
  int FirstCaseWanted();
  void UpdateGachaIDAndGachaGoodsList();
  void ReleaseScrollGachaBanners();
  void UpdateBannerLabel();
  void SetDailyFreeAnim(bool plays);
  int BannerIndex();
  void FollowBanners();
  void UpdateIndex();
  int CaseOnShow() const;  // 0 when none is listed
  void OnChangeSelectedGachaIDIndex();
  void UpdateLogoAndMovieAndDescription();
  std::string DateLine(const MGachaCase::One& row) const;
  void UpdateDiaDisp();

  std::vector<int> gachaIDs_;
  engine::OrderedMap<int, std::vector<int>> gachaGoodsIDs_;  // by case
  int selectedGachaIDIndex_ = 0;
  int jumpGachaId = -1;
  std::optional<Date> CB_Time;
  std::vector<recruit::GachaBanner> gachaBanners;
  engine::TemplatePtr CopyBaseGachaBana;
  Ref<Node> BannerParent;
  Ref<ScrollRectEx> BannerScrollRectEx;
  bool isInit = false;  // the list has been laid out, so that its index counts
  int isInitIndex = 0, PreIndex = 0;
  bool isIndexChangeSoundFlag = false;
  std::optional<recruit::MainArea> mainArea;
  Ref<engine::RawImage> logoRawImage_;
  Ref<Node> withDateDescriptionRect_, withoutDateDescriptionRect_;
  Ref<UIOCommonButton> provideButton_;
  Ref<engine::Label> paidDiaText_, freeDiaText_, friendPointText_;

  // --- Gacha3Buttons.cpp: the buttons, and the counters above them ---

  void UpdateGachaGoodsButtonGachaGoodsIDs();
  void UpdateCounters();
  void OnSelectGachaGoodsButton(int selectedIdx);
  void TakeSelection();

  std::vector<recruit::GachaButton> gachaButton;
  recruit::ButtonGoods gachaGoodsButtonGachaGoodsIDs_{};
  int selectedGahcaGoodsIDIndex_ = 0;
  std::optional<recruit::FriendPt> FriendPtObj;
  std::optional<recruit::PtExchange> PtExchangeObj;
  std::optional<recruit::BirthdayExchange> BirthdayExchangeObj;

  // --- Gacha3Backgrounds.cpp ---

  void InitEvent();
  void SetGachaBg();
  void upDateBuckImg();
  int BackgroundIn(int slot) const;
  void ShowBackground(int slot, int bg_id, const engine::PicturePtr& picture);
  void SetBackScroll(BuckScroll type);
  void UpdateBackgrounds();
  Step MoveBgImage();
  Step GachaMovieStep();

  std::array<Ref<engine::Image>, 3> m_StillBg;  // the one before, the one on show, the next
  std::array<int, 3> m_StillBgId{-1, -1, -1};
  std::vector<int> activeSlot;  // the backgrounds of the case
  int ImgNum = 0;
  BuckScroll ScrollType = BuckScroll::NONE;
  float updateNextImageTime = 0;
  SlideArea BgSlideArea;

  // --- Gacha3Commands.cpp: the main loop ---

  Step GachaSelectStep();
  Step EnterStep();
  void AskHeader();
  Step ExecStep(GachaSelectExec exec);
  Step JewelShopStep();
  Step GachaHistoryStep();
  Step DetailStep();
  Step BonusListStep();
  Step RatioStep();
  Step NoticeStep(std::string text);  // with one button
  void OpenAnew();

  GachaSelectExec gachaSelectExec_ = GachaSelectExec::NONE;
  int selectGachaID_ = 0, selectGachaGoodsID_ = 0;  // of the running command
  std::int64_t SvrUnixTime = 0;                     // when the loop began
  int m_SubscVersion = -1;                          // likewise
  std::optional<recruit::GachaHistory> gachaHistory;
  bool isHistoryLock = false;  // its rows are up to date

  // --- Gacha3Confirm.cpp: before anything is spent ---

  Step CheckSubscriptionVersion(Row<Goods> master);
  Step PassErrorStep();
  StepOf<bool> ConfirmDialogStep();
  std::optional<Step> RefusalOf(const Goods& goods);
  StepOf<bool> ConfirmSpending(Row<Goods> goods);
  Step LackStep(recruit::GachaLackJewel* dialog, int held, int price);
  StepOf<bool> Ask(recruit::NormalDialog* dialog);
  StepOf<bool> Ask(recruit::ChoiceDialog* dialog, const char* okSound, std::string heading,
                   std::string refusal);

  std::optional<recruit::GachaLackJewel> gachaLackJewel, gachaLackPaidJewel;
  std::optional<recruit::GachaSpendJewelCheck> gachaSpendJewelCheck;
  std::optional<recruit::GachaSpendPaidJewelCheck> gachaSpendPaidJewelCheck;
  std::optional<recruit::GachaSpendFriendPtCheck> gachaSpendFriendPtCheck;

  // --- Gacha3Draw.cpp: the server's draw ---

  Step PlayCommandStep();
  StepOf<bool> TakeTodaysSelection();
  Step FollowTheDay();
  Step PlayStep();
  Step ChooseBenefit(Row<Goods> goods);
  void BeginDraw();
  Step GachaReady();
  Step DrawFailedStep(Row<Goods> goods);
  Step OutOfDateStep();
  Step CountDraw(Row<Goods> goods);
  void TakeReply(const JSON2Object& reply);
  static void TakePurse(const JSON2Object& reply);
  static void TakeItems(const JSON2Object& reply);
  static void GiveCard(int slot, int card_id, int blooms);
  void SetGachaResult(const JSON2Object& obj, bool takesMoney = false);
  int TakeCards(const JSON2Object& reply);  // gives how many have bloomed
  static void ReportBlooms(const JSON2Object& reply, bool onlyFirst);

  GachaResult gachaResult_ = GachaResult::FAILED;
  std::vector<recruit::GetGacha> GetGachaLists;
  std::vector<recruit::GachaCard> resultCards_;
  engine::OrderedMap<int, int> start_blooming;  // by card, before the draw
  BloomingDialogList bloomingDialog;
  int selectSubscId = 0, benefit = 0;  // of the pass that pays
  bool gachaReplay_ = false;

  // --- Gacha3Results.cpp: showing what was drawn ---

  struct GachaResultImg {
    std::string address;
    engine::TexturePtr Img;
  };
  Step GachaOutEffect(bool isEffectOnly);
  StepOf<Ref<DrawGachaEffect>> BusStep();
  Step RevealStep(Ref<DrawGachaEffect> bus);
  Step ResultStep();
  Step ResultPointStep();
  StepOf<Ref<GachaResultDialog>> OpenResult(bool RunOk);
  StepOf<bool> RunResult(Ref<GachaResultDialog> dialog);  // false when the player has gone elsewhere
  void CloseResult(GachaResultDialog* dialog);
  void InitResult(GachaResultDialog& dialog);
  bool CheckOmake() const;
  void SelectUnlimitedTwin();
  Step LoadCardImage();
  void UnLoadCardImg();

  std::vector<GachaResultImg> cardImg;

  // --- Gacha3Tutorial.cpp: the first run's draw ---

  void BindTutorial();
  void SetTutorialMode();
  void TutorialBeforePlayGacha();
  Step TutorialDrawStep();
  StepOf<bool> TutorialChoiceStep(Ref<GachaResultDialog> dialog);  // false to look at the result again
  Step TutorialCommitStep();
  void CheckTutorialQuitGacha();

  bool isTutorialGachaMode_ = false;
  int tuto_gacha_id = 0;  // of the goods
  Ref<Node> tutorialFilterCanvas_, tutorialGachaButtonObj_;
  Ref<engine::Image> TutoSafeImage;  // keeps fingers off the banners

  // --- Gacha3Points.cpp: draw points and birthday items ---

  Step PointStep();
  StepOf<bool> ConfirmExchange();
  Step CardPointSelectStep(std::vector<int> Card_ids, bool isSelectTicket);
  StepOf<bool> PointChangeConnect(int prize_id);  // false when the screen opens anew
  Step CheckCeilScoutPt(int selectedGachaID, int beforeScoutPt);
  Step BirthdayPointStep();
  Step GachaConvDialog();

  int point_select_card = 0;
  std::optional<recruit::GachaPointSelectCheck> gachaPointSelectCheck;
  std::optional<recruit::GachaPointExchangeDialog> m_GachaPointExchangeDialog;

  // --- Gacha3Tickets.cpp ---

  Step TicketStep();
  StepOf<bool> ChooseTicket(std::vector<Ticket> tickets);
  Step HowToSelectGachaStep();
  Step OrdinaryTicketStep(Ticket ticket);
  Step SelectTicketStep(Ticket ticket);
  StepOf<bool> ConfirmTicket(Ticket ticket);
  StepOf<bool> ConfirmTicketCount(Ticket ticket);
  // False when the screen opens anew, as the offer has changed meanwhile.
  StepOf<bool> IsStillOffered(Step call, bool mayExpire);
  StepOf<bool> TicketGacha(Step call, bool mayExpire);  // likewise

  std::optional<recruit::GachaTicketSelect> gachaTicketSelect;
  std::optional<recruit::GachaSpendTicketCheck> gachaSpendTicketCheck;
  std::optional<recruit::GachaSpendCountTicketCheck> gachaSpendCountTicketCheck;
};

}  // namespace game
