// The home screen, to which the player comes back from everywhere: the chosen cards as large pictures or
// films, what their characters say, the rank, what waits to be looked at, and banners.
//
// Each entry into the home tab makes a new one. StartDrive asks the server what the day brings, Drive shows
// the screen and serves the player until m_CommonStatus says where to go.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Films.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/ParallelScene.h"
#include "game/home/data/MMypageVoice.h"
#include "game/home/data/MypageBanner.h"
#include "game/player/data/Events.h"
#include "game/server/calls/FriendCalls.h"
#include "game/ui/SlideArea.h"

namespace game {

class HaveCard;
class MovieSurveillance;
class StoryBg;
class UIOCommonButton;
struct MEventListOne;
struct MGachaGoodsOne;
struct MStorySubEventDataOne;

class Mypage : public ParallelScene {
 public:
  // What buttons and fingers ask for. The loop of MainStep serves one after the other.
  enum class MypageExec {
    NONE = 0,
    MOVE_BIRTHDAY = 1,
    MOVE_MISSION = 2,
    MOVE_PRESENTBOX = 3,
    MOVE_NEWS = 4,
    MOVE_USER = 5,
    MOVE_MYPAGESETTING = 6,
    MOVE_PROFILE = 7,
    MOVE_DEBUG = 8,
    LEFT_MOVE_BG_IMAGE = 9,  // a finger moves to the left: the next card comes
    RIGHT_MOVE_BG_IMAGE = 10,
    LEFT_TAP_BG_IMAGE = 11,  // the arrow that does the same
    RIGHT_TAP_BG_IMAGE = 12,
    LEFT_MOVE_BANNER_IMAGE = 13,
    RIGHT_MOVE_BANNER_IMAGE = 14,
    LEFT_TAP_BANNER_IMAGE = 15,
    RIGHT_TAP_BANNER_IMAGE = 16,
    MESSAGE_CHANGE = 17,
    BUTTON_BASE_OPERATION_OPEN = 18,
    BUTTON_BASE_OPERATION_CLOSE = 19,
    DIA_SHOP = 20,
    HEAL_STAMINA = 21,
    FULL_SCREEN = 22,
    IN = 23,
    OUT = 24,
    EVENT_JUMP = 25,
    MONTHLY_PASS_SHOP = 26,
    SURVEY = 27,
  };

  Mypage();
  ~Mypage() override;

  // --- MypageScreen.cpp: its parts, how it comes and goes, the view without buttons ---

  Step Drive() override;
  Step EndDrive() override;
  Step SlideIn_() override;
  Step SlideOut_() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step Wait_() override;
  void Release() override;
  void SetActiveThisScene(bool isActive) override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonNotesActive() const override { return true; }

  // --- MypageStart.cpp ---

  Step StartDrive() override;

  // --- MypageLoop.cpp ---

  void setScene(MypageExec exec) { mypageExec_ = exec; }
  void resScene(MypageExec exec) { rec_mypageExec_ = exec; }  // for the next pass

 protected:
  void SetUp() override;

 private:
  // --- MypageScreen.cpp ---

  void BindBlocks();
  std::vector<Ref<engine::Animator>> Blocks() const;  // they come and go together
  void BindBanners();
  void BindCards();
  void InitMainStep();
  void BindButtons();
  Step FadeIn();
  Step FadeOut();
  Step UIFadeIn();
  void PlayOut();                     // what UIFadeIn has brought
  void setCommonDrawFlag(bool flag);  // false: nothing but the card

