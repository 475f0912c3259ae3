/*
 * Binds the home screen to its nodes, turns taps into commands and plays its coming and going.
 * SetUp looks up the parts and hides what has to slide in later. InitMainStep then restores the
 * last card in view and gives the buttons their handlers, which just note a command for the main
 * loop. Drive starts a watcher for each film, fades in, runs MainStep and saves the card in view.
 * Release ends the watchers and frees the pictures, unless another home screen follows.
 */
#include "engine/scene/Description.h"
#include "game/assets/MovieSurveillance.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/home/Mypage.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/DebugFlag.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"
#include "game/util/Pictures.h"

namespace game {

ENGINE_COMPONENT(Mypage);

namespace {

constexpr float SLIDE_TIME = 0.3f;
// The root of the controls. The cards hang under Background instead, so full screen can hide one
// without the other.
constexpr char HOME[] = "UICanvas/safe_area/home";

bool IsGiftGuide() {
  return UserData::Get()->m_TutorialStep == Tutorial::Step::GET_GIFT;
}

}  // namespace

// Counting starts here, so the first banner does not turn before a full BannerTime has passed.
Mypage::Mypage() : AutoBannerTime(Util::CurrentTimeSeconds()) {}
// Defined where MovieSurveillance is a complete type, which its unique pointers need when they are
// destroyed.
Mypage::~Mypage() = default;

// --- The parts ---

void Mypage::SetUp() {
  RaiseCameras();
  // ClearStill takes its texture from this sprite, so it has to be there before the first card is
  // read.
  m_DefaultSprite = Util::LoadDefaultSprite();
  SceneCanvasGroup = Get<CanvasGroup>();
  m_homeCanvasGroup = Need<CanvasGroup>(HOME);
  BindBlocks();
  BindBanners();
  BindCards();

  // Looked up with Find because a scene may lack this node; each later use of m_DebugObj checks it
  // first.
  m_DebugObj = Find("UICanvas/RectMask/Debug");
  if (m_DebugObj) m_DebugObj->SetActive(ConstData::AppMode_DebugOn());
  // Makes it invisible and no more: the node stays active.
  if (m_DebugObj && DebugFlag::Value(DebugFlag::Type::HIDE_DEBUG))
    m_DebugObj->GetOrAdd<CanvasGroup>()->SetAlpha(0);
  FilterCanvas = Need("UICanvas/FilterCanvas");
  FilterButton = FilterCanvas->Need<Button>("FilterButton");
  FilterButton->SetOnClick([this] { setCommonDrawFlag(true); });
  FilterCanvas->SetActive(false);
  FrontCanvas = Need("FrontCanvas");
  RankCamera = Need<Camera>("Camera/RankCamera");
  FrontCamera = Need<Camera>("Camera/FrontCamera");
  // Shown during the gift guide alone. ExecStep takes it away when the present box opens.
  FrontCanvas->SetActive(IsGiftGuide());
}

void Mypage::BindBlocks() {
  const Ref<Node> home = Need(HOME);
  LeftTopAnim = home->Need<Animator>("TopLeft/rank_base");
  OptionAnim = home->Need<Animator>("TopLeft/Option");
  m_btn_zenga = home->Need<UIOCommonButton>("TopLeft/Option/btn_zenga");
  m_btn_okini = home->Need<UIOCommonButton>("TopLeft/Option/btn_okini");
  // Paths here start at the block and not at home, so each block must be bound before its parts.
  m_btn_rank = LeftTopAnim->Need<UIOCommonButton>("Canvas/Place/btn_rank");
  m_txt_rank = m_btn_rank->Need<Label>("rank_base/txt_rank");
  m_txt_rank_next = m_btn_rank->Need<Label>("rank_base/txt_rank_next");
  m_txt_name = m_btn_rank->Need<Label>("rank_base/txt_name");
  m_ui_rank_gage_bar = m_btn_rank->Need<Image>("rank_base/ui_rank_gage_bar");

  RightTopAnim = home->Need<Animator>("TopRight/TopRightButton");
  // Binds a button together with the badge on it.
  const auto bind = [this](const char* name, Ref<Button>& button, Badge& badge) {
    button = RightTopAnim->Need<Button>(name);
    badge.Bind(*button->GetNode());
  };
  bind("btn_birthday", m_btn_birthday, m_ui_badge_birth);
  bind("btn_mission", m_btn_mission, m_ui_badge_mission);
  bind("btn_news", m_btn_oshrase, m_ui_badge_news);
  bind("btn_present", m_btn_present, m_ui_badge_present);
  m_btn_birthday->GetNode()->SetActive(IsCheckBirthday());

  LeftMiddleAnim = home->Need<Animator>("MiddleLeft");
  m_btn_still_swipe_l = LeftMiddleAnim->Need<Button>("btn_left_arrow");
  RightMiddleAnim = home->Need<Animator>("MiddleRight");
  m_btn_still_swipe_r = RightMiddleAnim->Need<Button>("btn_right_arrow");

  BottomLeftHukidashiAnim = home->Need<Animator>("BottomLeft/Hukidashi");
  m_base_hukidashi = BottomLeftHukidashiAnim->Need("base_hukidashi");
  m_txt_hukidashi = m_base_hukidashi->Need<Label>("txt_hukidashi");
  // Shut until the opening decides whether she speaks.
  m_base_hukidashi->SetActive(false);

  m_SurveyAnim = home->Need<Animator>("BottomRight/Survey");
  m_SurveyButton = m_SurveyAnim->Need<UIOCommonButton>("SurveyButton");
  m_SurveyImage = m_SurveyButton->Need<RawImage>("Button/Normal");
  m_SurveyButton->GetNode()->SetActive(false);

  // Off until UIFadeIn, or the blocks would stand in place before sliding in.
  for (const Ref<Animator>& block : Blocks()) block->GetNode()->SetActive(false);
}

// The blocks that come and go together. The banners and the survey are left out because UIFadeIn
// and PlayOut treat them apart.
std::vector<Ref<Animator>> Mypage::Blocks() const {
  return {LeftTopAnim, OptionAnim, LeftMiddleAnim, BottomLeftHukidashiAnim, RightTopAnim, RightMiddleAnim};
}

void Mypage::BindBanners() {
  const Ref<Node> home = Need(HOME);
  BottomRightBannerAnim = home->Need<Animator>("BottomRight/BottomRightBanner");
  m_obj_banner = BottomRightBannerAnim->Need("banner");
  m_btn_swipe_r = m_obj_banner->Need<Button>("swipe/btn_swipe_r");
  m_btn_swipe_l = m_obj_banner->Need<Button>("swipe/btn_swipe_l");
  m_banner_page_mark_parent_rect = m_obj_banner->Need("mark_base");
  m_DeckListBannerAnimator = m_obj_banner->Need<Animator>("banner_mask");
  // The index does not follow the number in the name: index 0 is banner_002.
  const char* const strip[] = {"banner_002", "banner_001", "banner_003"};
  for (std::size_t i = 0; i < m_ui_banner_img.size(); ++i) {
    m_ui_banner_img[i] = m_DeckListBannerAnimator->Need<RawImage>(strip[i]);
  }

  RightToBannerAnim = home->Need<Animator>("TopRight/TopRightBanner");
  m_EventBannerObj = RightToBannerAnim->Need("EventBanner");
  m_EventBannerTrigger = m_EventBannerObj->Need<EventTrigger>("Mask");
  m_EventBannerAnim = m_EventBannerObj->Need<Animator>("Mask");
  for (std::size_t i = 0; i < m_EventBannerImg.size(); ++i) {
    // The nodes count from 1, so index 0 is Banner_1.
    m_EventBannerImg[i] = m_EventBannerAnim->Need<RawImage>(Format("Banner_{0}", i + 1));
  }
  m_EventBannerSwipeButtonL = m_EventBannerObj->Need<Button>("swipe/btn_swipe_l");
  m_EventBannerSwipeButtonR = m_EventBannerObj->Need<Button>("swipe/btn_swipe_r");
  m_EventEndText = m_EventBannerObj->Need<Label>("txt_EventTIme");
}

void Mypage::BindCards() {
  const Ref<Node> cards = Need("Background");
  m_DeckListBgAnimator = cards->Get<Animator>();
  for (int position = 0; position < CANVAS_NUM; ++position) {
    // Position 0 is Canvas1, which makes the centre Canvas2, the node bound again below for
    // touches and effects.
    const Ref<Node> place = cards->Need(Format("Canvas{0}", position + 1));
    Still& still = m_Stills[position];
    still.m_StoryBg = place->Need<StoryBg>("BGCanvas/BG/StoryBG");
    still.m_StoryBg->SetMask(true);
    still.m_SSRBgImg = place->Need<RawImage>("SSRCanvas/Chara/Bg");
    still.m_SSRCharaRImg = place->Need<RawImage>("SSRCanvas/Chara/Chara");
    still.m_SSRFrontRImg = place->Need<RawImage>("SSRCanvas/Chara/Front");
    still.m_SSREffectRImg = place->Need<RawImage>("SSRCanvas/Chara/effect");
    still.m_NCanvasObj = place->Need("NCanvas");
    still.m_NPatternRImg = place->Need<RawImage>("NCanvas/Chara/Pattern");
    still.m_NCharaRImg = place->Need<RawImage>("NCanvas/Chara/Chara");

    const bool isCenter = position == STILL_CENTER;
    const Ref<Node> movie = place->Need(isCenter ? "SSRCanvas/Video/movie" : "SSRCanvas/movie");
    // In the centre the film has a frame node around it, and that one is switched on and off; at
    // the sides the film's own node plays this part. IsMovieShown depends on the centre's frame.
    still.m_bg_movie_rect = isCenter ? place->Need("SSRCanvas/Video") : movie;
    still.m_bg_movie_player = movie->Get<VideoPlayer>();
    still.m_bg_movie_player->SetVolume(FilmVolume());
    still.m_bg_movie_image = movie->Get<RawImage>();
    still.m_bg_movie_rect->SetActive(false);
    // A looping film reaches its end again and again, so it leaves the flag down. The sides need
    // no handler, as PassStep only cares for the centre.
    if (isCenter) still.m_bg_movie_player->SetOnEnd([this] { m_isMovieEnd = !m_isMovieLoop; });
  }
  m_DeckListMaskBgObj = cards->Need("Canvas2");
  m_img_movie = m_Stills[STILL_CENTER].m_bg_movie_rect->Get<Image>();
  m_NCharaAnim = m_Stills[STILL_CENTER].m_NCharaRImg->Get<Animator>();
  m_DeckListBgWhiteAnimator = m_DeckListMaskBgObj->Need<Animator>("EffectCanvas/Effect");
  m_WhiteFadeObj = m_DeckListBgWhiteAnimator->Need("white");
  m_SSRPariticleObj = m_DeckListBgWhiteAnimator->Need("ef_gacha_SSR_BG");
  m_Effect_gacha_SSR_BG = m_SSRPariticleObj->Need<ParticleSystem>("Particle System");
  // Needs the particle system bound in the line above.
  ShowSparkle(false);
}

// --- What the fingers can ask for ---

void Mypage::InitMainStep() {
  m_isButtonActive = false;
  // Comes first because the clamp below needs a list with at least one slot.
  setActiveSlot();
  // The saved number may come from a bigger deck: a saved 4 with three slots left becomes 2.
  mypageImgNum = std::clamp(LocalSave::MyPageLoad(), 0, static_cast<int>(activeSlot.size()) - 1);
  BindButtons();
  SetEventBanner(UIHelper::CreateEventTrigger(m_DeckListBannerAnimator->GetNode()), &BannerSlideArea, false);
  SetEventBanner(UIHelper::CreateEventTrigger(m_DeckListMaskBgObj), &BgSlideArea, true);
  UserData::Get()->LoadBtnState();
  CheckEventBanner();
  UpdateCommon();
  // Drops a command from before, so the opening starts with none waiting.
  mypageExec_ = MypageExec::NONE;
}

void Mypage::BindButtons() {
  using Exec = MypageExec;
  // Makes a handler that does nothing but note its command, and that only while the buttons are
  // live and no other command waits. Two taps in one frame therefore give one command, and
  // PassStep carries it out.
  const auto ask = [this](Exec exec) {
    return [this, exec] {
      if (m_isButtonActive && mypageExec_ == Exec::NONE) mypageExec_ = exec;
    };
  };
  // The right arrow gives a LEFT command, and the left arrow a RIGHT one, because the commands
  // name the way the pictures move. The arrows beside the card are crossed in the same way.
  m_btn_swipe_r->SetOnClick(ask(Exec::LEFT_TAP_BANNER_IMAGE));
  m_btn_swipe_l->SetOnClick(ask(Exec::RIGHT_TAP_BANNER_IMAGE));
  m_btn_birthday->SetOnClick(ask(Exec::MOVE_BIRTHDAY));
  m_btn_mission->SetOnClick(ask(Exec::MOVE_MISSION));
  m_btn_present->SetOnClick(ask(Exec::MOVE_PRESENTBOX));
  m_btn_okini->SetOnClick(ask(Exec::MOVE_MYPAGESETTING));
  m_btn_oshrase->SetOnClick(ask(Exec::MOVE_NEWS));
  m_btn_zenga->SetOnClick(ask(Exec::FULL_SCREEN));
  m_btn_rank->SetOnClick(ask(Exec::MOVE_PROFILE));
  m_btn_still_swipe_l->SetOnClick(ask(Exec::RIGHT_TAP_BG_IMAGE));
  m_btn_still_swipe_r->SetOnClick(ask(Exec::LEFT_TAP_BG_IMAGE));
  // Checks neither the flag nor a waiting command, so it works during the opening too and replaces
  // what was asked before.
  if (m_DebugObj)
    m_DebugObj->Need<Button>("DebugButton")->SetOnClick([this] { mypageExec_ = Exec::MOVE_DEBUG; });
}

// Switches between the controls and full screen. FilterCanvas is on exactly when they are off, and
// PassStep reads that to know what the back key means.
void Mypage::setCommonDrawFlag(bool flag) {
  PlaySe(Se::CATEGORY_OK);
  m_homeCanvasGroup->SetAlpha(flag ? 1 : 0);
  // Alpha alone would leave unseen buttons that could still be tapped.
  m_homeCanvasGroup->SetTakesInput(flag);
  m_homeCanvasGroup->SetCatchesTouches(flag);
  if (m_DebugObj) m_DebugObj->SetActive(flag && ConstData::AppMode_DebugOn());
  FilterCanvas->SetActive(!flag);
  m_Common->SetActiveHeader(flag);
  m_Common->SetActiveFooter(flag);
}

// --- Coming and going ---

Step Mypage::Drive() {
  movieSurveillances.clear();
  for (const Still& still : m_Stills) {
    movieSurveillances.push_back(std::make_unique<MovieSurveillance>());
    // Each watcher runs beside the screen on its own, until Release tells it to end.
    StartRoutine(movieSurveillances.back()->MovieSurveillanceUpdate(still.m_bg_movie_player));
  }
  // Until the present box is open nothing else can be reached, header and footer included.
  if (IsGiftGuide()) FrontCamera->SetDepth(FrontCamera->Depth() + SceneBase::m_CurrentScene->m_CommonDepth());
  co_await FadeIn();
  co_await MainStep();
  // InitMainStep reads this number on the next visit.
  LocalSave::MyPageSave(mypageImgNum);
}

Step Mypage::FadeIn() {
  return Root::Get()->FadeIn();
}

Step Mypage::FadeOut() {
  return Root::Get()->FadeOut();
}

Step Mypage::UIFadeIn() {
  for (const Ref<Animator>& block : Blocks()) {
    block->GetNode()->SetActive(true);
    if (block == BottomLeftHukidashiAnim && IsMovieShown()) {
      // Put at the end of its way out, so the balloon is gone from the start and does not cover
      // the film.
      block->Play("Out", 1);
    } else {
      block->Play("In", 0);
    }
  }
  // The banners play only when they are in use.
  if (m_EventBannerObj->Active()) RightToBannerAnim->Play("In", 0);
  if (m_obj_banner->Active()) BottomRightBannerAnim->Play("In", 0);
  m_SurveyAnim->Play("In", 0);
  // One block is waited for on behalf of all. EndDrive does the same on the way out.
  co_await UIHelper::WaitAnimation(RightTopAnim);
}

void Mypage::PlayOut() {
  for (const Ref<Animator>& block : Blocks()) block->Play("Out");  // her balloon may have gone before
  if (m_EventBannerObj->Active()) RightToBannerAnim->Play("Out", 0);
  if (m_obj_banner->Active()) BottomRightBannerAnim->Play("Out", 0);
  m_SurveyAnim->Play("Out", 0);
}

Step Mypage::EndDrive() {
  PlayOut();
  co_await UIHelper::WaitAnimation(RightTopAnim);
}

// The frame of a film would show through the screen that comes or goes.
Step Mypage::SlideIn_() {
  m_img_movie->SetColor(UIHelper::INIT_COLOR);
  co_await Util::UIFadeInAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
  m_img_movie->SetColor(UIHelper::WHITE_COLOR);
}

Step Mypage::SlideOut_() {
  m_img_movie->SetColor(UIHelper::INIT_COLOR);
  co_await Util::UIFadeOutAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
  m_img_movie->SetColor(UIHelper::WHITE_COLOR);
}

Step Mypage::Wait_() {
  co_await NextFrame();
}

// The next home screen shows the same pictures.
void Mypage::Release() {
  ParallelScene::Release();
  // Reads the step that comes next, so Main must have set it before this screen is released.
  if (Main::step_ != Main::Step::MYPAGE) Root::Get()->m_HomeSvrAssetMgr->Release();
  // Without this the routines started in Drive would go on watching players of a screen that is
  // gone.
  for (const auto& watcher : movieSurveillances) watcher->End();
}

void Mypage::SetActiveThisScene(bool isActive) {
  // Works on the node above the one ShowSparkle switches, so the sparkle comes back as it was when
  // the scene is shown again.
  m_SSRPariticleObj->SetActive(isActive);
}

}  // namespace game
