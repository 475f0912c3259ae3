/*
 * Sets up the story menu and takes it through its life, from the fetching of the lists to the
 * release of its movies and pictures. StartDrive fetches the campaigns and stories while the scene
 * is still transparent, and InitMain then shows the top, whose marks are worked out from UserData.
 * Drive sets a watcher on each background movie and hands over to MainStep. A door on the top only
 * notes its kind in selectStoryType_ and asks for the chapter list through mainExec_.
 */
#include "game/story/select/StorySelect.h"

#include "engine/render/Camera.h"
#include "game/assets/MaterialData.h"
#include "game/assets/MovieSurveillance.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/OpendStory.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/data/MMainStory.h"
#include "game/story/select/ReleaseInquiryDialog.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"
#include "game/util/Pictures.h"

namespace game {

ENGINE_COMPONENT(StorySelect);

namespace {

constexpr float SLIDE_TIME = 0.3f;

// The kinds behind the doors of the top.
constexpr int KINDS[StoryTop::COUNT] = {StoryType::MAIN, StoryType::CHARA, StoryType::CARD,
                                        StoryType::CANPAIGN, StoryType::EVENT};

// Events are counted with a filter that turns SECONDO away, so unread stories of that type alone
// do not light the mark.
bool IsNew(int kind) {
  const UserData& user = *UserData::Get();
  if (kind != StoryType::EVENT) return user.GetUnread(kind) > 0;
  return user.GetEventUnread([](int event_type) { return event_type != EventType::SECONDO; }) > 0;
}

// A campaign has opened something here that the player has not read.
bool IsCampaignOn(int kind, bool isNew) {
  const UserData& user = *UserData::Get();
  const std::vector<int> chapters = user.GetGeneralCampaignStoryOpenChapters(kind);
  // Outside the main story the campaign mark needs something unread of this kind and, besides, an
  // opened chapter whose read count is below 1. Without unread stories the chapters are not looked
  // at, and without chapters the answer is false.
  if (kind != StoryType::MAIN) {
    const auto opened = user.GetOpenStory(kind);
    return isNew &&
           std::ranges::any_of(chapters, [&](int chapter) { return opened->ChapterReadInfo(chapter) < 1; });
  }
  for (const int chapter : chapters) {
    for (const auto& story : MasterData::Get()->mMainStory->GetForChapters(chapter)) {
      // Only episodes from 1 up to just below HARD_STORY_VAL count, so an episode 0 or a hard
      // story left unread does not light the mark. One unread story in this range is enough.
      if (story->episode_id > 0 && story->episode_id < MMainStory::HARD_STORY_VAL &&
          !user.IsReadStory(kind, story->story_id))
        return true;
    }
  }
  return false;
}

}  // namespace

// Defaulted here, where StoryCharacter and MovieSurveillance are complete types, as the owners of
// such objects need to destroy them.
StorySelect::StorySelect() = default;
StorySelect::~StorySelect() = default;

// --- The parts ---

void StorySelect::SetUp() {
  // The managers are kept apart by use: the character loads through ShopCharaAsset, the first
  // background movie through m_SvrAssetMgr. Release has to let go of all three.
  m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
  m_ThnumbnailAssetMgr = std::make_shared<SvrAssetManager>();
  ShopCharaAsset = std::make_shared<SvrAssetManager>();
  SceneCanvasGroup = Get<CanvasGroup>();
  m_BGCamera = Need<Camera>("Camera/BGCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_DLGCamera = Need<Camera>("Camera/DLGCamera");
  m_UICanvas = Need("UICanvas");
  // Must follow the lookups above, which find the cameras.
  RaiseCameras();
  m_BlurCamera->SetEnabled(false);

  storyTop.Bind(*Need("UICanvas/safe/StoryTop/StoryTop1"));
  mainStory_Chapter.Bind(*Need("UICanvas/safe/MainStory/MainStory_Chapter"),
                         Need<Animator>("UICanvas/safe/MainStory"));
  StoryEpisode.Bind(*Need("UICanvas/safe/MainStoryEp/MainStory_Episode"),
                    Need<Animator>("UICanvas/safe/MainStoryEp"));
  // Chapters and episodes are bound now but stay hidden; the screen begins with the top.
  mainStory_Chapter.SetActive(false);
  StoryEpisode.SetActive(false);

  StoryCharacter_ = std::make_unique<StoryCharacter>();
  StoryCharacter_->SetGameObject(ShopCharaAsset, Need("WUCanvas/WuRect/NewStoryChara"));
  backMovies[Movie1].Bind(*this, *Need("BGCanvas/TopBack"));
  backMovies[Movie2].Bind(*this, *Need("BGCanvas/MainBack"));
  m_StoryBg = Need<StoryBg>("StoryBGCanvas/StoryBG");
  m_StoryBg->GetNode()->SetActive(false);
  BackImage1 = Need<RawImage>("BGCanvas/BackImage");
  fade_ = Need("CommonCanvas/RectMask/Fade");
  fade_->SetActive(false);
  LocalSave::LoadScroll();
}

void StorySelect::SetActiveThisScene(bool isActive) {
  // Switches only the drawing of the canvas. The node stays active, so the scene behind it is not
  // stopped by this.
  m_UICanvas->Get<Canvas>()->SetEnabled(isActive);
}

void StorySelect::OnUpdate() {
  // The character exists only once SetUp has run.
  if (StoryCharacter_) StoryCharacter_->Update();
}

// --- Coming and going ---

Step StorySelect::StartDrive() {
  // The whole scene stays transparent until SlideIn_ raises the alpha, so the loading below is not
  // seen.
  SceneCanvasGroup->SetAlpha(0);
  Root::Get()->TitleFadeActive(false);
  defaultTexture_ = Util::LoadDefaultSprite()->texture;
  SetBackImg(Util::LoadWhiteSprite()->texture, false);
  // Coming from an event, the header is left as it is, and the title at the end is skipped for the
  // same reason.
  if (!IsFromEvent()) {
    CreateCommon();
    m_Common->HeaderLeftAnimDefaultOUT();
  }
  // The music changes alongside the loading; nothing here waits for it.
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::MENU));
  backMovies[Movie1].Show(m_SvrAssetMgr);