  Ref<engine::CanvasGroup> SceneCanvasGroup, m_homeCanvasGroup;
  Ref<engine::Node> FilterCanvas;  // shown while the buttons are away; a tap brings them back
  Ref<engine::Button> FilterButton;
  Ref<engine::Node> m_DebugObj;  // may be missing
  Ref<engine::Node> FrontCanvas;
  Ref<engine::Camera> RankCamera, FrontCamera;
  Ref<engine::Animator> LeftTopAnim, OptionAnim, LeftMiddleAnim, BottomLeftHukidashiAnim, RightTopAnim,
      RightToBannerAnim, RightMiddleAnim, BottomRightBannerAnim, m_SurveyAnim;
  Ref<UIOCommonButton> m_btn_rank, m_btn_okini, m_btn_zenga;
  Ref<engine::Button> m_btn_birthday, m_btn_mission, m_btn_oshrase, m_btn_present;
  Ref<engine::Button> m_btn_still_swipe_l, m_btn_still_swipe_r;
  std::vector<std::unique_ptr<MovieSurveillance>> movieSurveillances;
  bool m_isButtonActive = false;  // taps count: not before the screen is ready, nor while a command runs

  // --- MypageGuide.cpp: what the first run shows of this screen ---

  Step Tutorial_NavigationQuest();
  Step Tutorial_NavigationMission();
  Step Tutorial_NavigationGift();
  Step ReviewStep();
  Step PointAtButton(Ref<engine::Button> button);

  // --- MypageStart.cpp: what the server tells at each entry, and the daily login ---

  Step InFrontStep(Step screen);  // of a home screen that is not ready
  Step GetItemShopStep();
  void LoadMarks();
  Step LoginCheck();
  Step LoginBonusCheckStep();
  Step PlayerBirthdayStep(bool isFirst);
  Step CampaignStoryStep();
  Step LoginBenefitStep();
  Step FreePracticeStep();
  Step CheckSurveyConnect();
  void UpdateSurvey();

  std::optional<DBConnect::FriendRewardData> m_FriendReward;
  std::vector<records::RankingEventReward> m_EventRewardList;
  Ref<UIOCommonButton> m_SurveyButton;
  Ref<engine::RawImage> m_SurveyImage;
  int m_SelectSurveyID = 0;

  // --- MypageBadges.cpp: the rank, and how much waits behind each button ---

  struct Badge {
    void Bind(const engine::Node& button);
    void Show(int count);  // none for 0

    Ref<engine::Node> m_Count, m_New;
    Ref<engine::Label> m_Text;
  };

  void setNewMarkuio();
  void UpdateBDBadge();
  void UpdateCommon();
  static bool IsCheckBirthday();  // the player's, today
  static int CountNoReadBDEvent();

  Badge m_ui_badge_present, m_ui_badge_mission, m_ui_badge_news, m_ui_badge_birth;
  Ref<engine::Label> m_txt_rank, m_txt_rank_next, m_txt_name;
  Ref<engine::Image> m_ui_rank_gage_bar;

  // --- MypageLoop.cpp: the loop, and where banners lead ---

  Step MainStep();
  Step OpeningStep();
  Step OneTimeGuideStep();
  Step PassStep();    // once a frame
  Step CommonStep();  // header and footer
  Step QuitStep();
  Step MoveStep(Step movement);
  Step TurnBannerStep(int direction);
  Step MovieEndStep();
  Step MovieFailedStep();
  Step ExecStep(MypageExec exec);
  Step BannerJumpStep();
  void OpenBalloon();

  MypageExec mypageExec_ = MypageExec::NONE, rec_mypageExec_ = MypageExec::NONE;
  bool m_IsEnd = false;            // the loop is over
  bool m_IsBackPressed = false;    // while something moved
  bool m_IsMissionSilent = false;  // the player comes back to the missions
  std::int64_t AutoBannerTime;     // when the banners turned last, in seconds

  // --- MypageSteps.cpp: windows and screens that the loop opens ---

