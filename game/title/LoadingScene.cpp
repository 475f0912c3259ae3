/*
 * Fills the wait of a large download with a percentage gauge, a tip and a drifting picture that
 * now and then fades to black and gives way to the next. SetUp gathers the nodes and tips,
 * InitLargeLoading places the first picture and fades the screen in, and the owner then feeds
 * progress through UpdateLargeDownloading. OnUpdate turns the cycle: the scroller moves its
 * picture and notices when it has gone far enough, and Fade carries the step through darkening and
 * change. Both work on the step and black alpha kept in the scroller.
 */
#include "game/title/LoadingScene.h"

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "game/assets/MaterialData.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MLoadingTips.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

void LoadingScene::Describe(Description& description) {
  description.Field("speedX", &LoadingScene::m_ScrollSpeed_x);
  description.Field("speedY", &LoadingScene::m_ScrollSpeed_y);
}

void LoadingScene::SetUp() {
  Util::RaiseCameras({Need<Camera>("Camera/UICamera")});

  const Ref<Node> window = Need("UICanvas/loading/loading_large");
  m_LoadingLarge.Tf = window;
  m_LoadingLarge.TipsImage = window->Need<CanvasGroup>("tips");
  m_LoadingLarge.TipsTxt = window->Need<Label>("tips/txt_tips");
  for (int i = 1; i <= 5; ++i) {
    m_LoadingLarge.LoadingNum.push_back(
        window->Need<Label>(Format("loading_l_gauge/loadingNum/txt_loadingNum_{0}", i)));
  }
  m_LoadingLarge.Gauge = window->Need<Gauge>("loading_l_gauge/gauge/gauge_012_bar");
  // Writes to the gauge and the number labels, so it has to come after both are found.
  UpdateLargeDownloading(0);

  // The scroller measures its nodes when it is built, so it can exist only from here on.
  m_LoadingBGScroll.emplace(Need("UICanvas/loading/bg_still"));
  BackInvalidDlgFadeAnimator = Need<Animator>("UICanvas/Front/copy_dialog");
  BackInvalidDlgTxt = BackInvalidDlgFadeAnimator->Need<Label>("txt_Info");
  BackInvalidDlgTxt->SetText(STR_TABLE::LOAD_INVALID_BACKKEY());
  // Without the table the list stays empty, and ShowInfo then leaves text and picture alone.
  if (const auto& tips = MasterData::Get()->mLoadingTips) {
    for (const auto& [id, tip] : tips->GetAll()) m_LoadingInfo.push_back({tip->info, tip->bg_id});
  }
}

Step LoadingScene::InitLargeLoading() {
  // ShowInfo comes before SetStartPos because the picture decides which of the two rects is in
  // use, and SetStartPos places only that one.
  ShowInfo(0);
  m_LoadingBGScroll->SetStartPos(MoveType::NANAME);
  co_await NextFrame();
  co_await Root::Get()->FadeIn();
}

void LoadingScene::UpdateLargeDownloading(float progress) {
  m_LoadingLarge.Gauge->SetValue(progress);
  const std::string share = Format(STR_TABLE::SYS_FMT_PERCENT(), ToInt(progress * 100));
  for (const Ref<Label>& number : m_LoadingLarge.LoadingNum) number->SetText(share);
}

Step LoadingScene::Drive() {
  co_await Until([this] { return m_MainExec == MainExec::CLOSE; });
}

// Without any advice the place stays dark.
void LoadingScene::ShowInfo(std::size_t id) {
  // This also keeps the remainder below from dividing by zero.
  if (m_LoadingInfo.empty()) return;
  // Ids wrap around: with 3 tips, the one after 2 is 3 % 3 = 0.
  infoID = id % m_LoadingInfo.size();
  m_LoadingLarge.TipsTxt->SetText(ReplaceAll(m_LoadingInfo[infoID].text, "|", "\n"));
  m_LoadingBGScroll->SetImage(m_LoadingInfo[infoID].bg_id);
}

void LoadingScene::OnUpdate() {
  // A new press counts only when the last message has played out, so holding or hammering the key
  // does not restart it.
  if (m_MainExec != MainExec::CLOSE && Util::IsPressEscape() && BackInvalidDlgFadeAnimator->HasEnded()) {
    PlaySe(Se::DISABLE);
    BackInvalidDlgFadeAnimator->Play("up_1", 0);
  }
  LoadingBGScroll& place = *m_LoadingBGScroll;
  place.ScrollSpeed_x = m_ScrollSpeed_x;
  place.ScrollSpeed_y = m_ScrollSpeed_y;
  // The step is read before Update, so the frame in which the picture reaches its end still counts
  // as MOVE here, and STOP is handled one frame later.
  const LoadingBGScroll::Step step = place.m_Step;
  place.Update();
  Fade(step);
}