  Root::Get()->SetConnectingEffect(true);
  // The campaign list is fetched only when it is out of date. Both requests have to be finished
  // before InitMain, because the marks on the doors are worked out from what they bring.
  if (UserData::Get()->m_NeedUpdateGeneralCampaign()) co_await GetGeneralCampaignList();
  co_await GetStoryList();
  Root::Get()->SetConnectingEffect(false);
  InitMain();
  if (!IsFromEvent()) SetCommonTitle(CommonTitleType::TITLE, true);
}

Step StorySelect::Drive() {
  co_await NextFrame();
  InitDialog();
  for (const BackMovie& movie : backMovies) {
    movieSurveillances.push_back(std::make_unique<MovieSurveillance>());
    // Each watcher runs beside MainStep until Release tells it to end.
    StartRoutine(movieSurveillances.back()->MovieSurveillanceUpdate(movie.Player()));
  }
  co_await MainStep();
}

Step StorySelect::EndDrive() {
  // The header starts to leave and is not waited for; only the buttons of the top are.
  m_Common->HeaderLeftAnimOUT();
  co_await storyTop.ButtonOutAnim();
}

Step StorySelect::SlideIn_() {
  // Hands the fade back to the caller, who has to await it.
  return Util::UIFadeInAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step StorySelect::SlideOut_() {
  return Util::UIFadeOutAlpha(SceneCanvasGroup, {}, SLIDE_TIME);
}

Step StorySelect::Wait_() {
  co_await NextFrame();
}

void StorySelect::Release() {
  ParallelScene::Release();
  // The watchers are ended before the movies are released, so that none goes on watching a player
  // that is being taken down. The asset managers follow after the movies and dialogs that may
  // still use their contents.
  for (const auto& watcher : movieSurveillances) watcher->End();
  for (BackMovie& movie : backMovies) movie.ReleaseMoviePlay();
  m_CardImg.ReleaseStoryListBack();
  TermDialog();
  m_SvrAssetMgr->Release();
  StoryCharacter_->Release();
  ShopCharaAsset->Release();
  m_ThnumbnailAssetMgr->Release();
}

// --- The story top ---

void StorySelect::InitMain() {
  LocalSave::LoadOpenChara();
  storyTop.SetActive(true);
  SetBackImg(defaultTexture_, false);
  StoryCharacter_->Release();
  for (int i = 0; i < StoryTop::COUNT; ++i) {
    storyTop.doors[i].btn->SetOnClick([this, kind = KINDS[i]] {
      // The first press counts. Until mainExec_ is NONE again, a second door cannot change the
      // kind while the first is being opened.
      if (mainExec_ != MainExec::NONE) return;
      selectStoryType_ = kind;
      mainExec_ = MainExec::CHAPTER_LIST;
    });
  }
  ShowTopMarks();
  mainExec_ = MainExec::NONE;
}

void StorySelect::ShowTopMarks() {
  for (int i = 0; i < StoryTop::COUNT; ++i) {
    // Worked out once and passed on, as the campaign mark depends on it for all kinds but the main
    // story.
    const bool isNew = IsNew(KINDS[i]);
    storyTop.doors[i].Unread->SetActive(isNew);
    storyTop.doors[i].Campaign->SetActive(IsCampaignOn(KINDS[i], isNew));
  }
}

// Shows the guide for the top, or for the selected kind, if the player is still at its first step.
Step StorySelect::TutoDialog(bool isTop) {
  struct Guide {
    int kind;  // 0 for the top
    int UserData::* step;
    int pattern, channel;
  };
  static constexpr Guide GUIDES[] = {
      {0, &UserData::m_OneTimeStoryTopStepStep, Tutorial::HowTo::STORY_TOP, Tutorial::STORY_TOP},
      {StoryType::CARD, &UserData::m_OneTimeStoryCardStepStep, Tutorial::HowTo::CARD_STORY,
       Tutorial::CARD_STORY},
      {StoryType::MAIN, &UserData::m_OneTimeStoryMainStepStep, Tutorial::HowTo::MAIN_STORY,
       Tutorial::MAIN_STORY},
      {StoryType::CHARA, &UserData::m_OneTimeStoryCharaStepStep, Tutorial::HowTo::CHARA_STORY,
       Tutorial::CHARA_STORY}};
  // Kinds without a guide, such as events, are not in the table and end the step at once.
  const auto* guide = std::ranges::find(GUIDES, isTop ? 0 : selectStoryType_, &Guide::kind);
  if (guide == std::end(GUIDES)) co_return;
  // The table holds a pointer to the member for each guide's progress, and the reference reaches
  // that very field in UserData. Any value but START means there is nothing to show.
  int& step = UserData::Get()->*guide->step;
  if (step != Tutorial::OneTimeStep::START) co_return;
  co_await HowToPlayStep(guide->pattern, true);
  co_await SetTutorialStep(guide->channel, UserData::CheckOneTimeTutorialNext(step));
}

// --- Header and background ---

const char* StorySelect::CommonTitleString(CommonTitleType type) {
  using enum CommonTitleType;
  // Some screens share a title, so the text does not tell which of them is open. A value outside
  // the list gives an empty title.
  switch (type) {
    case TITLE:
      return "故事";
    case MAIN_STORY:
      return "章節選擇";
    case MAIN_STORY_EP:
    case CHARA_STORY_EP:
      return "劇情選擇";
    case CHARA_STORY:
    case CARD_STORY:
      return "角色選擇";
    case CARD_STORY_SELECT:
      return "卡片選擇";
    case CARD_STORY_EP:
      return "卡片・劇情選擇";
    case EVENT_SELECT:
      return "活動";
    case CANPAIGN_SELECT:
      return "Extra";
  }
  return "";
}

// Needs m_Common to be there already; it only sets the header up for this screen.
void StorySelect::CreateCommon() {
  m_Common->SetSceneName(CommonTitleString(CommonTitleType::TITLE), false);
  m_Common->InitSelect();
  m_Common->SetActiveHeader(true);
  m_Common->ChangeHeaderShort();
  m_Common->SetUpdate(true);
}

// With isAnim the header slides in as well; otherwise only its text changes.
void StorySelect::SetCommonTitle(CommonTitleType stringType, bool isAnim) {
  if (isAnim) m_Common->HeaderLeftAnimIN(true);
  m_Common->SetSceneName(CommonTitleString(stringType), false);
}

Step StorySelect::HideCommonTitle() {
  return m_Common->HeaderLeftAnimOUT2(true);
}

void StorySelect::SetBackImg(TexturePtr tex, bool isActive) {
  BackImage1->GetNode()->SetActive(isActive);
  // A null texture keeps the present picture, so a caller can show or hide the background without
  // loading anything.
  if (tex) BackImage1->SetTexture(std::move(tex));
}

}  // namespace game