  Step FriendBonusStep();
  Step CheckEventEndStory();
  StepOf<bool> IsEventStoryRead(Row<MEventListOne> event, Row<MStorySubEventDataOne> story);
  Step EventRewardDialogStep();
  Step GachaPointDialogStep();
  static std::string ComingGachaNotice(std::vector<Row<MGachaGoodsOne>> goods, int points);
  Step MonthlyRecommendStep();
  Step BigBannerStep();
  Step EventJumpStep();
  Step EventStep(Row<MEventSchedule::One> run);
  Step SurveyStep(int id);
  Step MissionStep();
  Step NewsStep();
  Step GiftStep();
  Step MyPageSettings();
  Step MyProfileStep();
  Step MonthlyPassStep();
  Step UpdatePresentBox();
  Step RefreshCardStep();  // after a screen that may have changed cards or settings

  // --- MypageCards.cpp: the cards and their films, the next ones ready on both sides ---

  static constexpr int CANVAS_NUM = 3, STILL_LEFT = 0, STILL_CENTER = 1, STILL_RIGHT = 2;
  static constexpr float STILL_WY = 750;
  static constexpr int MOVIE_WIDTH = 1334, MOVIE_HEIGHT = 750;

  struct Still {
    Ref<StoryBg> m_StoryBg;
    // Below four stars: the character before the place that the player has chosen.
    Ref<engine::Node> m_NCanvasObj;
    Ref<engine::RawImage> m_NPatternRImg, m_NCharaRImg;
    // From four stars on, and for cards of one picture: up to four layers.
    Ref<engine::RawImage> m_SSRBgImg, m_SSRCharaRImg, m_SSRFrontRImg, m_SSREffectRImg;
    Ref<engine::Node> m_bg_movie_rect;
    Ref<engine::VideoPlayer> m_bg_movie_player;
    Ref<engine::RawImage> m_bg_movie_image;
  };
  struct Layer {
    Ref<engine::RawImage> image;
    std::string address;
  };
  static constexpr std::size_t LAYERS = 4;  // the most that a card has
  using CardPtr = std::shared_ptr<HaveCard>;

  void setActiveSlot();
  CardPtr CardAt(int position) const;
  CardPtr CenterCard() const { return CardAt(STILL_CENTER); }
  static bool IsRare(const HaveCard& card);
  static bool IsSmall(const HaveCard& card);
  Step UpdateCharacterImg();
  Step UpdateBackgroundImg();
  Step LoadBackground(int position);
  Step ReadCharacter(int Index, CardPtr card);
  std::vector<Layer> LayersOf(int position, const HaveCard& card) const;
  static void ShowStill(const Ref<engine::RawImage>& image, const engine::TexturePtr& picture);
  void ClearStill(int position);
  void SetCenterBgImage(bool bEnable);
  void ShowSparkle(bool isActive);
  void ShowArrows();

  // --- MypageMovies.cpp ---

  static bool IsMovieCard(const HaveCard& card);
  static FilmFile MovieOf(const HaveCard& card);
  bool IsMovieShown() const;  // in the centre
  bool IsOneShotMovie() const { return IsMovieShown() && !m_isMovieLoop; }
  Step LoadCharacterMovie();
  Step LoadCharacterMovie(CardPtr card, std::string* filename);
  Step FetchMovie(FilmFile film);
  Step PlayCenterMovie();
  Step LateMovieStep();
  Step PlayMovie(int position, CardPtr card);
  void HideMovie(int position);
  Step MovieWhiteOutIn();

  // --- MypageSwipe.cpp: from one card to the next, and the fingers on cards and banners ---

  Step ChangeBackground(MypageExec value);
  Step SlideCards(int side);  // from which the new one comes
  void SetEventBanner(engine::EventTrigger* trigger, SlideArea* slideArea, bool isGB_);
  void SetListScroll(engine::EventTrigger* trigger, SlideArea* slideArea, bool isBG_);
  void setNextImage(bool Right, bool isBG);