void LoadingScene::Fade(LoadingBGScroll::Step step) {
  using Step = LoadingBGScroll::Step;
  LoadingBGScroll& place = *m_LoadingBGScroll;
  float& alpha = m_LoadingLarge.Alpha;
  switch (step) {
    case Step::MOVE:
      // The tip waits until the black is half gone. From full black at 0.005 a frame that takes
      // about 100 frames, and the tip then needs about 20 to appear.
      if (place.BlackAlpha < 0.5f) alpha = std::min(alpha + 0.05f, 1.0f);
      break;
    case Step::STOP:
      place.Next();
      break;
    case Step::REMOVE_TEXT:
      alpha = std::max(alpha - 0.1f, 0.0f);
      // The clamp above gives exactly 0 in the end, so comparing for equality works; the same
      // holds for 1 in FADEOUT.
      if (alpha == 0) place.Next();
      break;
    case Step::FADEOUT:
      place.SetBlackAlpha(std::min(place.BlackAlpha + 0.02f, 1.0f));
      if (place.BlackAlpha == 1) place.Next();
      break;
    case Step::CHANGE:
      // The screen is fully black in this step, so the swap is not seen. The picture is again
      // chosen before its start position is set.
      ShowInfo(infoID + 1);
      place.SetStartPos(place.Type == MoveType::NANAME ? MoveType::YOKO : MoveType::NANAME);
      place.Next();
      break;
    // Next goes from CHANGE back to MOVE, so the cycle does not arrive here.
    case Step::COUNT:
      break;
  }
  m_LoadingLarge.TipsImage->SetAlpha(alpha);
}

// --- The place ---

LoadingScene::LoadingBGScroll::LoadingBGScroll(Ref<Node> frame)
    : Tf(frame),
      StillScrollRect(frame->Need("still")),
      StoryBgScrollRect(frame->Need("StoryBG")),
      BackImage(StillScrollRect->Get<RawImage>()),
      BlackBack(frame->Need<Image>("black_back")),
      m_StoryBgRawImage(*StoryBgScrollRect),
      OverWidth(StillScrollRect->Width() - frame->Width()),
      OverHeight(StillScrollRect->Height() - frame->Height()) {
  ScrollRect = StillScrollRect;
  StoryBgScrollRect->SetActive(false);
  // No view shows more of the pictures than the frame.
  const Ref<Node> view = frame->Parent();
  // The larger ratio wins so that both sides are covered, and 1 keeps the frame from shrinking. A
  // view of 1600x720 over a frame of 1280x720 gives 1.25.
  const float cover = std::max({view->Width() / frame->Width(), view->Height() / frame->Height(), 1.0f});
  frame->SetLocalScale(Vec3(cover));
}

void LoadingScene::LoadingBGScroll::SetImage(int bg_id) {
  BackImage->SetTexture(MaterialData::Get()->GetLoadingBackImage(bg_id));
  MaterialData::Get()->ReleaseLoadingBackImage(bg_id);
  const auto& places = MasterData::Get()->mStoryTalkBackGroundConstData;
  // An id known to the story table is shown by the story picture; any other id, or a missing
  // table, falls back to the still one.
  const std::optional<int> key = places ? places->GetKeyFromImageId(bg_id) : std::nullopt;
  m_isStoryBg = key.has_value();
  if (key) m_StoryBgRawImage.LoadFromLoading(*key, StoryBgRawImage::SEASON_SPAU);
  StoryBgScrollRect->SetActive(m_isStoryBg);
  StillScrollRect->SetActive(!m_isStoryBg);
  ScrollRect = m_isStoryBg ? StoryBgScrollRect : StillScrollRect;
}

void LoadingScene::LoadingBGScroll::SetStartPos(MoveType type) {
  Type = type;
  InicialPos = type == MoveType::NANAME ? Vec2(NANAME_INIT_POS_X, NANAME_INIT_POS_Y)
                                        : Vec2(YOKO_INIT_POS_X, YOKO_INIT_POS_Y);
  ScrollRect->SetAnchoredPosition(InicialPos);
}

void LoadingScene::LoadingBGScroll::Update() {
  // Stands before the check of the step, so a story picture is still updated while the screen
  // darkens.
  if (m_isStoryBg) m_StoryBgRawImage.Update(0);
  if (m_Step != Step::MOVE) return;
  const Vec2 now = ScrollRect->AnchoredPosition();
  const Vec2 way = now - InicialPos;
  const bool isDown = Type == MoveType::NANAME;
  // The way is measured from the start position. The diagonal move lowers y, hence the turned
  // sign, and ends at whichever limit comes first; the straight one ends by width alone.
  if (way.x >= OverWidth || (isDown && -way.y >= OverHeight)) {
    m_Step = Step::STOP;
    return;
  }
  SetBlackAlpha(std::max(BlackAlpha - 0.005f, 0.0f));
  // Movement goes by time, while the fades go by frames: at speed 10, an extra width of 100 lasts
  // ten seconds at any frame rate.
  ScrollRect->SetAnchoredPosition(now +
                                  Vec2(ScrollSpeed_x, isDown ? -ScrollSpeed_y : 0) * clock::FrameSeconds());
}

// Sets field and image together, because Fade decides by the field what the image should be
// showing.
void LoadingScene::LoadingBGScroll::SetBlackAlpha(float alpha) {
  BlackAlpha = alpha;
  BlackBack->SetAlpha(alpha);
}

ENGINE_COMPONENT(LoadingScene);

}  // namespace game