  std::array<Still, CANVAS_NUM> m_Stills;
  Ref<engine::Image> m_img_movie;  // the frame of the centre's film
  Ref<engine::Animator> m_NCharaAnim, m_DeckListBgAnimator, m_DeckListBgWhiteAnimator;
  Ref<engine::Node> m_WhiteFadeObj, m_DeckListMaskBgObj, m_SSRPariticleObj;
  Ref<engine::ParticleSystem> m_Effect_gacha_SSR_BG;
  engine::PicturePtr m_DefaultSprite;
  std::vector<int> activeSlot;                                    // the cards of the home deck
  int mypageImgNum = 0;                                           // the one in the centre
  std::string CardMovieFilenameCenter, CardMovieFilenameOutSide;  // empty: it is not there
  std::set<std::string> m_MoviesOnTheWay;
  bool m_isMovieEnd = false, m_isMovieLoop = false;
  bool m_hasMovieCome = false;  // since the loop looked last, like the next one
  std::optional<FilmFile> m_FailedMovie;
  bool m_IsBannerPressed = false;  // and has not slid
  bool m_isNextImageSlide = false;
  SlideArea BannerSlideArea, BgSlideArea;

  // --- MypageVoices.cpp: what the character says, and the music ---

  void setHukidashiMessage(bool playVoice);
  void PlaceBalloon(bool isBeside);
  std::string PlayRandomVoice(bool bPlayVoice);
  Step openHukidashiMessage();
  Step closeHukidashiMessage();
  void PlayFooterVoice();
  void PlaySceneMoveVoice(int type);
  void playMypageBgm();
  Step PlayMypageBgm_();

  Ref<engine::Node> m_base_hukidashi;
  Ref<engine::Label> m_txt_hukidashi;
  Row<MMypageVoice::One> PlayedGroupAudio;  // a conversation that goes on with the next tap
  int PlayedVoiceCharaID = -1;
  bool m_IsChangeBgm = false;

  // --- MypageBanners.cpp: the strip that turns, and the strip of events ---

  bool IsForPlayer(const MypageBanner::One& banner) const;
  void SetBannerData();
  void SetBigBannerData();
  void BuildUpBannerPageMarks();
  void UpdateBannerPageMarks();
  void upDateBannerBuckImg();
  void SetNextBannerScene(int banner_id, bool is_big);  // of the strip it is the one in view
  void InitEventBanner();
  void CheckEventBanner();
  void UpdateEventBanner();
  void LoadEventBanner(int eventIndex, int imagIndex);
  Step SlideEventBanner();

  std::vector<Row<MypageBanner::One>> BannerData, BigBannerData;
  int banner_idx = 0;
  int BannerTime = 10;  // seconds from turn to turn
  Ref<engine::Node> m_obj_banner;
  Ref<engine::Animator> m_DeckListBannerAnimator;  // of the strip's mask, which fingers touch
  Ref<engine::Button> m_btn_swipe_r, m_btn_swipe_l;
  std::array<Ref<engine::RawImage>, 3> m_ui_banner_img;  // the one before, the one in view, the next
  Ref<engine::Node> m_banner_page_mark_parent_rect;
  std::vector<Ref<engine::Node>> m_banner_page_mark_objs, m_banner_page_mark_rects;

  Ref<engine::Node> m_EventBannerObj;
  Ref<engine::EventTrigger> m_EventBannerTrigger;
  Ref<engine::Animator> m_EventBannerAnim;
  std::array<Ref<engine::RawImage>, 3> m_EventBannerImg;  // the one in view, the one before, the next
  Ref<engine::Button> m_EventBannerSwipeButtonL, m_EventBannerSwipeButtonR;
  Ref<engine::Label> m_EventEndText;
  Date m_EventCheckDate;
  std::vector<Row<MEventSchedule::One>> m_EventScheduleList;
  int m_EventBannerIndex = 0;
  engine::Routine m_EventBannerTimer;
  SlideArea m_EventSlideArea;
  bool m_IsEventBannerPressed = false;
  bool m_EventBannerSwipeLeft = false, m_EventBannerSwipeRight = false;  // turns that wait
  bool m_EventBannerTapLeft = false, m_EventBannerTapRight = false;
};

}  // namespace game
